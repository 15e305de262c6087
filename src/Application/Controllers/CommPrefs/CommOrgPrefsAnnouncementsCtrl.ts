import { reactive, toRaw } from 'vue'
import type { CyberFilterControl } from '#app/Directives/CyberFilters/control'
import { readRow, saveStep } from '#app/Services/Forms/steps'
import { useForm } from '#app/Services/Forms/useForm'
import { asButtons, asMoment, asNumber } from '#app/Services/Grid/columnKinds'
import { readonlyGrid } from '#app/Services/Grid/grids'
import { refreshAfterEdit } from '#app/Services/Grid/refreshAfterEdit'
import type { CyberFilter } from '#contract/Audiences'
import type { AnnouncementDraft } from '#contract/Communication'
import type { Announcement } from '#contract/Dashboard'
import { isPublishable } from '#contract/Published'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'

declare module '#framework/events' {
  interface Events {
    announcementsChanged: []
  }
}

const blank: AnnouncementDraft = {
  AnnouncementIDLong: null,
  Title: null,
  ContentHTML: null,
  StartDate: null,
  EndDate: null,
  ShowInMobileApp: true,
  ShowInWebApp: true,
  ShowInProgressEmail: false,
  SortOrder: 1,
}

const asTick = { cellStyle: { textAlign: 'center' }, suppressMenu: true, wrapHeaderText: true, width: 96 } as const

/** The organisation's announcements in a grid, and in its place the form of one of them. */
export default function CommOrgPrefsAnnouncementsCtrl() {
  const AnnouncementsGrid = readonlyGrid(
    'CRUD\\Announcements',
    [
      { field: 'AnnouncementIDLong', headerName: 'ID', hide: true },
      { field: 'Title', width: 300, minWidth: 220 },
      { field: 'StartDate', headerName: 'Start Date', ...asMoment },
      { field: 'EndDate', headerName: 'End Date', ...asMoment },
      { field: 'SortOrder', headerName: 'Order', ...asNumber },
      { field: 'ShowInMobileApp', headerName: 'Show on Mobile', ...asTick },
      { field: 'ShowInWebApp', headerName: 'Show on Web', ...asTick },
      { field: 'ShowInProgressEmail', headerName: 'Show in Progress Email', ...asTick },
      { colId: 'Edit', ...asButtons, headerName: 'Edit', width: 70, pinned: 'right' },
    ],
    { searched: ['Title', 'ContentHTML'], rowHeight: 35, noRowsMessage: 'There are no announcements yet.' },
  )

  const cyberFilterCtrl = reactive<CyberFilterControl>({})
  const form = useForm<AnnouncementDraft>({
    isComplete: isPublishable,
    read: async ({ AnnouncementIDLong: id }) => (id ? readRow('CRUD\\Announcements', 'AnnouncementIDLong', id) : undefined),
    recordIn: (payload) => payload as AnnouncementDraft,
    async save(record, { draft, force }) {
      const announcement = { ...record, CyberFilters: await cyberFilterCtrl.rowsToSave?.() }
      return saveStep('Communication\\AnnouncementSave', { announcement, forceSave: force }, { draft, changes: ['announcementsChanged'] })
    },
    confirmation: () => 'Announcement saved',
    onSaved: () => void (screen.editMode = false),
  })

  /** By the grid's row, so that they go with it when the list loads again. */
  const unsaved = new WeakMap<Announcement, { fields: AnnouncementDraft; ticks?: CyberFilter[] }>()
  let row: Announcement | undefined

  const screen = reactive({
    AnnouncementsGrid,
    form,
    cyberFilterCtrl,
    editMode: false,

    onEditAnnouncement(announcement?: Announcement) {
      row = toRaw(announcement)
      form.open(row ?? blank)
      const kept = row && unsaved.get(row)
      Object.assign(form.record!, kept?.fields)
      cyberFilterCtrl.unsaved = kept?.ticks
      screen.editMode = true
    },
    async cancelEdit() {
      if (!row && form.hasChanges && !(await navigation.mayLoseEntries())) return
      if (row) unsaved.set(row, { fields: form.record!, ticks: cyberFilterCtrl.getRows?.() })
      form.open()
      screen.editMode = false
    },
    exportAnnouncements: () => service('UnifyAPI').RequestDownload('Communication\\AnnouncementsExport'),
  })
  refreshAfterEdit(AnnouncementsGrid, 'announcementsChanged', () => screen.editMode)
  return screen
}
