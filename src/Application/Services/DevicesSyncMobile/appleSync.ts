/*
 * Connects a member's Apple Health to the server and reads its data for upload. `Connect` and
 * `Pull` share `connect`, which asks for permission before it tells the server; `Pull` then gives
 * `read` to the uploader as the source of its lists. Each takes a `lasts` check at its start and
 * asks it again after waiting, so that overtaken work ends quietly. The queries and the two flags
 * belong to the whole instance, not to one pass.
 */
import { appleTypes } from '#contract/HealthData'
import { utility } from '#app/Utility'
import { service } from '#framework/modules'
import { appleHealth } from '#platform/apple-health'
import { maskedCall } from '../UIKit/maskedCall'
import { appleLists } from './appleDays'
import { askAppleHealth, type Series } from './appleQueries'
import { member, type ConnectCallback, type PullCallback } from './HealthStores'
import { within } from './patience'
import { createUploader, deviceUUID, storeWait, untilRegistered, type Pass } from './uploader'

const unableToConnect = 'Unable to connect to Apple Health. Please try again later.'
const wrongPermissions =
  "Your Apple Health permissions are incorrect. Please open the Apple Health App, click the user icon to the right of 'Summary', " +
  "go into Apps -> Kestrova and click 'Turn All Categories On'. Then, restart the app to try syncing again."

/** How long a disconnection waits for a connection that is on its way to the server. */
const overtakeWait = 10_000

export function createAppleSync() {
  const ui = service('UI')
  const uploader = createUploader({
    name: 'Apple Health',
    flag: 'IsAppleHealthConnected',
    timeKey: 'AppleHealthTimeCheck',
    waits: () => (member().IsKestrovaAdmin ? { long: 30, short: 10 } : { long: 60, short: 60 }),
    endpoint: 'AddActivity\\SaveAppleHealthData',
    cacheSeconds: 300,
    event: 'HealthKitOnDataReceived',
  })
  const connecting = new Set<Promise<unknown>>()
  // Those of the newest pass. A new pass replaces them, so late answers from outside no longer
  // reach the old one.
  let queries: ReturnType<typeof askAppleHealth> | undefined
  let erroredOut = false
  let toldOfPermissions = false

  return {
    Connect,
    Pull,
    stop,
    take: (series: Series, start: string, value: unknown) => queries?.take(series, start, value),
    isErroredOut: () => erroredOut,
  }

  async function Connect(callback: ConnectCallback) {
    const success = await connect(uploader.note(), unableToConnect)
    // The callback stays silent when the attempt never got to the server or was overtaken; it
    // hears false only after a call that failed.
    if (success !== undefined) callback(success)
  }

  async function Pull(callback: PullCallback, promptForConnection = false, skipTimeChecks = false, inBackground = false) {
    // `lasts` is taken before the wait for registration, so that it covers this wait too.
    const pass = { callback, skipTimeChecks, lasts: uploader.note() }
    if (!inBackground) await untilRegistered()
    if (!pass.lasts() || !member().IsAppleHealthConnected) return
    // A pass comes with each page, the error screen too: a lost connection is not for it to tell.
    if (promptForConnection && (await connect(pass.lasts, false)) === undefined) return
    // Also reached when the connection failed with false; only undefined ends the pass before
    // this.
    await uploader.run(pass, (isCurrent) => read(pass, isCurrent))
  }

  /** Whether the server took the connection; nothing when it never came to that, or no longer matters. */
  async function connect(lasts: () => boolean, onFailure: string | false) {
    if (!member().CanSyncDeviceData) return undefined
    if (!(await appleHealth.isAvailable().catch(() => false)))
      return void ui.ShowAlert('Sorry, Apple Health is not available on this device!')
    const isAuthorized = await appleHealth.authorize(Object.values(appleTypes)).then(
      () => true,
      () => false,
    )
    if (!isAuthorized || !lasts()) return undefined

    const call = maskedCall('Devices\\ConnectAppleHealth', { connected: true, uuid: deviceUUID() }, { mask: false, quiet: true, onFailure })
    // In the set from sending to answer, so that `stop` can wait for the call.
    connecting.add(call)
    const reply = await call
    connecting.delete(call)
    // A disconnection may have cleared the member's flag during the call, and a late success must
    // not set it again.
    if (!lasts()) return undefined
    if (reply?.success) member().IsAppleHealthConnected = true
    else if (reply) {
      utility.Error('HealthKit Connect Error', { message: reply.message })
      ui.ShowAlert(unableToConnect)
    }
    return !!reply?.success
  }

  async function read({ callback }: Pass, isCurrent: () => boolean) {
    erroredOut = false
    queries = askAppleHealth()
    // One failed query fails them all, so a pass uploads everything it asked for or nothing.
    const answers = await within(storeWait, queries.answers).catch(() => undefined)
    // Stands before the flag is written, so that an overtaken pass can't report its failure over a
    // newer one.
    if (!isCurrent()) return undefined
    erroredOut = !answers
    if (!answers) return void callback(false, false)

    const lists = appleLists(answers)
    if (lists) return lists
    // The store hides a refusal: it answers as if it were empty.
    if (!toldOfPermissions) ui.ShowAlert(wrongPermissions)
    // The advice shows once per instance. Later empty passes still report success without an
    // update.
    toldOfPermissions = true
    return void callback(true, false)
  }

  /** A connection that reached the server after the disconnection would undo it. */
  async function stop() {
    uploader.stop()
    // Waits for the calls under way at this moment. A failed one is swallowed, so that the
    // disconnection completes all the same.
    await within(overtakeWait, Promise.all(connecting)).catch(() => {})
  }
}
