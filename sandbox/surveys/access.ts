import type { Individual } from '#contract/Menu'
import type { Survey, SurveyInfo, SurveyKind } from '#contract/Surveys'
import { has } from '../accounts/products'
import { isFor } from '../data/audiences'
import { constants } from '../data/constants'
import { privacyStatements, surveyTypes, type StoredQuestion, type StoredSurvey } from '../data/surveys'
import { submissionsOf } from '../data/surveySubmissions'
import { moment } from '../tools/dates'
import { may } from '../server/who'
import { periodStart } from './recurrence'

export const manages = (member: Individual, { EmployerID, IsDeleted }: StoredSurvey) =>
  !IsDeleted && may(member, 'survey-management') && member.EmployerID === EmployerID

export const notFound = 'This survey could not be found.'

export const productOf = (type: SurveyKind) => (type === 'myhealth' ? 'AllowHealthcard' : 'AllowSurveys')

export function isInvited(
  member: Individual,
  { SurveyID, Type, EmployerID, InviteOnly, InviteeIDs, Template, IsDeleted, IsInternal }: StoredSurvey,
) {
  if (Template || IsDeleted || IsInternal || (EmployerID && EmployerID !== member.EmployerID)) return false
  return has(member, productOf(Type)) && (!InviteOnly || !!InviteeIDs?.includes(member.EmployeeID)) && isFor(member, 'Survey', SurveyID)
}

const isJoinable = (member: Individual, survey: StoredSurvey) =>
  !!survey.StartDate && survey.StartDate <= moment(0) && isInvited(member, survey)

export const maySee = (member: Individual, survey: StoredSurvey) => isJoinable(member, survey) || manages(member, survey)

/** With a recurrence only the present period counts. */
export function hasAnswered(member: Individual, survey: StoredSurvey) {
  const since = periodStart(survey, moment(0)) ?? ''
  return submissionsOf(member, survey.SurveyID).some((each) => each.SubmissionDateTime >= since)
}

const forEditors = ['SurveyPages', 'InviteeIDs', 'InvitationHTML', 'IsFree', 'RemovedQuestions', 'DateModified', 'Template']

/** A survey as it stands for a member. Its pages, its guest list and its billing stay with the server. */
export function surveyFor(member: Individual, stored: StoredSurvey): Survey {
  const Submissions = submissionsOf(member, stored.SurveyID).map(({ SurveySubmissionIDLong }) => ({ SurveySubmissionIDLong }))
  const IsPast = !!stored.EndDate && stored.EndDate < moment(0)
  return {
    ...stored,
    ...Object.fromEntries(forEditors.map((name) => [name, undefined])),
    SurveyType: surveyTypes.find(({ Type }) => Type === stored.Type)!,
    PrivacyStatement: privacyStatements[stored.Privacy] ?? '',
    ServerDate: moment(0),
    Available: !IsPast && !stored.IsDeleted && (!!stored.AllowMultipleSubmissionsPerPeriod || !hasAnswered(member, stored)),
    Joinable: isJoinable(member, stored),
    IsPast,
    Completed: IsPast,
    SurveyManagement: manages(member, stored),
    Submissions,
  }
}

const tenPoints = Array.from({ length: 10 }, (_, index) => String(index + 1))

/** A question with the labels of its scale. */
function asked(question: StoredQuestion): StoredQuestion {
  const labels = constants.SurveyQuestion.SubTypeOptions[question.SubType ?? ''] ?? tenPoints.slice(0, 5)
  const SubOptions = question.Type === 'tenscale' ? tenPoints : question.Type === 'fivescale' ? labels : undefined
  return { ...question, SubOptions, options: question.AnswerOptions }
}

export const questionsOf = ({ SurveyPages }: StoredSurvey) => SurveyPages.flatMap((page) => page.SurveyQuestions.map(asked))

/** Also those that are asked no more. */
export const questionsEverOf = (survey: StoredSurvey) => [...questionsOf(survey), ...(survey.RemovedQuestions ?? []).map(asked)]

export const pagesOf = ({ SurveyPages }: StoredSurvey): SurveyInfo['Pages'] =>
  SurveyPages.map(({ Name, HideExpression, HeaderHTML, SurveyQuestions }, index) => {
    return { name: Name, hide: HideExpression ?? null, HeaderHTML, first: index === 0, fields: SurveyQuestions.map(asked) }
  })
