/*
 * Follows an organisation past its last day by moving the clock. Something is planned while it is
 * still active, its end is entered for tomorrow, and then three days pass. After that, new
 * payments, orders, invoices and messages must be refused, the planned message must go unsent, and
 * balances must stay as they were.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { balancesOf } from '../payouts/accounts'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'
import { mails } from '../shares/mails'
import { day, followClock } from '../tools/dates'
import { sendDue, sends } from './manualEmails'
import { payroll } from './payoutTypes'
import { fulfillmentsOf } from './payoutWays'
import { personByEmail } from './people'
import { addStatus } from './statuses'

beforeEach(resetAll)
// The test moves the clock on, and the tests that follow must not inherit that.
afterEach(() => followClock(0))

test('an organisation that has ended pays, orders, gets and is billed nothing more, and keeps what was earned', async () => {
  const shopper = personByEmail('shopper@example.com')!
  const staff = callOf('staff', 'admin')
  const way = fulfillmentsOf(1).find((each) => payroll in each.defaults)!
  const balances = () => balancesOf(shopper).map((each) => each.Balance)
  const invoice = (InvoiceDate: string) => ({ specialInvoice: { InvoiceDate, Lines: [{ Description: 'Seats', Amount: 5 }] } })
  // Worked out once, before the clock moves, so it remains two days after the start: later than
  // the end, yet already due on day three.
  const SendAfter = `${day(2)} 09:00:00`
  const plan = () =>
    ask(staff, 'Workstation\\AddManualEmailSends', { ManualEmailID: 1, orgID: 1, Invitees: [shopper.EmployeeID], SendAfter })
  const attempts = async () => [
    await ask(staff, 'CompanySettings\\Fulfillment\\ScheduleDisbursementRun', { customerFulfillmentPrefID: way.CustomerFulfillmentPrefID }),
    await ask('shopper', 'MerchMall\\PlaceMerchOrder', { merchItemID: 1, addressID: '1', quantity: 1 }),
    await ask(staff, 'Billing\\SaveSpecialInvoice', invoice(day(1))),
    await plan(),
  ]
  // This send has to be planned before the clock moves, as the same call is refused afterwards.
  await plan()
  const next = async () =>
    (await ask('admin', 'CompanySettings\\Fulfillment\\GetSettings', {})).payload!.data.CustomerFulfillmentPrefs[0]!
      .CurrentOrFutureCustomerPref.NextDisbursementDate
  expect(await next()).toBeTruthy()
  addStatus(1, { Status: 'Inactive', StatusStart: day(1) })

  const before = balances()
  // The clock takes seconds, so this is 259,200 of them. From here on `day(0)` is three days later
  // than before.
  followClock(Date.now() / 1000 + 86_400 * 3)
  const sent = mails.current.length
  sendDue()
  expect((await attempts()).map(({ success, message }) => [success, /deactivated|ended its program/.test(message ?? '')])).toEqual(
    Array(4).fill([false, true]),
  )
  // The refused attempt added no send, so the last one is still the one planned at the start, now
  // marked as missed.
  expect([mails.current.length, balances(), await next(), sends.current.at(-1)!]).toMatchObject([
    sent,
    before,
    null,
    { SendAfter, IsMissed: true },
  ])
  // Four days before the moved clock is the day before the test began, when the organisation was
  // still active, so this invoice is accepted.
  expect((await ask(staff, 'Billing\\SaveSpecialInvoice', invoice(day(-4)))).success).toBe(true)
})
