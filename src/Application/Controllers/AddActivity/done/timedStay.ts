import { onScopeDispose, reactive } from 'vue'
import type { EmpActivity } from '#contract/AddActivity'
import { endQRCheckin } from '#app/Services/Geo/checkinCalls'
import { startOf, type Checkin, type CheckinState } from '#app/Services/Geo/checkinState'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { isScanning, scanQRCode } from '../scanQRCode'
import { closingWords, type Closing, type Ending } from './texts'

const second = 1000
/** The camera covers the app: what comes of that has settled after this time. */
const afterScan = 600
const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

const scanWords = {
  noScanner: 'We could not start the scanner, please restart or reinstall this app.',
  noPermission: 'It looks like we do not have permission to use your camera.',
}

interface TimedScreen {
  activity?: EmpActivity
  readonly MinimumSeconds: number
}

/** The time of the screen's check-in, and the ways to end it. `onEnd` hears of each end that is drawn. */
export function useTimedStay(screen: TimedScreen, onEnd: (closing: Closing) => void) {
  const longest = service('GeoTracker').maxDurationSeconds * second
  const stay = reactive({
    /** Milliseconds on the dial. */
    elapsed: 0,
    isRunning: false,
    ImDoneDisabled: false,
    closing: undefined as Closing | undefined,
    get didElapsed() {
      return screen.MinimumSeconds > 0 && stay.elapsed >= screen.MinimumSeconds * second
    },
    ImDoneClick: () => service('UI').Confirm("Are you sure you're done?", 'Activity in Progress', () => void CompleteCheckinGeo()),
    ImDoneQRScan,
  })
  let checkin: CheckinState
  let startedAt = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let left = false
  onScopeDispose(() => {
    left = true
    stop()
    root.Scan?.cancelScan()
  })

  return {
    stay,

    startTimer(of: CheckinState, stored: Checkin) {
      checkin = of
      startedAt = startOf(stored, screen.activity!)
      stay.closing = undefined
      stay.ImDoneDisabled = true
      void wait(1500).then(() => (stay.ImDoneDisabled = false))
      run()
    },

    /** Draws an end that came while the screen was not open. */
    showEnd(of: CheckinState, { CheckinAction, CheckinDuration, CheckinCode }: Checkin) {
      checkin = of
      stay.elapsed = Math.min(Number(CheckinDuration) * second, longest)
      if (CheckinCode === 'timedOutNoCredit') return close('outOfTime')
      // Until the server has accepted its code, a check-in has earned nothing.
      close(screen.activity!.IsQRCoded ? 'unconfirmed' : CheckinAction === 'outofarea' ? 'outOfArea' : 'inArea')
    },
  }

  function run() {
    if (left) return
    stay.isRunning = true
    readClock()
    if (stay.elapsed === longest) void endAtCap()
    // The readout turns with the full second.
    else timer = setTimeout(run, second - (stay.elapsed % second))
  }

  /** Timers rest while the camera or another app is in front, so the dial may be behind. */
  function readClock() {
    stay.elapsed = Math.min(Math.max(0, Date.now() - startedAt), longest)
  }

  function stop() {
    clearTimeout(timer)
    stay.isRunning = false
  }

  function close(kind: Ending) {
    stop()
    root.Scan?.cancelScan()
    void service('GeoTracker').Stop()
    if (kind === 'outOfTime') stay.elapsed = longest
    stay.closing = closingWords(kind, stay.didElapsed, screen.activity!)
    void checkin.write({ CheckinActivity: null }).then(() => service('PageServ').CheckinHeaderIcon())
    onEnd(stay.closing)
  }

  async function endAtCap() {
    if (screen.activity!.IsGeoLocated) return CompleteCheckinGeo()
    close('outOfTime')
    const reply = await endQRCheckin(checkin, screen.activity!, 0, 'timedOutNoCredit')
    if (reply && !reply.success) service('UI').ShowAlert(reply.message)
  }

  async function CompleteCheckinGeo() {
    // The time can run out while the member is asked.
    if (stay.closing) return
    readClock()
    // This reads the check-in before it is taken off the device.
    void service('GeoTrackerVexel').TrackerInArea(Math.trunc(stay.elapsed / second), true, true, undefined, undefined, () => {})
    close('inArea')
  }

  async function ImDoneQRScan() {
    if (isScanning()) return
    root.ignoreNextResumeEvent = true
    const code = await scanQRCode(scanWords)
    const settled = wait(afterScan).then(() => (root.ignoreNextResumeEvent = false))
    if (!code || stay.closing) return
    readClock()
    if (stay.elapsed === longest) return endAtCap()
    // Who has scanned in time is not late for the wait.
    stop()
    stay.ImDoneDisabled = true
    await service('UI').masked(() => settled.then(() => CheckCodeDone(code)), undefined, '.dial-face')
  }

  async function CheckCodeDone(code: string) {
    const reply = await endQRCheckin(checkin, screen.activity!, Math.trunc(stay.elapsed / second), code)
    stay.ImDoneDisabled = false
    if (reply === undefined) return
    if (reply && !reply.success) {
      service('UI').ShowAlert(reply.message)
      return run()
    }
    if (reply?.payload) screen.activity = reply.payload
    close(reply ? 'inArea' : 'unconfirmed')
  }
}
