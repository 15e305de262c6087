/*
 * Decides what a press of the back button does: close the top layer, or else cancel a scan, go
 * back, close the app or open the dashboard, whichever fits the current screen first.
 */
import { closeTopLayer } from '#app/Services/UIKit/layers'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { lifecycle } from '#platform/lifecycle'

declare module '#framework/root' {
  interface Root {
    backButtonClick?: () => void
  }
}

const lastStates = ['app.dashboard', 'app.login', 'app.logout', 'app.upgrade', 'app.error', 'app.needsconfirmation', 'app.tosprivacy']

export function installBackButton() {
  root.backButtonClick = backButtonClick
  lifecycle.onBackButton(backButtonClick)
}

function backButtonClick() {
  if (closeTopLayer()) return
  service('UI').HideMask()
  const { name } = navigation.current
  // On app.upgrade going back isn't even tried: the name is among lastStates, so the press closes
  // the app.
  if (name === 'app.addactivityqr') root.Scan?.cancelScan()
  else if (name !== 'app.upgrade' && navigation.back()) return
  else if (lastStates.includes(name)) lifecycle.closeApp()
  else void navigation.go('app.dashboard')
}
