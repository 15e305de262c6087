/*
 * Reads and requests file access, passing on only the plugin's state for public storage.
 */
import { Filesystem } from '@capacitor/filesystem'
import type { FilePermission } from '../file-permission'

const filePermission: FilePermission = {
  check: async () => (await Filesystem.checkPermissions()).publicStorage,
  request: async () => (await Filesystem.requestPermissions()).publicStorage,
}
export default filePermission
