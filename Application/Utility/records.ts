const isWritten = (member: unknown) => !['undefined', 'function', 'symbol'].includes(typeof member)

/** Nothing to see: no value, the empty text, a list without values or a record without members. 0 and false are values. */
export function isEmpty(value: unknown): boolean {
  if (value === null || value === undefined || value === '') return true
  if (Array.isArray(value)) return value.every((element) => element === null || element === undefined)
  if (typeof value !== 'object' || value instanceof Blob || 'toJSON' in value) return false
  return !Object.values(value).some(isWritten)
}
