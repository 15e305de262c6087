import { namedOptions, optionsOf, tickLimit, twoWays } from '#contract/questions'
import type { Answer, Question, SpecialAnswer, SurveyQuestion } from '#contract/Surveys'

/** One button of a question. */
export interface Choice {
  /** What choosing it answers. */
  value: string
  label: string
  /** The letter or number that chooses it from the keyboard. */
  key: string
  notes?: string
}

export const specialAnswers = [
  { value: 'noresponse', label: 'Prefer Not to Say', key: 'P', allowedBy: 'AllowNoResponse' },
  { value: 'notsure', label: "I Don't Know", key: 'X', allowedBy: 'AllowNotSure' },
] as const

export const specialChoicesOf = (question: SurveyQuestion) => specialAnswers.filter(({ allowedBy }) => question[allowedBy])

export const specialLabel = (answer: SpecialAnswer) => specialAnswers.find(({ value }) => value === answer)!.label

/** None for a question that is answered in a box. */
export function choicesOf(question: Question): Choice[] {
  const ways = twoWays[question.Type]
  if (ways)
    return ['1', '0'].map((value, index) => ({
      value,
      label: ways[index]!,
      key: ways[index]![0]!,
      notes: namedOptions(question, value)[0]?.notes,
    }))
  if (question.Type === 'fivescale' || question.Type === 'tenscale') {
    return (question.SubOptions ?? []).map((label, index) => ({ value: String(index + 1), label, key: String(index + 1) }))
  }
  if (question.Type !== 'multiple_choice' && question.Type !== 'multicheck') return []
  return optionsOf(question).map(({ name, notes }, index) => ({ value: name, label: name, key: String(index + 1), notes }))
}

export const isChosen = (answer: Answer | undefined, value: string) =>
  Array.isArray(answer) ? answer.includes(value) : String(answer ?? '') === value

/** No further option can be ticked. */
export const isAtLimit = (question: Question, answer: Answer | undefined) => Array.isArray(answer) && answer.length >= tickLimit(question)

/** The answer once a choice has been pressed. Ticks stand in the order in which they were made. */
export function afterPress(question: Question, answer: Answer | undefined, value: string): Answer {
  if (question.Type !== 'multicheck') return value
  const ticked = Array.isArray(answer) ? answer : []
  if (ticked.includes(value)) return ticked.filter((name) => name !== value)
  return isAtLimit(question, ticked) ? ticked : [...ticked, value]
}

/** An answer in words. */
export function answerText(type: string | undefined, answer: Exclude<Answer, Date>) {
  if (answer === 'notsure') return "I Don't Know"
  if (answer === 'noresponse') return 'Prefer Not To Say'
  return twoWays[type ?? '']?.[String(answer) === '0' ? 1 : 0] ?? String(answer)
}
