import { isComplete, longest, type Communication, type MessageType, type SMSSend } from '#contract/Marketing'
import { lengthComplaint } from '../billing/checks'
import { devices } from '../data/devices'
import { colleagues, personByID } from '../data/people'
import type { Person } from '../data/person'
import { reachOf } from '../data/recipients'
import { hasPhone, openSession, signIn } from '../server/sessions'
import { remembered } from '../server/state'
import { mailQueues } from '../shares/mails'
import { records } from '../tables/records'
import { day, inZone, moment } from '../tools/dates'

/** One message to one member. */
export interface SentMessage extends Communication {
  MessageID: number
  EmployerID: number
  EmployeeID: number
  /** As it was when the message was written. */
  Phone: string
  SentBy: string
  DateAdded: string
  /** The zone of `SendAfter`. */
  tz?: string
  Status: SMSSend['Status']
}

export const messages = records('MessageID', (): SentMessage[] => [])

// Some colleagues can be reached from the start; the last number is not a US one.
remembered(() => {
  const numbers = ['503-555-0161', '(503) 555-0162', '+1 971 555 0163', '5035550164', '+44 20 7946 0165']
  for (const [index, person] of colleagues().slice(-numbers.length).entries()) {
    person.Phone = numbers[index]
    const { EmployeeID } = person
    if (devices.current.some((each) => each.EmployeeID === EmployeeID)) continue
    const phone = { Platform: 'android', Brand: 'Google', Model: 'Pixel 8', Version: '14', AppVersion: '7.0.0' }
    const EmployeeMobileDeviceID = 5001 + devices.current.length
    devices.current.push({ EmployeeMobileDeviceID, EmployeeID, UUID: `sample-${EmployeeID}`, ...phone })
    const session = openSession()
    signIn(session, person)
    session.device = EmployeeMobileDeviceID
  }
  return {}
})

/** Ten digits, with or without the country's 1 before them. */
const isUSNumber = (phone = '') => /^(\+?1)?[2-9]\d\d[2-9]\d{6}$/.test(phone.replace(/[ ().-]/g, ''))

const hasChannel: Record<MessageType, (person: Person) => boolean> = {
  mobile: ({ EmployeeID }) => hasPhone(EmployeeID),
  sms: ({ Phone }) => isUSNumber(Phone),
}

/** Whoever begins later may be chosen for a message that leaves by then. */
export const mayBeChosen = (type: MessageType) => (EmployeeID: number) => {
  const person = personByID(EmployeeID)!
  return hasChannel[type](person) && reachOf(person, type) !== 'never'
}

/** Whether a message reaches somebody at its time; "later" is for whom it comes too early. */
export const reachBy = (person: Person, { Type, SendAfter }: Communication) =>
  hasChannel[Type](person) ? reachOf(person, Type, SendAfter?.slice(0, 10) || day(0)) : 'never'

export function messageRefusal(communication: Communication, tz?: string) {
  const { Type, GoToScreen, SendAfter } = communication
  if (!Object.hasOwn(hasChannel, Type)) return 'There is no such type of message.'
  if (!isComplete(communication)) return 'Please fill in the whole message.'
  if (Type === 'mobile' && !['dashboard', 'history'].includes(GoToScreen!)) return 'A notification can not open this screen.'
  if (SendAfter && !(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(SendAfter) && Date.parse(SendAfter))) return 'This is no time to send at.'
  if (SendAfter && SendAfter <= inZone(moment(0), tz)) return 'Nothing was sent: the time to send has passed.'
  return lengthComplaint(communication, longest)
}

/** What no longer reaches its member by then never leaves. */
function sendDue() {
  for (const each of messages.current)
    if (each.Status === 'Scheduled' && each.SendAfter! <= inZone(moment(0), each.tz))
      each.Status = reachBy(personByID(each.EmployeeID)!, each) === 'now' ? 'Sent' : 'Stopped'
  return messages.current
}

mailQueues.set('messages', sendDue)

export const smsSendsOf = (EmployerID: number, readersZone?: string) =>
  sendDue()
    .filter((each) => each.Type === 'sms' && each.EmployerID === EmployerID)
    .map((each): SMSSend => ({
      SMSSendID: each.MessageID,
      SendDate: each.SendAfter ?? inZone(each.DateAdded, readersZone),
      FullName: personByID(each.EmployeeID)?.FullName ?? '',
      Phone: each.Phone,
      Message: each.Message,
      Status: each.Status,
      SentBy: each.SentBy,
    }))
    .reverse()

/** What has arrived on a member's phone, newest first. */
export const pushesOf = (EmployeeID: number | undefined) =>
  sendDue()
    .filter((each) => each.Type === 'mobile' && each.EmployeeID === EmployeeID && each.Status === 'Sent')
    .map(({ Title, Message, GoToScreen }) => ({ title: Title, body: Message, data: { target: GoToScreen } }))
    .reverse()
