import { dayjs } from '#framework/dates'
import { answerText } from '../SurveyPage/choices'
import type { SurveyForm } from './form'

/** What is about to be sent, in words, by the text of the question. */
export function submissionPreview({ questions, answersToSend }: SurveyForm) {
  const answers = answersToSend()
  const preview = new Map<string, string>()
  for (const { SurveyQuestionID, Question, Type } of questions) {
    const answer = answers[SurveyQuestionID]
    if (answer !== undefined) preview.set(Question, answer instanceof Date ? dayjs(answer).format('MM/DD/YYYY') : answerText(Type, answer))
  }
  return preview
}
