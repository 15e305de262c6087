/*
 * Works on the shared box in two ways: one opens or closes a legal text, fetching it on the way,
 * the other sends the agreement and enters the app. Both requests run under the box's mask, so
 * neither starts while other work of the box is under way. The outcome is left in the box's
 * values, as a text, a flag or a message.
 */
import { reportOnly } from '#app/Services/MobileUnifyAPI/failures'
import { service } from '#framework/modules'
import { noAnswer, sendTyped, type Box } from './box'
import type { Ways } from './ways'

/** Shows the terms and the privacy policy, and records the agreement to them. */
export function agreement(box: Box, ways: Ways) {
  const { values } = box

  /** Opens a text and closes the other one; closes it when it is open. */
  async function AuthGetText(texttype: 'tos' | 'privacy') {
    const { authbox } = values
    // Must be read before both flags drop, or a press on the open text would fetch it again
    // instead of closing it.
    const isOpen = authbox[texttype]
    authbox.tos = authbox.privacy = false
    if (isOpen) {
      authbox.fulltext = false
      return
    }
    await box.masked(async () => {
      const whose = { employeeIDLong: values.individual?.EmployeeIDLong ?? '', featuresetCode: authbox.featuresetCode }
      const text = await service('UnifyAPI').Request(
        'Auth\\AuthGetText',
        { outputformat: 'text', ...whose, texttype },
        60,
        'GET',
        false,
        0,
        reportOnly,
      )
      // Null sets the message, an empty text sets nothing; either way both texts stay closed.
      if (text === null) values.errorMsg = noAnswer
      if (!text) return
      authbox[`${texttype}HTML`] = text
      authbox[texttype] = true
    })
  }

  const AuthAgree = (firsttime = false) =>
    box.submit(async () => {
      const reply = await sendTyped('Auth\\AuthAgree', { acceptTOS: values.authbox.acceptTOS })
      if (!reply?.success) return box.showFailure(reply)
      ways.routeIn(box, firsttime)
      return 'leaving'
    })

  return { AuthGetText, AuthAgree }
}
