import { shallowReactive, watch } from 'vue'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { onContext } from '#app/Services/Menu/onContext'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { useUnderWay } from '#app/Services/UIKit/underWay'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { capturePhoto, type ChosenDoc } from '../AddActivity/documents/capturePhoto'
import { createDropZone, isAcceptableDoc } from '../AddActivity/documents/dropZone'

const notUploaded = 'Sorry, there was a problem uploading your form. Please try again.'
const stillUploading = 'Your last form is still being uploaded. We will tell you as soon as that is done.'
const submitted =
  'Your form has been submitted. We will review and credit your account if it qualifies. You can view the status of submitted documents on your Dashboard.'

/** Sends one completed and signed form for review. */
export default function AddBiometricUploadCtrl() {
  const isInView = useInView()
  const types = useLoad('AddActivity\\AvailableBiometricTypes', { cacheSeconds: 600, mask: false, show() {} })
  const zone = createDropZone({
    accept: 'image/*,.pdf',
    wrongType: 'Only images (.jpg, .png, .gif, etc.) and PDF files are allowed',
    most: 1,
  })
  const screen = shallowReactive({
    /** Refused where the program has no biometrics. */
    types,
    uploadDoc: undefined as ChosenDoc | undefined,
    docsErrorMsg: '',
    zone,
    captureImage: async (): Promise<void> => void (screen.uploadDoc = (await capturePhoto()) ?? screen.uploadDoc),
    removeUploadDoc: (): void => void (screen.uploadDoc = undefined),
    addBiometricForm,
  })
  const draft = createDraft()
  const underWay = useUnderWay<ChosenDoc>('biometric form', draft)
  onContext(() => void types.load())
  let sending = false
  keepEntries(() => !!screen.uploadDoc && !sending)

  watch(
    () => zone.files,
    () => Object.assign(screen, { uploadDoc: zone.taken[0], docsErrorMsg: zone.sizeError }),
  )
  underWay.takeOver((unsent) => {
    if (screen.uploadDoc) return false
    if (unsent.src instanceof File) zone.add(unsent.src)
    else screen.uploadDoc = unsent
    return true
  })
  return screen

  async function addBiometricForm() {
    const { ShowAlert } = service('UI')
    const { filename, src = '' } = screen.uploadDoc ?? {}
    if (sending) return
    if (underWay.isOn) return ShowAlert(stillUploading)
    if (!filename) return ShowAlert(notUploaded)
    if (src instanceof File && !isAcceptableDoc(src))
      return ShowAlert('Sorry, the file was not of a valid type. Please try using a different file.')

    sending = true
    const lasts = noteContext()
    const ends = underWay.begin()
    const options = { draft, message: 'Uploading form...', quiet: true, onFailure: false } as const
    const reply = await maskedCall('AddActivity\\AddDocBiometric', { uploaddoc: src, unifyapifileupload: true }, options)
    sending = !!reply?.success
    if (!lasts()) return
    ends(reply?.success ? undefined : screen.uploadDoc)
    // The dashboard, to which the member is referred, must know of the form.
    service('UnifyAPI').ClearCachedData('Dashboard\\GetEmpNotifications', '*')
    if (!reply) return ShowAlert(unanswered())
    ShowAlert(reply.success ? submitted : reply.AlreadyDone ? reply.message : notUploaded)
    if (reply.success && isInView()) void navigation.go('app.addactivity', {}, { reload: true, replace: true })
  }
}
