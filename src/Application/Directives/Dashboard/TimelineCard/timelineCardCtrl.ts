import { reactive } from 'vue'
import type { HistoryActivity } from '#contract/Timeline'
import { doubtsOfReports } from '#app/Controllers/AddActivity/reportOf'
import { useInView } from '#framework/lifetime'
import { asking, loadCard } from '../loadCard'

/** The member's three latest activities. */
export default function timelineCardCtrl() {
  const card = reactive({
    /** The newest first. */
    EmpActivities: undefined as HistoryActivity[] | undefined,
    isNew: true,
  })
  const isInView = useInView()
  let endDoubts: ReturnType<typeof doubtsOfReports>
  loadCard('timeline-card', card, {
    'timeline-card-ready': asking('Timeline\\GetEmpActivityHistoryAll', {
      params() {
        endDoubts = doubtsOfReports()
        return { limitActivityList: 3 }
      },
      show(activities) {
        card.EmpActivities = activities?.toReversed()
        if (activities && isInView()) endDoubts(activities)
      },
      quiet: true,
    }),
  })
  return card
}
