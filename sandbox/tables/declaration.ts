import type { RowsRequest, RowWrite } from '#contract/Crud'
import type { Call } from '../server/answers'
import { isStaff } from '../server/who'
import type { Records } from './records'

/**
 * What a column holds. A grid writes texts, numbers, flags and dates; the others are the server's own. A `name` is somebody's whole
 * one, which a search also finds by the last name first.
 */
export type ColumnKind = 'key' | 'text' | 'number' | 'flag' | 'date' | 'stamp' | 'name' | 'shown'

type Column<Row> = keyof Row & string
type Action = RowWrite<unknown>['action']

interface Rules<Row extends object> {
  /** All there is to see and write; anything else is refused. */
  columns: Partial<Record<Column<Row>, ColumnKind>>
  /** What the grid calls them, where that is not their name. */
  headings?: Partial<Record<Column<Row>, string>>
  mayRead(call: Call, params: RowsRequest): boolean
  /** Without it the table can only be read. */
  mayWrite?(call: Call, action: Action): boolean
  /** The rows that a call reads and writes: a test, or values that they have and that a new row gets. */
  scope?(call: Call): Partial<Row> | ((row: Row) => boolean)
  /**
   * The record that the rows belong to. A read names it in `param` (which is `key` unless given) or by a forced filter,
   * a new row in its column `key`.
   */
  parent?: { key: Column<Row>; param?: string; allows(id: unknown, call: Call): boolean }
  /** What a new row has where it is sent blank. */
  defaults?(call: Call, sent: Partial<Row>): Partial<Row>
  /** Columns that others neither get nor write. */
  staffOnly?: Column<Row>[]
  /** Columns that others read, but can't change. */
  staffWrites?: Column<Row>[]
  required?: Column<Row>[]
  /** Why the row can't be saved; a new one has no `before`. */
  complaint?(row: Row, call: Call, before?: Row): string | undefined
  /** Why the row can't be deleted. */
  keeps?(row: Row, call: Call): string | undefined
  afterWrite?(row: Row, call: Call, action: Action): void
  /** Columns that are worked out on reading, such as the name behind an id. */
  derived?(row: Row, call: Call): Partial<Row>
  /** What a column that holds a record is sorted and searched by. */
  textOf?(row: Row, column: string): string
  /** How all rows of a group show as one, whichever of them are asked for. */
  group?(rows: Row[], params: RowsRequest): Row
}

/** Rows of the table's own. Of each, only the declared columns are sent. */
interface Stored<Row extends object> {
  stored: Pick<Records<Row>, 'current' | 'remove'> & { add(row: Row): Row }
}

/** Rows that are made from other records. In a write, `params` holds the row that was sent. */
interface Made<Row extends object> {
  stored?: undefined
  rows(call: Call, params: RowsRequest): Row[]
  /** Keeps a row that has passed the checks, and gives it as it is now. */
  save?(row: Row, call: Call, before?: Row): Row
  remove?(row: Row, call: Call): void
}

export type Table<Row extends object> = Rules<Row> & (Stored<Row> | Made<Row>)

export const kindsOf = <Row extends object>({ columns }: Table<Row>) => Object.entries(columns) as [keyof Row & string, ColumnKind][]

export const keyOf = <Row extends object>(of: Table<Row>) => kindsOf(of).find(([, kind]) => kind === 'key')![0]

export const noAccess = 'You are not allowed to do this.'

export const hiddenFrom = <Row extends object>(of: Table<Row>, call: Call): string[] => (of.staffOnly && !isStaff(call) ? of.staffOnly : [])

export function inScope<Row extends object>(of: Table<Row>, call: Call) {
  const scope = of.scope?.(call) ?? {}
  if (typeof scope === 'function') return scope as (row: Row) => boolean
  const values = Object.entries(scope) as [Column<Row>, unknown][]
  return (row: Row) => values.every(([column, value]) => row[column] === value)
}

export function rowsOf<Row extends object>(of: Table<Row>, call: Call, params: RowsRequest, parentID?: unknown) {
  const all = of.stored ? of.stored.current : of.rows(call, params)
  const rows = of.scope ? all.filter(inScope(of, call)) : all
  return parentID === undefined ? rows : rows.filter((row) => String(row[of.parent!.key]) === String(parentID))
}

/** A row as this call gets it. */
export function viewOf<Row extends object>(of: Table<Row>, call: Call): (row: Row) => Row {
  const hidden = hiddenFrom(of, call)
  if (!of.stored && !of.derived && !hidden.length) return (row) => row
  const isSent = (column: string) => !hidden.includes(column) && (!of.stored || Object.hasOwn(of.columns, column))
  return (row) => Object.fromEntries(Object.entries({ ...row, ...of.derived?.(row, call) }).filter(([column]) => isSent(column))) as Row
}
