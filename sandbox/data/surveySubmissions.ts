/*
 * Holds the answers that members have sent in, starting from samples and growing as new ones come.
 * The samples are short tuples of email, survey, age in days and answers, which become full
 * submissions when the list is made. A survey is first begun and then submitted: `begin` notes the
 * run, `hasBegun` tells of it, and `addSubmission` stores the answers and ends the run. The
 * readers filter the one shared list, so they see an added submission at once.
 */
import type { Individual } from '#contract/Menu'
import type { SurveyAnswers } from '#contract/Surveys'
import { day, moment } from '../tools/dates'
import { opaqueID } from '../tools/ids'
import { remembered } from '../server/state'
import { personByEmail } from './people'
import { answersOfColleagues, type AnswerSample } from './surveyAnswerSamples'
import { sampleSurveys } from './surveys'

export interface Submission {
  SurveySubmissionIDLong: string
  SurveyID: number
  EmployeeID: number
  StartTime: string
  SubmissionDateTime: string
  answers: SurveyAnswers
  /** From 0 to 1; null where no question has a right answer. */
  score: number | null
}

const samples = (): AnswerSample[] => [
  ['member@example.com', sampleSurveys.assessment, 380, { 101: 66, 102: 163.5, 104: '1', 105: 4, 107: ['Walking'], 109: '2', 110: '6' }],
  [
    'member@example.com',
    sampleSurveys.assessment,
    200,
    { 101: 66, 102: 'notsure', 104: '0', 107: ['Walking', 'Cycling'], 109: 'noresponse', 110: '7' },
  ],
  ['member@example.com', sampleSurveys.canteen, 40, { 901: '4', 902: ['Salad bar', 'Soup'] }],
  [
    'member@example.com',
    sampleSurveys.assessment,
    30,
    {
      101: 66,
      102: 151.2,
      103: day(-75),
      104: '0',
      107: ['Running', 'Cycling'],
      108: '3 to 6 miles',
      109: '4',
      110: '8',
      111: 'Be outside more often.',
    },
  ],
  ...Array.from({ length: 60 }, (_, month): AnswerSample => {
    // Sleep creeps up by an hour in 45 months, with a wave of up to half an hour on top: month 0
    // gives 6.2 and month 59 gives 7.8. Months 17 and 41 hold the two answers that are not
    // numbers.
    const hours = { 17: 'notsure', 41: 'noresponse' }[month] ?? Number((6.2 + month / 45 + Math.sin(month) / 2).toFixed(1))
    return ['years@example.com', sampleSurveys.checkIn, Math.round((60 - month) * 30.4), { 801: hours, 802: month % 7 < 2 ? '0' : '1' }]
  }),
  ...answersOfColleagues(),
]

/** A member's oldest first. */
export const submissions = remembered((): Submission[] =>
  samples().map(([email, SurveyID, daysAgo, answers], index) => ({
    SurveySubmissionIDLong: opaqueID('submission', index),
    SurveyID,
    EmployeeID: personByEmail(email)!.EmployeeID,
    StartTime: `${day(-daysAgo)} 12:00:00`,
    SubmissionDateTime: `${day(-daysAgo)} 12:0${1 + (index % 4)}:${10 + ((index * 7) % 50)}`,
    answers,
    score: null,
  })),
)

/**
 * Strings, because a Set would compare objects by identity and never find a run again. The space
 * in the key keeps employee 1 with survey 23 apart from employee 12 with survey 3.
 */
const runs = remembered(() => new Set<string>())
const runOf = ({ EmployeeID }: Pick<Individual, 'EmployeeID'>, SurveyID: number) => `${EmployeeID} ${SurveyID}`

/** Notes that a member has a survey's questions, until they send their answers. */
export const begin = (member: Individual, SurveyID: number) => void runs.current.add(runOf(member, SurveyID))
export const hasBegun = (member: Individual, SurveyID: number) => runs.current.has(runOf(member, SurveyID))

/**
 * Without a SurveyID, or with 0, this gives the member's submissions to every survey.
 */
export const submissionsOf = ({ EmployeeID }: Individual, SurveyID?: number) =>
  submissions.current.filter((each) => each.EmployeeID === EmployeeID && (!SurveyID || each.SurveyID === SurveyID))

/** The ids of all who have answered a survey. */
export const respondentsOf = (SurveyID?: number) => [
  ...new Set(submissions.current.filter((each) => each.SurveyID === SurveyID).map((each) => each.EmployeeID)),
]

export const submissionByLongID = (long: string) => submissions.current.find((each) => each.SurveySubmissionIDLong === long)

export function addSubmission(submission: Omit<Submission, 'SurveySubmissionIDLong' | 'SubmissionDateTime'>) {
  // The samples took the ids from 0 up to their count, so the current length is the next one free.
  // That holds only while nothing is taken out of the list.
  const added = { ...submission, SurveySubmissionIDLong: opaqueID('submission', submissions.current.length), SubmissionDateTime: moment(0) }
  submissions.current.push(added)
  // Ends the run, so a survey that may be repeated has to be begun again before the next answers.
  runs.current.delete(runOf(submission, submission.SurveyID))
  return added
}
