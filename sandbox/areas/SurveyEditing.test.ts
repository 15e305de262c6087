/*
 * Tests the editing of surveys from the launch of a template to the deletion of a survey that has
 * answers. Most cases read a survey as one person, change the object they got, save it as the same
 * or another person, and look at what was stored or what a member can then do. They cover who may
 * change what, how ids and page rules follow a copy or an edit, and how time zones, privacy and
 * recurrence bear on answers. State is reset before each test, so fixed ids such as 901 can be
 * relied on.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { CyberFilter } from '#contract/Audiences'
import type { EditableSurvey, SentSurvey } from '#contract/SurveyEditing'
import type { SurveyAnswers } from '#contract/Surveys'
import { groupKey } from '../data/audiences'
import { sampleSurveys, surveyByID, surveyIDLong } from '../data/surveys'
import { sampleTemplates } from '../data/surveyTemplates'
import { allRecords } from '../data/activityRecords'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { periodStart } from '../surveys/recurrence'
import { inZone, moment } from '../tools/dates'

const { assessment, canteen, pulse, sleepQuiz } = sampleSurveys
const named = (id: number) => ({ surveyIDLong: surveyIDLong(id) })
/**
 * The cast hides that a refused read gives undefined, which several tests below expect.
 */
const read = async (who: string, id: number, copyTemplate = false) =>
  (await ask(who, 'Surveys\\SurveySingle', { ...named(id), copyTemplate })).payload as EditableSurvey
/**
 * Forcing is the default here, but it only helps staff.
 */
const save = (who: string, survey: SentSurvey, forceSave = true) =>
  ask(who, 'Surveys\\SurveySave', { survey, forceSave, type: survey.Type })
/**
 * Sending no id of its own and naming the source as template is what makes SurveySave create a new
 * survey.
 */
const launch = (who: string, copy: EditableSurvey) =>
  save(who, { ...copy, TemplateIDLong: copy.SurveyIDLong, SurveyID: null, SurveyIDLong: null })
/**
 * Returns the survey's own question objects, so a change to one of them is part of what is sent
 * next.
 */
const questions = (survey: EditableSurvey) => survey.SurveyPages!.flatMap((page) => page.SurveyQuestions)
const submit = (who: string, id: number, answers: SurveyAnswers, startTime = 'now') =>
  ask(who, 'Surveys\\SubmitSurvey', { ...named(id), answers, startTime, score: null })
const listsOf = async (who: string) => (await ask(who, 'Surveys\\SurveyList', { type: 'survey' })).payload!

beforeEach(resetAll)

test.each([
  ['member', pulse],
  ['large', pulse],
  ['admin', sleepQuiz],
  ['admin', sampleTemplates.commute],
])('%s neither reads the whole of survey %i nor changes it', async (who, id) => {
  // Staff can read everything, so their copy gives the others a full survey to try to save.
  const survey = await read('staff', id)
  // Searches the reply as text, so that these fields are found at any depth. No payload at all
  // passes too.
  expect(JSON.stringify((await read(who, id)) ?? {})).not.toMatch(/SurveyPages|InviteeIDs|IsFree/)
  const replies = [
    await save(who, survey),
    await ask(who, 'Surveys\\SurveyDelete', named(id)),
    await ask(who, 'Surveys\\SurveyCommunicationList', named(id)),
  ]
  expect(replies.map((reply) => reply.success)).toEqual([false, false, false])
  // An admin can not change the template but may launch it. The other surveys can be neither
  // changed nor used as a source.
  expect((await launch(who, survey)).success).toBe(id === sampleTemplates.commute)
})

test("what stands behind staff's controls counts from staff alone", async () => {
  // An admin's copy, with staff's fields mixed in: the free flag, another survey type, a page
  // rule, a weight category and an audience.
  const survey = { ...(await read('admin', assessment)), IsFree: true, SurveyType: (await read('staff', pulse)).SurveyType }
  survey.SurveyPages![2]!.HideExpression = 'false'
  questions(survey)[0]!.WeightCategory = 'Other'
  const cyberFilters = [{ AudienceID: groupKey(1, 'Offices'), deleteThis: false } as CyberFilter]
  const after = async (who: string) => {
    const saved = (await save(who, { ...survey, cyberFilters })).payload!
    return [
      saved.IsFree,
      saved.Type,
      saved.SurveyPages![2]!.HideExpression,
      questions(saved)[0]!.WeightCategory,
      !!(await read('member', assessment)),
    ]
  }
  // The admin's save succeeds but keeps the stored values. The same object sent by staff replaces
  // all of them.
  expect(await after('admin')).toEqual([false, 'myhealth', 'form.model[104] != 1', 'Your Body', true])
  expect(await after('staff')).toEqual([true, 'survey', 'false', 'Other', false])
  for (const endpoint of ['Surveys\\SurveyDuplicate', 'Surveys\\AdminTriggersSurvey'] as const)
    expect((await ask('admin', endpoint, named(pulse))).success).toBe(false)
})

test.each<Partial<EditableSurvey>>([{ Name: ' ' }, { EndDate: moment(-400) }, { SurveyPages: [] }, { RecurrenceFrequency: 'weekly' }])(
  'only staff force %o',
  async (change) => {
    const survey = { ...(await read('admin', pulse)), ...change }
    // Force from an admin and staff without force are both refused; it takes the two together.
    const replies = [await save('admin', survey), await save('staff', survey, false), await save('staff', survey)]
    expect(replies.map((reply) => reply.success)).toEqual([false, false, true])
  },
)

test('a launch and its duplicate have ids of their own, also in their rules, and leave the template alone', async () => {
  // Read before the launch, to be compared with the template afterwards.
  const template = await read('staff', sampleTemplates.commute)
  const copy = await read('admin', sampleTemplates.commute, true)
  questions(copy)[0]!.Question = 'Do you ride?'
  const launched = (await launch('admin', copy)).payload!
  await ask('staff', 'Surveys\\SurveyDuplicate', named(launched.SurveyID))
  // New surveys get consecutive ids, so the duplicate is the one after the launched survey.
  const duplicate = await read('admin', launched.SurveyID + 1)

  const ids = [template, launched, duplicate].flatMap(questions).map((each) => each.SurveyQuestionID)
  // Three surveys of three questions each, with no id shared.
  expect(new Set(ids).size).toBe(9)
  for (const survey of [launched, duplicate]) {
    // The rule must name the first question of its own survey; with the template's id it would
    // look for an answer that nobody gives here.
    expect(survey.SurveyPages![1]!.HideExpression).toBe(`form.model[${questions(survey)[0]!.SurveyQuestionID}] != 1`)
    // These still point to the template's questions, even in the duplicate, which was made from
    // the launched survey.
    expect(questions(survey).map((each) => each.BasedOnQuestionID)).toEqual([2101, 2102, 2103])
    expect((await ask('admin', 'Surveys\\SurveyCommunicationList', named(survey.SurveyID))).payload).toHaveLength(2)
  }
  expect((await read('staff', sampleTemplates.commute)).SurveyPages).toEqual(template.SurveyPages)
  expect(await read('large', launched.SurveyID)).toBeUndefined()
  const offered = JSON.stringify(await listsOf('member'))
  // Members are offered the launched survey but not its duplicate.
  expect([launched.Name, duplicate.Name].map((name) => offered.includes(`"${name}"`))).toEqual([true, false])
  // Even staff can not make a survey free in the act of launching it.
  expect((await launch('staff', { ...copy, IsFree: true })).payload!.IsFree).toBe(false)
})

test("what starts at once does so in every time zone, and what starts later by its reader's clock", async () => {
  // These zones are 25 hours apart, so they never share a date.
  const [east, west] = ['Pacific/Kiritimati', 'Pacific/Pago_Pago']
  const inEast = { ...callOf('admin'), tz: east }
  const template = { ...named(sampleTemplates.commute), copyTemplate: true }
  const copy = (await ask(inEast, 'Surveys\\SurveySingle', template)).payload as EditableSurvey
  const sent = { ...copy, TemplateIDLong: copy.SurveyIDLong, SurveyID: null, SurveyIDLong: null }
  const launched = (await ask(inEast, 'Surveys\\SurveySave', { survey: sent, forceSave: false, type: 'survey' })).payload!
  const seenIn = async (tz: string) => (await ask({ ...callOf('member'), tz }, 'Surveys\\SurveySingle', named(launched.SurveyID))).success
  // Launched with the start date it was read with, the survey is open at once in the west too,
  // where the clock is a day behind.
  expect([await seenIn(east), await seenIn(west)]).toEqual([true, true])
  const [invitation] = (await ask(inEast, 'Surveys\\SurveyCommunicationList', named(launched.SurveyID))).payload!
  expect(invitation!.TriggerFires).toBeGreaterThan(0)

  // One hour ahead by the eastern clock. A western clock shows that same time 26 hours from now.
  const survey = { ...launched, StartDate: inZone(moment(1, 'hour'), east) }
  await ask(inEast, 'Surveys\\SurveySave', { survey, forceSave: false, type: 'survey' })
  expect(await seenIn(east)).toBe(false)
  vi.setSystemTime(Date.now() + 2 * 3_600_000)
  // Two hours on, the start has passed in the east and is still 24 hours away in the west.
  expect([await seenIn(east), await seenIn(west)]).toEqual([true, false])
})

test('a removed question is asked no more, and answers outlast it and their survey', async () => {
  const survey = await read('admin', canteen)
  questions(survey)[0]!.IsDeleted = true
  await save('admin', survey)
  const { SurveyQuestions } = (await ask('admin', 'Surveys\\GetSurveyInfo', named(canteen))).payload!
  // Question 901 was removed, which leaves 902.
  expect(SurveyQuestions.map((each) => each.SurveyQuestionID)).toEqual([902])

  await ask('admin', 'Surveys\\SurveyDelete', named(canteen))
  expect(await read('staff', canteen)).toBeUndefined()
  const surveySubmissionID = (await listsOf('member')).Completed[0]!.submissionID
  // The submission still shows both answers, though one question and then the whole survey were
  // removed.
  expect((await ask('member', 'Surveys\\GetSurveyResults', { surveySubmissionID })).payload!.AnswersGrouped.General).toHaveLength(2)
})

test('a page whose rule names a removed question shows to everybody, and a picture question holds no answers back', async () => {
  const survey = await read('staff', canteen)
  const [satisfaction, dishes] = questions(survey)
  // The rule uses brackets in place of a dot, and must be understood and kept in that form as
  // well.
  const HideExpression = 'form["model"][901] != 9'
  // Marked as required although a picture takes no answer; the last submission shows that this
  // does not block it.
  const picture = { Question: 'The new canteen', Type: 'image', Required: true } as const
  survey.SurveyPages = [{ SurveyQuestions: [satisfaction!] }, { SurveyQuestions: [dishes!, picture], HideExpression }]
  const stored = (await save('staff', survey)).payload!
  expect(stored.SurveyPages![1]!.HideExpression).toBe(HideExpression)

  questions(stored)[0]!.IsDeleted = true
  // With 901 gone the rule could never be judged, so it is dropped and the page shows.
  expect((await save('admin', stored)).payload!.SurveyPages![0]!.HideExpression).toBeUndefined()
  // Refused for want of an answer to 902, which is on the page that now shows to everybody.
  expect(await submit('health', canteen, {})).toMatchObject({ success: false })
  expect(await submit('health', canteen, { 902: ['Soup'] })).toMatchObject({ success: true })
})

// A rule lasts while it can still come true. Renaming the option it asks for, or allowing just one
// choice where it counts several, drops it. Moving the option or rewording the question does not.
test.each([
  ['includes("Salad")', { AnswerOptions: [{ name: 'Soup' }, { name: 'Greens' }] }, false],
  ['includes("Salad")', { AnswerOptions: [{ name: 'Broth' }, { name: 'Salad' }] }, true],
  ['length > 1', { Type: 'multiple_choice' }, false],
  ['length > 1', { Question: 'Which dishes?' }, true],
] as const)('a page hidden by %s after %o: %s', async (rule, change, isHidden) => {
  const survey = await read('staff', canteen)
  // Starts each case from a question with several choices, Soup and Salad, so that both kinds of
  // rule are valid before the change.
  const question = { ...questions(survey)[1]!, Type: 'multicheck' as const, AnswerOptions: [{ name: 'Soup' }, { name: 'Salad' }] }
  const HideExpression = `form.model[${question.SurveyQuestionID}].${rule}`
  const picture = { Question: 'Enjoy', Type: 'image' } as const
  survey.SurveyPages = [{ SurveyQuestions: [question] }, { SurveyQuestions: [picture], HideExpression }]
  const stored = (await save('staff', survey)).payload!
  Object.assign(questions(stored)[0]!, change)
  expect(!!(await save('admin', stored)).payload!.SurveyPages![1]!.HideExpression).toBe(isHidden)
})

test('a page that moves ahead of the answer it asks for shows to everybody', async () => {
  const launched = (await launch('admin', await read('admin', sampleTemplates.commute, true))).payload!
  const { SurveyPages } = launched
  const isHidden = async (order: number[]) => {
    const saved = (await save('admin', { ...launched, SurveyPages: order.map((place) => SurveyPages![place]!) })).payload!
    return saved.SurveyPages!.some((page) => page.HideExpression)
  }
  // The page with the rule still follows the first page, whose answer it needs. In the next order
  // it comes before that page, and the rule is dropped.
  expect(await isHidden([0, 2, 1])).toBe(true)
  expect(await isHidden([2, 1, 0])).toBe(false)
  const [commute, , help] = questions(launched).map((each) => each.SurveyQuestionID!)
  expect(await submit('member', launched.SurveyID, { [commute!]: '1', [help!]: ['Showers'] })).toMatchObject({ success: false })
})

test('a survey that was answered in confidence becomes more private, and never less', async () => {
  const survey = await read('admin', canteen)
  const stored = surveyByID(canteen)!
  // Set in the store directly, so that the test starts from a survey with answers and this
  // privacy.
  stored.Privacy = 'Confidential'
  expect(await save('admin', { ...survey, Privacy: 'Identified' })).toMatchObject({ success: false })
  expect(await save('admin', { ...survey, Privacy: 'Anonymous' })).toMatchObject({ success: true })
})

test('who answers a survey while a question is added reads that it has changed', async () => {
  const { StartTime } = (await ask('member', 'Surveys\\GetSurveyInfo', named(pulse))).payload!
  // Leaves out question 202, whose text the message then quotes.
  const incomplete = () => submit('member', pulse, { 201: '3' }, StartTime)
  expect((await incomplete()).message).toMatch('Would you join')
  const survey = await read('admin', pulse)
  survey.SurveyPages![0]!.SurveyQuestions.push({ Question: 'And longer ones?', Type: 'yes_no', Required: true })
  await save('admin', survey)
  // These answers were complete when the member began. The start time tells that the question came
  // later, so the message speaks of a change and not of a missing answer.
  expect((await submit('member', pulse, { 201: '3', 202: '1' }, StartTime)).message).toBe(
    'This survey has changed since you began. Please start anew.',
  )
})

test('with a recurrence a survey is answered once in each period', async () => {
  const monthly = { RecurrenceFrequency: 'monthly', RecurrenceReferenceDate: moment(-5) } as const
  await save('admin', { ...(await read('admin', canteen)), ...monthly })
  const given = { 901: '2', 902: ['Soup'] }
  // The second try has another start time, so it counts as a new submission and is refused because
  // the period already has one.
  expect([(await submit('member', canteen, given)).success, (await submit('member', canteen, given, 'later')).success]).toEqual([
    true,
    false,
  ])
})

test.each([
  [31, 1],
  [null, 0],
  // Members report the pledge themselves.
  [11, 0],
])('a survey that names the activity %s reports it %i times', async (SystemEventActivityTypeID, times) => {
  const survey = await read('admin', pulse)
  expect(survey.SystemEventActivityTypes!.map((each) => each.ActivityTypeID)).toEqual([31])
  // The editor offers 31 alone, so naming 11 is refused.
  expect((await save('admin', { ...survey, SystemEventActivityTypeID })).success).toBe(SystemEventActivityTypeID !== 11)
  // Puts the refused 11 into the store all the same, to show that submitting does not report it
  // either.
  surveyByID(pulse)!.SystemEventActivityTypeID = SystemEventActivityTypeID
  const before = allRecords().length
  for (const who of ['health', 'member']) expect((await submit(who, pulse, { 201: '3', 202: '1' })).success).toBe(true)
  // Two people answer, but 31 adds a single record.
  expect(allRecords().length - before).toBe(times)
})

// A period begins at its very second and ends just before the next: 14 days from 5 January at 9:00
// is 19 January at 9:00. Monthly from the 31st falls on 28 February, and the next would begin on
// 31 March. A reference in the future counts backwards: December, September, June, March.
test.each([
  ['biweekly', '2026-01-05 09:00:00', '2026-01-19 08:59:59', '2026-01-05 09:00:00'],
  ['biweekly', '2026-01-05 09:00:00', '2026-01-19 09:00:00', '2026-01-19 09:00:00'],
  ['monthly', '2026-01-31 00:00:00', '2026-03-30 12:00:00', '2026-02-28 00:00:00'],
  ['quarterly', '2026-12-01 00:00:00', '2026-04-10 00:00:00', '2026-03-01 00:00:00'],
] as const)('%s from %s: %s lies in the period from %s', (RecurrenceFrequency, RecurrenceReferenceDate, now, start) =>
  expect(periodStart({ RecurrenceFrequency, RecurrenceReferenceDate, StartDate: '' }, now)).toBe(start),
)
