/*
 * Tests which changes to an organisation's groups are stored, depending on who saves them and
 * whether a page complains. The calls go through the common answers with a minimal session, and
 * resetAll restores the data before each test. Since groupSettings is changed by the tests
 * themselves, each of them puts it back when it finishes.
 */
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import type { ParamsOf } from '#contract/endpoints'
import type { FeatureSet } from '#contract/Menu'
import { organizationOf } from '../data/organizations'
import { personByEmail } from '../data/people'
import type { Call } from '../server/answers'
import { resetAll } from '../server/state'
import { groupSettings } from '../shares/groupSettings'
import { answers } from './index'

const endpoint = 'CompanySettings\\Products\\SaveOrganizationFeatureSets'
/**
 * Only the session and the cookies are filled in, hence the cast; a handler that reads more of the
 * call finds undefined.
 */
const callOf = (email: string, cookies = {}) => ({ session: { employeeID: personByEmail(email)!.EmployeeID }, cookies }) as unknown as Call
const admin = () => callOf('admin@example.com')
/**
 * The `ai` cookie names the administrator, so that staff work on the same organisation as the
 * administrator does.
 */
const staff = () => callOf('staff@example.com', { ai: personByEmail('admin@example.com')!.EncryptedEmployeeID })
const save = async (call: Call, params: ParamsOf<typeof endpoint>) => answers[endpoint]!(params, call)
/**
 * A deep copy, because a save writes into the stored groups and would otherwise change the
 * snapshot too.
 */
const groups = (EmployerID = 1) => structuredClone(organizationOf(EmployerID)!.FeatureSets)
const [current, archived, foreign] = [1, 3, 4]
/**
 * The changed Name is in none of the expectations, so the test fails if a save takes it over.
 */
const change = (FeatureSetID: number, fields: Partial<FeatureSet>) => ({ FeatureSetID, Name: 'Renamed', ...fields })

beforeEach(resetAll)

test.each([
  ['an administrator', admin, { [current]: { IndNameSingle: 'baker', Slug: 'new' }, [archived]: { Slug: 'new' } }, false],
  [
    'staff',
    staff,
    Object.fromEntries([current, archived].map((id) => [id, { IndNameSingle: 'baker', Slug: 'new', WelcomeEmailInky: 'Hi' }])),
    true,
  ],
])('%s changes what they may, and no group goes', async (_, call, taken: Record<number, object>, isBilled) => {
  const [before, othersBefore] = [groups(), groups(2)]
  // All three groups are sent with the same changes, so the differences in the result come from
  // the group and the caller.
  const featuresets = [current, archived, foreign].map((id) => change(id, { IndNameSingle: 'baker', Slug: 'new', WelcomeEmailInky: 'Hi' }))
  const pages = { ...groupSettings }
  // Registered before the pages are replaced, so that they return even if the test fails halfway.
  onTestFinished(() => void Object.assign(groupSettings, pages))
  // The pages' own rules have their own tests.
  for (const [name, page] of Object.entries(pages)) groupSettings[name] = { ...page, complaints: undefined, afterSave: undefined }

  await save(call(), { featuresets, billing: { BillEventsOnDemand: true } })
  // Groups without an entry in `taken` have to stay as they were, since spreading undefined adds
  // nothing.
  expect(groups()).toEqual(before.map((group) => ({ ...group, ...taken[group.FeatureSetID] })))
  expect([groups(2), !!organizationOf(1)!.BillEventsOnDemand]).toEqual([othersBefore, isBilled])
})

test('one complaint keeps the whole save from being stored, and members are refused', async () => {
  // Group 1 passes this rule and group 2 breaks it, which shows that a valid change is held back
  // along with the invalid one.
  groupSettings.test = { complaints: (group) => (group.IndNameSingle === 'x' ? ['Too short.'] : []) }
  onTestFinished(() => void delete groupSettings.test)
  const before = groups()
  const featuresets = [change(current, { IndNameSingle: 'baker' }), change(2, { IndNameSingle: 'x' })]

  expect((await save(staff(), { featuresets, billing: { BillEventsOnDemand: true } })).message).toBe('Too short.')
  expect((await save(callOf('member@example.com'), { featuresets: featuresets.slice(0, 1) })).success).toBe(false)
  expect((await answers['CompanySettings\\Products\\GetOrganizationFeatureSets']!({}, callOf('member@example.com'))).success).toBe(false)
  // Staff may set the billing flag, so its absence here is due to the complaint alone.
  expect([groups(), !!organizationOf(1)!.BillEventsOnDemand]).toEqual([before, false])
})
