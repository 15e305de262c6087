import { rendered } from '../data/manualEmails'
import { personByID } from '../data/people'
import type { Person } from '../data/person'
import { isInService } from '../data/statuses'
import { remembered } from '../server/state'
import { mailQueues, sendMail } from '../shares/mails'

/** The ids of those who have yet to begin. */
const newcomers = remembered(() => new Set<number>())

/** The user group's own e-mail, or ours in its place; on the person's first day, and never after the last. */
export function sendWelcome(person: Person) {
  if (!person.IsActive || !isInService(person.EmployerID)) return
  if (!person.EligibleAndActive) return void newcomers.current.add(person.EmployeeID)
  if (!person.Email) return
  const InkyContent =
    person.FeatureSet?.WelcomeEmailInky?.trim() ||
    '<p>Hello [[Individual.FirstName]],</p><p>the wellness program of [[Organization.Organization]] is open to you.</p>'
  const mail = rendered({ Subject: 'Your wellness program is here', InkyContent }, person)
  const link = { text: 'Sign up', path: `/login?email=${encodeURIComponent(person.Email)}` }
  sendMail({ to: person.Email, text: '', ...mail, link })
}

mailQueues.set('welcome', () => {
  const waiting = [...newcomers.current]
  newcomers.current.clear()
  for (const id of waiting) sendWelcome(personByID(id)!)
})
