import { reactive, ref, watch } from 'vue'
import type { MerchOrder } from '#contract/MerchMall'
import { onContext } from '#app/Services/Menu/onContext'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import type { TabScreen } from '#app/Services/UITabs/UITabs'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'

const forStaff = () => !!root.ShowKestrovaAdminTools

/** What the member has done and ordered. */
export default function TimelineCtrl() {
  const { tab } = stateParams<{ tab: string }>()
  /** The tab of the orders then shows, and offers to try again. */
  const hasFailed = ref(false)
  const offersOrders = (): boolean => hasFailed.value || !!screen.MerchOrders?.length
  const screen = reactive({
    /** The tab set has chosen its tab. */
    activeTabSet: false,
    /** Nothing until the server has answered. */
    MerchOrders: undefined as MerchOrder[] | undefined,
    active: 0,
    singleTab: true,
    /** The tabs that have been open: the staff's grids ask for no rows before. */
    opened: new Set<string>(),
    tablist: {
      activities: { index: 0, defaultWeb: true, defaultMobile: true },
      merchandise: { index: 1, dynamic: true, waitForVarOnScope: 'MerchOrders', show: offersOrders },
      devicedata: { index: 2, dynamic: true, showOnMobile: false, show: forStaff },
      workloaddata: { index: 3, dynamic: true, showOnMobile: false, show: forStaff },
    } as TabScreen['tablist'],
    show: (name: string): boolean => service('UITabs').show(screen, name),
  })
  let wanted = Environment.purpose === 'mobile' ? undefined : tab

  on('activeTabSet', () => (screen.activeTabSet = true))
  watch(
    () => screen.active,
    (index) => screen.opened.add((wanted = Object.keys(screen.tablist)[index]!)),
  )
  watch([forStaff, offersOrders], () => service('UITabs').setTabs(screen, wanted), { immediate: true })
  onContext(loadOrders)
  return screen

  async function loadOrders() {
    const reply = await requestAside('MerchMall\\GetMerchOrderHistory', {}, { cacheSeconds: 600 })
    hasFailed.value = !reply
    screen.MerchOrders = (reply?.success && reply.payload) || []
  }
}
