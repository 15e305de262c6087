/** What the app expects of a device that knows where it is. The platform's adapters and the simulated phone fulfil it. */

export interface Coordinates {
  latitude: number
  longitude: number
  /** Metres. */
  accuracy: number
}

/** On Android "granted" is "all the time". */
export type PermissionStatus =
  'granted' | 'grantedWhenInUse' | 'denied' | 'deniedOnce' | 'deniedAlways' | 'notRequested' | 'restricted' | 'other'

export interface LocationPermissions {
  /** Location services are on, and the app may use them now. */
  isAvailable(): Promise<boolean>
  status(): Promise<PermissionStatus>
  request(mode: 'always' | 'whenInUse'): Promise<PermissionStatus>
  /** Android's own permission for a precise location. */
  preciseStatus(): Promise<PermissionStatus>
  requestPrecise(): Promise<PermissionStatus>
  servicesAreOn(): Promise<boolean>
  wifiIsOn(): Promise<boolean>
  openSettings(): Promise<void>
}

export interface BackgroundSettings {
  /** Each position is posted here as soon as it is recorded, those that wait together. */
  url: string
  /** What each position carries to the server. */
  members: Record<string, unknown>
  heartbeatSeconds: number
  /** Metres. */
  distanceFilter: number
  stationaryRadius: number
  stopAfterMinutes: number
  /** The service makes its life cycle heard. */
  debug: boolean
  /** What Android shows while the service runs. */
  notice: { title: string; text: string; color: string; icon: string }
  /** The question that leads to the settings once location can't be used any more. */
  alert: { notEnabledTitle: string; offTitle: string; text: string; no: string; yes: string }
}

export interface BackgroundListeners {
  /** The device has moved, or come to rest. */
  location(event: { coords: Coordinates }): void
  heartbeat(): void
  /** 1: the permission is gone. */
  error(code: number): void
}

/** Records and posts where the device is, also while the app is in the background or closed. */
export interface BackgroundLocation {
  /** Settings and listeners take the place of those before. */
  ready(settings: BackgroundSettings, listeners: BackgroundListeners): Promise<{ running: boolean }>
  start(): Promise<void>
  /** What has not been posted yet is dropped. */
  stop(): Promise<void>
  currentPosition(): Promise<Coordinates>
}

/** What the simulated phone answers. Where nothing is given it stands at the Riverside Gym, and grants what it is asked for. */
export interface SimulatedLocation {
  place?: Coordinates | 'noSignal' | 'browser'
  status?: PermissionStatus
  preciseStatus?: PermissionStatus
  /** The member's answer to each request. */
  whenInUse?: PermissionStatus
  always?: PermissionStatus
  precise?: PermissionStatus
  servicesOff?: boolean
  wifiOff?: boolean
  fails?: keyof LocationPermissions
  /** How often the app has opened its settings. */
  settingsOpened?: number
}

declare module './simulator' {
  interface SimulatedAnswers {
    location?: SimulatedLocation
  }
  interface SimulatedEvents {
    locationChanges: SimulatedLocation
  }
  interface Simulator {
    locationPermissions?: LocationPermissions
    backgroundLocation?: BackgroundLocation
  }
}
