import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { after } from '#framework/timers'
import { lifecycle } from '#platform/lifecycle'
import { refreshAllowsNotifications } from './notificationPermission'

declare module '#framework/root' {
  interface Root {
    /** The check-in screens ask for something that covers the app: coming back from it, once, reloads nothing. */
    ignoreNextResumeEvent?: boolean
  }
}

const oneReturn = 600

/** Screens whose content is out of date once the app has been away. */
const reloading = ['/add-activity/geo', '/add-activity/done', '/timeline', '/dashboard']

export function installPauseAndResume() {
  lifecycle.onPause(() => service('PageServ').setDeviceIsInBackground(true))
  lifecycle.onResume(resume)
  lifecycle.onBecameActive(resume)
}

function resume() {
  after(2000, lifecycle.hideSplash)
  service('PageServ').setDeviceIsInBackground(false)
  const { path } = navigation.current
  // One return may come as two events.
  if (root.ignoreNextResumeEvent) after(oneReturn, () => (root.ignoreNextResumeEvent = false))
  else if (reloading.some((start) => path.startsWith(start))) void navigation.reload()
  void refreshAllowsNotifications()
}
