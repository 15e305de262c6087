/*
 * Lists the activity types that can be reported and leads on to the screen for the chosen one. The
 * list is requested each time `onContext` calls back.
 */
import { reactive } from 'vue'
import type { IPAT } from '#contract/AddActivity'
import { onContext } from '#app/Services/Menu/onContext'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { requestAvailableActivities, uniqueTypes } from './availableActivities'

export default function MoreActivityCtrl() {
  const screen = reactive({
    /** One entry for each type, in the server's order. */
    uniqueIPATs: [] as IPAT[],
    loaded: false,

    ActivitySelect(activity: number | 'biometrics') {
      if (activity === 'biometrics') void navigation.go('app.addbiometric')
      else void navigation.go('app.addactivitymethod', { activitytypeid: activity })
    },
  })

  onContext(() => void service('UI').masked(load))
  return screen

  async function load() {
    const reply = await requestAvailableActivities()
    if (!reply) return
    if (!reply.success) return service('UI').ShowAlert(reply.message)
    // Entries already shown come first and win over new ones of the same type: with types 1, 2 on
    // the screen and 2, 3 in the reply, the list becomes 1, 2, 3.
    screen.uniqueIPATs = uniqueTypes([...screen.uniqueIPATs, ...(reply.payload?.ipats ?? [])])
    screen.loaded = true
  }
}
