/*
 * Stops dragging of the side menu and starts the navigation anew.
 */
import { navigation } from '#framework/navigation'
import { shutMenu } from './menuDrag'

export default function TOSPrivacyCtrl() {
  shutMenu()
  navigation.startAnew()
}
