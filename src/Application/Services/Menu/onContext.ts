import { on } from '#framework/events'
import { bindToScreen, forTheRun } from '#framework/lifetime'
import { root } from '#framework/root'

/**
 * Runs a screen's start once somebody is signed in: now, whenever the signed-in context has been loaded, and each time
 * that the kept screen is shown again. What `useLoad` loads then disturbs nothing that shows.
 */
export function onContext(start: () => void) {
  let hidden = false
  // Not bound to the screen, which would hear at its return of what it missed: it starts then in any case.
  const off = forTheRun(() => on('rootDataReady', () => hidden || start()))
  bindToScreen({
    shown() {
      const returns = hidden
      hidden = false
      if (returns && root.RootData?.Individual) start()
    },
    hidden: () => (hidden = true),
    ended: off,
  })
  if (root.RootData?.Individual) start()
}
