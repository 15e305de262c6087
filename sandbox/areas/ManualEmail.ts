/*
 * Lets staff write mails, preview them, and plan their sending to members, in bulk for an
 * organization or one send at a time. Both ways of planning store into the same sends and then run
 * sendDue, so a send whose time is already past can leave straight away. Each answer is also
 * wrapped to run sendDue before it does its own work. Whoever can not be reached on the day of the
 * mail is refused singly, but only left out in bulk.
 */
import { choosingRecipients, type ManualEmail, type ManualEmailSend } from '#contract/ManualEmail'
import { dayHere, manualEmails, rendered, sendDue, sends } from '../data/manualEmails'
import { personByID } from '../data/people'
import type { Person } from '../data/person'
import { reachOf } from '../data/recipients'
import { isInService } from '../data/statuses'
import { ok, refuse, type Answers } from '../server/answers'
import { individual, isStaff } from '../server/who'
import { memberListUses } from '../shares/memberLists'
import { noAccess, table } from '../tables/table'
import { day, isMoment } from '../tools/dates'
import { escapeHtml } from '../tools/escapeHtml'
import { editor, gone } from '../workstation/editor'

memberListUses.set(choosingRecipients, {
  permission: 'kestrova-admin-tools',
  // Members whose account opens later are listed too, as the day of the mail is not known yet. The
  // day is checked when the send is planned.
  lists: (EmployeeID) => reachOf(personByID(EmployeeID)!, 'email') !== 'never',
})

const ended = 'This organization has been deactivated, so its members get no mail any more.'
const hasLeft = 'This mail has been sent, and can no longer be changed.'

/**
 * A missed send is in neither number: with one sent, one waiting and one missed, both counts are
 * 1.
 */
function countsOf({ ManualEmailID }: ManualEmail) {
  const own = sends.current.filter((send) => send.ManualEmailID === ManualEmailID)
  const count = (isCounted: (send: ManualEmailSend) => unknown) => own.filter(isCounted).length
  return { SentCount: count((send) => send.DateSent), PlannedCount: count((send) => !send.DateSent && !send.IsMissed) }
}

/** Whether a mail for this time will find the member's account open. */
const isReached = (member: Person, SendAfter: string) => reachOf(member, 'email', [dayHere(SendAfter), day(0)].sort()[1]) === 'now'

/**
 * Returns the first reason against a send, or undefined if there is none. A send that has left
 * comes first, so no later check can replace that answer.
 */
function sendComplaint({ EmployeeID, SendAfter, DateSent }: ManualEmailSend) {
  if (DateSent) return hasLeft
  // A send may be stored before its member is chosen, and the other checks all need one.
  if (EmployeeID === null) return
  const member = personByID(EmployeeID)
  if (!member) return 'There is nobody with this ID.'
  if (!isInService(member.EmployerID)) return ended
  if (!member.Email) return `${member.FullName} has no e-mail address.`
  if (reachOf(member, 'email') === 'never')
    return `${member.FullName} gets no such mail: the account is closed, or all communications are off.`
  // Without a time there is no day to check, so the send is accepted for now.
  if (SendAfter && !isReached(member, SendAfter)) return `${member.FullName} would not get this mail: the account is not open on that day.`
}

const own: Answers = {
  ...table('CRUD\\ManualEmails', {
    stored: manualEmails,
    columns: { ManualEmailID: 'key', Subject: 'text', SentCount: 'number', PlannedCount: 'number' },
    derived: countsOf,
    mayRead: isStaff,
  }),

  ...editor('ManualEmail', {
    stored: manualEmails,
    fields: ['Subject', 'InkyContent'],
    blank: () => ({ Subject: '', InkyContent: '' }),
    view: (stored) => ({ ...stored, ...countsOf(stored) }),
  }),

  'Workstation\\PreviewManualEmail'(texts, call) {
    if (!isStaff(call)) return refuse(noAccess)
    // The preview is filled in with the data of the staff member who asks.
    const { subject, html } = rendered(texts, individual(call)!)
    // The subject is plain text and must be escaped to be shown in a page, while the content is
    // already HTML.
    return ok({ subject: escapeHtml(subject), content: html })
  },

  'Workstation\\AddManualEmailSends'({ ManualEmailID, orgID, Invitees, SendAfter }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const mail = manualEmails.find(ManualEmailID)
    if (!mail) return refuse(gone)
    if (!isInService(orgID)) return refuse(ended)
    if (!isMoment(SendAfter)) return refuse('Send After Date is not set.')
    // The Set keeps somebody named twice from getting two mails. An unknown ID gives undefined
    // here and is refused by the organization check below.
    const members = [...new Set(Invitees)].map((id) => personByID(id)!)
    if (!members.length) return refuse('Please select at least one user.')
    if (members.some((member) => member?.EmployerID !== orgID)) return refuse('Not all of these people belong to the organization.')
    // Sends are stored only for these. The rest are returned by name, so of three invitees with
    // one lacking an address, added is 2 and leftOut has one name.
    const reached = members.filter((each) => each.Email && isReached(each, SendAfter))
    const leftOut = members.filter((each) => !reached.includes(each)).map(({ FullName }) => FullName)
    for (const { EmployeeID } of reached) sends.add({ ManualEmailID: mail.ManualEmailID, EmployeeID, SendAfter, DateSent: null })
    sendDue({ justPlanned: true })
    return ok({ added: reached.length, leftOut })
  },

  ...table('CRUD\\ManualEmailSends', {
    stored: sends,
    columns: {
      ManualEmailSendID: 'key',
      EmployeeID: 'number',
      FullName: 'name',
      Email: 'shown',
      SendAfter: 'date',
      DateSent: 'shown',
      IsMissed: 'shown',
    },
    parent: { key: 'ManualEmailID', allows: (id) => !!manualEmails.find(id) },
    mayRead: isStaff,
    mayWrite: isStaff,
    derived({ EmployeeID }) {
      const member = personByID(EmployeeID ?? undefined)
      return { FullName: member?.FullName, Email: member?.Email }
    },
    complaint: sendComplaint,
    // This holds a sent mail's row as it is, also against deletion.
    keeps: ({ DateSent }) => (DateSent ? hasLeft : undefined),
    // A missed send that is written again gets a new chance: it counts as planned once more, and
    // is tried at once if its time has come.
    afterWrite(send) {
      send.IsMissed = false
      sendDue({ justPlanned: true })
    },
  }),
}

/** What was due has left, with the text it had then, before any of them answers. */
export const answers = Object.fromEntries(
  Object.entries(own).map(([name, answer]) => [
    name,
    (...asked: unknown[]) => {
      // Answers must see the sends as they stand now. An edit that comes after a send's time thus
      // finds it already sent, and is refused.
      sendDue()
      return (answer as (...asked: unknown[]) => unknown)(...asked)
    },
  ]),
) as Answers
