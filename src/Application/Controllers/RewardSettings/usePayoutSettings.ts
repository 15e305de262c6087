/*
 * Holds the payout state that the screen shows and keeps outdated replies from overwriting it.
 * Load masks the screen, fetches balances and settings together and asks for the bank link once
 * the settings are in; it ends in either doneInitialProcessing or hasFailed. refresh fetches the
 * same data quietly and reports through onRefreshed, so the caller can keep what is being typed.
 * Both compare their run with latest before they write.
 */
import { shallowReactive } from 'vue'
import { mayLinkBank } from '#app/Controllers/Benefit/payments'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { BenefitsPaymentPrefs } from '#contract/MyBenefits'
import { paymentNotes, type PaymentInfo, type RewardSettings } from '#contract/RewardSettings'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'

interface Listeners {
  onSettings(settings: RewardSettings): void
  /** What is stored, learnt while the member may be typing. */
  onRefreshed(settings: RewardSettings): void
  /** The server has something to tell the member. */
  onNote(note: string): void
}

/** Loads how the member is paid: balances and settings side by side, then the link to the bank, which may have to be set up first. */
export function usePayoutSettings({ onSettings, onRefreshed, onNote }: Listeners) {
  const { afterSetup } = stateParams<{ afterSetup: boolean }>()
  const isInView = useInView()
  const ui = service('UI')
  const loaded = shallowReactive({
    doneInitialProcessing: false,
    hasFailed: false,
    settings: undefined as RewardSettings | undefined,
    payouts: undefined as BenefitsPaymentPrefs | undefined,
    fundingsourcename: '',
    needpaymentconnect: false,
    Load,
    refresh,
  })
  const benefits = useLoad('MyBenefits\\BenefitsPaymentPrefs', {
    cacheSeconds: 600,
    mask: false,
    quiet: true,
    show: (reply) => (loaded.payouts = reply),
  })
  // Load raises it and refresh only reads it. A new Load thus outdates all that began before,
  // while two refreshes leave each other alone.
  let latest = 0
  return loaded

  async function Load() {
    const run = ++latest
    const lasts = noteContext()
    // Asked again after each await: a later Load, another context or leaving the screen makes the
    // reply worthless.
    const isWanted = () => run === latest && lasts() && isInView()
    // settings is not cleared, so the previous ones remain until the new reply replaces them.
    Object.assign(loaded, { doneInitialProcessing: false, hasFailed: false, payouts: undefined })
    // The result of benefits.load is dropped; whether the load counts as whole is up to
    // GetRewardsInfo.
    const [, isWhole] = await ui.masked(() => Promise.all([benefits.load(), GetRewardsInfo(isWanted)]))
    if (isWanted()) Object.assign(loaded, { doneInitialProcessing: isWhole, hasFailed: !isWhole })
  }

  /** Finds out what is stored, without a mask and without a word if that fails. */
  async function refresh() {
    const run = latest
    const [settings, info] = await Promise.all([
      requestAside('RewardSettings\\GetSettings', {}),
      requestAside('RewardSettings\\GetPaymentInfo', {}),
      benefits.refresh(),
    ])
    if (run !== latest) return
    // Each reply is applied by itself, so if one has no payload, what was shown for it stays.
    if (settings?.payload) onRefreshed((loaded.settings = settings.payload))
    if (info?.payload?.hasescrow === 'true') showLink(info.payload)
  }

  /** Whether the screen has all that it needs. */
  async function GetRewardsInfo(isWanted: () => boolean) {
    const reply = await maskedCall('RewardSettings\\GetSettings', {}, { mask: false, onFailure: false, isWanted })
    // A refusal sends the member to the rewards screen, but not when IsAuthenticated is false.
    if (reply?.success === false && reply.IsAuthenticated !== false && isWanted())
      await navigation.go('app.rewards', {}, { reload: true, replace: true })
    if (!reply?.payload || !isWanted()) return false
    loaded.settings = reply.payload
    // Runs before the bank link is asked for, so the split can show while that call is still
    // going.
    onSettings(reply.payload)

    const info = await requestAside('RewardSettings\\GetPaymentInfo', {})
    if (!info?.success || !isWanted()) return false
    // Without escrow the link is empty, and showLink then clears the source name and the connect
    // flag.
    const link = info.payload?.hasescrow === 'true' ? info.payload : {}
    // Setup starts only if the server asks for it, it has not just been done, this member may link
    // a bank and a direct deposit still lacks its customer id.
    if (link.startsetup && !afterSetup && mayLinkBank() && lacksCustomer(reply.payload)) return StartDwollaSetup(isWanted)
    showLink(link)
    return true
  }

  function showLink({ fundingsourcename, note }: PaymentInfo) {
    loaded.fundingsourcename = fundingsourcename ?? ''
    loaded.needpaymentconnect = note === paymentNotes.linkAccount
    // The known notes are signals for the code. Any other text is meant for the member and is
    // passed on.
    if (note && !Object.values(paymentNotes).includes(note)) onNote(note)
  }

  /** The screen that follows knows of it, and shows even if the server asks again. */
  async function StartDwollaSetup(isWanted: () => boolean) {
    const reply = await maskedCall('RewardSettings\\StartPaymentInfo', {}, { mask: false, onFailure: false, isWanted })
    if (!reply || !isWanted()) return false
    if (reply.success) await navigation.go('app.rewardsettings', { afterSetup: true }, { reload: true })
    else await navigation.go('app.account', {}, { replace: true })
    // False on every path, so Load does not report the screen as ready while another one is
    // opening.
    return false
  }
}

/**
 * Number lets an id that arrives as text match as well. Without the constants nothing is a direct
 * deposit.
 */
export const isDirectDeposit = ({ FulfillmentTypeID }: { FulfillmentTypeID: number }) =>
  Number(FulfillmentTypeID) === root.RootData?.Constants?.FulfillmentType.ACH

const lacksCustomer = ({ empPayPrefs }: RewardSettings) => empPayPrefs.some((each) => isDirectDeposit(each) && !each.APICustomerID)
