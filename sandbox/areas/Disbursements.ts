/*
 * Lists, downloads, deletes, remakes and resends disbursements of the employer acted for. Reading
 * is open to admins, while the three commands that change or send something are for staff. Apart
 * from the list, each answer passes through onDisbursement, which finds the record and checks its
 * employer before the given work runs. The sample data are imported just for what loading them
 * does.
 */
import { forAdmins, forStaff } from '../billing/checks'
import '../data/disbursementSamples'
import { disbursements, type DisbursementRecord } from '../data/disbursements'
import { fulfillments, type Fulfillment } from '../data/payoutWays'
import { removePayment } from '../payouts/accounts'
import { deliver, makeFile, paymentsOf } from '../payouts/runs'
import { disbursementRows, disbursementsOf, listed } from '../reports/disbursements'
import { isPeriodPattern } from '../reports/periods'
import { ok, refuse, type Answered, type Answers, type Call } from '../server/answers'
import { actingEmployerID } from '../server/who'

const noFile = 'This disbursement has no file.'

/**
 * Wraps an answer so that it gets the record itself instead of an ID. An unknown ID gives
 * undefined, which matches no employer, so it is refused in the same words as a foreign one.
 */
const onDisbursement =
  (answer: (disbursement: DisbursementRecord) => Answered<undefined>) =>
  ({ disbursementID }: { disbursementID: number }, call: Call) => {
    const disbursement = disbursements.find(disbursementID)
    return disbursement?.EmployerID === actingEmployerID(call) ? answer(disbursement) : refuse('This disbursement is no longer on record.')
  }

const onFile = (work: (disbursement: DisbursementRecord, way: Fulfillment) => void) =>
  onDisbursement((disbursement) => {
    const way = fulfillments.find(disbursement.CustomerFullfillmentPrefID)
    if (!disbursement.file) return refuse(noFile)
    if (!way) return refuse('The fulfillment of this disbursement no longer exists.')
    work(disbursement, way)
    return ok()
  })

export const answers: Answers = {
  ...forAdmins({
    'Reports\\GetDisbursements'({ disbursementID, groupByPeriod }, call) {
      if (!isPeriodPattern(groupByPeriod)) return refuse('This is no length of a period.')
      const own = disbursementsOf(actingEmployerID(call))
      const chosen = own.find((each) => each.ID === disbursementID)
      // An ID that isn't among the employer's own still brings the list, with no rows.
      return ok({ disbursements: own.map(listed), rows: chosen ? disbursementRows(chosen, groupByPeriod) : [] })
    },

    'Reports\\DownloadDisbursementFile': onDisbursement(({ file }) => (file ? ok(undefined, { body: file }) : refuse(noFile))),
  }),

  ...forStaff({
    'Reports\\DeleteDisbursement': onDisbursement((disbursement) => {
      const paid = paymentsOf(disbursement)
      // All payments are checked before the first is removed: with two payments and one that must
      // stay, both stay.
      if (paid.some(({ payments }) => payments.some((each) => !each.IsDeletable)))
        return refuse('This disbursement has a payment that can not be deleted. Nothing was deleted.')
      for (const { member, payments } of paid) for (const payment of payments) removePayment(member, payment)
      disbursements.remove(disbursement)
      return ok()
    }),
    'Reports\\RegenerateDisbursement': onFile(makeFile),
    'Reports\\ResendDisbursement': onFile(deliver),
  }),
}
