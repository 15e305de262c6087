import { utility } from '#app/Utility'
import { service } from '#framework/modules'
import { files } from '#platform/files'

export const fileNotSaved = 'The file could not be saved. Please try again.'

/** Saves the file that `write` gives, and tells a failure of either. The name may hold what people have typed. */
export async function saveFile(name: string, write: () => Promise<Blob | undefined>) {
  try {
    const content = await write()
    if (content) await files.saveAndOpen(name.replace(/[\\/]/g, '_'), content, content.type)
  } catch (error) {
    utility.Error(error)
    service('UI').ShowAlert(fileNotSaved)
  }
}
