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

/** In the set-up or a hook of a screen or one of its parts, binds what starts now to its life. Elsewhere it does nothing. */
export function bindToScreen({ shown, hidden, ended }: { shown(): void; hidden(): void; ended?(): void }) {
  const owner = getCurrentInstance()
  if (lasting || !owner) return
  if (ended) onScopeDispose(ended)
  const addHooks = () => {
    if (owner.isUnmounted) return
    onActivated(shown, owner)
    onDeactivated(hidden, owner)
  }
  // Vue may be walking these hooks now. A new one goes to the front, so the one that added it would run again, without end.
  if (owner.isMounted) queueMicrotask(addHooks)
  else addHooks()
}

/** In a screen's set-up; the answer tells later whether the screen is neither hidden nor gone. */
export function useInView() {
  let inView = true
  bindToScreen({ shown: () => (inView = true), hidden: () => (inView = false) })
  onScopeDispose(() => (inView = false), true)
  return () => inView
}

/** In a screen's set-up: does this each time that the kept screen is shown again. */
export function onReturn(action: () => void) {
  let wasLeft = false
  bindToScreen({
    shown() {
      if (!wasLeft) return
      wasLeft = false
      action()
    },
    hidden: () => (wasLeft = true),
  })
}

let gestures = 0
// Who only scrolls by touch never sends a `pointerup`.
for (const gesture of ['pointerup', 'click', 'keydown', 'input']) window.addEventListener(gesture, () => gestures++, { capture: true })

/** In a screen's set-up; the answer tells later whether nobody has done anything there since it was last out of view. */
export function useReturn() {
  let isInView = true
  let atReturn = -1
  bindToScreen({
    shown() {
      if (!isInView) atReturn = gestures
      isInView = true
    },
    hidden: () => (isInView = false),
  })
  return () => !isInView || atReturn === gestures
}
