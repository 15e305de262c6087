/*
 * Checks passwords before anything is sent, then signs in, asks for a reset code, tries that code
 * or stores a new password. Resetting passes through the steps "resetCode" and "changePassword",
 * and the member whom the code's reply names is the one whose password is updated. Signing in and
 * updating both end in routeIn, with the mask left on for the change of screen.
 */
import { sendTyped, type Box } from './box'
import { openProviderPage, type Ways } from './ways'

const shortest = 6
const tooShort = `Please enter a password of at least ${shortest} characters`
const different = 'Your passwords do not match'

/** What is wrong with a new password, if anything. */
export function faultOf({ password, confirmPassword }: Box['values']['authbox'], { repeated }: { repeated: boolean }) {
  // A mismatch is told before the length: "abc" with "abcd" gives the mismatch, "abc" twice is too
  // short, since 3 is below 6.
  if (repeated && password !== confirmPassword) return different
  return password.length < shortest ? tooShort : ''
}

/** Signs in with the password, and replaces a forgotten one. */
export function passwords(box: Box, ways: Ways) {
  const { values } = box

  async function AuthLogin() {
    const { individual, authbox } = values
    values.errorMsg = individual ? faultOf(authbox, { repeated: false }) : ''
    // With nobody identified there is no one to sign in, so the visitor goes back to "identify"
    // without a message.
    if (!individual) values.authstep = 'identify'
    if (!individual || values.errorMsg) return
    await box.submit(async () => {
      const reply = await sendTyped('Auth\\AuthLogin', {
        employeeIDLong: individual.EmployeeIDLong,
        password: authbox.password,
        acceptTOS: authbox.acceptTOS || undefined,
        publickey: Kestrova.KeyManager.publickey,
      })
      if (!reply?.success) return box.showFailure(reply)
      ways.routeIn(box, false)
      return 'leaving'
    })
  }

  const AuthForgotPassword = () =>
    box.submit(async () => {
      const { individual, authSource, authbox } = values
      // The provider keeps this password, so its page opens and no code is requested; the step
      // stays and the mask is lifted.
      if (authSource.ForgotPasswordUrl) return openProviderPage(ways, authSource.ForgotPasswordUrl, authbox.email)
      const reply = await sendTyped('Auth\\AuthForgotPassword', { employeeIDLong: individual?.EmployeeIDLong })
      if (!reply?.success) return box.showFailure(reply)
      values.authstep = 'resetCode'
      values.resetEmail = individual?.Email ?? ''
      authbox.resetCode = ''
    })

  async function AuthCheckResetCode(callback?: () => void) {
    // Set before sending, so that a refused code from a link leaves the visitor at the field where
    // another can be entered.
    values.authstep = 'resetCode'
    await box.submit(async () => {
      const reply = await sendTyped('Auth\\AuthCheckResetCode', {
        resetCode: values.authbox.resetCode,
        email: values.resetEmail || undefined,
      })
      if (!reply?.success) return box.showFailure(reply)
      box.setExtraScopes(reply.payload ?? {})
      values.authstep = 'changePassword'
      // The forgotten one may still be there, as last tried.
      Object.assign(values.authbox, { password: '', confirmPassword: '' })
      // Runs after an accepted code, not after a refusal.
      callback?.()
    })
  }

  async function AuthUpdatePassword() {
    values.errorMsg = faultOf(values.authbox, { repeated: true })
    if (values.errorMsg) return
    await box.submit(async () => {
      // An update that the server reports as already done comes back as a success once its alert
      // is closed, so the member still gets in.
      const reply = await box.sendOnce('Auth\\AuthUpdatePassword', {
        employeeIDLong: values.individual?.EmployeeIDLong,
        password: values.authbox.password,
      })
      if (!reply?.success) return box.showFailure(reply)
      ways.routeIn(box, false)
      return 'leaving'
    })
  }

  return { AuthLogin, AuthForgotPassword, AuthCheckResetCode, AuthUpdatePassword }
}
