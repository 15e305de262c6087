/*
 * Reads and saves the billing preferences of the organization the caller acts for, and streams the
 * W9 document. Both answers end in asSent, so a save returns the same shape that a read does, and
 * staff get further settings added by staffsPart. A save checks the payment method, then the
 * contact details, then the terms, and the first complaint ends it. A new account enters the
 * shared billingAccounts store after those checks have passed.
 */
import { arePaymentTerms, isOnOffer, type CustomerBillingPreference } from '#contract/Billing'
import type { PaymentMethod } from '#contract/Payments'
import { settings } from '#settings'
import { areRecipients, forAdmins, lengthComplaint, staffMay } from '../billing/checks'
import { pdfDocument } from '../billing/documents'
import { dismissIssue, issueOf, methodComplaint, payerAsSent, takeMethod, usualTerms, verifyDeposits } from '../billing/payer'
import {
  billingAccountOf,
  billingAccounts,
  billingDiscounts,
  commissions,
  contactFields,
  dueOf,
  holdFields,
  invoicesOf,
  newBillingAccount,
  planFields,
  type BillingAccount,
} from '../data/billing'
import { billingPlanOf, billingPlans } from '../data/billingPlans'
import '../data/billingSamples'
import { hasEscrow } from '../data/escrow'
import { streamedDocuments } from '../pages/file-streamer'
import { sum } from '../plans/amounts'
import { ok, refuse, type Call } from '../server/answers'
import { actingEmployerID, isAdmin, isStaff } from '../server/who'
import { takeOver } from '../tables/takeOver'
import { isDay } from '../tools/dates'
import { pick } from '../tools/pick'

/**
 * Undefined until the organization has saved its preferences once, so callers have to cope with a
 * missing account.
 */
const accountFor = (call: Call) => billingAccountOf(actingEmployerID(call))

export const answers = forAdmins({
  'Billing\\GetPreference': (_, call) =>
    ok({
      paymentpref: asSent(accountFor(call), call),
      allowEscrow: hasEscrow(actingEmployerID(call)),
      remitToAddress: settings.remitToAddress,
      billingplans: isStaff(call) ? billingPlans : undefined,
    }),

  'Billing\\SavePreference'({ paymentpref: sent }, call) {
    const EmployerID = actingEmployerID(call)
    const known = accountFor(call)
    // A first save works on a fresh account that is not in the store yet, so a refusal leaves
    // nothing behind.
    const account = known ?? newBillingAccount(EmployerID)
    const offered: PaymentMethod[] = ['invoice', 'bank account', 'credit card']
    if (hasEscrow(EmployerID)) offered.push('escrow')
    // The ?? chain runs takeOver only when the payment method has no complaint.
    const complaint =
      methodComplaint(account, sent, offered) ??
      takeOver(account, sent, call, {
        fields: contactFields,
        // A form that was loaded before the first save has none of them.
        staffFields: sent.CustomerBillingPreferenceID ? [...holdFields, ...(staffMay(call, 'change-billing-plan') ? planFields : [])] : [],
        // termsComplaint compares the proposed plan with the one in account, so account must still
        // hold its former values when this runs.
        complaint: (saved) => contactComplaint(saved) ?? termsComplaint(saved, account),
      })
    if (complaint) return refuse(complaint)
    takeMethod(account, sent)
    // Terms that are already set stay; null or undefined becomes the usual terms, the same
    // fallback termsComplaint has checked.
    account.PaymentTerms ??= usualTerms
    // A known account is already stored, so adding happens on the first save alone.
    return ok(asSent(known ?? billingAccounts.add(account), call))
  },

  'Billing\\VerifyBankAccount': ({ amounts }, call) => verifyDeposits(accountFor(call), amounts),
  'Billing\\DismissIssue': (_, call) => dismissIssue(accountFor(call)),
})

// Whoever is no administrator gets the same undefined as for an unknown ID. The remit-to address
// is split at its br tags, so each part becomes its own line of the PDF.
streamedDocuments.W9 = ({ id, call }) =>
  id === settings.w9DocumentID && isAdmin(call)
    ? pdfDocument('W9', ['Request for Taxpayer Identification Number and Certification', ...settings.remitToAddress.split('<br>')])
    : undefined

function contactComplaint(saved: BillingAccount) {
  if (!areRecipients(saved.InvoiceRecipientTo, saved.InvoiceRecipientCC)) return 'Email is invalid'
  // The first blank field names the complaint: with City and State both empty the answer is "City
  // is required". Spaces alone count as blank.
  const missing = (['Address', 'City', 'State', 'ZipCode'] as const).find((field) => !saved[field]?.trim())
  if (missing) return `${missing} is required`
  // A plus sign and 7 to 15 digits, with nothing between them: +15550100 passes, 555-0100 does
  // not. A missing phone is tested as empty text and fails.
  if (!/^\+\d{7,15}$/.test(saved.Phone ?? '')) return 'Phone is invalid'
  const lengths = { InvoiceRecipientTo: 100, BillingName: 100, Address: 100, City: 100, State: 2, ZipCode: 10, ReferenceNumber: 100 }
  return lengthComplaint(saved, lengths)
}

function termsComplaint(saved: BillingAccount, before: BillingAccount) {
  const plan = billingPlanOf(saved.BillingPlanID)
  // The offer matters only when the plan changes, so an account can keep a plan that has since
  // been withdrawn from offer.
  if (saved.BillingPlanID !== before.BillingPlanID && !(plan && isOnOffer(plan))) return 'This billing plan is not available.'
  if (!arePaymentTerms(saved.PaymentTerms ?? usualTerms)) return 'The payment terms must be 1 to 120 days.'
  if (!isDay(saved.ReferenceDate)) return 'The reference date is required.'
  return saved.HoldInvoicesForReview && !saved.HoldInvoiceReason?.trim() ? 'A hold needs its reason.' : undefined
}

/**
 * Without an account the ID is 0, which SavePreference reads as a form loaded before the first
 * save.
 */
function asSent(account: BillingAccount | undefined, call: Call): CustomerBillingPreference {
  if (!account) return { ...payerAsSent(), CustomerBillingPreferenceID: 0, InvoiceBalanceDue: 0 }
  // The order of the spreads matters: staffsPart comes last, so for staff the whole BillingPlan
  // replaces the one that has just InvoiceDuration. For others the spread of false adds nothing.
  return {
    ...payerAsSent(account),
    ...pick(account, ['CustomerBillingPreferenceID', 'ReferenceDate', ...contactFields]),
    InvoiceBalanceDue: sum(invoicesOf(account.EmployerID), dueOf),
    PaymentIssue: !!issueOf(account),
    PaymentIssueMessage: issueOf(account)?.message ?? null,
    BillingPlan: { InvoiceDuration: billingPlanOf(account.BillingPlanID)?.InvoiceDuration },
    ...(isStaff(call) && staffsPart(account, call)),
  }
}

function staffsPart(account: BillingAccount, call: Call): Partial<CustomerBillingPreference> {
  const isOwn = (row: { CustomerBillingPreferenceID: number }) => row.CustomerBillingPreferenceID === account.CustomerBillingPreferenceID
  // PercentOff is stored in percent and sent as a fraction: 15 becomes 0.15, and null becomes 0.
  // Recipients are sent by name, without their percentage, and are undefined for staff who may not
  // view commissions.
  return {
    ...pick(account, [...holdFields, ...planFields]),
    BillingPlan: billingPlanOf(account.BillingPlanID),
    CustomerBillingDiscounts: billingDiscounts.current.filter(isOwn).map(({ Name, PercentOff, Amount, StartDate, EndDate }) => ({
      BillingDiscount: { Name, Percentage: (PercentOff ?? 0) / 100, Amount },
      StartDate,
      EndDate,
    })),
    BillingCommissionRecipients: staffMay(call, 'view-commissions')
      ? commissions.current.filter(isOwn).map(({ Name }) => ({ Name }))
      : undefined,
  }
}
