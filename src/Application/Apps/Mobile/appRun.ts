/*
 * Brings the phone app up step by step: the API origin first, then the values on the root, then
 * the listeners and watchers. When the origin can't be stored, the start ends with just the view
 * listeners in place.
 */
import { openReadMoreOnTap } from '#app/Controllers/Global/readMore'
import { service } from '#framework/modules'
import { after } from '#framework/timers'
import { lifecycle } from '#platform/lifecycle'
import { installApiOrigin } from './apiOrigin'
import { installBackButton } from './backButton'
import { installDeepLinks } from './deepLinks'
import { installDeviceInformation } from './deviceInformation'
import { installHolds, installLoginGuard } from './loginGuard'
import { installPauseAndResume } from './pauseAndResume'
import { installRootValues } from './rootValues'
import { installScan } from './scan'
import { watchSideMenu } from './sideMenuWatch'
import { setUpEachView } from './viewEntry'

/** Starts the phone app, and installs what lives for the whole run. */
export async function appRun() {
  const originIsKnown = installApiOrigin()
  // Comes before the await, so that a screen entered while the store is still being read isn't
  // missed; its member set-up waits for the same promise.
  setUpEachView(originIsKnown)
  if (!(await originIsKnown)) return

  installRootValues()
  service('MobileUX').loadExternalJS()
  installDeepLinks()
  lifecycle.showKeyboardBar()
  // Not awaited, so that a slow native answer doesn't hold up the steps below.
  void installDeviceInformation()
  service('Notifications').TryRegister()
  after(2000, lifecycle.hideSplash)
  void service('KvCookies').loadFromStorage()
  installPauseAndResume()
  installScan()
  installBackButton()
  installLoginGuard()
  installHolds()
  watchSideMenu()
  openReadMoreOnTap()
}
