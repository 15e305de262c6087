/*
 * Sends the person on to the menu's starting state as soon as the root data is there.
 */
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'

/** Leads on to where the person's menu starts. */
export default function RouteCtrl() {
  const lead = () => {
    const start = service('Menu').getHighestPriorityStateName()
    // A missing or unresolvable start falls back to the dashboard.
    void navigation.go(start && navigation.href(start) ? start : 'app.dashboard', {}, { replace: true })
  }
  if (root.RootData) lead()
  else on('rootDataReady', lead)
}
