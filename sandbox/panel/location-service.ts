/*
 * Records positions in the background and posts them to the address in its settings, with its
 * state mirrored in the session storage. `ready` has to come before `start`, because a running
 * service reads its settings. From then on a changed place, passing time or the minute's interval
 * leads to `record`, which posts what it finds while the service runs.
 */
import type { BackgroundListeners, BackgroundLocation, BackgroundSettings, Coordinates } from '#contract/deviceLocation'
import type { Simulator } from '#contract/simulator'

interface Service {
  settings?: BackgroundSettings
  /** Nothing while it is stopped. */
  startedAt?: number
  /** Recorded, and not posted yet. */
  waiting: object[]
}

const key = 'simulator.backgroundLocation'

/** The phone's own service: it goes on from page to page of the tab, also on the one that stands for a closed app. */
export function simulateBackgroundLocation({ on }: Simulator): BackgroundLocation {
  const service = JSON.parse(sessionStorage.getItem(key) ?? '{"waiting":[]}') as Service
  let listeners: BackgroundListeners | undefined
  // Updates the object in memory and the stored copy together. JSON leaves out undefined values,
  // so a stopped service has no `startedAt` on the next page.
  const change = (changes: Partial<Service>) => sessionStorage.setItem(key, JSON.stringify(Object.assign(service, changes)))
  // The service runs out without a call of `stop`: started at 12:00 with `stopAfterMinutes` at 90,
  // it runs until 13:30.
  const isRunning = () => !!service.startedAt && Date.now() - service.startedAt < service.settings!.stopAfterMinutes * 60_000

  async function record(): Promise<Coordinates> {
    const { coords } = await new Promise<GeolocationPosition>((resolve, reject) =>
      navigator.geolocation.getCurrentPosition(resolve, reject),
    )
    const position = { latitude: coords.latitude, longitude: coords.longitude, accuracy: coords.accuracy }
    // Asked again only now, since the service can stop while the position is awaited. What waited
    // goes first, and the caller doesn't wait for the post.
    if (isRunning()) void post([...service.waiting, { ...service.settings!.members, ...position, time: Date.now() }])
    return position
  }

  async function post(positions: object[]) {
    // Emptied before the request, so that a position recorded meanwhile doesn't send these a
    // second time.
    change({ waiting: [] })
    const request = { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(positions), keepalive: true }
    // `fetch` rejects when the network fails, not on an HTTP error status, so only the former puts
    // the positions back, ahead of newer ones. After a stop they are dropped.
    await fetch(service.settings!.url, request).catch(() => isRunning() && change({ waiting: [...positions, ...service.waiting] }))
  }

  const moved = () =>
    isRunning() &&
    record().then(
      (coords) => listeners?.location({ coords }),
      ({ code }: { code: number }) => listeners?.error(code),
    )
  // On a page where the app has not called `ready`, the service records by itself; otherwise the
  // app's heartbeat decides what to do.
  const beat = () => isRunning() && (listeners ? listeners.heartbeat() : moved())
  on('locationChanges', moved)
  on('timePasses', beat)
  setInterval(beat, 60_000)

  return {
    async ready(settings, given) {
      change({ settings })
      listeners = given
      return { running: isRunning() }
    },
    async start() {
      change({ startedAt: Date.now() })
      void moved()
    },
    stop: async () => change({ startedAt: undefined, waiting: [] }),
    currentPosition: record,
  }
}
