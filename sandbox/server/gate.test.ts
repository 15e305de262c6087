/*
 * Asks endpoints as different people and checks who is refused, with which message, and what is
 * left out of a reply that is given. `callOf` takes who is signed in and then whom they act for; a
 * bare name acts for nobody else. Several tests write straight to the stored records, such as a
 * person's last day, a payout way or an organisation's status, and ask again, so they depend on
 * the reset before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import type { EndpointName, ParamsOf } from '#contract/endpoints'
import { noAddress } from '#contract/MerchMall'
import { chatOf } from '../challenges/view'
import { recordsOf } from '../data/activityRecords'
import { challenges } from '../data/challenges'
import { constants } from '../data/constants'
import { fulfillmentsOf } from '../data/payoutWays'
import { personByEmail } from '../data/people'
import { addStatus, statusEntries } from '../data/statuses'
import { accountOf } from '../payouts/accounts'
import { day } from '../tools/dates'
import { ask, callOf } from './ask'
import { resetAll } from './state'

/**
 * A union of pairs, so that a name can stand only beside the parameters of its own endpoint.
 */
type Asked = { [Name in EndpointName]: [Name, ParamsOf<Name>] }[EndpointName]

/**
 * Once the pair is taken apart, the compiler no longer knows that name and parameters belong
 * together, hence the cast.
 */
const messageOf = async (call: Parameters<typeof ask>[0], [endpoint, params]: Asked) => (await ask(call, endpoint, params as never)).message
/**
 * This is the stored record and no copy: tests write to it, and later calls see the change.
 */
const person = (who: string) => personByEmail(`${who}@example.com`)!

beforeEach(resetAll)

const isPrivate = 'This is private to the person you act for.'
const bank = { type: 'checking', routing: '123456780', acct: '4477' } as const

test.each<Asked>([
  ['MyHealth\\GetHealthTags', {}],
  ['Biometrics\\GetEmployeeBiometrics', {}],
  ['Surveys\\GetSurveyResults', { surveySubmissionID: '' }],
  ['AddActivity\\AddDocActivityComplete', { employeeDocEnvelopeID: 1 }],
  ['RewardSettings\\GetPaymentInfo', {}],
  ['RewardSettings\\SavePaymentInfo', bank],
  ['MerchMall\\PlaceMerchOrder', { merchItemID: 0, addressID: noAddress, quantity: 1 }],
] as Asked[])('%s is for the person and our staff, not for a partner who acts for them', async (...asked) => {
  // The gate refuses the partner before the parameters are looked at. For the other two the
  // endpoint's own answer may still refuse, so only the private message is ruled out.
  expect(await messageOf(callOf('partner', 'admin'), asked)).toBe(isPrivate)
  for (const call of [callOf('admin'), callOf('staff', 'admin')]) expect(await messageOf(call, asked)).not.toBe(isPrivate)
})

test("a partner sees no My Health beside an organisation's other screens, nor what follows from it", async () => {
  const states = async (call: Parameters<typeof ask>[0]) =>
    (await ask(call, 'Menu', { key: 'kestrova' })).payload!.menu.flatMap((group) => group.items.map((each) => each.StateName))
  const [own, asAdmin] = [await states('admin'), await states(callOf('partner', 'admin'))]
  const choicesFor = async (call: Parameters<typeof ask>[0]) =>
    (await ask(call, 'Menu', { key: 'kestrova' })).payload!.Individual.HasFulfillmentChoices
  // `individual` turns these choices off in the copy a partner acts with, and leaves them as they
  // are for staff.
  expect([await choicesFor('admin'), await choicesFor(callOf('staff', 'admin')), await choicesFor(callOf('partner', 'admin'))]).toEqual([
    true,
    true,
    false,
  ])
  expect(own.filter((each) => !asAdmin.includes(each))).toEqual(['app.myhealth'])
  expect((await ask(callOf('partner', 'member'), 'Dashboard\\GetEmpRecommendations', { includeDismissedInLastDays: 1 })).payload).toEqual(
    [],
  )
})

test('a partner is offered no documents nor biometrics, which are not theirs to hand in for a member', async () => {
  const offeredTo = async (call: Parameters<typeof ask>[0]) => {
    const { ipats = [] } = (await ask(call, 'AddActivity\\AvailableActivityTypes', {})).payload!
    const { FeatureSet } = (await ask(call, 'Menu', { key: 'kestrova' })).payload!.Individual
    const names = ipats.map((each) => each.Type)
    // Walking is the control: it shows that the partner's list is shortened and not simply empty.
    return [
      names.includes('Annual Physical'),
      ipats.some((each) => each.AllowDocUploadActivity),
      FeatureSet!.AllowBiometrics,
      names.includes('Walking'),
    ]
  }
  for (const call of ['member', callOf('staff', 'member')]) expect(await offeredTo(call)).toEqual([true, true, true, true])
  expect(await offeredTo(callOf('partner', 'member'))).toEqual([false, false, false, true])
})

test('who has left orders what waits in the mall, where its fulfilment pays deactivated users, and writes nothing else', async () => {
  const order = async (call: Parameters<typeof ask>[0]) =>
    (await ask(call, 'MerchMall\\PlaceMerchOrder', { merchItemID: 1, addressID: noAddress, quantity: 1 })).success
  const isOffered = async (call: Parameters<typeof ask>[0]) => {
    const { menu } = (await ask(call, 'Menu', { key: 'kestrova' })).payload!
    const isInMenu = menu.some(({ items }) => items.some((each) => each.StateName === 'app.rewardsmall'))
    return [isInMenu, (await ask(call, 'MerchMall\\RenderItems', {})).payload!.allowed]
  }
  // With yesterday as the last day the account is closed. Order and offer are checked together, so
  // that the menu never leads to a mall that refuses.
  person('shopper').EligibilityEnd = day(-1)
  expect([await order('shopper'), await isOffered('shopper')]).toEqual([false, [false, false]])
  expect([await order(callOf('staff', 'shopper')), await isOffered(callOf('staff', 'shopper'))]).toEqual([true, [true, true]])
  // From here the mall is open to those who left organisation 1, and the gate lets its writes
  // through. The bank account below stays refused, since that depends on `IsDepositClosed`.
  fulfillmentsOf(1).find((each) => each.FulfillmentTypeID === constants.FulfillmentType.RewardMall)!.PayTerminated = true
  expect([await order('shopper'), await isOffered('shopper')]).toEqual([true, [true, true]])
  expect(await messageOf('shopper', ['RewardSettings\\SavePaymentInfo', bank])).toContain('not currently active')
})

test('who has left links a bank account where direct deposit pays deactivated users, and changes no split', async () => {
  person('member').EligibilityEnd = day(-1)
  fulfillmentsOf(1).find((each) => each.FulfillmentTypeID === constants.FulfillmentType.ACH)!.PayTerminated = true
  expect((await ask('member', 'RewardSettings\\SavePaymentInfo', bank)).success).toBe(true)
  expect(accountOf(person('member')).bank).toBeDefined()
  // The gate lets leavers through to endpoints whose name ends in "PaymentInfo". This one does
  // not, so it is refused although direct deposit still pays them.
  expect((await ask('member', 'RewardSettings\\SaveRewardSettings', { empPayPrefsArray: [] })).success).toBe(false)
})

test("a partner reads of no trouble with a member's bank account", async () => {
  const issuesFor = async (call: Parameters<typeof ask>[0]) =>
    (await ask(call, 'MyBenefits\\BenefitsPaymentPrefs', {})).payload!.EmployeePaymentPrefs!.some((each) => each.PaymentIssue)
  // The stored account needs an issue that the member can see, or its absence for the partner
  // would prove nothing.
  accountOf(person('member')).bank = { name: 'Checking', issue: 'The account is closed' }
  expect([await issuesFor('member'), await issuesFor(callOf('partner', 'member'))]).toEqual([true, false])
})

test('a partner opens no submission that waits for the approver, and reads no answers on the timeline', async () => {
  const asApprover = callOf('partner', 'admin')
  // Something must be waiting for the administrator, or the partner's empty list would say
  // nothing.
  expect((await ask('admin', 'Approvals\\GetPendingApprovals', {})).payload).not.toEqual([])
  expect((await ask(asApprover, 'Approvals\\GetPendingApprovals', {})).payload).toEqual([])

  const pledge = recordsOf(person('member')).find((each) => each.AttestationItemSubmissions)!
  const detailsFor = async (call: Parameters<typeof ask>[0]) =>
    (await ask(call, 'Timeline\\GetEmpActivityHistoryDetails', { empActivityID: pledge.EmployeeActivityID })).payload
  expect(await detailsFor('member')).toHaveProperty('AttestationItemSubmissions')
  expect(await detailsFor(callOf('partner', 'member'))).not.toHaveProperty('AttestationItemSubmissions')
})

test('whoever may no longer act for the one they chose is refused, but for the menu, which is their own', async () => {
  // A partner's administrator may not act for staff, so the cookie names somebody in vain.
  const call = callOf('partner', 'staff')
  expect(await ask(call, 'Timeline\\GetEmpActivityHistoryAll', {})).toMatchObject({ success: false, ActsNoMore: true })
  // `individual` falls back to the person signed in, so the menu shows the partner and not the
  // staff member.
  expect((await ask(call, 'Menu', { key: 'kestrova' })).payload!.Individual.EmployeeID).toBe(person('partner').EmployeeID)
  expect((await ask(callOf('partner', 'partner'), 'Timeline\\GetEmpActivityHistoryAll', {})).success).toBe(true)
})

test('a closed account has no rights, reads what is its own and writes only its communication preferences', async () => {
  person('admin').EligibilityEnd = day(-1)
  expect((await ask('admin', 'Menu', { key: 'kestrova' })).payload!.RealIndividual.EmployeePermissionList).toEqual([])
  expect((await ask('admin', 'ManageUsers\\ExportAllUsers', {})).success).toBe(false)
  expect((await ask('admin', 'Timeline\\GetEmpActivityHistoryAll', {})).success).toBe(true)
  const closed = 'Your account is not currently active.'
  expect(await messageOf('admin', ['RewardSettings\\SavePaymentInfo', bank])).toBe(closed)
  // The empty parameters never reach the chat's answer, since the gate refuses first.
  expect(await messageOf('admin', ['Chat\\SaveChatMessage', {} as never])).toBe(closed)
  expect((await ask('admin', 'Dashboard\\GetEmpHighPriorityTasks', { includeDismissedInLastDays: 0 })).payload).toEqual([])
  expect((await ask('admin', 'AddActivity\\AvailableActivityTypes', {})).payload!.ipats).toEqual([])
  const { payload } = await ask('admin', 'Communication\\GetCommPrefs', {})
  // The preferences go back just as they were read. Only the gate's message is ruled out; whether
  // they are saved is not checked here.
  expect((await ask('admin', 'Communication\\SetCommPrefs', payload as never)).message).not.toBe(closed)
  // Staff still act for closed members, and the rights come back with the account.
  expect((await ask(callOf('staff', 'admin'), 'RewardSettings\\SavePaymentInfo', bank)).success).toBe(true)
  person('admin').EligibilityEnd = ''
  expect((await ask('admin', 'ManageUsers\\ExportAllUsers', {})).success).toBe(true)
})

test('whoever has yet to confirm the address learns and writes nothing of the account', async () => {
  // Without a stored birth date, its absence from the menu below would prove nothing.
  Object.assign(person('confirm'), { BirthDate: '1984-03-05', Phone: '+1 503 555 0117' })
  const asked: Asked[] = [
    ['Timeline\\GetEmpActivityHistoryAll', {}],
    ['RewardSettings\\SavePaymentInfo', bank],
  ]
  for (const each of asked) expect(await messageOf('confirm', each)).toBe('Please confirm your e-mail address first.')
  expect((await ask('confirm', 'Menu', { key: 'kestrova' })).payload!.Individual).not.toHaveProperty('BirthDate')
  expect((await ask('confirm', 'Auth\\AuthResendConfirmationEmail', {})).success).toBe(true)
})

test('a deactivated organisation is changed by staff alone; one in set-up by its administrator too', async () => {
  // No task has this number, so whoever passes the gate is told that it no longer exists. That
  // message therefore stands for allowed, and asking changes nothing.
  const add = (who: string | ReturnType<typeof callOf>) => messageOf(who, ['Implementation\\CompleteTask', { implementationTaskID: -1 }])
  const refusals = async () => [await add('admin'), await add(callOf('partner', 'admin')), await add(callOf('staff', 'admin'))]
  const allowed = 'This task no longer exists.'
  // The loop runs over a copy, since entries are removed from the list meanwhile. An organisation
  // left with no status does not count as out of service.
  for (const entry of [...statusEntries.current]) if (entry.EmployerID === 1) statusEntries.remove(entry)
  expect(await refusals()).toEqual([allowed, allowed, allowed])
  addStatus(1, { Status: 'Inactive', StatusStart: day(0) })
  const disabled = 'This organization is disabled.'
  // Administrator and partner are stopped by the organisation's status; staff leave the gate
  // before that check.
  expect(await refusals()).toEqual([disabled, disabled, allowed])
  expect((await ask('admin', 'Implementation\\GetTasks', {})).success).toBe(true)

  // What its members may do, its administrators may do for themselves.
  const report = { activityTypeID: 2, whenOccur: day(0), properties: [], reportingType: 'SelfReported' as const }
  const reporting = (who: Parameters<typeof ask>[0], more = {}) =>
    messageOf(who, ['AddActivity\\AddReportActivity', { ...report, ...more }])
  // The member is no administrator, so the organisation's status does not stop them. The same
  // message for the administrator shows that their own report passes too.
  expect(await reporting('admin')).toBe(await reporting('member'))
  // With `empIDs` the report is for others and no longer the administrator's own write. The
  // partner's below is not their own either, since they act for somebody.
  expect(await reporting('admin', { reportingType: 'AdminReported', empIDs: [person('member').EmployeeID] })).toBe(disabled)
  expect(await reporting(callOf('partner', 'admin'))).toBe(disabled)

  const chatIDLong = chatOf(challenges.current.find(({ Name }) => Name === 'Step It Up')!)
  const posts = (await ask('admin', 'Chat\\SaveChatMessage', { chatIDLong, messageHTML: 'Hi' })).payload!.Chat.Messages
  const isDeleted = async (at: number) =>
    (await ask('admin', 'Chat\\DeleteChatMessage', { chatIDLong, messageIDLong: posts.at(at)!.ChatMessageIDLong })).success
  // The list was read once, so the first deletion does not shift which message -1 names. The two
  // calls differ in the message alone, so the refusal comes from the endpoint and not from the
  // gate.
  expect([await isDeleted(0), await isDeleted(-1)]).toEqual([true, false])
})
