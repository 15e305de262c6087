import '#contract/simulator'
import { facility } from './facility'

/** The app's own events, as the native shell sends them; in a browser from the page. */
export interface Lifecycle {
  onUrlOpen(listener: (event: { url: string }) => void): void
  onPause(listener: () => void): void
  onResume(listener: () => void): void
  /** iOS: the app is in front again, also after something only covered it. */
  onBecameActive(listener: () => void): void
  onBackButton(listener: () => void): void
  hideSplash(): void
  showKeyboardBar(): void
  closeApp(): void
}

const onVisibility = (state: DocumentVisibilityState, listener: () => void) =>
  document.addEventListener('visibilitychange', () => document.visibilityState === state && listener())

const browser: Lifecycle = {
  onUrlOpen: (listener) => window.simulator?.on('urlOpen', listener),
  onPause: (listener) => onVisibility('hidden', listener),
  onResume: (listener) => onVisibility('visible', listener),
  onBecameActive: () => {},
  onBackButton: (listener) => window.simulator?.on('backButton', listener),
  hideSplash: () => {},
  showKeyboardBar: () => {},
  closeApp: () => window.close(),
}

export const lifecycle = facility(browser, () => import('./native/lifecycle'))
