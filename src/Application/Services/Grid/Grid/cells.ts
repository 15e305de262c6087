import { isSame } from '../../Forms/changes'

const textOf = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value ?? '') : String(value))

/** Some editors give every value as a text. */
export const isUntouched = (before: unknown, now: unknown) => isSame(before, now) || textOf(before) === textOf(now)

/** The row as it was typed. Cells that nobody has touched since `before` are as they are `stored`. */
export function withTypedCells<Row extends object>(stored: Row, before: Row, typed: Row): Row {
  const untouched = Object.entries(stored).filter(([name]) => isUntouched(before[name as keyof Row], typed[name as keyof Row]))
  return { ...typed, ...Object.fromEntries(untouched) }
}

/** After a save without a reply, cells that are stored as they were sent have changed since only if they differ from that. */
export function withSentCells<Row extends object>(stored: Row, before: Row, sent: Row): Row {
  const names = Object.keys(before) as (keyof Row)[]
  const arrived = names.filter((name) => textOf(stored[name]) === textOf(sent[name]))
  return { ...before, ...Object.fromEntries(arrived.map((name) => [name, sent[name]])) }
}
