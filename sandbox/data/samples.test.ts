/*
 * Tries out the samples that an area adds for itself, and the settings that differ between
 * organisations, groups and members. An orchard with one account is added while the module loads,
 * ahead of the first reset, and has to be there again after each one. The tests then change
 * records in place and ask the server as various people, relying on the reset before each test to
 * undo what the last one changed.
 */
import { beforeEach, expect, test } from 'vitest'
import { ask } from '../server/ask'
import { resetAll } from '../server/state'
import { commDefaultsOf, choose, preferencesOf } from './commPrefs'
import { employerGroups } from './employerGroups'
import { openEscrow } from './escrow'
import { addFulfillments, mallWay } from './payoutWays'
import { membersOf, personByEmail } from './people'
import { addSamples } from './samples'

// The function runs at once and again at each reset. The ids come from the names, which is why
// they stay the same.
addSamples('Orchards', (add) => {
  const { EmployerID } = add.organization('Pear Tree Orchards')
  add.account('picker@example.com', 'Pia', 'Reed', EmployerID)
})
const picker = () => personByEmail('picker@example.com')!
/**
 * Read before any reset has run, so that the first test compares ids from both sides of one.
 */
const idAtStart = picker().EmployeeID

beforeEach(resetAll)

test("an area's account outlasts a reset under its id, and signs in; no other area can take it", async () => {
  expect(membersOf(picker().EmployerID).map((each) => each.EmployeeID)).toEqual([idAtStart])
  const login = { employeeIDLong: picker().EmployeeIDLong, password: 'kestrova' }
  expect((await ask('picker', 'Auth\\AuthLogin', login as never)).success).toBe(true)
  // The two addresses fail for different reasons. The picker's has an id already held by Orchards,
  // while the member's belongs to an account that no area added. Both messages begin alike.
  for (const taken of ['picker@example.com', 'member@example.com'])
    expect(() => addSamples('Rivals', (add) => add.account(taken, 'Ron', 'Vale', 1))).toThrow('Rivals needs another')
})

test('a driver is a person like the others, whom a reset restores', async () => {
  const driver = () => personByEmail('driver7@tallgrass.test')!
  driver().Tags = ['Mentors']
  expect((await ask('large', 'Pickers\\EmployeeTags', { isReports: false })).payload).toContain('Mentors')
  expect((await ask('driver7@tallgrass.test', 'Menu', { key: 'kestrova' })).payload?.Individual.EmployerName).toBe('Tallgrass Freight')
  resetAll()
  expect(driver().Tags).not.toContain('Mentors')
})

test("members get their own organisation's ways of being paid and its escrow", async () => {
  const offered = async (who: string) => [
    (await ask(who, 'RewardSettings\\GetSettings', {})).payload!.fulfillPrefs.map((each) => each.DisbursementTypeID),
    (await ask(who, 'RewardSettings\\GetPaymentInfo', {})).payload!.hasescrow,
  ]
  // A new organisation starts with no ways of being paid and no escrow, so what shows up next
  // comes from the two calls below.
  expect(await offered('picker')).toEqual([[], 'false'])
  addFulfillments(picker().EmployerID, [mallWay(100)])
  openEscrow(picker().EmployerID)
  expect(await offered('picker')).toEqual([[1], 'true'])
  // The other organisation's list is as it was, so the additions stayed with the picker's.
  expect(await offered('noescrow')).toEqual([[2, 3, 1, 11], 'false'])
})

test("a plan's approval is worded by its employer group", async () => {
  employerGroups.find(1)!.ParentNoun = 'coach'
  const entries = (await ask('member', 'MyBenefits\\BenefitDetails', {})).payload!.EarningsPlanActivityTypes!
  expect(entries.find((each) => each.RequireApproval)?.EmployerGroup?.ParentNoun).toBe('coach')
})

test("a preference is the member's own, else the group's, else the organisation's", () => {
  const typeOf = (email: string) => preferencesOf(personByEmail(email)!).find((each) => each.Name === 'Chat Messages')!.types.email!
  const id = typeOf('member@example.com').CommPrefTypeID
  commDefaultsOf(1).set(id, 'daily')
  commDefaultsOf(1, 1).set(id, 'off')
  choose(personByEmail('admin@example.com')!, id, 'daily')
  // One person for each level: the admin has chosen for themselves, the member gets "off" from
  // group 1, health falls back to the organisation's "daily", and the picker's organisation has
  // set nothing, which leaves "immediately".
  const values = ['admin', 'member', 'health', 'picker'].map((who) => typeOf(`${who}@example.com`).curSetting?.value)
  expect(values).toEqual(['daily', 'off', 'daily', 'immediately'])
})
