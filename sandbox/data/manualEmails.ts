import type { MailTexts, ManualEmail, ManualEmailSend } from '#contract/ManualEmail'
import type { Individual } from '#contract/Menu'
import { mailQueues, sendMail } from '../shares/mails'
import { filler } from '../shares/variables'
import { records } from '../tables/records'
import { day, fromZone, inZone, moment } from '../tools/dates'
import { inkyToHtml } from '../tools/inky'
import { personByEmail, personByID } from './people'
import { reachOf } from './recipients'

const letter = (text: string) => `<container>
  <row>
    <columns>
      <h1>Hello [[Individual.FirstName]],</h1>
      <p>${text}</p>
      <button href="https://example.com/">Read More</button>
    </columns>
  </row>
</container>`

export const manualEmails = records('ManualEmailID', (): ManualEmail[] => [
  { ManualEmailID: 1, Subject: 'Your screening results are in', InkyContent: letter('You find your new values under My Health.') },
  {
    ManualEmailID: 2,
    Subject: 'A new program year begins',
    InkyContent: letter('See what [[Organization.Organization]] has planned for you.'),
  },
])

const sampleSends: [ManualEmailID: number, who: string, days: number][] = [
  [1, 'member', -18],
  [1, 'health', -18],
  [2, 'admin', -3],
  [2, 'member', 400],
  [2, 'health', 400],
]

export const sends = records('ManualEmailSendID', () =>
  sampleSends.map(([ManualEmailID, who, days], index): ManualEmailSend => {
    const SendAfter = `${day(days)} 09:00:00`
    const { EmployeeID } = personByEmail(`${who}@example.com`)!
    return { ManualEmailSendID: index + 1, ManualEmailID, EmployeeID, SendAfter, DateSent: days < 0 ? SendAfter : null }
  }),
)

export const rendered = ({ Subject, InkyContent }: MailTexts, reader: Individual) => ({
  subject: filler(reader, { plain: true })(Subject).replace(/\s+/g, ' ').trim(),
  html: inkyToHtml(filler(reader)(InkyContent)),
})

const zone = 'America/Chicago'

/** The day here, by which people come and go, at a time in the zone of the mails. */
export const dayHere = (SendAfter: string) => fromZone(SendAfter, zone).slice(0, 10)

/** No timer runs: what is due leaves before anybody looks or changes something, as if it had at its time. One `justPlanned` leaves now. */
export function sendDue({ justPlanned = false } = {}) {
  const now = inZone(moment(0), zone)
  for (const send of sends.current) {
    if (send.DateSent || send.IsMissed || !send.EmployeeID || !send.SendAfter || send.SendAfter > now) continue
    const member = personByID(send.EmployeeID)
    if (!member?.Email) continue
    const DateSent = justPlanned ? now : send.SendAfter
    // It is not to leave late either, should the member or the organisation come back.
    if (reachOf(member, 'email', dayHere(DateSent)) !== 'now') send.IsMissed = true
    else {
      sendMail({ to: member.Email, text: '', ...rendered(manualEmails.find(send.ManualEmailID)!, member) })
      send.DateSent = DateSent
    }
  }
}

mailQueues.set('manual', sendDue)
