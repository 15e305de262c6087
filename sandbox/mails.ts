import { remembered } from './state'

export interface Mail {
  to: string
  subject: string
  text: string
  /** Where the mail's button leads. */
  link?: { text: string; path: string }
  sentAt: string
}

/** The mails that the server would have sent; the page /sandbox/mail shows them. */
export const mails = remembered((): Mail[] => [])

export const sendMail = (mail: Omit<Mail, 'sentAt'>) => void mails.current.unshift({ ...mail, sentAt: new Date().toISOString() })
