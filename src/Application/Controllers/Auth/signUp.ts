/*
 * Checks the entered details, sends them once and enters the app as a first visit. A fault found
 * here stops the sending and stays on the step as its message.
 */
import { utility } from '#app/Utility'
import type { Box } from './box'
import { faultOf } from './passwords'
import type { Ways } from './ways'

/** Signs a new member up, or completes the details of one who is registered. */
export function signingUp(box: Box, ways: Ways) {
  const { values } = box

  function fault() {
    const { authbox, authSource, individual } = values
    if (authbox.email && !utility.ValidateEmail(authbox.email)) return 'Please enter a valid email'
    // With an identity provider no password is checked. Otherwise a registered member enters it
    // once, and a new one has to repeat it.
    return authSource.Outbound ? '' : faultOf(authbox, { repeated: !individual?.IsRegistered })
  }

  async function AuthSignUp() {
    values.errorMsg = fault()
    if (values.errorMsg) return
    await box.submit(async () => {
      const { featuresetCode, uniqueid, email, password, firstName, lastName, acceptTOS } = values.authbox
      // Undefined for somebody new, and spreading that adds no employeeid.
      const known = values.individual && { employeeid: values.individual.EmployeeIDLong }
      const details = { featuresetCode, uniqueid, email, password, firstName, lastName, acceptTOS }
      const reply = await box.sendOnce('Auth\\AuthSignUp', { ...details, ...known })
      if (!reply?.success) return box.showFailure(reply)
      if (reply.payload) box.setExtraScopes(reply.payload)
      ways.routeIn(box, true)
      return 'leaving'
    })
  }

  return { AuthSignUp }
}
