/*
 * Lets admins read and save how their organization pays into escrow, verify a bank account and
 * dismiss an issue, and lets staff with the right permission return the balance. Each request
 * finds the account through the acting employer. Reading and saving both answer with asSent, which
 * merges the account's fields with what only staff may see. Balances and the last payment come
 * from the ledger.
 */
import { balanceFrequencies, isMultiplier, isReturnable, type CustomerEscrowPreference } from '#contract/Escrow'
import { isAmount, type PaymentMethod } from '#contract/Payments'
import { areRecipients, forAdmins, lengthComplaint, staffMay } from '../billing/checks'
import { escrowBalanceOf, escrowBalancesOf, lastPaymentOf } from '../billing/ledger'
import { dismissIssue, issueOf, methodComplaint, payerAsSent, takeMethod, verifyDeposits } from '../billing/payer'
import '../data/billingSamples'
import { constants } from '../data/constants'
import { automationFields, escrowAccounts, newEscrowAccount, receiptFields, transfers, type EscrowAccount } from '../data/escrow'
import { ok, refuse, type Call } from '../server/answers'
import { actingEmployerID, isStaff } from '../server/who'
import { noAccess } from '../tables/table'
import { takeOver } from '../tables/takeOver'
import { day } from '../tools/dates'
import { pick } from '../tools/pick'

const accountFor = (call: Call) => escrowAccounts.current.get(actingEmployerID(call))

export const answers = forAdmins({
  'Escrow\\GetPreference'(_, call) {
    const EmployerID = actingEmployerID(call)
    return ok({ paymentpref: asSent(call), balances: escrowBalancesOf(EmployerID), LastEscrowPayment: lastPaymentOf(EmployerID) })
  },

  'Escrow\\SavePreference'({ paymentpref: sent }, call) {
    // A new account enters the map only at the end, so a refused first save leaves none behind.
    const account = accountFor(call) ?? newEscrowAccount()
    // With this channel the payment method in the request is neither checked nor taken over.
    const isManaged = account.PaymentChannel === 'dwolla'
    const offered: PaymentMethod[] = ['bank account', 'credit card']
    if (isStaff(call)) offered.push('invoice')
    // The order matters: takeOver runs only if the method raised no complaint, and takeMethod only
    // once both have passed.
    const complaint =
      (isManaged ? undefined : methodComplaint(account, sent, offered)) ??
      takeOver(account, sent, call, { fields: receiptFields, staffFields: automationFields, complaint: complaintOf })
    if (complaint) return refuse(complaint)
    if (!isManaged) takeMethod(account, sent)
    escrowAccounts.current.set(actingEmployerID(call), account)
    return ok(asSent(call))
  },

  'Escrow\\VerifyBankAccount': ({ amounts }, call) => verifyDeposits(accountFor(call), amounts),
  'Escrow\\DismissIssue': (_, call) => dismissIssue(accountFor(call)),

  'Escrow\\ReturnFunds'({ amount }, call) {
    if (!staffMay(call, 'refund-escrow')) return refuse(noAccess)
    const EmployerID = actingEmployerID(call)
    const balance = escrowBalanceOf(EmployerID)
    // The amount must be the balance the sender saw. If they saw 500 and the balance is now 800,
    // nothing is returned.
    if (amount !== balance) return refuse('The escrow balance has changed, so nothing was returned.')
    if (!isReturnable(balance, lastPaymentOf(EmployerID))) return refuse('The balance is not that of the last payment.')
    // Money going out is a negative transfer: a balance of 500 is entered as -500.
    transfers.current.push({ EmployerID, Date: day(0), Amount: -balance })
    return ok()
  },
})

/**
 * Called by takeOver with the account to be saved; the first complaint found is the one reported.
 */
function complaintOf(saved: EscrowAccount) {
  const frequency = saved.MinRequiredBalanceFrequency
  if (!areRecipients(saved.EscrowRecipientTo, saved.EscrowRecipientCC)) return 'Email is invalid'
  if (typeof saved.AutoGenerateInvoices !== 'boolean') return 'Please say whether invoices are created automatically.'
  // A missing multiplier counts as 0 and passes, as does a missing minimum balance below.
  if (!isMultiplier(saved.EscrowUtilizationMultiplier ?? 0)) return 'The utilization multiplier must be 0 to 2.'
  if (!isAmount(saved.MinRequiredBalance ?? 0, 0)) return 'The minimum required balance must be an amount of at least 0.'
  // Having no schedule is fine, but a chosen one must still be among those the constants offer.
  if (frequency && !balanceFrequencies(constants.Schedules).includes(frequency)) return 'This schedule is not available.'
  return lengthComplaint(saved, { EscrowRecipientTo: 100, EscrowRecipientCC: 100, EscrowName: 100 })
}

/**
 * An organization without an account is shown the defaults with the ID 0, which tells that nothing
 * has been saved yet. For anyone but staff the last spread is of false and adds no fields.
 */
function asSent(call: Call): CustomerEscrowPreference {
  const known = accountFor(call)
  const account = known ?? newEscrowAccount()
  return {
    ...payerAsSent(account),
    ...pick(account, ['PaymentChannel', 'BankAccountName', ...receiptFields]),
    CustomerEscrowPreferenceID: known ? actingEmployerID(call) : 0,
    EscrowIssue: !!issueOf(account),
    EscrowIssueMessage: issueOf(account)?.message ?? null,
    ...(isStaff(call) && pick(account, ['DesiredBalance', ...automationFields])),
  }
}
