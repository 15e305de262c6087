/*
 * Works out, from a service, the platform, the member's connections and the list of services,
 * which texts and buttons the connect page shows. `offerOf` starts with age, instructions and sync
 * state, adds the state of the app on a phone, and ends with the rows for a syncing service or for
 * one still to be connected. The steps return partial offers that are spread over each other, so
 * their order matters: a later key replaces an earlier one, even with false.
 */
import type { DataChannel, HelpID, TandrelService } from '#contract/Devices'
import type { Individual } from '#contract/Menu'
import { isOkForOS, type Platform } from '#app/Services/AppsDevices/groups'
import { dayjs } from '#framework/dates'
import { isAggregators } from './syncAddresses'

export type Connections = Pick<Individual, 'GoogleID' | 'IsAppleHealthConnected' | 'IsSamsungHealthConnected'>
type Phone = Exclude<Platform, 'Web'>

/** What the connect page says of a service and offers to do about it. What isn't set doesn't show. */
export interface Offer {
  connectTitle: string
  autoSyncing?: boolean
  /** Empty, or " via " and the channel. */
  syncingVia: string
  /** It syncs by itself and needs nothing. */
  syncingOK?: boolean
  syncingRecently?: boolean
  activeDataDays?: number
  dateago?: string
  installInfo?: string
  notAvailable?: boolean
  /** The phone's health app through which its data flow has to be connected first. */
  onDeviceConnectShow?: boolean
  onDeviceConnectAppName?: string
  showGoogleProfileInfo?: boolean
  showOpenAppButton?: boolean
  showDownloadButton?: boolean
  showSyncInstructions?: boolean
  showAlreadySyncedInfo?: boolean
  showConnectButton?: boolean
  showDisconnectButton?: boolean
  /** The line that offers "a different way". */
  otherConnectShow?: boolean
  DBinstructions?: string
  alreadySyncedInstructions?: string
  GuideID?: HelpID
  HelpFAQID?: HelpID
  TroubleID?: HelpID
}

type Rows = Partial<Offer>

export const recentDays = 30

/**
 * `text` and `trouble` are names of the service's fields, and `flag` is the member's field that
 * tells whether the app is connected.
 */
const healthApps = {
  applehealth: { name: 'Apple Health', text: 'SyncedHTMLiOS', trouble: 'TroubleIDviaAH', flag: 'IsAppleHealthConnected' },
  samsunghealth: { name: 'Samsung Health', text: 'SyncedHTMLAndroid', trouble: 'TroubleIDviaSH', flag: 'IsSamsungHealthConnected' },
  googlefit: { name: 'Google Fit', text: 'SyncedHTMLAndroid', trouble: 'TroubleIDviaGF', flag: 'GoogleID' },
} as const

const syncFirst = (onDeviceConnectAppName: string): Rows => ({ onDeviceConnectShow: true, onDeviceConnectAppName })

/** Each step leaves what the ones before it said, unless it says otherwise. */
export function offerOf(service: TandrelService, platform: Platform, member: Connections, list: TandrelService[]): Offer {
  const age = ageOf(service)
  const state: Offer = {
    connectTitle: `${service.name} Sync Instructions`,
    syncingVia: '',
    GuideID: service[`${platform}GuideHelpContentID`],
    HelpFAQID: service.FAQHelpContentID,
    showGoogleProfileInfo: !!member.GoogleID && service.name === 'Google Fit',
    DBinstructions: instructions(service, platform),
    ...age,
    ...syncState(service, member, age.activeDataDays),
  }
  if (platform === 'Web') return { ...state, ...(state.autoSyncing ? whileSyncing(service) : connectOnWeb(service)) }

  const offer = { ...state, ...installState(service, platform) }
  // With an app ID but no installed app, the page stops at that state: for Fitbit on Android this
  // is the download button alone. Without an ID the answer is unknown, so the rows about
  // connecting follow as well.
  if (!service.installed && hasAppID(service, platform)) return offer
  // This matters while syncing, as `whileSyncing` leaves the flag alone; `connectOnPhone` sets it
  // by itself. It is only ever turned on here.
  if (hasTwoWays(service, platform) && !isAggregators(service.unsync_url)) offer.otherConnectShow = true
  return { ...offer, ...(state.autoSyncing ? whileSyncing(service) : connectOnPhone(service, platform, member, list)) }
}

function ageOf({ ActiveDataSeconds: seconds }: TandrelService): Rows {
  // The seconds are negative for the past: -86,400 gives 1 day. Unset or 0 gives no age.
  return seconds ? { activeDataDays: -seconds / 86_400, dateago: dayjs().add(seconds, 'second').fromNow() } : {}
}

/** The marker becomes an element within the one text: halves cut at it would be broken markup. */
function instructions(service: TandrelService, platform: Platform) {
  const text = service[`InstructionsHTML${platform}`]
  return platform === 'Web' ? (text || '<li></li>').replaceAll('&&&AppDL&&&', '<app-download></app-download>') : text
}

function syncState(service: TandrelService, member: Connections, activeDataDays = 0): Rows {
  if (!service.assigned && !service.ActiveDataAggregator) return {}
  const known = { connectTitle: `${service.name} Sync Info`, syncingRecently: activeDataDays < recentDays }
  const direct = { alreadySyncedInstructions: service.SyncedHTMLviaDirect, TroubleID: service.TroubleIDviaDirect }
  if (service.assigned) return { ...known, ...direct, autoSyncing: true, syncingOK: true }

  // Members never hear of the aggregator: to them its connections are the service's own.
  const channel = service.ActiveDataChannelName
  // Without an address to disconnect, the aggregator's connection doesn't count as syncing, and
  // the page goes on to the rows for connecting. Any other channel counts as syncing and is named
  // if known.
  const way =
    channel === 'Validic'
      ? { ...direct, autoSyncing: !!service.unsync_url }
      : { autoSyncing: true, syncingVia: channel ? ` via ${channel}` : '' }
  return { ...known, ...way, ...throughHealthApp(service, service.ActiveDataChannel, member) }
}

function throughHealthApp(service: TandrelService, channel: DataChannel | undefined, member: Connections): Rows {
  // No channel, or the aggregator's, gives no rows, so what `syncState` has set stays.
  const app = channel && channel !== 'validic' && healthApps[channel]
  if (!app) return {}
  // An app that is off adds the hint to connect it first, even though the service counts as
  // syncing.
  return {
    alreadySyncedInstructions: service[app.text],
    TroubleID: service[app.trouble],
    otherConnectShow: !!service.sync_url,
    ...(!member[app.flag] && syncFirst(app.name)),
  }
}

/** Without one the phone can't be asked whether the app is installed. */
const hasAppID = (service: TandrelService, phone: Phone) => !!(phone === 'iOS' ? service.iOSUrlScheme : service.AndroidAppID)

/** Through a health app of this phone, and by its own log-in page. */
const hasTwoWays = (service: TandrelService, phone: Phone) =>
  !!service.sync_url && !!(phone === 'iOS' ? service.CanConnectAH : service.CanConnectGF || service.CanConnectSH)

function installState(service: TandrelService, phone: Phone): Rows {
  if (service.installed) return { installInfo: 'Installed on this device', showOpenAppButton: true }
  // The disconnect button is set here already, since `offerOf` may return before `whileSyncing`
  // could do it.
  if (!isOkForOS(service, phone))
    return { installInfo: 'Not available on this device', notAvailable: true, showDisconnectButton: !!service.assigned }
  const showDownloadButton = service.name !== 'Apple Health'
  return hasAppID(service, phone)
    ? { installInfo: 'Not installed on this device', showDownloadButton }
    : { showSyncInstructions: true, showDownloadButton }
}

/**
 * Clears the instructions that `installState` shows for an app without an ID. The disconnect
 * button needs `assigned`; data that come through a channel alone don't bring it.
 */
const whileSyncing = ({ assigned }: TandrelService): Rows => ({
  showSyncInstructions: false,
  showAlreadySyncedInfo: true,
  showDisconnectButton: !!assigned,
})

function connectOnWeb({ DefaultIntegrationWeb: way, sync_url }: TandrelService): Rows {
  const showConnectButton = way === 'self' || way === 'Validic'
  return { showSyncInstructions: true, showConnectButton, otherConnectShow: !showConnectButton && !!sync_url }
}

function connectOnPhone(service: TandrelService, phone: Phone, member: Connections, list: TandrelService[]): Rows {
  const way = service[`DefaultIntegration${phone}`]
  const lacksAppleHealth = service.CanConnectAH && !member.IsAppleHealthConnected
  // The last spread wins: with two ways the connect button yields to the line about a different
  // way. Spreading false or undefined adds nothing.
  return {
    showSyncInstructions: true,
    showConnectButton: way === 'Validic' || (way === 'self' && (phone === 'iOS' || !!service.installed)),
    ...(phone === 'Android' ? syncFirstOnAndroid(service, member, list) : lacksAppleHealth && syncFirst('Apple Health')),
    ...(hasTwoWays(service, phone) && { otherConnectShow: true, showConnectButton: false }),
  }
}

/** Google Fit where both would do, unless the phone has Samsung Health alone. */
function syncFirstOnAndroid({ CanConnectGF, CanConnectSH }: TandrelService, member: Connections, list: TandrelService[]): Rows {
  // Both health apps are looked up as entries of the list, not as fields of the service.
  const [GFinstalled, SHinstalled] = ['Google Fit', 'Samsung Health'].map((name) =>
    list.some((each) => each.name === name && each.installed),
  )
  // One app is enough if it is both on the phone and connected: a `GoogleID` without Google Fit
  // installed doesn't count.
  if ((CanConnectGF && GFinstalled && member.GoogleID) || (CanConnectSH && SHinstalled && member.IsSamsungHealthConnected))
    return { onDeviceConnectShow: false }
  // Where both would do and neither is ready, Samsung Health comes first only if it alone is
  // installed; with both or none installed it is Google Fit.
  if (CanConnectSH && (!CanConnectGF || (SHinstalled && !GFinstalled))) return syncFirst('Samsung Health')
  return CanConnectGF ? syncFirst('Google Fit') : {}
}
