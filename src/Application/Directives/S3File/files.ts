import { maskedCall } from '#app/Services/UIKit/maskedCall'
import type { FileManager } from '#app/Utility/records'
import type { FileKind } from '#contract/Pickers'

export const isImage = (address: string) => /\.(png|jpe?g|gif|svg|webp|avif|bmp|ico)$/i.test(address.replace(/[?#].*/, ''))
export const isDocument = (address: string) => !isImage(address)

export const emptyManager = (manager: FileManager) => void Object.assign(manager, { newFile: null, customFileName: null })

/**
 * An editor's first step in saving: uploads the chosen file, if there is one, and hands its address to `store`.
 * Gives what the form must say if that fails; then the record is not to be saved.
 */
export async function uploadNewFile(manager: FileManager, kind: FileKind, store: (address: string) => void): Promise<string | undefined> {
  if (!manager.newFile) return
  const params = {
    unifyapifileupload: true,
    kind,
    file: manager.newFile,
    customFileName: manager.customFileName?.trim() || undefined,
  } as const
  const reply = await maskedCall('Files\\Upload', params, { quiet: true, onFailure: false })
  if (!reply?.success || !reply.payload)
    return `The file could not be uploaded, so nothing was saved. ${reply?.message ?? 'Please try again.'}`
  store(reply.payload.address)
  emptyManager(manager)
}
