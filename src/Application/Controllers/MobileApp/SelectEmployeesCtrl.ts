import { computed, reactive, ref, watch } from 'vue'

/** A member as an administrator sees one in a list. The two fields that mark a row are named by the host. */
export interface EmployeeRow {
  EmployeeID: number
  FirstName?: string
  LastName?: string
  Email?: string
  UniqueCompanyID?: string
  UniqueID?: string
  Tags?: string
  TagsCSV?: string
  [field: string]: unknown
}

/** The paged table over the rows. */
export interface EmployeeTable {
  rows: EmployeeRow[]
  rowsPerPage: number
  filter: string
}

export interface SelectEmployeesAttributes {
  all?: EmployeeTable
  /** The same records as in the table. */
  chosen?: EmployeeRow[]
  /** The field that marks a row as chosen. */
  chosenproperty: string
  /** The field that locks a row. */
  disabledproperty?: string
}

/** Chooses members one by one, all at once or by their e-mail addresses. */
export function SelectEmployeesCtrl(own: SelectEmployeesAttributes, ShowAlert: (message: string) => void) {
  const isChosen = (row: EmployeeRow) => !!row[own.chosenproperty]
  const isLocked = (row: EmployeeRow) => !!own.disabledproperty && !!row[own.disabledproperty]
  const choose = (row: EmployeeRow, chosen: boolean) => (row[own.chosenproperty] = chosen)

  const globalSearchTerm = ref('')
  const SelectByEmailList = ref(false)
  const EmailList = ref('')
  const countRows = computed(() => own.chosen?.filter(isChosen).length ?? 0)
  /** Nothing when only some are chosen. */
  const allChosen = computed(() => (countRows.value === 0 ? false : countRows.value === own.chosen?.length ? true : null))
  watch(globalSearchTerm, (term) => own.all && Object.assign(own.all, { filter: term }))

  return reactive({
    globalSearchTerm,
    countRows,
    allChosen,
    SelectByEmailList,
    EmailList,
    isChosen,
    isLocked,
    choose,
    isEmployeeIDInFilter,
    AllCheckboxClick,
    LookupEmails,
  })

  function isEmployeeIDInFilter(EmployeeID: number) {
    return !globalSearchTerm.value || !!own.all?.rows.some((row) => row.EmployeeID === EmployeeID && passes(row, globalSearchTerm.value))
  }

  function AllCheckboxClick() {
    const rows = own.chosen?.filter((row) => !isLocked(row) && isEmployeeIDInFilter(row.EmployeeID)) ?? []
    const noneIsChosen = !rows.some(isChosen)
    rows.forEach((row) => choose(row, noneIsChosen))
  }

  function LookupEmails() {
    if (!EmailList.value) return ShowAlert('Please enter emails first to select employees.')
    const entries = EmailList.value.split(/\r?\n|,/)
    const missed = entries.filter((entry) => {
      const email = entry.trim().toLowerCase()
      const row = own.chosen?.find((each) => email && each.Email?.toLowerCase() === email)
      if (row && !isLocked(row)) choose(row, true)
      return !row
    })
    const matched = entries.length - missed.length
    if (!missed.length) {
      ShowAlert(`All ${matched} emails correctly matched people.`)
      SelectByEmailList.value = false
      return
    }
    EmailList.value = missed.join('\n')
    ShowAlert(
      `${matched} emails were matched and added. ${missed.length} emails could not be matched and are shown in the list. Please check that these users are active and there are no typos.`,
    )
  }
}

/** The term occurs in one of the row's fields. */
export const passes = (row: EmployeeRow, term: string) =>
  Object.values(row).some(
    (value) => ['string', 'number'].includes(typeof value) && String(value).toLowerCase().includes(term.toLowerCase()),
  )
