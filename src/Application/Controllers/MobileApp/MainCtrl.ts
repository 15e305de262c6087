/*
 * Decides on each rootDataReady whether the member may see the dashboard or must go to another
 * screen first. The gate, pass, waits for the device's information, then checks the version, the
 * terms and the closed account in that order, and otherwise calls welcome. Retry and help share
 * one timer, stopWaiting, which ends with the screen. root.firstTimeInMain outlives the screen and
 * tells the first opening from later ones.
 */
import { onScopeDispose, reactive } from 'vue'
import type { Individual } from '#contract/Menu'
import { local } from '#app/Apps/Local'
import { isOutdated, minimumVersion } from '#app/Services/MobileUX/minimumVersion'
import { renewClosedAccount } from '#app/Services/MobileUX/rootData'
import { utility } from '#app/Utility'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { after } from '#framework/timers'
import { deviceInformation } from '#platform/device'
import { exposeNavigation } from './exposeNavigation'

declare module '#framework/root' {
  interface Root {
    /** No dashboard has opened in this run yet: an open check-in, or a closed account, may still lead to its own screen. */
    firstTimeInMain?: boolean
  }
}

/**
 * Retries 0 to 20 wait 500 ms each, so the gate goes on without a device after 10.5 seconds.
 */
const lastRetry = 20

/** The dashboard, and the gate before it: nobody stays with an app that is too old or without having agreed to the terms. */
export default function MainCtrl() {
  // Who comes back has seen the help that the address names.
  let showhelp = navigation.current.cameBack ? undefined : stateParams<{ showhelp: string }>().showhelp
  const screen = reactive({
    PageServ: service('PageServ'),
    limitActivityList: 3,
    /** Where the dashboard's lists put what they have loaded. */
    timeline: {} as Record<string, unknown>,
    brandingimage: hiddenLogo(),
  })
  let stopWaiting = () => {}
  // Wrapped in a function, so that the timer pending at the end is stopped, not the empty one of
  // now.
  onScopeDispose(() => stopWaiting())

  navigation.clearCache()
  navigation.clearHistory()
  exposeNavigation()
  // Only sets what is undefined: a false from an earlier dashboard or from InactiveCtrl stays.
  root.firstTimeInMain ??= true
  on('rootDataReady', () => pass(0))
  // The data may have come before this screen, and then no event would start the gate.
  if (root.RootData?.Individual) pass(0)
  void renewClosedAccount()
  return screen

  function pass(retries: number) {
    const individual = root.RootData?.Individual
    if (!individual) return
    // A new pass replaces a waiting retry or help, so that no two run side by side.
    stopWaiting()
    if (!deviceInformation() && retries <= lastRetry) {
      utility.Log('mainCtrlStart', 'No Device Info found yet. Restarting main controller.', { retries })
      stopWaiting = after(500, () => pass(retries + 1))
      return
    }
    if (!deviceInformation()) utility.Error('No Device Info found after 20 retries. Attempting to continue without it...', { retries })

    // An outdated app comes first, even if the terms are due as well. The closed account counts
    // only on the first opening, and only if the flag is really false, not missing.
    if (isOutdated(individual)) demandUpgrade(individual)
    else if (individual.PromptForTOSAgreement) demandAgreement()
    else if (root.firstTimeInMain && individual.EligibleAndActive === false && !individual.SpoofedByAdmin)
      void navigation.go('app.inactive')
    else welcome()
  }

  function welcome() {
    // Has to come before the next line, which would turn the argument to false.
    service('GeoTrackerVexel').FixOpenCheckin(root.firstTimeInMain!)
    root.firstTimeInMain = false
    screen.brandingimage = hiddenLogo()
    void showLogo()
    // A further pass within 1.5 seconds starts this wait anew; once shown, showhelp is empty and
    // the help does not return.
    if (showhelp) stopWaiting = after(1500, showHelp)
  }

  function showHelp() {
    root.ShowHelp?.(showhelp)
    showhelp = undefined
  }

  async function showLogo() {
    const brand = await service('Branding').Load()
    // Without a brand the logo keeps its opacity of 0.
    if (!brand) return
    root.branding = brand
    screen.brandingimage = { width: 151, src: brand.LargeLogoUrl ?? '', opacity: 1 }
  }
}

const hiddenLogo = () => ({ src: '', width: 151, opacity: 0 })

function demandUpgrade(individual: Individual) {
  utility.Log('forceUpgrade', 'Old app version detected, forcing upgrade.', {
    current: local.CurrentVersion,
    minversion: minimumVersion(individual),
    empID: individual.EmployeeID,
  })
  void navigation.go('app.upgrade', {}, { reload: true })
}

function demandAgreement() {
  navigation.startAnew({ disableAnimate: true })
  void navigation.go('app.tosprivacy', {}, { reload: true })
}
