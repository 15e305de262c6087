/*
 * Lists an organisation's disbursements and breaks one down into rows of what each member was paid
 * in each period. The rows are built from the payments of the disbursement's run, without those
 * that failed.
 */
import type { DisbursementRow } from '#contract/DetailReports'
import type { Disbursement } from '#contract/Fulfillment'
import type { PeriodPattern } from '#contract/Reports'
import { disbursements, type DisbursementRecord } from '../data/disbursements'
import { hasFailed } from '../data/payoutAccounts'
import { unitByID } from '../data/units'
import { paymentsOf } from '../payouts/runs'
import { sum } from '../plans/amounts'
import { groupBy } from '../tools/groupBy'
import { named } from './members'
import { periodOf } from './periods'

/**
 * Newest first, and on the same day the higher ID first. Filtering makes a new array, so the sort
 * leaves the table's own order alone.
 */
export const disbursementsOf = (EmployerID: number) =>
  disbursements.current
    .filter((each) => each.EmployerID === EmployerID)
    .sort((one, other) => other.DisbursementDate.localeCompare(one.DisbursementDate) || other.ID - one.ID)

/** Without its file. */
export const listed = ({
  ID,
  Name,
  DisbursementTypeName,
  IsFileOutdated,
  CustomerFullfillmentPrefID,
}: DisbursementRecord): Disbursement => ({
  ID,
  Name,
  DisbursementTypeName,
  IsFileOutdated,
  CustomerFullfillmentPrefID,
})

export const disbursementRows = (disbursement: DisbursementRecord, pattern: PeriodPattern) =>
  paymentsOf(disbursement).flatMap(({ member, payments }) => {
    // A member whose payments have all failed gets no row.
    const made = payments.filter((each) => !hasFailed(each))
    // A group holds at least one payment, so the first can give the unit. The sum is labelled with
    // that unit alone, which relies on a member's payments sharing one.
    return [...groupBy(made, (each) => periodOf(each.PaymentDate, pattern))].map(([Period, own]): DisbursementRow => ({
      ...named(member),
      Period,
      PaidTo: [...new Set(own.map((each) => each.DisplayName))].join(', '),
      Amount: sum(own, (each) => each.Made!.Amount),
      Unit: unitByID(own[0]!.Made!.BaseUnitID)!.UnitPlural,
    }))
  })
