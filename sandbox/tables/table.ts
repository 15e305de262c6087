import type { ColumnConditions, FilterCondition, RowsRequest, RowWrite } from '#contract/Crud'
import type { RowOf, TableName } from '#contract/endpoints'
import { compareValues, isBlank, meets } from '#contract/rows'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { moment } from '../tools/dates'

/** What a column holds; the server writes those marked "key" and "stamp" itself. */
type ColumnKind = 'key' | 'text' | 'number' | 'flag' | 'stamp' | 'record'

export interface Table<Row extends object> {
  /** All there is to see and write; anything else is refused. */
  columns: Partial<Record<keyof Row & string, ColumnKind>>
  /** The rows that this person may see, under the parameters that the screen sends along. */
  rows(call: Call, params: RowsRequest): Row[]
  mayRead(call: Call, params: RowsRequest): boolean
  mayWrite?(call: Call): boolean
  /** Why the row can't be saved. */
  complaint?(row: Row): string | undefined
  /** Adds a row to those kept, or takes it away. */
  add?(row: Row): void
  remove?(row: Row): void
  /** What a column that holds a record is sorted and searched by. */
  textOf?(row: Row, column: string): string
  /** How the rows of a group show as one. */
  group?(key: string, params: RowsRequest): Row
}

export const noAccess = 'You are not allowed to do this.'

/** The answer to a table's endpoint: its rows for a grid, and what a grid writes. */
export function table<Name extends TableName>(name: Name, of: Table<RowOf<Name>>): Answers {
  const answer = (params: RowsRequest | RowWrite<RowOf<Name>>, call: Call) => {
    if ('body' in params) return of.mayWrite?.(call) ? write(of, params as RowWrite<RowOf<Name>>, call) : refuse(noAccess)
    return of.mayRead(call, params) ? read(of, params, call) : refuse(noAccess)
  }
  return { [name]: answer } as Answers
}

function read<Row extends object>(of: Table<Row>, params: RowsRequest, call: Call) {
  const { offset, limit, sort = [], rowGroups, groupKeys, filter = {}, search } = params
  const { forcedFilters = [], ...columnFilters } = filter
  const named = [
    ...sort.map(({ property }) => property),
    ...rowGroups.map(({ field, id }) => field ?? id),
    ...forcedFilters.map(({ property }) => property),
    ...Object.keys(columnFilters),
    ...(search?.columns ?? []).filter((column) => column !== null),
  ]
  const unknown = named.find((column) => !Object.hasOwn(of.columns, column))
  if (unknown) return refuse(`There is no column "${unknown}".`)

  const groupColumns = rowGroups.map(({ field, id }) => field ?? id)
  const conditions: [column: string, conditions: ColumnConditions][] = [
    ...forcedFilters.map(({ property, value, type }): [string, ColumnConditions] => [property, { values: [{ value, type }] }]),
    ...groupKeys.map((value, level): [string, ColumnConditions] => [groupColumns[level]!, { values: [{ value, type: 'equals' }] }]),
    ...(Object.entries(columnFilters) as [string, ColumnConditions][]),
  ]
  if (conditions.some(([, { values }]) => values.some(isBareDay))) return refuse('A date needs its time, except with "startsWith".')
  const all = of.rows(call, params)
  const isWanted = (row: Row) =>
    conditions.every(([column, each]) => meets(valueOf(of, row, column), each)) &&
    (!search || search.columns.some((column) => column && textIn(valueOf(of, row, column), search.text)))
  const rows = conditions.length || search ? all.filter(isWanted) : all
  const column = groupColumns[groupKeys.length]
  const shown = column ? grouped(of, rows, column, params) : rows
  const sorted = sort.length ? shown.toSorted(order(of, sort)) : shown
  return ok({ data: sorted.slice(offset, offset + limit), total: sorted.length })
}

const isBareDay = ({ type, dateFrom, dateTo }: FilterCondition) =>
  type !== 'startsWith' && [dateFrom, dateTo].some((date) => date && !date.includes(' '))

const valueOf = <Row extends object>({ textOf }: Table<Row>, row: Row, column: string): unknown =>
  textOf ? textOf(row, column) : row[column as keyof Row]

const textIn = (value: unknown, text: string) => !isBlank(value) && String(value).toLowerCase().includes(text.toLowerCase())

const order =
  <Row extends object>(of: Table<Row>, sort: NonNullable<RowsRequest['sort']>) =>
  (one: Row, other: Row) => {
    for (const { property, direction } of sort) {
      const difference = compareValues(valueOf(of, one, property), valueOf(of, other, property))
      if (difference) return direction === 'desc' ? -difference : difference
    }
    return 0
  }

function grouped<Row extends object>(of: Table<Row>, rows: Row[], column: string, params: RowsRequest) {
  const keys = [...new Set(rows.map((row) => String(valueOf(of, row, column))))]
  return keys.map((key) => of.group?.(key, params) ?? ({ [column]: key } as Row))
}

function write<Row extends object>(of: Table<Row>, { action, body }: RowWrite<Row>, call: Call) {
  const unknown = Object.keys(body).find((column) => !Object.hasOwn(of.columns, column))
  if (unknown) return refuse(`There is no column "${unknown}".`)
  const kinds = Object.entries(of.columns) as [keyof Row & string, ColumnKind][]
  const key = kinds.find(([, kind]) => kind === 'key')![0]
  const rows = of.rows(call, { offset: 0, limit: 0, rowGroups: [], groupKeys: [] })
  const known = rows.find((row) => row[key] === body[key])
  if (action !== 'create' && !known) return refuse('This record no longer exists.')
  if (action === 'delete') {
    of.remove!(known!)
    return ok({ data: known! })
  }

  const written = Object.fromEntries(
    kinds.filter(([, kind]) => writable.has(kind)).map(([column, kind]) => [column, cast(kind, body[column])]),
  )
  const saved = { ...known, ...written, DateModified: moment(0) } as Row
  const complaint = of.complaint?.(saved)
  if (complaint) return refuse(complaint)
  if (known) Object.assign(known, saved)
  else of.add!(Object.assign(saved, { [key]: 1 + Math.max(0, ...rows.map((row) => Number(row[key]))), DateAdded: moment(0) }))
  return ok({ data: { ...(known ?? saved) } })
}

const writable = new Set<ColumnKind>(['text', 'number', 'flag'])

/** The grid's editors give numbers and flags as texts. */
function cast(kind: ColumnKind, value: unknown) {
  if (kind === 'flag') return value === true || value === 'true'
  if (isBlank(value)) return kind === 'text' ? '' : null
  return kind === 'number' ? Number(value) : String(value)
}
