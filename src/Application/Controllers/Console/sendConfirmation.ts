import { maskedCall } from '#app/Services/UIKit/maskedCall'

/** Sends the mail once more whose link confirms the address of the member shown; nothing when a failure has been told already. */
export async function sendConfirmation() {
  const reply = await maskedCall('Auth\\AuthResendConfirmationEmail', {}, { mask: false, quiet: true })
  if (!reply) return undefined
  const message = reply.success
    ? 'Email was sent, please check your inbox'
    : `There was a problem sending your email, please try again. ${reply.message ?? ''}`
  return { sent: reply.success, message }
}
