import { webAddress } from '#app/Utility/addresses'
import { typedDate } from '#app/Utility/typedDate'
import { figureOf, isAnswer, isAnswerable, isSpecial } from '#contract/questions'
import type { Answer, Question } from '#contract/Surveys'
import { dayjs } from '#framework/dates'

/** There is nothing to read or to do: a picture question without its picture, or one with neither words nor choices. */
export function showsNothing(question: Question, answer: Answer | undefined) {
  if (question.Type === 'image') return !webAddress(String(answer ?? ''))
  return !question.Question && !question.Subtext && !isAnswer(answer) && !isAnswerable(question)
}

/** What is wrong with a date or a number; nothing for one that may stand, and for no answer. */
export function validateAns(answer: Answer | undefined, question: Question) {
  if (!isAnswer(answer) || isSpecial(answer)) return undefined
  if (question.Type === 'dateselect' || question.Type === 'datepicker') {
    return dayOf(answer).getTime() <= Date.now() ? undefined : 'Please select a valid date'
  }
  if (question.Type !== 'minmax') return undefined
  const [number, min, max] = [Number(answer), figureOf(question.Min), figureOf(question.Max)]
  if (!Number.isFinite(number)) return 'Invalid number value'
  if (min !== undefined && number < min) return `Value must be more than ${min}`
  if (max !== undefined && number > max) return `Value must be less than ${max}`
}

/** The nearest multiple of the question's step, as far as its bounds allow. */
export function roundToStep(number: number, question: Question) {
  const step = figureOf(question.step) ?? figureOf(question.Step) ?? 0
  if (step <= 0) return number
  // Fifteen digits drop what binary fractions leave behind: 57 steps of 0.1 are 5.7.
  const tidy = (figure: number) => Number(figure.toPrecision(15))
  const rounded = tidy(Math.round(tidy(number / step)) * step)
  return Math.min(Math.max(rounded, figureOf(question.Min) ?? -Infinity), figureOf(question.Max) ?? Infinity)
}

/** The day that an answer names, or no valid date. */
export function dayOf(answer: Answer): Date {
  if (answer instanceof Date) return answer
  const text = String(answer).trim()
  if (/^\d{4}-\d\d-\d\d/.test(text)) return dayjs(text).toDate()
  return typedDate(text)?.toDate() ?? new Date(NaN)
}
