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

let information: DeviceInformation | undefined

/** Nothing until the native layer has answered. */
export const deviceInformation = () => information

export async function readDeviceInformation() {
  information = { platform: 'web', model: '', version: '', manufacturer: '', uuid: '' }
  return information
}
