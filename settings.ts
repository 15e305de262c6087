/** What a deployment decides. A build for production takes another file of this form from KESTROVA_SETTINGS. */
export interface Settings {
  /** Where the server's API and its content live. */
  apiOrigin: string
  /** The host whose links open the app. */
  webAppHost: string
  /** The origin of shared drawings and documents. */
  contentOrigin: string
  /** The path there of the picture for a kind of event that has none. */
  defaultEventPicture: string
  /** Resources are trusted from this domain and those below it. */
  serviceDomain: string
  /** Letters, digits and blanks; the server holds the same. */
  signingKey: string
  /** Where the web app's own pictures live. */
  webAppOrigin: string
  /** Where the api pages send somebody to sign in. */
  consoleOrigin: string
  /** Who draws the maps: the provider's script, or the app over the tiles and places of `googleMapsOrigin`, as the sandbox serves them. */
  maps: 'google' | 'tiles'
  googleMapsOrigin: string
  /** Where a map opens that has no position. */
  defaultMapCenter: { lat: number; lng: number }
  /** The searches in the editor of places; "{{text}}" stands for title and street, "{{zip}}" for the zip code. Both must allow frames. */
  webSearch: string
  yelpSearch: string
  /** A business's page there; "{{id}}" stands for its id. */
  yelpBusiness: string
  /** Shows a PDF in a phone's browser. */
  documentViewerOrigin: string
  googleSignInOrigin: string
  /** The server's client at Google, and the iPhone app's. */
  googleSignInClientId: string
  googleSignInIOSClientId: string
  /** Google's OAuth2 user-info endpoint, version 1. */
  googleUserInfo: string
  /** The outside aggregator of health data, and the host of its connect pages. */
  aggregator: { domain: string; connectHost: string }
  /** A disconnection may end there. */
  shortDomain: string
  /** Each with its closing "/". The aggregator sends members back to the second where an address names the first. */
  apiBaseAddress: string
  webAppBaseAddress: string
  /** What some services' addresses hold where the member's device token belongs. */
  deviceTokenPlaceholder: string
  /** Where the browser has bank accounts and cards turned into tokens. The secret key is the server's alone. */
  stripe: { address: string; publicKey: string }
  /** The id of our W9 form at the file streamer. */
  w9DocumentID: string
  /** Markup: where cheques go. */
  remitToAddress: string
  /** Where organisations connect by SFTP. */
  sftp: { host: string; ip: string }
  /** The public site's pages about the products; a product's short name follows. */
  productPages: string
  /** Our own organisation. */
  staffEmployerID: number
  /** The long id of the survey that asks why a recommendation was dismissed. */
  dismissalSurveyIDLong: string
  /** The analytics report of one person's activity; "{{EmployeeID}}" stands for the id. */
  analyticsUserReport: string
  tagManager: { loader: string; container: string } | null
  monitoring: { account: string; agent: string; application: string; ingestKey: string; collector: string } | null
  /** The origins to which staff may point their phone, `apiOrigin` first. */
  APIServerChoices: { label: string; origin: string }[]
  /** The hosts, perhaps with a folder behind them, from which the app may take updates of itself; staff choose among them. */
  hostChoices: { label: string; host: string }[]
  /** Empty: the app looks for no update until staff have chosen a host. */
  defaultUpdateHost: string
}

/** What only the native projects need. */
export interface ShellSettings {
  /** The brand's `AppScheme`, by which the web's sign-in opens the app. */
  appScheme: string
  /** The apps of the server's catalogue: a phone tells only of those named here whether they are installed. iOS takes 50. */
  otherApps: { schemes: string[]; packages: string[] }
}

const ownOrigin = typeof location === 'undefined' ? `http://localhost:${process.env.PORT ?? 8100}` : location.origin
const { host, hostname, port } = new URL(ownOrigin)

/** The values for the sandbox, which plays every one of these hosts itself. */
export const settings: Settings = {
  apiOrigin: ownOrigin,
  webAppHost: 'app.kestrova.test',
  contentOrigin: ownOrigin,
  defaultEventPicture: '/content/activities/55635a/event.svg',
  serviceDomain: 'kestrova.test',
  signingKey: 'sandbox key for Kestrova 01',
  webAppOrigin: ownOrigin,
  // The console's port is the one before the api pages'.
  consoleOrigin: `http://${hostname}:${Number(port) - 1}`,
  maps: 'tiles',
  googleMapsOrigin: ownOrigin,
  defaultMapCenter: { lat: 45.5202, lng: -122.6742 },
  webSearch: `${ownOrigin}/sandbox/web-search?q={{text}}%20{{zip}}`,
  yelpSearch: `${ownOrigin}/sandbox/reviews?q={{text}}&near={{zip}}`,
  yelpBusiness: `${ownOrigin}/sandbox/reviews?q={{id}}`,
  documentViewerOrigin: 'https://viewer.kestrova.test',
  googleSignInOrigin: 'https://signin.kestrova.test',
  googleSignInClientId: '',
  googleSignInIOSClientId: '',
  googleUserInfo: `${ownOrigin}/sandbox/google/userinfo`,
  aggregator: { domain: 'aggregator.localhost', connectHost: 'connect.aggregator.localhost' },
  shortDomain: 'kstr.test',
  apiBaseAddress: 'https://api.kestrova.test/',
  webAppBaseAddress: 'https://app.kestrova.test/',
  deviceTokenPlaceholder: 'Xq7TokenGoesHere42Zk',
  stripe: { address: `${ownOrigin}/sandbox/stripe`, publicKey: 'pk_sandbox' },
  w9DocumentID: '1',
  remitToAddress: 'Kestrova, Inc.<br>PO Box 4100<br>Portland, OR 97208',
  sftp: { host: 'sftp.kestrova.test', ip: '192.0.2.22' },
  productPages: 'https://www.kestrova.test/products/',
  staffEmployerID: 4,
  dismissalSurveyIDLong: '478c7a86e27e4e2cf1b15c959931c012',
  analyticsUserReport: 'https://analytics.kestrova.test/users/{{EmployeeID}}',
  tagManager: null,
  monitoring: null,
  APIServerChoices: [
    { label: 'Production', origin: ownOrigin },
    { label: 'Staging', origin: `http://staging.localhost:${port}` },
  ],
  hostChoices: [
    { label: 'Production', host },
    { label: 'Test channel', host: 'updates.kestrova.test/test' },
  ],
  defaultUpdateHost: host,
}

export const shellSettings: ShellSettings = {
  appScheme: 'kestrova',
  otherApps: {
    schemes: ['fitbit'],
    packages: ['com.fitbit.FitbitMobile', 'com.google.android.apps.fitness', 'com.sec.android.app.shealth'],
  },
}
