/*
 * Shows a freshly reported activity or the device's check-in. Once the context is there, `start`
 * asks for the available types, takes the activity from the screen's parameters or through
 * `loadActivity`, and fills `screen`. Without an answer it schedules itself again; with nothing to
 * show, `leave` clears the check-in and opens the dashboard. `started` prevents a second chain of
 * attempts, and `left` ends one whose screen has closed.
 */
import { onScopeDispose, reactive } from 'vue'
import type { EmpActivity, IPAT } from '#contract/AddActivity'
import { checkinState } from '#app/Services/Geo/checkinState'
import { onContext } from '#app/Services/Menu/onContext'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { after } from '#framework/timers'
import { playSound } from '#platform/sound'
import { requestAvailableActivities } from './availableActivities'
import { earned } from './done/earned'
import { underReview } from './done/texts'

const retryAfter = 15_000

/** Every report ends here, and a running check-in has its home here. */
export default function AddActivityDoneCtrl() {
  /** A report that came while a check-in runs, whose place on the device it leaves alone. */
  const { activity: reported } = stateParams<{ activity: EmpActivity }>()
  const screen = reactive({
    activity: undefined as EmpActivity | undefined,
    ipats: [] as IPAT[],
    addActivityTitle: '',
    /** The names of the challenges for which the activity earned points. */
    cats: [] as string[],

    get earnsAmount() {
      return !!root.RootData?.Individual?.AllowBenefit && (screen.activity?.BenefitAmount ?? 0) > 0
    },
    get amt() {
      return screen.activity && earned(screen.activity).amt
    },
    get creditNote() {
      return !screen.earnsAmount && screen.activity?.IsManualActivity ? underReview : ''
    },
  })
  let started = false
  let left = false
  let stopWaiting = () => {}
  // Two cases need stopping: `left` ends a run that is waiting for a reply, and `stopWaiting`
  // cancels a retry that is already scheduled.
  onScopeDispose(() => {
    left = true
    stopWaiting()
  })

  navigation.clearCache()
  navigation.clearHistory()
  onContext(() => {
    if (!started) void start()
    started = true
  })
  return screen

  async function start() {
    const types = await service('UI').masked(requestAvailableActivities)
    if (left) return
    if (types && !types.success) return service('UI').ShowAlert(types.message)
    // Three results are possible: an activity, null for no check-in, and undefined for no answer
    // yet. Missing `types` also gives undefined, so both failures lead to the retry below.
    const activity = types && (reported ?? (await loadActivity()))
    if (left) return
    if (activity === undefined || !types) {
      stopWaiting = after(retryAfter, () => void start())
      return
    }
    screen.ipats = (types.payload?.ipats ?? []).filter((ipat) => ipat.ActivityTypeID === activity?.ActivityTypeID)
    // An activity whose type is not among the available ones is treated like no activity at all.
    if (!activity || !screen.ipats.length) return leave()
    screen.activity = activity
    screen.addActivityTitle = 'Activity Added'
    void celebrate()
    void loadChallenges(activity)
  }

  /** The activity as the server has it now; null when there is none, nothing while the server does not say. */
  async function loadActivity() {
    // Bound to the present member: if another signs in while the request runs, `write` stores
    // nothing.
    const checkin = checkinState()
    const { CheckinActivityID, CheckinActivityAfterDone } = await checkin.read()
    if (!CheckinActivityID) return null
    const reply = await service('UnifyAPI').Request('AddActivity\\GetCheckin', { employeeActivityID: CheckinActivityID }, 0, 'POST', true)
    if (!reply?.success) return undefined
    // A successful but empty reply falls back to the record kept on the device; if that is null
    // too, `start` leaves the screen.
    if (!reply.payload) return CheckinActivityAfterDone
    await checkin.write({ CheckinActivity: reply.payload })
    return reply.payload
  }

  async function leave() {
    // Awaited, so that the records are cleared before the dashboard loads again.
    await checkinState().write({ CheckinActivity: null, CheckinActivityAfterDone: null })
    void navigation.go('app.dashboard', {}, { reload: true })
  }

  async function loadChallenges({ EmployeeActivityID }: EmpActivity) {
    const reply = await service('UnifyAPI').Request('AddActivity\\ChallengesForActivity', { activityID: EmployeeActivityID })
    if (reply?.success && reply.payload?.length) screen.cats = reply.payload.map(({ Name }) => Name)
  }
}

async function celebrate() {
  // The setting is compared as text, so a missing entry leaves the sound on.
  if ((await Kestrova.LocalStorage.getItem('SoundsMuted')) !== 'true') void playSound('audio/success2.mp3')
}
