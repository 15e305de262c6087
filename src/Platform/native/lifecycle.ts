/*
 * Passes the app's lifecycle requests on to Capacitor's plugins and drops the promises they
 * return, so a caller has nothing to await and no handle to take a listener off again.
 */
import { App } from '@capacitor/app'
import { Capacitor } from '@capacitor/core'
import { Keyboard } from '@capacitor/keyboard'
import { SplashScreen } from '@capacitor/splash-screen'
import type { Lifecycle } from '../lifecycle'

const onIOS = Capacitor.getPlatform() === 'ios'

const lifecycle: Lifecycle = {
  onUrlOpen: (listener) => void App.addListener('appUrlOpen', listener),
  onPause: (listener) => void App.addListener('pause', listener),
  onResume: (listener) => void App.addListener('resume', listener),
  // appStateChange fires on leaving as well as on returning, so the listener runs only when
  // isActive is true. Off iOS nothing is registered.
  onBecameActive: (listener) => void (onIOS && App.addListener('appStateChange', ({ isActive }) => isActive && listener())),
  onBackButton: (listener) => void App.addListener('backButton', listener),
  hideSplash: () => void SplashScreen.hide(),
  showKeyboardBar: () => void (onIOS && Keyboard.setAccessoryBarVisible({ isVisible: true })),
  closeApp: () => void App.exitApp(),
}
export default lifecycle
