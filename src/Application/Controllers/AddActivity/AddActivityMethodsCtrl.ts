/*
 * Offers the ways in which an activity can be reported and opens the screen for the one picked.
 * The available activities pass through the filter for the current state into `methodsFor`, whose
 * result fills the list. A single method is opened without asking, and none at all brings an
 * alert.
 */
import { reactive } from 'vue'
import type { IPAT } from '#contract/AddActivity'
import type { StateName } from '#contract/states'
import { onContext } from '#app/Services/Menu/onContext'
import { service } from '#framework/modules'
import { navigation, type GoOptions, type Params } from '#framework/navigation'
import { stateParams } from '#framework/screens'
import type { TypedIPAT } from './AddActivityCommon'
import { useAvailableActivities } from './availableActivities'
import { methodsFor, type ActivityMethodEntry } from './methods'

export default function AddActivityMethodsCtrl() {
  const params = stateParams()
  const activities = useAvailableActivities(({ ipats = [] }) => offer(service('AddActivityCommon').FilterIPATsForState(ipats, { params })))
  const screen = reactive({
    ipats: [] as TypedIPAT[],
    activityTypeMethods: [] as ActivityMethodEntry[],
    loaded: false,
    activities,
    ActivityMethodSelect: (ipat: IPAT, method: ActivityMethodEntry) => open(ipat, method),
  })
  onContext(activities.load)
  return screen

  function offer(ipats: TypedIPAT[] | undefined) {
    // Without a list from the filter nothing is shown and `loaded` isn't set, so no alert claims
    // that methods are lacking.
    if (!ipats) return

    const methods = methodsFor(ipats)
    Object.assign(screen, { ipats, activityTypeMethods: methods, loaded: true })
    if (!methods.length) service('UI').ShowAlert('There is no way to report this activity. Please contact support.')
    // Back must not lead here again, or this would open once more.
    if (methods.length === 1) open(ipats[0]!, methods[0]!, { replace: true })
  }
}

function open({ ActivityTypeID: activitytypeid }: IPAT, { ActivityMethod }: ActivityMethodEntry, options?: GoOptions) {
  const go = (state: StateName, params: Params = { activitytypeid }) => void navigation.go(state, params, options)
  // Location and QR reporting go on only in the mobile app. Elsewhere the member stays here and is
  // pointed to the app, if the portal has a dialog for that.
  const inApp = (state: StateName, otherwise: string) =>
    Environment.purpose === 'mobile' ? go(state) : service('Portal').ShowAppDownloadDialog?.(otherwise)
  // Functions, so that building the table navigates nowhere and only the chosen entry runs. Each
  // method that can be offered needs its key here, or the call below would throw.
  const roads = {
    device: () => go('app.devices', {}),
    geo: () => inApp('app.addactivitygeo', 'To use location reporting you must use our app'),
    qr: () => inApp('app.addactivityqr', 'To scan a QR code you must use our app'),
    doc: () => go('app.addactivitydocupload'),
    report: () => go('app.addactivityselfreport'),
    adminreport: () => go('app.addactivityadminreport'),
    kestrovaadminreport: () => go('app.addactivityadminreport', { activitytypeid, kestrovaadmin: true }),
  }
  roads[ActivityMethod]()
}
