import { defineAsyncComponent, type AsyncComponentLoader, type Component } from 'vue'
import { HttpFailure } from './http'

/** A part that fetches its code when it is first drawn. Without a connection it tries again until it is there. */
export const lazyPart = <Part extends Component>(loader: AsyncComponentLoader<Part>) =>
  defineAsyncComponent<Part>({
    loader,
    onError(error, retry, fail, attempts) {
      const isUnanswered = error instanceof HttpFailure && error.status === -1
      if (!isUnanswered) fail()
      else if (navigator.onLine) setTimeout(retry, Math.min(attempts ** 2 * 2000, 60_000))
      else window.addEventListener('online', retry, { once: true })
    },
  })
