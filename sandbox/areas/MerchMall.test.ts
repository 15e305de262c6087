/*
 * Checks who may order what in the mall, and which account pays. The calls are built by hand and
 * go straight to the answers; the shopper is always the person acted for, and only the one signed
 * in changes. Balance and order history are read back through the same answers, so a refusal can
 * be seen to have left both alone.
 */
import { beforeEach, expect, test } from 'vitest'
import type { ParamsOf } from '#contract/endpoints'
import type { Call } from '../server/answers'
import { escrowBalanceOf } from '../billing/ledger'
import { constants } from '../data/constants'
import { personByEmail } from '../data/people'
import { accountOf } from '../payouts/accounts'
import { resetAll } from '../server/state'
import { answers } from './index'

type Order = ParamsOf<'MerchMall\\PlaceMerchOrder'>

const shopper = 'shopper@example.com'
/** Somebody who acts for the shopper, where they may. */
const callOf = (email: string) =>
  ({
    session: { employeeID: personByEmail(email)!.EmployeeID },
    cookies: { ai: personByEmail(shopper)!.EncryptedEmployeeID },
  }) as unknown as Call
/** Three songs at $1.10. */
const order = async (more: Partial<Order> = {}, by = shopper) =>
  answers['MerchMall\\PlaceMerchOrder']!({ merchItemID: 1, addressID: '1', quantity: 3, ...more }, callOf(by))
const balance = async () => Number((await answers['MerchMall\\RenderItems']!({}, callOf(shopper))).payload!.availableBalance)
const ordered = async () => (await answers['MerchMall\\GetMerchOrderHistory']!({}, callOf(shopper))).payload!.length

beforeEach(resetAll)

test.each([
  [3.3, true],
  [3.29, false],
])('with a balance of %s an order of $3.30 passes: %s', async (left, passes) => {
  // A payment of everything but `left` brings the balance to exactly the amount under test,
  // whatever the shopper has earned.
  const spent = {
    EmployeePaymentID: 1,
    DisbursementTypeID: constants.DisbursementType.CatalogAPI,
    DisplayName: '',
    PaymentDate: '',
    Amount: (await balance()) - left,
  }
  accountOf(personByEmail(shopper)!).payments.push(spent)
  // A balance equal to the price is enough and ends at 0. One cent less is refused, and nothing is
  // taken.
  expect([(await order()).success, await balance()]).toEqual([passes, passes ? 0 : left])
})

// 100 songs are still within the limit for one order, so that row is refused for its price of $110
// and not for its quantity. Rows without a third value are ordered by the shopper.
test.each<[string, Partial<Order>, string?]>([
  ['-1 items', { quantity: -1 }],
  ['half an item', { quantity: 0.5 }],
  ['more than the balance', { quantity: 100 }],
  ['goods without an address', { merchItemID: 3, quantity: 1 }],
  ['an option that the item lacks', { merchOptionID: '11' }],
  ["a member's ad hoc order", { adhoc: true }],
  ["an administrator's gift order", { gift: true }, 'admin@example.com'],
])('%s is refused', async (_, more, by) => {
  // The shopper starts with three orders, and a refused one must not join them.
  expect([(await order(more, by)).success, await ordered()]).toEqual([false, 3])
})

test('a shirt is ordered with its size alone', async () => {
  const [home] = (await answers['MerchMall\\GetEmployeeAddresses']!({}, callOf(shopper))).payload!
  const shirt = { merchItemID: 4, quantity: 1, addressID: home!.EmployeeAddressID }
  // Without a size the order is refused; the same order with option 12 goes through.
  expect([(await order(shirt)).success, (await order({ ...shirt, merchOptionID: '12' })).success]).toEqual([false, true])
})

test("staff's ad hoc order is paid from the organisation's escrow account alone", async () => {
  const { EmployerID } = personByEmail(shopper)!
  const [before, escrow] = [await balance(), escrowBalanceOf(EmployerID)]
  expect((await order({ quantity: 100, adhoc: true }, 'staff@example.com')).success).toBe(true)
  // 100 songs at $1.10 make the 110 taken from escrow. The shopper's balance could not have paid
  // for them and stays as it was.
  expect([await balance(), escrowBalanceOf(EmployerID)]).toEqual([before, escrow - 110])
})

test("staff's gift is not paid from the balance, and needs its own right", async () => {
  const before = await balance()
  expect((await order({ quantity: 100, gift: true }, 'staff@example.com')).success).toBe(true)
  // Leaves staff their general right but takes the one for gifts, so the second gift fails for
  // that reason.
  personByEmail('staff@example.com')!.EmployeePermissionList = ['kestrova-admin-tools']
  expect((await order({ gift: true }, 'staff@example.com')).success).toBe(false)
  // The three orders from the start and the one gift that passed.
  expect([await balance(), await ordered()]).toEqual([before, 4])
})
