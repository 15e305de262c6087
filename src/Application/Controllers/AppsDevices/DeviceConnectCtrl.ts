/*
 * Backs the page of one service: it loads the list of services, takes the one whose position in
 * that list is the `deviceid` of the address, and derives from it what the page offers. `load`
 * fills the shared refs, and the computed values follow them. The connection flows are given
 * `load(false)`, to show the service as it is after a change. A return to the app only asks anew
 * whether the service's app is installed.
 */
import { computed, reactive, ref } from 'vue'
import type { FitbitProfile, TandrelService } from '#contract/Devices'
import { Devices } from '#app/Services/AppsDevices/Devices'
import { currentPlatform, DownloadApp, OpenApp } from '#app/Services/AppsDevices/phoneApps'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { useConnectionFlows } from './connectionFlows'
import { offerOf } from './offer'
import { useVisit } from './visit'

/** One service: whether its data arrive, and what can be done about it here. */
export default function DeviceConnectCtrl() {
  const { deviceid } = stateParams<{ deviceid: string }>()
  const visit = useVisit()
  const devices = ref<TandrelService[]>([])
  /** The record itself, since the held list is loaded again meanwhile. */
  const currentDevice = ref<TandrelService>()
  const fitbitInfo = ref<FitbitProfile>()
  const failed = ref(false)

  visit.begin(() => load())
  on('appResumed', () => void checkInstalled())

  return reactive({
    devices,
    currentDevice,
    fitbitInfo,
    failed,
    offer: computed(
      () => currentDevice.value && offerOf(currentDevice.value, currentPlatform(), root.RootData?.Individual ?? {}, devices.value),
    ),
    googlesyncedaccount: computed(() => devices.value.find(({ GoogleEmail }) => GoogleEmail)?.GoogleEmail),
    appStore: currentPlatform() === 'iOS' ? 'App Store' : 'Play Store',
    // Wrapped, so that an argument from a caller, such as a click event, never arrives as
    // `mayBeHeld`.
    load: () => load(),
    ShowConnectionByName: (name: string | undefined) => ShowConnection(devices.value.findIndex((each) => each.name === name)),
    OpenApp,
    DownloadApp,
    goBack: () => navigation.go('app.devices'),
    ...useConnectionFlows(deviceid, () => load(false)),
  })

  function ShowConnection(position: number) {
    // A position outside the list, such as -1 for an unknown name, gives undefined, and `offer` is
    // then undefined too.
    currentDevice.value = devices.value[position]
  }

  async function load(mayBeHeld = true) {
    const lasts = visit.note()
    const isHeld = mayBeHeld && Devices.GetTandrelServicesCached().length > 0
    const list = await service('UI').masked(() => Devices.GetTandrelServices(false, isHeld).catch(() => undefined), 'Loading...')
    if (!lasts()) return
    failed.value = !list
    devices.value = list ?? []
    fitbitInfo.value = undefined
    ShowConnection(Number(deviceid))

    // Only an empty list leads away: after a failure `list` is undefined, and the page stays with
    // `failed` set.
    if (list?.length === 0) leave()
    if (list?.some(({ name, assigned }) => name === 'Fitbit' && assigned))
      fitbitInfo.value = await Devices.GetFitbitProfile().catch(() => undefined)
  }

  /** The member may be back from the store. */
  async function checkInstalled() {
    // Held before the await, so the answer marks the record that was asked about even if `load`
    // replaces the current one meanwhile.
    const device = currentDevice.value
    const app = device?.apps?.[0]
    if (app && (await Devices.IsAppInstalled(app))) device.installed = app.installed = true
  }
}

function leave() {
  if (Environment.purpose === 'mobile') void navigation.go('app.dashboard', {}, { reload: true, replace: true })
  else service('Menu').redirectToHighestPriorityState()
}
