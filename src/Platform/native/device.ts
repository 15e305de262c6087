/*
 * Joins two independent answers of the plugin, asked for together, into one description; if either
 * fails, the whole read fails.
 */
import { Device } from '@capacitor/device'
import type { Device as DeviceFacility } from '../device'

const device: DeviceFacility = {
  async read() {
    const [{ platform, model, osVersion, manufacturer }, { identifier }] = await Promise.all([Device.getInfo(), Device.getId()])
    return { platform, model, version: osVersion, manufacturer, uuid: identifier }
  },
}
export default device
