/*
 * Closes the menu and resets navigation and the acted-as choice before logging out.
 */
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { forgetActedAs } from './forgetActedAs'
import { shutMenu } from './menuDrag'

export function LogoutCtrl() {
  shutMenu()
  navigation.startAnew()
  forgetActedAs()
  service('ViewUtilities').LogOut()
}
