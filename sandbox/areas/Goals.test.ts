import { beforeEach, expect, test } from 'vitest'
import { takeReadings } from '../activities/healthReadings'
import { addRecord, recordsOf } from '../data/activityRecords'
import { activityTypeByID } from '../data/activities'
import { personByEmail } from '../data/people'
import { units } from '../data/units'
import { ask } from '../server/ask'
import { resetAll } from '../server/state'
import { day } from '../tools/dates'

beforeEach(resetAll)

const member = () => personByEmail('fresh@example.com')!

test('a goal begun anew needs activities of its own', async () => {
  const run = () => addRecord(member(), activityTypeByID(3)!, `${day(0)} 07:00:00`, [{ BaseUnitID: units.mile, Value: 7, Title: null }], {})
  const { Templates } = (await ask('fresh', 'Goals\\GoalTemplates', {})).payload!
  const { GoalTemplateIDLong: goalTemplateIDLong } = Object.values(Templates)
    .flat()
    .find(({ Name }) => Name === 'Run Your Miles')!
  const { Goals: levels } = (await ask('fresh', 'Goals\\GoalsForTemplate', { goalTemplateIDLong })).payload!
  const begin = async () =>
    (await ask('fresh', 'Goals\\CreateGoalAndJoin', { refChallengeIDLong: levels[0]!.ChallengeIDLong, startDate: day(0) })).payload!.Goal
  const completed = async () => (await ask('fresh', 'Goals\\GoalList', {})).payload!.GoalsCompleted.length

  run()
  expect((await begin()).Completed).toBe(true)
  for (const done of [1, 2]) {
    expect(await begin()).toMatchObject({ Completed: false, ConversionAchieved: false })
    expect(await completed()).toBe(done)
    run()
    expect(await completed()).toBe(done + 1)
  }
  expect(recordsOf(member())).toHaveLength(3)

  // A watch sends its run again once that has grown longer.
  const start = Date.now()
  const sync = (meters: number) => takeReadings(member(), 'Watch', [{ kind: 'Running', start, meters }])
  await begin()
  sync(12_000)
  await begin()
  sync(12_500)
  expect(await completed()).toBe(4)
})
