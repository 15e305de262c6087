import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { shutMenu } from './menuDrag'

export function LogoutCtrl() {
  shutMenu()
  navigation.startAnew()
  // This screen is empty: who stays signed in goes on from the dashboard, and still acts for the same member.
  service('ViewUtilities').LogOut(() => void navigation.go('app.dashboard'))
}
