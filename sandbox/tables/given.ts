import type { Call } from '../server/answers'
import { keyOf, type Table } from './declaration'

/** By session and table: the rows that were read by their key, which a grid does just before it saves one. */
const given = new WeakMap<object, WeakMap<object, Map<string, object>>>()

function rowsGiven({ session }: Call, of: object) {
  const tables = given.get(session) ?? new WeakMap<object, Map<string, object>>()
  const rows = tables.get(of) ?? new Map<string, object>()
  given.set(session, tables.set(of, rows))
  return rows
}

export const noteGiven = <Row extends object>(of: Table<Row>, row: Row, call: Call) =>
  void rowsGiven(call, of).set(String(row[keyOf(of)]), { ...row })

/** The row on which a save is based, once. */
export function takeGiven<Row extends object>(of: Table<Row>, row: Row, call: Call) {
  const rows = rowsGiven(call, of)
  const key = String(row[keyOf(of)])
  const found = rows.get(key) as Row | undefined
  rows.delete(key)
  return found
}
