/*
 * Decides what a member may do with a survey and shapes the stored record for readers. Invitation
 * and start date make a survey joinable, while managers of its organisation see it regardless of
 * both. `surveyFor` combines these checks with the member's submissions, and the functions at the
 * end turn stored pages into questions ready to be asked.
 */
import type { Individual } from '#contract/Menu'
import type { Survey, SurveyInfo, SurveyKind } from '#contract/Surveys'
import { has } from '../accounts/products'
import { isFor } from '../data/audiences'
import { constants } from '../data/constants'
import { privacyStatements, surveyTypes, type StoredQuestion, type StoredSurvey } from '../data/surveys'
import { submissionsOf } from '../data/surveySubmissions'
import { inZone, moment } from '../tools/dates'
import { may } from '../server/who'
import { periodStart } from './recurrence'

export const manages = (member: Individual, { EmployerID, IsDeleted }: StoredSurvey) =>
  !IsDeleted && may(member, 'survey-management') && member.EmployerID === EmployerID

export const notFound = 'This survey could not be found.'

export const productOf = (type: SurveyKind) => (type === 'myhealth' ? 'AllowHealthcard' : 'AllowSurveys')

/**
 * A survey without an `EmployerID` is open to members of any organisation. With `InviteOnly` set
 * and no list of invitees, nobody is invited.
 */
export function isInvited(
  member: Individual,
  { SurveyID, Type, EmployerID, InviteOnly, InviteeIDs, Template, IsDeleted, IsInternal }: StoredSurvey,
) {
  if (Template || IsDeleted || IsInternal || (EmployerID && EmployerID !== member.EmployerID)) return false
  return has(member, productOf(Type)) && (!InviteOnly || !!InviteeIDs?.includes(member.EmployeeID)) && isFor(member, 'Survey', SurveyID)
}

/** Its dates are those of its reader's clock. */
const isJoinable = (member: Individual, survey: StoredSurvey, timeZone: string | undefined) =>
  !!survey.StartDate && (survey.StartsAtOnce || survey.StartDate <= inZone(moment(0), timeZone)) && isInvited(member, survey)

export const maySee = (member: Individual, survey: StoredSurvey, timeZone: string | undefined) =>
  isJoinable(member, survey, timeZone) || manages(member, survey)

/** With a recurrence only the present period counts. */
export function hasAnswered(member: Individual, survey: StoredSurvey, timeZone: string | undefined) {
  // Without a period start, any earlier submission counts. Both sides are put in the reader's time
  // zone first, because they are compared as text.
  const since = periodStart(survey, inZone(moment(0), timeZone)) ?? ''
  return submissionsOf(member, survey.SurveyID).some((each) => inZone(each.SubmissionDateTime, timeZone) >= since)
}

/**
 * `surveyFor` spreads the whole stored record, so a new field reaches members unless it is named
 * here.
 */
const forEditors = ['StartsAtOnce', 'SurveyPages', 'InviteeIDs', 'InvitationHTML', 'IsFree', 'RemovedQuestions', 'DateModified', 'Template']

/** A survey as it stands for a member. Its pages, its guest list and its billing stay with the server. */
export function surveyFor(member: Individual, stored: StoredSurvey, timeZone: string | undefined): Survey {
  const now = inZone(moment(0), timeZone)
  const Submissions = submissionsOf(member, stored.SurveyID).map(({ SurveySubmissionIDLong }) => ({ SurveySubmissionIDLong }))
  // A survey is still open at the exact moment of its `EndDate`, and one without an end is never
  // past.
  const IsPast = !!stored.EndDate && stored.EndDate < now
  return {
    ...stored,
    ...Object.fromEntries(forEditors.map((name) => [name, undefined])),
    SurveyType: surveyTypes.find(({ Type }) => Type === stored.Type)!,
    PrivacyStatement: privacyStatements[stored.Privacy] ?? '',
    ServerDate: now,
    Available: !IsPast && !stored.IsDeleted && (!!stored.AllowMultipleSubmissionsPerPeriod || !hasAnswered(member, stored, timeZone)),
    Joinable: isJoinable(member, stored, timeZone),
    IsPast,
    Completed: IsPast,
    SurveyManagement: manages(member, stored),
    Submissions,
  }
}

const tenPoints = Array.from({ length: 10 }, (_, index) => String(index + 1))

/** A question with the labels of its scale. */
function asked(question: StoredQuestion): StoredQuestion {
  // The labels matter for a 'fivescale' only; an unknown subtype falls back to '1' to '5'. A
  // 'tenscale' takes '1' to '10', and other types get no `SubOptions`.
  const labels = constants.SurveyQuestion.SubTypeOptions[question.SubType ?? ''] ?? tenPoints.slice(0, 5)
  const SubOptions = question.Type === 'tenscale' ? tenPoints : question.Type === 'fivescale' ? labels : undefined
  return { ...question, SubOptions, options: question.AnswerOptions }
}

export const questionsOf = ({ SurveyPages }: StoredSurvey) => SurveyPages.flatMap((page) => page.SurveyQuestions.map(asked))

/** Also those that are asked no more. */
export const questionsEverOf = (survey: StoredSurvey) => [...questionsOf(survey), ...(survey.RemovedQuestions ?? []).map(asked)]

/**
 * `first` marks the opening page, whose required questions `faultIn` demands even when its hide
 * rule holds.
 */
export const pagesOf = ({ SurveyPages }: StoredSurvey): SurveyInfo['Pages'] =>
  SurveyPages.map(({ Name, HideExpression, HeaderHTML, SurveyQuestions }, index) => {
    return { name: Name, hide: HideExpression ?? null, HeaderHTML, first: index === 0, fields: SurveyQuestions.map(asked) }
  })
