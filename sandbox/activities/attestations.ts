/*
 * Checks the attestation that comes with an activity report and turns its answers into rows for
 * the history. Both functions take the questions from the entries and look up each answer in the
 * form's model by `AttestationQuestionID`.
 */
import type { AttestationForm, IPAT, ReportActivityParams } from '#contract/AddActivity'
import type { Individual } from '#contract/Menu'
import { attests, isAnswer, isSpecial } from '#contract/questions'
import type { SurveyAnswerRow } from '#contract/Surveys'
import { recordsOf } from '../data/activityRecords'
import { moment } from '../tools/dates'
import { fits } from '../surveys/answers'

/** The server's own questions count, not those that come with a report. */
const questionsFor = (entries: IPAT[]) => entries.flatMap((entry) => entry.AttestationQuestions ?? [])

/**
 * Returns the reason for a refusal, or undefined if the report may go on, as when the entries ask
 * nothing.
 */
export function attestationRefusal({ attestationForm, signatureObj }: ReportActivityParams, entries: IPAT[]) {
  const questions = questionsFor(entries)
  if (questions.length && !signatureObj?.data?.startsWith('<svg')) return 'The attestation is not signed.'
  for (const { AttestationQuestionID, SurveyQuestion } of questions) {
    const answer = attestationForm?.model?.[AttestationQuestionID]
    if (!isAnswer(answer) || isSpecial(answer)) return 'The attestation is not complete.'
    // Only an exact false from `attests` refuses; undefined lets the answer pass.
    if (!fits(SurveyQuestion, answer) || attests(SurveyQuestion, answer) === false)
      return 'The answers of the attestation do not allow this report.'
  }
}

/** The answers of an attestation as the history shows them, with those that the member gave before. */
export function answersIn({ model }: AttestationForm, entries: IPAT[], member: Individual): SurveyAnswerRow[] {
  const before = recordsOf(member).flatMap((each) => each.AttestationItemSubmissions ?? [])
  return questionsFor(entries).map(({ AttestationQuestionID, SurveyQuestion: { Question, Type, AnswerOptions } }) => {
    const answer = { Answer: model[AttestationQuestionID] as string | string[], SubmissionDateTime: moment(0) }
    // Earlier answers are matched by the question's wording, not its ID, so a reworded question
    // starts without any.
    const earlier = before
      .filter((each) => each.Question === Question)
      .map(({ Answer = '', SubmissionDateTime = '' }) => ({ Answer, SubmissionDateTime }))
    // The new answer also closes the list: after two earlier ones, `PreviousAnswers` holds three.
    return { Question, Type, AnswerOptions: AnswerOptions?.map(({ name }) => ({ name })), ...answer, PreviousAnswers: [...earlier, answer] }
  })
}
