/*
 * Gives the sample payments the runs that have paid them. Payments are gathered by member, or made
 * up for a few colleagues, and then handed to one function that creates the run, links the
 * payments to it and makes its file. The callback at the end works by these effects; the object it
 * returns is empty.
 */
import { accountOf, addPayment } from '../payouts/accounts'
import { disbursementOf, makeFile } from '../payouts/runs'
import { remembered } from '../server/state'
import { day } from '../tools/dates'
import { disbursements } from './disbursements'
import type { PaymentRecord } from './payoutAccounts'
import { payroll } from './payoutTypes'
import { waysOf } from './payoutWays'
import { colleagues, personByEmail } from './people'
import type { Person } from './person'

/** The run that has made these payments, which are of one day and one way. */
function addRun(member: Person, payments: PaymentRecord[]) {
  // The first payment speaks for all, so the list must not be empty.
  const { DisbursementTypeID, PaymentDate } = payments[0]!
  const way = waysOf(member).find((each) => DisbursementTypeID in each.defaults)!
  const run = disbursements.add(disbursementOf(way, PaymentDate))
  // Possible only now, as the run has its ID from being added.
  for (const payment of payments) payment.DisbursementID = run.ID
  makeFile(run, way)
}

const runs: [email: string, paymentIDs: number[]][] = [
  ['member@example.com', [701, 702]],
  ['staff@example.com', [711]],
  ['bank@example.com', [731]],
  ['staff@example.com', [712]],
  ['points@example.com', [725]],
]

/**
 * Looks for the payment first, so that running again adds no second one. Index 2 gives payment 743
 * over 7.
 */
function paycheck(member: Person, index: number) {
  const EmployeePaymentID = 741 + index
  const { payments } = accountOf(member)
  const known = payments.find((each) => each.EmployeePaymentID === EmployeePaymentID)
  if (known) return known
  const payment: PaymentRecord = {
    EmployeePaymentID,
    DisbursementTypeID: payroll,
    DisplayName: 'Payroll',
    PaymentDate: day(-20),
    DateSettled: day(-10),
    DateSettledAccurate: true,
    Amount: 4 + index * 1.5,
    IsDeletable: true,
  }
  addPayment(member, payment)
  return payment
}

remembered(() => {
  // After an edit of a file the accounts may be new, with payments that belong to no run.
  for (const run of disbursements.current) disbursements.remove(run)
  const paid = colleagues().slice(-5)
  addRun(paid[0]!, paid.map(paycheck))
  for (const [email, ids] of runs) {
    const member = personByEmail(email)!
    // IDs that the account lacks are passed over, but at least one must match.
    const payments = accountOf(member).payments.filter((each) => ids.includes(each.EmployeePaymentID))
    addRun(member, payments)
  }
  return {}
})
