import { findFilter } from '#framework/modules'
import { parseLiteral } from './literals'

const binding = /\{\{((?:[^{}'"]|'[^']*'|"[^"]*")*)\}\}/g
const path = /^[A-Za-z_$][\w$]*(?:\.[A-Za-z_$][\w$]*|\[\d+\])*$/

/**
 * Puts values in the place of bindings such as "{{ RootData.Individual.FirstName }}" or "{{ place | ordinal }}".
 * A binding can only name a value, which the first record that knows it gives, and text filters. What is more than
 * that, or names nothing, vanishes.
 */
export function fillBindings(text: string, records: object[]) {
  return text.replace(binding, (_, content: string) => {
    const value = read(content, records)
    return ['string', 'number', 'boolean'].includes(typeof value) ? String(value) : ''
  })
}

function read(content: string, records: object[]): unknown {
  const [source = '', ...filters] = split(content.trim().replace(/^::/, ''), '|')
  return filters.reduce(
    (value, filter) => {
      const [name = '', ...args] = split(filter, ':')
      const apply = findFilter(name) as ((...args: unknown[]) => unknown) | undefined
      return apply?.(value, ...args.map((arg) => operand(arg, records)))
    },
    operand(source, records),
  )
}

function operand(text: string, records: object[]): unknown {
  const literal = parseLiteral(text)
  if (literal !== undefined || !path.test(text)) return literal
  const names = text.match(/[\w$]+/g)!
  return records.map((record) => names.reduce<unknown>(ownMember, record)).find((value) => value !== undefined)
}

/** Only what a record itself holds can be read, never what its kind brings along. */
function ownMember(record: unknown, name: string): unknown {
  if (record === null || record === undefined) return undefined
  // The read comes first, so that a member that arrives later is noticed.
  const value = (record as Record<string, unknown>)[name]
  return Object.hasOwn(Object(record) as object, name) ? value : undefined
}

/** Splits at a sign that stands outside quotes. */
function split(text: string, sign: string) {
  const parts = text.match(new RegExp(`(?:[^${sign}'"]|'[^']*'|"[^"]*")+`, 'g')) ?? []
  return parts.map((part) => part.trim())
}
