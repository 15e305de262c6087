/** What the answers to a question mean, for the app as for the server. */
import type { Answer, AnswerOption, Figure, Question, SpecialAnswer, SurveyQuestion } from './Surveys'

export const isSpecial = (answer: unknown): answer is SpecialAnswer => answer === 'notsure' || answer === 'noresponse'

/** The number 0 is an answer like any other. */
export const isAnswer = (answer: unknown): answer is Answer =>
  Array.isArray(answer) ? answer.length > 0 : answer !== undefined && answer !== null && answer !== '' && answer !== false

export function figureOf(figure: Figure | undefined) {
  const number = parseFloat(String(figure))
  return Number.isFinite(number) ? number : undefined
}

/** How many options may be ticked. */
export const tickLimit = ({ Max }: Question) => figureOf(Max) || Infinity

/** The question offers a way to answer it. A picture only shows an answer that is there already. */
export function isAnswerable(question: Omit<SurveyQuestion, 'SurveyQuestionID'>) {
  const { Type, IsDisabled, AllowNotSure, AllowNoResponse, SubOptions, Min, Max } = question
  if (IsDisabled || Type === 'image') return false
  if (AllowNotSure || AllowNoResponse) return true
  if (Type === 'fivescale' || Type === 'tenscale') return !!SubOptions?.length
  if (Type === 'minmax') return !(figureOf(Min)! > figureOf(Max)!)
  return (Type !== 'multiple_choice' && Type !== 'multicheck') || optionsOf(question).some(({ name }) => name)
}

/** The options that "1" and "0" stand for. */
export const twoWays: Partial<Record<string, [yes: string, no: string]>> = { yes_no: ['Yes', 'No'], true_false: ['True', 'False'] }

export const optionsOf = (question: Question) => question.options ?? question.AnswerOptions ?? []

export function namedOptions(question: Question, answer: Answer | undefined): AnswerOption[] {
  if (!isAnswer(answer) || isSpecial(answer)) return []
  const ways = twoWays[question.Type]
  const names: unknown[] = ways ? [ways[['1', '0'].indexOf(String(answer))]] : [answer].flat()
  return optionsOf(question).filter(({ name }) => names.includes(name))
}

/** An option without a name can't be chosen, so it is no right answer either. */
export const isScorable = (question: Question) => optionsOf(question).some(({ name, correct }) => name && correct)

export const isRight = (question: Question, answer: Answer | undefined) => namedOptions(question, answer).some(({ correct }) => correct)

/** An attestation is stricter than a quiz: only Yes and True pass, whatever is marked. Nothing where there is no right or wrong. */
export function attests(question: Question, answer: Answer) {
  if (twoWays[question.Type]) return ['1', 'Yes'].includes(String(answer))
  return optionsOf(question).length ? isRight(question, answer) : undefined
}
