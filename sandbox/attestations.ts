/*
 * Turns a filled-in attestation into history rows, one for each question, and looks up earlier
 * answers in the member's activity records.
 */
import type { AttestationForm } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import type { SurveyAnswerRow } from '#contract/Surveys'
import { recordsOf } from './data/activityRecords'
import { moment } from './dates'

/** The answers of an attestation as the history shows them, with those that the member gave before. */
export function answersIn({ questions, model }: AttestationForm, member: Individual): SurveyAnswerRow[] {
  const before = recordsOf(member).flatMap((each) => each.AttestationItemSubmissions ?? [])
  return questions.map(({ AttestationQuestionID, SurveyQuestion: { Question, Type, AnswerOptions } }) => {
    const answer = { Answer: model[AttestationQuestionID] as string | string[], SubmissionDateTime: moment(0) }
    // Matched by the wording of the question, so answers to an earlier wording don't appear.
    const earlier = before.filter((each) => each.Question === Question).map(({ Answer = '', SubmissionDateTime = '' }) => ({ Answer, SubmissionDateTime }))
    // The new answer also closes the list of previous ones: after two earlier answers it has three
    // entries.
    return { Question, Type, AnswerOptions: AnswerOptions?.map(({ name }) => ({ name })), ...answer, PreviousAnswers: [...earlier, answer] }
  })
}
