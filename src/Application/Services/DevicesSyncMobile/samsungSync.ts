/*
 * Reads sleep, exercise and daily steps from Samsung Health and hands them to the shared uploader.
 * `Pull` checks the member, connects the store and settles the permissions before the uploader
 * gives it a turn and calls `read`. A failed read goes to `recover`, which may start a new `Pull`
 * after its alert. The pass's `lasts` is asked again after the waits in between, since the member
 * may have left meanwhile.
 */
import type { SamsungEntry, SamsungStepEntry } from '#contract/HealthData'
import { utility } from '#app/Utility'
import { service } from '#framework/modules'
import { shealth, type Entries } from '#platform/shealth'
import { Devices } from '../AppsDevices/Devices'
import { alertOnFailure, member, type ConnectCallback, type PullCallback } from './HealthStores'
import { within } from './patience'
import { samsungLists } from './samsungDays'
import { createSamsungPermissions } from './samsungPermissions'
import { createUploader, Days, storeWait, untilRegistered, type Pass } from './uploader'

interface ReadFailure {
  dataType: string
  text: string
}

const samsungHealthApp = { AndroidAppID: 'com.sec.android.app.shealth' }
const enableSliders =
  'In the Samsung Health permission popup on the next screen, please scroll down and enable ALL the sliders so that we can access your activities'

const tellFailure = alertOnFailure('Samsung Health')

export function createSamsungSync() {
  const uploader = createUploader({
    name: 'Samsung Health',
    flag: 'IsSamsungHealthConnected',
    timeKey: 'SamsungHealthTimeCheck',
    // With equal waits, the two kinds of pass differ only for a stored time in the future: at -600
    // seconds elapsed, one that skips time checks is refused and the other goes ahead.
    waits: () => ({ long: 300, short: 300 }),
    endpoint: 'AddActivity\\SaveSamsungHealthData',
    cacheSeconds: 200,
    event: 'SHealthOnDataReceived',
  })
  const permissions = createSamsungPermissions()
  let erroredOut = false
  // Also true during the short pause after the permission screen, when what was granted isn't
  // known yet.
  return { Connect, Pull, stop: uploader.stop, isErroredOut: () => erroredOut || permissions.isSettling() }

  async function Connect(callback: ConnectCallback) {
    if (await connect()) callback(true)
  }

  async function Pull(
    callback: PullCallback,
    promptForConnection = false,
    skipTimeChecks = false,
    firstTime = false,
    inBackground = false,
  ) {
    // Noted before the first `await`, so that a sign-out or stop during any later wait ends this
    // pass.
    const pass = { callback, skipTimeChecks, lasts: uploader.note() }
    // The first time only asks for permissions, and the member is waiting.
    if (!inBackground && !firstTime) await untilRegistered()
    if (!pass.lasts() || !(firstTime || member().IsSamsungHealthConnected)) return
    if (promptForConnection && !(await connect())) return
    if (!pass.lasts()) return
    if (!member().CanSyncDeviceData) return callback(false, false)

    const allHeld = await permissions.settle(firstTime)
    // `undefined` means that the member has already seen an alert, so the callback stays silent.
    if (allHeld === undefined || !pass.lasts()) return
    if (firstTime) callback(allHeld)
    else if (allHeld) await uploader.run(pass, (isCurrent) => read(pass, isCurrent))
  }

  async function read(pass: Pass, isCurrent: () => boolean) {
    erroredOut = false
    const cutoff = Date.now() - Days * 86_400_000
    try {
      // One failure rejects the whole read, so a partial set of lists is never uploaded and only
      // the first failure is told.
      const answers = await Promise.all([
        entriesOf<SamsungEntry>(shealth.DATA_TYPE_SLEEP),
        entriesOf<SamsungEntry>(shealth.DATA_TYPE_EXERCISE),
        entriesOf<SamsungStepEntry>(shealth.DATA_TYPE_STEP_DAILY_TREND),
      ])
      const lists = samsungLists(...answers, cutoff)
      // Nothing recent counts as success without an update. The uploader doesn't answer when it
      // gets no lists, so this must.
      if (!lists && isCurrent()) pass.callback(true, false)
      return lists
    } catch (failure) {
      if (isCurrent()) recover(pass, failure as ReadFailure)
      return undefined
    }
  }

  /** Tells the first read that failed. Where the member can do something about it, a fresh pass follows the alert. */
  function recover({ skipTimeChecks, lasts }: Pass, { dataType, text }: ReadFailure) {
    const lacksPermission = text.includes('[READ]')
    if (!lacksPermission && dataType !== shealth.DATA_TYPE_EXERCISE) {
      utility.Error(text)
      return tellFailure(false)
    }
    erroredOut = true
    service('UI').ShowAlert(lacksPermission ? enableSliders : `Could not return Samsung Health Exercise data: ${text}`, undefined, () => {
      erroredOut = false
      // The alert may stay open for long, hence the new check. The fresh pass reports to
      // `tellFailure`, not to the first caller's callback.
      if (lasts()) void service('SHealth').Pull(tellFailure, true, skipTimeChecks, false)
    })
  }
}

async function connect() {
  if (!member().CanSyncDeviceData || !(await Devices.IsAppInstalled(samsungHealthApp))) return false
  try {
    // The promise's `resolve` and `reject` serve as the success and failure callbacks. The service
    // must be initialized before the store is connected.
    await new Promise(shealth.initializeHealthDataService)
    await new Promise(shealth.connectHealthDataStore)
    return true
  } catch {
    return false
  }
}

async function entriesOf<Entry>(dataType: string) {
  try {
    // A store that never answers would otherwise leave `Promise.all` pending for good.
    const answer = await within(
      storeWait,
      new Promise<Entries<Entry>>((resolve, reject) => shealth.getCurrentEntry(dataType, resolve, reject)),
    )
    return answer.item_count > 0 ? answer.items : []
  } catch (reason) {
    // `JSON.stringify(undefined)` gives no string; with `null` in its place, `text` is always one
    // that `recover` can search.
    return Promise.reject<Entry[]>({ dataType, text: JSON.stringify(reason ?? null) } satisfies ReadFailure)
  }
}
