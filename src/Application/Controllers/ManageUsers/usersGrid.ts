/*
 * Builds the grid of users, whose columns, filters and notices follow the page's state. Columns
 * are made from the page's data and set anew when the lists behind the two select editors change.
 * When editing of a row stops, the change is checked for costing users their own access, then
 * saved, and the result goes to page.vm. A refused row is remembered across saves, so that its
 * message outlasts another row's success.
 */
import { watch } from 'vue'
import { userLabels, type UserField, type UserRow } from '#contract/ManageUsers'
import { asDay, asFlag, asKey } from '#app/Services/Grid/columnKinds'
import { editOf } from '#app/Services/Grid/Grid/drawn/EditedRows'
import type { ColumnDef } from '#app/Services/Grid/Grid/types'
import { editableGrid } from '#app/Services/Grid/grids'
import { serverDay } from '#framework/dates'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { after } from '#framework/timers'
import type { UsersPage } from './ManageUsersCtrl'

type Column = ColumnDef<UserRow>

function columnsFor(page: UsersPage): Column[] {
  // Until the page's data is there, both lists are empty; the watch below fills the choices in
  // later.
  const { FeatureSetsActive = [], Genders = [] } = page.data ?? {}
  // A function, so that BlockEdits counts as it stands when asked, since the columns are not
  // rebuilt for it.
  const editable = () => !!root.ShowKestrovaAdminTools || !page.data?.BlockEdits
  // What is in more comes last and wins: Email is 270 wide at least, not 140.
  const column = (field: UserField, more: object = {}): Column => ({
    field,
    headerName: userLabels[field],
    minWidth: 140,
    cellEditor: 'validationCellEditor',
    editable,
    ...more,
  })
  const oneOf = (values: string[]) => ({ cellEditor: 'select', cellEditorParams: { values } })
  return [
    { field: 'EmployeeID', ...asKey, hide: true },
    column('FirstName'),
    column('LastName'),
    column('Email', { minWidth: 270, cellRenderer: 'emailRenderer', tooltipField: 'BounceDetected', tooltipComponent: 'emailToolTip' }),
    column('EligibilityEnd', asDay),
    column('UniqueCompanyID'),
    column('UniqueID'),
    column('FeatureSetName', { ...oneOf(FeatureSetsActive.map(({ Name }) => Name)), minWidth: 160 }),
    column('EligibilityStart', asDay),
    column('Tags', { minWidth: 220 }),
    column('DependentOf', { minWidth: 200 }),
    column('Phone'),
    column('BirthDate', asDay),
    column('Gender', oneOf(['', ...Genders.map(({ Name }) => Name)])),
    { field: 'Admin', ...asFlag, editable },
    { field: 'IsActive', headerName: 'Active', ...asFlag, editable: false },
  ]
}

const losingAccess = 'You would lose your own access at once, and only another administrator could give it back. Is that what you want?'

/**
 * Concerns only the row of the person really signed in. It is true if the row was an
 * administrator's and no longer is, or if its end date was changed to one already past.
 */
function shutsOut({ EmployeeID, Admin, EligibilityEnd }: UserRow, before?: UserRow) {
  if (EmployeeID !== root.RootData?.RealIndividual?.EmployeeID) return false
  // Year-first dates sort as text just as they do by time: '2024-05-01' comes before '2024-05-02'.
  // An end date of today has not passed yet.
  const isEnded = !!EligibilityEnd && /^\d{4}-/.test(EligibilityEnd) && EligibilityEnd < serverDay()
  return (before?.Admin && String(Admin) !== 'true') || (isEnded && EligibilityEnd !== before?.EligibilityEnd)
}

/** The organisation's users. What comes of a row's save stands in the page's notices, not in a message box. */
export function usersGrid(page: UsersPage, onSaved: () => unknown) {
  const grid = editableGrid('CRUD\\Users', columnsFor(page), {
    filters: {
      // Getters, so that the filter reads the page's switches at the time of use.
      get activeOnly() {
        return !page.showNotEligible
      },
      get bouncedOnly() {
        return page.filteredEmails
      },
    },
    searched: ['FirstName', 'LastName', 'Email', 'UniqueCompanyID', 'UniqueID', 'FeatureSetName', 'Tags', 'Phone'],
    noRowsMessage: 'No users match.',
  })
  watch(
    () => JSON.stringify([page.data?.FeatureSetsActive, page.data?.Genders]),
    () => grid.setColumns(columnsFor(page)),
  )

  let refused: UserRow | undefined
  grid.onRowEditingStopped = async ({ data, before, node }) => {
    const isWanted = !shutsOut(data, before) || (await service('UI').Confirm(losingAccess, 'Your Own Access'))
    // Declining the question leaves reply undefined: the row counts as refused, but without a
    // message.
    const reply = isWanted ? await grid.datasource!.updateRow(data, before) : undefined
    if (!reply?.success) {
      refused = data
      page.vm = { updateErrorMsg: reply?.message }
      // Once the grid knows that the row is not saved.
      after(0, () => grid.api?.editAgain(node))
      return false
    }
    // Whoever went on to the next row at once has yet to read why another one waits.
    const waits = refused && editOf(refused).state === 'refused'
    page.vm = { updateSuccessMsg: reply.message, updateErrorMsg: waits ? page.vm.updateErrorMsg : undefined }
    // The row takes over what the server stored, which may differ from what was typed.
    node.setData(reply.payload!.data)
    onSaved()
    return true
  }
  return grid
}
