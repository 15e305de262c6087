/*
 * Tells whether notifications are allowed, registers their action buttons and passes on the
 * member's choice. Outside the native shell, actions come from the simulator alone; without it a
 * listener is never called.
 */
import '#contract/simulator'
import { facility } from './facility'

export interface ActionType {
  id: string
  actions: { id: string; title: string; /** Opens the app. */ foreground?: boolean; destructive?: boolean }[]
}

export interface LocalNotificationAction {
  actionId: string
  notification: { extra?: unknown }
}

export interface LocalNotifications {
  areAllowed(): Promise<boolean>
  registerActionTypes(types: ActionType[]): Promise<void>
  onAction(listener: (action: LocalNotificationAction) => void): void
}

const browser: LocalNotifications = {
  // In the simulator only an explicit false refuses. Elsewhere `Notification` is looked for first,
  // as reading its permission would throw where it doesn't exist.
  areAllowed: async () =>
    window.simulator ? window.simulator.answers.notifications !== false : 'Notification' in window && Notification.permission === 'granted',
  registerActionTypes: async () => {},
  onAction: (listener) => window.simulator?.on('localNotificationAction', listener),
}

export const localNotifications = facility(browser, () => import('./native/local-notifications'))
