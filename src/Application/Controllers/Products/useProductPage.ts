/*
 * Gives a product's page a form over the hub's groups and billing flags. A save sends the listed
 * groups, with their plans if the page has any, and puts the stored result back into the hub for
 * the pages that share it.
 */
import { computed, reactive } from 'vue'
import { useForm } from '#app/Services/Forms/useForm'
import { billingFlags, type BillingFlags } from '#contract/FeatureSets'
import type { FeatureSet } from '#contract/Menu'
import type { Plan } from '#contract/Plan'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { useHub } from './hub'

interface Edited {
  groups: FeatureSet[]
  billing: BillingFlags
}

export type ProductPage = ReturnType<typeof useProductPage>

/** A product's page edits a copy of the hub's list. `plansToSend` reads, for a save, which plan goes with a group. */
export function useProductPage(plansToSend?: () => Promise<(group: FeatureSet) => Plan | undefined>) {
  const hub = useHub()
  const form = useForm<Edited>({
    // Gives undefined until the hub has its groups, so the form has no source before then.
    source: () => hub.featuresets && { groups: hub.featuresets, billing: hub.billing },
    read: false,
    // The plans are read first: if that fails, nothing has been sent yet.
    async save({ groups, billing }, { loaded }) {
      const planOf = await plansToSend?.()
      // Groups hidden as archived are left out of the save, as they are out of the page's list.
      const sent = groups.filter(hub.isListed).map((group) => ({ ...group, Plan: planOf?.(group) }))
      // Only flags that differ from the loaded ones are sent. If just `BillEventsOnDemand` was
      // switched, `billing` holds that single key.
      const changedFlags = billingFlags.filter((flag) => billing[flag] !== loaded.billing[flag])
      const stored = await service('FeatureSets').save(sent as FeatureSet[], loaded.groups, {
        billing: Object.fromEntries(changedFlags.map((flag) => [flag, billing[flag]])),
        refused: 'Save failed. Please try again later.',
        changes: sent.some((group) => group.Plan) ? ['plansChanged'] : [],
      })
      Object.assign(hub, { featuresets: stored, billing })
      return { groups: stored, billing }
    },
  })

  return reactive({
    form,
    featuresets: computed(() => form.record?.groups.filter(hub.isListed) ?? []),

    // The messages move from the form to the hub, which stays on screen around the page.
    async SaveFeaturesets() {
      hub.clearAlertMessages()
      const isSaved = await form.save()
      Object.assign(hub, { messagegood: form.messagegood, messagebad: form.messagebad })
      return isSaved
    },

    cancel({ keepsMessages = false } = {}) {
      if (!keepsMessages) hub.clearAlertMessages()
      form.revert()
      void navigation.go('app.companysettings.products')
    },
  })
}
