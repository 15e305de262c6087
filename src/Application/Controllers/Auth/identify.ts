/*
 * Sends what the visitor entered and turns the reply into the next step, or hands over to an
 * identity provider. The reply is first stored through the box's setExtraScopes, and the choice is
 * then made from those stored values, so the storing has to come first. A step that asks for more
 * leads back to the same operation, which then sends the earlier entries along with the new ones.
 */
import { doubtPerson } from '#app/Services/MobileUnifyAPI/person'
import { service } from '#framework/modules'
import { sendTyped, type Box } from './box'
import { openProviderPage, type Ways } from './ways'

/** Finds out who is there, and which step comes next for this person. */
export function identifying(box: Box, ways: Ways) {
  const { values } = box
  const AuthIdentify = () =>
    box.submit(async () => {
      const { authbox, authstep } = values
      // Phones add a blank to a suggested address.
      authbox.emailorid = authbox.emailorid.trim()
      // What stands in the field counts; the other steps go on with the person it led to.
      if (authstep === 'identify') box.forgetMember()
      else authbox.emailorid = authbox.email || authbox.uniqueid || authbox.emailorid

      // The first step uses the API's default handling of a failed call; later steps get the
      // failure as a refusal with a message.
      const send: typeof sendTyped = authstep === 'identify' ? service('UnifyAPI').Request : sendTyped
      const reply = await send('Auth\\AuthIdentify', {
        emailorid: authbox.emailorid || undefined,
        employeeIDLong: values.employeeIDLong || undefined,
        featuresetCode: authbox.featuresetCode || undefined,
        slug: values.slug || undefined,
        identityFields: values.identityFields,
      })
      const payload = reply?.payload
      if (!reply?.success || !payload) {
        // An unknown email leads to the sign-up code once; if the code step is already showing,
        // the refusal is shown there instead.
        const maySignUp = payload?.emailWasEntered && payload.accountNotFound && !payload.skipSignupCode
        if (maySignUp && authstep !== 'signupCode') values.authstep = 'signupCode'
        else box.showFailure(reply)
        return
      }

      box.setExtraScopes(payload)
      if (payload.emailWasEntered) authbox.email = authbox.emailorid
      else authbox.uniqueid = authbox.emailorid

      // The order matters: open questions come before everything else, and details still missing
      // come before the provider, which would otherwise be visited again.
      if (values.identityFields?.length) {
        if (authstep === 'identifyConfirm') box.showFailure(reply)
        else values.authstep = 'identifyConfirm'
      } else if (values.individual && values.individual.EmployeeIDLong === ways.unfinished?.()?.EmployeeIDLong) {
        values.authstep = 'signup'
      } else if (values.authSource.Outbound && !ways.staysHere(box)) {
        doubtPerson()
        ways.signOn(box, payload)
      } else if (values.individual) {
        goOnAsMember()
      } else if (payload.allowPublicSignup) {
        values.authstep = 'signup'
      }
    })

  // Needs values.individual to be set.
  function goOnAsMember() {
    const { authbox, authSource } = values
    const { Email = '', UniqueID = '', FirstName, LastName, IsRegistered } = values.individual!
    authbox.email = Email
    authbox.uniqueid = UniqueID
    const activation = authSource.ActivationUrl
    // A registered member without a provider's activation page gets "login" when both names and
    // the email are known; with LastName empty it is "signup".
    if (IsRegistered && !(authSource.Outbound && activation)) {
      values.authstep = FirstName && LastName && Email ? 'login' : 'signup'
    } else if (activation) {
      openProviderPage(ways, activation, Email)
    } else {
      values.authstep = 'signup'
    }
  }

  /** Leads somebody who is signed in already to the details that are missing. */
  async function resume() {
    const person = ways.unfinished?.()
    if (!person) return
    values.authbox.emailorid = person.Email || person.UniqueID || ''
    values.employeeIDLong = person.EmployeeIDLong ?? ''
    await AuthIdentify()
    // Cleared so that the next person to be identified is not sent under this member's id.
    values.employeeIDLong = ''
  }

  return { AuthIdentify, resume }
}
