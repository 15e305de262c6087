import { computed, reactive, shallowRef, watchEffect } from 'vue'
import type { BenefitDetails, PlanObjectID } from '#contract/Plan'
import { setupIPATBunches } from '#app/Services/BenefitPlanUtilities/BenefitPlanUtilities'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { on } from '#framework/events'
import { onReturn, useInView, useReturn } from '#framework/lifetime'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { layOut } from './layout'

export interface PlanViewerProps {
  /** Shown as it is, also while it is being edited. */
  plan?: BenefitDetails | null
  /** The plan to load; without either, the member's own. */
  planid?: PlanObjectID | null
  placement?: string
  /** The tab of its page that it stands in, for direct links. */
  tab?: string
}

const unavailable = 'Sorry, we were unable to fetch your benefit details. Please try again.'

/** Starts at once, since it also shows where nobody is signed in; what needs the root data follows when they come. */
export function planViewerCtrl(props: PlanViewerProps, element: () => Element | undefined) {
  const loaded = shallowRef<BenefitDetails>()
  const failed = shallowRef(false)
  const isInView = useInView()
  const isReturning = useReturn()

  const plan = computed(() => {
    const record = props.plan ?? loaded.value
    return record && reactive(record)
  })
  watchEffect(() => plan.value && prepare(plan.value))
  const layout = computed(
    () => plan.value && layOut(plan.value, root.RootData?.Constants?.ConditionOperator, !!root.ShowKestrovaAdminTools),
  )

  async function useOrGetPlan() {
    if (props.plan) return
    const quietly = !!loaded.value && isReturning()
    if (!quietly) failed.value = false
    const lasts = noteContext()
    const isConfiguring = props.placement === 'product-rewards'
    const params = { ...(props.planid && { planID: props.planid }), ...(isConfiguring && { isConfiguring }) }
    const reply = await maskedCall('MyBenefits\\BenefitDetails', params, {
      cacheSeconds: isConfiguring ? 0 : 600,
      mask: !quietly && element(),
      quiet: true,
      onFailure: false,
    })
    if (!lasts() || (quietly && !reply?.success)) return
    loaded.value = (reply?.success && reply.payload) || undefined
    failed.value = !loaded.value
    if (failed.value && isInView()) service('UI').ShowAlert(reply?.success ? reply.message : reply?.message || unavailable)
  }

  on('plansChanged', useOrGetPlan)
  onReturn(useOrGetPlan)
  return { plan, layout, failed, useOrGetPlan }
}

function prepare(plan: BenefitDetails) {
  plan.showHomeGymNote = !!root.RootData?.Individual?.CurrentUserAllowHomeGyms
  // An edit may have moved an entry out of its bunch.
  for (const entry of [...(plan.EarningsPlanActivityTypes ?? []), ...(plan.RequirementsPlanActivityTypes ?? [])]) {
    delete entry.requiresBunchHeader
    delete entry.firstUnbunched
    delete entry.lastBenefitLine
  }
  setupIPATBunches(plan)
}
