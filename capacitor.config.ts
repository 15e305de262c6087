import type { CapacitorConfig } from '@capacitor/cli'
import { readFileSync } from 'node:fs'
import { oldestPhones } from './scripts/oldest-systems'

const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8')) as { dependencies: Record<string, string> }

/** The native shell: `npm run native` makes its projects from this. */
const config: CapacitorConfig = {
  appId: 'com.kestrova.app',
  appName: 'Kestrova',
  webDir: 'dist/mobile',
  server: { appStartPath: '/start.html', errorPath: 'offline.html' },
  android: {
    minWebViewVersion: oldestPhones.webView,
    // Its Android side reads a store that the app doesn't use.
    includePlugins: Object.keys(dependencies).filter((name) => name !== 'cordova-plugin-health'),
  },
  plugins: {
    SocialLogin: { providers: { google: true, apple: false, facebook: false, twitter: false } },
    // Clock and battery stand on white, also in dark mode.
    SystemBars: { style: 'LIGHT' },
    // Calls to the server go through the device's HTTP client, which knows no other-origin rules.
    CapacitorHttp: { enabled: true },
    PushNotifications: { presentationOptions: ['badge', 'sound', 'alert'] },
    // The app hides it once its first screen is up.
    SplashScreen: { launchAutoHide: false, backgroundColor: '#67ab18', showSpinner: false },
  },
}
export default config
