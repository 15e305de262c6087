/** What the sample surveys and templates are written with. */
import type { AnswerOption, QuestionType, SurveyKind } from '#contract/Surveys'
import { moment } from '../tools/dates'
import { opaqueID } from '../tools/ids'
import type { StoredPage, StoredQuestion, StoredSurvey } from './surveys'

export const surveyIDLong = (SurveyID: number) => opaqueID('survey', SurveyID)

/**
 * `more` is spread last, so it replaces any default: a survey without its own StartDate began 2000
 * days ago, and one without its own Privacy is confidential.
 */
export const survey = (
  SurveyID: number,
  Type: SurveyKind,
  Name: string,
  more: Partial<StoredSurvey>,
  ...SurveyPages: StoredPage[]
): StoredSurvey => {
  return {
    SurveyID,
    SurveyIDLong: surveyIDLong(SurveyID),
    Type,
    Name,
    Privacy: 'Confidential',
    StartDate: moment(-2000),
    SurveyPages,
    ...more,
  }
}
/**
 * The page borrows its first question's id, so a page needs at least one question and page ids are
 * unique as long as question ids are.
 */
export const page = (Name: string, ...SurveyQuestions: StoredQuestion[]): StoredPage => ({
  SurveyPageID: SurveyQuestions[0]!.SurveyQuestionID,
  Name,
  SurveyQuestions,
})
/**
 * The page is shown unless the expression holds.
 */
export const unless = (HideExpression: string, shown: StoredPage) => ({ ...shown, HideExpression })
export const ask = (SurveyQuestionID: number, Type: QuestionType, Question: string, more: Partial<StoredQuestion> = {}): StoredQuestion => {
  // Questions are required unless `more` says otherwise, which is how spreading in `optional`
  // works.
  return { SurveyQuestionID, Type, Question, Required: true, ...more }
}
export const options = (...all: (string | AnswerOption)[]) => ({
  AnswerOptions: all.map((each) => (typeof each === 'string' ? { name: each } : each)),
})
export const right = (name: string, notes?: string) => ({ name, correct: true, notes })
export const optional = { Required: false }

/** The plan's credit for a health assessment. */
export const credited = { SystemEventActivityTypeID: 31 }
