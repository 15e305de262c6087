/*
 * Lets an organisation list, edit and export its announcements. A row of the grid opens in the
 * form, and saving or cancelling leads back by way of editMode. Changes left behind in a stored
 * announcement are kept in memory by its key and laid over the row when it is opened again. The
 * audience filter lives in a control of its own, beside the form's record, so each step has to
 * handle both.
 */
import { reactive, shallowReactive } from 'vue'
import type { CyberFilterControl } from '#app/Directives/CyberFilters/control'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { readRow, saveStep } from '#app/Services/Forms/steps'
import { useForm } from '#app/Services/Forms/useForm'
import { asButtons, asMoment, asNumber } from '#app/Services/Grid/columnKinds'
import { readonlyGrid } from '#app/Services/Grid/grids'
import { refreshAfterEdit } from '#app/Services/Grid/refreshAfterEdit'
import type { CyberFilter } from '#contract/Audiences'
import type { AnnouncementDraft } from '#contract/Communication'
import { isPublishable } from '#contract/Published'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'

declare module '#framework/events' {
  interface Events {
    announcementsChanged: []
  }
}

/**
 * What the form starts from when no row is given; the null key marks it as not stored yet.
 */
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
    // A new announcement has no id, so there is nothing to read.
    read: async ({ AnnouncementIDLong: id }) => (id ? readRow('CRUD\\Announcements', 'AnnouncementIDLong', id) : undefined),
    recordIn: (payload) => payload as AnnouncementDraft,
    async save(record, { draft, force }) {
      // The filter rows aren't part of the record and are fetched only now; they stay undefined
      // while the control offers no rowsToSave.
      const announcement = { ...record, CyberFilters: await cyberFilterCtrl.rowsToSave?.() }
      return saveStep('Communication\\AnnouncementSave', { announcement, forceSave: force }, { draft, changes: ['announcementsChanged'] })
    },
    confirmation: () => 'Announcement saved',
    // The screen is declared further down, which works because this runs only after a save.
    onSaved: () => void (screen.editMode = false),
  })

  /** What "Back" has left unsaved of the stored announcements, by their key. */
  const unsaved = shallowReactive(new Map<string, { loaded: AnnouncementDraft; fields: AnnouncementDraft; ticks?: CyberFilter[] }>())
  // Kept changes count as unsaved entries even while the form is closed.
  keepEntries(() => unsaved.size > 0)

  const screen = reactive({
    AnnouncementsGrid,
    form,
    cyberFilterCtrl,
    unsaved,
    editMode: false,

    onEditAnnouncement(row: AnnouncementDraft = blank) {
      const id = row.AnnouncementIDLong ?? ''
      const kept = unsaved.get(id)
      // From here on the form holds these changes; cancelEdit stores them again if they are still
      // unsaved.
      unsaved.delete(id)
      // Opens with the row as it was when the changes were typed, so that they still count as
      // changes. Their fields go on top, and only then does the form receive the current row.
      form.open(kept?.loaded ?? row)
      if (kept) {
        Object.assign(form.record!, kept.fields)
        form.receive(row)
      }
      // Set in either case, so that the ticks of one announcement don't turn up in the next.
      cyberFilterCtrl.unsaved = kept?.ticks
      screen.editMode = true
    },
    async cancelEdit() {
      const { AnnouncementIDLong: id } = form.record!
      // The form can't see changes in the filter, so the control is asked as well.
      if (form.hasChanges || cyberFilterCtrl.isEdited?.()) {
        // A stored announcement is put aside without a question. A new one has no key to be kept
        // under, so the member is asked, and a refusal leaves the form open.
        if (id) unsaved.set(id, { loaded: form.loaded!, fields: form.record!, ticks: cyberFilterCtrl.getRows?.() })
        else if (!(await navigation.mayLoseEntries())) return
      }
      // Empties the form, so it must come after its record and loaded row have been put aside.
      form.open()
      screen.editMode = false
    },
    exportAnnouncements: () => service('UnifyAPI').RequestDownload('Communication\\AnnouncementsExport'),
  })
  refreshAfterEdit(AnnouncementsGrid, 'announcementsChanged', () => screen.editMode)
  return screen
}
