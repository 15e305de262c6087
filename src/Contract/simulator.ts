/** What the sandbox's panel answers where a browser has nothing to answer. A later facility adds its member. */
export interface SimulatedAnswers {
  device?: { platform?: string; model?: string; version?: string; manufacturer?: string; uuid?: string }
  /** Whether the member lets the app show notifications and write files; yes if not given. */
  notifications?: boolean
  files?: boolean
  /** Nothing: there is a camera, and it may be used. */
  camera?: 'refused' | 'photosRefused' | 'missing'
  /** How far the phone's clock runs ahead. */
  minutesAhead?: number
}

/** What the panel sends as a phone's native layer would. */
export interface SimulatedEvents {
  urlOpen: { url: string }
  backButton: void
  pushTap: { actionId: string; notification: { title?: string; body?: string; data?: Record<string, unknown> } }
  localNotificationAction: { actionId: string; notification: { extra?: unknown } }
  barcode: { content?: string; format?: string }
  timePasses: { minutes: number }
  pause: void
  resume: void
  offline: void
  online: void
}

/** The panel's object on the window. The browser adapters ask it; without a panel it isn't there. */
export interface Simulator {
  answers: SimulatedAnswers
  /** What nobody listens to yet waits for its first listener. */
  send<E extends keyof SimulatedEvents>(event: E, ...detail: SimulatedEvents[E] extends void ? [] : [SimulatedEvents[E]]): void
  on<E extends keyof SimulatedEvents>(event: E, listener: (detail: SimulatedEvents[E]) => void): void
}

declare global {
  interface Window {
    simulator?: Simulator
  }
}
