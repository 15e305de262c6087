/*
 * Loads the member's challenges and splits them into current and archived ones. Two loaders ask
 * for the same list and share `show`: `list` serves events and ordinary loads, `pulled` a refresh
 * that first clears the cached reply. For a lone challenge `show` may open that challenge instead,
 * and then leaves both lists as they were.
 */
import { computed, reactive } from 'vue'
import { onContext } from '#app/Services/Menu/onContext'
import { notLoaded } from '#app/Services/UIKit/maskedCall'
import { onComeback } from '#app/Services/UIKit/onComeback'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import type { Challenge } from '#contract/Challenges'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { stateParams } from '#framework/screens'
import { isArchived } from './record'
import { anyoneCreates, isSignedInManager } from './rights'

/** The member's challenges. */
export default function ChallengesCtrl() {
  const { completed = false } = stateParams<{ completed: boolean }>()
  const list: Load = useLoad('Challenges\\ChallengeList', { errorScreen: true, cacheSeconds: 600, show })
  const pulled: Load = useLoad('Challenges\\ChallengeList', { cacheSeconds: 600, mask: false, onFailure: notLoaded, show })

  const screen = reactive({
    /** Nothing until the first reply. */
    challenges: undefined as Challenge[] | undefined,
    challengesCompleted: [] as Challenge[],
    showCompleted: completed,
    showCompletedLink: computed((): boolean => !screen.showCompleted && screen.challengesCompleted.length > 0),
    isEmpty: computed((): boolean => screen.challenges?.length === 0 && !screen.challengesCompleted.length),
    hasFailed: computed((): boolean => list.failed && !screen.challenges),

    getChallengeList: () => void list.load(),
    ChallengeShowCompleted: (): void => void (screen.showCompleted = true),

    async RefreshChallengeList() {
      // Replies are kept for 600 seconds, so without this the refresh could bring back the old
      // list.
      service('UnifyAPI').ClearCachedData('Challenges\\ChallengeList', {})
      await pulled.load()
    },
  })
  onContext(screen.getChallengeList)
  on('challengesChanged', screen.getChallengeList)
  onComeback(list.refresh)
  return screen

  function show(challenges: Challenge[]) {
    // The count includes archived challenges. Whoever asked for the completed ones, or may manage
    // or create, gets the list even if it has one entry.
    if (challenges.length === 1 && !completed && !isSignedInManager() && !anyoneCreates()) return openLone(challenges[0]!)
    screen.challenges = challenges.filter((each) => !isArchived(each))
    screen.challengesCompleted = challenges.filter(isArchived)
    // With no current and three archived challenges this turns true, which also hides the link.
    // Once true, it stays so through later loads.
    screen.showCompleted ||= !screen.challenges.length
  }
}

/** It takes the list's place in the history; else Back would lead to it again and again. */
function openLone({ ChallengeIDLong: challengeIDLong }: Challenge) {
  const onPhone = Environment.purpose === 'mobile'
  if (onPhone) navigation.startAnew({ disableAnimate: true })
  // `noback` is the text 'true', as `ChallengeCtrl` compares it. Off the phone the spread of
  // `false` adds nothing.
  void navigation.go('app.challenge', { challengeIDLong, ...(onPhone && { noback: 'true' }) }, { replace: true })
}
