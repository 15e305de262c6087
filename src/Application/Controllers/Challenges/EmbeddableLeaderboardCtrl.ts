/*
 * Shows one challenge's full standings and progress bars on a page that is left open. Hooks of the
 * shared controller start both requests when the record arrives. After that a timer repeats the
 * leaderboard request, or reloads the record while it has no results yet, which runs the hooks
 * again.
 */
import { reactive, shallowRef, toRefs } from 'vue'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import type { Challenge, ChallengeProgressBar, Standings } from '#contract/Challenges'
import { every } from '#framework/timers'
import { CommonChallengeCtrl } from './CommonChallengeCtrl'
import { hasProgress, hasResults, hasStandings, placesOf } from './record'

const fiveMinutes = 5 * 60_000

/** A challenge's standings in somebody else's site, where they keep themselves fresh. */
export default function EmbeddableLeaderboardCtrl() {
  // The empty `LoadParticipants` replaces the shared controller's own, so no roster is requested
  // here.
  const common = CommonChallengeCtrl({ LoadParticipants() {}, LoadLeaderboard, LoadProgressBars })
  const { challengeIDLong } = common

  // Nobody may be there to close a message.
  const board: Load = useLoad('Challenges\\ChallengeLeaderboard', {
    mask: false,
    quiet: true,
    onFailure: false,
    params: () => ({ challengeIDLong, compact: false }),
    show(standings) {
      screen.standings = standings
      Object.assign(common.challenge!, placesOf(standings))
    },
  })
  const progress: Load = useLoad('Challenges\\ChallengeProgressBars', {
    mask: false,
    cacheSeconds: 60,
    params: () => ({ challengeIDLong }),
    show: (bars) => (screen.ProgressBars = bars),
  })

  // The shallow refs spare Vue from tracking each row; a reply replaces the whole value, and that
  // updates the page.
  const screen = reactive({ ...toRefs(common), standings: shallowRef<Standings>(), ProgressBars: shallowRef<ChallengeProgressBar[]>() })

  every(fiveMinutes, () => {
    const { challenge } = common
    if (!challenge) return
    // Only a new record can tell that the challenge has begun.
    if (hasResults(challenge)) LoadLeaderboard(challenge)
    else common.refresh()
  })
  return screen

  function LoadLeaderboard(challenge: Challenge) {
    if (hasStandings(challenge)) void board.load()
  }

  function LoadProgressBars(challenge: Challenge) {
    if (hasProgress(challenge)) void progress.load()
  }
}
