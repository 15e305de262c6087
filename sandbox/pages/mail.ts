import { confirmations } from '../data/codes'
import { personByID } from '../data/people'
import { escapeHtml } from '../tools/escapeHtml'
import { mailQueues, mails, type Mail } from '../shares/mails'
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
    for (const sendDue of mailQueues.values()) sendDue()
    return url.searchParams.has('json')
      ? { type: 'application/json', data: JSON.stringify(mails.current) }
      : {
          html: layout(
            'Mail',
            `<h1>Mail that the server sent</h1>${mails.current.map(drawn).join('') || '<main>None yet.</main>'}${depositsList()}`,
          ),
        }
  },

  '/confirm': ({ url }: PageCall) => {
    const person = personByID(confirmations.current.get(url.searchParams.get('code') ?? ''))
    if (person) Object.assign(person, { NeedsConfirmation: false, IsRegistrationConfirmed: true })
    const text = person ? 'Thank you. Your e-mail address is confirmed.' : 'This link is not valid.'
    return { html: layout('Confirmation', `<main><h1>${text}</h1><a href="/">Go to the app</a></main>`) }
  },
}
