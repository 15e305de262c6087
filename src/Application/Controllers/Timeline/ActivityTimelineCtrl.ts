import { nextTick, reactive, shallowReactive, watch } from 'vue'
import type { EmpActivityDetails, HistoryActivity } from '#contract/Timeline'
import { onContext } from '#app/Services/Menu/onContext'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { maskedCall, notLoaded } from '#app/Services/UIKit/maskedCall'
import { noteNeighbours } from '#app/Utility/focus'
import { uniqueArray } from '#app/Utility/lists'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams, useScreen } from '#framework/screens'
import { after } from '#framework/timers'
import { indexForDay } from './dateJump'
import { confirmDeletion, deleteOnServer, type Deletion } from './deletion'
import { mapPicture } from './mapPicture'
import type TimelineCtrl from './TimelineCtrl'

/** An activity of the list, with its details once it has been opened. */
export type HistoryEntry = HistoryActivity & Partial<EmpActivityDetails>

/** The list as it is drawn. */
interface DrawnList {
  scrollToIndex(index: number, below: number): Promise<void>
  scrollTop(): void
}

const all = 'All'
const loadsAgainAfter = 15_000
/** How far below the upper edge a row stops, in pixels. */
const belowEdge = Environment.purpose === 'mobile' ? { date: 100, accordion: 175 } : { date: 50, accordion: 50 }

const dayOf = ({ ActivityDate }: HistoryActivity) => ActivityDate.slice(0, 10)

/** All that a member has on record, the newest first. */
export default function ActivityTimelineCtrl() {
  const timeline = useScreen<ReturnType<typeof TimelineCtrl>>()
  const { accordion } = stateParams<{ accordion: string | number }>()

  // The lists may hold thousands: each entry tells of its own changes, the lists only of being replaced.
  const screen = shallowReactive({
    EmpActivitiesFull: [] as HistoryEntry[],
    /** What the filter lets through. */
    EmpActivities: [] as HistoryEntry[],
    filterTitles: [] as string[],
    finishedEmpActivities: false,
    /** There is nothing to show, since nothing could be loaded. */
    hasFailed: false,
    activityOptions: reactive({ filter: all, date: '' }),
    /** The open rows by EmployeeActivityID: a row itself is gone while it is out of sight. */
    open: reactive(new Set<number>()),

    get noData() {
      return screen.finishedEmpActivities && !screen.EmpActivitiesFull.length
    },
    /** The days of the oldest and the newest activity shown. */
    get minDate() {
      return screen.EmpActivities.length ? dayOf(screen.EmpActivities.at(-1)!) : ''
    },
    get maxDate() {
      return screen.EmpActivities.length ? dayOf(screen.EmpActivities[0]!) : ''
    },

    getActivityHistory,
    RefreshTimeline: () => getActivityHistory(true),
    filterList,
    changeScrollDate,
    getActivityDetails,
    deleteActivity,
    GetMap: mapPicture,
    drawnBy: (list: DrawnList) => void (drawn = list),
  })
  let drawn: DrawnList | undefined
  let member: number | undefined
  let contextLasts = () => false
  let lastStart = 0
  let latestLoad = 0
  const isWanted = useInView()

  onContext(startTimeline)
  watch(
    () => timeline.activeTabSet && screen.finishedEmpActivities,
    (isReady) => isReady && openAddressed(),
  )
  return screen

  /** The context is loaded again now and then; the history of the same member need not be each time. */
  function startTimeline() {
    const { EmployeeID } = root.RootData!.Individual!
    // A new context has ended the calls of the one before, also where the member is the same.
    const isOther = EmployeeID !== member || !contextLasts()
    const isDue = isOther || Date.now() - lastStart > loadsAgainAfter
    if (isOther) {
      screen.finishedEmpActivities = false
      show([])
    }
    member = EmployeeID
    contextLasts = noteContext()
    lastStart = Date.now()
    if (isDue) void getActivityHistory()
  }

  async function getActivityHistory(refresh = false) {
    const run = ++latestLoad
    const lasts = noteContext()
    const api = service('UnifyAPI')
    if (refresh) {
      api.ClearCachedData('Timeline\\GetEmpActivityHistoryAll', {})
      api.ClearCachedData('Timeline\\GetEmpActivityHistoryDetails', '*')
    }
    // At first the list is not drawn yet.
    await nextTick()
    const reply = await service('UI').masked(
      requestHistory,
      refresh ? 'Refreshing your activity history' : '',
      refresh ? '#timeline-header' : '#timeline-activities',
    )
    if (run !== latestLoad) return
    if (!reply?.success || !reply.payload) {
      screen.hasFailed = !screen.finishedEmpActivities
      if (lasts() && isWanted()) service('UI').ShowAlert(reply?.message || failed)
      return
    }
    Object.assign(screen, { finishedEmpActivities: true, hasFailed: false })
    show(asEntries(reply.payload))
  }

  async function requestHistory() {
    const reply = await requestAside('Timeline\\GetEmpActivityHistoryAll', {})
    // An open row keeps its details.
    for (const activity of reply?.payload ?? []) if (screen.open.has(activity.EmployeeActivityID)) await addDetails(activity)
    return reply
  }

  function show(activities: HistoryEntry[]) {
    screen.EmpActivitiesFull = activities
    screen.filterTitles = [all, ...uniqueArray(activities.map((each) => each.ActivityTypeName))]
    filterList(true)
  }

  function filterList(returnToDefault = false) {
    const { activityOptions } = screen
    if (returnToDefault) activityOptions.filter = all
    screen.EmpActivities = filtered()
    activityOptions.date = ''
    drawn?.scrollTop()
  }

  function filtered() {
    const { activityOptions, EmpActivitiesFull } = screen
    const { filter } = activityOptions
    return filter === all ? EmpActivitiesFull : EmpActivitiesFull.filter((each) => each.ActivityTypeName === filter)
  }

  /** The field is emptied behind each pick, ready for the next one. */
  async function changeScrollDate() {
    await drawn?.scrollToIndex(indexForDay(screen.EmpActivities.map(dayOf), screen.activityOptions.date) ?? 0, belowEdge.date)
    screen.activityOptions.date = ''
  }

  /** Opens what the address names, once for each member shown. */
  async function openAddressed() {
    for (const named of [navigation.current.fragment, accordion]) {
      const index = screen.EmpActivities.findIndex((each) => each.EmployeeActivityID === Number(named))
      if (!named || index < 0) continue
      const { EmployeeActivityID } = screen.EmpActivities[index]!
      if (!screen.open.has(EmployeeActivityID)) await getActivityDetails(EmployeeActivityID)
      await drawn?.scrollToIndex(index, belowEdge.accordion)
    }
  }

  /** Opens or closes a row; it opens with its details, unless these take their time. */
  async function getActivityDetails(empActivityID: number) {
    if (screen.open.delete(empActivityID)) return
    const activity = screen.EmpActivities.find((each) => each.EmployeeActivityID === empActivityID)!
    await Promise.race([addDetails(activity), new Promise((resolve) => after(300, () => resolve(undefined)))])
    screen.open.add(empActivityID)
  }

  async function addDetails(activity: HistoryEntry) {
    const params = { empActivityID: activity.EmployeeActivityID }
    const reply = await maskedCall('Timeline\\GetEmpActivityHistoryDetails', params, {
      cacheSeconds: 600,
      mask: false,
      onFailure: notLoaded,
      isWanted,
    })
    if (reply?.success && reply.payload) Object.assign(activity, reply.payload)
  }

  async function deleteActivity(empActivityID: number, deletion: Deletion = {}) {
    if (!(await confirmDeletion(deletion)) || !(await deleteOnServer(empActivityID, deletion))) return
    const focusNear = noteNeighbours(document.getElementById(String(empActivityID)))
    const others = (list: HistoryEntry[]) => list.filter((each) => each.EmployeeActivityID !== empActivityID)
    screen.open.delete(empActivityID)
    screen.EmpActivitiesFull = others(screen.EmpActivitiesFull)
    screen.EmpActivities = others(screen.EmpActivities)
    await focusNear()
    await renew()
  }

  /** What is gone may leave its reward to another activity. */
  async function renew() {
    const run = ++latestLoad
    const reply = await requestHistory()
    if (run !== latestLoad || !reply?.payload) return
    screen.EmpActivitiesFull = asEntries(reply.payload)
    screen.EmpActivities = filtered()
  }
}

const asEntries = (history: HistoryActivity[]) => history.map((activity) => shallowReactive<HistoryEntry>(activity)).reverse()

const failed = 'Sorry, we were unable to process your timeline information at this time. Please try again.'
