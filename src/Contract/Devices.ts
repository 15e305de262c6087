/** An app through which a service is used on a phone. */
export interface TandrelApp {
  name?: string
  /** The Android package. */
  AndroidAppID?: string
  /** Without "://". */
  iOSUrlScheme?: string
  /** The app's address in the App Store. */
  iOSAppID?: string
  PlayStoreLink?: string
  installed?: boolean
}

export type DataChannel = 'validic' | 'googlefit' | 'samsunghealth' | 'applehealth'

/** Not offered; by the service's own connection; through the aggregator; or through one of the phone's health apps. */
type Integration = 'none' | 'self' | 'Validic' | 'Google Fit' | 'Samsung Health' | 'Apple Health'

export type HelpID = string | number

/** A fitness app, a tracker or a phone's health store, with the member's connection to it. */
export interface TandrelService {
  name: string
  logo_url?: string
  autoSyncingNote?: string
  /** The member's data from it reach the server. */
  synced?: boolean
  /** The member is connected to the service itself. */
  assigned?: boolean
  installed?: boolean
  /** Its data arrive through another channel. */
  ActiveDataAggregator?: boolean
  ActiveDataChannel?: DataChannel
  ActiveDataChannelName?: string
  /** The age of its newest data, as a negative offset from now. */
  ActiveDataSeconds?: number
  GoogleEmail?: string
  /** The member's program leaves it out. */
  CyberFilteredOut?: boolean
  SortOrderGroup?: number | null
  DefaultIntegrationAndroid?: Integration
  DefaultIntegrationiOS?: Integration
  DefaultIntegrationWeb?: Integration
  /** Its data can come through Google Fit, Samsung Health, Apple Health. */
  CanConnectGF?: boolean
  CanConnectSH?: boolean
  CanConnectAH?: boolean
  AndroidAppID?: string
  iOSUrlScheme?: string
  /**
   * The service's log-in page, in which "USERTOKEN" stands for the member's `DeviceUserToken`. A phone shows it until an
   * address holds "syncdone" or "sync_failure". The console leaves for it with a `redirect_uri` behind it, to
   * `/deviceconnectconfirmation/success/<name>/`; after a failure that is "fail". Google Fit's address has one of its own.
   */
  sync_url?: string
  /** A visit there ends the connection. */
  unsync_url?: string
  apps?: TandrelApp[]
  /** These six hold the items of a list. */
  InstructionsHTMLAndroid?: string
  InstructionsHTMLiOS?: string
  InstructionsHTMLWeb?: string
  SyncedHTMLAndroid?: string
  SyncedHTMLiOS?: string
  SyncedHTMLviaDirect?: string
  AndroidGuideHelpContentID?: HelpID
  iOSGuideHelpContentID?: HelpID
  WebGuideHelpContentID?: HelpID
  FAQHelpContentID?: HelpID
  TroubleIDviaDirect?: HelpID
  TroubleIDviaAH?: HelpID
  TroubleIDviaGF?: HelpID
  TroubleIDviaSH?: HelpID
  /** Its position in the catalogue; the app writes it. */
  i?: number
}

export interface FitbitProfile {
  avatar?: string
  displayName?: string
  fullName?: string
}

export interface GoogleTokens {
  access_token?: string
  refresh_token?: string
}

declare module './endpoints' {
  interface Endpoints {
    'Devices\\TandrelServiceList': { params: object; payload: TandrelService[] }
    'Devices\\FitbitProfile': { params: object; payload: FitbitProfile }
    'Devices\\ResyncValidicDevicesFromAPI': { params: object; payload: undefined }
    'Devices\\TandrelRequestNewServiceHalvex': { params: { servicerequest: string }; payload: undefined }
    'Devices\\ConnectAppleHealth': { params: { connected: boolean; uuid: string }; payload: undefined }
    'Devices\\ConnectSamsungHealth': { params: { connected: boolean }; payload: undefined }
    'AddActivity\\GetGoogleAuth': { params: { code: string; grant_type: 'authorization_code' }; payload: { response?: GoogleTokens } }
    /** `accessToken` is Google's whole answer as JSON. */
    'AddActivity\\SaveGoogleAuth': {
      params: { accessToken: string; refreshToken?: string; googleid: string; googleemail?: string }
      payload: undefined
    }
  }
}
