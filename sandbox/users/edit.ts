import type { UserValues } from '#contract/ManageUsers'
import { endResetCodes } from '../data/codes'
import { brandOf } from '../data/organizations'
import { noteFormerAddress } from '../data/people'
import type { Person } from '../data/person'
import { sendMail } from '../shares/mails'
import { change, isSame } from './values'
import { sendWelcome } from './welcome'

/**
 * Writes what `editor` changes of a stored user. A new address is told to the old one, since it opens the account: a password
 * can be sent there. Who has yet to sign up gets the invitation at the new one, and all others how to sign in.
 */
export function edit(person: Person, changes: Partial<UserValues>, named: (name: string) => Person | undefined, editor: Person) {
  const before = person.Email
  change(person, changes, named)
  if (isSame(before, person.Email)) return
  // One on its way to the old address would still open the account.
  endResetCodes(person.EmployeeID)
  if (!person.IsRegistered) return sendWelcome(person)
  // One that was never confirmed may be a stranger's.
  if (before && !person.NeedsConfirmation) noteFormerAddress(person, before)
  if (person === editor) return
  const { Name, SupportEmail } = brandOf(person.EmployerID)
  if (person.Email)
    sendMail({
      to: person.Email,
      subject: 'Your new e-mail address',
      text: `The e-mail address of your ${Name} account has been changed. Sign in with this one from now on. Everything else stays as it is.`,
      link: { text: 'Sign in', path: `/login?email=${encodeURIComponent(person.Email)}` },
    })
  if (!before) return
  sendMail({
    to: before,
    subject: 'Your e-mail address has been changed',
    text: `Somebody else has changed the e-mail address of your ${Name} account, so that its mail no longer comes here, and this one no longer signs you in. If you don't know why, please write to ${SupportEmail}.`,
  })
}
