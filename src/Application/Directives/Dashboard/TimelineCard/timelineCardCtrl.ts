import { reactive } from 'vue'
import type { HistoryActivity } from '#contract/Timeline'
import { loadCard } from '../loadCard'

/** The member's three latest activities. */
export default function timelineCardCtrl() {
  const card = reactive({
    /** The newest first. */
    EmpActivities: undefined as HistoryActivity[] | undefined,
    isNew: true,
  })
  loadCard('timeline-card', card, {
    endpoint: 'Timeline\\GetEmpActivityHistoryAll',
    params: { limitActivityList: 3 },
    show: (activities) => (card.EmpActivities = activities?.toReversed()),
    quiet: true,
  })
  return card
}
