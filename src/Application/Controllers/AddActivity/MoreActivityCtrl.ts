import { onActivated, reactive } from 'vue'
import type { IPAT } from '#contract/AddActivity'
import { on } from '#framework/events'
import { root } from '#framework/root'
import { uniqueTypes, useAvailableActivities } from './availableActivities'

export default function MoreActivityCtrl() {
  const activities = useAvailableActivities(({ ipats = [] }) => {
    screen.uniqueIPATs = uniqueTypes([...screen.uniqueIPATs, ...ipats])
    screen.loaded = true
  })
  const screen = reactive({
    /** One entry for each type, in the server's order. */
    uniqueIPATs: [] as IPAT[],
    loaded: false,
    activities,
  })

  on('rootDataReady', activities.load)
  // The console keeps the list while other screens show, and there may be more to report when it comes back.
  onActivated(() => root.RootData?.Individual && activities.load())
  return screen
}
