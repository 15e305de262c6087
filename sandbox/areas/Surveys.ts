/*
 * Serves surveys to the member who takes them: the lists, opening one, submitting it and reading
 * the results. Most calls go through find, which decides whether the member may know of a survey
 * and whether it is open. GetSurveyInfo records that a member has begun, and that record later
 * grants the extra hour after the end in surveyOf. Loading the module also registers a share of
 * the menu, a badge and to-dos, the last two drawn from the same list of waiting surveys.
 */
import dayjs from 'dayjs'
import type { Individual } from '#contract/Menu'
import type { Survey, SurveyKind, SurveyLists } from '#contract/Surveys'
import { mayUse, notOffered } from '../accounts/products'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { countBadge } from '../shares/badges'
import { personByID } from '../data/people'
import { surveyByID, surveyByLongID, surveys, surveyTypes, type StoredSurvey } from '../data/surveys'
import { addSubmission, begin, hasBegun, submissionByLongID, submissionsOf } from '../data/surveySubmissions'
import { inZone, moment } from '../tools/dates'
import { shareOfMenu } from '../shares/menuShares'
import { hasAnswered, maySee, notFound, pagesOf, productOf, questionsOf, surveyFor } from '../surveys/access'
import { answersRefusal, scoreOf, toStore } from '../surveys/answers'
import { resultsOf } from '../surveys/results'
import { addTodos } from '../shares/todos'
import { creditCompletion } from '../surveys/credit'
import { copyToLaunch, editable, mayEdit, modelOf } from '../surveys/editable'
import { individual, isStaff, realIndividual } from '../server/who'

const whyClosed = ({ IsPast }: Survey) => (IsPast ? 'This survey has ended.' : 'This survey is not open to you.')

/**
 * Available and Past come from what the member may see now, whereas Completed comes from their
 * submissions, so an answered survey stays listed even if it is no longer visible to them.
 */
function listsOf(member: Individual, type: SurveyKind, timeZone: string | undefined): SurveyLists {
  const asSeen = (survey: StoredSurvey) => surveyFor(member, survey, timeZone)
  const visible = surveys.current.filter((each) => each.Type === type && maySee(member, each, timeZone)).map(asSeen)
  // Reverses a copy, so the member's last submission comes first and the source keeps its order.
  const Completed = submissionsOf(member)
    .toReversed()
    .map(({ SurveySubmissionIDLong: submissionID, SubmissionDateTime, SurveyID }) => {
      return { submissionID, SubmissionDateTime, Survey: asSeen(surveyByID(SurveyID)!) }
    })
  // A survey that is over and was answered already stands under Completed, so Past takes those
  // without submissions.
  return {
    Available: visible.filter((each) => each.Available),
    Completed: Completed.filter((each) => each.Survey.Type === type),
    Past: visible.filter((each) => each.IsPast && !each.Submissions!.length),
  }
}

/** A survey as it stands for a member. Whoever began before the end has an hour to finish. */
function surveyOf(member: Individual, stored: StoredSurvey, { tz }: Call) {
  // First judges the survey by its real end, and only for a member who has begun judges it again
  // with the end an hour later. An end of 17:00:00 then counts as 18:00:00; after that the second
  // result is past too. The stored survey isn't changed, as the new end goes into a copy.
  const survey = surveyFor(member, stored, tz)
  if (!survey.IsPast || !hasBegun(member, stored.SurveyID)) return survey
  const EndDate = dayjs(stored.EndDate).add(1, 'hour').format('YYYY-MM-DD HH:mm:ss')
  return surveyFor(member, { ...stored, EndDate }, tz)
}

/** The survey that a call names, if the member may know of it. Our staff may open and try any. */
function find(surveyIDLong: string, call: Call) {
  const stored = surveyByLongID(surveyIDLong)
  // Internal answers must not end up among those of a member whom staff act as.
  const member = (stored?.IsInternal ? realIndividual : individual)(call)!
  const byStaff = isStaff(call)
  // An unknown survey and one the member may not see both give undefined, so callers refuse them
  // alike.
  if (!stored || !(byStaff || maySee(member, stored, call.tz))) return undefined
  const survey = surveyOf(member, stored, call)
  // For staff a survey is open regardless of its dates and audience; anybody else needs it to be
  // both joinable and available.
  return { member, stored, survey, isOpen: byStaff || (survey.Joinable && survey.Available) }
}

function waitingFor(member: Individual) {
  // Badges and to-dos are given a member and no call, so the time zone comes from the person's
  // record.
  const { TimeZone } = personByID(member.EmployeeID)!
  const { Available } = listsOf(member, 'survey', TimeZone)
  return Available.filter((each) => each.Joinable && !hasAnswered(member, surveyByID(each.SurveyID)!, TimeZone))
}

shareOfMenu('Surveys', () => ({ SurveyTypes: surveyTypes }))
countBadge('app.surveys', (member) => waitingFor(member).length)
// The task ID is derived from the survey, so SurveyID 7 is always task 9007 and keeps that number
// between requests.
addTodos('Surveys', (member) =>
  waitingFor(member).map(({ SurveyID, SurveyIDLong, Name }) => ({
    TaskID: 9000 + SurveyID,
    Title: `Take the survey “${Name}”`,
    Description: 'It only takes a few minutes.',
    LinkedURL: `/surveys/${SurveyIDLong}`,
    CallToAction: 'Answer',
  })),
)

export const answers: Answers = {
  'Surveys\\SurveyList': ({ type }, call) =>
    mayUse(call, productOf(type)) ? ok(listsOf(individual(call)!, type, call.tz)) : refuse(notOffered),

  'Surveys\\SurveySingle': ({ surveyIDLong, copyTemplate }, call) => {
    // A template is copied by the rules of the editor and doesn't pass through find.
    if (copyTemplate) {
      const model = modelOf(surveyIDLong, call)
      return model ? ok(copyToLaunch(model, call)) : refuse(notFound)
    }
    const found = find(surveyIDLong, call)
    if (!found) return refuse(notFound)
    // The same call serves two pages: whoever may edit the survey gets its editable form, others
    // get it as it stands for them.
    return ok(mayEdit(found.stored, call) ? editable(found.stored, call) : found.survey)
  },

  'Surveys\\GetSurveyInfo': ({ surveyIDLong }, call) => {
    const found = find(surveyIDLong, call)
    // The refusal gives a reason only where the member may know of the survey.
    if (!found?.isOpen) return refuse(found ? whyClosed(found.survey) : notFound)
    // Must come after the check that the survey is open. Recorded earlier, a visit after the end
    // would count as a beginning and win the extra hour.
    begin(found.member, found.stored.SurveyID)
    return ok({ Survey: found.survey, Pages: pagesOf(found.stored), SurveyQuestions: questionsOf(found.stored), StartTime: moment(0) })
  },

  'Surveys\\SubmitSurvey': ({ surveyIDLong, answers, startTime, score }, call) => {
    const found = find(surveyIDLong, call)
    if (!found) return refuse(notFound)
    const { member, stored } = found
    // Whoever lost our reply sends the same run again.
    const earlier = submissionsOf(member, stored.SurveyID).find((each) => each.StartTime === startTime)
    // A repeated run passes even if the survey has closed since, because the first one may be what
    // closed it for this member.
    if (!earlier && !found.isOpen) return refuse(whyClosed(found.survey))
    // No score is fine, and otherwise it must lie from 0 to 1. Written as a negation, the test
    // refuses NaN as well. The score sent is merely checked; the one stored is worked out by
    // scoreOf.
    if (!startTime || (score !== null && !(score >= 0 && score <= 1))) return refuse('The submission is not complete.')
    const reason = answersRefusal(stored, answers, startTime)
    if (reason) return refuse(reason)
    const run = {
      SurveyID: stored.SurveyID,
      EmployeeID: member.EmployeeID,
      StartTime: startTime,
      answers: toStore(stored, answers, call.tz),
      score: scoreOf(stored, answers),
    }
    // A repeat overwrites the earlier record in place, so its ID stays the same and the reply
    // matches the one that was lost.
    const submission = earlier ? Object.assign(earlier, run) : addSubmission(run)
    // Credit is given for the first arrival alone; otherwise every resend would add to it.
    if (!earlier) creditCompletion(member, stored, run.score, inZone(moment(0), call.tz))
    return ok({ SubmissionID: submission.SurveySubmissionIDLong }, { UpdateBadgeCount: true })
  },

  'Surveys\\GetSurveyResults': ({ surveySubmissionID }, call) => {
    const [member, submission] = [individual(call)!, submissionByLongID(surveySubmissionID)]
    // An unknown submission has no EmployeeID and so fails this comparison too, with the same
    // message as somebody else's results.
    if (submission?.EmployeeID !== member.EmployeeID) return refuse('These results could not be found.')
    if (!mayUse(call, productOf(surveyByID(submission.SurveyID)!.Type))) return refuse(notOffered)
    return ok(resultsOf(member, submission, call.tz))
  },
}
