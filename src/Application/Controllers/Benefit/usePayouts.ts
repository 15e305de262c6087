import { shallowReactive } from 'vue'
import type { BenefitsPaymentPrefs, EmployeePaymentPref } from '#contract/MyBenefits'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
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
export interface Payouts extends BenefitsPaymentPrefs {
  readonly EmpPaymentPrefs?: EmployeePaymentPref[]
  /** A direct deposit has no bank account to go to, and the member can link one. */
  needpaymentconnect?: boolean
}

/** What waits for the member and what was paid, loaded under the mask of one element. */
export function usePayouts(mask: string | false) {
  const { payouts, show } = createPayouts()
  const loader = useLoad('MyBenefits\\BenefitsPaymentPrefs', { cacheSeconds: 600, mask, show })
  return { payouts, loader }
}

/** The payouts as a screen shows them, and how a reply becomes them. */
export function createPayouts() {
  const payouts: Payouts = shallowReactive({
    // The root data, which know the mall, may come later than the list.
    get EmpPaymentPrefs() {
      return (
        payouts.EmployeePaymentPrefs && inDisplayOrder(payouts.EmployeePaymentPrefs, root.RootData?.Constants?.DisbursementType.CatalogAPI)
      )
    },
  })
  let last: BenefitsPaymentPrefs = {}
  return { payouts, show }

  function show(payload: BenefitsPaymentPrefs = {}) {
    const prefs = [...(payload.EmployeePaymentPrefs ?? [])]
    const PaymentHistory = [...(payload.PaymentHistory ?? [])].reverse()
    // What this reply lacks is gone.
    const blank = Object.fromEntries(Object.keys(last).map((name) => [name, undefined]))
    last = payload
    Object.assign(payouts, { ...blank, ...payload, EmployeePaymentPrefs: prefs, PaymentHistory, needpaymentconnect: false })
    for (const pref of prefs) if (pref.IsDirectDepositType) void checkBank(prefs)
  }

  async function checkBank(prefs: EmployeePaymentPref[]) {
    const reply = await requestAside('RewardSettings\\GetPaymentInfo', {})
    if (!reply?.payload || prefs !== payouts.EmployeePaymentPrefs) return
    const { hasescrow, fundingsourcename } = reply.payload
    payouts.needpaymentconnect = hasescrow === 'true' && !fundingsourcename
  }
}
