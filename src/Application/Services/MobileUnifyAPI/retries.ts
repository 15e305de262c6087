import { service } from '#framework/modules'

const keyOf = (endpoint: string) => `${endpoint}_timeoutObj`

/** Waits before a call is repeated; false when a newer call of the endpoint has taken its place. */
export function untilRetry(endpoint: string, milliseconds: number) {
  endPendingRetry(endpoint)
  return new Promise<boolean>((resolve) => {
    const timer = setTimeout(() => resolve(true), milliseconds)
    service('MiniCache').Set(keyOf(endpoint), () => {
      clearTimeout(timer)
      resolve(false)
    })
  })
}

export function endPendingRetry(endpoint: string) {
  const end = service('MiniCache').Get(keyOf(endpoint)) as (() => void) | undefined
  service('MiniCache').Remove(keyOf(endpoint))
  end?.()
}
