/*
 * Shows a partner's client organisations in a grid and creates new ones through a dialog. Loaded
 * rows go straight into the grid. A successful creation puts its message on the screen, closes the
 * dialog and opens an empty record for the next one.
 */
import { shallowReactive, watch } from 'vue'
import { NotSaved, saveStep } from '#app/Services/Forms/steps'
import { useForm } from '#app/Services/Forms/useForm'
import { asDay, asNumber } from '#app/Services/Grid/columnKinds'
import { screenGrid } from '#app/Services/Grid/grids'
import { onContext } from '#app/Services/Menu/onContext'
import { menuKey } from '#app/Services/Portal/context'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { organizationNeedsName, type ClientOrganization, type NewOrganization } from '#contract/PartnerSettings'
import { service } from '#framework/modules'

/** A partner's client organisations, and the dialog that creates one. */
export default function ManageOrganizationsCtrl() {
  const manageOrgsGrid = screenGrid<ClientOrganization>([
    { field: 'Organization', minWidth: 180, sort: 'asc' },
    { field: 'Status', width: 110 },
    { field: 'StatusStart', headerName: 'Since', ...asDay },
    { field: 'Members', ...asNumber },
    { field: 'Administrators', minWidth: 180 },
    { field: 'Website', minWidth: 180 },
  ])
  const list = useLoad('PartnerSettings\\Organizations\\GetOrganizations', {
    mask: false,
    quiet: true,
    show: (rows) => manageOrgsGrid.setRows(rows),
  })

  const addOrg = useForm<NewOrganization>({
    read: false,
    // A name that is missing or made of blanks is refused here, before any request goes out.
    async save(entries, { draft }) {
      if (!entries.name?.trim()) throw new NotSaved(organizationNeedsName)
      await saveStep(
        'PartnerSettings\\Organizations\\CreateOrganization',
        { addOrg: entries },
        { draft, onSuccess: (message) => (screen.messagegood = message) },
      )
    },
    // The root data list whom one can act as, and the grid follows them.
    reload: () => service('Menu').get(menuKey(), { aside: true }),
  })
  addOrg.open({})

  const screen = shallowReactive({
    manageOrgsGrid,
    list,
    addOrg,
    isAdding: false,
    messagegood: '',
    messagebad: '',

    add(): void {
      screen.messagegood = addOrg.messagebad = ''
      screen.isAdding = true
    },

    async CreateOrganization(): Promise<void> {
      // If the save fails, the dialog stays open and its record is not replaced, so the entries
      // can be corrected.
      if (!(await addOrg.save())) return
      screen.isAdding = false
      addOrg.open({})
    },
  })

  onContext(() => void list.load())
  // Gives false while the list loads, which empties messagebad. An old refusal thus goes when a
  // new load starts, and the same text can show again afterwards.
  watch(
    () => !list.loading && list.message,
    (refusal) => (screen.messagebad = refusal || ''),
  )
  return screen
}
