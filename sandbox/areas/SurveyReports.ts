/*
 * Answers the two report calls of an organisation's administrators: the list of their surveys with
 * participation counts, and the details of one survey. Both start from the submissions of the
 * organisation's own members and share rowOf for the counts. The details go on to groups of ten
 * respondents, and below the first full group they hold counts only. From there a recurring survey
 * gets paged charts, any other survey a tally beside each question.
 */
import dayjs from 'dayjs'
import { questionsPerPage, type SurveyDetails, type SurveyListKind, type SurveyReportRow } from '#contract/SurveyReports'
import { membersOf } from '../data/people'
import { surveyByLongID, surveys, type StoredQuestion, type StoredSurvey } from '../data/surveys'
import { submissions, type Submission } from '../data/surveySubmissions'
import { sum } from '../plans/amounts'
import { belongsIn, countMembers, listReport } from '../reports/filter'
import { chartsOf, groupsOfTen, tallyOf } from '../reports/surveyCharts'
import { ok, refuse, type Answers } from '../server/answers'
import { actingEmployerID, isAdmin } from '../server/who'
import { isInvited, questionsOf } from '../surveys/access'
import { noAccess } from '../tables/table'
import { lastDayOf, todayIn } from '../tools/dates'

const kindOf = ({ Type }: StoredSurvey): SurveyListKind => (Type === 'myhealth' ? 'assessments' : 'surveys')

/** Our staff may try any survey; their answers are not the organisation's. */
function submissionsTo({ SurveyID, EmployerID }: StoredSurvey) {
  // Membership is looked up now and not at the time of answering, so a submission counts as long
  // as its author is among the employer's members.
  const members = new Set(membersOf(EmployerID).map((each) => each.EmployeeID))
  return submissions.current.filter((each) => each.SurveyID === SurveyID && members.has(each.EmployeeID))
}

/** Who could answer while it ran. */
function inviteesOf(survey: StoredSurvey, today: string) {
  const { StartDate, EndDate, EmployerID } = survey
  // A survey without an end runs until today, and one that ends later is cut off at today. The
  // days are compared as text, which works because year, month and day stand in that order.
  const lastDay = EndDate ? lastDayOf(EndDate) : today
  const time = { start: StartDate.slice(0, 10), end: lastDay < today ? lastDay : today }
  return membersOf(EmployerID).filter((member) => belongsIn(member, time) && isInvited(member, survey))
}

/**
 * The details have the submissions at hand already and pass them in; the list leaves them to the
 * default.
 */
function rowOf(survey: StoredSurvey, today: string, given = submissionsTo(survey)): SurveyReportRow {
  const { SurveyIDLong, Name, StartDate, EndDate } = survey
  const UniqueRespondents = countMembers(given)
  return {
    ...{ SurveyIDLong, Name, StartDate, EndDate },
    IsRecurring: !!(survey.AllowMultipleSubmissionsPerPeriod || survey.RecurrenceFrequency),
    // To count the invited and the respondents together would tell of an audience of one whether they have answered.
    InviteeCount: Math.max(inviteesOf(survey, today).length, UniqueRespondents),
    UniqueRespondents,
    SubmissionCount: given.length,
  }
}

function responseTimes(given: Submission[]) {
  // A date that can't be read gives NaN, and a submission before its start a negative number; both
  // become 0 seconds.
  const seconds = given.map((each) => Math.max(0, dayjs(each.SubmissionDateTime).diff(each.StartTime, 'second') || 0))
  // Takes the one middle value of an odd count and the two middle values of an even one: 5 values
  // give slice(2, 3), 10 give slice(4, 6). The average of that slice is the median. The list must
  // not be empty, or the averages divide by zero; detailsOf calls this only when a group is full.
  const middle = seconds.toSorted((one, other) => one - other).slice((seconds.length - 1) >> 1, (seconds.length >> 1) + 1)
  const average = (some: number[]) => Math.round(sum(some, Number) / some.length)
  return { AverageResponseTime: average(seconds), MedianResponseTime: average(middle) }
}

function detailsOf(stored: StoredSurvey, page: number, today: string): SurveyDetails {
  const given = submissionsTo(stored)
  // Empty while fewer than ten people have answered. Everything below depends on this.
  const counted = groupsOfTen(given).flat()
  // Spreading a count of 0 adds nothing, so the response times are absent rather than zero. The
  // submissions go out as empty objects, which tell their number and no more.
  const survey = {
    ...rowOf(stored, today, given),
    ...(counted.length && responseTimes(counted)),
    SurveySubmissions: given.map(() => ({})),
  }
  if (!counted.length) return { survey, charts: {}, currentPage: 1, totalPages: 0, totalQuestions: 0 }

  const questions = questionsOf(stored)
  // Whoever got to a question behind a hide rule has given another one a certain answer, and that must not show of those who wait.
  const ruled = new Set(
    stored.SurveyPages.flatMap((each) => (each.HideExpression ? each.SurveyQuestions : [])).map((each) => each.SurveyQuestionID),
  )
  // A question without a rule may draw on all submissions, so an eleventh person can stand in for
  // one who skipped it. A question behind a rule is held to the groups already counted.
  const submissionsFor = ({ SurveyQuestionID }: StoredQuestion) => (ruled.has(SurveyQuestionID) ? counted : given)
  const SurveyQuestions = questions.map((question) => {
    const { SurveyQuestionID, Question, SaveObjectName } = question
    return { SurveyQuestionID, Question, SaveObjectName, ...(!survey.IsRecurring && tallyOf(question, submissionsFor(question))) }
  })
  // Questions without a tally are dropped before paging, so they leave no gaps. Sorting by ID
  // keeps the pages in a fixed order, and filter has made a new array, so questions keeps its own.
  const charted = questions
    .filter((question) => survey.IsRecurring && tallyOf(question, submissionsFor(question)))
    .sort((one, other) => one.SurveyQuestionID - other.SurveyQuestionID)
  // With ten to a page, page 3 is slice(20, 30). A page past the end yields no charts but still
  // reports the right totals.
  const onPage = charted.slice((page - 1) * questionsPerPage, page * questionsPerPage)
  return {
    survey: { ...survey, SurveyQuestions },
    charts: Object.fromEntries(onPage.map((question) => [question.SurveyQuestionID, chartsOf(question, submissionsFor(question))])),
    currentPage: page,
    totalPages: Math.ceil(charted.length / questionsPerPage),
    totalQuestions: charted.length,
  }
}

export const answers: Answers = {
  'Reports\\GetSurveys': listReport((EmployerID, { kind }, { tz }) =>
    surveys.current
      .filter((each) => each.EmployerID === EmployerID && !each.IsDeleted && kindOf(each) === kind)
      .map((each) => rowOf(each, todayIn(tz))),
  ),

  'Reports\\GetSurveyDetails'({ surveyIDLong, page }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const survey = surveyByLongID(surveyIDLong)
    // An unknown survey and another organisation's get the same refusal, so the reply doesn't tell
    // whether the ID exists.
    if (survey?.EmployerID !== actingEmployerID(call)) return refuse('This survey could not be found.')
    return Number.isInteger(page) && page > 0 ? ok(detailsOf(survey, page, todayIn(call.tz))) : refuse('There is no such page.')
  },
}
