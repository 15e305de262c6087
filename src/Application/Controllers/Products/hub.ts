import { inject, provide, shallowReactive, type InjectionKey } from 'vue'
import { onContext } from '#app/Services/Menu/onContext'
import { menuKey } from '#app/Services/Portal/context'
import { billingFlags, type BillingFlags } from '#contract/FeatureSets'
import type { FeatureSet } from '#contract/Menu'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'

const key: InjectionKey<ReturnType<typeof provideHub>> = Symbol('products')

export const useHub = () => inject(key)!

/** What is stored of the products, for the hub and the pages drawn inside it. */
export function provideHub() {
  const list = service('FeatureSets').useLoad({ show: (groups) => (hub.featuresets = groups) })
  const hub = shallowReactive({
    list,
    featuresets: undefined as FeatureSet[] | undefined,
    billing: {} as BillingFlags,
    showsArchived: true,
    messagegood: '',
    messagebad: '',
    isListed: (group: FeatureSet): boolean => hub.showsArchived || !group.IsArchived,
    toggleArchivedFeatureSets: (): void => void (hub.showsArchived = !hub.showsArchived),
    clearAlertMessages: (): void => void Object.assign(hub, { messagegood: '', messagebad: '' }),
  })
  provide(key, hub)

  onContext(() => {
    hub.billing = Object.fromEntries(billingFlags.map((flag) => [flag, !!root.RootData?.Organization?.[flag]]))
    void (hub.featuresets ? list.refresh() : list.load())
  })
  // A product's page shows inside the hub, which stays around it.
  on('viewEnter', (state) => state.startsWith('app.companysettings.products') && hub.featuresets && list.refresh())
  // The root data hold the groups too, and the list follows them.
  on('featureSetsChanged', () => void service('Menu').get(menuKey(), { aside: true }))
  on('resourcesChanged', () => void list.refresh())
  return hub
}
