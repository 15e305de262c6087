import { Camera as Plugin, CameraResultType, CameraSource } from '@capacitor/camera'
import { Filesystem } from '@capacitor/filesystem'
import type { Camera } from '../camera'

const camera: Camera = {
  // Without names it also asks for the storage, which Android 13 and later refuse unasked, and the whole call then fails.
  requestPermissions: () => Plugin.requestPermissions({ permissions: ['camera', 'photos'] }),

  async takePhoto({ quality, size }) {
    const options = {
      quality,
      width: size,
      height: size,
      allowEditing: false,
      resultType: CameraResultType.Uri,
      source: CameraSource.Prompt,
    }
    const { path = '', format } = await Plugin.getPhoto(options)
    const { data } = await Filesystem.readFile({ path })
    // The plugin's copy may show somebody's health, and is needed no longer.
    if (/\/(tmp|cache|Android\/data)\//.test(path)) void Filesystem.deleteFile({ path }).catch(() => {})
    return { path, format, base64: data as string }
  },
}
export default camera
