import { settings } from '#settings'

type DataLayer = Record<string, unknown>[]

declare global {
  interface Window {
    dataLayer?: DataLayer
  }
}

/** The list that the tag manager reads; nothing until it has been made. */
const dataLayer = () => window.dataLayer

/** Of old entries a tag manager drops some itself, but there may be none, or its script was blocked. */
export function noteInDataLayer(entry: Record<string, unknown>) {
  const list = dataLayer()
  list?.push(entry)
  list?.splice(0, list.length - 300)
}

export const makeDataLayer = () => (window.dataLayer ??= [])

/** Leaves only the tag manager's own start in the list, and has the tag manager forget what it has read. */
export function emptyDataLayer() {
  const list = dataLayer()
  list?.splice(0, list.length, ...list.filter((entry) => 'gtm.start' in entry))
  if (settings.tagManager) list?.push(resetModel as never)
}

/** The tag manager runs a function in its list with its own copy of the values as `this`. */
function resetModel(this: { reset(): void }) {
  this.reset()
}

/** The tag manager's standard start; without one in the settings the list alone is there. */
export function startTagManager() {
  makeDataLayer().push({ 'gtm.start': Date.now(), event: 'gtm.js' })
  if (!settings.tagManager) return
  const { loader, container } = settings.tagManager
  const script = document.createElement('script')
  script.async = true
  script.src = `${loader}?id=${encodeURIComponent(container)}`
  document.querySelector('script')!.before(script)
}
