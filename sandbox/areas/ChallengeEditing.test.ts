/*
 * Tests who may edit, launch, approve, repeat, duplicate and delete challenges, and what this does
 * to visibility, credit and standings. The tests send requests as different sample people, then
 * look at the answers or directly at the stored challenges. save and launch build a complete
 * challenge from an existing one and lay an edit over it. Some tests also alter stored samples
 * directly, so the reset before each test is needed.
 */
import dayjs from 'dayjs'
import { beforeEach, expect, test } from 'vitest'
import type { EditedChallenge } from '#contract/ChallengeEditing'
import { teamCreation } from '#contract/Challenges'
import { groupKey } from '../data/audiences'
import { challenges } from '../data/challenges'
import { allRecords, recordsOf } from '../data/activityRecords'
import { personByEmail } from '../data/people'
import { units } from '../data/units'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { day } from '../tools/dates'

/**
 * The last match is taken because names repeat: a second launch is again called Ours, and a
 * duplicate keeps its original's name. The newest one is therefore returned.
 */
const named = (name: string) => challenges.current.findLast((each) => each.Name === name)!
const about = (name: string) => ({ challengeIDLong: named(name).ChallengeIDLong })
const idsOf = (...people: string[]) => people.map((who) => personByEmail(`${who}@example.com`)!.EmployeeID)
/**
 * A refused read gives undefined, which sees turns into false.
 */
const read = async (who: string, name: string) => (await ask(who, 'Challenges\\ChallengeSingle', about(name))).payload?.Challenge
const sees = async (who: string, name: string) => !!(await read(who, name))

/**
 * An object replaces whole properties, while a function can reach into nested plans. The function
 * works by changing the challenge it gets; its return value is ignored.
 */
type Edit = Partial<EditedChallenge> | ((challenge: EditedChallenge) => unknown)
const edited = (challenge: EditedChallenge, edit: Edit) =>
  typeof edit === 'function' ? (edit(challenge), challenge) : { ...challenge, ...edit }

/**
 * The challenge is read as staff whoever saves it, so even somebody who may not see it sends a
 * complete one. The refusal then comes from the save itself. The invitees are taken after the
 * edit, so a change to InviteeIDs is sent along.
 */
async function save(who: string, name: string, edit: Edit = {}, forceSave = false) {
  const challenge = edited((await read('staff', name))!, edit)
  return ask(who, 'Challenges\\ChallengeSave', { challenge, invitees: challenge.InviteeIDs, forceSave })
}

/**
 * The templates are fetched as admin even when somebody else launches, so the test concerns the
 * right to launch and not the right to list.
 */
async function launch(who: string, name: string, edit: Edit = {}) {
  const { Templates } = (await ask('admin', 'Challenges\\ChallengeTemplates', {})).payload!
  const template = Templates.find((each) => each.Name === name)!
  // A template that stands for an existing challenge takes its plans from there, looked up under
  // the template's name; others bring their own.
  const { ChallengePlans } = template.ChallengeID ? (await read('admin', name))! : template.Challenge!
  // The edit is laid on last, so it can replace the name Ours as well as the plans.
  const challenge = edited({ ...template.Challenge!, Name: 'Ours', ChallengePlans }, edit)
  const params = { challenge, templateIDLong: template.ChallengeTemplateIDLong!, runAgain: false }
  return ask(who, template.IsBrivance ? 'Challenges\\ChallengeMultiCreate' : 'Challenges\\ChallengeCreate', params)
}

const stairs = 'Stairs, not Elevators'
/**
 * Changes the first period alone; the year 2001 puts its end before its start.
 */
const backwards: Edit = ({ ChallengePlans: [first] }) => (first!.EndDate = '2001-01-01 00:00:00')
/**
 * A function, because the period has to be looked up after the reset and not while the tests are
 * being collected.
 */
const onlyPeriod = () => ({ challengePlanID: named('Gym Rally').periods[0]!.ChallengePlanID })
const content = { ObjectName: 'ChallengePlan', ObjectID: 99_999, ContentKey: 'challenge-end-addition' }

beforeEach(resetAll)

// Each request is wrapped in a function so that it runs inside its test, after the reset. The
// pattern for the message matters as much as the failure: it shows that the request was stopped
// for the reason named and not for another one.
test.each<[string, () => Promise<{ success: boolean; message?: string }>, RegExp]>([
  ['a save by a participant', () => save('member', 'Spring Miles'), /may not change/],
  ["a save of one's own goal", () => save('member', 'Walk 20 Miles'), /may not change/],
  ["a save by another organisation's administrator", () => save('referee', 'Spring Miles'), /not available/],
  ['an administrator forcing what is over', () => save('admin', 'Winter Walk', {}, true), /is over/],
  ['staff saving what is over without force', () => save('staff', 'Winter Walk'), /is over/],
  ['drawn teams without a size', () => save('staff', 'Lucky Draw Relay', { MaxTeamSize: null }, true), /maximum size/],
  ['a period that ends before it starts', () => save('staff', 'Gym Rally', backwards, true), /end before/],
  ['another type once somebody has joined', () => save('staff', 'Gym Rally', { IsTeam: false }), /has joined/],
  ['a change of type by an administrator', () => ask('admin', 'Challenges\\ChallengeTypeChange', about('Gym Rally')), /not allowed/],
  ['deleting the only period', () => ask('staff', 'Challenges\\ChallengePlanDelete', onlyPeriod()), /at least one/],
  ['the messages, to a participant', () => ask('member', 'Challenges\\ChallengeCommunicationList', about('Spring Miles')), /may not/],
  [
    'a content that names no record',
    () => ask('staff', 'CRUD\\ChallengeContents', { action: 'create', body: content } as never),
    /name a record/,
  ],
  ['a launch by a member of another group', () => launch('member', 'Walking Month'), /may not create/],
  ['a launch with an empty plan', () => launch('admin', 'Custom Challenge'), /at least one activity/],
])('%s is refused', async (_, call, why) => expect(await call()).toMatchObject({ success: false, message: expect.stringMatching(why) }))

// A setting the sender has no right to is ignored and not refused, so the test compares stored
// state before and after instead of the success of the save.
test("invitees and the picker are for those who may edit, and staff's settings for staff", async () => {
  const picker = (who: string) =>
    ask(who, 'SelectEmployees\\LookupUsers', { action: 'browse-challenge', ...about('My Own Pace'), entries: ['member@example.com'] })
  // The member may read this challenge but is not told who is invited. In My Own Pace the same
  // member may use the picker.
  expect((await read('member', 'Spring Miles'))!.InviteeIDs).toBeUndefined()
  expect((await picker('member')).payload).toMatchObject([{ Joined: true }])
  expect((await picker('ben.carver')).success).toBe(false)

  const CyberFilters = [{ AudienceID: groupKey(1, 'Nobody'), deleteThis: false }] as EditedChallenge['CyberFilters']
  // The two settings are read from the store and the third through the member's eyes, since the
  // filter shows its effect only there.
  const state = async () => [named('Quiet Minutes').ShowRules, named('Quiet Minutes').BenefitPoints, await sees('member', 'Quiet Minutes')]
  await save('admin', 'Quiet Minutes', { ShowRules: false, BenefitPoints: 5, CyberFilters })
  // The administrator's save leaves the three as they were. The same change sent by staff takes
  // effect, and the filter for the group Nobody then hides the challenge from the member.
  expect(await state()).toEqual([true, undefined, true])
  await save('staff', 'Quiet Minutes', { ShowRules: false, BenefitPoints: 5, CyberFilters })
  expect(await state()).toEqual([false, 5, false])
  // The counterpart to two refusals above: force lets staff save what is over, but not an
  // administrator.
  expect((await save('staff', 'Winter Walk', {}, true)).success).toBe(true)
})

test('only an administrator approves, and a creator who invites beyond the limit needs it again', async () => {
  // The save succeeds although the approval in it is not taken over, so the next line has to check
  // whether the member can see the challenge.
  expect((await save('ada.winter', stairs, { IsApproved: true, NeedsApproval: false })).success).toBe(true)
  expect(await sees('member', stairs)).toBe(false)

  // A date long past, so that a challenge which stays hidden is hidden for want of approval and
  // not because its invitation is still to come.
  const InviteDate = '2020-01-01 00:00:00'
  await launch('challenger', 'Walking Month', { InviteDate, InviteOnly: true, InviteeIDs: idsOf('rival', 'challenger', 'member') })
  // Three people were sent and two are kept, and the challenge is visible at once.
  expect([await sees('rival', 'Ours'), named('Ours').InviteeIDs!.length]).toEqual([true, 2])
  // The further invitee takes the challenge beyond the limit, so even rival, who could see it
  // before, loses sight of it.
  await save('challenger', 'Ours', ({ InviteeIDs }) => InviteeIDs!.push(...idsOf('runnerup')))
  expect(await sees('rival', 'Ours')).toBe(false)
  await save('referee', 'Ours', { IsApproved: true })
  // A save that adds no invitees keeps the approval given just before, so the newly invited
  // runnerup sees the challenge.
  await save('challenger', 'Ours', { PrizeHTML: 'Cake' })
  expect(await sees('runnerup', 'Ours')).toBe(true)

  // This time approval is claimed at the launch by somebody who can not give it, and rival still
  // sees nothing. From here on, Ours means this newer challenge.
  await launch('challenger', 'Walking Month', { InviteDate, IsApproved: true, NeedsApproval: false })
  expect(await sees('rival', 'Ours')).toBe(false)
  // With -1 as the maximum, the same launch is visible without approval.
  personByEmail('challenger@example.com')!.FeatureSet!.AnyoneCanCreateChallengesMax = -1
  await launch('challenger', 'Walking Month', { InviteDate })
  expect(await sees('rival', 'Ours')).toBe(true)
})

// The same single invitation gives two counts: challenger is counted as taking part and may join,
// while referee is not, which leaves 1.
test.each([
  ['challenger', true, 2],
  ['referee', false, 1],
])('%s, who has invited only a colleague, may join: %s', async (who, Joinable, InviteeCount) => {
  await launch(who, 'Walking Month', { InviteDate: '2020-01-01 00:00:00', InviteOnly: true, InviteeIDs: idsOf('rival') })
  expect(await read(who, 'Ours')).toMatchObject({ Joinable, InviteeCount })
  expect(await sees('runnerup', 'Ours')).toBe(false)
  // Joining is tried as well, so that the Joinable flag and the actual answer are shown to agree.
  const joined = await ask(who, 'Challenges\\ChallengeTeamCreateAndJoin', { ...about('Ours'), join: true })
  expect(joined.success).toBe(Joinable)
})

test.each([
  ['admin', true],
  ['challenger', false],
])('what %s launches gives credit: %s', async (who, FiresSystemEvents) => {
  // The setting is written straight onto the stored challenge, so both rows start with credit that
  // is switched on and visible. The difference in the result then comes from who launches.
  Object.assign(named('Walking Month'), { ShowSystemEventsUX: true, FiresSystemEvents: true })
  await launch(who, 'Walking Month', { FiresSystemEvents: true, BenefitPoints: 50 })
  expect(named('Ours')).toMatchObject({ FiresSystemEvents })
})

/**
 * Credits are the activity records that have PrizeOf; the member's other records are left out.
 */
const creditsOf = (who: string) => recordsOf(personByEmail(`${who}@example.com`)!).filter((each) => each.PrizeOf)

test.each(['Spring Miles', 'Winter Walk'])(
  'whoever has the points of %s gets its credit, which follows each correction until it is paid',
  async (name) => {
    // Force is needed for Winter Walk, which is over. The threshold of 1 stays the same, so what
    // changes between calls is the amount, or whether credit is given at all.
    const credit = async (BenefitPoints: number, FiresSystemEvents = true) => {
      await save('staff', name, { FiresSystemEvents, SystemEventsThreshold: 1, BenefitPoints }, true)
      return creditsOf('member').map((each) => [each.Title, each.BenefitAmount])
    }
    expect(await credit(250)).toEqual([[name, 250]])
    // The one credit is corrected from 250 to 25; no second one is added beside it.
    expect(await credit(25)).toEqual([[name, 25]])
    const member = personByEmail('member@example.com')!
    // Eligibility ended yesterday, yet the credit still follows to 30, can be switched off, and
    // comes back.
    member.EligibilityEnd = day(-1)
    expect(await credit(30)).toEqual([[name, 30]])
    // The two saves run one after the other, from left to right, which the expected order of empty
    // and then 30 depends on.
    expect([await credit(30, false), await credit(30)]).toEqual([[], [[name, 30]]])
    member.EligibilityEnd = ''
    expect(await credit(25, false)).toEqual([])
    await credit(10)
    // Once the credit is marked as paid, the later save of 20 leaves it at 10.
    creditsOf('member')[0]!.Unpaid = false
    expect(await credit(20)).toEqual([[name, 10]])
  },
)

// Both rows begin with one unpaid credit of 25. Deleting the running challenge leaves none, while
// the finished one leaves the 25.
test.each([
  ['that runs takes along what it has not paid out yet', 'Spring Miles', []],
  ['that is over leaves its credit to whoever has won it', 'Winter Walk', [25]],
])('a deleted challenge %s', async (_, name, left) => {
  await save('staff', name, { FiresSystemEvents: true, SystemEventsThreshold: 1, BenefitPoints: 25 }, true)
  expect(creditsOf('member')).toHaveLength(1)
  expect((await ask('admin', 'Challenges\\ChallengeDelete', about(name))).success).toBe(true)
  // Recalculating after the deletion makes sure that the result holds when the organization's
  // records are worked out again.
  expect((await ask(callOf('staff', 'admin'), 'CompanySettings\\Products\\RecalculateOrganization', {})).success).toBe(true)
  expect(creditsOf('member').map((each) => each.BenefitAmount)).toEqual(left)
})

// An administrator who is not shown the credit setting gets a new challenge without credit; staff
// keep the credit even then.
test.each([
  ['admin', false, false],
  ['admin', true, true],
  ['staff', false, true],
])(
  '%s runs a challenge again whose credit administrators see (%s), with that credit: %s',
  async (who, ShowSystemEventsUX, FiresSystemEvents) => {
    Object.assign(named('Winter Walk'), { ShowSystemEventsUX, FiresSystemEvents: true, BenefitPoints: 50 })
    const { ChallengePlans, ...finished } = (await read(who, 'Winter Walk'))!
    // The finished periods are moved to days 9 to 20 from now, so that the new run lies ahead.
    const later = ChallengePlans.map((each) => ({ ...each, StartDate: `${day(9)} 00:00:00`, EndDate: `${day(20)} 00:00:00` }))
    const challenge = { ...finished, ChallengePlans: later, Name: 'Ours' }
    expect((await ask(who, 'Challenges\\ChallengeCreate', { challenge, templateIDLong: null, runAgain: true })).success).toBe(true)
    expect(named('Ours')).toMatchObject({ FiresSystemEvents })
  },
)

test('a goal goes with its unit, at the launch and at a save', async () => {
  // Activity type and unit are changed together on the plan's first activity, so each call
  // switches what the challenge counts.
  const counting = (ActivityTypeID: number, BaseUnitID: number) => (challenge: EditedChallenge) =>
    Object.assign(challenge.ChallengePlans[0]!.IncentivePlan!.IPATs![0]!, { ActivityTypeID, BaseUnitID })
  await launch('admin', 'Walking Month', counting(3, units.mile))
  expect(named('Ours').ShowProgressBarChart).toBe(true)
  await save('admin', 'Ours', counting(5, units.step))
  expect(named('Ours').ShowProgressBarChart).toBe(false)
  // The third launch starts with steps, so it tests the rule at a launch on its own, without the
  // save that came before it.
  await launch('admin', 'Walking Month', counting(5, units.step))
  expect(named('Ours').ShowProgressBarChart).toBe(false)
})

test('a start that was moved on can be moved back, and brings points and credit back', async () => {
  const credits = () => allRecords().filter((each) => each.PrizeOf).length
  await save('staff', 'Quiet Minutes', { FiresSystemEvents: true, SystemEventsThreshold: 1, BenefitPoints: 10 })
  const before = credits()
  // Without a credit at the start, the final comparison would hold for 0 and 0 and show nothing.
  expect(before).toBeGreaterThan(0)
  const { StartDate } = named('Quiet Minutes')
  const startOn = (StartDate: string) => save('admin', 'Quiet Minutes', ({ ChallengePlans }) => (ChallengePlans[0]!.StartDate = StartDate))
  // The start is moved twice so that FormerStartDate can be seen to keep the original date and not
  // the one from the first move.
  await startOn(`${day(5)} 00:00:00`)
  await startOn(`${day(6)} 00:00:00`)
  expect([credits(), named('Quiet Minutes').FormerStartDate]).toEqual([0, StartDate])
  // Back on the original date, the number of credits has to equal the number counted before the
  // first move.
  await startOn(StartDate)
  expect(credits()).toBe(before)
})

test('standings follow the plan, and a duplicate shares nothing with its original', async () => {
  const standings = async () =>
    (await ask('member', 'Challenges\\ChallengeLeaderboard', { ...about('Step It Up'), compact: false })).payload!
  const before = await standings()
  // Setting the condition's value to 2 makes a step worth two points: a leader with 5000 steps
  // then stands at 10000, and the unit changes from steps to points.
  await save(
    'admin',
    'Step It Up',
    ({ ChallengePlans }) => (ChallengePlans[0]!.IncentivePlan!.IPATs![0]!.ConditionGroupings![0]!.Condition.Value = 2),
  )
  const after = await standings()
  expect([before.BaseUnit, after.BaseUnit, after.Leaderboard![0]!.Points]).toEqual(['steps', 'points', before.Leaderboard![0]!.Points * 2])

  // Held before duplicating, because named returns the copy afterwards.
  const original = named('Step It Up')
  // Set on the original so that the false expected on the copy shows the flag was not carried
  // over.
  original.IsFree = true
  await ask('staff', 'Challenges\\ChallengeDuplicate', { challengeID: original.ChallengeID, teams: true })
  // The prefixes keep a team and a period with the same number from being taken for a shared ID.
  const ids = ({ ChallengeIDLong, teams, periods }: typeof original) => [
    ChallengeIDLong,
    ...teams.map((each) => `team ${each.ChallengeTeamID}`),
    ...periods.flatMap((each) => [`period ${each.ChallengePlanID}`, each.PlanID, each.plan.IPATs[0]!.PlanActivityTypeID]),
  ]
  const copy = named('Step It Up')
  expect(ids(copy).filter((id) => ids(original).includes(id))).toEqual([])
  // The copy has four teams of its own but starts without members.
  expect([copy.teams.length, copy.members, copy.IsFree]).toEqual([4, [], false])
  // Nobody sees it before it can be changed, and it lasts as long.
  expect(copy.InviteDate > day(6)).toBe(true)
  // The days from the invitation to the start and to the end: invited on day 7, starting on day 10
  // and ending on day 20 gives 3 and 13. Equal pairs mean that the copy was moved as a whole.
  const waits = ({ InviteDate, StartDate, EndDate }: typeof original) =>
    [StartDate, EndDate!].map((each) => dayjs(each).diff(InviteDate, 'day'))
  expect(waits(copy)).toEqual(waits(original))
})

test('a launch keeps a plan that cannot be edited, names its teams, and makes a series of a Brivance template', async () => {
  await launch('admin', 'Gym Partners', (challenge) => {
    // An emptied list stands for a plan that can not be edited. The launched challenge is still
    // expected to have its activity of type 1 and its target of 4.
    challenge.ChallengePlans[0]!.IncentivePlan!.IPATs = []
    // The team name is sent with spaces around it and is expected back as Red.
    Object.assign(challenge, { IsTeam: true, AllowTeamCreation: teamCreation.byAdmin, ChallengeTeams: [{ teamName: ' Red ' }] })
  })
  expect(named('Ours')).toMatchObject({ teams: [{ Name: 'Red' }], periods: [{ Target: 4, plan: { IPATs: [{ ActivityTypeID: 1 }] } }] })

  // The answer to a series carries its first part; the others have to be looked up by name.
  expect((await launch('admin', 'Season of Steps')).payload!.Challenge.Name).toBe('Ours: Part 1')
  const spans = [1, 2, 3].map((part) => named(`Ours: Part ${part}`)).map(({ StartDate, EndDate }) => ({ StartDate, EndDate }))
  // The periods of the template must match the dates of the three parts in order, and there must
  // be exactly three, since arrays are matched by length too.
  expect(named('Season of Steps').periods).toMatchObject(spans)
})
