/** The apps that the simulated phone can have: their Android packages and iOS schemes. */
export const phoneApps = {
  'Google Fit': { AndroidAppID: 'com.google.android.apps.fitness' },
  'Samsung Health': { AndroidAppID: 'com.sec.android.app.shealth' },
  Fitbit: { AndroidAppID: 'test.fitbit', iOSUrlScheme: 'fitbit' },
  Stridewell: { AndroidAppID: 'test.stridewell', iOSUrlScheme: 'stridewell' },
  'Pace Watch': { AndroidAppID: 'test.pacewatch', iOSUrlScheme: 'pacewatch' },
  Trailmark: { AndroidAppID: 'test.trailmark', iOSUrlScheme: 'trailmark' },
  'Pulse Strap': { AndroidAppID: 'test.pulsestrap', iOSUrlScheme: 'pulsestrap' },
  'Drift Sleep': { AndroidAppID: 'test.driftsleep', iOSUrlScheme: 'driftsleep' },
  Rowhouse: { AndroidAppID: 'test.rowhouse', iOSUrlScheme: 'rowhouse' },
} satisfies Record<string, { AndroidAppID: string; iOSUrlScheme?: string }>

export type PhoneApp = keyof typeof phoneApps

/** What the app launcher is asked about these apps, on either platform. */
export const launcherAddresses = (...names: PhoneApp[]) =>
  names
    .map((name) => phoneApps[name])
    .flatMap((app) => ('iOSUrlScheme' in app ? [app.AndroidAppID, `${app.iOSUrlScheme}://`] : [app.AndroidAppID]))
