import { beforeEach, expect, test } from 'vitest'
import { sampleSurveys, surveyIDLong } from '../data/surveys'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { moment } from '../tools/dates'

const details = async (SurveyID: number, page = 1, who: Parameters<typeof ask>[0] = 'admin') =>
  (await ask(who, 'Reports\\GetSurveyDetails', { surveyIDLong: surveyIDLong(SurveyID), page })).payload!

beforeEach(resetAll)

test("the lists hold the organisation's own surveys of their kind, for its administrators", async () => {
  const names = async (who: string, kind: 'surveys' | 'assessments') =>
    (await ask(who, 'Reports\\GetSurveys', { kind })).payload?.map(({ Name }) => Name)
  expect(await names('admin', 'assessments')).toEqual(['Your Health Profile', 'Monthly Sleep Check'])
  expect(await names('admin', 'surveys')).not.toContain('Sleep Basics')
  expect([await names('large', 'surveys'), await names('member', 'surveys')]).toEqual([[], undefined])
  for (const who of ['large', 'member']) expect(await details(sampleSurveys.canteen, 1, who)).toBeUndefined()
})

test('nobody gets an answer until the tenth member has given one', async () => {
  const answer = (who: string) =>
    ask(who, 'Surveys\\SubmitSurvey', {
      surveyIDLong: surveyIDLong(sampleSurveys.pulse),
      answers: { 201: 'notsure', 202: '1', 203: 'More fruit.' },
      startTime: moment(-75, 'second'),
      score: null,
    })
  // Our staff only try it out.
  await answer('staff')
  const { survey, charts } = await details(sampleSurveys.pulse, 1, callOf('staff', 'admin'))
  expect([survey.SurveySubmissions, survey.SurveyQuestions, charts]).toEqual([Array(9).fill({}), undefined, {}])

  await answer('member')
  const [scale, walk, text] = (await details(sampleSurveys.pulse)).survey.SurveyQuestions!
  expect([scale!.categories!.at(-1), scale!.data!.at(-1)]).toEqual(["I Don't Know", 1])
  expect(walk!.data![0]! + walk!.data![1]!).toBe(10)
  expect(text).toEqual({ SurveyQuestionID: 203, Question: 'What else should we know?' })
})

test('sixty submissions of one member are too few', async () => {
  const { survey, charts } = await details(sampleSurveys.checkIn)
  expect(survey).toMatchObject({ SubmissionCount: 60, UniqueRespondents: 1, AverageResponseTime: 185, MedianResponseTime: 185 })
  expect([survey.SurveyQuestions, charts]).toEqual([undefined, {}])
})

test('a recurring survey comes in pages, counts a member once, and leaves out a month with too few', async () => {
  const last = await details(sampleSurveys.teamPulse, 3)
  expect(last).toMatchObject({ currentPage: 3, totalPages: 3, totalQuestions: 25 })
  expect(Object.keys(last.charts)).toHaveLength(5)

  const [latest, overTime] = Object.values(last.charts)[0]!
  expect(latest!.config!.series[0]!.data.reduce((all, count) => all! + count!)).toBe(20)
  expect(overTime!.config!.series[0]!.data.filter((share) => share !== null)).toHaveLength(5)
})

test('measurements, dates and free texts get no chart', async () => {
  expect(Object.keys((await details(sampleSurveys.assessment)).charts)).toEqual(['104', '105', '107', '108', '109', '110'])
})
