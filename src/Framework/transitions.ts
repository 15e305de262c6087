import { on } from './events'

/**
 * Runs `action` at each later entry of the state, for console screens that are kept and want fresh data then. On the
 * phone it never runs, and the answer is false: there a screen learns of its return from Vue.
 */
export function onTransitionTo(state: string, action: () => void) {
  if (Environment.purpose === 'mobile') return false
  return on('viewEnter', (entered) => {
    if (entered === state) action()
  })
}
