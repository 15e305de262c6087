import { navigation } from '#framework/navigation'

declare global {
  /** For scripts of the page outside the app: the view history, and the way to the states. */
  var kestrovahistory: typeof navigation | undefined
  var kestrovastate: typeof navigation | undefined
}

export function exposeNavigation() {
  globalThis.kestrovahistory ??= navigation
  globalThis.kestrovastate ??= navigation
}
