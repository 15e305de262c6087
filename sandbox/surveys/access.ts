import type { Individual } from '#contract/Menu'
import type { Survey, SurveyInfo, SurveyKind } from '#contract/Surveys'
import { has } from '../accounts/products'
import { constants } from '../data/constants'
import { privacyStatements, surveyTypes, type StoredQuestion, type StoredSurvey } from '../data/surveys'
import { submissionsOf } from '../data/surveySubmissions'
import { moment } from '../tools/dates'
import { may } from '../server/who'

const manages = (member: Individual, { EmployerID }: StoredSurvey) => may(member, 'survey-management') && member.EmployerID === EmployerID

export const productOf = (type: SurveyKind) => (type === 'myhealth' ? 'AllowHealthcard' : 'AllowSurveys')

function isJoinable(member: Individual, { Type, EmployerID, StartDate, InviteOnly, InviteeIDs }: StoredSurvey) {
  const isInvited = (!EmployerID || EmployerID === member.EmployerID) && (!InviteOnly || !!InviteeIDs?.includes(member.EmployeeID))
  return has(member, productOf(Type)) && isInvited && StartDate <= moment(0)
}

export const maySee = (member: Individual, survey: StoredSurvey) => isJoinable(member, survey) || manages(member, survey)

/** A survey as it stands for a member. Its pages and its guest list stay with the server. */
export function surveyFor(member: Individual, stored: StoredSurvey): Survey {
  const Submissions = submissionsOf(member, stored.SurveyID).map(({ SurveySubmissionIDLong }) => ({ SurveySubmissionIDLong }))
  const IsPast = !!stored.EndDate && stored.EndDate < moment(0)
  const shared = { ...stored, SurveyPages: undefined, InviteeIDs: undefined }
  return {
    ...shared,
    SurveyType: surveyTypes.find(({ Type }) => Type === stored.Type)!,
    PrivacyStatement: privacyStatements[stored.Privacy] ?? '',
    ServerDate: moment(0),
    Available: !IsPast && (!!stored.AllowMultipleSubmissionsPerPeriod || !Submissions.length),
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

export const pagesOf = ({ SurveyPages }: StoredSurvey): SurveyInfo['Pages'] =>
  SurveyPages.map(({ Name, HideExpression, HeaderHTML, SurveyQuestions }, index) => {
    return { name: Name, hide: HideExpression ?? null, HeaderHTML, first: index === 0, fields: SurveyQuestions.map(asked) }
  })
