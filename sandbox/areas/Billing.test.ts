/*
 * Checks the billing and escrow calls, and the PDFs that belong to them, as seen by customers'
 * admins, by staff with more or fewer rights and by members. A user is given by name or as a
 * prepared call, in which staff also say for whom they act. Saves send back the preference just
 * read with a few changes, which shows what the server takes and what it keeps. The calls of a
 * test share their state, so saving, making a PDF again and reading it have to stay in order.
 */
import { beforeEach, expect, test } from 'vitest'
import type { CustomerBillingPreference } from '#contract/Billing'
import type { CustomerEscrowPreference } from '#contract/Escrow'
import { settings } from '#settings'
import { personByEmail } from '../data/people'
import { tokenFor } from '../data/stripe'
import { fileStreamer } from '../pages/file-streamer'
import type { Call } from '../server/answers'
import { ask, callOf } from '../server/ask'
import { openSession } from '../server/sessions'
import { resetAll } from '../server/state'
import { day } from '../tools/dates'

beforeEach(resetAll)

type Who = string | Call
const staff = (actingAs = 'admin') => callOf('staff', actingAs)
const junior = (actingAs = 'admin') => callOf('juniorstaff', actingAs)

const billing = async (who: Who) => (await ask(who, 'Billing\\GetPreference', {})).payload!.paymentpref
/**
 * Reads the preference as the same user who saves it, so fields hidden from that user are not sent
 * back unless the test adds them.
 */
const saveBilling = async (who: Who, changes: Partial<CustomerBillingPreference>) =>
  ask(who, 'Billing\\SavePreference', { paymentpref: { ...(await billing(who)), ...changes } })
const escrow = async (who: Who) => (await ask(who, 'Escrow\\GetPreference', {})).payload!
const saveEscrow = async (who: Who, changes: Partial<CustomerEscrowPreference>) =>
  ask(who, 'Escrow\\SavePreference', { paymentpref: { ...(await escrow(who)).paymentpref, ...changes } })

/**
 * Puts the person straight into a new session, with no password or sign-in call.
 */
const sessionOf = (who: string) => Object.assign(openSession(), { employeeID: personByEmail(`${who}@example.com`)!.EmployeeID })
/**
 * Gives undefined when no document comes back. Otherwise text and headers are merged into one
 * object, so a single match can check both.
 */
function pdf(objecttype: string, objectid: unknown, session = sessionOf('admin')) {
  const url = new URL(`http://sandbox/file-streamer?objecttype=${objecttype}&objectid=${objectid}`)
  const answer = fileStreamer({ url, form: new URLSearchParams(), cookies: { s: session.handle } })
  return answer && 'data' in answer ? { text: String(answer.data), ...answer.headers } : undefined
}

test('prices, holds and commissions reach only those who may see them', async () => {
  const reply = async (who: Who) => JSON.stringify(await ask(who, 'Billing\\GetPreference', {}))
  // The order matters: `told` keeps it, so the slice below says that junior staff miss only the
  // last word.
  const secrets = ['PEPXEligible', 'head count', 'Northwest', 'Referral', 'Harbor Life']
  const told = (text: string) => secrets.filter((secret) => text.includes(secret))
  // Staff see every word, which proves that the data holds them; without this, the empty list for
  // the admin would mean little.
  expect(told(await reply(staff()))).toEqual(secrets)
  expect(told(await reply(junior()))).toEqual(secrets.slice(0, -1))
  expect(told((await reply('admin')) + JSON.stringify(await saveBilling('admin', {})))).toEqual([])
  expect((await billing('admin')).BillingPlan).toEqual({ InvoiceDuration: 'month' })
  expect(JSON.stringify(await escrow('admin'))).not.toMatch(/AutoGenerate|Multiplier|DesiredBalance|MinRequired/)
  for (const area of ['Billing', 'Escrow'] as const) expect((await ask('member', `${area}\\GetPreference`, {})).success).toBe(false)
})

test("a save changes neither what is the server's nor what its sender has no right to", async () => {
  // Read as staff, since the admin's own view leaves out some of the fields compared here.
  const before = await billing(staff('deposits'))
  const wishes = { BillingPlanID: 12, PaymentTerms: 90, StripeBankAccountLiveStatus: 'verified', InvoiceBalanceDue: -5 } as const
  // The save goes through, and what the sender has no right to is passed over without an error.
  for (const who of ['deposits', junior('deposits')]) expect((await saveBilling(who, wishes)).success).toBe(true)
  expect(await billing(staff('deposits'))).toEqual(before)
  // Staff may set the plan and the terms, but the account's status and the balance stay the
  // server's: "new" and 0, not "verified" and -5.
  expect((await saveBilling(staff('deposits'), wishes)).payload).toMatchObject({
    ...wishes,
    StripeBankAccountLiveStatus: 'new',
    InvoiceBalanceDue: 0,
  })

  const dwolla = await saveEscrow('card', { PaymentChannel: 'stripe', PaymentMethod: 'credit card', AutoGenerateInvoices: true })
  expect(dwolla.payload).toMatchObject({ PaymentChannel: 'dwolla', PaymentMethod: 'bank account' })
  expect((await escrow(staff('card'))).paymentpref.AutoGenerateInvoices).toBe(false)
  const byInvoice = async (who: Who) => (await saveEscrow(who, { PaymentMethod: 'invoice' })).success
  // The same wish is refused to one customer, granted to another, and granted to staff acting for
  // the first. Staff come last because their save changes that customer's preference.
  expect([await byInvoice('admin'), await byInvoice('refund'), await byInvoice(staff())]).toEqual([false, true, true])
})

// Each row is a single change laid over the customer's present preference, so the message can be
// put down to it. 121 is the first value above the allowed 1 to 120.
test.each<[Partial<CustomerBillingPreference>, string]>([
  [{ InvoiceRecipientTo: '' }, 'Email is invalid'],
  [{ PaymentMethod: 'credit card', StripeCreditCardToken: 'tok_guessed' }, 'Please connect a credit card.'],
  [{ BillingPlanID: 5 }, 'This billing plan is not available.'],
  [{ PaymentTerms: 121 }, 'The payment terms must be 1 to 120 days.'],
  [{ HoldInvoicesForReview: true }, 'A hold needs its reason.'],
])('%j is refused', async (changes, message) => {
  expect((await saveBilling(staff('refund'), changes)).message).toBe(message)
})

test('a first save gets the defaults, and a token connects once', async () => {
  const contact = { InvoiceRecipientTo: 'a@b.test', Address: '1 Way', City: 'Bend', State: 'OR', ZipCode: '97701', Phone: '+15035550123' }
  expect((await saveBilling('unbilled', { ...contact, PaymentMethod: 'escrow' })).success).toBe(false)
  const bank = tokenFor('bank', 'Una', '1234')
  // No plan, terms or date are sent, so those found in the reply are the defaults; the last four
  // digits come with the token.
  const sent = { ...contact, PaymentMethod: 'bank account', StripeBankAccountToken: bank.token } as const
  const first = await saveBilling(staff('unbilled'), sent)
  expect(first.payload).toMatchObject({ BillingPlanID: 9, PaymentTerms: 30, ReferenceDate: day(0), BankAccountLastFour: '1234' })

  // The two amounts go in reversed, as their order must not count. `toReversed` makes a copy and
  // leaves the token's own list alone.
  await ask('unbilled', 'Billing\\VerifyBankAccount', { amounts: bank.deposits!.toReversed() })
  // Sending the same token again keeps the verified account and doesn't start over, while another
  // customer can't use it at all.
  expect((await saveBilling('unbilled', sent)).payload!.StripeBankAccountLiveStatus).toBe('verified')
  expect((await saveBilling('admin', sent)).success).toBe(false)
})

test('a document opens only for those who run its organisation, while they are signed in', async () => {
  const documents = { BillingInvoice: 10_001, EscrowInvoice: 50_002, EscrowStatement: 58, W9: settings.w9DocumentID }
  for (const [kind, id] of Object.entries(documents)) {
    // Keeps the names for which a PDF comes back. An admin of another customer, `card`, gets the
    // W9 but none of the first one's documents.
    const readers = ['admin', 'staff', 'member', 'card'].filter((who) => pdf(kind, id, sessionOf(who)))
    expect(readers).toEqual(kind === 'W9' ? ['admin', 'staff', 'card'] : ['admin', 'staff'])
  }
  const session = sessionOf('admin')
  expect(pdf('BillingInvoice', 10_001, session)).toMatchObject({ text: expect.stringMatching(/^%PDF/), 'Cache-Control': 'no-store' })
  expect(pdf('HelpWord', 1, session)).toBeUndefined()
  // The session replaces the one in the prepared call, so the sign-out ends the very session whose
  // handle `pdf` sends.
  await ask({ ...callOf('admin'), session }, 'Auth\\AuthLogout', {} as never)
  expect(pdf('BillingInvoice', 10_001, session)).toBeUndefined()
})

test('a long invoice goes on over pages, and is made again with the address of today', async () => {
  // Thirty lines at 0.1 must come out as $3.00, although sums of 0.1 drift in floating point.
  const Lines = Array.from({ length: 30 }, (_, line) => ({ Description: `Seat ${line}`, Amount: 0.1 }))
  const specialInvoice = { InvoiceDate: day(0), Lines }
  expect((await ask('admin', 'Billing\\SaveSpecialInvoice', { specialInvoice })).success).toBe(false)
  await ask(staff(), 'Billing\\SaveSpecialInvoice', { specialInvoice })
  // `[^]*` also runs over line breaks, so this asks for two pages, then the last line, then the
  // total, in that order.
  expect(pdf('BillingInvoice', 10_031)!.text).toMatch(/\/Count 2 [^]*Seat 29[^]*Total: \$3\.00/)

  await saveBilling('admin', { City: 'Astoria' })
  // Saving a new city leaves the finished PDF as it was; only making it again takes up the
  // address.
  expect(pdf('BillingInvoice', 10_031)!.text).not.toContain('Astoria')
  await ask(staff(), 'Billing\\RegeneratePDF', { invoiceNumber: 10_031 })
  expect(pdf('BillingInvoice', 10_031)!.text).toContain('Astoria')
})

test('funds are returned once, with the permission, and only if they are the last payment', async () => {
  const returns = async (who: Who, amount: number) => (await ask(who, 'Escrow\\ReturnFunds', { amount })).success
  // Even staff asking for the exact balance are refused here: the sum alone doesn't make it
  // returnable.
  expect(await returns(staff(), (await escrow('admin')).balances.DwollaBalance)).toBe(false)
  for (const who of ['refund', junior('refund')]) expect(await returns(who, 500)).toBe(false)
  const own = staff('refund')
  // The calls run one after another: a part of the payment is refused, the full 500 goes back, and
  // a second 500 finds nothing left.
  expect([await returns(own, 400), await returns(own, 500), await returns(own, 500)]).toEqual([false, true, false])
  expect((await escrow('refund')).balances.DwollaBalance).toBe(0)
})

test("a member's payment that is deleted leaves its statement, and its money is back in the escrow", async () => {
  // Reads the same money in three places, so the test can tell whether they still agree after the
  // deletion.
  const figures = async () => ({
    balance: (await escrow('admin')).balances.DwollaBalance,
    closing: (await ask('admin', 'Escrow\\GetDocuments', {})).payload!.statements[0]!.ClosingBalance,
    isListed: pdf('EscrowStatement', 58)!.text.includes('Maya Lindqvist: -$25.00'),
  })
  const { balance, closing, isListed } = await figures()
  expect(isListed).toBe(true)
  await ask(staff('member'), 'MyBenefits\\PaymentDelete', { employeePaymentID: 701 })
  // 25 is the amount the PDF listed for the payment. `closeTo` allows for rounding in
  // floating-point sums.
  expect(await figures()).toEqual({ balance: expect.closeTo(balance + 25), closing: expect.closeTo(closing + 25), isListed: false })
})
