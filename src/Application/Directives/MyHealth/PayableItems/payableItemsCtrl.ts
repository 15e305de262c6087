/*
 * Fetches the health program's plan as soon as the controller is created and keeps it, with a
 * loading flag, in one reactive object. The same function is part of that object, so the fetch can
 * be repeated.
 */
import { shallowReactive } from 'vue'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import type { BenefitDetails } from '#contract/Plan'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'

const sorry = 'Sorry, we were unable to fetch your details. Please try again.'

/** The plan of the health program. */
export function payableItemsCtrl() {
  const isWanted = useInView()
  const element = shallowReactive({ plan: undefined as BenefitDetails | undefined, loading: false, useOrGetPlan })
  void useOrGetPlan()
  return element

  async function useOrGetPlan() {
    element.loading = true
    const reply = await maskedCall(
      'MyHealth\\GetPayableItems',
      {},
      { cacheSeconds: 600, mask: false, refusal: sorry, onFailure: sorry, isWanted },
    )
    element.loading = false
    if (!reply?.success) return
    // A success may come without a plan; its message is then shown, if still wanted.
    if (reply.payload) element.plan = reply.payload
    else if (isWanted()) service('UI').ShowAlert(reply.message)
  }
}
