/** Reads the rule by which a survey's page is passed over, such as `form.model[12] != 1`. Nothing in it is run as code. */

import type { EditablePage } from './SurveyEditing'

type Values = Record<string, unknown>
type Term = (values: Values) => unknown
/** Operands are converted as the operator does it; the type only lets the compiler agree. */
type Operator = (left: number, right: number) => unknown

const token = /\s*(\d*\.?\d+(?:e[+-]?\d+)?|[a-z_$][\w$]*|'(?:\\.|[^'\\])*'|"(?:\\.|[^"\\])*"|[=!]==?|[<>]=?|&&|\|\||[-+*/%!?:.,()[\]])/giy
const name = /^[a-z_$]/i
const constants = new Map<string, unknown>([
  ['true', true],
  ['false', false],
  ['null', null],
])

/** From the loosest to the tightest. */
const levels = (
  [
    { '||': (a, b) => a || b },
    { '&&': (a, b) => a && b },
    { '==': (a, b) => a == b, '!=': (a, b) => a != b, '===': (a, b) => a === b, '!==': (a, b) => a !== b },
    { '<': (a, b) => a < b, '>': (a, b) => a > b, '<=': (a, b) => a <= b, '>=': (a, b) => a >= b },
    { '+': (a, b) => a + b, '-': (a, b) => a - b },
    { '*': (a, b) => a * b, '/': (a, b) => a / b, '%': (a, b) => a % b },
  ] as Record<string, Operator>[]
).map((level) => new Map(Object.entries(level)))

/** What stands between the quotes of a text. */
const textOf = (sign: string) => (/^['"]/.test(sign) ? sign.slice(1, -1).replace(/\\(.)/g, '$1') : undefined)

/** Only what a value holds itself: neither what it inherits nor its operations. */
function memberOf(owner: unknown, key: unknown) {
  if (owner === null || owner === undefined) return undefined
  const member = (owner as Values)[String(key)]
  return Object.hasOwn(Object(owner), String(key)) && typeof member !== 'function' ? member : undefined
}

const search = (method: 'indexOf' | 'includes', owner: unknown, wanted: unknown) =>
  typeof owner === 'string' || Array.isArray(owner) ? owner[method](wanted as string) : undefined

const namedQuestion = /(?<=\b(?:model|firstAnswers)(?:['"]\s*\])?\s*\[\s*['"]?)\d+(?=['"]?\s*\])/g

/** The ids of the questions on whose answers the rule depends. */
export const questionsNamedBy = (rule: string | null | undefined) => (rule?.match(namedQuestion) ?? []).map(Number)

/** The same rule for a copy, whose questions have other ids. */
export const renumbered = (rule: string, newIDs: Map<number, number>) =>
  rule.replace(namedQuestion, (id) => String(newIDs.get(Number(id)) ?? id))

/** Whether a page's rule is still the one from `before`, but looks for an answer that its question no longer takes. */
export function hasLostItsAnswer({ SurveyPageID, HideExpression: rule }: EditablePage, before: EditablePage[], after: EditablePage[]) {
  if (!rule || before.find((page) => page.SurveyPageID === SurveyPageID)?.HideExpression !== rule) return false
  const texts = [...rule.matchAll(token)].map(([, text]) => textOf(text!))
  return questionsNamedBy(rule).some((id) => {
    const [former, now] = [before, after].map((pages) =>
      pages.flatMap((page) => page.SurveyQuestions).find((each) => each.SurveyQuestionID === id),
    )
    const isGone = (name: string) => texts.includes(name) && !now?.AnswerOptions?.some((option) => option?.name === name)
    return !!former && !!now && (former.Type !== now.Type || !!former.AnswerOptions?.some((option) => isGone(option?.name)))
  })
}

/** Whether the rule holds for the values. Fails for a rule that can't be read. */
export function ruleHolds(rule: string | null | undefined, values: Values) {
  return !!rule?.trim() && !!parse(rule.trim())(values)
}

function parse(rule: string): Term {
  const matches = [...rule.matchAll(token)]
  if (matches.reduce((length, [text]) => length + text.length, 0) < rule.length)
    throw new Error('The rule holds a sign that has no meaning.')
  const tokens = matches.map((match) => match[1]!)
  const whole = conditional()
  if (tokens.length) fail()
  return whole

  function fail(): never {
    throw new Error(tokens.length ? `The rule can't be read at ${tokens[0]}.` : 'The rule ends too early.')
  }

  function takes(sign: string) {
    return tokens[0] === sign && !!tokens.shift()
  }

  function until(sign: string) {
    const term = conditional()
    return takes(sign) ? term : fail()
  }

  function conditional(): Term {
    const condition = binary(0)
    if (!takes('?')) return condition
    const [yes, no] = [until(':'), conditional()]
    return (values) => (condition(values) ? yes(values) : no(values))
  }

  function binary(level: number): Term {
    const operators = levels[level]
    if (!operators) return unary()
    let term = binary(level + 1)
    while (operators.has(tokens[0]!)) {
      const [left, operator, right] = [term, operators.get(tokens.shift()!)!, binary(level + 1)]
      term = (values) => operator(left(values) as number, right(values) as number)
    }
    return term
  }

  function unary(): Term {
    if (!['!', '-', '+'].includes(tokens[0]!)) return members(primary())
    const [sign, operand] = [tokens.shift(), unary()]
    return (values) => (sign === '!' ? !operand(values) : Number(operand(values)) * (sign === '-' ? -1 : 1))
  }

  function members(owner: Term): Term {
    if (takes('[')) {
      const key = until(']')
      return members((values) => memberOf(owner(values), key(values)))
    }
    if (!takes('.')) return owner
    const key = name.test(tokens[0] ?? '') ? tokens.shift() : fail()
    if ((key !== 'indexOf' && key !== 'includes') || !takes('(')) return members((values) => memberOf(owner(values), key))
    const wanted = until(')')
    // A question without an answer holds nothing, like an empty list.
    return members((values) => search(key, owner(values) ?? [], wanted(values)))
  }

  function primary(): Term {
    if (takes('(')) return until(')')
    const text = /^([\w$'"]|\.\d)/.test(tokens[0] ?? '') ? tokens.shift()! : fail()
    if (constants.has(text)) return () => constants.get(text)
    if (name.test(text)) return (values) => memberOf(values, text)
    return () => textOf(text) ?? Number(text)
  }
}
