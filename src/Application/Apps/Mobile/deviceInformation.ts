/*
 * Reads what the platform tells about the device and keeps it on the root.
 */
import { root } from '#framework/root'
import { after } from '#framework/timers'
import { readDeviceInformation, type DeviceInformation } from '#platform/device'

declare module '#framework/root' {
  interface Root {
    /** Absent until the native layer has told it. */
    devInfo?: DeviceInformation
  }
}

export async function installDeviceInformation() {
  try {
    root.devInfo = await readDeviceInformation()
  } catch {
    // Tries again after a second, with no limit on the attempts; the error is dropped.
    after(1000, installDeviceInformation)
  }
}
