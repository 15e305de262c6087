/*
 * Opens the self-report form for the activity type that a notification carries, at once or as soon
 * as the member's data is there.
 */
import type { PushData } from '#contract/MobileApp'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { utility } from '#app/Utility'
import { on } from '#framework/events'
import { root } from '#framework/root'
import { after } from '#framework/timers'
import { openAndReport } from './reportAtOnce'

/** "Yes" on a notification: reports its activity type for today. */
export function addActivityToday({ aps, actions }: PushData, isSameMember = noteContext()) {
  // Android carries the id in the first action, iOS in aps; without one nothing happens.
  const id = (utility.IsAndroid() ? actions?.[0] : aps)?.triggerActivityID
  if (!id) return
  const report = () => openAndReport(`/add-activity/self-report/${id}/true`, isSameMember)
  if (root.RootData) return report()
  const off = on('rootDataReady', () => {
    // Unsubscribing first keeps a later rootDataReady from reporting again.
    off()
    after(100, report)
  })
}
