import { onScopeDispose } from 'vue'
import { givesWay } from '#app/Services/Portal/context'
import { on } from '#framework/events'
import { forTheRun, onReturn, useInView } from '#framework/lifetime'
import { root } from '#framework/root'

/**
 * Runs a screen's start once somebody is signed in: now, whenever the signed-in context has been loaded, and each time
 * that the kept screen is shown again. What `useLoad` loads then disturbs nothing that shows.
 */
export function onContext(start: () => void) {
  const isInView = useInView()
  const startIfSignedIn = () => root.RootData?.Individual && start()
  // Bound to the screen, it would hear at its return of what it missed, and start twice.
  onScopeDispose(
    forTheRun(() => on('rootDataReady', () => isInView() && !givesWay() && start())),
    true,
  )
  onReturn(startIfSignedIn)
  startIfSignedIn()
}
