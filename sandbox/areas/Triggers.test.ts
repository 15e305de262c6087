/*
 * Drives the trigger endpoint through `ask`, which builds a bare call with the session of a given
 * person, staff by default. The two assignments below register a made-up kind of record and a grid
 * for it, so the rules can be tried without a real area. They stay for the whole run, while
 * `resetAll` is called before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import type { RowsPage } from '#contract/Crud'
import { surveyTriggerValues, type Trigger } from '#contract/Triggers'
import { personByEmail } from '../data/people'
import { newTrigger, triggerGrids, triggerKinds, triggers } from '../data/triggers'
import type { Call } from '../server/answers'
import { resetAll } from '../server/state'
import { answers } from './index'

// Records 1 and 2 exist and 3 does not, which the tests below use as the foreign record. Only
// TriggerFunction has a list of allowed values here, so the other fields are not checked against
// one.
triggerKinds.Poll = { has: (id) => id < 3, values: () => ({ TriggerFunction: surveyTriggerValues.TriggerFunction }) }
triggerGrids['browse-poll'] = ({ PollID }) => [{ ObjectName: 'Poll', ObjectID: Number(PollID) }]

const ask = async (params: object, email = 'staff@example.com') =>
  answers['CRUD\\Triggers']!(params as never, { session: { employeeID: personByEmail(email)!.EmployeeID }, cookies: {} } as unknown as Call)
const read = { offset: 0, limit: 25, rowGroups: [], groupKeys: [], action: 'browse-poll', PollID: 1 }
const titles = async (params: object) => ((await ask(params)).payload as RowsPage<Trigger>).data.map((row) => row.TriggerTitle)
const create = (body: object, email?: string) => ask({ action: 'create', body: { ObjectName: 'Poll', ObjectID: '1', ...body } }, email)

beforeEach(resetAll)

test('a grid reads the triggers of its own record, and only staff read and write', async () => {
  await create({ TriggerTitle: 'First' })
  await create({ TriggerTitle: 'Second', ObjectID: '2' })
  // Without an action the lookup is for a grid called "undefined", which is not registered, so the
  // list is empty rather than complete.
  expect([await titles(read), await titles({ ...read, action: undefined })]).toEqual([['First'], []])
  expect([(await ask(read, 'admin@example.com')).success, (await create({}, 'admin@example.com')).success]).toEqual([false, false])
})

test.each([
  [{ ObjectName: '', ObjectID: '' }, 'must name a record'],
  [{ ObjectID: '3' }, 'must name a record'],
  [{ TriggerFunction: 'Email' }, `"TriggerFunction" can't be "Email"`],
])('%o is refused', async (body, message) => {
  expect((await create(body)).message).toContain(message)
})

test("an edit keeps a stored value that the list lacks, and can't reach a trigger of a foreign record", async () => {
  const edit = async (ObjectID: number) => {
    const stored = triggers.add(newTrigger({ ObjectName: 'Poll', ObjectID, TriggerFunction: 'Email' }))
    // The body claims record 1 in both runs. For the trigger stored under record 3 the claim
    // itself would pass, so the refusal has to come from the stored ObjectID.
    await ask({ action: 'edit', body: { ...stored, ObjectID: 1, IsDeleted: 'true' } })
    return stored.IsDeleted
  }
  expect([await edit(1), await edit(3)]).toEqual([true, false])
})
