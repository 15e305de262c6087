import { onScopeDispose, reactive, watch } from 'vue'
import type { TabScreen } from '#app/Services/UITabs/UITabs'
import { broadcast } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { stateParams } from '#framework/screens'
import { after } from '#framework/timers'
import { EarningsCtrl } from '../Earnings/EarningsCtrl'
import { RewardCtrl } from './RewardCtrl'

declare module '#framework/events' {
  interface Events {
    /** The rewards page has come to rest on the phone. */
    'entered-benefits': []
  }
}

/** My Rewards: what the member has earned, how the plan pays, and what is paid out. */
export default function BenefitCtrl() {
  const { tab, hash } = stateParams<{ tab: string; hash: string }>()
  const earnings = EarningsCtrl()
  const rewards = RewardCtrl()
  const benefit = reactive({
    /** The tab set has chosen its tab, which it can once the first earnings are there. */
    activeTabSet: false,
    isPlanShown: false,
    active: 0,
    tablist: {
      earnings: { index: 0, defaultWeb: true, defaultMobile: true, dynamic: true, show: () => !!earnings.showEarningsTab },
      rewardsplan: { index: 1 },
      // Whoever comes back has most likely been to the settings or the mall.
      rewards: { index: 2, defaultMobile: navigation.current.cameBack },
    } as TabScreen['tablist'],
  })

  const choosing = new Promise<void>((chosen) => {
    watch(
      () => earnings.showEarningsTab,
      () => {
        service('UITabs').setTabs(benefit, tab)
        benefit.activeTabSet = true
        chosen()
      },
    )
    // The frame takes the screen away when the member can't be loaded, and its "Try Again" must be within reach.
    onScopeDispose(chosen)
  })
  void service('UI').masked(() => choosing)
  if (Environment.purpose === 'mobile') after(500, () => broadcast('entered-benefits'))

  scrollWhen(() => benefit.isPlanShown, 'rewardsplan', -100)
  scrollWhen(() => !!rewards.payouts.PaymentHistory, 'rewards', -50)
  return { benefit, earnings, rewards }

  /** Leads to what the address names, once it is drawn and its tab is the chosen one. */
  function scrollWhen(isDrawn: () => boolean, name: string, offset: number) {
    const anchor = navigation.current.fragment || hash
    const scroll = () => anchor && benefit.active === benefit.tablist[name]!.index && service('scrollhash').scroll(anchor, offset)
    watch(() => benefit.activeTabSet && isDrawn(), scroll, { once: true })
  }
}
