/*
 * Loads the activity types into a reactive card and derives from them those that can be reported
 * today. `loadCard` decides when to ask, and a change in the challenges asks again.
 */
import { reactive } from 'vue'
import type { IPAT } from '#contract/AddActivity'
import { ofToday, reportableTypes } from '#app/Controllers/AddActivity/availableActivities'
import { asking, loadCard } from '../loadCard'

/** What the member can report. */
export default function addactivityCardCtrl() {
  const card = reactive({
    ipats: [] as IPAT[],
    isNew: true,
    /** Staff can report what members can't. */
    get uniqueIPATs(): IPAT[] {
      return reportableTypes(ofToday(card.ipats))
    },
  })
  const types = asking('AddActivity\\AvailableActivityTypes', {
    cacheSeconds: 600,
    // Called without a payload, this empties the list.
    show: ({ ipats = [] } = {}) => (card.ipats = ipats),
  })
  loadCard('addactivity-card', card, { 'addactivity-card-ready': types }, { changedBy: ['challengesChanged'] })
  return card
}
