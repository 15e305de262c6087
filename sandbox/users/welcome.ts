import { rendered } from '../data/manualEmails'
import { personByID } from '../data/people'
import { hasBegun, type Person } from '../data/person'
import { openingOf } from '../data/recipients'
import { remembered } from '../server/state'
import { mailQueues, sendMail } from '../shares/mails'
import { isAdministrator } from './values'

/** The ids of those whom the invitation could not reach yet. Who is deactivated by mistake, say, still gets it afterwards. */
const newcomers = remembered(() => new Set<number>())

/** The user group's own e-mail, or ours in its place, as soon as the program is open to the person; administrators set it up before. */
export function sendWelcome(person: Person) {
  const opening = openingOf(person)
  const setsUp = opening === 'later' && hasBegun(person) && isAdministrator(person)
  if (opening !== 'now' && !setsUp) return void newcomers.current.add(person.EmployeeID)
  newcomers.current.delete(person.EmployeeID)
  if (!person.Email) return
  const link = { text: 'Sign up', path: `/login?email=${encodeURIComponent(person.Email)}` }
  if (setsUp) {
    const subject = `You are an administrator of ${person.EmployerName}`
    return sendMail({ to: person.Email, subject, text: 'The wellness program is ready for you to set up.', link })
  }
  const InkyContent =
    person.FeatureSet?.WelcomeEmailInky?.trim() ||
    '<p>Hello [[Individual.FirstName]],</p><p>the wellness program of [[Organization.Organization]] is open to you.</p>'
  const mail = rendered({ Subject: 'Your wellness program is here', InkyContent }, person)
  sendMail({ to: person.Email, text: '', ...mail, link })
}

mailQueues.set('welcome', () => {
  for (const id of [...newcomers.current]) sendWelcome(personByID(id)!)
})
