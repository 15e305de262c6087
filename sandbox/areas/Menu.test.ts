/*
 * Checks what the Menu reply and the calls behind its entries give to members, administrators,
 * partners and staff. The tests send requests through `ask`, then change the sandbox's shared
 * records directly and ask again, so a reply has to follow the data as it stands at that moment.
 * Because those records are shared by all tests, they are reset before each one. Where two names
 * are given to `menuOf`, the first is signed in and the second is the person acted for.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { EndpointName } from '#contract/endpoints'
import type { Product } from '../accounts/products'
import { challenges } from '../data/challenges'
import { complete, tasksOf } from '../data/implementation'
import { organizationOf } from '../data/organizations'
import { personByEmail } from '../data/people'
import { addStatus } from '../data/statuses'
import { ask, callOf } from '../server/ask'
import { openSession, signIn } from '../server/sessions'
import { resetAll } from '../server/state'
import { day } from '../tools/dates'

/**
 * The key is anything but 'workstation', so the reply holds the ordinary menu. A refused call has
 * no payload to read, and the test then fails at the first property it touches.
 */
const menuOf = async (who: string, actingAs?: string) => (await ask(callOf(who, actingAs), 'Menu', { key: 'kestrova' })).payload!
const statesOf = async (who: string) => (await menuOf(who)).menu.flatMap((group) => group.items.map((each) => each.StateName))
const brightwater = () => organizationOf(1)!
/**
 * Changes the first group only. Other groups of the organisation keep the product, which the tests
 * below rely on.
 */
const switchOff = (product: Product) => (brightwater().FeatureSets[0]![product] = false)

beforeEach(resetAll)
// One test moves the clock; without this the later ones would run a day ahead.
afterEach(() => vi.useRealTimers())

// Each row names a product, a menu entry that depends on it, and a call of the same area with just
// enough parameters to succeed. AllowDiscounts has two rows because it governs two entries.
test.each<[Product, string, EndpointName, object]>([
  ['AllowChallenges', 'app.challenges', 'Challenges\\ChallengeList', {}],
  ['AllowGoals', 'app.goals', 'Goals\\GoalList', {}],
  ['AllowEvents', 'app.events', 'Events\\EventList', {}],
  ['AllowLearn', 'app.learn', 'Learn\\GetLearnTopics', { searchTerm: '' }],
  ['AllowDiscounts', 'app.discounts', 'Discounts\\GetDiscountCategories', {}],
  ['AllowDiscounts', 'app.corporate_rates', 'CorporateRates\\GetFacilitiesWithCoords', { lat: 45.5, lng: -122.6, rad: 5 }],
  ['AllowDevices', 'app.devices', 'Devices\\TandrelServiceList', {}],
  ['AllowSurveys', 'app.surveys', 'Surveys\\SurveyList', { type: 'survey' }],
  ['AllowBenefit', 'app.rewardsmall', 'MerchMall\\RenderItems', {}],
])('without %s the group loses %s and its calls; other groups and staff keep them', async (product, state, endpoint, params) => {
  // Pairs "the menu shows it" with "the call works", so that hiding an entry while its call still
  // answers, or the reverse, fails the test.
  const has = async (who: string) => [(await statesOf(who)).includes(state as never), (await ask(who, endpoint, params as never)).success]
  // Asked before the switch as well; otherwise a false afterwards could come from a wrong state
  // name or bad parameters.
  expect(await has('member')).toEqual([true, true])
  switchOff(product)
  expect(await has('member')).toEqual([false, false])
  expect(await has('health')).toEqual([true, true])
  // The member's own call has just failed, so this success comes from who is signed in and not
  // from the person acted for.
  expect((await ask(callOf('staff', 'member'), endpoint, params as never)).success).toBe(true)
})

test('the mall is offered where rewards can go there, and to staff', async () => {
  const mall = 'app.rewardsmall'
  const payrollAlone = 'sso@harbortransit.test'
  const offers = ({ menu }: Awaited<ReturnType<typeof menuOf>>) => menu.some((group) => group.items.some((each) => each.StateName === mall))
  // The same person lacks the mall when signed in alone and has it when staff act for them, so the
  // entry can't depend on the person acted for alone.
  expect([await menuOf('member'), await menuOf(payrollAlone), await menuOf('staff', payrollAlone)].map(offers)).toEqual([true, false, true])
})

test('without challenges, goals and events a member opens only requirements, and the dashboard names nothing else', async () => {
  const opens = async (name: string) => {
    const challengeIDLong = challenges.current.find((each) => each.Name === name)!.ChallengeIDLong
    return (await ask('member', 'Challenges\\ChallengeSingle', { challengeIDLong })).success
  }
  // One name for each kind: the first closes with AllowChallenges, the second once goals and
  // events are both off, and the third is a requirement that no switch here closes.
  const opened = () => Promise.all(['Gym Rally', 'Walk 20 Miles', 'Annual Physical'].map(opens))
  expect(await opened()).toEqual([true, true, true])
  switchOff('AllowChallenges')
  expect(await opened()).toEqual([false, true, true])
  switchOff('AllowGoals')
  switchOff('AllowEvents')
  expect(await opened()).toEqual([false, false, true])
  const { Challenges, Goals, Events, Deadlines } = (await ask('member', 'Dashboard\\GetCalendar', {})).payload!
  // The lists must be there and empty, not left out.
  expect([Challenges, Goals, Events]).toEqual([[], [], []])
  expect(Deadlines[0]).toMatchObject({ title: 'Annual Physical', start: day(44) })
})

test('a new administrator starts at the list of what is left to set up, and is asked for a recommendation from the next day on', async () => {
  const addOrg = { name: 'Alder & Finch', firstName: 'Ida', lastName: 'Finch', email: 'ida@alder.test' }
  await ask('partner', 'PartnerSettings\\Organizations\\CreateOrganization', { addOrg })
  signIn(openSession(), personByEmail(addOrg.email)!)
  // The starting page is the entry with the lowest DefaultStatePriority. Entries without one are
  // filtered out first, since subtracting undefined gives NaN and the sort would have no order.
  const start = async () => {
    const { menu, ShowNPS } = await menuOf(addOrg.email)
    const [first] = menu
      .flatMap((group) => group.items)
      .filter((each) => each.DefaultStatePriority !== undefined)
      .sort((one, other) => one.DefaultStatePriority! - other.DefaultStatePriority!)
    return [first!.StateName, ShowNPS]
  }
  expect(await start()).toEqual(['app.implementation', false])
  // With no fake timers switched on, this replaces the date alone; real timers go on working, so
  // awaited calls still finish.
  vi.setSystemTime(Date.now() + 24 * 3600_000)
  expect(await start()).toEqual(['app.implementation', true])
  // With each task complete the set-up list no longer comes first, and the entry with the next
  // priority takes over. The question for a recommendation is not affected.
  for (const task of tasksOf(personByEmail(addOrg.email)!.EmployerID)) complete(task, '')
  expect(await start()).toEqual(['app.manage_users', true])
})

test('a member follows a renamed organisation, a move to another group and the end of eligibility', async () => {
  brightwater().Organization = 'Clearwater'
  // One change for each expected field: the group decides AllowBenefit, and an end of eligibility
  // that lies one day back makes EligibleAndActive false.
  Object.assign(personByEmail('member@example.com')!, { FeatureSetID: 2, LastName: 'Holm', EligibilityEnd: day(-1) })
  const changed = { EmployerName: 'Clearwater', FullName: 'Maya Holm', AllowBenefit: false, EligibleAndActive: false }
  expect((await menuOf('member')).Individual).toMatchObject(changed)
  // Staff acting for the member get the same fresh data, with the mark that somebody else is
  // signed in.
  expect((await menuOf('staff', 'member')).Individual).toMatchObject({ ...changed, SpoofedByAdmin: true })
})

test.each<[string, string[]]>([
  ['member', []],
  ['admin', ['Seasonal staff', 'JOIN-US', 'BillEventsOnDemand']],
  ['staff', ['Seasonal staff', 'JOIN-US', 'BillEventsOnDemand', 'Ask Andre']],
])("of an organisation's own affairs %s reads %o", async (who, expected) => {
  // Plants recognisable words in fields that only some readers may get. 'Ask Andre', the note on
  // failed logins, is for staff alone; an administrator must not receive it.
  Object.assign(brightwater(), { BillEventsOnDemand: true, FailedLoginNote: 'Ask Andre' })
  Object.assign(brightwater().FeatureSets[0]!, { ShortCode: 'JOIN-US' })
  // Searches the whole reply as text, so a planted word is found wherever it turns up, and even a
  // property name such as BillEventsOnDemand counts.
  const reply = JSON.stringify(await menuOf(who, 'member'))
  expect(['Seasonal staff', 'JOIN-US', 'BillEventsOnDemand', 'Ask Andre'].filter((each) => reply.includes(each))).toEqual(expected)
})

test('rewards and biometrics hold while an active group has them', async () => {
  // Leaves rewards to archived groups only. HasRewards must then be false, while HasBiometrics,
  // which is not touched, stays true.
  for (const group of brightwater().FeatureSets) group.AllowBenefit = !!group.IsArchived
  expect((await menuOf('admin')).Organization).toMatchObject({ HasRewards: false, HasBiometrics: true })
})

test('the status is the last that has begun, and the next to come is pending', async () => {
  // Added out of order on purpose: the choice must go by StatusStart. Of day 90, day 1 and day 0,
  // today's has begun and is current; day 1 is the nearest to come, so it is pending and day 90 is
  // not mentioned.
  addStatus(1, { Status: 'Inactive', StatusStart: day(90) })
  addStatus(1, { Status: 'Active', StatusStart: day(1), ClearHistory: true })
  addStatus(1, { Status: 'Inactive', StatusStart: day(0) })
  expect(await menuOf('member')).toMatchObject({
    Individual: { EmployerStatus: 'Inactive' },
    Organization: { CurrentStatus: { StatusStart: day(0) }, PendingStatus: { Status: 'Active', StatusStart: day(1), ClearHistory: true } },
  })
})
