import type { ParamsOf } from '#contract/endpoints'
import { broadcast } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { deviceInformation } from '#platform/device'
import { noteMember } from '../Menu/noteMember'
import { endPendingRetry } from '../MobileUnifyAPI/retries'
import { member, type PullCallback } from './HealthStores'
import { maskedForAWhile, pause } from './patience'

declare module '#framework/events' {
  interface Events {
    HealthKitOnDataReceived: [{ success: boolean; updated: boolean }]
    SHealthOnDataReceived: [{ success: boolean; updated: boolean }]
  }
}

type Upload = 'AddActivity\\SaveAppleHealthData' | 'AddActivity\\SaveSamsungHealthData'

export interface StoreRules<Name extends Upload> {
  name: string
  flag: 'IsAppleHealthConnected' | 'IsSamsungHealthConnected'
  /** Where the time of the last pass is stored. */
  timeKey: string
  /** The seconds between two passes: the long wait for those that come by themselves, the short one for those asked for. */
  waits(): { long: number; short: number }
  endpoint: Name
  cacheSeconds: number
  event: 'HealthKitOnDataReceived' | 'SHealthOnDataReceived'
}

/** One caller's attempt to upload. */
export interface Pass {
  callback: PullCallback
  skipTimeChecks?: boolean
  /** False once its member has gone or has disconnected the store. */
  lasts(): boolean
}

/** How far back the stores are read. */
export const Days = 120

/** How long a store may take over the queries of a pass. */
export const storeWait = 60_000

const registrationWait = { step: 3000, times: 10 }

export const deviceUUID = () => deviceInformation()?.uuid ?? ''

export async function untilRegistered() {
  for (let waited = 0; !root.employeeMobileDeviceID && waited < registrationWait.times; waited++) await pause(registrationWait.step)
}

/** What both health stores do alike: they keep their distance in time, read, and send one upload at a time. */
export function createUploader<Name extends Upload>(store: StoreRules<Name>) {
  /** The lists of an upload; nothing where there is none to make and the member has been answered. */
  type Read = (isCurrent: () => boolean) => Promise<Omit<ParamsOf<Name>, 'uuid'> | undefined>

  let stops = 0
  let newest: Pass | undefined
  let lastTurn: Promise<unknown> = Promise.resolve()
  let uploading: Pass | undefined
  let lastSent = ''
  return { note, stop, run }

  function note() {
    const isSameMember = noteMember()
    const before = stops
    return () => isSameMember() && stops === before
  }

  function stop() {
    stops++
    void endRetries()
  }

  /** An upload that is on its way may still fail, and would then be sent again. */
  async function endRetries() {
    while (uploading && !uploading.lasts()) {
      endPendingRetry(store.endpoint)
      await pause(250)
    }
  }

  async function run(pass: Pass, read: Read) {
    if (!member()[store.flag] || !member().CanSyncDeviceData) return pass.callback(false, false)
    // One at a time, or two passes would both find the old time in the storage.
    const turn = lastTurn.then(() => takeTurn(pass))
    lastTurn = turn.catch(() => {})
    if (!(await turn)) return pass.callback(true, false)

    newest = pass
    const work = readAndSend(pass, read)
    await (pass.skipTimeChecks ? maskedForAWhile(work, `Syncing ${store.name} data...`) : work)
  }

  async function takeTurn({ skipTimeChecks }: Pass) {
    const isActing = member().EmployeeID !== root.RootData?.RealIndividual?.EmployeeID
    const key = isActing ? `${store.timeKey}Spoof` : store.timeKey
    const last = await Kestrova.LocalStorage.getItem(key)
    const elapsed = (Date.now() - Number(last)) / 1000
    const { long, short } = store.waits()
    // A time in the future means that the clock was set back: the passes that come by themselves put it right.
    if (last && (skipTimeChecks ? elapsed < short : elapsed >= 0 && elapsed < long)) return false
    await Kestrova.LocalStorage.setItem(key, Date.now())
    return true
  }

  async function readAndSend(pass: Pass, read: Read) {
    const isCurrent = () => newest === pass && pass.lasts()
    const lists = isCurrent() && (await read(isCurrent))
    if (!lists || !isCurrent() || uploading) return
    uploading = pass
    const reply = await send({ ...lists, uuid: deviceUUID() } as ParamsOf<Name>).finally(() => (uploading = undefined))
    if (!pass.lasts()) return
    broadcast('activitiesChanged')
    if (!reply?.payload) return
    const outcome = { success: reply.success, updated: reply.payload.updated }
    pass.callback(outcome.success, outcome.updated)
    broadcast(store.event, outcome)
  }

  /** The cache answers for unchanged data. It keeps the last upload alone, and no refusal. */
  async function send(data: ParamsOf<Upload>) {
    const api = service('UnifyAPI')
    const endpoint: Upload = store.endpoint
    const text = JSON.stringify(data)
    if (text !== lastSent) api.ClearCachedData(endpoint, '*')
    lastSent = text
    const reply = await api.Request(endpoint, data, store.cacheSeconds, 'POST', true)
    if (!reply?.success) api.ClearCachedData(endpoint, '*')
    return reply
  }
}
