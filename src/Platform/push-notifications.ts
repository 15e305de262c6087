import '#contract/simulator'
import { facility } from './facility'

export interface PushTap {
  /** "tap", or the id of the pressed action. */
  actionId: string
  notification: { title?: string; body?: string; data?: Record<string, unknown> }
}

export interface PushNotifications {
  /** Asks the member; true when pushes may be shown. */
  requestPermission(): Promise<boolean>
  register(): Promise<void>
  onRegistration(listener: (token: string) => void): void
  onRegistrationError(listener: (error: unknown) => void): void
  onAction(listener: (tap: PushTap) => void): void
}

/** A browser gets no pushes of the app's service; the panel sends taps. */
const browser: PushNotifications = {
  requestPermission: async () => !!window.simulator && window.simulator.answers.notifications !== false,
  register: async () => {},
  onRegistration: (listener) => void (window.simulator && setTimeout(listener, 0, 'simulated-push-token')),
  onRegistrationError: () => {},
  onAction: (listener) => window.simulator?.on('pushTap', listener),
}

export const pushNotifications = facility(browser, () => import('./native/push-notifications'))
