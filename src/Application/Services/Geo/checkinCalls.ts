import type { EmpActivity, GeoActivityUpdate } from '#contract/AddActivity'
import type { Reply } from '#app/Services/MobileUnifyAPI/UnifyAPI'
import { service } from '#framework/modules'
import { noEnd, type Checkin, type CheckinState } from './checkinState'

/** Null when no reply came, nothing when the member is gone. */
export type EndReply = Reply<'AddActivity\\QRActivityDone'>
type CheckinReply = Reply<'AddActivity\\GetCheckin'>

let asked: { id: string; reply: Promise<CheckinReply> } | undefined

/** The check-in as the server has it, asked for until there is an answer. Who asks at the same time shares one call. */
export function askCheckin(id: string) {
  if (asked?.id === id) return asked.reply
  const reply = service('UnifyAPI').Request('AddActivity\\GetCheckin', { employeeActivityID: id }, 0, 'POST', true)
  const own = { id, reply }
  asked = own
  void reply.finally(() => {
    if (asked === own) asked = undefined
  })
  return reply
}

/** A missing reply leads nowhere: the end stays on the device, and is told again. */
const withoutReply = () => null

export const sendGeoUpdate = (update: GeoActivityUpdate): Promise<EndReply> =>
  service('UnifyAPI').Request('AddActivity\\UpdateGeoActivity', update, 0, 'POST', false, 0, withoutReply)

let underWay: Promise<unknown> = Promise.resolve()

/** Resolves when no end is on its way to the server any more. */
export const endsAreTold = () => underWay

/**
 * Tells the server of an end. It stands on the device before it goes out, as one that the server has not confirmed, so
 * that it outlives the app.
 */
export function tellEnd(checkin: CheckinState, end: Partial<Checkin>, send: () => Promise<EndReply>) {
  const told = (async () => {
    const unconfirmed = { CheckinCode: null, ...end, CheckinActivityAfterDone: null, CheckinActivityOutcome: 'fail' } as const
    // A device without room for it has reported that; the server hears of the end all the same.
    await checkin.write(unconfirmed).catch(() => {})
    const reply = await send()
    if (reply?.success) {
      service('MiniCache').Flush()
      await checkin.write({ CheckinActivityAfterDone: reply.payload, CheckinActivityOutcome: 'success', CheckinCode: null })
    }
    return reply
  })()
  underWay = told.catch(() => {})
  return told
}

/** Ends a check-in by code. When the server refuses the code, the check-in is open again. */
export async function endQRCheckin(checkin: CheckinState, activity: EmpActivity, duration: number, code: string) {
  const { EmployeeActivityID: employeeActivityID } = activity
  const reply = await tellEnd(checkin, { CheckinAction: 'timerdone', CheckinDuration: duration, CheckinCode: code }, () =>
    service('UnifyAPI').Request('AddActivity\\QRActivityDone', { duration, code, employeeActivityID }, 0, 'POST', false, 0, withoutReply),
  )
  if (reply && !reply.success) await checkin.write({ ...noEnd, CheckinActivity: activity })
  return reply
}
