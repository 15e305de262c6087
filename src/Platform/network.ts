import { facility } from './facility'

export interface Network {
  isConnected(): Promise<boolean>
  onOffline(listener: () => void): void
  onOnline(listener: () => void): void
}

const browser: Network = {
  isConnected: async () => navigator.onLine,
  onOffline: (listener) => window.addEventListener('offline', listener),
  onOnline: (listener) => window.addEventListener('online', listener),
}

export const network = facility(browser, () => import('./native/network'))
