import { isPasswordOf } from '../accounts/accounts'
import { sourceOf } from '../accounts/sources'
import { confirmations } from '../data/codes'
import { passwords, personByEmail, personByID } from '../data/people'
import { findSession } from '../server/sessions'
import { escapeHtml } from '../tools/escapeHtml'
import { mails, sendAllDue, type Mail } from '../shares/mails'
import { firstPort } from '../server/ports'
import { layout } from './layout'
import type { PageCall } from './index'
import { depositsList } from './stripe'

/** Links lead to the console, wherever the mail is read. */
const drawn = ({ to, subject, text, html, link, preferencesPath, sentAt }: Mail) => `<article>
  <h2>${escapeHtml(subject)}</h2>
  <small>to ${escapeHtml(to)}, ${new Date(sentAt).toLocaleTimeString()}</small>
  ${html ? `<iframe title="Mail" sandbox srcdoc="${escapeHtml(html)}" style="width: 100%; height: 22rem; border: 0"></iframe>` : `<p>${escapeHtml(text)}</p>`}
  ${link ? `<a href="http://localhost:${firstPort + 1}${escapeHtml(link.path)}">${escapeHtml(link.text)}</a>` : ''}
  ${preferencesPath ? `<p><small><a href="http://localhost:${firstPort + 1}${preferencesPath}">Communication preferences</a></small></p>` : ''}
</article>`

export const mail = {
  '/sandbox/mail': ({ url }: PageCall) => {
    sendAllDue()
    return url.searchParams.has('json')
      ? { type: 'application/json', data: JSON.stringify(mails.current) }
      : {
          html: layout(
            'Mail',
            `<h1>Mail that the server sent</h1>${mails.current.map(drawn).join('') || '<main>None yet.</main>'}${depositsList()}`,
          ),
        }
  },

  // Anybody can sign up under a colleague's address. Its owner, who only follows the link, must not open that account to them.
  '/confirm': ({ url, form, cookies }: PageCall) => {
    const { EmployeeID, added = '' } = confirmations.current.get(url.searchParams.get('code') ?? '') ?? {}
    const person = personByID(EmployeeID)
    const holder = personByEmail(added)
    const isOvertaken = !!added && holder !== person && !!(holder || person?.Email)
    if (!person || isOvertaken) return confirmation('<h1>This link is not valid.</h1>')
    const hasProvider = !!sourceOf(person)?.Outbound
    const isOwn =
      findSession(cookies.s)?.employeeID === person.EmployeeID || (!added && hasProvider && !passwords.current.has(person.EmployeeID))
    if (!isOwn && !isPasswordOf(person, form.get('password') ?? ''))
      return askForPassword(added || person.Email, form.has('password'), adviceFor(!!added, hasProvider))
    Object.assign(person, { NeedsConfirmation: false, IsRegistrationConfirmed: true, ...(added && { Email: added }) })
    return confirmation('<h1>Thank you. Your e-mail address is confirmed.</h1>')
  },
}

const confirmation = (text: string) => ({ html: layout('Confirmation', `<main>${text}<a href="/">Go to the app</a></main>`) })

function adviceFor(isAdded: boolean, hasProvider: boolean) {
  const signOnFirst = 'Sign in through your organization, and open this link again in the same browser.'
  if (isAdded)
    return `You did not enter this address? Then somebody has mistyped theirs, and you need do nothing. ${hasProvider ? `Otherwise: ${signOnFirst}` : ''}`
  const resetFirst = 'Choose "Forgot Password" at the sign-in, and open this link again with your new password.'
  return `You did not choose one? Then somebody else has signed up with your address. ${hasProvider ? signOnFirst : resetFirst}`
}

const askForPassword = (email: string, isWrong: boolean, advice: string) =>
  confirmation(`<h1>Please confirm your e-mail address</h1>
    <p>Enter the password of your account to confirm ${escapeHtml(email)}.</p>
    <form method="post">
      ${isWrong ? '<p class="error" role="alert">This password is not right.</p>' : ''}
      <label>Password <input name="password" type="password" autocomplete="current-password"></label>
      <button>Confirm</button>
    </form>
    <p>${advice}</p>`)
