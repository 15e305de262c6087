import '#contract/simulator'
import { facility } from './facility'

/** What the native layer tells of the device. */
export interface DeviceInformation {
  /** "ios", "android" or "web". */
  platform: string
  model: string
  /** The operating system's version. */
  version: string
  manufacturer: string
  uuid: string
}

export interface Device {
  read(): Promise<DeviceInformation>
}

const browser: Device = {
  async read() {
    return {
      platform: 'web',
      model: 'Browser',
      version: '',
      manufacturer: navigator.vendor,
      uuid: ownID(),
      ...window.simulator?.answers.device,
    }
  },
}

const device = facility(browser, () => import('./native/device'))

let information: DeviceInformation | undefined

/** Nothing until the native layer has answered. */
export const deviceInformation = () => information

export async function readDeviceInformation() {
  information ??= await device.read()
  return information
}

/** A browser has no id of its own: it keeps the one it was given first. */
function ownID() {
  const key = 'deviceID'
  const id = localStorage.getItem(key) ?? crypto.randomUUID()
  localStorage.setItem(key, id)
  return id
}
