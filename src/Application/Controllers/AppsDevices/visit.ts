import { onScopeDispose } from 'vue'
import { noteMember } from '#app/Services/Menu/noteMember'
import { onContext } from '#app/Services/Menu/onContext'

/** The `MiniCache` entry that is true while a member connects their first device. */
export const firstConnection = 'ConnectFirstDevice'

/** A screen's work that waits for answers: whatever comes after the screen or its member has gone is dropped. */
export function useVisit() {
  let left = false
  onScopeDispose(() => (left = true))

  /** The answer tells later whether this moment's member still looks at the screen. */
  function note() {
    const isSameMember = noteMember()
    return () => !left && isSameMember()
  }

  /** Runs `start` once for each member who comes to see the screen. */
  function begin(start: () => unknown) {
    let begun = () => false
    onContext(() => {
      if (begun()) return
      begun = note()
      void start()
    })
  }

  return { note, begin }
}
