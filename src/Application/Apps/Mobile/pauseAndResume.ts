import { broadcast } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { isState } from '#framework/states'
import { after } from '#framework/timers'
import { lifecycle } from '#platform/lifecycle'
import { refreshAllowsNotifications } from './notificationPermission'

declare module '#framework/root' {
  interface Root {
    /** Set by the check-in screens while they ask for something that covers the app: coming back from it reloads nothing. */
    ignoreNextResumeEvent?: boolean
  }
}

declare module '#framework/events' {
  interface Events {
    /** The app goes to the background. */
    appPaused: []
    /** The app is in front again. */
    appResumed: []
  }
}

/** Screens whose content is out of date once the app has been away. */
const reloading = ['/add-activity/done', '/timeline', '/dashboard']

export function installPauseAndResume() {
  lifecycle.onPause(pause)
  lifecycle.onResume(resume)
  lifecycle.onBecameActive(resume)
}

function pause() {
  service('PageServ').setDeviceIsInBackground(true)
  broadcast('appPaused')
}

function resume() {
  after(2000, lifecycle.hideSplash)
  service('PageServ').setDeviceIsInBackground(false)
  const { path } = navigation.current
  if (!root.ignoreNextResumeEvent && reloading.some((start) => path.startsWith(start))) reloadScreen()
  void refreshAllowsNotifications()
  broadcast('appResumed')
}

/** The help that the dashboard's address names has been read: a member who comes back wants the dashboard. */
function reloadScreen() {
  const { name, params } = navigation.current
  if (!isState(name)) return
  void navigation.go(name, { ...params, showhelp: undefined }, { reload: true, replace: true })
}
