import { effectScope, getCurrentInstance, onActivated, onDeactivated, onScopeDispose } from 'vue'

let lasting = 0

/** Runs what sets something up for the app's whole run, also where a screen's set-up happens to be the first to need it. */
export function forTheRun<Result>(make: () => Result): Result {
  lasting++
  try {
    return effectScope(true).run(make)!
  } finally {
    lasting--
  }
}

/** Whether a screen or one of its parts is being set up: what starts now ends with it. */
export const isInSetup = () => !lasting && !!getCurrentInstance()

/** In a screen's set-up; the answer tells later whether the screen is neither hidden nor gone. */
export function useInView() {
  let inView = true
  if (isInSetup()) {
    onActivated(() => (inView = true))
    onDeactivated(() => (inView = false))
  }
  onScopeDispose(() => (inView = false), true)
  return () => inView
}
