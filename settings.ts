/** What a deployment decides. A build for production takes another file of this form from KESTROVA_SETTINGS. */
export interface Settings {
  /** Where the server's API and its content live. */
  apiOrigin: string
  /** The host whose links open the app. */
  webAppHost: string
  /** The origin of shared drawings and documents. */
  contentOrigin: string
  /** Resources are trusted from this domain and those below it. */
  serviceDomain: string
  /** Letters, digits and blanks; the server holds the same. */
  signingKey: string
  googleMapsOrigin: string
  googleSignInOrigin: string
  googleSignInClientId: string
  /** The analytics report of one person's activity; "{{EmployeeID}}" stands for the id. */
  analyticsUserReport: string
  tagManager: { loader: string; container: string } | null
  monitoring: { account: string; agent: string; application: string; ingestKey: string; collector: string } | null
  /** The hosts besides the API origin from which the app takes updates of itself. */
  updateHosts: string[]
}

const ownOrigin = typeof location === 'undefined' ? `http://localhost:${process.env.PORT ?? 8100}` : location.origin

/** The values for the sandbox, which plays every one of these hosts itself. */
export const settings: Settings = {
  apiOrigin: ownOrigin,
  webAppHost: 'app.kestrova.test',
  contentOrigin: ownOrigin,
  serviceDomain: 'kestrova.test',
  signingKey: 'sandbox key for Kestrova 01',
  googleMapsOrigin: ownOrigin,
  googleSignInOrigin: 'https://signin.kestrova.test',
  googleSignInClientId: '',
  analyticsUserReport: 'https://analytics.kestrova.test/users/{{EmployeeID}}',
  tagManager: null,
  monitoring: null,
  updateHosts: [],
}
