import { shallowReactive } from 'vue'
import type { FitbitProfile, TandrelService } from '#contract/Devices'
import { Devices } from '#app/Services/AppsDevices/Devices'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { stateParams } from '#framework/screens'
import { firstConnection, useVisit } from './visit'

/** How a connection has ended, as its address tells. The service's name shows only if the catalogue knows it. */
export default function DeviceConnectConfirmationCtrl() {
  const { result, devicename, errormsg } = stateParams<Record<'result' | 'devicename' | 'errormsg', string>>()
  const name = devicename === 'GF' ? 'Google Fit' : devicename
  const visit = useVisit()
  let position = -1
  const screen = shallowReactive({
    ready: false,
    result,
    errormsg,
    currentDevice: undefined as TandrelService | undefined,
    connectFirstDevice: false,
    googlesyncedaccount: undefined as string | undefined,
    fitbitInfo: undefined as FitbitProfile | undefined,
    backToThisStatus: () => (position < 0 ? navigation.go('app.devices') : navigation.go('app.deviceconnect', { deviceid: position })),
  })
  visit.begin(load)
  return screen

  async function load() {
    const lasts = visit.note()
    screen.ready = false
    const devices = await service('UI').masked(() => Devices.GetTandrelServices().catch(() => undefined), 'Loading')
    if (!lasts()) return
    // In this page's place, or Back would lead here and away again.
    if (!devices) return navigation.go('app.devices', {}, { reload: true, replace: true })

    screen.connectFirstDevice = service('MiniCache').Get(firstConnection) === true
    service('MiniCache').Set(firstConnection, false)
    position = devices.findIndex((each) => each.name === name)
    screen.currentDevice = devices[position]
    const connected = screen.currentDevice?.assigned && name
    screen.googlesyncedaccount = connected === 'Google Fit' ? devices.find(({ GoogleEmail }) => GoogleEmail)?.GoogleEmail : undefined
    screen.fitbitInfo = undefined
    screen.ready = true
    if (connected === 'Fitbit') screen.fitbitInfo = await Devices.GetFitbitProfile().catch(() => undefined)
  }
}
