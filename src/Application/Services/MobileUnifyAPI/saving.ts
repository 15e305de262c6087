import { writes } from '#contract/effects'
import type { EndpointName } from '#contract/endpoints'

/** The app sends these by itself, with nothing that somebody has typed. */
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
