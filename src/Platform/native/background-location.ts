import type { BackgroundGeolocationPlugin, ConfigureOptions } from 'cordova-background-geolocation-plugin'
import type { BackgroundListeners, BackgroundLocation, BackgroundSettings, Coordinates } from '#contract/deviceLocation'
import appSettings from './app-settings'
import dialogs from './dialogs'
import position from './position'

const plugin = () => (window as unknown as { BackgroundGeolocation: BackgroundGeolocationPlugin }).BackgroundGeolocation

/** The plugin has neither a heartbeat nor an end of its own: these last as long as the app's page. */
let heartbeat: ReturnType<typeof setInterval> | undefined
let end: ReturnType<typeof setTimeout> | undefined

/** Nothing while the service is stopped. */
let current: BackgroundSettings | undefined
let stopped: Promise<unknown> = Promise.resolve()
let asksForLocation = false

function restTimers() {
  clearInterval(heartbeat)
  clearTimeout(end)
}

const optionsOf = ({
  url,
  members,
  heartbeatSeconds,
  distanceFilter,
  stationaryRadius,
  debug,
  notice,
}: BackgroundSettings): ConfigureOptions => ({
  // The other providers widen the filter with speed.
  locationProvider: plugin().RAW_PROVIDER,
  desiredAccuracy: plugin().HIGH_ACCURACY,
  distanceFilter,
  stationaryRadius,
  interval: heartbeatSeconds * 1000,
  stopOnTerminate: false,
  activityType: 'Other',
  debug,
  url,
  syncUrl: url,
  syncThreshold: '1',
  postTemplate: { ...members, latitude: '@latitude', longitude: '@longitude', accuracy: '@accuracy', time: '@time' },
  startForeground: true,
  notificationTitle: notice.title,
  notificationText: notice.text,
  notificationIconColor: notice.color,
  notificationIconSmall: notice.icon.replace('drawable/', ''),
  notificationIconLarge: notice.icon.replace('drawable/', ''),
})

function listen({ alert }: BackgroundSettings, listeners: BackgroundListeners) {
  plugin().removeAllListeners()
  plugin().on('location', (coords) => listeners.location({ coords }))
  plugin().on('stationary', (coords) => listeners.location({ coords }))
  plugin().on('authorization', async (status) => {
    // Where the whole device's location is off, Android still says "authorized".
    const { locationServicesEnabled } = await plugin().checkStatus()
    if (asksForLocation || !current || (status !== plugin().NOT_AUTHORIZED && locationServicesEnabled)) return
    listeners.error(1)
    asksForLocation = true
    const title = locationServicesEnabled ? alert.notEnabledTitle : alert.offTitle
    const opens = await dialogs
      .confirm({ title, message: alert.text, yes: alert.yes, no: alert.no })
      .finally(() => (asksForLocation = false))
    if (opens) await appSettings.open()
  })
}

/**
 * An iPhone wakes the app for a service that outlasts it, and a stop does nothing in a run that has not started the
 * service. What is stored therefore says first that none is to outlast the app.
 */
async function endService() {
  await plugin()
    .configure({ stopOnTerminate: true })
    .catch(() => {})
  await Promise.all([plugin().stop(), plugin().deleteAllLocations()])
}

/** As the service posts its own. One that is lost has a successor within a minute. */
function post({ url, members }: BackgroundSettings, coords: Coordinates) {
  const body = JSON.stringify([{ ...members, ...coords, time: Date.now() }])
  fetch(url, { method: 'POST', headers: { 'Content-Type': 'application/json' }, body }).catch(() => {})
}

const backgroundLocation: BackgroundLocation = {
  async ready(settings, listeners) {
    listen(settings, listeners)
    restTimers()
    current = settings
    heartbeat = setInterval(listeners.heartbeat, settings.heartbeatSeconds * 1000)
    end = setTimeout(backgroundLocation.stop, settings.stopAfterMinutes * 60_000)
    await stopped.catch(() => {})
    await plugin().configure(optionsOf(settings))
    const { isRunning } = await plugin().checkStatus()
    // On Android a service that has outlived the app sends it no events until it is started anew.
    if (isRunning && current) await plugin().start()
    return { running: isRunning }
  },
  start: () => plugin().start(),
  async stop() {
    restTimers()
    current = undefined
    await (stopped = endService())
  },
  // The plugin's own single position needs satellites, which nobody has indoors, and is not posted.
  async currentPosition() {
    const asked = current
    const coords = await position.current({ timeout: 30_000, maximumAge: 0, enableHighAccuracy: true })
    if (asked && asked === current) post(asked, coords)
    return coords
  },
}
export default backgroundLocation
