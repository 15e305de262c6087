/*
 * Loads one item and the base data that go with it, and holds both in a shallow reactive object.
 * At the checkout, a product handed over fills the object first, provided that its base data are
 * still the latest noted. The context hook, the admin tools event and the screens themselves all
 * load through `getItemByID`, which also sets the flags and leaves for the mall when refused.
 */
import { shallowReactive, watch } from 'vue'
import type { MerchBaseData, MerchItem } from '#contract/MerchMall'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { on } from '#framework/events'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { ifCurrent, noteBaseData } from './baseData'
import { hasAccess } from './paying'

export interface ItemParams {
  merchItemID: string
  product: MerchItem & { merchOptionID?: string }
  data: MerchBaseData
}

/**
 * The item that the address names, with the base data. The checkout shows at once what was handed over, and asks at each
 * entry what the item costs now.
 */
export function useItem({ isCheckout = false } = {}) {
  const handed = stateParams<ItemParams>()
  const data = ifCurrent(handed.data)
  const isInView = useInView()
  const item = shallowReactive({
    product: isCheckout && data ? handed.product : undefined,
    data: data ?? {},
    /** It is as the server knew it when the screen was entered. */
    isCurrent: false,
    failed: false,
    getItemByID,
  })
  const loader: Load = useLoad('MerchMall\\GetMerchItemDetails', {
    // Outside the checkout, base data are requested only if those handed over are no longer
    // current, which is checked anew at each load.
    params: () => ({ merchItemID: handed.merchItemID ?? '', getBaseData: isCheckout || !ifCurrent(handed.data) }),
    cacheSeconds: isCheckout ? undefined : 600,
    mask: item.product && false,
    quiet: true,
    errorScreen: true,
    isShown: () => !!item.product,
    show: ({ Item, baseData }) => Object.assign(item, { product: Item, data: baseData ? noteBaseData(baseData) : (handed.data ?? {}) }),
  })
  // Counts the runs, so that an older one finishing late neither sets flags nor navigates.
  let latest = 0

  // `before` is undefined when the member first becomes known, so the product handed over survives
  // that moment.
  watch(
    () => root.RootData?.Individual?.EmployeeID,
    (_, before) => before && (item.product = undefined),
    { flush: 'sync' },
  )
  onContext(getItemByID)
  on('showAdminToolsUpdated', getItemByID)
  return item

  async function getItemByID() {
    if (!hasAccess()) return
    const run = ++latest
    Object.assign(item, { isCurrent: false, failed: false })
    const isLoaded = await loader.load()
    if (run !== latest) return
    Object.assign(item, { isCurrent: isLoaded, failed: !isLoaded })
    // Other failures stay on the screen with `failed` set; only a refusal leads away, and only
    // while the screen is in view.
    if (!loader.refused || !isInView()) return
    await navigation.go('app.rewardsmall', {}, { replace: true })
    service('UI').ShowAlert(loader.message || 'Error', 'No Item Selected')
  }
}
