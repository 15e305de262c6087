/*
 * Joins the controllers of three tabs into one screen. The tab with the QR codes depends on its
 * list: it is shown if there are codes or if their load failed.
 */
import { reactive, watch } from 'vue'
import type { TabScreen } from '#app/Services/UITabs/UITabs'
import { service } from '#framework/modules'
import { CommunicationsMarketingCtrl } from './CommunicationsMarketingCtrl'
import { CommunicationsMessagesCtrl } from './CommunicationsMessagesCtrl'
import { CommunicationsQRCtrl } from './CommunicationsQRCtrl'

/** What an organisation needs to promote its programme. */
export default function CommunicationsCtrl() {
  const qr = CommunicationsQRCtrl()
  // After a failure the tab is the place to try again.
  const hasCodes = () => qr.qrlist.length > 0 || qr.list.failed
  const tabs = reactive<TabScreen>({
    active: 0,
    tablist: { marketingmaterials: { index: 0 }, qrcode: { index: 1, dynamic: true, show: hasCodes }, sendmessages: { index: 2 } },
  })
  // When the tab comes or goes, its cached state is dropped. If it goes while it is open, index 1
  // would point at a hidden tab, so the first one is opened.
  watch(hasCodes, (shows) => {
    service('UITabs').invalidateCache('qrcode')
    if (!shows && tabs.active === 1) tabs.active = 0
  })
  return { tabs, marketing: CommunicationsMarketingCtrl(), qr, messages: CommunicationsMessagesCtrl() }
}

export type CommunicationsScreen = ReturnType<typeof CommunicationsCtrl>
