import type { CapacitorConfig } from '@capacitor/cli'

/** The native shell: `npx cap add ios` or `android` makes its project from this. */
const config: CapacitorConfig = {
  appId: 'com.kestrova.app',
  appName: 'Kestrova',
  webDir: 'dist/mobile',
  server: { appStartPath: '/start.html', errorPath: 'offline.html' },
  plugins: {
    // Calls to the server go through the device's HTTP client, which knows no other-origin rules.
    CapacitorHttp: { enabled: true },
    PushNotifications: { presentationOptions: ['badge', 'sound', 'alert'] },
    // The app hides it once its first screen is up.
    SplashScreen: { launchAutoHide: false, backgroundColor: '#67ab18', showSpinner: false },
  },
}
export default config
