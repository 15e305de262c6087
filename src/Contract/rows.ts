import type { ColumnConditions, FilterCondition } from './Crud'

/*
 * What the comparisons of a filter and an order mean: the server keeps to it for the rows it sends, the grid for
 * rows that a screen holds in groups.
 */

export const isBlank = (value: unknown) => value === null || value === undefined || value === ''
const inText = (value: unknown) => (isBlank(value) ? '' : String(value).toLowerCase())

let collator: Intl.Collator | undefined
/** Made at its first use: that takes long enough to be felt at the app's start. */
const byAlphabet = (one: string, other: string) => (collator ??= new Intl.Collator(undefined, { numeric: true })).compare(one, other)

/** Blanks first, numbers by size, texts by the alphabet and the numbers in them. */
export function compareValues(one: unknown, other: unknown) {
  if (isBlank(one) || isBlank(other)) return Number(isBlank(other)) - Number(isBlank(one))
  if (typeof one === 'string' && typeof other === 'string') return byAlphabet(one, other)
  const difference = Number(one) - Number(other)
  return Number.isNaN(difference) ? byAlphabet(String(one), String(other)) : difference
}

const comparisons: Record<string, (value: unknown, condition: FilterCondition) => boolean> = {
  contains: (value, { value: wanted }) => inText(value).includes(inText(wanted)),
  notContains: (value, { value: wanted }) => !inText(value).includes(inText(wanted)),
  startsWith: (value, { value: wanted }) => inText(value).startsWith(inText(wanted)),
  endsWith: (value, { value: wanted }) => inText(value).endsWith(inText(wanted)),
  equals: (value, { value: wanted }) => inText(value) === inText(wanted),
  notEqual: (value, { value: wanted }) => inText(value) !== inText(wanted),
  lessThan: (value, { value: wanted }) => !isBlank(value) && compareValues(value, wanted) < 0,
  lessThanOrEqual: (value, { value: wanted }) => !isBlank(value) && compareValues(value, wanted) <= 0,
  greaterThan: (value, { value: wanted }) => !isBlank(value) && compareValues(value, wanted) > 0,
  greaterThanOrEqual: (value, { value: wanted }) => !isBlank(value) && compareValues(value, wanted) >= 0,
  inRange: (value, { value: from, valueTo: to }) => !isBlank(value) && compareValues(value, from) >= 0 && compareValues(value, to) <= 0,
  set: (value, { value: wanted }) => (wanted as unknown[]).some((each) => inText(each) === inText(value)),
}

/** Whether the value meets a condition; one with a comparison that nobody knows is met by none. */
function meetsOne(value: unknown, condition: FilterCondition) {
  const { type = 'equals', dateFrom, dateTo } = condition
  const compare = Object.hasOwn(comparisons, type) ? comparisons[type]! : () => false
  if (!dateFrom) return compare(value, condition)
  // Dates are texts whose order is that of the alphabet; midnight stands for the whole day.
  const isWholeDay = !dateFrom.includes(' ') || dateFrom.endsWith(' 00:00:00')
  const read = (date: unknown) => (isWholeDay && typeof date === 'string' ? date.slice(0, 10) : date)
  return compare(read(value), { value: read(dateFrom), valueTo: read(dateTo) })
}

export function meets(value: unknown, { values, operator }: ColumnConditions) {
  if (!values.length) return true
  return operator === 'OR' ? values.some((each) => meetsOne(value, each)) : values.every((each) => meetsOne(value, each))
}
