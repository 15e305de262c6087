/*
 * Calls the survey endpoints directly, without the request layer, to check which submissions are
 * accepted and how time zones and the end of a survey are treated. Sample members answer sample
 * surveys, and the state is reset before each test. The start time of a run doubles as its
 * identity, so the tests pass plain words such as now and later for it. The last test also moves
 * the system clock.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Survey, SurveyAnswers } from '#contract/Surveys'
import type { Call } from '../server/answers'
import { personByEmail } from '../data/people'
import { sampleSurveys, surveyByID, surveyIDLong } from '../data/surveys'
import { resetAll } from '../server/state'
import { inZone, moment } from '../tools/dates'
import { answers } from './Surveys'

/**
 * A bare call with a session and no time zone; tests that depend on the zone add tz themselves.
 */
const callOf = (email: string) => ({ session: { employeeID: personByEmail(email)!.EmployeeID }, cookies: {} }) as unknown as Call
const submit = (id: number, given: SurveyAnswers, email = 'member@example.com', startTime = 'now') =>
  answers['Surveys\\SubmitSurvey']!({ surveyIDLong: surveyIDLong(id), answers: given, startTime, score: null }, callOf(email))
const { assessment, pulse, commute, spring } = sampleSurveys
/**
 * A set of answers that the assessment accepts. The refusals below change one value at a time, so
 * the changed value is the reason for the refusal.
 */
const profile = { 101: 66, 102: 'notsure', 104: '0', 107: ['Walking'], 109: '3', 110: '10' }

beforeEach(resetAll)

// The optional fourth column is the person who answers; where it is left out, submit falls back to
// the ordinary member.
test.each<[string, number, SurveyAnswers, string?]>([
  ['a question of a page that applies is left out', assessment, { ...profile, 104: '1' }],
  ['too many ticks', assessment, { ...profile, 107: ['Walking', 'Cycling', 'Swimming'] }],
  ['a number out of bounds', assessment, { ...profile, 101: 0 }],
  ['a special answer that is not offered', assessment, { ...profile, 110: 'notsure' }],
  ['the survey of another organization', assessment, profile, 'sso@harbortransit.test'],
  ['a survey that is over', commute, { 1001: 'By car' }],
  ['a survey that has not begun', spring, { 1101: 'Hiking' }, 'admin@example.com'],
])('refused: %s', async (_, id, given, email) => expect(await submit(id, given, email)).toMatchObject({ success: false }))

test('a run that is sent twice is one submission, and its results are for the member alone', async () => {
  const { payload } = await submit(pulse, { 201: '3', 202: '1' })
  // The same start time marks a repeated run, so the second reply names the same submission. The
  // start time later makes it a new run, which this survey refuses once it has been answered.
  expect((await submit(pulse, { 201: '3', 202: '1' })).payload).toEqual(payload)
  expect(await submit(pulse, { 201: '3', 202: '1' }, undefined, 'later')).toMatchObject({ success: false })
  const results = async (email: string) =>
    (await answers['Surveys\\GetSurveyResults']!({ surveySubmissionID: payload!.SubmissionID }, callOf(email))).success
  expect([await results('member@example.com'), await results('admin@example.com')]).toEqual([true, false])
})

test('a day stays the same day, wherever it is read', async () => {
  const inChicago = { ...callOf('member@example.com'), tz: 'America/Chicago' }
  const params = { surveyIDLong: surveyIDLong(assessment), startTime: 'now', score: null }
  // This instant is midnight of 1 March in Chicago but 22:00 on 28 February in Los Angeles. Kept
  // as an instant, the answer would read a day early there, so the day must be fixed in the zone
  // of the one who submits.
  const given = { ...profile, 103: '2026-03-01T06:00:00.000Z' }
  const { payload } = await answers['Surveys\\SubmitSurvey']!({ ...params, answers: given }, inChicago)
  const inLosAngeles = { ...inChicago, tz: 'America/Los_Angeles' }
  const results = await answers['Surveys\\GetSurveyResults']!({ surveySubmissionID: payload!.SubmissionID }, inLosAngeles)
  expect(results.payload!.AnswersGrouped['Your Body']).toContainEqual(expect.objectContaining({ Type: 'dateselect', Answer: '3/1/2026' }))
})

test("a survey ends by its reader's clock, and whoever began before has an hour to finish", async () => {
  // The two zones are 25 hours apart, at UTC+14 and UTC-11.
  const [east, west] = ['Pacific/Kiritimati', 'Pacific/Pago_Pago']
  const named = { surveyIDLong: surveyIDLong(pulse) }
  // The end is ten minutes away on the western clock, and the eastern clock has long passed that
  // reading. Repeats are allowed so that an earlier answer can't be what closes the survey.
  Object.assign(surveyByID(pulse)!, { EndDate: inZone(moment(10, 'minute'), west), AllowMultipleSubmissionsPerPeriod: true })
  // A successful reply has no message, so the fallback word stands for success; finish works the
  // same way.
  const begin = async (who: string, tz = west) =>
    (await answers['Surveys\\GetSurveyInfo']!(named, { ...callOf(`${who}@example.com`), tz })).message ?? 'begun'
  const finish = async (who: string) => {
    const params = { ...named, answers: { 201: '3', 202: '1' }, startTime: 'now', score: null }
    return (await answers['Surveys\\SubmitSurvey']!(params, { ...callOf(`${who}@example.com`), tz: west })).message ?? 'sent'
  }
  /** What the survey's page goes by. */
  const hasTime = async (who: string) => {
    const { payload } = await answers['Surveys\\SurveySingle']!(named, { ...callOf(`${who}@example.com`), tz: west })
    const { EndDate, ServerDate, IsPast } = payload as Survey
    return EndDate! > ServerDate && !IsPast
  }
  const hasEnded = 'This survey has ended.'
  expect([await begin('member', east), await begin('member'), await begin('health')]).toEqual([hasEnded, 'begun', 'begun'])
  // The end is now 50 minutes past. The member began in time and may still send, while admin never
  // began and is turned away.
  vi.setSystemTime(Date.now() + 60 * 60_000)
  expect([await finish('member'), await finish('admin'), await begin('admin')]).toEqual(['sent', hasEnded, hasEnded])
  // The extra time belongs to a run under way: health still has it, and the member has used it up
  // by submitting.
  expect([await hasTime('health'), await hasTime('member')]).toEqual([true, false])
  // At 75 minutes the end lies 65 minutes back, beyond the hour allowed, so health is refused as
  // well.
  vi.setSystemTime(Date.now() + 15 * 60_000)
  expect([await finish('health'), await hasTime('health')]).toEqual([hasEnded, false])
})
