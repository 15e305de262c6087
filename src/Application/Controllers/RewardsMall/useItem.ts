import { shallowReactive, watch } from 'vue'
import type { MerchBaseData, MerchItem } from '#contract/MerchMall'
import { onContext } from '#app/Services/Menu/onContext'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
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

/** The item that the address names, with the base data: what was handed over, or else the server's. */
export function useItem() {
  const handed = stateParams<ItemParams>()
  const isWanted = useInView()
  const item = shallowReactive({ product: undefined as MerchItem | undefined, data: {} as MerchBaseData, failed: false, getItemByID })
  let latest = 0

  watch(
    () => root.RootData?.Individual?.EmployeeID,
    (_, before) => before && (item.product = undefined),
    { flush: 'sync' },
  )
  onContext(getItemByID)
  on('showAdminToolsUpdated', getItemByID)
  return item

  async function getItemByID() {
    const run = ++latest
    if (!hasAccess()) return
    const data = ifCurrent(handed.data)
    if (data && handed.product) return void Object.assign(item, { product: handed.product, data })

    const params = { merchItemID: handed.merchItemID ?? '', getBaseData: !data }
    const reply = await maskedCall('MerchMall\\GetMerchItemDetails', params, {
      cacheSeconds: 600,
      quiet: true,
      onFailure: false,
      errorScreen: !item.product,
      isWanted,
    })
    if (run !== latest) return
    item.failed = !reply?.payload
    if (reply?.success && reply.payload)
      Object.assign(item, { product: reply.payload.Item, data: data ?? noteBaseData(reply.payload.baseData ?? {}) })
    else if (reply && isWanted()) {
      await navigation.go('app.rewardsmall', {}, { replace: true })
      service('UI').ShowAlert(reply.message || 'Error', 'No Item Selected')
    }
  }
}
