/*
 * Tests the rules on joining, removal, credit and standings by calling the assembled `answers`
 * directly, without a server. Helpers turn sample names into the IDs that requests need. Several
 * tests then alter the found records in place or move the clock, so they depend on the reset
 * before each test and on the clock being put back after it.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { EndpointName, ParamsOf, PayloadOf } from '#contract/endpoints'
import { addRecord } from '../plans/reckoning'
import type { Answered, Call } from '../server/answers'
import { prizeFor } from '../challenges/prizes'
import { activitiesOf, pointsOf } from '../challenges/scores'
import { chatOf } from '../challenges/view'
import { activityTypeByID } from '../data/activities'
import { challenges } from '../data/challenges'
import { personByEmail } from '../data/people'
import { units } from '../data/units'
import { entry, rule } from '../plans/rules'
import { followClock, moment } from '../tools/dates'
import { resetAll } from '../server/state'
import { answers } from './index'

function ask<Name extends EndpointName>(who: string, endpoint: Name, params: ParamsOf<Name>) {
  // Handlers get a bare call: the session holds nothing but the employee, and there are no cookies
  // or files. `who` is the part of the sample address before the @, and must belong to a known
  // person.
  const call = { session: { employeeID: personByEmail(`${who}@example.com`)!.EmployeeID }, cookies: {}, files: {} } as unknown as Call
  return (answers[endpoint] as (params: unknown, call: Call) => Answered<PayloadOf<Name>>)(params, call)
}
const named = (name: string) => challenges.current.find((each) => each.Name === name)!
const about = (name: string) => ({ challengeIDLong: named(name).ChallengeIDLong })
const team = (challenge: string, name: string) => named(challenge).teams.find((each) => each.Name === name)!.ChallengeTeamID
const join = (who: string, name: string, more = {}) =>
  ask(who, 'Challenges\\ChallengeTeamCreateAndJoin', { ...about(name), join: true, ...more })

beforeEach(resetAll)
// Some tests set the clock ahead to a moment of their own; 0 ends that, so that the next test does
// not start in their future.
afterEach(() => followClock(0))

// The cases are functions because this list is built while the module loads, before the reset
// runs; they look up their records when called. Just the lack of success is checked, so a new case
// should break no other rule than the one it names.
test.each<[string, () => Answered<unknown>]>([
  ['a challenge before its invitations', () => ask('member', 'Challenges\\ChallengeSingle', about('Summit Month'))],
  ["another organization's challenge", () => ask('admin', 'Challenges\\ChallengeSingle', about('Depot Dash'))],
  ["a colleague's goal, also to an administrator", () => ask('admin', 'Challenges\\ChallengeProgressBars', about('Walk 20 Miles'))],
  ['cancelling a requirement', () => ask('member', 'Challenges\\ChallengeDelete', about('Annual Physical'))],
  ['joining too late', () => join('member', 'Early Birds')],
  ['a full team', () => join('member', 'Gym Rally', { teamID: team('Gym Rally', 'Bakery') })],
  ['a team for other tags', () => join('member', 'Gym Rally', { teamID: team('Gym Rally', 'Warehouse') })],
  ['a team of another challenge', () => join('member', 'Gym Rally', { teamID: team('Step It Up', 'Dock Nine') })],
  ['a new team where administrators make them', () => join('member', 'Gym Rally', { teamName: 'Mine' })],
  ['choosing where teams are drawn', () => join('member', 'Lucky Draw Relay', { teamID: team('Lucky Draw Relay', 'Team 2') })],
  [
    "another captain's team",
    () =>
      ask('ada.winter', 'Challenges\\ChallengeRenameTeam', { challengeTeamID: team('Gym Rally', 'Front Office'), teamName: 'x', tags: [] }),
  ],
  [
    'a removal by somebody who is no captain',
    () =>
      ask('ben.carver', 'Challenges\\ChallengeUnjoinTeamMember', { teamMemberID: named('Step It Up').members[0]!.ChallengeTeamMemberID }),
  ],
  [
    'a post by somebody who has not joined',
    () => ask('member', 'Chat\\SaveChatMessage', { chatIDLong: chatOf(named('Gym Rally')), messageHTML: 'Hi' }),
  ],
  [
    "deleting somebody else's post",
    () => {
      // The case needs the first message on the first page to be by somebody other than the member
      // who asks.
      const chatIDLong = chatOf(named('Step It Up'))
      const [post] = ask('member', 'Chat\\GetChat', { chatIDLong, page: 1 }).payload!.Chat.Messages
      return ask('member', 'Chat\\DeleteChatMessage', { chatIDLong, messageIDLong: post!.ChatMessageIDLong })
    },
  ],
])('%s is refused', (_, call) => expect(call().success).toBe(false))

// The loop goes through removal and return twice: first with the challenge's own end and creator,
// then with an end one hour ago and the removed member as creator. The second round shows that
// having created the challenge does not let her back in by herself.
test('whom an administrator removes comes back only through one, to the former team and also after the end', () => {
  const relay = named('Step It Up')
  // Looked up at each call, because removal and readmission change the list of members.
  const maya = () => relay.members.find((each) => each.EmployeeID === personByEmail('member@example.com')!.EmployeeID)
  // The default is worked out at each call and needs a current membership. A second removal must
  // therefore be given the earlier one, or it would throw here before any request is made.
  const remove = (who: string, { ChallengeTeamMemberID: teamMemberID } = maya()!) =>
    ask(who, 'Challenges\\ChallengeUnjoinTeamMember', { teamMemberID })
  const readmit = (who: string) =>
    ask(who, 'Challenges\\ChallengeReadmit', { ...about('Step It Up'), employeeID: personByEmail('member@example.com')!.EmployeeID })
  const team = maya()!.ChallengeTeamID
  for (const [EndDate, CreatorID] of [
    [relay.EndDate!, relay.CreatorID],
    [moment(-1, 'hour'), maya()!.EmployeeID],
  ] as const) {
    Object.assign(relay, { EndDate, CreatorID })
    // Kept from before the removal, so that the same ID can be sent again once it is gone.
    const membership = maya()
    expect(remove('admin').success).toBe(true)
    expect(remove('admin', membership).message).toBe('This person no longer takes part.')
    expect(ask('member', 'Challenges\\ChallengeSingle', about('Step It Up')).payload!.Challenge).toMatchObject({
      Joinable: false,
      Removed: true,
    })
    // She tries three ways back by herself: a plain join, a join with a new team, and readmission.
    expect(
      [join('member', 'Step It Up'), join('member', 'Step It Up', { teamName: 'Mine' }), readmit('member')].map((each) => each.success),
    ).toEqual([false, false, false])
    expect(ask('admin', 'Challenges\\ChallengeParticipants', about('Step It Up')).payload!.Removed).toHaveLength(1)
    readmit('admin')
    // Readmission has to restore the former team and also clear the entry among the removed, or
    // the next round would start from a different state.
    expect([maya()?.ChallengeTeamID, relay.removed]).toEqual([team, []])
  }
  // At this point she takes part again in a challenge that ended an hour ago, and leaving it is
  // refused.
  expect(ask('member', 'Challenges\\ChallengeLeave', about('Step It Up')).success).toBe(false)
})

test('a timed check-in brings its credit at the end', () => {
  const { EmployeeID } = personByEmail('member@example.com')!
  const challenge = named('Early Birds')
  // One point more than she has, so that credit can come from the check-in alone.
  const SystemEventsThreshold = pointsOf(challenge, activitiesOf(challenge, EmployeeID)) + 1
  Object.assign(challenge, { FiresSystemEvents: true, BenefitPoints: 10, SystemEventsThreshold })
  // Put into the list directly, since this challenge no longer accepts anybody who joins.
  challenge.members.push({ ChallengeTeamMemberID: 0, EmployeeID })
  const hasCredit = () => !!prizeFor(challenge, { EmployeeID })
  const scan = { code: 'KV-RIVERSIDE', activityTypeID: 1 }
  const employeeActivityID = ask('member', 'AddActivity\\AddQRActivity', scan).payload!.EmployeeActivityID
  // Starting the check-in does not yet count.
  expect(hasCredit()).toBe(false)
  // Half an hour passes, which leaves room for the 1500 seconds, or 25 minutes, reported as its
  // duration.
  followClock(Date.now() / 1000 + 1800)
  ask('member', 'AddActivity\\QRActivityDone', { employeeActivityID, code: scan.code, duration: 1500 })
  expect(hasCredit()).toBe(true)
})

test('what is deleted changes standings until they are final', async () => {
  const points = () => {
    const { Leaderboard } = ask('member', 'Challenges\\ChallengeLeaderboard', { ...about('Harvest Ride'), compact: false }).payload!
    return Leaderboard!.find((each) => each.EmployeeID === personByEmail('member@example.com')!.EmployeeID)!.Points
  }
  const member = personByEmail('member@example.com')!
  // Written past the endpoints, so that the time of handing in can be set in the past too.
  const ride = () =>
    addRecord(member, activityTypeByID(4)!, moment(-3), [{ BaseUnitID: units.mile, Value: 9, Title: null }], { HandedIn: moment(-2) })
  // Taken before the two rides of 9 are added. Removing the first leaves one, so 9 more than this.
  // The second is removed 14 days later, when the standings are final, and the 9 stay.
  const before = points()
  const [first, second] = [ride(), ride()]
  const remove = ({ EmployeeActivityID }: typeof first) =>
    ask('member', 'Timeline\\DeleteEmpActivity', { empActivityID: EmployeeActivityID })
  remove(first)
  expect(points()).toBeCloseTo(before + 9)
  followClock(Date.now() / 1000 + 14 * 86400)
  remove(second)
  expect(points()).toBeCloseTo(before + 9)
})

test("a challenge's requirement holds also for activities from an earlier reward plan", () => {
  const member = personByEmail('member@example.com')!
  const challenge = named('Spring Miles')
  const required = rule('Requirement', 1)
  // Both entries share the one `required` object, so setting its value to 0 further down lifts the
  // requirement from both.
  const IPATs = [entry(1, 2, units.mile, [rule('LinearEarning', 1), required]), entry(2, 8, units.time, [required])]
  const [first] = challenge.periods
  // A copy with its own entries, handed to `pointsOf` directly, leaves the plan of the sample
  // period as it was.
  const period = { ...first!, plan: { ...first!.plan, IPATs } }
  const walk = addRecord(member, activityTypeByID(2)!, first!.StartDate, [{ BaseUnitID: units.mile, Value: 3, Title: null }], {})
  const points = () => pointsOf(challenge, [walk], [period])
  // The worth kept on the record is 1, yet the challenge comes to 0 while the requirement stands
  // and to 3, for three miles, once it is lifted. Neither result takes over the kept figure.
  walk.KeptWorth = 1
  expect(points()).toBe(0)
  required.Value = 0
  expect(points()).toBe(3)
})

test('a report moves bar, breakdown and place alike', () => {
  const spring = about('Spring Miles')
  // The second period, to go with the second bar that `figures` reads.
  const challengePlanID = named('Spring Miles').periods[1]!.ChallengePlanID
  const figures = () => [
    ask('member', 'Challenges\\ChallengeProgressBars', spring).payload![1]!.Value,
    ask('member', 'Challenges\\ChallengeEarnings', { ...spring, challengePlanID }).payload!.benefitAmount,
  ]
  // Just the bar's figure is kept. Bar and breakdown must both reach it plus 100 afterwards, so
  // they have to agree with each other as well.
  const [before] = figures()
  ask('member', 'AddActivity\\AddReportActivity', {
    activityTypeID: 4,
    whenOccur: moment(-1, 'hour'),
    reportingType: 'SelfReported',
    properties: [{ BaseUnitID: 4, Value: 100, Title: null }],
  })
  for (const figure of figures()) expect(figure).toBeCloseTo(before! + 100)
  // The added 100 must also be enough for first place, even though the compact list is cut short.
  expect(ask('member', 'Challenges\\ChallengeLeaderboard', { ...spring, compact: true }).payload).toMatchObject({
    Place: 1,
    LeaderboardTrimmed: true,
  })
})
