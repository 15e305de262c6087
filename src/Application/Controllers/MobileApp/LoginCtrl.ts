import { local } from '#app/Apps/Local'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { forgetActedAs } from './forgetActedAs'
import { keepMenuShut } from './menuDrag'

/** How long a log-out's mask stays over the screen that it leads to. */
const maskStays = 1500

export function LoginCtrl() {
  forgetActedAs()
  keepMenuShut()
  navigation.startAnew()
  // Also when the member is faster than that: no timer of this screen, which would end with it.
  setTimeout(() => service('UI').HideMask(), maskStays)
  return { version: local.CurrentVersion }
}
