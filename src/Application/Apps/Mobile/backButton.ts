import { closeTopModal } from '#app/Services/UIKit/modals'
import { sideMenu } from '#app/Services/MobileUX/sideMenu'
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
  if (closeTopModal() || closeMenu()) return
  service('UI').HideMask()
  const { name } = navigation.current
  if (name === 'app.addactivityqr' || root.Scan?.isRunning) root.Scan?.cancelScan()
  else if (navigation.back()) return
  else if (lastStates.includes(name)) lifecycle.closeApp()
  else void navigation.go('app.dashboard')
}

function closeMenu() {
  const wasOpen = sideMenu.open
  sideMenu.open = false
  return wasOpen
}
