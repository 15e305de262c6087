import { onScopeDispose, reactive } from 'vue'
import type { ActivityType, EmpActivity, IPAT } from '#contract/AddActivity'
import { askCheckin, endsAreTold } from '#app/Services/Geo/checkinCalls'
import {
  checkinID,
  checkinState,
  isOpen,
  isRunning,
  isSettled,
  isUnconfirmed,
  type Checkin,
  type CheckinState,
} from '#app/Services/Geo/checkinState'
import { onContext } from '#app/Services/Menu/onContext'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { after } from '#framework/timers'
import { playSound } from '#platform/sound'
import { forgetAvailableActivities, minimumStay, requestAvailableActivities } from './availableActivities'
import { earned } from './done/earned'
import { closingWords, underReview } from './done/texts'
import { useTimedStay } from './done/timedStay'

const retryAfter = 15_000

/** Every report ends here, and a running check-in has its home here. */
export default function AddActivityDoneCtrl() {
  /** A report that came while a check-in runs, whose place on the device it leaves alone. */
  const { activity: reported } = stateParams<{ activity: EmpActivity }>()
  const screen = reactive({
    activity: undefined as EmpActivity | undefined,
    ipats: [] as IPAT[],
    /** The dial shows in place of the tick. */
    showTimed: false,
    /** The names of the challenges for which the activity earned points. */
    cats: [] as string[],
    /** The activity types were refused. */
    failed: false,
    retry: (): void => void start(),

    get MinimumSeconds(): number {
      if (screen.activity?.ForceZeroMinimumSeconds) return 0
      return screen.ipats.length ? minimumStay(screen.ipats) : (root.RootData?.Individual?.CheckInMinimumSeconds ?? 0)
    },
    /** Known without the server, but a plan may have given it another name. */
    get type() {
      const isShown = ({ ActivityTypeID }: ActivityType) => ActivityTypeID === screen.activity?.ActivityTypeID
      return screen.ipats[0] ?? root.RootData?.ActivityTypes?.find(isShown)
    },
    get addActivityTitle(): string {
      if (!screen.activity) return root.activityInProgress ? 'Activity in Progress' : ''
      return screen.showTimed && !stay.closing ? 'Activity in Progress' : 'Activity Added'
    },
    get earnsAmount() {
      return !!root.RootData?.Individual?.AllowBenefit && (screen.activity?.BenefitAmount ?? 0) > 0
    },
    get earned() {
      return screen.activity && earned(screen.activity)
    },
    /** Why a check-in that is over earned nothing. */
    get missed() {
      const { IsQRCoded, IsCompleted, TotalDuration = 0 } = screen.activity ?? {}
      if (!IsQRCoded || !IsCompleted || TotalDuration >= screen.MinimumSeconds) return undefined
      // Without a duration nothing tells whether the second scan was missing or came at once.
      return TotalDuration
        ? closingWords('inArea', false, screen.activity!)
        : { ...closingWords('outOfTime', false, screen.activity!), note: '' }
    },
    get creditNote() {
      return !screen.earnsAmount && screen.activity?.IsManualActivity ? underReview : ''
    },
  })
  const { stay, startTimer, showEnd } = useTimedStay(screen, ({ kind, earns }) => {
    if (earns) void play('success')
    stopWaiting()
    if (kind === 'unconfirmed') void confirm()
    void loadChallenges()
  })
  let started = false
  let left = false
  /** What is tried again after a while, or once the connection is back. */
  let waiting: (() => unknown) | undefined
  let stopTimer = () => {}
  onScopeDispose(() => {
    left = true
    stopWaiting()
  })
  on('connectionBack', tryNow)

  navigation.clearCache()
  navigation.clearHistory()
  onContext(() => {
    if (!started) void start()
    started = true
  })
  return Object.assign(screen, { stay })

  async function start() {
    const checkin = checkinState()
    const { closing } = stay
    if (!reported && !screen.activity) await showStored(checkin)
    const types = await (screen.activity ? requestAvailableActivities() : service('UI').masked(requestAvailableActivities))
    const isRefused = types?.success === false
    if (isRefused) forgetAvailableActivities()
    // A stay that shows already can still be ended.
    screen.failed = isRefused && !screen.activity
    if (screen.failed) return service('UI').ShowAlert(types?.message)
    const found = types?.success && (reported ? { activity: reported, stored: undefined } : await find(checkin))
    // The member may have ended the stay meanwhile.
    if (left || stay.closing !== closing) return
    if (!found) return tryLater(start)
    const { activity, stored } = found
    screen.ipats = (types.payload?.ipats ?? []).filter((ipat) => ipat.ActivityTypeID === activity?.ActivityTypeID)
    if (!activity || !screen.ipats.length) {
      if (stored) {
        void service('GeoTracker').Stop()
        await checkin.write({ CheckinActivity: null, CheckinActivityAfterDone: null })
      }
      return navigation.go('app.dashboard', {}, { reload: true, replace: true })
    }
    if (isRunning(activity) && activity.IsGeoLocated && !(await mayFollow())) return openHelp()
    show(activity, checkin, stored)
  }

  function tryLater(again: () => unknown) {
    waiting = again
    stopTimer = after(retryAfter, tryNow)
  }

  function tryNow() {
    const again = waiting
    stopWaiting()
    void again?.()
  }

  function stopWaiting() {
    stopTimer()
    waiting = undefined
  }

  /** A stay can be ended without a connection: as long as the server is silent, the device's own record shows. */
  async function showStored(checkin: CheckinState) {
    const stored = await checkin.read()
    if (left || !isOpen(stored) || isUnconfirmed(stored) || !screen.MinimumSeconds) return
    Object.assign(screen, { activity: stored.CheckinActivity, showTimed: true })
    startTimer(checkin, stored)
  }

  function show(activity: EmpActivity, checkin: CheckinState, stored?: Checkin) {
    const isTimed = screen.showTimed && !stay.closing
    screen.activity = activity
    screen.showTimed = !!stored && screen.MinimumSeconds > 0 && (isRunning(activity) || activity.IsGeoLocated)
    service('PageServ').CheckinHeaderIcon()
    if (screen.showTimed && (activity.IsCompleted || isUnconfirmed(stored!))) return showEnd(checkin, stored!)
    void loadChallenges()
    if (screen.showTimed) {
      if (activity.IsGeoLocated) void service('GeoTrackerVexel').Start()
      if (!isTimed) startTimer(checkin, stored!)
    } else if (!screen.missed) void play('success2')
  }

  /** Has the server confirm the end, or refuse it: either way the screen begins anew. */
  async function confirm() {
    const checkin = checkinState()
    await service('GeoTrackerVexel').FixOpenCheckin(false)
    if (left) return
    if (isUnconfirmed(await checkin.read())) tryLater(confirm)
    else void start()
  }

  async function loadChallenges() {
    const reply = await requestAside('AddActivity\\ChallengesForActivity', {
      activityID: screen.activity!.EmployeeActivityID,
    })
    if (reply?.success && reply.payload?.length) screen.cats = reply.payload.map(({ Name }) => Name)
  }
}

/** The last check-in as the server has it now, with what the device knows of it; nothing while the server does not answer. */
async function find(checkin: CheckinState): Promise<{ activity: EmpActivity | null; stored: Checkin } | undefined> {
  await endsAreTold()
  const before = await checkin.read()
  const id = checkinID(before)
  if (!id) return { activity: null, stored: before }
  const reply = await askCheckin(id)
  if (!reply?.success) return undefined

  await endsAreTold()
  const stored = await checkin.read()
  // An answer may take so long that this check-in has ended, or another one has begun.
  if (checkinID(stored) !== id || (!reply.payload?.IsCompleted && isSettled(stored, id))) return undefined
  const { CheckinActivityAfterDone: last } = stored
  const activity = reply.payload ?? (String(last?.EmployeeActivityID) === id ? last : null)
  if (!reply.payload || isUnconfirmed(stored)) return { activity, stored }
  const changes =
    reply.payload.IsCompleted && reply.payload.IsGeoLocated ? endedElsewhere(reply.payload) : { CheckinActivity: reply.payload }
  await checkin.write(changes)
  return { activity, stored: { ...stored, ...changes } }
}

const endedElsewhere = (activity: EmpActivity) =>
  ({
    CheckinActivity: null,
    CheckinActivityAfterDone: activity,
    CheckinAction: 'outofarea',
    CheckinDuration: activity.TotalDuration,
    CheckinActivityOutcome: 'success',
  }) as const

/** A check-in by place needs the location also in the background. */
const mayFollow = () =>
  new Promise<boolean>((resolve) => service('LocationSettings').LocationAvailable((success, fatal) => resolve(success || !fatal), true))

/** Where the permission flow has opened it, it shows the right steps already. */
const openHelp = () => navigation.current.name === 'app.nolocation' || service('PageServ').GoTo('nolocation')

async function play(sound: 'success' | 'success2') {
  const soundsMuted = (await Kestrova.LocalStorage.getItem('SoundsMuted')) ?? 'false'
  if (soundsMuted === 'false') void playSound(`audio/${sound}.mp3`)
}
