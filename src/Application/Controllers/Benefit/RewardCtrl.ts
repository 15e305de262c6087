/*
 * Loads the member's payouts for the Rewards tab and deletes single payments. A payoutsChanged
 * event loads the list anew, whether it comes from the deletion here or from elsewhere.
 */
import type { EmployeePayment } from '#contract/MyBenefits'
import { onContext } from '#app/Services/Menu/onContext'
import { deleteRecord } from '#app/Services/UIKit/deleteRecord'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { usePayouts } from './usePayouts'

/** The Rewards tab: what is pending, and what was paid. */
export function RewardCtrl() {
  const { payouts, loader } = usePayouts('#tabRewards')
  // On the phone the first load waits for the event that BenefitCtrl sends 500 ms after its setup.
  if (Environment.purpose === 'mobile') on('entered-benefits', loader.load)
  else onContext(loader.load)
  // What a deleted payment held is pending again.
  on('payoutsChanged', loader.load)
  return { payouts, loader, PaymentDelete }

  async function PaymentDelete({ EmployeePaymentID, EscrowStatementID }: EmployeePayment) {
    const question = 'Are you sure you want to permanently delete this payment and all the EmployeeActivityPayments associated with it?'
    const warning =
      `WARNING: Please note that all Escrow Statements starting with EscrowStatementID ${EscrowStatementID} will be automatically recalculated. ` +
      'It is up to you to notify the customer.'
    // The phone's dialogs show plain text.
    const gap = Environment.purpose === 'mobile' ? '\n\n' : '<br><br>'
    if (!(await service('UI').Confirm(EscrowStatementID ? question + gap + warning : question, 'Delete Payment'))) return
    const isListed = (each: EmployeePayment) => each.EmployeePaymentID === EmployeePaymentID
    // The isGone check reloads the list and counts the payment as deleted only if that reload
    // succeeded and its ID is no longer listed.
    const isGone = await deleteRecord(
      'MyBenefits\\PaymentDelete',
      { employeePaymentID: EmployeePaymentID },
      { changes: ['payoutsChanged'], isGone: async () => (await loader.refresh()) && !payouts.PaymentHistory?.some(isListed) },
    )
    // The list is replaced, not spliced: payouts is shallowly reactive, so a change inside the
    // array would not redraw the screen.
    if (isGone) payouts.PaymentHistory = payouts.PaymentHistory?.filter((each) => !isListed(each))
  }
}
