/*
 * Works out an organisation's escrow account from transfers, payments to members and ad hoc
 * orders. `entriesOf` brings them into one list of signed amounts, and the balance is the sum of
 * it, so it follows each change of its sources. `workOut` divides such a list by the days of a
 * statement.
 */
import type { EscrowBalances, EscrowStatementRow } from '#contract/Escrow'
import { recordsOf } from '../data/activityRecords'
import { adHocOrders, escrowInvoices, hasEscrow, transfers, type Statement } from '../data/escrow'
import { dollarsOf, hasFailed } from '../data/payoutAccounts'
import { payrollType, typeByID } from '../data/payoutTypes'
import { membersOf } from '../data/people'
import { planOf } from '../data/plans'
import { accountOf, balancesOf, hasOpenBank } from '../payouts/accounts'
import { inDollars, roundToCents, sum } from '../plans/amounts'

/** A change of the escrow balance; negative for what leaves the account. */
interface Entry {
  /**
   * Compared as text, so it has to be written in a form that sorts by time.
   */
  Date: string
  Amount: number
  text: string
  /**
   * Decides the statement's column. Entries without it count under Deposits, funds returned
   * included.
   */
  isPayment?: boolean
}

const total = (entries: Entry[]) => sum(entries, (each) => each.Amount)
const transfersOf = (EmployerID: number) => transfers.current.filter((each) => each.EmployerID === EmployerID)
export const escrowInvoicesOf = (EmployerID: number) => escrowInvoices.current.filter((each) => each.EmployerID === EmployerID)

/** An organisation runs its payroll itself, unless the payment names a statement. Money leaves on the day it is settled. */
const paymentsOf = (EmployerID: number) =>
  membersOf(EmployerID).flatMap((member) =>
    accountOf(member)
      .payments.filter(
        (each) => !hasFailed(each) && (each.EscrowStatementID || typeByID(each.DisbursementTypeID)?.FulfillmentTypeID !== payrollType),
      )
      .map((each) => ({
        Date: each.DateSettled ?? each.PaymentDate,
        Amount: -dollarsOf(each),
        text: `${each.DisplayName}, ${member.FullName}`,
        isPayment: true,
      })),
  )

/** Oldest first. */
export function entriesOf(EmployerID: number): Entry[] {
  // Without escrow there are no entries, which makes the balance 0.
  if (!hasEscrow(EmployerID)) return []
  const moved = transfersOf(EmployerID).map((each) => ({ ...each, text: each.Amount > 0 ? 'Deposit' : 'Funds returned' }))
  // Orders bring their own Date, Amount and text, so their Amount needs the sign that `Entry`
  // describes.
  const ordered = adHocOrders.current.filter((each) => each.EmployerID === EmployerID).map((each) => ({ ...each, isPayment: true }))
  // The sort is stable: on equal dates, transfers come before payments and payments before orders.
  return [...moved, ...paymentsOf(EmployerID), ...ordered].sort((one, other) => one.Date.localeCompare(other.Date))
}

export const escrowBalanceOf = (EmployerID: number) => total(entriesOf(EmployerID))
/**
 * Takes the last transfer in stored order and turns its sign, so a deposit of 500 gives -500.
 */
export const lastPaymentOf = (EmployerID: number) => -(transfersOf(EmployerID).at(-1)?.Amount ?? 0)

export function escrowBalancesOf(EmployerID: number): EscrowBalances {
  // Active members who have recorded something but have no open bank account. Their direct deposit
  // balances, converted to dollars by each one's plan, make up PaymentsPending.
  const withoutBank = membersOf(EmployerID).filter((member) => member.IsActive && recordsOf(member).length && !hasOpenBank(member))
  const pending = escrowInvoicesOf(EmployerID).filter((each) => each.Status === 'Pending')
  return {
    DwollaBalance: escrowBalanceOf(EmployerID),
    PendingBalance: sum(pending, (each) => each.EscrowPaymentAmount),
    PaymentsPending: sum(withoutBank, (member) =>
      inDollars(balancesOf(member).find((way) => way.IsDirectDepositType)?.Balance ?? 0, planOf(member)),
    ),
  }
}

/** A statement stores its days alone, so that it follows every change of what happened in and before them. */
export function workOut({ EscrowStatementID, StartDate, EndDate }: Statement, entries: Entry[]) {
  // Both bounds belong to the statement, so an entry dated exactly StartDate is listed and not
  // part of the opening balance.
  const listed = entries.filter(({ Date }) => Date >= StartDate && Date <= EndDate)
  // With 100 from earlier entries, a deposit of 50 and a payment of -30, the row shows Deposits
  // 50, Payments 30 and ClosingBalance 120.
  const OpeningBalance = total(entries.filter(({ Date }) => Date < StartDate))
  const row: EscrowStatementRow = {
    EscrowStatementID,
    StartDate,
    EndDate,
    OpeningBalance,
    Deposits: total(listed.filter((each) => !each.isPayment)),
    Payments: Math.abs(total(listed.filter((each) => each.isPayment))),
    ClosingBalance: roundToCents(OpeningBalance + total(listed)),
  }
  return { row, listed }
}
