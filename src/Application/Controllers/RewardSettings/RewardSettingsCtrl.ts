/*
 * Keeps the loaded settings apart from what the member edits, so that a reload or a failed save
 * does not wipe what was typed. Settings come in through usePayoutSettings: onSettings serves a
 * full load, onRefreshed a quiet one, and both renew loadedSplit, the baseline that hasEntries and
 * listToSave compare with. The three saving methods go through write, which marks the work under
 * way and hands entries that were not saved to whichever screen takes them over. After a success
 * they load again, so the screen shows what is stored and not what was sent.
 */
import { computed, reactive, shallowRef, watch } from 'vue'
import { isSame } from '#app/Services/Forms/changes'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { onContext } from '#app/Services/Menu/onContext'
import { maskedCall, type CallOptions } from '#app/Services/UIKit/maskedCall'
import { useUnderWay } from '#app/Services/UIKit/underWay'
import type { UnifyResponse } from '#contract/envelope'
import type { RewardSettings } from '#contract/RewardSettings'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { bankAccountFault, emptyBankAccount, type BankAccount } from './bankAccount'
import { changed, counted, listToSave, splitOf, type Change, type Entry, type Split } from './split'
import { usePayoutSettings } from './usePayoutSettings'

export type RewardSettingsScreen = ReturnType<typeof RewardSettingsCtrl>

/** What the member has typed, and where. */
interface Entries {
  /**
   * Both flags travel with the entries, so a screen that takes them over reopens in edit mode or
   * with the bank form showing.
   */
  vm: { viewOnly: boolean; manualBankHidden: boolean }
  currentSettings: Split
  manualBankSettings: BankAccount
}

const notSaved = 'Your reward settings could not be saved.'
const notRemoved = 'We were not able to update your payment information at this time.\nPlease try again later or contact support'

/**
 * While the constants are not there the id is undefined, and then no type counts as the charities.
 */
const storedSplit = (settings: RewardSettings) => splitOf(settings, root.RootData?.Constants?.FulfillmentType.CharitableDonation)

/** How a member's rewards are split, and the bank account that direct deposits go to. */
export default function RewardSettingsCtrl() {
  const ui = service('UI')
  const isInView = useInView()
  // Why a save was refused says more than a note that stood there before it.
  const loaded = usePayoutSettings({ onSettings, onRefreshed, onNote: (note) => (screen.messagebad ||= note) })
  const writing: CallOptions = { quiet: true, changes: ['payoutsChanged'], findOut: loaded.refresh }
  let loadedSplit: Split = {}
  // Starts undefined, so the first context with an EmployeeID differs from it and triggers the
  // first Load.
  let shownMember: number | undefined
  const underWay = useUnderWay<Entries>('reward settings')
  // Holds entries taken over from an earlier save until settings are there to check them against;
  // showUnsent empties it.
  let unsent: Entries | undefined

  const screen = reactive({
    loaded,
    vm: { viewOnly: true, manualBankHidden: true },
    messagegood: '',
    messagebad: '',
    currentSettings: shallowRef<Split>({}),
    manualBankSettings: emptyBankAccount(),
    get saveButtonDisabled(): boolean {
      return underWay.isOn
    },
    HasFulfillmentChoices: computed(() => !!root.RootData?.Individual?.HasFulfillmentChoices),
    NotSetActivityTypes: computed(() =>
      (loaded.settings?.ActivityTypeIDsNotSet ?? []).flatMap(
        (id) => root.RootData?.ActivityTypes?.find((each) => each.ActivityTypeID === Number(id)) ?? [],
      ),
    ),

    changeSettings: (): void => void (screen.vm.viewOnly = false),
    // The split is replaced whole, which is what a shallowRef notices. It also stays a plain
    // object: structuredClone in changed would throw on a reactive proxy.
    changeSplit: (change: Change): void => void (screen.currentSettings = changed(screen.currentSettings, change)),
    saveSettings,
    redeemMerchMall,

    AddBankingInfo: (): void => void (screen.vm.manualBankHidden = false),
    backManualBank: (): void => void (screen.vm.manualBankHidden = true),
    saveManualBank,
    RemovePaymentInfoConfirm: () =>
      ui.Confirm('Are you sure you want to remove your bank account?', 'Connect directly', () => void RemovePaymentInfo()),
    // Going back closes an open bank form first, and leaves the screen only when there is none.
    RewardsGoBack: (): void => void (screen.vm.manualBankHidden ? navigation.back() : screen.backManualBank()),
  })

  // What is being saved goes on wherever the member goes.
  keepEntries(() => (!underWay.isOn || underWay.isEarlier) && hasEntries())
  // With settings at hand the entries show at once; otherwise onSettings shows them when the first
  // load arrives.
  underWay.takeOver((entries) => {
    // A newer choice holds.
    if (!hasEntries()) unsent = entries
    if (loaded.settings) showUnsent(loaded.settings)
    return true
  })
  // An earlier save that has just ended may have changed what is stored, so the baseline is
  // fetched again.
  watch(
    () => underWay.isEarlier,
    (isOn) => isOn || void loaded.refresh(),
  )
  // A fresh context of the same member must not cost them what they have typed.
  onContext(() => {
    const { EmployeeID } = root.RootData?.Individual ?? {}
    if (EmployeeID !== shownMember) void loaded.Load()
    shownMember = EmployeeID
  })
  return screen

  function onSettings(settings: RewardSettings) {
    // The order matters: the bank form is emptied before showUnsent fills it, or the entries taken
    // over would be lost.
    onRefreshed(settings)
    screen.manualBankSettings = emptyBankAccount()
    screen.vm.manualBankHidden = true
    showUnsent(settings)
  }

  function showUnsent(settings: RewardSettings) {
    if (!unsent) return
    // vm is merged into the screen's own object, the rest replaces whole fields. The flags must be
    // set before onRefreshed, which drops the split if viewOnly is still true.
    const { vm, ...entries } = unsent
    unsent = undefined
    Object.assign(screen.vm, vm)
    Object.assign(screen, entries)
    onRefreshed(settings)
  }

  /** What was entered stays, unless some of it is no longer offered: that would have no place on the screen. */
  function onRefreshed(settings: RewardSettings) {
    loadedSplit = storedSplit(settings)
    const isOffered = (entry: Entry) => !!loadedSplit[entry.FulfillmentTypeID]?.pref[entry.DisbursementTypeID]
    // Only counted entries are tested. If the member gave 30 to an entry whose type is missing
    // from the new settings, the whole edit gives way to the stored split.
    const stays = !screen.vm.viewOnly && counted(screen.currentSettings).every(isOffered)
    // Types that are new in the settings come from loadedSplit, while those the member has already
    // seen keep the edited state.
    screen.currentSettings = stays ? { ...loadedSplit, ...screen.currentSettings } : loadedSplit
  }

  function hasEntries() {
    // Outside edit mode the split cannot hold entries, whatever it contains. The bank form counts
    // as soon as one field differs from empty.
    const hasSplit = !screen.vm.viewOnly && !isSame(screen.currentSettings, loadedSplit)
    return hasSplit || !isSame({ ...screen.manualBankSettings }, emptyBankAccount())
  }

  function tell(messagegood: string, messagebad: string) {
    Object.assign(screen, { messagegood, messagebad })
  }

  /** One write at a time. It clears the notice of the one before. Who has left the screen still hears of a refusal, and nothing more follows. */
  async function write(send: () => Promise<UnifyResponse<undefined> | undefined>) {
    // Callers take undefined as a sign to stop: no notice, no reload.
    if (underWay.isOn) return undefined
    // Begins before the first await, so a second click already finds isOn set.
    const ends = underWay.begin()
    tell('', '')
    const reply = await send()
    // Read after the reply, so that what was typed during the save is kept too.
    const { vm, currentSettings, manualBankSettings } = screen
    // A success, or a form with nothing in it, hands over nothing.
    ends(reply?.success || !hasEntries() ? undefined : { vm, currentSettings, manualBankSettings })
    if (isInView()) return reply
    if (reply && !reply.success) ui.ShowAlert(notSaved)
  }

  async function saveSettings(callback?: () => unknown) {
    // Built before write is called, so the request holds the split as it was at the click.
    const empPayPrefsArray = listToSave(screen.currentSettings, loadedSplit, loaded.settings?.empPayPrefs ?? [])
    const reply = await write(() => maskedCall('RewardSettings\\SaveRewardSettings', { empPayPrefsArray }, writing))
    if (!reply) return
    if (reply.success) tell('Your changes have been saved.', '')
    else tell('', reply.message || notSaved)
    // Has to come before Load: with viewOnly set, onRefreshed takes the stored split instead of
    // keeping the edited one. A refusal leaves the member editing.
    screen.vm.viewOnly ||= reply.success
    await Promise.all([reply.success && loaded.Load(), callback?.()])
  }

  /** Whoever has left can still order, but no longer save a choice. */
  function redeemMerchMall() {
    // Handed to saveSettings as its callback, so the mall opens once the reply is in. IsActive
    // must be exactly false to skip the save; undefined still saves.
    const openMall = () => navigation.go('app.rewardsmall', {}, { reload: true })
    return root.RootData?.Individual?.IsActive === false ? openMall() : saveSettings(openMall)
  }

  async function saveManualBank() {
    const fault = bankAccountFault(screen.manualBankSettings)
    if (fault) return ui.ShowAlert(fault)
    const { type, routing, account: acct } = screen.manualBankSettings
    const reply = await write(() => maskedCall('RewardSettings\\SavePaymentInfo', { type, routing, acct }, writing))
    if (!reply) return
    // The form stays open and filled, so the numbers can be corrected. After a success Load
    // empties it through onSettings.
    if (!reply.success) return ui.ShowAlert('Your account information is invalid.  Please verify your routing and account numbers.')
    screen.backManualBank()
    await loaded.Load()
  }

  async function RemovePaymentInfo() {
    const reply = await write(() => maskedCall('RewardSettings\\RemovePaymentInfo', {}, writing))
    if (reply && !reply.success) tell('', reply.message || notRemoved)
    else if (reply) await loaded.Load()
  }
}
