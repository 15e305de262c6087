import { isComplete, longest, type Communication, type MessageType, type SMSSend } from '#contract/Marketing'
import { lengthComplaint } from '../billing/checks'
import { devices } from '../data/devices'
import { colleagues, personByID } from '../data/people'
import { isInService } from '../data/statuses'
import { remembered } from '../server/state'
import { records } from '../tables/records'
import { inZone, moment } from '../tools/dates'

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
    devices.current.push({ EmployeeMobileDeviceID: 5001 + devices.current.length, EmployeeID, UUID: `sample-${EmployeeID}`, ...phone })
  }
  return {}
})

/** Ten digits, with or without the country's 1 before them. */
const isUSNumber = (phone = '') => /^(\+?1)?[2-9]\d\d[2-9]\d{6}$/.test(phone.replace(/[ ().-]/g, ''))

export const reaches: Record<MessageType, (EmployeeID: number) => boolean> = {
  mobile: (EmployeeID) => devices.current.some((each) => each.EmployeeID === EmployeeID),
  sms: (EmployeeID) => isUSNumber(personByID(EmployeeID)?.Phone),
}

export function messageRefusal(communication: Communication, tz?: string) {
  const { Type, GoToScreen, SendAfter } = communication
  if (!Object.hasOwn(reaches, Type)) return 'There is no such type of message.'
  if (!isComplete(communication)) return 'Please fill in the whole message.'
  if (Type === 'mobile' && !['dashboard', 'history'].includes(GoToScreen!)) return 'A notification can not open this screen.'
  if (SendAfter && !(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(SendAfter) && Date.parse(SendAfter))) return 'This is no time to send at.'
  if (SendAfter && SendAfter <= inZone(moment(0), tz)) return 'Nothing was sent: the time to send has passed.'
  return lengthComplaint(communication, longest)
}

/** It was to leave when the organisation had been deactivated, and never does. */
const isStopped = ({ EmployerID, SendAfter, DateAdded }: SentMessage) => !isInService(EmployerID, (SendAfter ?? DateAdded).slice(0, 10))
const isOut = (message: SentMessage) => !isStopped(message) && (!message.SendAfter || message.SendAfter <= inZone(moment(0), message.tz))

export const smsSendsOf = (EmployerID: number, readersZone?: string) =>
  messages.current
    .filter((each) => each.Type === 'sms' && each.EmployerID === EmployerID)
    .map((each): SMSSend => ({
      SMSSendID: each.MessageID,
      SendDate: each.SendAfter ?? inZone(each.DateAdded, readersZone),
      FullName: personByID(each.EmployeeID)?.FullName ?? '',
      Phone: each.Phone,
      Message: each.Message,
      Status: isOut(each) ? 'Sent' : isStopped(each) ? 'Stopped' : 'Scheduled',
      SentBy: each.SentBy,
    }))
    .reverse()

/** What has arrived on a member's phone, newest first. */
export const pushesOf = (EmployeeID: number | undefined) =>
  messages.current
    .filter((each) => each.Type === 'mobile' && each.EmployeeID === EmployeeID && isOut(each))
    .map(({ Title, Message, GoToScreen }) => ({ title: Title, body: Message, data: { target: GoToScreen } }))
    .reverse()
