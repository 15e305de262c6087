/*
 * Turns a scanned code into a check-in and leads to the screen that follows the stay. Each load
 * first looks for a timed check-in that already runs and opens it. Otherwise `startQRScan` gets a
 * code and `CheckCode` sends it under a mask. The same draft goes with repeated scans until
 * `unansweredSince` lies too far back, and a check-in counts as done only once it has been kept on
 * the device.
 */
import { onScopeDispose, reactive } from 'vue'
import { checkinState, isOpen } from '#app/Services/Geo/checkinState'
import { onContext } from '#app/Services/Menu/onContext'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { service } from '#framework/modules'
import { stateParams } from '#framework/screens'
import { root } from '#framework/root'
import type { AvailableActivities } from '#contract/AddActivity'
import type { TypedIPAT } from './AddActivityCommon'
import { minimumStay, useAvailableActivities } from './availableActivities'
import { notSettled, openDone, rememberCheckin, settleLastEnd } from './checkinStart'
import { scanQRCode } from './scanQRCode'

/** Starts a timed check-in with the QR code at a facility. */
export default function AddActivityQRCtrl() {
  const params = stateParams()
  const activities = useAvailableActivities(show)
  const screen = reactive({
    activities,
    ipats: [] as TypedIPAT[],
    get MinimumSeconds() {
      return minimumStay(screen.ipats)
    },
    startQRScan,
    CheckCode,
  })
  const draft = createDraft()
  /** When the first scan got no reply that may still have begun a check-in. */
  let unansweredSince: number | undefined
  let left = false
  // The scanner may still be open when the member leaves. `left` also keeps a late answer from the
  // stored state from opening the done screen.
  onScopeDispose(() => {
    left = true
    root.Scan?.cancelScan()
  })

  onContext(() => void activities.load())
  return screen

  function show({ ipats = [] }: AvailableActivities) {
    screen.ipats = service('AddActivityCommon').FilterIPATsForState(ipats, { params }) ?? []
    void service('UI').masked(openRunningCheckin)
  }

  /** Who is checked in already has no use for another check-in. */
  async function openRunningCheckin() {
    const isTimed = screen.MinimumSeconds > 0 && isOpen(await checkinState().read())
    if (isTimed && !left) await openDone()
    return isTimed
  }

  async function startQRScan() {
    const code = await scanQRCode({
      noScanner: 'We could not start the scanner, please restart or reinstall your Kestrova app.',
      noPermission: 'Looks like we do not have permission to use your camera to scan barcodes.',
    })
    // Without a code nothing is sent.
    if (code) await CheckCode(code)
  }

  async function CheckCode(code: string) {
    const reply = await service('UI').masked(() => checkIn(code), 'Adding your Activity...')
    // Null means that a running stay has been opened, and undefined that no reply came: neither
    // brings a message from here. After a success the done screen opens from the alert's callback,
    // not beside the alert.
    if (reply) service('UI').ShowAlert(reply.message, undefined, () => void (reply.success && openDone()))
  }

  async function checkIn(code: string): Promise<{ success: boolean; message?: string } | null | undefined> {
    const checkin = checkinState()
    if (!(await settleLastEnd(checkin))) return { success: false, message: notSettled }
    if (await openRunningCheckin()) return null
    // With a first lost reply at 9:00, a scan at 12:59 still goes with the old draft, while one at
    // 13:01 gets a new draft and clears the time.
    if (unansweredSince && Date.now() - unansweredSince > longestStay) {
      draft.renew()
      unansweredSince = undefined
    }
    const reply = await maskedCall(
      'AddActivity\\AddQRActivity',
      { code, activityTypeID: screen.ipats[0]?.ActivityTypeID },
      { draft, mask: false, quiet: true },
    )
    // `??=` keeps the time of the first lost reply, so further lost ones don't push the limit
    // back.
    if (!reply) unansweredSince ??= Date.now()
    if (!reply?.success) return reply
    service('AddActivityCommon').ClearCachesAndRefreshBadgesAfterAddingActivity()
    // The server has accepted the check-in, but without a copy on the device it is reported as
    // failed, and the done screen stays closed.
    return rememberCheckin(checkin, reply.payload!).then(
      () => reply,
      () => ({ success: false, message: notKept }),
    )
  }
}

/** The server has ended a check-in by then: a later scan is another visit. */
const longestStay = 4 * 3600_000

/** The server gives a check-in again to whoever scans its code again. */
const notKept = 'We could not keep your check-in on this device. Please scan the code again.'
