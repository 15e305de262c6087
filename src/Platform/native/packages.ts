import { Capacitor, WebView } from '@capacitor/core'
import { Directory, Filesystem } from '@capacitor/filesystem'
import type { Packages } from '../packages'
import { inBase64 } from './files'

// On iOS the shell looks for its packages in exactly this folder.
const directory = Capacitor.getPlatform() === 'ios' ? Directory.LibraryNoCloud : Directory.Data
const folder = (version: string) => `ionic_built_snapshots/${version}`

const packages: Packages = {
  async write(version, file, content) {
    await Filesystem.writeFile({ path: `${folder(version)}/${file}`, data: await inBase64(content), directory, recursive: true })
  },
  async run(version) {
    const { uri } = await Filesystem.getUri({ path: folder(version), directory })
    // The page ends with the first call, so the second must not wait for it.
    await Promise.all([WebView.setServerBasePath({ path: decodeURI(new URL(uri).pathname) }), WebView.persistServerBasePath()])
  },
}
export default packages
