import { reactive } from 'vue'
import type { IPAT } from '#contract/AddActivity'
import { uniqueTypes } from '#app/Controllers/AddActivity/availableActivities'
import { asking, loadCard } from '../loadCard'

/** What the member can report. */
export default function addactivityCardCtrl() {
  const card = reactive({ uniqueIPATs: [] as IPAT[], isNew: true })
  const types = asking('AddActivity\\AvailableActivityTypes', {
    cacheSeconds: 600,
    show: ({ ipats = [] } = {}) => (card.uniqueIPATs = uniqueTypes(ipats)),
  })
  loadCard('addactivity-card', card, { 'addactivity-card-ready': types }, { changedBy: ['challengesChanged'] })
  return card
}
