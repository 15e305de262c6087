/*
 * Finds the phone's position, lists the facilities around it and sends a check-in for the one that
 * is picked or newly named. The loaded activities reach `start`, which settles the question of
 * access, opens a timed stay that already runs, or else searches. A position found loads the
 * nearby list and sets the timer for the next search. `addActivity` sends the coordinates of the
 * last position, and `checkIn` deals with an earlier stay first and then keeps the new one on the
 * device. Several steps ask `isHere` after a wait, as the member may have gone on meanwhile.
 */
import { onScopeDispose, reactive } from 'vue'
import type { Coordinates } from '#contract/deviceLocation'
import type { AddGeoActivityParams, NearbyLocation } from '#contract/Location'
import { checkinState, isOpen } from '#app/Services/Geo/checkinState'
import { GeoPal, type Provider } from '#app/Services/Geo/GeoPal'
import { onContext } from '#app/Services/Menu/onContext'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import type { TypedIPAT } from './AddActivityCommon'
import { minimumStay, useAvailableActivities } from './availableActivities'
import { notSettled, openDone, rememberCheckin, settleLastEnd } from './checkinStart'

/**
 * In milliseconds: three minutes after a position was found the map searches again, and each new
 * position restarts the count.
 */
const refreshAfter = 180_000

/** Starts a timed check-in at a facility near the phone. */
export default function AddActivityGeoCtrl() {
  const params = stateParams()
  const ui = service('UI')
  const draft = createDraft()
  let prov: Provider = 'fused'
  const activities = useAvailableActivities(
    ({ ipats = [] }) => void start(service('AddActivityCommon').FilterIPATsForState(ipats, { params })),
  )
  const nearby: Load = useLoad('AddActivity\\GeoLocations', {
    params: () => ({ lat: screen.currentLat, lng: screen.currentLng, acc: screen.currentAcc, prov, activityTypeID: activityTypeID() }),
    mask: false,
    quiet: true,
    onFailure: false,
    // An empty list becomes undefined, which together with `afterFirstLoad` turns on
    // `showNoLocations`. Before the first reply that note stays off.
    show(found) {
      screen.nearbyLocations = found?.length ? found : undefined
      screen.afterFirstLoad = true
    },
  })
  const screen = reactive({
    ipats: [] as TypedIPAT[],
    currentLat: 0,
    currentLng: 0,
    currentAcc: 0,
    nearbyLocations: undefined as NearbyLocation[] | undefined,
    myLocation: { id: '', locationName: '' },
    showGeoMapRefresh: false,
    afterFirstLoad: false,
    activities,
    nearby,

    get MinimumSeconds(): number {
      return minimumStay(screen.ipats)
    },
    get showNoLocations(): boolean {
      return screen.afterFirstLoad && !screen.nearbyLocations
    },
    get showNewLocationNote(): boolean {
      return !!screen.myLocation.locationName.trim()
    },
    get showNoHomeGymNote() {
      return !root.RootData?.Individual?.CurrentUserAllowHomeGyms
    },
    // Either a picked facility or a name that isn't blank will do: with no id, a name of two
    // spaces still disables the button.
    get isAddActivityDisabled(): boolean {
      return !screen.myLocation.id && !screen.showNewLocationNote
    },
    clearLocationName: (): void => void (screen.myLocation.locationName = ''),
    nearbyLocationDeselect: (): void => void (screen.myLocation.id = ''),
    refreshGeoMap,
    addActivity,
  })
  let refresh: ReturnType<typeof setTimeout> | undefined
  // The search under way, or undefined when none runs.
  let searching: Promise<unknown> | undefined
  let disposed = false
  const isHere = () => !disposed && navigation.current.name === 'app.addactivitygeo'
  // Relies on at least one entry: `start` returns before it searches when the list is empty.
  const activityTypeID = (): number => screen.ipats[0]!.ActivityTypeID
  // `start` may still be waiting for the answer about access when the screen goes. The flag lives
  // on the shared root, so left set it would keep a later resume from being noticed.
  onScopeDispose(() => {
    disposed = true
    clearTimeout(refresh)
    root.ignoreNextResumeEvent = false
  })

  const begin = () => void ui.masked(activities.load, 'Loading Map...')
  onContext(begin)
  on('appResumed', () => root.ignoreNextResumeEvent || begin())
  return screen

  async function start(ipats: TypedIPAT[] = []) {
    screen.ipats = ipats
    if (!ipats.length) return
    // The system's question covers the app, and coming back from it must not begin the screen anew.
    root.ignoreNextResumeEvent = true
    const fatal = await ui.masked(isRefused, 'Loading Map...')
    if (fatal) return LocationFail(true)
    root.ignoreNextResumeEvent = false
    // A stay that already runs makes the position needless, so the search begins only when
    // `openRunningCheckin` answers false.
    if (isHere() && !(await openRunningCheckin())) await ui.masked(search, 'Finding your location...')
  }

  async function openRunningCheckin() {
    // With no minimum stay the stored state isn't even read. With 1800 seconds and an open
    // check-in the answer is true, also when the member has left and nothing is opened.
    const isTimed = screen.MinimumSeconds > 0 && isOpen(await checkinState().read())
    if (isTimed && isHere()) await openDone()
    return isTimed
  }

  /** A second search would take the place of the first, whose mask would then never end. */
  function search() {
    // The promise adopts that of the follow-up step, so it ends only once the nearby list has been
    // dealt with or `LocationFail` has run. Clearing it in `finally` lets the next search begin
    // after either outcome.
    searching ??= new Promise((ended) => {
      GeoPal.Start(
        (...found) => ended(FindNearbyLocations(...found)),
        (...failed) => ended(LocationFail(...failed)),
        true,
      )
    }).finally(() => (searching = undefined))
    return searching
  }

  async function FindNearbyLocations(latitude: number, longitude: number, accuracy: number, provider: Provider) {
    if (!isHere()) return
    // Only one timer may wait, or positions in quick succession would each bring their own
    // refresh.
    clearTimeout(refresh)
    refresh = setTimeout(refreshGeoMap, refreshAfter)
    Object.assign(screen, { currentLat: latitude, currentLng: longitude, currentAcc: accuracy })
    prov = provider
    // The first list is waited for under a mask; later ones arrive without covering the map.
    await (screen.afterFirstLoad ? nearby.load() : ui.masked(nearby.load, 'Finding nearby locations...'))
    // Only `show` sets `afterFirstLoad`, so this stays false when the first load brought no list.
    screen.showGeoMapRefresh = screen.afterFirstLoad
  }

  function LocationFail(inaccurate: boolean, coords?: Coordinates) {
    if (isHere()) void navigation.go('app.nolocation', { inaccurate, coords }, { reload: true, replace: true })
  }

  function refreshGeoMap() {
    if (!isHere()) return
    screen.showGeoMapRefresh = false
    // The choice belongs to the old list and may be absent from the next. A typed name stays.
    screen.myLocation.id = ''
    void search()
  }

  async function addActivity() {
    const { currentLat: lat, currentLng: lng, currentAcc: accuracy, myLocation } = screen
    // Both start at 0, which therefore counts as no position yet.
    if (!lat || !lng) return ui.ShowAlert('Please refresh the Map, we could not get your Location!')
    if (screen.isAddActivityDisabled) return ui.ShowAlert('Please select a Location from the list, or enter a new Facility Name')
    // The form holds the id as text, hence the conversion before the comparison.
    const picked = screen.nearbyLocations?.find(({ id }) => String(id) === myLocation.id)
    if (myLocation.id && !picked) return ui.ShowAlert('Please refresh the Map, you appear to have Moved!')
    ui.ShowAlert(picked?.interruptnote)
    // The facility's note has been handed to the alert by now, and nothing is sent.
    if (picked?.blockattendance) return

    // A picked facility wins over a typed name. Picking id 42 gives 42, false and an empty title;
    // typing " City Gym " without a pick gives 0, true and "City Gym".
    const facility = {
      activityWhitelistID: picked?.id ?? 0,
      isManualActivity: !picked,
      title: picked ? '' : myLocation.locationName.trim(),
    }
    const outcome = await ui.masked(
      () => checkIn({ lat, lng, accuracy, activityTypeID: activityTypeID(), ...facility }),
      'Adding your Activity...',
    )
    // The stay is followed from there, also while its message waits for a phone that has been put away.
    if (outcome?.success) void openDone()
    ui.ShowAlert(outcome?.message)
  }

  // Undefined also stands for a running stay that was opened instead, so the caller doesn't open
  // the done screen a second time.
  async function checkIn(at: AddGeoActivityParams): Promise<{ success: boolean; message?: string } | undefined> {
    const checkin = checkinState()
    if (!(await settleLastEnd(checkin))) return { success: false, message: notSettled }
    if (await openRunningCheckin()) return undefined
    const send = () => maskedCall('AddActivity\\AddGeoActivity', at, { draft, mask: false, quiet: true })
    let reply = await send()
    // The map has found another position since a lost reply. Asked once more, the server gives the stay that runs.
    if (reply?.AlreadyDone && screen.MinimumSeconds > 0) reply = await send()
    if (!reply?.success) return reply
    service('AddActivityCommon').ClearCachesAndRefreshBadgesAfterAddingActivity()
    // A stay that can't be kept counts as failed even though the server has accepted it: the
    // caller then shows `notKept` and doesn't go on to the done screen.
    return rememberCheckin(checkin, reply.payload!, {
      CheckinLatitude: at.lat,
      CheckinLongitude: at.lng,
      CheckinAccuracy: at.accuracy,
    }).then(
      () => reply,
      () => ({ success: false, message: notKept }),
    )
  }
}

/** The server gives a check-in again to whoever checks in at its facility again. */
const notKept = 'We could not keep your check-in on this device. Please try again.'

/**
 * Passes on only whether the refusal is fatal. In any other case `start` goes on to the search,
 * whose own failure also leads to `LocationFail`.
 */
const isRefused = () => new Promise<boolean>((resolve) => service('LocationSettings').LocationAvailable((_, fatal) => resolve(fatal), true))
