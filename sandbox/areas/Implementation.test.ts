/*
 * Tests the way of an organisation in set-up towards its go-live: scheduling, completing tasks and
 * opening them again. Calls come from its own admin, from staff acting as that admin, and from the
 * admin of an organisation that is active already. State is reset before each test, so the cases
 * do not build on one another.
 */
import { beforeEach, expect, test } from 'vitest'
import { personByEmail } from '../data/people'
import { statusEntries, statusOf } from '../data/statuses'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { day } from '../tools/dates'

beforeEach(resetAll)

const inSetUp = personByEmail('golive@example.com')!.EmployerID
/**
 * Staff acting as the admin: the organisation is the admin's, while the rights are those of staff.
 */
const staff = callOf('staff', 'golive')
const schedule = async (who: Parameters<typeof ask>[0], days: number) =>
  (await ask(who, 'Implementation\\SetGoLive', { goliveDate: day(days), clearHistory: true })).success

test('a go-live that is moved leaves only the later day', async () => {
  await schedule('golive', 3)
  await schedule('golive', 9)
  // Matching an array also compares its length, so a leftover entry for the third day would fail
  // here.
  expect(statusEntries.current.filter((each) => each.EmployerID === inSetUp)).toMatchObject([{ StatusStart: day(9), ClearHistory: true }])
})

test('today is for staff alone, and nobody schedules for an active organisation', async () => {
  expect([await schedule('golive', 0), await schedule(staff, -1), await schedule('admin', 5)]).toEqual([false, false, false])
  // The array is evaluated from left to right, so the status is read after staff have scheduled
  // today.
  expect([await schedule(staff, 0), statusOf(inSetUp).CurrentStatus?.Status]).toEqual([true, 'Active'])
})

test.each([
  ['Set up billing', 'golive', true],
  ['Set up billing', 'admin', false],
  ['Program review', 'golive', false],
  ['Program review', staff, true],
  ['Schedule your go-live', staff, false],
])('who completes "%s" (case %#)', async (text, who, success) => {
  // The ID is taken from the list of the organisation in set-up, whoever then tries to complete
  // the task.
  const { ImplementationTaskID } = (await ask('golive', 'Implementation\\GetTasks', {})).payload!.find((each) => each.Text === text)!
  expect(await ask(who, 'Implementation\\CompleteTask', { implementationTaskID: ImplementationTaskID })).toMatchObject({ success })
})

test('a task that staff open again has no completion any more', async () => {
  const tasks = async () => (await ask('golive', 'Implementation\\GetTasks', {})).payload!
  const task = (await tasks()).find((each) => each.Status === 'Completed')!
  // The body still carries the old completion date and name, so the save itself has to clear them.
  await ask(staff, 'CRUD\\ImplementationTasks', { action: 'edit', body: { ...task, Status: 'Available' } })
  expect((await tasks()).find((each) => each.Text === task.Text)).toMatchObject({ CompletionDate: null, CompletedByText: '' })
})
