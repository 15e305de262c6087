/*
 * Tests how payouts are set up, split among ways, run and corrected, mostly through the same named
 * calls that the pages make. Helpers read the fulfilments of an organisation, turn one into an
 * edited form and save it, or start a run; balances, payments and splits are then read from the
 * accounts. People are found by the first part of their address, and staff act for the
 * organisation of the person named. All tests share one store that resetAll restores, and within a
 * test the order of the steps matters, since a run empties the balances it pays.
 */
import { beforeEach, expect, test } from 'vitest'
import type { CustomerFulfillmentPref, CustomerPref, EditedFulfillment } from '#contract/Fulfillment'
import { activityTypeByID } from '../data/activities'
import { recordsOf } from '../data/activityRecords'
import { takeReadings } from '../activities/healthReadings'
import { entriesOf } from '../billing/ledger'
import { constants } from '../data/constants'
import { disbursements } from '../data/disbursements'
import { foodBank, healthSavings, payroll } from '../data/payoutTypes'
import { fulfillmentsOf } from '../data/payoutWays'
import { membersOf, personByEmail } from '../data/people'
import type { Person } from '../data/person'
import { planOf } from '../data/plans'
import { units } from '../data/units'
import { accountOf, balancesOf } from '../payouts/accounts'
import { roundToCents, sum } from '../plans/amounts'
import { addRecord, keepRewards } from '../plans/reckoning'
import { earningRuleOf } from '../plans/rules'
import { dueFrom } from '../payouts/schedules'
import type { Call } from '../server/answers'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { day } from '../tools/dates'
import { rowOf } from '../users/values'

const { EFT } = constants.DisbursementType

beforeEach(resetAll)

const person = (name: string) => personByEmail(`${name}@example.com`)!
/**
 * A split maps the ID of a disbursement type to its percentage, such as { 1: 100 }.
 */
const splitOf = (name: string) => accountOf(person(name)).split
const dataOf = async (who: string | Call) => (await ask(who, 'CompanySettings\\Fulfillment\\GetSettings', {})).payload!.data
const prefsOf = async (who: string | Call) => (await dataOf(who)).CustomerFulfillmentPrefs
const staffAt = (name: string) => callOf('staff', name)
const save = (who: string | Call, fulfillment: EditedFulfillment) =>
  ask(who, 'CompanySettings\\Fulfillment\\SaveFulfillmentSetting', { fulfillment })
/**
 * Turns a fulfilment as it was read into the form in which it is saved: the filters become a plain
 * list of activity type IDs, and `settings` replace single entries of the preference.
 */
const edited = (pref: CustomerFulfillmentPref, settings: CustomerPref = {}): EditedFulfillment => ({
  ...pref,
  FilteredActivityTypeIDS: pref.CustomerFulfillmentFilters.map((each) => each.ActivityTypeID),
  CurrentOrFutureCustomerPref: { ...pref.CurrentOrFutureCustomerPref, ...settings },
})
/**
 * Percentages belong to the fulfilments by position, so there may be fewer of them than
 * fulfilments but not more. The group is taken from the first one.
 */
const saveShares = (who: Call, prefs: CustomerFulfillmentPref[], percents: number[]) =>
  ask(who, 'CompanySettings\\Fulfillment\\SaveDefaults', {
    featureSetID: prefs[0]!.FeatureSetID,
    shares: percents.map((DistributionPercentage, index) => ({
      CustomerFulfillmentPrefID: prefs[index]!.CustomerFulfillmentPrefID,
      DisbursementTypeID: prefs[index]!.DefaultEmployeePaymentPrefs[0]!.DisbursementTypeID,
      DistributionPercentage,
    })),
  })
/**
 * Runs the first fulfilment of the person's organisation that has this type among its defaults.
 * The person only serves to find it: for an organisation other than that of staff, the caller has
 * to pass a matching `staff` as well.
 */
function runFor({ EmployerID }: Person, type: number, staff: string | Call = 'staff') {
  const way = fulfillmentsOf(EmployerID).find((each) => type in each.defaults)!
  return ask(staff, 'CompanySettings\\Fulfillment\\ScheduleDisbursementRun', { customerFulfillmentPrefID: way.CustomerFulfillmentPrefID })
}

test('an administrator changes the recipients of their own payroll, and nothing else', async () => {
  const [pref] = await prefsOf('admin')
  const settings = pref!.CurrentOrFutureCustomerPref
  const recipients = async (who: string, DisbursementRecipientTo: string) => {
    // The changed schedule is sent along on purpose: the last check finds it still monthly, so
    // only the recipients were taken over.
    const customerPref = { ...settings, DisbursementRecipientTo, Schedule: 'daily' }
    return (await ask(who, 'CompanySettings\\Fulfillment\\SaveUserPref', { customerPref })).success
  }
  // Administrators do not get the delivery arguments, which staff do see at the end of this test.
  expect(JSON.stringify(await dataOf('admin'))).not.toMatch(/DeliveryMethodArgs|inbound/)
  // None of these may succeed. The third shows that one bad address spoils the whole list, and the
  // last five are calls that an administrator may not make even for their own organisation.
  expect([
    await recipients('member', 'a@b.test'),
    await recipients('payouts', 'a@b.test'),
    await recipients('admin', 'a@b.test, nobody'),
    (await save('admin', edited(pref!, { Schedule: 'daily' }))).success,
    (await saveShares(callOf('admin'), [pref!], [100])).success,
    (await ask('admin', 'CompanySettings\\Fulfillment\\ScheduleDisbursementRun', { customerFulfillmentPrefID: 1 })).success,
    (await ask('admin', 'CompanySettings\\Fulfillment\\FixEmployeePaymentPrefs', { onlyOrphaned: false, featureSetID: null })).success,
    (await ask('admin', 'CompanySettings\\Fulfillment\\MoveAllFulfillmentPrefsToUserGroup', { featureSetID: 1 })).success,
  ]).not.toContain(true)
  expect(await recipients('admin', 'a@b.test')).toBe(true)
  expect((await prefsOf(staffAt('admin')))[0]!.CurrentOrFutureCustomerPref).toMatchObject({
    DisbursementRecipientTo: 'a@b.test',
    Schedule: 'monthly',
    DeliveryMethodArgs: expect.stringContaining('inbound'),
  })
})

test.each(['admin', 'several', 'payouts'])('the fulfilments of %s@, saved unchanged, stay as they are', async (name) => {
  const before = await prefsOf(staffAt(name))
  // Comparing the message instead of the success flag makes a failing test show the reason for the
  // refusal.
  for (const pref of before) expect((await save(staffAt(name), edited(pref))).message).toBeUndefined()
  // What is read has to survive being saved, or opening and saving a page would change settings
  // that nobody touched.
  expect(await prefsOf(staffAt(name))).toEqual(before)
})

// Each row spoils a single setting of a fulfilment that is otherwise sent as it was read.
test.each<CustomerPref>([
  { DisbursementRecipientCC: 'nobody' },
  { ActivityCutoffDays: -1 },
  { MaxPayout: 10 },
  { Schedule: 'hourly' },
  { EndDate: '2001-01-01' },
  { DeliveryMethod: 'PlaceSFTPFile' },
])('a payroll with %o is refused', async (settings) => {
  expect((await save('staff', edited((await prefsOf('staff'))[0]!, settings))).success).toBe(false)
})

test('the first fulfilment of a group gets all, the next nothing; groups and the whole organisation do not mix', async () => {
  const [payroll, , mall] = await prefsOf('staff')
  const add = (pref: CustomerFulfillmentPref, FeatureSetID: number | null) =>
    save(staffAt('nopayouts'), { ...edited(pref), CustomerFulfillmentPrefID: undefined, FeatureSetID })
  expect(splitOf('nopayouts')).toEqual({})
  await add(mall!, null)
  expect([splitOf('nopayouts'), person('nopayouts').HasFulfillmentChoices]).toEqual([{ 1: 100 }, false])
  // A fulfilment for one group is refused as long as there is one for the whole organisation,
  // which has null as its FeatureSetID.
  expect((await add(payroll!, person('nopayouts').FeatureSetID)).success).toBe(false)
  await add(payroll!, null)
  // The second one starts at 0, so the defaults still add up to 100. Only now that there are two
  // ways do the members have a choice.
  expect((await prefsOf('nopayouts')).map((each) => each.DefaultEmployeePaymentPrefs[0]!.DistributionPercentage)).toEqual([100, 0])
  expect(person('nopayouts').HasFulfillmentChoices).toBe(true)
})

test('a new default split is for those who sign up afterwards; two payrolls of one format are one way', async () => {
  const prefs = await prefsOf('admin')
  // 50 and 40 make 90, and a default split has to add up to 100.
  expect((await saveShares(staffAt('admin'), prefs, [50, 40])).success).toBe(false)
  await saveShares(staffAt('admin'), prefs, [25, 0, 75])
  // Has to happen between the two saves: it fixes which default this person signs up with.
  person('new').IsRegistered = true
  await saveShares(staffAt('admin'), prefs, [0, 100])
  // The first two fulfilments are both of type 3, so 25 and 0 make 25 for it, and 75 goes to type
  // 1. The person who signed up under that default keeps it when it later becomes 0 and 100.
  expect(['new', 'admin', 'payouts'].map(splitOf)).toEqual([{ 3: 25, 1: 75 }, { 3: 100 }, { 3: 100 }])
})

test('"Fix" reaches the orphaned and "End All" everybody; balances stay, but for what no fulfilment pays', async () => {
  const fix = (onlyOrphaned: boolean) =>
    ask('staff', 'CompanySettings\\Fulfillment\\FixEmployeePaymentPrefs', { onlyOrphaned, featureSetID: null })
  // Balances of zero drop out, because flatMap turns the empty array into nothing. The names below
  // therefore stand for amounts that are really owed.
  const balances = () => ['several', 'bank'].flatMap((name) => balancesOf(person(name)).flatMap((each) => each.Balance || []))
  const [mall, wages, savings, card, ...others] = balances()
  expect((await dataOf('staff')).OrphanedEmployeePaymentPrefCounts).toEqual({ 0: 1 })
  await fix(true)
  expect((await dataOf('staff')).OrphanedEmployeePaymentPrefCounts).toEqual({ 0: 0 })
  // Only the orphaned split is replaced by the default so far; the other person's own choice, with
  // 60 for type 2, is still there.
  expect([splitOf('several'), splitOf('bank')[2]]).toEqual([{ 3: 100 }, 60])
  await fix(false)
  // No fulfilment pays the card, so its amount moves to the wages instead of getting lost. The
  // other balances stay where they were, although the split for the future is now the default.
  expect([splitOf('bank'), balances()]).toEqual([{ 3: 100 }, [mall, wages! + card!, savings, ...others]])
})

test('without escrow nobody can link a bank account, so "Fix" sends what waits for one to the payroll', async () => {
  const member = person('noescrow')
  const balances = () => balancesOf(member).map((each) => [each.DisbursementTypeID, each.Balance])
  // Taken beforehand, to show that the two balances end up as one on the payroll without a cent
  // gained or lost.
  const all = sum(balancesOf(member), (each) => each.Balance)
  expect(balances()).toHaveLength(2)
  await ask(staffAt('noescrow'), 'CompanySettings\\Fulfillment\\FixEmployeePaymentPrefs', { onlyOrphaned: true, featureSetID: null })
  expect([balances(), (await dataOf(staffAt('noescrow'))).OrphanedEmployeePaymentPrefCounts]).toEqual([[[payroll, all]], { 0: 0 }])
})

test('an ended fulfilment and a move to one group leave preferences orphaned, and the default whole', async () => {
  const [payroll] = await prefsOf(staffAt('admin'))
  // A fulfilment whose end date was yesterday no longer pays today, which orphans everybody who
  // had chosen it.
  await save(staffAt('admin'), edited(payroll!, { EndDate: day(-1) }))
  expect((await dataOf('admin')).OrphanedEmployeePaymentPrefCounts[0]).toBeGreaterThan(20)
  // The share of the ended payroll has to go elsewhere, so that the default is still 100 in all.
  expect(splitOf('new')).toEqual({ 2: 100 })
  // Afterwards only members of group 9 have fulfilments to choose from, which is why the two
  // people differ.
  await ask(staffAt('admin'), 'CompanySettings\\Fulfillment\\MoveAllFulfillmentPrefsToUserGroup', { featureSetID: 9 })
  expect(['member', 'health'].map((name) => person(name).HasFulfillmentChoices)).toEqual([false, true])
})

test('what was earned before a move to a group without rewards is paid through the payroll, once', async () => {
  // Nobody has looked at the rewards of David yet.
  const movers = [...['member', 'shopper'].map(person), membersOf(1).find((each) => each.FullName === 'David Osei')!]
  const moveTo = async (FeatureSetName: string) => {
    for (const each of movers) {
      // Sends the whole row as the table has it. Between the two moves only the name of the group
      // differs.
      const body = { ...rowOf(each), UniqueID: `E-${each.EmployeeID}`, Phone: '(503) 555-0147', FeatureSetName }
      expect(await ask(staffAt('admin'), 'CRUD\\Users', { action: 'edit', body })).toMatchObject({ success: true })
    }
  }
  // Open and paid amounts are read as functions, so that each use shows the state at that moment.
  const open = () => movers.map((each) => sum(balancesOf(each), (way) => way.Balance))
  const orphans = async () => (await dataOf('admin')).OrphanedEmployeePaymentPrefCounts[0]
  const paid = () => movers.map((each) => sum(accountOf(each).payments, (payment) => payment.Amount))
  const [earned, before] = [open(), paid()]
  await moveTo('Seasonal staff')
  // The move leaves the earned amounts alone but orphans 2 preferences. "Fix" then brings that
  // number to 0, again without a change to the amounts.
  expect([open(), await orphans()]).toEqual([earned, 2])
  await ask(staffAt('admin'), 'CompanySettings\\Fulfillment\\FixEmployeePaymentPrefs', { onlyOrphaned: true, featureSetID: null })
  expect([open(), await orphans()]).toEqual([earned, 0])
  await runFor(person('admin'), payroll, staffAt('admin'))
  // Each person has received what was paid before plus what was open. Rounding is needed because
  // sums of decimal fractions can miss the exact cent.
  expect(paid()).toEqual(before.map((each, index) => roundToCents(each + earned[index]!)))
  // Moving back to a group with rewards must not bring up again what has been paid.
  await moveTo('All employees')
  expect(open()).toEqual([0, 0, 0])
})

test.each<[string, CustomerPref]>([
  ['has ended', { EndDate: day(-1) }],
  ['is for another company', { EmployerCode: 'WEST' }],
])('the next payroll takes over from one that %s', async (_, settings) => {
  const [wages] = await prefsOf(staffAt('admin'))
  // The second payroll is added first, without an ID and with another type, so that there is a
  // successor when the next save takes the first one out.
  await save(staffAt('admin'), { ...edited(wages!, { DisbursementTypeID: healthSavings }), CustomerFulfillmentPrefID: undefined })
  await save(staffAt('admin'), edited(wages!, settings))
  await ask(staffAt('admin'), 'CompanySettings\\Fulfillment\\FixEmployeePaymentPrefs', { onlyOrphaned: true, featureSetID: null })
  // Both the default for newcomers and an existing split that "Fix" has repaired end up at the
  // successor.
  expect(['new', 'admin'].map(splitOf)).toEqual([{ [healthSavings]: 100 }, { [healthSavings]: 100 }])
})

test("a run pays its company's balances on that fulfilment, once", async () => {
  const [payroll] = await prefsOf(staffAt('admin'))
  // Limits the payroll to one company ID, so a run has to leave out the members of other companies
  // although they use the same fulfilment.
  await save(staffAt('admin'), edited(payroll!, { EmployerCode: 'HQ' }))
  const run = () =>
    ask(staffAt('admin'), 'CompanySettings\\Fulfillment\\ScheduleDisbursementRun', {
      customerFulfillmentPrefID: payroll!.CustomerFulfillmentPrefID,
    })
  const waiting = (name: string) => balancesOf(person(name)).map((each) => each.Balance)
  // Read before the run, which sets the balances that it pays to 0.
  const [[owed], west, member] = [waiting('admin'), waiting('partner'), waiting('member')]
  const recorded = disbursements.current.length
  // The second run finds nothing left to pay: it fails and records nothing, so there is only one
  // new disbursement.
  expect([(await run()).success, (await run()).success, disbursements.current.length]).toEqual([true, false, recorded + 1])
  expect(accountOf(person('admin')).payments.at(-1)).toMatchObject({ Amount: owed, DisbursementID: disbursements.current.at(-1)!.ID })
  expect([waiting('admin'), waiting('partner'), waiting('member')]).toEqual([[0], west, member])
  // If nothing had been owed there, the unchanged balance above would prove nothing.
  expect(west[0]).toBeGreaterThan(0)
})

test('a run leaves out who is deactivated, unless its settings say otherwise', async () => {
  const several = person('several')
  // Eligibility ended yesterday, so this person counts as deactivated on the day of the run.
  several.EligibilityEnd = day(-1)
  const wages = () => balancesOf(several).find((each) => each.DisbursementTypeID === payroll)!
  const owed = wages().Balance
  expect(owed).toBeGreaterThan(0)
  await runFor(several, payroll)
  // The amount stays owed, but no date is promised for it as long as the settings leave out people
  // who have left.
  expect(wages()).toMatchObject({ Balance: owed })
  expect(wages().NextDisbursementDate).toBeUndefined()
  for (const way of fulfillmentsOf(several.EmployerID)) way.PayTerminated = true
  await runFor(several, payroll)
  expect(wages().Balance).toBe(0)
})

test('who leaves before the next run is promised no payment; a spouse who stays is paid as before', async () => {
  const [employee, spouse] = ['several', 'staff'].map(person) as [Person, Person]
  spouse.DependentOfID = employee.EmployeeID
  const way = fulfillmentsOf(employee.EmployerID).find((each) => payroll in each.defaults)!
  // A weekly schedule with its reference five days ahead makes that day the next payment.
  Object.assign(way.settings, { Schedule: 'weekly', ReferenceDate: day(5) })
  const read = () =>
    [employee, spouse].map((each) => {
      const { NextDisbursementDate, PaidUntil } = balancesOf(each).find((pref) => pref.DisbursementTypeID === payroll)!
      return [NextDisbursementDate, PaidUntil]
    })
  // With the payment on day 5, a last day of 4 loses it unless people who have left are paid too,
  // and PaidUntil then says day 4. A last day of 5 still gets the payment, and the date until
  // which payments are made is shown as well.
  const cases: [lastDay: string, PayTerminated: boolean, next?: string, until?: string][] = [
    ['', false, day(5)],
    [day(4), true, day(5)],
    [day(4), false, undefined, day(4)],
    [day(5), false, day(5), day(5)],
  ]
  for (const [EligibilityEnd, PayTerminated, ...expected] of cases) {
    employee.EligibilityEnd = EligibilityEnd
    way.PayTerminated = PayTerminated
    // Naming the two entries fills up the shorter cases with undefined. The spouse expects the
    // same result in every case, whatever happens to the employee.
    expect(read()).toEqual([
      [expected[0], expected[1]],
      [day(5), undefined],
    ])
  }
  // PayTerminated is still false from the last case, so the run has to keep the employee's amount
  // open while it pays the spouse's.
  employee.EligibilityEnd = day(-1)
  const balances = () => [employee, spouse].map((each) => balancesOf(each).find((pref) => pref.DisbursementTypeID === payroll)!.Balance)
  const [owed] = balances()
  await runFor(employee, payroll)
  expect(balances()).toEqual([owed, 0])
})

test('a payroll file has one line for an employee with spouse and children, unless they have an employee ID of their own', async () => {
  const [employee, spouse, hired] = ['admin', 'ben.carver', 'ada.winter'].map(person) as [Person, Person, Person]
  employee.UniqueID = 'BW-1'
  hired.UniqueID = 'BW-2'
  // Both are dependants of the employee; what sets them apart is that one of them has a UniqueID.
  for (const each of [spouse, hired]) each.DependentOfID = employee.EmployeeID
  // Read before the run, since the file is compared with amounts that the run then clears.
  const [own, theirs, hers] = [employee, spouse, hired].map((each) => balancesOf(each)[0]!.Balance) as [number, number, number]
  await runFor(employee, payroll, staffAt('admin'))
  const lines = disbursements.current.at(-1)!.file!.data.split('\r\n')
  // The spouse's amount is added to the employee's line, and the pattern would also catch a
  // separate line for the spouse. Sorting makes the order within the file irrelevant.
  expect(lines.filter((each) => /BW-[12],|Ben Carver/.test(each)).sort()).toEqual([
    `Brightwater Foods,BW-1,Andre Okafor,WELL,${(own + theirs).toFixed(2)}`,
    `Brightwater Foods,BW-2,Ada Winter,WELL,${hers.toFixed(2)}`,
  ])
})

test('two runs of one day differ in name and file, also for two company IDs; a file is outdated once a payment of it is deleted', async () => {
  const staff = staffAt('admin')
  const [wages] = await prefsOf(staff)
  const latest = () => disbursements.current.at(-1)!
  // The date is cut from the name and replaced in the file name, so that the expectations hold on
  // any day.
  const names = () => [latest().Name.replace(/, .*\d{4}/, ''), latest().file!.filename.replace(day(0), 'today')]
  await runFor(person('admin'), payroll, staff)
  const first = latest()
  expect([names(), first.IsFileOutdated]).toEqual([['Payroll', 'payroll-today.csv'], false])
  const remove = (name: string) =>
    ask(callOf('staff', name), 'MyBenefits\\PaymentDelete', {
      employeePaymentID: accountOf(person(name)).payments.at(-1)!.EmployeePaymentID,
    })
  // Deleting the payments makes the amounts owed again, which the second run needs to have
  // something to pay.
  for (const name of ['admin', 'ben.carver', 'ada.winter']) await remove(name)
  expect(first.IsFileOutdated).toBe(true)
  await runFor(person('admin'), payroll, staff)
  expect(names()).toEqual(['Payroll (2)', 'payroll-today-2.csv'])
  await ask(staff, 'Reports\\RegenerateDisbursement', { disbursementID: first.ID })
  // The file keeps its own name, not that of the second run, and its content now lacks the deleted
  // payments.
  expect(first).toMatchObject({ IsFileOutdated: false, file: { filename: `payroll-${day(0)}.csv` } })
  expect(first.file!.data).not.toContain('Ben Carver')

  // Each of the two company IDs below needs somebody with an open amount, or its run would fail.
  for (const name of ['admin', 'partner']) await remove(name)
  for (const EmployerCode of ['HQ', 'WEST']) {
    await save(staff, edited(wages!, { EmployerCode }))
    await runFor(person('admin'), payroll, staff)
    // The company ID already keeps the names apart, so neither of them gets a number although it
    // is the same day.
    expect(names()).toEqual([`Payroll for Company ID ${EmployerCode}`, `payroll-${EmployerCode}-today.csv`])
  }

  // Donations have no file whose name the deposits' could take.
  for (const type of [EFT, foodBank]) await runFor(person('staff'), type)
  expect(latest().Name).toMatch(/^Charitable Donation, .* \d{4}$/)
})

test('an activity whose share is no cent is not marked as paid', async () => {
  const several = person('several')
  accountOf(several).split = { [payroll]: 10, [EFT]: 90 }
  // Ten rewards of one cent each. The payroll's 10 percent of one is a tenth of a cent, so it
  // takes all ten to make up a single cent.
  const drops = Array.from({ length: 10 }, () =>
    addRecord(several, activityTypeByID(2)!, `${day(0)} 08:00:00`, [{ BaseUnitID: units.mile, Value: 1, Title: null }], {
      BenefitAmount: 0.01,
    }),
  )
  // Read before the run, because the shares noted on the activities have to add up to exactly this
  // amount.
  const { Balance } = balancesOf(several).find((each) => each.DisbursementTypeID === payroll)!
  await runFor(several, payroll)
  const shares = recordsOf(several).flatMap((each) => each.EmployeeActivityPayments ?? [])
  // An activity whose share rounds to nothing must not get an entry of 0, which would make it look
  // paid.
  expect(shares.filter((each) => !each.Amount)).toEqual([])
  expect(sum(shares, (each) => each.Amount)).toBe(Balance)
  // Most of the ten have to stay unpaid; the margin allows for where the rounding places the
  // cents.
  expect(drops.filter((each) => !each.Unpaid).length).toBeLessThan(3)
})

test('a direct deposit waits for an open bank account', async () => {
  const [bank, setup, points] = ['bank', 'setup', 'points'].map(person)
  const deposits = () => [bank, setup, points].map((each) => balancesOf(each!)[0]!.Balance)
  const before = deposits()
  // Three people have amounts for direct deposit, but only the first can be paid, which the
  // message confirms with its count.
  expect(await runFor(bank!, EFT)).toMatchObject({ success: true, message: expect.stringContaining('1 user') })
  expect(deposits()).toEqual([0, ...before.slice(1)])
  // The other two still wait, so this run has nobody to pay and fails.
  expect((await runFor(bank!, EFT)).success).toBe(false)
})

test("the plan's factor turns points into dollars, for good once they are paid", async () => {
  const points = person('points')
  const plan = planOf(points)!
  // With an account in place, the conversion factor alone decides whether the deposit can go out.
  accountOf(points).bank = { name: 'Checking' }
  // At a factor of 0 the points are worth no dollars, so the run has to leave them open instead of
  // using them up for nothing.
  plan.DollarConversionFactor = 0
  await runFor(points, EFT)
  expect(balancesOf(points)[0]!.Balance).toBeGreaterThan(0)
  plan.DollarConversionFactor = 0.01
  const price = async () =>
    (await ask('points', 'MerchMall\\GetMerchItemDetails', { merchItemID: '1', getBaseData: false })).payload!.Item.convertedPrice
  // At a factor of 0.01 a hundred points make one dollar, hence the division. It is worked out
  // before the run empties the balance.
  const dollars = roundToCents(balancesOf(points)[0]!.Balance / 100)
  await runFor(points, EFT)
  const { file } = disbursements.current.at(-1)!
  // Looks the payment up afresh each time, so that the second use shows whether the new factor has
  // changed it.
  const paid = () =>
    entriesOf(points.EmployerID).find((each) => each.isPayment && each.Date > day(0) && each.text.includes('Paula'))!.Amount
  expect([file!.data, await price(), paid()]).toEqual([expect.stringContaining(`Paula Iversen,${dollars.toFixed(2)}\r\n`), 110, -dollars])
  plan.DollarConversionFactor = 1
  // A point is now worth a hundred times as much, so the price falls from 110 to 1.1 points, while
  // the recorded payment keeps its dollars.
  expect([await price(), paid()]).toEqual([1.1, -dollars])
})

test('what a run has paid stays paid, until its payment is deleted', async () => {
  const kestrova = person('staff')
  const rewarded = (name: string) => recordsOf(person(name)).filter((each) => each.BenefitAmount)
  const balances = () => ['staff', 'several'].map((name) => balancesOf(person(name)).map((each) => each.Balance))
  // keepRewards comes before the rules change. The rules are then replaced by a deep copy, so that
  // the new values do not reach the objects that the plan held before.
  const recalculate = (factor: number) => {
    const plan = planOf(kestrova)!
    keepRewards(plan)
    plan.IPATs = structuredClone(plan.IPATs)
    for (const rule of plan.IPATs.flatMap((each) => earningRuleOf(each) ?? [])) rule.Value = Number(rule.Value) * factor
    return ask('staff', 'CompanySettings\\Products\\RecalculateOrganization', {})
  }
  await runFor(kestrova, payroll)
  const { Amount, EmployeePaymentID } = accountOf(kestrova).payments.at(-1)!
  // The shares noted on the activities have to add up to all their rewards, whereas the payment
  // itself is 17.5.
  const all = sum(rewarded('staff'), (each) => each.BenefitAmount)
  expect([
    Amount,
    sum(
      rewarded('staff').flatMap((each) => each.EmployeeActivityPayments!),
      (each) => each.Amount,
    ),
  ]).toEqual([17.5, all])
  // Where only half goes this way, each activity has had its half.
  const halves = rewarded('several').map((each) => each.EmployeeActivityPayments!.map((share) => share.Amount / each.BenefitAmount))
  // Rounding to one decimal evens out the cents. A single value in the set means that each
  // activity was paid in the same proportion.
  expect(new Set(halves.flat().map((each) => each.toFixed(1)))).toEqual(new Set(['0.4']))

  const after = balances()
  // The factors build on each other: the values are first doubled and then become 2 × 0.125, a
  // quarter of the original. Neither a raise nor a cut may change what has been settled.
  for (const factor of [2, 0.125]) {
    await recalculate(factor)
    expect(balances()).toEqual(after)
    // Lower values make past activities worth less than was paid for them, but no member of the
    // organisation may end up owing money.
    expect(
      membersOf(kestrova.EmployerID)
        .flatMap(balancesOf)
        .filter((each) => each.Balance < 0),
    ).toEqual([])
  }
  const { EmployeeActivityID: empActivityID } = rewarded('staff').at(-1)!
  const isDeletable = async () => (await ask('staff', 'Timeline\\GetEmpActivityHistoryDetails', { empActivityID })).payload!.Deletable
  // A paid activity cannot be deleted, neither according to its details nor by trying.
  expect([await isDeletable(), (await ask('staff', 'Timeline\\DeleteEmpActivity', { empActivityID })).success]).toEqual([false, false])
  await ask('staff', 'MyBenefits\\PaymentDelete', { employeePaymentID: EmployeePaymentID })
  // Deleting the payment frees the activity again and puts the 17.5 back into the balance.
  expect([await isDeletable(), balancesOf(kestrova)[0]!.Balance]).toEqual([true, 17.5])
})

test('steps that a phone sends again after the run are not paid twice', async () => {
  const staff = person('staff')
  const walk = (steps: number) => takeReadings(staff, 'Health app', [{ kind: 'Steps', start: Date.now(), steps }])
  walk(4000)
  await runFor(staff, payroll)
  const { BenefitAmount, Unpaid } = recordsOf(staff).at(-1)!
  expect([BenefitAmount, Unpaid]).toEqual([1, false])
  // The rule changes as well, so the test covers a new value together with more steps. The record
  // goes from 4000 to 9000 steps, but its reward stays at 1 and counts as paid.
  earningRuleOf(planOf(staff)!.IPATs.find((each) => each.ActivityTypeID === 5)!)!.Value = 0.25
  walk(9000)
  expect(recordsOf(staff).at(-1)).toMatchObject({ TotalSteps: 9000, BenefitAmount, Unpaid })
  expect(balancesOf(staff)[0]!.Balance).toBe(0)
})

// Monthly dates since the 31st fall on the last day of a shorter month, yet return to the 31st in
// March. A start that is itself a due date counts. The reference may also lie ahead: quarters
// counted back from December 1 lead to March 1.
test.each([
  ['2027-02-01', 'monthly', '2026-01-31', '2027-02-28'],
  ['2027-03-01', 'monthly', '2026-01-31', '2027-03-31'],
  ['2026-01-15', 'biweekly', '2026-01-01', '2026-01-15'],
  ['2026-01-02', 'quarterly', '2026-12-01', '2026-03-01'],
  ['2026-01-02', 'none', '2026-01-01', undefined],
])('from %s, %s since %s is due on %s', (from, schedule, reference, due) => expect(dueFrom(from, schedule, reference)).toBe(due))

test('a listed date stands once for each fulfilment, and is what its members see next', async () => {
  const [east, west] = await prefsOf('payouts')
  const list = async (who: Call, { CustomerFulfillmentPrefID }: CustomerFulfillmentPref) => {
    const body = { CustomerFulfillmentPrefID, DisbursementDate: day(3), SettlementDate: day(5) }
    return (await ask(who, 'CompanySettings\\Fulfillment\\ScheduledDisbursements', { action: 'create', body } as never)).success
  }
  const staff = staffAt('payouts')
  // The first caller is not staff and is refused. Staff may list the date once for each
  // fulfilment, so the second try for the first one fails, while the other one takes the same
  // date.
  expect([await list(callOf('payouts'), east!), await list(staff, east!), await list(staff, east!), await list(staff, west!)]).toEqual([
    false,
    true,
    false,
    true,
  ])
  expect(balancesOf(person('payouts')).at(-1)).toMatchObject({ NextDisbursementDate: day(3), NextSettlementDate: day(5) })
})

test('a test file fills in plain placeholders only, under a harmless name', async () => {
  const [pref] = await prefsOf('staff')
  // The name contains a path and quotes, and the text an expression and the name of a property
  // that every plain object inherits. Neither of the latter two may be evaluated.
  const templates = {
    NameTwigTemplateOverride: '../"{{ Date }}".txt',
    FileTwigTemplateOverride: '{{ LastName }} {{ 1 + 1 }} {{ constructor }}',
  }
  await save('staff', edited(pref!, templates))
  const customerPayrollPrefID = pref!.CurrentOrFutureCustomerPref.CustomerPayrollPrefID!
  const { body } = await ask('staff', 'CompanySettings\\Fulfillment\\GenerateTestFile', { customerPayrollPrefID })
  // The date is filled in, and the slash with the quote after it becomes one underscore, as does
  // the closing quote. In the text only LastName is replaced; the other two placeholders stay as
  // they were written.
  expect(body).toMatchObject({ filename: `test-.._${day(0)}_.txt`, data: expect.stringContaining('Sample {{ 1 + 1 }} {{ constructor }}') })
})

// The member is refused without sending any change, so the role alone decides. For the
// administrator, an empty recipient, a copy address that is none and the frequency "manual" are
// refused, while the reference date may be missing.
test.each<[string, object, boolean]>([
  ['member', {}, false],
  ['admin', { TaxReportRecipientTo: '' }, false],
  ['admin', { TaxReportRecipientCC: 'nobody' }, false],
  ['admin', { Frequency: 'manual' }, false],
  ['admin', { ReferenceDate: null }, true],
])('%s saves tax report settings with %o: %s', async (who, taxReportSettings, isTaken) =>
  expect((await ask(who, 'CompanySettings\\TaxReporting\\SaveSettings', { taxReportSettings })).success).toBe(isTaken),
)
