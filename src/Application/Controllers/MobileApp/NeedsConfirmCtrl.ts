/*
 * Serves the screen of a member whose account still needs confirming: check again, start over or
 * resend the mail.
 */
import { onActivated, reactive } from 'vue'
import { service } from '#framework/modules'
import { resendConfirmation } from '../Console/sendConfirmation'

export default function NeedsConfirmCtrl() {
  // Runs at every return to a kept screen, not just at its creation.
  onActivated(() => service('UI').HideMask())
  const screen = reactive({
    employerImgURL: '',
    errorMsg: '',

    NeedsConfirmCheck() {
      void service('UI').masked(() => service('MobileUX').CheckIndividualCanComeIn(true), 'Checking your account...')
    },
    NeedsConfirmStartOver() {
      service('ViewUtilities').LogOut()
    },
    async NeedsConfirmResend() {
      const reply = await resendConfirmation()
      // No reply leaves the former message standing.
      if (!reply) return
      screen.errorMsg = reply.success
        ? 'Email was sent, please check your inbox'
        : `There was a problem sending your email, please try again.${reply.message ?? ''}`
    },
  })
  return screen
}
