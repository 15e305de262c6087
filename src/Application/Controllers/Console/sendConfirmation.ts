import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { root } from '#framework/root'

/** Sends the mail once more whose link confirms the address of the member shown. The employer may have corrected that since. */
export async function resendConfirmation() {
  const reply = await maskedCall('Auth\\AuthResendConfirmationEmail', {}, { mask: false, quiet: true })
  const member = root.RootData?.Individual
  if (member && reply?.payload?.Email) member.Email = reply.payload.Email
  return reply
}

/** The same, with what to say of it; nothing when a failure has been told already. */
export async function sendConfirmation() {
  const reply = await resendConfirmation()
  if (!reply) return undefined
  const message = reply.success
    ? 'Email was sent, please check your inbox'
    : `There was a problem sending your email, please try again. ${reply.message ?? ''}`
  return { sent: reply.success, message }
}
