import { rendered } from '../data/manualEmails'
import type { Person } from '../data/person'
import { sendMail } from '../shares/mails'

/** The user group's own e-mail, or ours in its place. */
export function sendWelcome(person: Person) {
  if (!person.Email) return
  const InkyContent =
    person.FeatureSet?.WelcomeEmailInky?.trim() ||
    '<p>Hello [[Individual.FirstName]],</p><p>the wellness program of [[Organization.Organization]] is open to you.</p>'
  const mail = rendered({ Subject: 'Your wellness program is here', InkyContent }, person)
  const link = { text: 'Sign up', path: `/login?email=${encodeURIComponent(person.Email)}` }
  sendMail({ to: person.Email, text: '', ...mail, link })
}
