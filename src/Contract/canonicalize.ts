/**
 * The JSON text that both ends compute a signature over: the canonical form of RFC 8785, save that members whose names
 * are numbers stand in the order of their values.
 */
export function canonicalize(input: unknown): string {
  const value = isRecord(input) && typeof input.toJSON === 'function' ? (input.toJSON() as unknown) : input
  if (Array.isArray(value)) return `[${Array.from(value, canonicalize).join()}]`
  if (!isRecord(value)) return JSON.stringify(value) ?? 'null'
  const members = inOrder(Object.keys(value)).filter((name) => isWritten(value[name]))
  return `{${members.map((name) => `${JSON.stringify(name)}:${canonicalize(value[name])}`).join()}}`
}

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null
const isWritten = (value: unknown) => value !== undefined && typeof value !== 'function' && typeof value !== 'symbol'

const decimal = /^-?\d+(\.\d+)?$/

function inOrder(names: string[]) {
  names.sort()
  if (!names.some((name) => decimal.test(name))) return names
  return names.sort((one, other) => (decimal.test(one) && decimal.test(other) ? Number(one) - Number(other) : 0))
}
