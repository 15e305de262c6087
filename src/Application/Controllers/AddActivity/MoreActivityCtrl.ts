import { reactive } from 'vue'
import type { IPAT } from '#contract/AddActivity'
import { onContext } from '#app/Services/Menu/onContext'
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

  onContext(activities.load)
  return screen
}
