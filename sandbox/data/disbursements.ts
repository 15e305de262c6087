import type { Disbursement, ScheduledDisbursement } from '#contract/Fulfillment'
import { records } from '../tables/records'

/** Its payments stand in the members' accounts, with its `ID` as their `DisbursementID`. */
export interface DisbursementRecord extends Disbursement {
  EmployerID: number
  DisbursementDate: string
  /** Above 1 where another run of the day would have the same name, or a file of the same name. */
  Turn: number
  /** As it was last made: a payment that is deleted later stays in it. */
  file?: { type: string; filename: string; data: string }
}

export const disbursements = records('ID', (): DisbursementRecord[] => [])

export const listedRuns = records('ScheduledDisbursementID', (): ScheduledDisbursement[] => [])
