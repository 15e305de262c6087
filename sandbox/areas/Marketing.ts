/*
 * Serves the marketing pages of an organization's administrators: materials, QR codes, and
 * messages by push or text. Sending checks the message, then the organization, then each member,
 * and stores one message per person who can be reached. The simulated phone fetches its pushes
 * from a page here, and the table of text messages reads from the same marketing messages. Loading
 * the module also registers its documents, pages and recipient lists.
 */
import { recipientLists } from '#contract/Marketing'
import { forAdmins } from '../billing/checks'
import { activeGroupsOf } from '../data/organizations'
import { membersOf } from '../data/people'
import { isInService } from '../data/statuses'
import { flyerDocument, materialsOf } from '../marketing/materials'
import { mayBeChosen, messageRefusal, messages, pushesOf, reachBy, smsSendsOf } from '../marketing/messages'
import { listedCode, livePage, longBrandingID, qrCodesOf, qrPoster } from '../marketing/qrCodes'
import { streamedDocuments } from '../pages/file-streamer'
import { addPages } from '../pages/index'
import { signedIn } from '../pages/signed-in'
import { ok, refuse, type Answers } from '../server/answers'
import { findSession } from '../server/sessions'
import { actingEmployerID, actingOrganization, isAdmin, realIndividual } from '../server/who'
import { memberListUses } from '../shares/memberLists'
import { table } from '../tables/table'
import { day, followClock, moment } from '../tools/dates'

streamedDocuments.QRPoster = qrPoster
streamedDocuments.MarketingMaterial = flyerDocument

addPages({
  '/access/qrcode.php': signedIn(livePage),
  /** The simulated phone asks by its own session, and by its own clock. */
  '/sandbox/pushes'({ form }) {
    // The clock has to move before the pushes are read, as it decides which of them are due. A
    // missing or unreadable time counts as 0.
    followClock(Number(form.get('ts')) || 0)
    // An unknown handle finds no session, so the pushes are asked for without an employee.
    return { type: 'application/json', data: JSON.stringify(pushesOf(findSession(form.get('handle') ?? '')?.employeeID)) }
  },
})

// The lists only offer people. Whether a message reaches them is judged again when it is sent, for
// its own time.
memberListUses.set(recipientLists.mobile, { permission: 'org-admin', lists: mayBeChosen('mobile') })
memberListUses.set(recipientLists.sms, { permission: 'org-admin', lists: mayBeChosen('sms') })

const reachesNobody = 'Nothing was sent: please choose somebody whom this message can reach.'
const notOpenYet =
  'Nothing was sent: the program is not open to them yet. Please schedule the message for the go-live, or for their first day.'

export const answers: Answers = {
  ...forAdmins({
    'Marketing\\GetMaterials': (_, call) => ok({ featuresets: activeGroupsOf(actingOrganization(call)).map(materialsOf) }),

    'Marketing\\GetQRCodes': (_, call) =>
      ok({ qrlist: qrCodesOf(actingEmployerID(call)).map(listedCode), longbrandingid: longBrandingID(actingOrganization(call)) }),

    'Marketing\\SendMessages'({ communication, employeeIDs }, call) {
      const { tz } = call
      // Checked before anything is taken from the message, so the code below can rely on its type
      // and time.
      const refusal = messageRefusal(communication, tz)
      if (refusal) return refuse(refusal)
      const { Type, Title, Message, GoToScreen, SendAfter } = communication
      // The day that counts is the one on which the message leaves: the first ten characters of
      // SendAfter, or today if it is null or empty.
      if (!isInService(actingEmployerID(call), SendAfter?.slice(0, 10) || day(0)))
        return refuse('This organization has been deactivated by then, so its members get no messages any more.')
      const chosen = new Set(employeeIDs)
      // Starting from the organization's own members drops foreign IDs and duplicates without a
      // further check.
      const members = membersOf(actingEmployerID(call)).filter((each) => chosen.has(each.EmployeeID))
      const recipients = members.filter((each) => reachBy(each, communication) === 'now')
      // If at least one of the chosen can be reached later, the reply suggests scheduling. If only
      // some are out of reach now, the message goes to the others, and count tells how many.
      if (!recipients.length) return refuse(members.some((each) => reachBy(each, communication) === 'later') ? notOpenYet : reachesNobody)

      // Shared by all recipients of one call. The sender's zone is kept because SendAfter is a
      // time by that zone's clock, and an empty SendAfter is stored as null with the status Sent.
      const timing = {
        DateAdded: moment(0),
        tz,
        SendAfter: SendAfter || null,
        Status: SendAfter ? ('Scheduled' as const) : ('Sent' as const),
      }
      const SentBy = realIndividual(call)!.FullName
      // The phone number is stored with the message, as an empty text where a member has none.
      for (const { EmployeeID, EmployerID, Phone = '' } of recipients)
        messages.add({ Type, Title, Message, GoToScreen, EmployeeID, EmployerID, Phone, SentBy, ...timing })
      return ok({ count: recipients.length })
    },
  }),

  ...table('CRUD\\SMSSends', {
    columns: { SMSSendID: 'key', SendDate: 'date', FullName: 'name', Phone: 'text', Message: 'text', Status: 'text', SentBy: 'name' },
    mayRead: isAdmin,
    // Rows are limited to the acting organization, and the caller's zone is passed along for their
    // times.
    rows: (call) => smsSendsOf(actingEmployerID(call), call.tz),
  }),
}
