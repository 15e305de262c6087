/*
 * Tells whether and how the device is connected, from the browser's own flag and events, with a
 * native counterpart handed to `facility`.
 */
import { facility } from './facility'

export interface Network {
  isConnected(): Promise<boolean>
  /** "wifi", "cellular", "none" or "unknown". */
  connectionType(): Promise<string>
  onOffline(listener: () => void): void
  onOnline(listener: () => void): void
}

const browser: Network = {
  isConnected: async () => navigator.onLine,
  // navigator.onLine says nothing of the kind of connection, so being online reads as 'unknown'.
  connectionType: async () => (navigator.onLine ? 'unknown' : 'none'),
  onOffline: (listener) => window.addEventListener('offline', listener),
  onOnline: (listener) => window.addEventListener('online', listener),
}

export const network = facility(browser, () => import('./native/network'))
