import { writes } from '#contract/effects'
import type { EndpointName } from '#contract/endpoints'
import type { UnifyResponse } from '#contract/envelope'

/** The app sends these by itself or, like a recommendation that is put away, with nothing that would be a pity to lose. */
const unasked: EndpointName[] = [
  'AddActivity\\QRActivityDone',
  'AddActivity\\SaveAppleHealthData',
  'AddActivity\\SaveSamsungHealthData',
  'AddActivity\\UpdateGeoActivity',
  'Devices\\ConnectAppleHealth',
  'Devices\\ResyncValidicDevicesFromAPI',
  'Learn\\SaveLearnItemViewTime',
  'Location\\LogLocation',
  'MobileApp\\SetEmployeeMobileDevices',
  'RewardSettings\\StartPaymentInfo',
  'TaskDismissals\\DismissTask',
]

let saves = 0

/** A save reads before it writes, and that belongs to it as the write does: if the session has ended, the page stays. */
export async function readToSave<Result>(read: () => Promise<Result>) {
  saves++
  try {
    return await read()
  } finally {
    saves--
  }
}

export const readsToSave = () => saves > 0

/** Whether a call belongs to something that somebody has asked to be saved. */
export const savesEntries = (endpoint: EndpointName, given: object) =>
  readsToSave() || (writes(endpoint, given) && !unasked.includes(endpoint))

const underWay = new Set<Promise<unknown>>()

/** Notes a call until it has ended, if it belongs to something that somebody has asked to be saved. */
export function noteSave(endpoint: EndpointName, given: object, reply: Promise<unknown>) {
  if (endpoint.startsWith('Auth\\') || !savesEntries(endpoint, given)) return
  underWay.add(reply)
  void Promise.allSettled([reply]).then(() => underWay.delete(reply))
}

export const isSaving = () => underWay.size > 0

/** Settles when nothing is being saved any more; tells whether all of it has arrived. */
export async function allSaved() {
  let isStored = true
  while (underWay.size) {
    const replies = (await Promise.all(underWay)) as (UnifyResponse | undefined)[]
    isStored &&= replies.every((reply) => reply?.success)
    // The next step of the same save follows.
    await new Promise((resolve) => setTimeout(resolve))
  }
  return isStored
}
