import { shallowReactive } from 'vue'
import type { BenefitsPaymentPrefs, EmployeePaymentPref } from '#contract/MyBenefits'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { root } from '#framework/root'
import { inDisplayOrder } from './payments'

declare module '#framework/events' {
  interface Events {
    /** A payment has come or gone, or the member is paid in another way now. */
    payoutsChanged: []
  }
}

/** The lists are missing until they have been loaded; payments come newest first. */
export interface Payouts extends Omit<BenefitsPaymentPrefs, 'EmployeePaymentPrefs'> {
  EmpPaymentPrefs?: EmployeePaymentPref[]
  /** A direct deposit has no bank account to go to. */
  needpaymentconnect?: boolean
}

/** What waits for the member and what was paid, loaded under the mask of one element. */
export function usePayouts(mask: string | false) {
  const payouts = shallowReactive<Payouts>({})
  const loader = useLoad('MyBenefits\\BenefitsPaymentPrefs', { cacheSeconds: 600, mask, show })
  return { payouts, loader }

  function show({ PlanObjectives = [], EmployeePaymentPrefs = [], PaymentHistory = [], HasFulfillmentChoices }: BenefitsPaymentPrefs = {}) {
    const EmpPaymentPrefs = inDisplayOrder(EmployeePaymentPrefs, root.RootData?.Constants?.DisbursementType.CatalogAPI)
    Object.assign(payouts, { PlanObjectives, EmpPaymentPrefs, PaymentHistory: [...PaymentHistory].reverse(), HasFulfillmentChoices, needpaymentconnect: false })
    for (const pref of EmpPaymentPrefs) if (pref.IsDirectDepositType) void checkBank(EmpPaymentPrefs)
  }

  async function checkBank(prefs: EmployeePaymentPref[]) {
    const reply = await maskedCall('RewardSettings\\GetPaymentInfo', {}, { mask: false, quiet: true, onFailure: false })
    if (reply?.payload && prefs === payouts.EmpPaymentPrefs) payouts.needpaymentconnect = !reply.payload.fundingsourcename
  }
}
