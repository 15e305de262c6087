import { beforeEach, expect, test } from 'vitest'
import { takeReadings } from '../activities/healthReadings'
import { addRecord, dropRecord, recordsOf } from '../data/activityRecords'
import { activityTypeByID } from '../data/activities'
import { challenges } from '../data/challenges'
import { personByEmail, personByID } from '../data/people'
import { units } from '../data/units'
import { standingsOf } from '../challenges/scores'
import { ask } from '../server/ask'
import { resetAll } from '../server/state'
import { day } from '../tools/dates'

beforeEach(resetAll)

const member = () => personByEmail('fresh@example.com')!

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
  return (await ask('fresh', 'Goals\\CreateGoalAndJoin', choice)).payload!.Goal
}

test('an accomplished goal pays its prize once, as long as its activities stand', async () => {
  const prizes = () =>
    recordsOf(member())
      .filter((each) => each.PrizeOf)
      .map((each) => [each.Title, each.BenefitAmount])
  const prize = [['Walk More: Stroller', 5]]
  await begin('Walk More')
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
})

test('a challenge that gives credit pays each of a team that has its points', () => {
  const challenge = challenges.current.find(({ Name }) => Name === 'Step It Up')!
  const [{ TeamName, TeamPoints } = {}] = standingsOf(challenge)
  const { ChallengeTeamID } = challenge.teams.find(({ Name }) => Name === TeamName)!
  const team = challenge.members.filter((each) => each.ChallengeTeamID === ChallengeTeamID).map(({ EmployeeID }) => personByID(EmployeeID)!)
  Object.assign(challenge, { FiresSystemEvents: true, SystemEventsThreshold: TeamPoints! + 500, BenefitPoints: 10 })
  const walk = (steps: number) =>
    addRecord(team[0]!, activityTypeByID(5)!, `${day(0)} 07:00:00`, [{ BaseUnitID: units.step, Value: steps, Title: null }], {})
  const prizes = () => team.flatMap((each) => recordsOf(each).filter(({ PrizeOf }) => PrizeOf)).map((each) => each.BenefitAmount)
  walk(400)
  expect(prizes()).toEqual([])
  walk(100)
  expect(prizes()).toEqual(team.map(() => 10))
})

test('a goal begun anew needs activities of its own', async () => {
  const run = () => done(3, 7)
  const start = () => begin('Run Your Miles')
  const completed = async () => (await ask('fresh', 'Goals\\GoalList', {})).payload!.GoalsCompleted.length

  run()
  expect((await start()).Completed).toBe(true)
  for (const times of [1, 2]) {
    expect(await start()).toMatchObject({ Completed: false, ConversionAchieved: false })
    expect(await completed()).toBe(times)
    run()
    expect(await completed()).toBe(times + 1)
  }
  expect(recordsOf(member())).toHaveLength(3)

  // A watch sends its run again once that has grown longer.
  const begun = Date.now()
  const sync = (meters: number) => takeReadings(member(), 'Watch', [{ kind: 'Running', start: begun, meters }])
  await start()
  sync(12_000)
  await start()
  sync(12_500)
  expect(await completed()).toBe(4)
})
