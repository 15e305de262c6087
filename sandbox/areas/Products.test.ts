/*
 * Checks what happens to plans, user groups and rewards when staff or administrators save, replace
 * or recalculate them. The tests send requests through ask as a certain caller, then look straight
 * into the sandbox's data. That data is shared, so it is reset before each test, and the helpers
 * look people and groups up on each call instead of holding objects across a reset.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { FeatureSet } from '#contract/Menu'
import type { GroupWithPlan } from '#contract/Products'
import { activityTypeByID } from '../data/activities'
import { recordsOf } from '../data/activityRecords'
import { organizationOf, organizations } from '../data/organizations'
import { personByEmail } from '../data/people'
import { planByID, planOf, plans } from '../data/plans'
import { units } from '../data/units'
import { addRecord, dropRecord } from '../plans/reckoning'
import { earningRuleOf, entry, rule } from '../plans/rules'
import { featureSetChanges } from '../products/changes'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { moment } from '../tools/dates'

/**
 * The first three are FeatureSetIDs in organization 1, the last is an ActivityTypeID.
 */
const [everybody, seasonal, archived, meditation] = [1, 2, 3, 6]
const staff = () => callOf('staff', 'admin')
const member = () => personByEmail('member@example.com')!
const groupOf = (id: number) => organizationOf(1)!.FeatureSets.find((each) => each.FeatureSetID === id)!
const save = (who: Parameters<typeof ask>[0], ...groups: Partial<GroupWithPlan>[]) =>
  ask(who, 'CompanySettings\\Products\\SaveOrganizationFeatureSets', { featuresets: groups as FeatureSet[] })
const recalculate = (who = staff()) => ask(who, 'CompanySettings\\Products\\RecalculateOrganization', {})

/**
 * Works on a deep copy, so the stored plan stays as it is until a test saves the result. The copy
 * keeps PlanID 1 unless the caller overrides it.
 */
function planPaying(dollars: number) {
  const plan = structuredClone(planByID(1)!)
  earningRuleOf(plan.IPATs.find((each) => each.ActivityTypeID === meditation)!)!.Value = dollars
  return plan
}

beforeEach(resetAll)
// One test sets the system time, and the next must not inherit it, even when that test fails.
afterEach(() => void vi.useRealTimers())

test('no two sample organisations share a plan', () => {
  // Groups of one organization may share a plan, so the Set folds their ids first. An id that is
  // still there twice belongs to two organizations. The filter also catches ids that no stored
  // plan has.
  const ids = organizations.current.flatMap(({ FeatureSets }) => [...new Set(FeatureSets.flatMap((each) => each.PlanID ?? []))])
  expect(ids.filter((id, index) => ids.indexOf(id) !== index || !planByID(id))).toEqual([])
})

test("an edited plan pays from the day of the edit on, and leaves another organisation's alone", async () => {
  const other = () => planOf(personByEmail('sso@harbortransit.test'))
  const before = structuredClone(other())
  const meditate = (daysAgo: number) =>
    addRecord(member(), activityTypeByID(meditation)!, moment(-daysAgo), [{ BaseUnitID: units.minute, Value: 10, Title: null }], {})
  const [mistake, earlier] = [meditate(202), meditate(201)]
  await save(staff(), { FeatureSetID: everybody, PlanID: 1, Plan: planPaying(3) })
  const [late, next] = [meditate(200), meditate(0)]
  // The removal follows the edit on purpose: dropping an old record must not lift its neighbour to
  // the new rate.
  dropRecord(mistake!)
  // The day of the activity decides, not the day of entry. The late one is added after the edit
  // but dated 200 days back, so it pays 0.5, and only today's pays 3.
  expect([earlier!, late!, next!].map((each) => each.BenefitAmount)).toEqual([0.5, 0.5, 3])
  expect(other()).toEqual(before)
})

test('a plan stays unless staff send a sound one or empty its id', async () => {
  const before = structuredClone(planByID(1)!)
  const hasPayments = async () => (await ask('member', 'MyBenefits\\BenefitsPaymentPrefs', {})).success
  // An administrator can neither empty the plan's id nor send a plan: the expectation below finds
  // both groups still on plan 1, unchanged.
  await save('admin', { FeatureSetID: everybody, PlanID: null }, { FeatureSetID: seasonal, Plan: planPaying(3) })
  // Leaving PlanID out keeps the plan, and so does naming another id without a plan: seasonal
  // stays on 1, not 2.
  await save(staff(), { FeatureSetID: everybody }, { FeatureSetID: seasonal, PlanID: 2 })
  // A plan without IPATs fails the whole save, so AllowGoals, sent along with it, stays true.
  expect((await save(staff(), { FeatureSetID: everybody, AllowGoals: false, Plan: { ...before, IPATs: [] } })).success).toBe(false)
  expect([planByID(1), groupOf(everybody).PlanID, groupOf(seasonal).PlanID, groupOf(everybody).AllowGoals]).toEqual([before, 1, 1, true])

  // An explicit null from staff detaches this group alone. Its members lose their benefit, while
  // plan 1 lives on for the seasonal group.
  await save(staff(), { FeatureSetID: everybody, PlanID: null })
  expect([groupOf(everybody).PlanID, member().AllowBenefit, groupOf(seasonal).PlanID, planByID(1)]).toEqual([null, false, 1, before])
  expect(await hasPayments()).toBe(false)

  // A null id together with a plan makes a new plan. The copy still says PlanID 1, but must not
  // overwrite the plan of that id.
  await save(staff(), { FeatureSetID: everybody, PlanID: null, Plan: planPaying(3) })
  expect(planOf(member())!.PlanID).not.toBe(1)
  expect([member().AllowBenefit, await hasPayments(), planByID(1)]).toEqual([true, true, before])
})

test("a group's new plan that is sent again stays one plan", async () => {
  const count = plans.current.length
  // Both saves carry the same made-up id, as from a client that has not learned the real one. The
  // second must find the plan that the first made, so the count grows by one and the rate ends at
  // 4.
  const replace = (dollars: number) =>
    save(staff(), { FeatureSetID: everybody, PlanID: null, Plan: { ...planPaying(dollars), PlanID: 'pNew01' } })
  await replace(3)
  const { PlanID } = groupOf(everybody)
  await replace(4)
  expect([groupOf(everybody).PlanID, plans.current.length]).toEqual([PlanID, count + 1])
  expect(earningRuleOf(planByID(PlanID)!.IPATs.find((each) => each.ActivityTypeID === meditation)!)!.Value).toBe(4)
})

test('a recalculation changes unpaid rewards alone, and counts them', async () => {
  // It leaves the year before alone, which in January has nearly all of them.
  vi.setSystemTime('2026-10-01T12:00:00')
  // The data was built by the real clock before the test began, so it has to be built again under
  // the new time.
  resetAll()
  // This settles whatever the sample data would change by itself, so that the later differences
  // come from the new rates alone.
  await recalculate()
  // A record without the Unpaid flag counts as paid.
  const amounts = (Unpaid: boolean) => recordsOf(member()).flatMap((each) => (!!each.Unpaid === Unpaid ? each.BenefitAmount : []))
  const [paid, unpaid] = [amounts(false), amounts(true)]
  const Plan = structuredClone(planByID(1)!)
  for (const rule of Plan.IPATs.flatMap((each) => earningRuleOf(each) ?? [])) rule.Value = 0.1
  await save(staff(), { FeatureSetID: everybody, Plan })

  expect((await recalculate(callOf('admin'))).success).toBe(false)
  expect((await recalculate()).payload!.changedCount).toBeGreaterThan(0)
  expect(amounts(false)).toEqual(paid)
  expect(amounts(true)).not.toEqual(unpaid)
  // With nothing left to change, a second run counts zero: it counts changed rewards, not visited
  // ones.
  expect((await recalculate()).payload!.changedCount).toBe(0)
})

test('a recalculation reaches check-ins that lasted long enough, and none that staff have rejected', async () => {
  // A visit has to last 1200 seconds: 1500 earn the 2.5, 300 earn nothing.
  const visits = entry(1, 1, units.visit, [rule('FixedEarning', 2.5)], { AllowGeoLocateActivity: true, MinimumSeconds: 1200 })
  planOf(member())!.IPATs = [visits]
  const gym = { lat: 45.5231, lng: -122.6702, accuracy: 9, activityTypeID: 1 }
  async function stay(title: string, duration: number) {
    // With a title it is a manual check-in away from the listed places, which staff then accept or
    // reject. Without one it is a visit to place 11.
    const place = title
      ? { activityWhitelistID: 0, isManualActivity: true, title }
      : { activityWhitelistID: 11, isManualActivity: false, title }
    const { EmployeeActivityID: employeeActivityID } = (await ask('member', 'AddActivity\\AddGeoActivity', { ...gym, ...place })).payload!
    const record = recordsOf(member()).find((each) => each.EmployeeActivityID === employeeActivityID)!
    // Moved back two hours, so that even the longest stay, 25 minutes, fits between the check-in
    // and now.
    record.DateAdded = moment(-2, 'hour')
    await ask('member', 'AddActivity\\UpdateGeoActivity', { employeeActivityID, duration, completed: '1' } as never)
    return record
  }
  const [long, short, accepted, rejected] = [await stay('', 1500), await stay('', 300), await stay('Pool', 1500), await stay('Sauna', 1500)]
  const decided = (record: typeof long) => ({ id: record.ManualActivityID!, TimeTaken: 0 })
  await ask('staff', 'Workstation\\AcceptManualActivity', { ...decided(accepted), ActivityWhitelistID: 21 })
  await ask('staff', 'Workstation\\RejectManualActivity', { ...decided(rejected), code: 'ManualActivityRejected-Public' })
  const earned = () => [long, short, accepted, rejected].map((each) => each.BenefitAmount)
  expect(earned()).toEqual([2.5, 0, 2.5, 0])
  // The plan holds this very object, so the new rate applies without a save. Only the two visits
  // that had earned something rise to 5.
  earningRuleOf(visits)!.Value = 5
  await recalculate()
  expect(earned()).toEqual([5, 0, 5, 0])
})

// For the maximum, -1 is valid and -2 is not, but it is checked only while
// AnyoneCanCreateChallenges is on: with that off, -2 passes.
test.each([
  [{ AnyoneCanCreateChallenges: true, AnyoneCanCreateChallengesMax: -1 }, true],
  [{ AnyoneCanCreateChallenges: true, AnyoneCanCreateChallengesMax: -2 }, false],
  [{ AnyoneCanCreateChallenges: false, AnyoneCanCreateChallengesMax: -2 }, true],
  [{ MaxAllowedActiveGoals: 1.5 }, false],
  [{ BiometricFormID: 99 }, false],
])('the options %o are taken: %s', async (options, isTaken) => {
  expect((await save('admin', { FeatureSetID: everybody, ...options })).success).toBe(isTaken)
})

test('a save notes what it changed, and an administrator changes no archived group', async () => {
  const known = featureSetChanges.current.length
  // One save names three groups. The archived one is passed over without failing the others, and
  // the seasonal one leaves no note, so a single change is recorded.
  await save('admin', ...[everybody, archived].map((FeatureSetID) => ({ FeatureSetID, AllowLearn: false })), {
    FeatureSetID: seasonal,
    AllowLearn: true,
  })
  expect(groupOf(archived).AllowLearn).toBe(true)
  expect(featureSetChanges.current.slice(known)).toMatchObject([{ FeatureSetID: everybody, Description: 'AllowLearn: off' }])
})

test('the last active group cannot be archived', async () => {
  const body = { FeatureSetID: 4, Name: 'Crew', IsArchived: true }
  expect((await ask(callOf('staff', 'sso@harbortransit.test'), 'CRUD\\FeatureSets', { action: 'edit', body })).message).toContain(
    'needs one',
  )
})

test("requirements and biometrics that are switched off refuse the group's members", async () => {
  const answered = async () => [
    (await ask('member', 'Requirements\\RequirementList', {})).success,
    (await ask('member', 'AddActivity\\AvailableBiometricTypes', {})).success,
  ]
  expect(await answered()).toEqual([true, true])
  // Moving the member to a group without the two products counts from the next request on.
  member().FeatureSetID = seasonal
  expect(await answered()).toEqual([false, false])
})
