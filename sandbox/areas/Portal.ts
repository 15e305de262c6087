/*
 * Adds to the shared menu whether to ask for a score, and takes scores and requests for an app
 * link. A score is stored under the person's EmployeeID, and its presence there stops the menu
 * from asking again.
 */
import { ok, refuse, type Answers } from '../server/answers'
import { appLinks, recommendations } from '../data/portal'
import { shareOfMenu } from '../shares/menuShares'
import { may, realIndividual } from '../server/who'
import { inZone, todayIn } from '../tools/dates'

shareOfMenu('Portal', (call) => {
  const person = realIndividual(call)!
  // Both sides are days in the caller's time zone, so somebody who first signed in today counts as
  // new.
  const isNew = inZone(person.FirstSignIn, call.tz).slice(0, 10) >= todayIn(call.tz)
  return { ShowNPS: may(person, 'org-admin') && !isNew && !recommendations.current.has(person.EmployeeID) }
})

export const answers: Answers = {
  'Portal\\AnswerNPS'({ score }, call) {
    if (!Number.isInteger(score) || score < 1 || score > 10) return refuse('Please choose a number from 1 to 10.')
    recommendations.current.set(realIndividual(call)!.EmployeeID, score)
    return ok()
  },

  'Portal\\SendAppLink'({ phoneNumber, employerID }) {
    // A plus sign and 8 to 15 digits without spaces: +12345678 passes, 12345678 does not.
    if (!/^\+\d{8,15}$/.test(phoneNumber)) return refuse('This is not a phone number that we can text.')
    appLinks.current.push({ phoneNumber, employerID })
    return ok()
  },
}
