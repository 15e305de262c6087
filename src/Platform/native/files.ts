/*
 * Stores a file among the documents and then opens it from the address that the writing gave.
 */
import { FileOpener } from '@capacitor-community/file-opener'
import { Directory, Filesystem } from '@capacitor/filesystem'
import type { Files } from '../files'

const files: Files = {
  async saveAndOpen(name, content, type) {
    // Without a named encoding the plugin takes the data as base64 and writes the decoded bytes.
    const { uri } = await Filesystem.writeFile({ path: name, data: await inBase64(content), directory: Directory.Documents })
    await FileOpener.open({ filePath: uri, contentType: type })
  },
}
export default files

/** The bridge to the native side carries texts alone. */
export function inBase64(content: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    // Of "data:text/plain;base64,SGk=" only "SGk=" goes on; without a comma the result is empty.
    reader.onload = () => resolve((reader.result as string).split(',')[1] ?? '')
    reader.onerror = () => reject(reader.error ?? new Error('The file could not be read.'))
    reader.readAsDataURL(content)
  })
}
