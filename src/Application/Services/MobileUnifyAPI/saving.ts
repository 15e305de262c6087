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

const nextTurn = () => new Promise((resolve) => setTimeout(resolve))
const underWay = new Set<Promise<unknown>>()
const rowsUnderWay = new Set<Promise<unknown>>()

/** Notes a call until it has ended, if it belongs to something that somebody has asked to be saved. */
export function noteSave(endpoint: EndpointName, given: object, reply: Promise<unknown>) {
  if (endpoint.startsWith('Auth\\') || !savesEntries(endpoint, given)) return
  note(reply, underWay)
}

/** Notes the save of a grid's row until it has ended, with all that it waits for or asks before its calls. */
export const noteRow = (save: Promise<unknown>) => note(save, rowsUnderWay)

function note(save: Promise<unknown>, among: Set<Promise<unknown>>) {
  among.add(save)
  void Promise.allSettled([save]).then(() => among.delete(save))
}

export const isSaving = () => underWay.size + rowsUnderWay.size > 0

/**
 * Settles when nothing is being saved any more; tells whether all of it has arrived. A row that hasn't is left out: its grid keeps it
 * as it was typed, and says so.
 */
export async function allSaved() {
  // A grid begins to save a row only a turn after somebody has left it.
  await nextTurn()
  while (rowsUnderWay.size) await Promise.allSettled(rowsUnderWay)
  let isStored = true
  while (underWay.size) {
    const replies = (await Promise.all(underWay)) as (UnifyResponse | undefined)[]
    isStored &&= replies.every((reply) => reply?.success)
    // The next step of the same save follows.
    await nextTurn()
  }
  return isStored
}
