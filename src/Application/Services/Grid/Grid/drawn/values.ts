import { isBlank } from '#contract/rows'
import type { ColumnDef, RowPlace } from '../types'

/** What a column shows of a row, before it is formatted. */
export function valueOf<Row extends object>(column: ColumnDef<Row>, data: Row, place: RowPlace<Row>): unknown {
  if (column.valueGetter) return column.valueGetter({ data, place })
  if (column.showRowGroup) return place.group ? place.name : undefined
  return column.field && data[column.field]
}

/** What a search looks through: the value, and the way it is written in the cell. */
export function searchedText<Row extends object>(column: ColumnDef<Row>, data: Row, place: RowPlace<Row>) {
  const value = valueOf(column, data, place)
  if (isBlank(value)) return ''
  return [value, column.valueFormatter?.({ value, data, place })].join(' ')
}

export const idOf = <Row extends object>(column: ColumnDef<Row>) => column.colId ?? column.field ?? ''

const totals = {
  sum: (numbers: number[]) => numbers.reduce((sum, each) => sum + each, 0),
  avg: (numbers: number[]) => totals.sum(numbers) / numbers.length,
}

/** The sum or average of what is a number; nothing when nothing is. */
export function totalOf(aggFunc: keyof typeof totals, values: unknown[]) {
  const numbers = values
    .filter((value) => !isBlank(value))
    .map(Number)
    .filter(Number.isFinite)
  return numbers.length ? totals[aggFunc](numbers) : undefined
}
