/*
 * Puts one challenge on a member's screen. The shared controller loads the record and then calls
 * the hooks given to it, which start the leaderboard, progress, calendar and earnings requests as
 * far as the record calls for them. Standings and `MeetingGoal` are written into the record
 * itself; bars, events and earnings go to fields of `screen`. `toRefs` ties the shared state to
 * `screen`, so a record replaced there shows here too.
 */
import type { CalendarOptions } from 'fullcalendar'
import { markRaw, reactive, shallowRef, toRefs } from 'vue'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import type { ChallengeCalendarEvent, ChallengePlan, ChallengeProgressBar } from '#contract/Challenges'
import type { EarningsDetails } from '#contract/MyBenefits'
import { on } from '#framework/events'
import { navigation } from '#framework/navigation'
import { stateParams } from '#framework/screens'
import { isState } from '#framework/states'
import { calendarOptions } from './calendar'
import { cancelGoal } from './changes'
import { CommonChallengeCtrl } from './CommonChallengeCtrl'
import { hasProgress, hasResults, hasStandings, meetsGoal, periodAt, placesOf, type Places, type ShownChallenge } from './record'
import { followTabs, tabList } from './tabs'

export type ChallengeScreen = ReturnType<typeof ChallengeCtrl>

/** One challenge, goal or requirement, as a member sees it. */
export default function ChallengeCtrl() {
  // The hooks are hoisted, but they use `places`, `screen` and others that are assigned further
  // down. None may run before the setup has got that far.
  const common = CommonChallengeCtrl({ LoadLeaderboard, LoadProgressBars, LoadCalendar, LoadChallengeEarnings })
  const { challengeIDLong } = common
  const beside = { mask: false, params: () => ({ challengeIDLong }) } as const

  const places: Load = useLoad('Challenges\\ChallengeLeaderboard', {
    mask: false,
    quiet: true,
    params: () => ({ challengeIDLong, compact: true }),
    show: showPlaces,
  })
  const progress: Load = useLoad('Challenges\\ChallengeProgressBars', { ...beside, cacheSeconds: 60, show: showProgress })
  const calendar: Load = useLoad('Challenges\\ChallengeCalendar', {
    ...beside,
    // `markRaw` keeps Vue from making the events deeply reactive. The new one-item array is what
    // tells the page of a change.
    show: (events) => (screen.CalendarEvents = [markRaw({ events })]),
  })
  // `LoadChallengeEarnings` sets this before it loads, because `params` reads the period's ID from
  // it.
  let periodAsked: ChallengePlan
  const breakdown: Load = useLoad('Challenges\\ChallengeEarnings', {
    mask: false,
    cacheSeconds: 600,
    params: () => ({ challengeIDLong, challengePlanID: periodAsked.ChallengePlanID }),
    show: (earnings) => Object.assign(screen, { earnings, periodShown: periodAsked.ChallengePlanID }),
  })

  const screen = reactive({
    ...toRefs(common),
    /** The screen is the first of the phone's history. */
    NoBack: String(stateParams().noback) === 'true',
    ProgressBars: undefined as ChallengeProgressBar[] | undefined,
    CalendarOptions: shallowRef<CalendarOptions>(),
    CalendarEvents: undefined as { events: ChallengeCalendarEvent[] }[] | undefined,
    places,
    progress,
    calendar,
    earnings: undefined as EarningsDetails | undefined,
    /** The `ChallengePlanID` that `earnings` belongs to. */
    periodShown: undefined as number | undefined,
    breakdown,
    LoadChallengeEarnings,
    showPlaces,
    GoalDelete,

    active: 0,
    singleTab: false,
    tablist: tabList(() => common.challenge),
  })
  followTabs(screen)
  // The record too: an activity may complete a goal or a requirement.
  on('activitiesChanged', () => common.challenge && common.refresh())
  return screen

  function LoadLeaderboard(challenge: ShownChallenge) {
    // Not awaited, so the hooks that follow start without waiting for the reply.
    if (hasStandings(challenge)) void places.load()
  }

  function showPlaces(standings: Places) {
    // The record may be gone when the reply comes, as after `GoalDelete`.
    if (common.challenge) Object.assign(common.challenge, placesOf(standings))
  }

  function LoadProgressBars(challenge: ShownChallenge) {
    if (hasProgress(challenge)) void progress.load()
  }

  function showProgress(bars: ChallengeProgressBar[]) {
    if (!common.challenge) return
    // The bars are kept for the chart alone, but `MeetingGoal` is worked out from them with or
    // without it.
    if (common.challenge.ShowProgressBarChart) screen.ProgressBars = bars
    common.challenge.MeetingGoal = meetsGoal(bars)
  }

  function LoadCalendar(challenge: ShownChallenge) {
    if (!challenge.ShowCalendar || !hasResults(challenge)) return
    screen.CalendarOptions = calendarOptions(challenge)
    void calendar.load()
  }

  /** Unless a period is chosen, the one that runs by the device's clock, or else the last. */
  function LoadChallengeEarnings(challenge: ShownChallenge, period = challenge.ChallengePlans.at(periodAt(challenge.ChallengePlans))) {
    // `at` accepts -1 for the last period, which plain indexing would not. An empty list gives
    // undefined, and then nothing is asked.
    if (!period || !hasStandings(challenge)) return
    periodAsked = period
    void breakdown.load()
  }

  /** The list takes the goal's place in the history, since there is nothing to come back to. */
  async function GoalDelete() {
    if (!(await cancelGoal(challengeIDLong))) return
    // From here on, late standings and bars are dropped, and `activitiesChanged` no longer
    // refreshes the record.
    common.challenge = undefined
    // The member may have gone elsewhere during the wait, and must not be pulled away from there.
    const isInView = navigation.current.params.challengeIDLong === challengeIDLong
    if (isInView) await navigation.go(isState('app.goals') ? 'app.goals' : 'app.challenges', {}, { reload: true, replace: true })
  }
}
