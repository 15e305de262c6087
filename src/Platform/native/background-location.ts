import type { BackgroundGeolocationPlugin, ConfigureOptions } from 'cordova-background-geolocation-plugin'
import type { BackgroundListeners, BackgroundLocation, BackgroundSettings } from '#contract/deviceLocation'
import appSettings from './app-settings'
import dialogs from './dialogs'

const plugin = () => (window as unknown as { BackgroundGeolocation: BackgroundGeolocationPlugin }).BackgroundGeolocation

/** The plugin has neither a heartbeat nor an end of its own: these last as long as the app's page. */
let heartbeat: ReturnType<typeof setInterval> | undefined
let end: ReturnType<typeof setTimeout> | undefined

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
    if (status !== plugin().NOT_AUTHORIZED) return
    listeners.error(1)
    const title = (await plugin().checkStatus()).locationServicesEnabled ? alert.notEnabledTitle : alert.offTitle
    if (await dialogs.confirm({ title, message: alert.text, yes: alert.yes, no: alert.no })) await appSettings.open()
  })
}

const backgroundLocation: BackgroundLocation = {
  async ready(settings, listeners) {
    listen(settings, listeners)
    restTimers()
    heartbeat = setInterval(listeners.heartbeat, settings.heartbeatSeconds * 1000)
    end = setTimeout(backgroundLocation.stop, settings.stopAfterMinutes * 60_000)
    await plugin().configure(optionsOf(settings))
    return { running: (await plugin().checkStatus()).isRunning }
  },
  start: () => plugin().start(),
  async stop() {
    restTimers()
    await Promise.all([plugin().stop(), plugin().deleteAllLocations()])
  },
  currentPosition: () => plugin().getCurrentLocation(undefined, undefined, { timeout: 30_000, maximumAge: 0, enableHighAccuracy: true }),
}
export default backgroundLocation
