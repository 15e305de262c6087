/*
 * Joins the product page's form with the plan edits, so that groups and their plans are saved,
 * cancelled and checked for changes together. The form calls `plans.toSend` during its save, and
 * the outcome decides whether the plan edits are dropped or kept. It also sets up the tabs and
 * offers a recalculation of rewards.
 */
import { shallowReactive } from 'vue'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { onContext } from '#app/Services/Menu/onContext'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import type { TabScreen } from '#app/Services/UITabs/UITabs'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { useHub } from './hub'
import { createPlanEdits } from './planEdits'
import { useProductPage } from './useProductPage'

/** The rewards plan of each user group, and beside them the tabs that say how rewards are paid and reported. */
export default function ProductRewardsCtrl() {
  const hub = useHub()
  const plans = createPlanEdits()
  const page = useProductPage(plans.toSend)
  keepEntries(() => plans.hasChanges)

  const tabs = shallowReactive<TabScreen>({
    tablist: {
      rewards: { index: 0, defaultWeb: true },
      fulfillment: { index: 1 },
      taxreportsettings: { index: 2, dynamic: true, show: () => !!root.RootData?.Organization?.HasRewards },
    },
    active: -1,
  })
  const { tab } = stateParams<{ tab: string }>()
  // While `active` is -1 the lookup gives undefined and the tab from the address is used; after
  // that, a new context keeps the tab that is open.
  onContext(() => service('UITabs').setTabs(tabs, Object.keys(tabs.tablist)[tabs.active] ?? tab))

  return {
    tabs,
    page,
    plans,
    get hasChanges() {
      return page.form.hasChanges || plans.hasChanges
    },
    // Compared with false on purpose: a group whose plan was never opened, or not yet judged, has
    // no `isValid` and is not counted.
    get groupsWithInvalidPlan() {
      return page.featuresets.filter((group) => plans.editOf(group)?.isValid === false)
    },

    // After a failed save the plan edits stay, but are marked as unsure, since the server may have
    // stored them before the reply was lost.
    async save() {
      if (await page.SaveFeaturesets()) plans.forget()
      else plans.doubtStored()
    },

    cancel() {
      plans.forget()
      page.cancel()
    },

    // Messages are cleared only once the question is confirmed, so declining leaves the screen as
    // it was.
    async PlanRecalculate() {
      const question =
        'Bring this plan year under the present plans, from its first day on? Unpaid rewards are worked out again, and may become less. Earlier years stay as they are.'
      if (!(await service('UI').Confirm(question, 'Recalculate Organization'))) return
      hub.clearAlertMessages()
      const reply = await maskedCall(
        'CompanySettings\\Products\\RecalculateOrganization',
        {},
        { changes: ['activitiesChanged', 'payoutsChanged'] },
      )
      if (!reply?.success) return
      const count = reply.payload!.changedCount
      hub.messagegood = `Rewards have been recalculated: ${count.toLocaleString('en-US')} ${count === 1 ? 'activity' : 'activities'} changed.`
    },
  }
}
