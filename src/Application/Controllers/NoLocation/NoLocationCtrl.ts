/*
 * Tells the member what to switch on when the device gave no usable position. The state's
 * parameters set the first flags at once; the device checks then run one after another from
 * onContext, and loading ends after the last of them. The flags match the arguments of guidesFor,
 * which picks the steps.
 */
import { reactive } from 'vue'
import type { Coordinates } from '#contract/deviceLocation'
import { onContext } from '#app/Services/Menu/onContext'
import { utility } from '#app/Utility'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { locationPermissions } from '#platform/location-permissions'
import { network } from '#platform/network'

interface Params {
  coords: Coordinates
  inaccurate: boolean
  backgrounddenied: boolean
  restricted: boolean
}

/** Says what to switch on where the device gives no usable position. */
export default function NoLocationCtrl() {
  const { coords, inaccurate, backgrounddenied, restricted } = stateParams<Params>()
  // A denied background permission goes before inaccuracy: with both parameters set, noBackground
  // is true and inaccurate is false.
  const screen = reactive({
    loading: true,
    noBackground: !!backgrounddenied,
    inaccurate: !!inaccurate && !backgrounddenied,
    restricted: !!restricted,
    checkingIn: false,
    noWifi: false,
    // A getter, so devInfo is looked up at each reading instead of once at set-up.
    get isAndroid() {
      return root.devInfo?.platform === 'android'
    },
    SwitchToSettings,
    // Every permission is looked at anew.
    TryAgain: () => navigation.openPage('/'),
  })
  onContext(() => void init())
  return screen

  async function init() {
    screen.checkingIn = (root.RootData?.Individual?.CheckInMinimumSeconds ?? 0) > 0
    const IsConnected = await checked(network.isConnected())
    const ConnectionType = await checked(network.connectionType())
    const LocationEnabled = await checked(locationPermissions.servicesAreOn())
    const WifiEnabled = await checked(locationPermissions.wifiIsOn())
    // Only a plain false counts. A check that fails gives undefined through checked, and noWifi
    // then stays false.
    screen.noWifi = WifiEnabled === false
    screen.loading = false
    // Where the member is stays with us: the monitoring service is somebody else's.
    utility.Log('nolocation', 'User visited NoLocation Page', {
      IsConnected,
      ConnectionType,
      Accuracy: coords?.accuracy,
      LocationEnabled,
      WifiEnabled,
    })
  }
}

/** The steps help also where a check fails. */
const checked = <Answer>(check: Promise<Answer>) => check.catch((error: unknown) => void utility.Error(error))

async function SwitchToSettings() {
  try {
    await locationPermissions.openSettings()
  } catch (error) {
    utility.Error(error)
    service('UI').ShowAlert(
      'We could not switch to the Settings app so that you can change your settings. Please open the Settings app so that you can do this yourself.',
    )
  }
}
