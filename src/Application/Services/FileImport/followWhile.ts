import { every } from '#framework/timers'
import type { Load } from '../UIKit/useLoad'

/** In a screen's set-up: loads again every few seconds while the server is at work, and waits for each answer. */
export function followWhile(isAtWork: () => boolean, load: Load) {
  let isAsking = false
  every(2500, async () => {
    if (isAsking || !isAtWork()) return
    isAsking = true
    await load.refresh()
    isAsking = false
  })
}
