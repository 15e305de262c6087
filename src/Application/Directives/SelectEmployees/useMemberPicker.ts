/*
 * Joins a paged grid of members to a list of chosen IDs that the caller owns. A search or a change
 * of parameters goes through `refresh`, which reloads the grid and separately fetches the IDs that
 * "choose all" covers. Ticks, "choose all" and the pasted list all end in `choose`, which writes
 * the caller's list, and the counts and tick states are computed back from it.
 */
import { computed, reactive, shallowRef, watch, type Ref } from 'vue'
import type { ColumnDef } from '#app/Services/Grid/Grid/types'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { MemberListParams, MemberLock, MemberRow } from '#contract/Pickers'
import { onReturn } from '#framework/lifetime'
import { service } from '#framework/modules'
import { after } from '#framework/timers'

export interface MemberPickerAttributes {
  /** What a chosen member is called, as "Invited". */
  chosenproperty: string
  /**
   * Names the row's field that marks a member as locked. It also adds a column for that field and
   * gives, in lower case, the word used in the lookup's message.
   */
  disabledproperty?: MemberLock
  /**
   * Until it has an `action`, neither the grid nor the choosable IDs are asked for.
   */
  params?: MemberListParams
  /** How many members are locked. */
  joinedcount?: number
  /** Shows the members without their tick boxes. */
  hideinvitecolumn?: boolean
}

function columnsFor({ chosenproperty, disabledproperty: lock, hideinvitecolumn }: MemberPickerAttributes): ColumnDef<MemberRow>[] {
  const locked: ColumnDef<MemberRow> = { field: lock, width: 130, valueFormatter: ({ value }) => (value ? 'Yes' : 'No') }
  return [
    {
      field: 'EmployeeID',
      colId: 'chosen',
      headerName: chosenproperty,
      width: 100,
      minWidth: 100,
      sortable: false,
      hide: hideinvitecolumn,
    },
    ...(lock ? [locked] : []),
    { field: 'FirstName', headerName: 'First Name' },
    { field: 'LastName', headerName: 'Last Name' },
    { field: 'Email', width: 320, minWidth: 240 },
    { field: 'UniqueCompanyID', headerName: 'Company ID' },
    { field: 'UniqueID', headerName: 'Employee ID' },
    { field: 'Tags' },
  ]
}

/** The console's member picker. The choice lives in `invitees` alone, since the grid holds but a page of the members. */
export function useMemberPicker(attributes: MemberPickerAttributes, invitees: Ref<number[] | null | undefined>) {
  const chosen = computed(() => new Set(invitees.value))
  const isLocked = (row: MemberRow) => !!attributes.disabledproperty && !!row[attributes.disabledproperty]

  const source = new KestrovaDataSource('CRUD\\SelectEmployees', service('UnifyAPI'))
  const KestrovaTable = service('KestrovaTable')
  // No filters on the columns: what the grid lists is what "all" chooses.
  const settings = {
    rowHeight: 35,
    headerHeight: 38,
    paginationPageSize: 20,
    defaultColDef: { sortable: true, resizable: true, minWidth: 130 },
  }
  const { gridOptions } = new KestrovaTable('readonly', columnsFor(attributes), source, settings)

  /** All whom the search finds and who aren't locked; nothing until the server has named them. */
  const choosable = shallowRef<number[]>()
  const query = (): MemberListParams & { searchText: string } => ({ ...attributes.params!, searchText: picker.searchText.trim() })
  let isTyping = false
  let cancelSearch = () => {}
  const found = useLoad('SelectEmployees\\Choosable', {
    params: () => ({ ...query(), lock: attributes.disabledproperty }),
    mask: false,
    quiet: true,
    onFailure: false,
    // A reply to the earlier search may still arrive while the user types, and its IDs must not
    // become what "all" chooses.
    show: (ids) => (choosable.value = isTyping ? undefined : ids),
  })

  const checkedList = shallowRef('')
  const picker = reactive({
    selectEmployeesGrid: gridOptions,
    searchText: '',
    SelectByCSVList: false,
    UserList: '',
    /** Nobody on the pasted list is chosen yet. */
    isUnchecked: computed((): boolean => !!picker.UserList.trim() && picker.UserList !== checkedList.value),
    count: computed(() => chosen.value.size),
    isChosen: (row: MemberRow) => chosen.value.has(row.EmployeeID),
    isLocked,
    found,
    canChooseAll: computed(() => !!choosable.value?.length),
    /** Null where only some are chosen. */
    allChosen: computed(() => {
      const count = choosable.value?.filter((id) => chosen.value.has(id)).length
      // With three choosable members, none chosen gives false, two give null and three give true.
      // Unknown or empty IDs give false too.
      return !count ? false : count === choosable.value!.length || null
    }),
    toggle: (row: MemberRow): void => choose([row.EmployeeID], !chosen.value.has(row.EmployeeID)),
    // A partly chosen list is completed first; only a full one is cleared. Choices outside the
    // current search stay as they are.
    toggleAll: (): void => choose(choosable.value ?? [], picker.allChosen !== true),
    searchGrid,
    refresh,
    LookupUsers,
  })

  // Compared as text, so a new object with the same content reloads nothing. It runs at once, and
  // `query` reads `picker`, so this must stay below it.
  watch(() => JSON.stringify([attributes.params, attributes.joinedcount]), refresh, { immediate: true })
  watch(() => columnsFor(attributes), gridOptions.setColumns)
  onReturn(() => {
    if (!attributes.params?.action) return
    gridOptions.refresh()
    void found.load()
  })
  return picker

  function choose(ids: number[], isChosen: boolean) {
    // Works on a copy and assigns a new array, which is what makes `chosen` recompute. The set
    // keeps an ID from being listed twice.
    const next = new Set(chosen.value)
    for (const id of ids) next[isChosen ? 'add' : 'delete'](id)
    invitees.value = [...next]
  }

  function searchGrid(text: string) {
    picker.searchText = text
    // Cleared at the first keystroke, not after the pause, so that "all" can't act on the previous
    // search.
    choosable.value = undefined
    isTyping = true
    cancelSearch()
    cancelSearch = after(300, refresh)
  }

  function refresh() {
    isTyping = false
    choosable.value = undefined
    if (!attributes.params?.action) return
    // Must be compared before the new query is stored. If only `joinedcount` changed, the queries
    // are equal and the reader stays on the same page.
    const isAnotherList = JSON.stringify(source.forcedParams) !== JSON.stringify(query())
    source.forcedParams = query()
    if (isAnotherList) gridOptions.api?.goToFirstPage()
    gridOptions.api?.reload()
    void found.load()
  }

  async function LookupUsers() {
    const { ShowAlert } = service('UI')
    const entries = picker.UserList.split(/[,;\r\n]/)
      .map((entry) => entry.trim())
      .filter(Boolean)
    if (!entries.length) return ShowAlert('Please enter emails or employee IDs first.')
    const reply = await maskedCall(
      'SelectEmployees\\LookupUsers',
      { ...attributes.params!, entries },
      { onFailure: 'The list could not be checked. Please try again.' },
    )
    if (!reply?.success || !reply.payload) return
    const rows = reply.payload
    // Replies are matched to entries by position: for three entries, an empty second row means
    // that the second entry was missed.
    const missed = entries.filter((_, index) => !rows[index])
    choose(
      rows.flatMap((row) => (row && !isLocked(row) ? row.EmployeeID : [])),
      true,
    )
    // Both get the same text, so `isUnchecked` stays false until someone edits what is left.
    picker.UserList = checkedList.value = missed.join('\n')
    picker.SelectByCSVList = missed.length > 0
    // A set, since one person may be listed by both email and employee ID.
    const locked = new Set(rows.flatMap((row) => (row && isLocked(row) ? row.EmployeeID : [])))
    ShowAlert(outcomeOf(entries.length, missed.length, locked.size, attributes.disabledproperty))
  }
}

function outcomeOf(entries: number, missed: number, locked: number, lock = '') {
  const leftAlone = locked ? ` ${locked} of them ${locked === 1 ? 'has' : 'have'} already ${lock.toLowerCase()} and cannot be changed.` : ''
  // Locked members count as matched: five entries with two missed give "3 of 5 matched.", whether
  // or not some of the three are locked.
  const matched = `${entries - missed} of ${entries} matched.${leftAlone}`
  if (!missed) return matched
  return `${matched} ${missed} could not be matched and ${missed === 1 ? 'is' : 'are'} shown in the list. Please check that these users are active and there are no typos.`
}
