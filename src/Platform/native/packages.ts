import { Capacitor, WebView } from '@capacitor/core'
import { Directory, Filesystem } from '@capacitor/filesystem'
import type { Packages } from '../packages'
import { inBase64 } from './files'

// On iOS the shell looks for its packages in exactly this folder.
const directory = Capacitor.getPlatform() === 'ios' ? Directory.LibraryNoCloud : Directory.Data
const all = 'ionic_built_snapshots'
const folder = (version: string) => `${all}/${version}`

const packages: Packages = {
  async clear() {
    const { path: running } = await WebView.getServerBasePath()
    const { files } = await Filesystem.readdir({ path: all, directory }).catch(() => ({ files: [] }))
    const unused = files.filter(({ name }) => !running.endsWith(name))
    await Promise.all(unused.map(({ name }) => Filesystem.rmdir({ path: folder(name), directory, recursive: true })))
  },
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
