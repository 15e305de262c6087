/** The native services that a shell may lack. */
export type PluginName = 'GoogleSignIn' | 'HealthKit' | 'HealthPlugin'

/** A native service as the simulated phone plays it: its actions by name. */
export type SimulatedPlugin = Record<string, (...args: never[]) => Promise<unknown>>

declare module './simulator' {
  interface Simulator {
    plugins?: Partial<Record<PluginName, SimulatedPlugin>>
  }

  interface SimulatedAnswers {
    /** What the app launcher can open: Android packages, and iOS schemes with "://". */
    installedApps?: string[]
    /** Nothing: the health store has samples and gives them. */
    health?: 'late' | 'empty' | 'refused' | 'failing' | 'silent' | 'missing'
    /** Samsung Health's permission screen has been answered with yes. */
    healthAllowed?: boolean
  }

  interface SimulatedEvents {
    /** The app has had the launcher open another one. */
    appLaunched: { address: string }
  }
}
