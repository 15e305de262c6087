import { reactive } from 'vue'
import type { IPAT } from '#contract/AddActivity'
import { onContext } from '#app/Services/Menu/onContext'
import { on } from '#framework/events'
import { reportableTypes, useAvailableActivities } from './availableActivities'

export default function MoreActivityCtrl() {
  const activities = useAvailableActivities(({ ipats = [] }) => {
    screen.uniqueIPATs = reportableTypes([...screen.uniqueIPATs, ...ipats])
    screen.loaded = true
  })
  const screen = reactive({
    /** One entry for each type that can be reported, in the server's order. */
    uniqueIPATs: [] as IPAT[],
    loaded: false,
    activities,
  })

  onContext(activities.load)
  // Staff can report what members can't.
  on('showAdminToolsUpdated', activities.load)
  return screen
}
