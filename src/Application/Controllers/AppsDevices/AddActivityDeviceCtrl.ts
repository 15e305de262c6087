import { shallowReactive } from 'vue'
import type { TandrelService } from '#contract/Devices'
import { Devices } from '#app/Services/AppsDevices/Devices'
import type { TandrelLists } from '#app/Services/AppsDevices/groups'
import { alertOnFailure } from '#app/Services/DevicesSyncMobile/HealthStores'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { stateParams } from '#framework/screens'
import { firstConnection, useVisit } from './visit'

type Group = TandrelService[] | null

const isPhone = Environment.purpose === 'mobile'
const orNull = (group: TandrelService[]) => (group.length ? group : null)

/** From the list over a connection and its result to the list again, newest first. */
const roundTrip = ['app.devices', 'app.deviceconnectconfirmation', 'app.deviceconnect', 'app.devices']

/** All that a member can connect, with what is connected and installed first. */
export default function AddActivityDeviceCtrl() {
  const { startconnect } = stateParams<{ startconnect: string | number | null }>()
  const visit = useVisit()
  const screen = shallowReactive({
    devices: null as Group,
    mydevices: null as Group,
    installeddevices: null as Group,
    moredevicesfirst: null as Group,
    moredevicesadditional: null as Group,
    showall: false,
    /** Why there is no list: "fail" or "empty". */
    failure: '',
    StartDevicePage,
    OpenDeviceConnect,
    showMoreToggle: (): void => void (screen.showall = !screen.showall),
    doWishlist: (type: string) => navigation.go('app.wishlistitems', { type }, { reload: true }),
    AddActivityGoBack,
  })

  visit.begin(() => {
    void StartDevicePage()
    if (!isPhone) return
    void service('HealthKit').Pull(alertOnFailure('Apple Health'), true, true, false)
    void service('SHealth').Pull(alertOnFailure('Samsung Health'), true, true, false)
  })
  return screen

  async function StartDevicePage() {
    const lasts = visit.note()
    Object.assign(screen, { devices: null, failure: '' })
    void Devices.ResyncValidicListFromAPI()
    try {
      const lists = await service('UI').masked(Devices.GenerateTandrelLists, 'Checking your Apps and Devices...')
      if (lasts()) show(lists)
    } catch (reason) {
      if (!lasts()) return
      screen.failure = String(reason)
      service('UI').ShowAlert(screen.failure)
    }
  }

  function show(lists: TandrelLists) {
    screen.devices = lists.fsservices
    screen.mydevices = orNull(lists.syncedservices)
    screen.installeddevices = orNull(lists.installedservices)
    screen.moredevicesfirst = orNull(lists.moreservicesfirst)
    screen.moredevicesadditional = orNull(lists.moreservicesadditional)
    if (!isPhone) return

    service('MiniCache').Set(firstConnection, startconnect != null)
    if (startconnect == null) return
    navigation.startAnew({ disableAnimate: true })
    if (lists.installedservices.length === 1) OpenDeviceConnect(startconnect)
  }
}

function OpenDeviceConnect(deviceid: string | number | undefined) {
  void navigation.go('app.deviceconnect', { deviceid }, { reload: true })
}

function AddActivityGoBack() {
  const trail = navigation.trail()
  const cameRound = trail.length > roundTrip.length && roundTrip.every((state, steps) => trail[steps] === state)
  navigation.back(cameRound ? roundTrip.length : 1)
}
