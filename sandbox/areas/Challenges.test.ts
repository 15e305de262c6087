import { beforeEach, expect, test } from 'vitest'
import type { EndpointName, ParamsOf, PayloadOf } from '#contract/endpoints'
import { addRecord } from '../plans/reckoning'
import type { Answered, Call } from '../server/answers'
import { pointsOf } from '../challenges/scores'
import { chatOf } from '../challenges/view'
import { activityTypeByID } from '../data/activities'
import { challenges } from '../data/challenges'
import { personByEmail } from '../data/people'
import { units } from '../data/units'
import { entry, rule } from '../plans/rules'
import { moment } from '../tools/dates'
import { resetAll } from '../server/state'
import { answers } from './index'

function ask<Name extends EndpointName>(who: string, endpoint: Name, params: ParamsOf<Name>) {
  const call = { session: { employeeID: personByEmail(`${who}@example.com`)!.EmployeeID }, cookies: {}, files: {} } as unknown as Call
  return (answers[endpoint] as (params: unknown, call: Call) => Answered<PayloadOf<Name>>)(params, call)
}
const named = (name: string) => challenges.current.find((each) => each.Name === name)!
const about = (name: string) => ({ challengeIDLong: named(name).ChallengeIDLong })
const team = (challenge: string, name: string) => named(challenge).teams.find((each) => each.Name === name)!.ChallengeTeamID
const join = (who: string, name: string, more = {}) =>
  ask(who, 'Challenges\\ChallengeTeamCreateAndJoin', { ...about(name), join: true, ...more })

beforeEach(resetAll)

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
      const chatIDLong = chatOf(named('Step It Up'))
      const [post] = ask('member', 'Chat\\GetChat', { chatIDLong, page: 1 }).payload!.Chat.Messages
      return ask('member', 'Chat\\DeleteChatMessage', { chatIDLong, messageIDLong: post!.ChatMessageIDLong })
    },
  ],
])('%s is refused', (_, call) => expect(call().success).toBe(false))

test("a challenge's requirement holds also for activities from an earlier reward plan", () => {
  const member = personByEmail('member@example.com')!
  const challenge = named('Spring Miles')
  const required = rule('Requirement', 1)
  const IPATs = [entry(1, 2, units.mile, [rule('LinearEarning', 1), required]), entry(2, 8, units.time, [required])]
  const [first] = challenge.periods
  const period = { ...first!, plan: { ...first!.plan, IPATs } }
  const walk = addRecord(member, activityTypeByID(2)!, first!.StartDate, [{ BaseUnitID: units.mile, Value: 3, Title: null }], {})
  const points = () => pointsOf(challenge, [walk], [period])
  walk.KeptWorth = 1
  expect(points()).toBe(0)
  required.Value = 0
  expect(points()).toBe(3)
})

test('a report moves bar, breakdown and place alike', () => {
  const spring = about('Spring Miles')
  const challengePlanID = named('Spring Miles').periods[1]!.ChallengePlanID
  const figures = () => [
    ask('member', 'Challenges\\ChallengeProgressBars', spring).payload![1]!.Value,
    ask('member', 'Challenges\\ChallengeEarnings', { ...spring, challengePlanID }).payload!.benefitAmount,
  ]
  const [before] = figures()
  ask('member', 'AddActivity\\AddReportActivity', {
    activityTypeID: 4,
    whenOccur: moment(-1, 'hour'),
    reportingType: 'SelfReported',
    properties: [{ BaseUnitID: 4, Value: 100, Title: null }],
  })
  for (const figure of figures()) expect(figure).toBeCloseTo(before! + 100)
  expect(ask('member', 'Challenges\\ChallengeLeaderboard', { ...spring, compact: true }).payload).toMatchObject({
    Place: 1,
    LeaderboardTrimmed: true,
  })
})
