import { defineAsyncComponent, h, shallowRef, type AsyncComponentLoader, type Component } from 'vue'
import { HttpFailure } from './http'

/**
 * A part that fetches its code when it is first drawn. Without a connection it tries again until it is there. In a `place` of
 * its own, that shows that the part is coming, and gets `retry` where it didn't come; else another failure is the screen's.
 */
export function lazyPart<Part extends Component>(loader: AsyncComponentLoader<Part>, place?: Component, failedTitle?: string) {
  const tryAgain = shallowRef<() => void>()
  function retry() {
    const again = tryAgain.value
    tryAgain.value = undefined
    again?.()
  }
  return defineAsyncComponent<Part>({
    loader,
    loadingComponent: place && (() => h(place, { failedTitle, retry: tryAgain.value && retry })),
    onError(error, again, fail, attempts) {
      const isUnanswered = error instanceof HttpFailure && error.status === -1
      if (!isUnanswered && !place) return fail()
      tryAgain.value = again
      if (!isUnanswered) return
      if (navigator.onLine) setTimeout(again, Math.min(attempts ** 2 * 2000, 60_000))
      else window.addEventListener('online', again, { once: true })
    },
  })
}
