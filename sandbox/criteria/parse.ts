/** Reads criteria such as `question.12 >= 3 and (tag.4 or individual.Gender = "Female")`. Nothing in them is run as code. */

/** Nothing stands for a missing value, a list for several ticks. */
export type Value = number | string | boolean | string[] | undefined

/**
 * `question.12` has the kind `question` and the name `12`.
 */
export interface Reference {
  kind: string
  name: string
}

/**
 * Parsing builds nested terms once; they can then be evaluated for any number of people.
 */
type Term = (valueOf: (reference: Reference) => Value) => Value
type Operator = (left: Value, right: Value) => Value

export class Unreadable extends Error {}

/**
 * The final `\S` turns any other character into a token of its own, so that it is refused later
 * instead of being skipped.
 */
const token = /-?\d+(?:\.\d+)?|[a-z]+(?:\.\w+)?|"[^"]*"|'[^']*'|[<>!=]=|\S/gi
/**
 * Counted in tokens. It also bounds how deeply brackets can nest the recursion.
 */
const longest = 500

/**
 * Blank text must be caught here, as `Number('')` would be 0. `true` counts as 1.
 */
const numberOf = (value: Value) => (value === undefined || Array.isArray(value) || String(value).trim() === '' ? NaN : Number(value))
/**
 * "0" is false although it is a non-empty string; text that is no number is true.
 */
const isTrue = (value: Value) => !!value && numberOf(value) !== 0

/** Numbers go by their size, other texts by the alphabet, which also sorts days. */
function order(left: Value, right: Value) {
  const [one, other] = [numberOf(left), numberOf(right)]
  if (Number.isNaN(one) && Number.isNaN(other)) return String(left).localeCompare(String(right), 'en', { sensitivity: 'accent' })
  // A number against other text gives NaN, for which only `!=` holds.
  return one - other
}

/**
 * For `!=` every tick has to differ: Walking and Running != "Running" is false, as one is equal. A
 * missing side makes any comparison false.
 */
const comparing =
  (holds: (order: number) => boolean, ticks: 'some' | 'every' = 'some'): Operator =>
  (left, right) =>
    left !== undefined && right !== undefined && [left].flat()[ticks]((one) => [right].flat()[ticks]((other) => holds(order(one, other))))

function sum(left: Value, right: Value) {
  const total = numberOf(left) + numberOf(right)
  return Number.isNaN(total) ? undefined : total
}

/** From the loosest to the tightest. */
const levels: Record<string, Operator>[] = [
  { or: (left, right) => isTrue(left) || isTrue(right) },
  { and: (left, right) => isTrue(left) && isTrue(right) },
  {
    '=': comparing((order) => order === 0),
    '==': comparing((order) => order === 0),
    '!=': comparing((order) => order !== 0, 'every'),
    '<': comparing((order) => order < 0),
    '<=': comparing((order) => order <= 0),
    '>': comparing((order) => order > 0),
    '>=': comparing((order) => order >= 0),
  },
  { '+': sum },
]

/** Throws `Unreadable`. Empty criteria hold for nobody. */
export function parseCriteria(criteria: string) {
  const tokens: string[] = criteria.match(token) ?? []
  if (tokens.length > longest) throw new Unreadable('The criteria are too long.')
  const references: Reference[] = []
  const whole: Term = tokens.length ? binary(0) : () => false
  // Tokens left over mean that two operands stood side by side, as in `v.yes v.no`.
  if (tokens.length) fail()
  return { references, holds: (valueOf: Parameters<Term>[0]) => isTrue(whole(valueOf)) }

  function fail(): never {
    throw new Unreadable(tokens.length ? `The criteria can not be read at: ${tokens.slice(0, 3).join(' ')}` : 'The criteria end too early.')
  }

  // Each level parses the tighter one for its operands, so `a or b and c` groups as `a or (b and
  // c)`. Past the last level comes a single operand.
  function binary(level: number): Term {
    const operators = levels[level]
    if (!operators) return operand()
    let term = binary(level + 1)
    // `hasOwn` keeps out names such as `constructor`, which a plain lookup would find on the
    // prototype.
    while (Object.hasOwn(operators, tokens[0]?.toLowerCase() ?? '')) {
      // The order in the array matters: the operator must be taken off before the right side is
      // parsed. Fresh constants in each round keep `left` from pointing at the new term, which
      // would call itself forever.
      const [left, operator, right] = [term, operators[tokens.shift()!.toLowerCase()]!, binary(level + 1)]
      term = (valueOf) => operator(left(valueOf), right(valueOf))
    }
    return term
  }

  function take(pattern: RegExp) {
    return pattern.test(tokens[0] ?? '') ? tokens.shift() : undefined
  }

  function operand(): Term {
    if (take(/^\($/)) {
      const term = binary(0)
      return take(/^\)$/) ? term : fail()
    }
    const figure = take(/^-?\d/)
    if (figure) return () => Number(figure)
    // The pattern wants a second character, so a quote that was never closed, which is a token by
    // itself, fails.
    const text = take(/^["']./s)
    if (text) return () => text.slice(1, -1)
    const [kind = '', name = ''] = (take(/^[a-z]+\./i) ?? fail()).split('.')
    references.push({ kind, name })
    return (valueOf) => valueOf({ kind, name })
  }
}
