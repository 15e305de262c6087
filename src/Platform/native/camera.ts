import { Camera as Plugin, CameraResultType, CameraSource } from '@capacitor/camera'
import { Filesystem } from '@capacitor/filesystem'
import type { Camera } from '../camera'

const camera: Camera = {
  requestPermissions: () => Plugin.requestPermissions(),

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
