/*
 * Answers a grid's request for rows of a table. It first refuses columns that the caller can't see
 * and parents that the caller may not read, and only then loads rows, filters, groups and sorts
 * them, and cuts out the part that was asked for. Filters, search, sorting and grouping all read
 * values through valueOf, so they agree on what a column holds. The total counts rows or groups
 * before the cut.
 */
import type { ColumnConditions, FilterCondition, RowsRequest } from '#contract/Crud'
import { compareValues, isBlank, meets } from '#contract/rows'
import { ok, refuse, type Call } from '../server/answers'
import { groupBy } from '../tools/groupBy'
import { turned, wholeNames } from '../tools/mentions'
import { hiddenFrom, noAccess, rowsOf, viewOf, type Table } from './declaration'

export function read<Row extends object>(of: Table<Row>, params: RowsRequest, call: Call) {
  const { offset, limit, sort = [], rowGroups, groupKeys, filter = {}, search } = params
  const { forcedFilters = [], ...columnFilters } = filter
  const hidden = hiddenFrom(of, call)
  // Hidden columns drop out of a search without a word, whereas naming one in a sort, filter or
  // group is refused below.
  const searched = (search?.columns ?? []).filter((column) => column !== null).filter((column) => !hidden.includes(column))
  const named = [
    ...sort.map(({ property }) => property),
    ...rowGroups.map(({ field, id }) => field ?? id),
    ...forcedFilters.map(({ property }) => property),
    ...Object.keys(columnFilters),
    ...searched,
  ]
  // A hidden column gets the same answer as one that doesn't exist, so the refusal doesn't tell
  // that it is there.
  const unknown = named.find((column) => !Object.hasOwn(of.columns, column) || hidden.includes(column))
  if (unknown) return refuse(`There is no column "${unknown}".`)

  const groupColumns = rowGroups.map(({ field, id }) => field ?? id)
  // Each group key narrows its own level: with groups by A and B, the one key "x" asks for rows
  // whose A equals "x".
  const conditions: [column: string, conditions: ColumnConditions][] = [
    ...forcedFilters.map(({ property, value, type }): [string, ColumnConditions] => [property, { values: [{ value, type }] }]),
    ...groupKeys.map((value, level): [string, ColumnConditions] => [groupColumns[level]!, { values: [{ value, type: 'equals' }] }]),
    ...(Object.entries(columnFilters) as [string, ColumnConditions][]),
  ]
  if (conditions.some(([, { values }]) => values.some(isBareDay))) return refuse('A date needs its time, except with "startsWith".')
  const parentID = of.parent && askedParent(of.parent, params)
  if (of.parent && (isBlank(parentID) || !of.parent.allows(parentID, call))) return refuse(noAccess)
  // The view comes before the filters, so that derived columns can be filtered and sorted like the
  // others.
  const all = rowsOf(of, call, params, parentID).map(viewOf(of, call))
  // Whole names are tried only if both columns are searched; otherwise a text that spans first and
  // last name finds nothing by them.
  const hasNames = ['FirstName', 'LastName'].every((column) => searched.includes(column))
  /** A name in each way in which people look for it. */
  const written = (row: Row, column: string) => {
    const value = valueOf(of, row, column)
    return [value, ...(of.columns[column as keyof Row & string] === 'name' ? turned(value) : [])]
  }
  const textsOf = (row: Row) => [
    ...searched.flatMap((column) => written(row, column)),
    ...(hasNames ? wholeNames(valueOf(of, row, 'FirstName'), valueOf(of, row, 'LastName')) : []),
  ]
  const meetsFilter = (row: Row, column: string, filter: ColumnConditions) => {
    // The forms of a name are joined into one text, in which "contains" can find any of them. Any
    // other type of condition would fail on the joined text, so it gets the plain value.
    const looksInside = filter.values.every(({ type }) => type === 'contains')
    return meets(looksInside ? written(row, column).join('\n') : valueOf(of, row, column), filter)
  }
  // All conditions have to hold, but one matching text is enough for the search.
  const isWanted = (row: Row) =>
    conditions.every(([column, each]) => meetsFilter(row, column, each)) &&
    (!search || textsOf(row).some((text) => textIn(text, search.text.trim())))
  const rows = conditions.length || search ? all.filter(isWanted) : all
  // The number of keys is the level to show. With two group columns, no key lists the groups of
  // the first, one key those of the second, and two keys leave no column, so the rows themselves
  // show.
  const column = groupColumns[groupKeys.length]
  const shown = column ? grouped(of, all, rows, column, params) : rows
  const sorted = sort.length ? shown.toSorted(order(of, sort)) : shown
  return ok({ data: sorted.slice(offset, offset + limit), total: sorted.length })
}

/**
 * The parameter goes first; the forced filter counts only where that is null or undefined.
 */
const askedParent = ({ key, param = key }: { key: string; param?: string }, params: RowsRequest) =>
  params[param] ?? params.filter?.forcedFilters?.find(({ property }) => property === key)?.value

const isBareDay = ({ type, dateFrom, dateTo }: FilterCondition) =>
  type !== 'startsWith' && [dateFrom, dateTo].some((date) => date && !date.includes(' '))

const valueOf = <Row extends object>({ textOf }: Table<Row>, row: Row, column: string): unknown =>
  textOf ? textOf(row, column) : row[column as keyof Row]

const textIn = (value: unknown, text: string) => !isBlank(value) && String(value).toLowerCase().includes(text.toLowerCase())

const order =
  <Row extends object>(of: Table<Row>, sort: NonNullable<RowsRequest['sort']>) =>
  (one: Row, other: Row) => {
    // The first property that differs decides. Rows equal in all of them give 0 and keep their
    // order, as the sort is stable.
    for (const { property, direction } of sort) {
      const difference = compareValues(valueOf(of, one, property), valueOf(of, other, property))
      if (difference) return direction === 'desc' ? -difference : difference
    }
    return 0
  }

function grouped<Row extends object>(of: Table<Row>, all: Row[], wanted: Row[], column: string, params: RowsRequest) {
  // Keys are texts, so the number 5 and the text "5" fall into one group.
  const keyOf = (row: Row) => String(valueOf(of, row, column))
  const keys = [...new Set(wanted.map(keyOf))]
  // The keys come from the wanted rows, but a group's row is made from all of its rows: if a
  // filter matches 1 of 5, the summary still covers 5.
  const groups = of.group && groupBy(all, keyOf)
  return keys.map((key) => (groups ? of.group!(groups.get(key)!, params) : ({ [column]: key } as Row)))
}
