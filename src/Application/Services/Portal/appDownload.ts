import { reactive } from 'vue'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { createDraft } from '#app/Services/UIKit/draft'
import { unanswered } from '#app/Services/UIKit/maskedCall'

/** The dialog that offers the brand's app; the number stays while the page lives. */
export const appDownload = reactive({ isOpen: false, isSending: false, intro: '', sendAppTelNumber: '', sent: '', failed: '' })

const draft = createDraft()

export function ShowAppDownloadDialog(intro = '') {
  draft.renew()
  Object.assign(appDownload, { isOpen: true, intro, sent: '', failed: '' })
}

/** Has the link to the app texted to the number in the dialog, once however often it is asked meanwhile. */
export async function SendAppLinkText(employerID?: number) {
  if (appDownload.isSending) return
  Object.assign(appDownload, { isSending: true, sent: '', failed: '' })
  const reply = await requestAside('Portal\\SendAppLink', { phoneNumber: appDownload.sendAppTelNumber, employerID }, { draft })
  appDownload.isSending = false
  if (reply?.success) appDownload.sent = `We have texted the link to ${appDownload.sendAppTelNumber}.`
  else appDownload.failed = reply ? (reply.message ?? 'The link could not be sent. Please try again.') : unanswered()
}
