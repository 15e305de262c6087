import { onScopeDispose } from 'vue'
import { after } from '#framework/timers'

const shortestSearch = 3

/** For each change of a search field: searches once the typing rests. One or two letters start nothing. */
export function useSearchAsTyped(milliseconds: number, search: (text: string) => void) {
  let cancel = () => {}
  onScopeDispose(() => cancel())
  return (text: string) => {
    cancel()
    if (!text || text.length >= shortestSearch) cancel = after(milliseconds, () => search(text))
  }
}
