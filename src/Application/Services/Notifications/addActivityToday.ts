import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { utility } from '#app/Utility'
import { on } from '#framework/events'
import { root } from '#framework/root'
import { after } from '#framework/timers'
import { openAndReport } from './reportAtOnce'

interface Trigger {
  triggerActivityID?: string | number
}

/** What a notification carries, as each platform hands it over. */
export interface TriggerPayload {
  aps?: Trigger
  actions?: Trigger[]
}

/** "Yes" on a notification: reports its activity type for today. */
export function addActivityToday({ aps, actions }: TriggerPayload, isSameMember = noteContext()) {
  const id = (utility.IsAndroid() ? actions?.[0] : aps)?.triggerActivityID
  if (!id) return
  const report = () => openAndReport(`/add-activity/self-report/${id}/true`, isSameMember)
  if (root.RootData) return report()
  const off = on('rootDataReady', () => {
    off()
    after(100, report)
  })
}
