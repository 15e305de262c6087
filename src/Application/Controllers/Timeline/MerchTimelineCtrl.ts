import { shallowReactive, watch } from 'vue'
import type { MerchOrder } from '#contract/MerchMall'
import { onContext } from '#app/Services/Menu/onContext'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { on } from '#framework/events'
import { root } from '#framework/root'

declare module '#framework/events' {
  interface Events {
    /** An order has been placed, or may have been; or the supplier has news of one. */
    ordersChanged: []
  }
}

/** What the member has ordered in the mall. */
export default function MerchTimelineCtrl() {
  const screen = shallowReactive({
    MerchOrders: undefined as MerchOrder[] | undefined,
    loader: useLoad('MerchMall\\GetMerchOrderHistory', { cacheSeconds: 600, mask: false, show }),
    refreshOrder: (merchOrderID: number) =>
      maskedCall('MerchMall\\RefreshMerchOrderData', { merchOrderID }, { changes: ['ordersChanged'] }),
  })
  watch(
    () => root.RootData?.Individual?.EmployeeID,
    () => show(),
  )
  onContext(screen.loader.load)
  on('ordersChanged', screen.loader.load)
  return screen

  function show(orders?: MerchOrder[]) {
    screen.MerchOrders = orders
  }
}
