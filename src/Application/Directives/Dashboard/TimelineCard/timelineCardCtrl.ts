/*
 * Asks for a short activity history and turns it round for display. A refusal stays silent.
 */
import { reactive } from 'vue'
import type { HistoryActivity } from '#contract/Timeline'
import { asking, loadCard } from '../loadCard'

/** The member's three latest activities. */
export default function timelineCardCtrl() {
  const card = reactive({
    /** The newest first. */
    EmpActivities: undefined as HistoryActivity[] | undefined,
    isNew: true,
  })
  loadCard('timeline-card', card, {
    'timeline-card-ready': asking('Timeline\\GetEmpActivityHistoryAll', {
      params: () => ({ limitActivityList: 3 }),
      // `toReversed()` makes a copy, so the array in the reply keeps its own order.
      show: (activities) => (card.EmpActivities = activities?.toReversed()),
      quiet: true,
    }),
  })
  return card
}
