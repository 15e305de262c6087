import { iidOf } from '../data/commPrefs'
import { personByEmail } from '../data/people'
import { remembered } from '../server/state'

export interface Mail {
  to: string
  subject: string
  text: string
  /** A whole document, which shows in place of the text. */
  html?: string
  /** Where the mail's button leads. */
  link?: { text: string; path: string }
  /** Where a member chooses which mails they get. */
  preferencesPath?: string
  sentAt: string
}

/** The mails that the server would have sent; the page /sandbox/mail shows them. */
export const mails = remembered((): Mail[] => [])

export function sendMail(mail: Omit<Mail, 'sentAt'>) {
  const member = personByEmail(mail.to)
  mails.current.unshift({ ...mail, preferencesPath: member && `/preferences?iid=${iidOf(member)}`, sentAt: new Date().toISOString() })
}

/** For what waits for its time: each sends what is due. */
export const mailQueues = new Map<string, () => void>()

/** No timer runs: this comes before anybody looks, or changes what reaches them. */
export const sendAllDue = () => mailQueues.forEach((sendDue) => sendDue())
