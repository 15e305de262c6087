/*
 * Builds the catalogue of apps and devices that members can connect, and turns its records into
 * the shape that members' screens read. `service` fills in one entry from a name and its three
 * ways of connecting, with the instructions that follow from them. The catalogue numbers the
 * entries by position, so the first four must stay in line with `serviceIDs`, and a
 * `ParentServiceID` of 6 means the sixth entry, Pace Watch. `logInOf` and `forMembers` work from a
 * stored record, so they follow later changes to it.
 */
import { defaultIntegrations, type AppDevice } from '#contract/Catalogues'
import type { TandrelService } from '#contract/Devices'
import { activityImageUrl } from '../server/content'
import { firstPort } from '../server/ports'
import { records } from '../tables/records'
import { sampleID } from '../tools/ids'
import { phoneApps, type PhoneApp } from './phoneApps'

export interface StoredService extends AppDevice {
  /** It has a log-in page of its own, though no platform leads there by default. */
  hasLogIn?: boolean
}

/** The services that the server has code of its own for, whatever staff call them. */
export const serviceIDs = { 'Apple Health': 1, 'Google Fit': 2, 'Samsung Health': 3, Fitbit: 4 }

/**
 * How a service is connected on one platform: by itself ("self"), through Validic, through a
 * phone's health store, or not at all ("none").
 */
type Way = NonNullable<TandrelService['DefaultIntegrationWeb']>

/**
 * The texts go in as HTML and nothing is escaped, so callers write `&amp;` and tags themselves.
 */
const items = (...texts: string[]) => texts.map((text) => `<li>${text}</li>`).join('')
const start = 'Choose <b>Start Auto Syncing</b>'

/**
 * The order of the cases matters. A health store that connects itself must come before the general
 * log-in text, and the web case before "none", because somebody on the web is sent to the phone
 * rather than told that it can't be done. What is left is a phone where `way` names a health
 * store: Pace Watch on iOS is told to turn on sharing with Apple Health.
 */
function instructions(name: string, way: Way, onWeb = false) {
  if (way === 'self' && name.endsWith(' Health')) return items(`${start}.`, `When ${name} asks, turn on <b>all</b> categories.`)
  if (way === 'self' || way === 'Validic')
    return items(`${start}.`, `Log in with your ${name} account and allow Kestrova to read your activities.`)
  if (onWeb) return items('Get the &&&AppDL&&& on your phone and sign in.', `Open <b>Apps &amp; Devices</b> there and choose ${name}.`)
  if (way === 'none') return items(`${name} can't be connected from this kind of phone.`)
  return items(`Open ${name} and go to <b>Settings › Connections</b>.`, `Turn on sharing with ${way}.`)
}

function service(
  Name: string,
  symbol: string,
  colour: string,
  SortOrderGroup: number,
  [iOS, android, web]: Way[],
  more: Partial<StoredService> = {},
): Omit<StoredService, 'ID'> {
  // The cast lets any name be looked up, so the type keeps `undefined` for services that have no
  // entry there. Spreading `undefined` below adds nothing.
  const ids: Pick<AppDevice, 'AndroidAppID' | 'iOSUrlScheme'> | undefined = phoneApps[Name as PhoneApp]
  const arrives = (way: string) =>
    items(`Your activities from ${Name} arrive ${way}.`, 'Open its app now and then, so that it passes on the latest.')
  // `more` comes last and so replaces anything worked out here, as `IsActive: false` does for
  // Coinstep. An iOS app id is added only with a URL scheme. Just the first space of a name
  // becomes an underscore in the `ValidicID`: "Lumen Scale" gives "lumen_scale".
  return {
    Name,
    Logo: activityImageUrl(symbol, colour),
    IsActive: true,
    SortOrderGroup,
    ...ids,
    ...(ids?.iOSUrlScheme && { iOSAppID: String(sampleID(Name)) }),
    ...(web === 'Validic' && { CanConnectValidic: true, ValidicID: Name.toLowerCase().replace(' ', '_') }),
    DefaultIntegrationiOS: iOS,
    DefaultIntegrationAndroid: android,
    DefaultIntegrationWeb: web,
    InstructionsHTMLiOS: instructions(Name, iOS!),
    InstructionsHTMLAndroid: instructions(Name, android!),
    InstructionsHTMLWeb: instructions(Name, web!, true),
    SyncedHTMLWeb: arrives('by themselves'),
    SyncedHTMLiOS: arrives('through Apple Health'),
    SyncedHTMLAndroid: arrives('through your phone’s health app'),
    ...more,
  }
}

/**
 * These lists are read by position: iOS, Android, web.
 */
const aggregated: Way[] = ['Validic', 'Validic', 'Validic']
const throughPhone: Way[] = ['Apple Health', 'Google Fit', 'none']
/**
 * Passed in through `more`, so Apple Health has its scheme and app id whatever `phoneApps` holds.
 */
const builtIn = { iOSUrlScheme: 'x-apple-health', iOSAppID: String(sampleID('Apple Health')) }
const healthStore = {
  IsAggregator: true,
  SyncedHTMLWeb: items('Your steps, sleep and workouts are sent whenever you use the Kestrova app.'),
}

/** One service for each way of connecting. The ways are those of iOS, Android and the web. */
export const serviceCatalogue = records('ID', (): StoredService[] =>
  [
    service('Apple Health', 'favorite', 'c2305a', 1, ['self', 'none', 'none'], { ...healthStore, ...builtIn }),
    service('Google Fit', 'monitor_heart', '1f6fb5', 2, ['none', 'self', 'self'], { IsAggregator: true }),
    service('Samsung Health', 'accessibility_new', '0f766e', 3, ['none', 'self', 'none'], healthStore),
    service('Fitbit', 'watch', '12828c', 10, ['self', 'self', 'self']),
    service('Stridewell', 'directions_run', 'b3472b', 20, aggregated),
    service('Pace Watch', 'timer', '1d2a20', 20, throughPhone, {
      CanConnectAH: true,
      CanConnectGF: true,
      CanConnectSH: true,
      hasLogIn: true,
    }),
    service('Trailmark', 'hiking', '47780f', 30, throughPhone, { CanConnectAH: true, CanConnectGF: true }),
    service('Pulse Strap', 'cardiology', 'a3365f', 30, ['none', 'Samsung Health', 'none'], { CanConnectSH: true, ParentServiceID: 6 }),
    service('Drift Sleep', 'bedtime', '3b4a9c', 40, ['self', 'none', 'self']),
    service('Lumen Scale', 'scale', '8a5a00', 49, aggregated),
    service('Ridgeline', 'directions_bike', '6a4fb3', 50, aggregated),
    service('Rowhouse', 'rowing', '12689a', 60, aggregated),
    service('Coinstep', 'toll', '55635a', 70, aggregated, { IsActive: false }),
  ].map((each, index) => ({ ID: index + 1, ...each })),
)

/**
 * The match is exact and by the present name, so a renamed service is no longer found under its
 * old one. Code that must survive a renaming compares ids.
 */
export const serviceNamed = (name: string | null) => serviceCatalogue.current.find(({ Name }) => Name === name)

/** Whose log-in page connects it. The phones' health stores need none. */
export function logInOf(service: StoredService) {
  const ways = defaultIntegrations.map((platform) => service[platform])
  // This has to come first: both connect by "self" on one platform and would otherwise count as
  // having a log-in page. Google Fit is not among them and gets "own".
  if ([serviceIDs['Apple Health'], serviceIDs['Samsung Health']].includes(service.ID)) return undefined
  // One platform that goes through Validic is enough, even if another connects by itself.
  if (ways.includes('Validic')) return 'aggregator'
  // Pace Watch needs the flag: its ways are Apple Health, Google Fit and "none", so nothing else
  // would tell of its log-in page.
  return ways.includes('self') || service.hasLogIn ? 'own' : undefined
}

/**
 * The same panels serve every service. Connections through any of the three health stores share
 * one panel for trouble.
 */
const helpPanels = {
  iOSGuideHelpContentID: 'device-guide',
  AndroidGuideHelpContentID: 'device-guide',
  WebGuideHelpContentID: 'device-guide',
  FAQHelpContentID: 'device-faq',
  TroubleIDviaDirect: 'device-trouble',
  TroubleIDviaAH: 'device-trouble-health-app',
  TroubleIDviaGF: 'device-trouble-health-app',
  TroubleIDviaSH: 'device-trouble-health-app',
}

/** A service under the names by which members' screens read it. */
export function forMembers(service: StoredService): TandrelService {
  const { Name: name, AndroidAppID, iOSAppID, iOSUrlScheme, IsAggregator } = service
  const store = `http://localhost:${firstPort}/sandbox/store?app=${encodeURIComponent(name)}`
  // The sandbox's own store page stands in for the app stores. The `&&` keeps a link from
  // appearing for a phone on which the service has no app.
  const app = { name, AndroidAppID, iOSUrlScheme, iOSAppID: iOSAppID && store, PlayStoreLink: AndroidAppID && `${store}&android` }
  // Some fields change their meaning or name on the way: `CyberFilteredOut` is the opposite of
  // `IsActive`, and the web's synced text becomes `SyncedHTMLviaDirect`. A health store is never
  // offered as connectable through another one. Missing ways become "none" and missing texts
  // become empty.
  return {
    ...helpPanels,
    name,
    logo_url: service.Logo,
    CyberFilteredOut: !service.IsActive,
    SortOrderGroup: service.SortOrderGroup,
    AndroidAppID,
    // The phone's own health store can be connected whether or not the launcher finds its app.
    iOSUrlScheme: IsAggregator ? undefined : iOSUrlScheme,
    apps: AndroidAppID || iOSAppID || iOSUrlScheme ? [app] : [],
    CanConnectAH: !IsAggregator && service.CanConnectAH,
    CanConnectGF: !IsAggregator && service.CanConnectGF,
    CanConnectSH: !IsAggregator && service.CanConnectSH,
    DefaultIntegrationiOS: service.DefaultIntegrationiOS ?? 'none',
    DefaultIntegrationAndroid: service.DefaultIntegrationAndroid ?? 'none',
    DefaultIntegrationWeb: service.DefaultIntegrationWeb ?? 'none',
    InstructionsHTMLiOS: service.InstructionsHTMLiOS ?? '',
    InstructionsHTMLAndroid: service.InstructionsHTMLAndroid ?? '',
    InstructionsHTMLWeb: service.InstructionsHTMLWeb ?? '',
    SyncedHTMLiOS: service.SyncedHTMLiOS ?? '',
    SyncedHTMLAndroid: service.SyncedHTMLAndroid ?? '',
    SyncedHTMLviaDirect: service.SyncedHTMLWeb ?? '',
  }
}
