import { navigation } from '#framework/navigation'

/** The browser lacks what the console is drawn and operated with: it is older than those of `scripts/oldest-systems.ts`. */
export const isOutdated = () =>
  !CSS.supports('selector(:has(a))') || !CSS.supports('color', 'color-mix(in srgb, red, blue)') || !('showPopover' in HTMLElement.prototype)

/** The browser may keep a page that was left, for its Back button; by then nobody or somebody else may be signed in. */
export const renewKeptPages = () =>
  window.addEventListener('pageshow', ({ persisted }) => persisted && navigation.leave(() => window.location.reload()))

/** The page has been opened before: it came by Back, Forward or a reload. */
export const isRevisited = () =>
  (performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]).some(
    ({ type }) => type === 'back_forward' || type === 'reload',
  )
