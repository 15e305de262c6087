import type { StateName } from '#contract/states'
import { useInView } from './lifetime'
import { navigation, type Params } from './navigation'
import { useEnd } from './screens'

/**
 * In the set-up of a screen whose work will be done, or whose record will be gone: what it gives ends the screen with all that was
 * typed there, and opens another in its place. Who has gone elsewhere meanwhile stays there.
 */
export function useLeave() {
  const isInView = useInView()
  const end = useEnd()
  return async (next: StateName, params: Params = {}, { reload = false } = {}) => {
    if (isInView()) await navigation.go(next, params, { reload, replace: true, endsScreen: true })
    else end()
  }
}
