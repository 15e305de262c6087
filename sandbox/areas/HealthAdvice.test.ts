/*
 * Checks health tags and recommendations through the same requests the pages send: who sees them,
 * which criteria can be saved, where a recommendation leads and what reward it promises. Staff
 * save a tag or recommendation, answers or plan settings are changed directly in the stored
 * records, and the member's view is then asked for again. The tests change shared sample data, so
 * everything is reset before each one.
 */
import { beforeEach, expect, test } from 'vitest'
import type { HealthTagRecord } from '#contract/MyHealth'
import type { Recommendation } from '#contract/Recommendations'
import { activityTypeByID } from '../data/activities'
import { personByEmail } from '../data/people'
import { surveyByID } from '../data/surveys'
import { addSubmission } from '../data/surveySubmissions'
import { units } from '../data/units'
import { addRecord } from '../plans/reckoning'
import { ask } from '../server/ask'
import { resetAll } from '../server/state'
import { moment } from '../tools/dates'

beforeEach(resetAll)

/**
 * Sends no ID, so each call adds another tag. The pillar is fixed because `seenBy` reads that one.
 */
const saveTag = (Criteria: string, FriendlyName = 'Smoker', who = 'staff') =>
  ask(who, 'Workstation\\SaveHealthTag', {
    record: { Name: 'smoker', FriendlyName, PrimaryPillar: 'Financial', ValueRank: 0, Criteria } as HealthTagRecord,
  })
/**
 * Without a `RecommendationID` this adds a recommendation called "Quit"; with one it changes the
 * existing record, title included unless another is given.
 */
const saveAdvice = (record: Partial<Recommendation>) =>
  ask('staff', 'Workstation\\SaveRecommendation', { record: { Title: 'Quit', ...record } as Recommendation })
/**
 * Goes straight to the stored submissions, so no survey has to be opened or completed first.
 */
const answer = (who: string, SurveyID: number, answers: Record<number, string>) =>
  addSubmission({ SurveyID, EmployeeID: personByEmail(`${who}@example.com`)!.EmployeeID, StartTime: '', answers, score: null })
const adviceOf = async (who: string) => (await ask(who, 'Dashboard\\GetEmpRecommendations', { includeDismissedInLastDays: 1 })).payload!

/**
 * Flattens what a member sees into one list, such as "Your Habits: Smoker" followed by "Quit".
 * Recommendations with other titles are dropped, so the sample ones don't disturb the comparison.
 */
async function seenBy(who: string) {
  const { HealthTags } = (await ask(who, 'MyHealth\\GetHealthTags', {})).payload!
  const tags = Object.entries(HealthTags).flatMap(([column, { Financial = [] }]) =>
    Financial.map((tag) => `${column}: ${tag.FriendlyName}`),
  )
  return [...tags, ...(await adviceOf(who)).flatMap(({ Title }) => (Title === 'Quit' ? Title : []))]
}

test('a tag and its recommendation follow the latest answer, also to a question that is based on it', async () => {
  const { HealthTagID } = (await saveTag('question.104 = 1')).payload!
  // The same criteria without a friendly name: the tag must not appear, which is why "Smoker" is
  // expected just once.
  await saveTag('question.104 = 1', '')
  // Both halves must hold, so this also proves that a recommendation can build on a tag that was
  // just saved.
  await saveAdvice({ Criteria: `tag.${HealthTagID} and featureset.AllowBenefit` })
  answer('fresh', 1, { 104: '1' })
  expect([await seenBy('fresh'), await seenBy('member')]).toEqual([['Your Habits: Smoker', 'Quit'], []])

  // Ties a question of another survey to 104, so the answer "1" to 802 must count for criteria
  // that name 104.
  surveyByID(8)!.SurveyPages.flatMap((page) => page.SurveyQuestions)[1]!.BasedOnQuestionID = 104
  answer('member', 8, { 802: '1' })
  // The later submission replaces the earlier "1", so both the tag and the recommendation that
  // rests on it disappear.
  answer('fresh', 1, { 104: 'noresponse' })
  // A tag that rests on a member's own field is listed under "General", not under "Your Habits"
  // like one that rests on an answer.
  await saveTag('individual.EligibilityStart > "1900-01-01"', 'Joined')
  expect([await seenBy('fresh'), await seenBy('member')]).toEqual([['General: Joined'], ['Your Habits: Smoker', 'General: Joined', 'Quit']])
})

test('only staff save, and only criteria that name what is offered', async () => {
  // In turn: a comparison without a value, a question that isn't offered, a field that isn't
  // offered, a name every JavaScript object inherits, and a tag, which the criteria of a tag may
  // not use.
  for (const criteria of ['question.104 =', 'question.901 = 1', 'individual.UniqueID = 1', 'individual.constructor', 'tag.1'])
    expect((await saveTag(criteria)).message, criteria).toMatch(/^The criteria/)
  // Empty criteria rule out a complaint about them, so the refusal is due to the sender.
  expect((await saveTag('', 'Smoker', 'admin')).success).toBe(false)
})

test('a recommended activity promises nothing where the group has no rewards', async () => {
  const DefaultLinkedObject = { ActivityTypeID: 6, Title: 'Meditation' }
  await saveAdvice({ RecommendationID: 32, LinkedObjectType: 'ActivityType', DefaultLinkedObject })
  // A function, because the value has to be asked for again after the group's rewards are switched
  // off.
  const promised = async () => (await adviceOf('member')).find(({ TaskID }) => TaskID === 32)!.AccomplishValue
  expect(await promised()).toBeGreaterThan(0)
  personByEmail('member@example.com')!.FeatureSet!.AllowBenefit = false
  expect(await promised()).toBe(0)
})

test('a recommendation keeps its task, and leads to the external address, else to its object, else where it led', async () => {
  // Each call builds on the record the one before left behind, so the order of the three
  // expectations matters.
  const linkAfter = async (change: Partial<Recommendation>) => {
    expect((await saveAdvice({ RecommendationID: 32, ...change })).success).toBe(true)
    return (await adviceOf('member')).find(({ TaskID }) => TaskID === 32)!.LinkedURL
  }
  // A typed `LinkedURL` is not among the fields the editor saves, so the old address stays.
  expect(await linkAfter({ LinkedURL: '/typed' })).toBe('/my-health')
  const DefaultLinkedObject = { ActivityTypeID: 6, Title: 'Meditation' }
  expect(await linkAfter({ LinkedObjectType: 'ActivityType', DefaultLinkedObject })).toBe('/add-activity/method/6')
  // The linked object from the step before is still there, so this shows that the external address
  // goes first.
  expect(await linkAfter({ LinkedURLExternal: 'https://example.com/' })).toBe('https://example.com/')
  expect((await saveAdvice({ LinkedURLExternal: 'javascript:alert(1)' })).success).toBe(false)
})

test('advice and tasks promise what the plan pays, and leave out what it lacks', async () => {
  const toCycling = { LinkedObjectType: 'ActivityType', DefaultLinkedObject: { ActivityTypeID: 4, Title: 'Cycling' } }
  await saveAdvice({ Title: 'Ride', Criteria: 'featureset.AllowBenefit', ...toCycling })
  // Gives three promises: the values of two recommendations and the sum named in the text of task
  // 12. `undefined` means that the recommendation isn't shown or that the text names no sum.
  const promised = async (who: string) => {
    const tasks = (await ask(who, 'Dashboard\\GetEmpHighPriorityTasks', { includeDismissedInLastDays: 1 })).payload!
    const [physical] = tasks.flatMap(({ TaskID, Description }) => (TaskID === 12 ? Description : []))
    const advice = Object.fromEntries((await adviceOf(who)).map((each) => [each.Title, each.AccomplishValue]))
    return [advice['Take ten quiet minutes'], advice.Ride, /earns you (.*) in this plan year\./.exec(physical!)?.[1]]
  }
  expect(await promised('member')).toEqual([0.5, 1.5, '$50.00'])
  // "Ride" asks for `featureset.AllowBenefit`, so it is missing here, which differs from being
  // shown with a value of 0.
  expect(await promised('health')).toEqual([1, undefined, '$75.00'])
  // A sum from a threshold on, and a requirement that pays nothing.
  expect(await promised('points')).toEqual([0, 0, undefined])

  // The pledge pays each month.
  const tasks = (await ask('bank', 'Dashboard\\GetEmpHighPriorityTasks', { includeDismissedInLastDays: 1 })).payload!
  expect(tasks.find(({ TaskID }) => TaskID === 13)!.Description).toContain('It earns you $30.00.')

  // The family may earn $300 a year by such visits.
  const [head, spouse] = ['member', 'ada.winter'].map((name) => personByEmail(`${name}@example.com`)!)
  // Makes the two one family, so what the spouse earns uses up what the member can still earn.
  spouse!.DependentOfID = head!.EmployeeID
  const visits = [{ BaseUnitID: units.time, Value: 1, Title: null }]
  // The sums add up over the rounds: after 270 of the 300 there are $30.00 left, and after another
  // 30 nothing, so the task must stop naming a sum.
  for (const [BenefitAmount, left] of [
    [270, '$30.00'],
    [30, undefined],
  ] as const) {
    addRecord(spouse!, activityTypeByID(8)!, moment(0), visits, { BenefitAmount })
    expect((await promised('member'))[2]).toBe(left)
  }
})
