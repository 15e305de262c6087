import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { forgetActedAs } from './forgetActedAs'
import { shutMenu } from './menuDrag'

export function LogoutCtrl() {
  shutMenu()
  navigation.startAnew()
  forgetActedAs()
  // This screen is empty: who stays signed in goes on from the dashboard.
  service('ViewUtilities').LogOut(() => void navigation.go('app.dashboard'))
}
