import type { DocContent } from '#contract/Documents'
import { offerSettings } from '#app/Services/MobileServices/switchToSettings'
import { service } from '#framework/modules'
import { camera } from '#platform/camera'

/** A photo or a file that waits to be sent. */
export interface ChosenDoc {
  filename: string
  src: DocContent
}

const isAllowed = (answer: string) => answer === 'granted' || answer === 'limited'

/** One photo from the camera or the library; nothing where the member has been told why there is none. */
export async function capturePhoto(): Promise<ChosenDoc | undefined> {
  try {
    const answers = await camera.requestPermissions()
    if (!isAllowed(answers.camera)) return tellMissing('use your camera')
    if (!isAllowed(answers.photos)) return tellMissing('get your photos')
    const { path, format, base64 } = await camera.takePhoto({ quality: 60, size: 2100 })
    return { filename: path, src: `data:image/${format};base64,${base64}` }
  } catch {
    service('UI').ShowAlert('Image capture failed, please try again')
  }
}

const tellMissing = async (action: string) => void (await offerSettings(`It looks like we do not have permission to ${action}.`))
