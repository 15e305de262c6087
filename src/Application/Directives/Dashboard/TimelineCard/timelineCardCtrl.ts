import { reactive, watch } from 'vue'
import type { HistoryActivity } from '#contract/Timeline'
import { doubtsOfReports } from '#app/Controllers/AddActivity/reportOf'
import { asking, loadCard } from '../loadCard'

/** The member's three latest activities. */
export default function timelineCardCtrl() {
  const card = reactive({
    /** The newest first. */
    EmpActivities: undefined as HistoryActivity[] | undefined,
    isNew: true,
    /** Others stand above it, and a phone may not show it before one scrolls. */
    isInSight: false,
  })
  let takeList: ReturnType<typeof doubtsOfReports>
  let endDoubts: (() => void) | undefined
  loadCard('timeline-card', card, {
    'timeline-card-ready': asking('Timeline\\GetEmpActivityHistoryAll', {
      params() {
        takeList = doubtsOfReports()
        return { limitActivityList: 3 }
      },
      show(activities) {
        card.EmpActivities = activities?.toReversed()
        endDoubts = activities && takeList(activities)
      },
      quiet: true,
    }),
  })
  watch(
    () => card.isInSight && card.EmpActivities,
    (seen) => seen && endDoubts?.(),
  )
  return card
}
