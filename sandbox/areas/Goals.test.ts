/*
 * Tests when goals and challenges pay their prizes and when they take them back. A prize is found
 * as a record with PrizeOf among a person's activity records, so the tests count those. Activities
 * are added directly through addRecord and takeReadings, while goals, teams and deletions mostly
 * go through the server calls. Where a test needs a lower target, an earlier start or an end that
 * has passed, it writes into the stored challenge instead of waiting.
 */
import { beforeEach, expect, test } from 'vitest'
import { takeReadings } from '../activities/healthReadings'
import { recordsOf } from '../data/activityRecords'
import { activityTypeByID } from '../data/activities'
import { challenges } from '../data/challenges'
import { personByEmail, personByID } from '../data/people'
import { units } from '../data/units'
import { standingsOf } from '../challenges/scores'
import { addRecord, dropRecord } from '../plans/reckoning'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { day, moment } from '../tools/dates'

// The tests change shared challenges and records in place, so without this their counts would
// depend on the tests before them.
beforeEach(resetAll)

/**
 * A function, so that the person is looked up again after each reset.
 */
const member = () => personByEmail('fresh@example.com')!

/**
 * Adds an activity of today and returns its record, which the tests use to delete it later.
 */
const done = (ActivityTypeID: number, miles: number) =>
  addRecord(member(), activityTypeByID(ActivityTypeID)!, `${day(0)} 07:00:00`, [{ BaseUnitID: units.mile, Value: miles, Title: null }], {})

/** Starts the easiest goal of a template. */
async function begin(template: string) {
  const { Templates } = (await ask('fresh', 'Goals\\GoalTemplates', {})).payload!
  const { GoalTemplateIDLong: goalTemplateIDLong } = Object.values(Templates)
    .flat()
    .find(({ Name }) => Name === template)!
  const { Goals: levels } = (await ask('fresh', 'Goals\\GoalsForTemplate', { goalTemplateIDLong })).payload!
  const choice = { refChallengeIDLong: levels[0]!.ChallengeIDLong, startDate: day(0) }
  // A refused call has no payload, so the result is undefined; a test below uses this to see that
  // a second start is refused.
  return (await ask('fresh', 'Goals\\CreateGoalAndJoin', choice)).payload?.Goal
}

test('an accomplished goal pays its prize once, as long as its activities stand', async () => {
  const prizes = () =>
    recordsOf(member())
      .filter((each) => each.PrizeOf)
      .map((each) => [each.Title, each.BenefitAmount])
  const prize = [['Walk More: Stroller', 5]]
  await begin('Walk More')
  // The totals go 6, 11, 12, and the prize comes at 11. Dropping this record leaves 5 + 1 = 6,
  // which takes the prize back, and 6 more make 12 and bring it again.
  const first = done(2, 6)
  expect(prizes()).toEqual([])
  done(2, 5)
  expect(prizes()).toEqual(prize)
  done(2, 1)
  expect(prizes()).toEqual(prize)
  dropRecord(first)
  expect(prizes()).toEqual([])
  done(2, 6)
  expect(prizes()).toEqual(prize)

  const empActivityID = recordsOf(member()).find((each) => each.PrizeOf)!.EmployeeActivityID
  await ask(callOf('staff', 'fresh'), 'Timeline\\DeleteEmpActivityAdmin', { empActivityID })
  // The total is now 13 miles, enough for the prize, but one that staff have deleted must not come
  // back.
  done(2, 1)
  expect(prizes()).toEqual([])
})

test('once its prize is paid out, a goal can not be cancelled and begun anew', async () => {
  const { ChallengeIDLong: challengeIDLong } = (await begin('Walk More'))!
  const { EmployeeActivityID: empActivityID } = done(2, 11)
  // Marks the prize as paid out by hand, without a disbursement run.
  recordsOf(member()).find((each) => each.PrizeOf)!.Unpaid = false
  // The activity may still be deleted. The goal has to stay, or else the same prize could be
  // earned a second time.
  expect(await ask('fresh', 'Timeline\\DeleteEmpActivity', { empActivityID })).toMatchObject({ success: true })
  expect(await ask('fresh', 'Challenges\\ChallengeDelete', { challengeIDLong })).toMatchObject({ success: false })
})

test('a prize stays when a device sends a run whole that came in pieces before the end', async () => {
  const { ChallengeIDLong } = (await begin('Run Your Miles'))!
  const goal = challenges.current.find((each) => each.ChallengeIDLong === ChallengeIDLong)!
  const StartDate = `${day(-2)} 00:00:00`
  // The start is moved back two days, in the goal and in its period, so that runs of some hours
  // ago count even shortly after midnight.
  Object.assign(goal, { AccomplishValue: 5, StartDate, periods: [{ ...goal.periods[0]!, StartDate }] })
  const prizes = () => recordsOf(member()).filter((each) => each.PrizeOf).length
  // Gives the times five, four and three hours ago.
  const [from, between, until] = [5, 4, 3].map((hours) => Date.now() - hours * 3600_000) as [number, number, number]
  const run = (start: number, end: number, meters: number) => takeReadings(member(), 'Watch', [{ kind: 'Running', start, end, meters }])
  run(from, between, 6000)
  run(between, until, 6000)
  expect(prizes()).toBe(1)
  // The pieces now count as handed in two hours ago, before the end that the next line sets to one
  // hour ago with no minutes left for late syncs.
  for (const record of recordsOf(member())) record.HandedIn = moment(-2, 'hour')
  Object.assign(goal, { EndDate: moment(-1, 'hour'), AfterChallengeSyncMinutes: 0 })
  // Covers the same time and the same 12,000 meters as both pieces, but arrives after the end.
  run(from, until, 12_000)
  expect(prizes()).toBe(1)
})

test('a challenge that gives credit pays each of a team that has its points, and whoever joins it, until they leave', async () => {
  const challenge = challenges.current.find(({ Name }) => Name === 'Step It Up')!
  const [{ TeamName, TeamPoints } = {}] = standingsOf(challenge)
  const { ChallengeTeamID } = challenge.teams.find(({ Name }) => Name === TeamName)!
  const team = challenge.members.filter((each) => each.ChallengeTeamID === ChallengeTeamID).map(({ EmployeeID }) => personByID(EmployeeID)!)
  // The threshold lies 500 above the team's present points. With a point for each step, 400 steps
  // leave it 100 short and the next 100 reach it exactly.
  Object.assign(challenge, { FiresSystemEvents: true, SystemEventsThreshold: TeamPoints! + 500, BenefitPoints: 10 })
  const walk = (steps: number) =>
    addRecord(team[0]!, activityTypeByID(5)!, `${day(0)} 07:00:00`, [{ BaseUnitID: units.step, Value: steps, Title: null }], {})
  const prizes = () => team.flatMap((each) => recordsOf(each).filter(({ PrizeOf }) => PrizeOf)).map((each) => each.BenefitAmount)
  walk(400)
  expect(prizes()).toEqual([])
  walk(100)
  // Only the first member walked, yet each member gets the 10.
  expect(prizes()).toEqual(team.map(() => 10))

  // Makes room for one more member.
  challenge.MaxTeamSize = 9
  const other = personByID(challenge.members.find((each) => each.ChallengeTeamID !== ChallengeTeamID)!.EmployeeID)!
  const { ChallengeIDLong: challengeIDLong } = challenge
  const own = () => recordsOf(other).filter((each) => each.PrizeOf)
  // The newcomer is credited for points the team already has, and loses the credit on leaving.
  await ask(other.Email!, 'Challenges\\ChallengeTeamCreateAndJoin', { challengeIDLong, teamID: ChallengeTeamID, join: true })
  expect(own()).toHaveLength(1)
  expect(await ask(other.Email!, 'Challenges\\ChallengeLeave', { challengeIDLong })).toMatchObject({ success: true })
  expect(own()).toEqual([])

  // Without this one the team falls below those points; with them it pays again, but for a credit that staff have deleted.
  const [strongest, second] = team
  const moveTo = (teamID: number) => {
    // Looked up at each move, so the ID is that of the present membership.
    const { ChallengeTeamMemberID } = challenge.members.find((each) => each.EmployeeID === strongest!.EmployeeID)!
    return ask('staff', 'Challenges\\ChallengeReassignTeamMember', { teamMemberID: ChallengeTeamMemberID, teamID })
  }
  const elsewhere = challenge.teams.find((each) => each.ChallengeTeamID !== ChallengeTeamID)!.ChallengeTeamID
  await moveTo(elsewhere)
  expect(prizes()).toEqual([])
  await moveTo(ChallengeTeamID)
  expect(prizes()).toEqual(team.map(() => 10))
  const { EmployeeActivityID: empActivityID } = recordsOf(second!).find((each) => each.PrizeOf)!
  await ask(callOf('staff', second!.Email!), 'Timeline\\DeleteEmpActivityAdmin', { empActivityID })
  // Either of the two leaving is enough to take the team below the threshold, so nobody keeps a
  // credit.
  for (const who of [strongest!, second!]) {
    await ask(who.Email!, 'Challenges\\ChallengeLeave', { challengeIDLong })
    expect(prizes()).toEqual([])
    await ask(who.Email!, 'Challenges\\ChallengeTeamCreateAndJoin', { challengeIDLong, teamID: ChallengeTeamID, join: true })
    // One credit fewer than there are members: the deleted one stays away even after its owner has
    // left and joined again. The slice only sets the number and does not say who goes without.
    expect(prizes()).toEqual(team.slice(1).map(() => 10))
  }
  await ask('staff', 'Challenges\\ChallengeTypeChange', { challengeIDLong })
  expect(prizes()).toEqual([])

  // A period that is deleted takes its points along.
  challenge.SystemEventsThreshold = 100
  // After the change of type the credit goes to the walker alone, hence a single 10.
  walk(100)
  expect(prizes()).toEqual([10])
  // Adds another period first, so that one is left when the first is deleted.
  await ask('staff', 'Challenges\\ChallengePlanCreate', { challengeID: challenge.ChallengeID })
  await ask('staff', 'Challenges\\ChallengePlanDelete', { challengePlanID: challenge.periods[0]!.ChallengePlanID })
  expect(prizes()).toEqual([])
})

test('a goal can begin anew when its weeks are over, and needs activities of its own', async () => {
  const run = () => done(3, 7)
  const start = async () => {
    const goal = await begin('Run Your Miles')
    // While a goal is running, the same one can not be begun again.
    expect(await begin('Run Your Miles')).toBeUndefined()
    return goal
  }
  const endWeeks = () => {
    // Ends every challenge the member is in, whichever it is, by setting its end to now.
    for (const each of challenges.current)
      if (each.members.some(({ EmployeeID }) => EmployeeID === member().EmployeeID)) each.EndDate = moment(0)
  }
  const completed = async () => (await ask('fresh', 'Goals\\GoalList', {})).payload!.GoalsCompleted.length

  run()
  // The run was added before the goal began but is of the same day, so it completes the goal at
  // once.
  expect((await start())!.Completed).toBe(true)
  for (const times of [1, 2]) {
    endWeeks()
    // The earlier runs are also of today, but they were used by the goals before, so the new one
    // starts incomplete.
    expect(await start()).toMatchObject({ Completed: false, ConversionAchieved: false })
    // In the first round the count goes from 1 to 2, in the second from 2 to 3.
    expect(await completed()).toBe(times)
    run()
    expect(await completed()).toBe(times + 1)
  }
  expect(recordsOf(member())).toHaveLength(3)

  // A watch sends its run again once that has grown longer.
  const begun = Date.now()
  // Both readings have the same start, which makes the second one the same run, only longer.
  const sync = (meters: number) => takeReadings(member(), 'Watch', [{ kind: 'Running', start: begun, meters }])
  endWeeks()
  await start()
  sync(12_000)
  endWeeks()
  await start()
  sync(12_500)
  // Three from the loop and one from the 12,000 meters. The longer reading still belongs to that
  // goal and does not complete the new one.
  expect(await completed()).toBe(4)
})
