/*
 * Shows one library item and measures the member's visit to it. Showing a loaded item starts the
 * visit, video events are passed on to it, and leaving the screen ends it. The screen may be kept
 * and shown again, so the context handler decides between going on with the item at hand and
 * loading it anew.
 */
import { nextTick, onDeactivated, onScopeDispose, reactive } from 'vue'
import type { LearnContent, LearnTag } from '#contract/Learn'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { webAddress } from '#app/Utility/addresses'
import { useInView } from '#framework/lifetime'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { saveTopics } from './newsletter'
import { readTime } from './texts'
import { startVisit, type Visit } from './visit'

/** One item of the library, and the time that the member spends on it. */
export default function LearnItemCtrl() {
  const { learnContentID = '' } = stateParams<{ learnContentID: string }>()
  const isInView = useInView()
  // The IDs of topics whose change is on its way. A second press is ignored until the first has
  // been answered, or the two could undo each other.
  const ringing = new Set<number>()
  let visit: Visit | undefined
  let wasLeft = false

  const item: Load = useLoad('Learn\\GetLearnContentItem', {
    errorScreen: true,
    params: () => ({ learnContentItemID: learnContentID }),
    cacheSeconds: 600,
    mask: false,
    isShown: () => !!screen.learnContentItem,
    show(payload) {
      // An answer without an item counts as a failure, and what is on the screen stays untouched.
      if (!payload?.LearnContentItem) return void (item.failed = true)
      // Only the first showing scrolls to the anchor, as a refresh would pull the reader back to
      // it. The check has to stand before the assignment below, and nextTick waits until the item
      // is rendered.
      if (!screen.learnContentItem) void nextTick(showAnchor)
      screen.learnContentItem = payload.LearnContentItem
      if (payload.CommPref) screen.getsNewsletter = payload.CommPref !== 'off'
      track(payload.LearnContentItem)
    },
  })
  const screen = reactive({
    item,
    learnContentItem: undefined as LearnContent | undefined,
    getsNewsletter: false,
    get readTimeMins(): string {
      return readTime(screen.learnContentItem?.WordCount, root.RootData?.Constants?.LearnContent.PERCENTILE_99_READING_WPM)
    },
    get videoAddress(): string | undefined {
      return screen.learnContentItem?.Type === 'video' ? webAddress(screen.learnContentItem.VideoURL) : undefined
    },
    videoMoved: () => visit?.videoMoved(),
    videoPaused: () => visit?.videoPaused(),
    toggleMyTopicSubscription,
    async submitSurvey() {
      // Back would lead to a quiz that has been sent, and who opens the item again begins anew.
      await navigation.go('app.learn', {}, { reload: true, replace: true })
      // Without an item, a kept screen loads again even when the member comes back to it.
      screen.learnContentItem = undefined
    },
  })

  onContext(() => {
    // The phone keeps the screen. Going back to it is no new visit; opening the item once more is.
    const isBack = wasLeft && navigation.current.cameBack
    wasLeft = false
    if (!isBack || !screen.learnContentItem) void item.load()
  })
  // A kept screen is deactivated and a dropped one disposed of. Where both happen, the second call
  // finds no visit to end.
  onDeactivated(onLeaveState)
  onScopeDispose(onLeaveState)
  return screen

  function track({ LearnContentID, Type, VideoURL }: LearnContent) {
    const isStaffAtWork = Environment.purpose !== 'mobile' && root.ShowKestrovaAdminTools
    // A visit that is running goes on when the item is shown again. After leaving it is undefined,
    // so the next showing starts a new one.
    if (isInView() && !isStaffAtWork) visit ??= startVisit(LearnContentID, Type === 'video' && !!VideoURL)
  }

  function onLeaveState() {
    wasLeft = true
    visit?.end()
    visit = undefined
  }

  async function toggleMyTopicSubscription(topic: LearnTag) {
    if (ringing.has(topic.LearnTagID)) return
    ringing.add(topic.LearnTagID)
    Object.assign(topic, { isDirty: true, isSubscribed: !topic.isSubscribed })
    // The switch has already moved before the call; a failed save moves it back, for example from
    // off to on and to off again.
    if (!(await saveTopics({ myTopics: topic }, { mask: false }))) topic.isSubscribed = !topic.isSubscribed
    ringing.delete(topic.LearnTagID)
  }
}

function showAnchor() {
  const { fragment } = navigation.current
  if (fragment) document.getElementById(fragment)?.scrollIntoView()
}
