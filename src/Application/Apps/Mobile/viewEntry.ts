import { on } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { after } from '#framework/timers'
import { noteInDataLayer } from '#platform/tag-manager'
import { guardPath } from './loginGuard'
import { refreshAllowsNotifications } from './notificationPermission'

/** Whatever screen opens: the context is there or on its way, and the page around the screen fits the member. */
export function setUpEachView(originIsKnown: Promise<unknown>) {
  on('viewEnter', () => {
    root.CloseHelp?.()
    noteInDataLayer({ event: 'StateChange', attributes: { route: navigation.current.path } })
    void originIsKnown.then(setUpMember)
  })
  on('viewAfterEnter', () => {
    service('MobileUX').SetupMenu()
    void refreshAllowsNotifications()
  })
  on('rootDataReady', () => {
    setUpPage()
    registerDevice()
  })
}

/** A log-out leaves an empty record: then too the server tells who is signed in, or that nobody is. */
function setUpMember() {
  // A link to the log-in may have started the app for a member who is signed in.
  if (!root.RootData?.Individual) return service('MobileUX').SetupDynamicMenuItems(() => void guardPath(navigation.current.path))
  setUpPage()
  after(1000, registerDevice)
}

function setUpPage() {
  const ux = service('MobileUX')
  ux.SetupMenu()
  ux.SetupUX()
  ux.SetupFAB()
}

function registerDevice() {
  if (!root.employeeMobileDeviceID) service('Notifications').UpdateToken()
}
