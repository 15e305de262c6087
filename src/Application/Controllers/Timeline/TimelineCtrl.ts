import { reactive } from 'vue'
import type { MerchOrder } from '#contract/MerchMall'
import type { TabScreen } from '#app/Services/UITabs/UITabs'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { on } from '#framework/events'
import { useInView } from '#framework/lifetime'
import { findController, service } from '#framework/modules'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'

/** A tab shows only once this build has its content. */
const has = (controller: string) => !!findController(controller)
const forStaff = (controller: string) => () => !!root.ShowKestrovaAdminTools && has(controller)

/** What the member has done and ordered. */
export default function TimelineCtrl() {
  const { tab } = stateParams<{ tab: string }>()
  const isWanted = useInView()
  const screen = reactive({
    /** The tab set has chosen its tab. */
    activeTabSet: false,
    /** Nothing until the server has answered. */
    MerchOrders: undefined as MerchOrder[] | undefined,
    active: 0,
    singleTab: true,
    tablist: {
      activities: { index: 0, defaultWeb: true, defaultMobile: true },
      merchandise: {
        index: 1,
        dynamic: true,
        waitForVarOnScope: 'MerchOrders',
        show: () => !!screen.MerchOrders?.length && has('MerchTimelineCtrl'),
      },
      devicedata: { index: 2, dynamic: true, showOnMobile: false, show: forStaff('DeviceDataTimelineCtrl') },
      workloaddata: { index: 3, dynamic: true, showOnMobile: false, show: forStaff('WorkloadDataTimelineCtrl') },
    } as TabScreen['tablist'],
    show: (name: string): boolean => service('UITabs').show(screen, name),
  })
  on('activeTabSet', () => (screen.activeTabSet = true))
  service('UITabs').setTabs(screen, tab)
  void loadOrders()
  return screen

  async function loadOrders() {
    const reply = await maskedCall('MerchMall\\GetMerchOrderHistory', {}, { cacheSeconds: 600, mask: false, quiet: true, isWanted })
    screen.MerchOrders = (reply?.success && reply.payload) || []
  }
}
