import type { TandrelService } from '#contract/Devices'
import { activityImageUrl } from '../server/content'
import { firstPort } from '../server/ports'
import { remembered } from '../server/state'
import { phoneApps, type PhoneApp } from './phoneApps'

export interface StoredService extends TandrelService {
  /** Whose log-in page connects it. */
  logIn?: 'own' | 'aggregator'
}

type Way = NonNullable<TandrelService['DefaultIntegrationWeb']>

const items = (...texts: string[]) => texts.map((text) => `<li>${text}</li>`).join('')
const start = 'Choose <b>Start Auto Syncing</b>'

function instructions(name: string, way: Way, onWeb = false) {
  if (way === 'self' && name.endsWith(' Health')) return items(`${start}.`, `When ${name} asks, turn on <b>all</b> categories.`)
  if (way === 'self' || way === 'Validic')
    return items(`${start}.`, `Log in with your ${name} account and allow Kestrova to read your activities.`)
  if (onWeb) return items('Get the &&&AppDL&&& on your phone and sign in.', `Open <b>Apps &amp; Devices</b> there and choose ${name}.`)
  if (way === 'none') return items(`${name} can't be connected from this kind of phone.`)
  return items(`Open ${name} and go to <b>Settings › Connections</b>.`, `Turn on sharing with ${way}.`)
}

function service(
  name: string,
  symbol: string,
  colour: string,
  SortOrderGroup: number,
  [iOS, android, web]: Way[],
  more: Partial<StoredService> = {},
): StoredService {
  const ids = phoneApps[name as PhoneApp]
  const store = `http://localhost:${firstPort}/sandbox/store?app=${encodeURIComponent(name)}`
  const arrives = (way: string) =>
    items(`Your activities from ${name} arrive ${way}.`, 'Open its app now and then, so that it passes on the latest.')
  return {
    name,
    logo_url: activityImageUrl(symbol, colour),
    SortOrderGroup,
    ...ids,
    apps: [{ name, ...ids, iOSAppID: store, PlayStoreLink: `${store}&android` }],
    DefaultIntegrationiOS: iOS,
    DefaultIntegrationAndroid: android,
    DefaultIntegrationWeb: web,
    InstructionsHTMLiOS: instructions(name, iOS!),
    InstructionsHTMLAndroid: instructions(name, android!),
    InstructionsHTMLWeb: instructions(name, web!, true),
    SyncedHTMLviaDirect: arrives('by themselves'),
    SyncedHTMLiOS: arrives('through Apple Health'),
    SyncedHTMLAndroid: arrives('through your phone’s health app'),
    iOSGuideHelpContentID: 'device-guide',
    AndroidGuideHelpContentID: 'device-guide',
    WebGuideHelpContentID: 'device-guide',
    FAQHelpContentID: 'device-faq',
    TroubleIDviaDirect: 'device-trouble',
    TroubleIDviaAH: 'device-trouble-health-app',
    TroubleIDviaGF: 'device-trouble-health-app',
    TroubleIDviaSH: 'device-trouble-health-app',
    ...more,
  }
}

const aggregated: Way[] = ['Validic', 'Validic', 'Validic']
const builtIn = { name: 'Apple Health', iOSUrlScheme: 'x-apple-health', iOSAppID: `http://localhost:${firstPort}/sandbox/store?app=Health` }
const healthStore = { SyncedHTMLviaDirect: items('Your steps, sleep and workouts are sent whenever you use the Kestrova app.') }

/** One service for each way of connecting. The ways are those of iOS, Android and the web. */
export const serviceCatalogue = remembered((): StoredService[] => [
  service('Apple Health', 'favorite', 'c2305a', 1, ['self', 'none', 'none'], { ...healthStore, apps: [builtIn] }),
  service('Google Fit', 'monitor_heart', '1f6fb5', 2, ['none', 'self', 'self'], { logIn: 'own' }),
  service('Samsung Health', 'accessibility_new', '0f766e', 3, ['none', 'self', 'none'], healthStore),
  service('Fitbit', 'watch', '12828c', 10, ['self', 'self', 'self'], { logIn: 'own' }),
  service('Stridewell', 'directions_run', 'b3472b', 20, aggregated, { logIn: 'aggregator' }),
  service('Pace Watch', 'timer', '1d2a20', 20, ['Apple Health', 'Google Fit', 'none'], {
    CanConnectAH: true,
    CanConnectGF: true,
    CanConnectSH: true,
    logIn: 'own',
  }),
  service('Trailmark', 'hiking', '47780f', 30, ['Apple Health', 'Google Fit', 'none'], { CanConnectAH: true, CanConnectGF: true }),
  service('Pulse Strap', 'cardiology', 'a3365f', 30, ['none', 'Samsung Health', 'none'], { CanConnectSH: true }),
  service('Drift Sleep', 'bedtime', '3b4a9c', 40, ['self', 'none', 'self'], { logIn: 'own' }),
  service('Lumen Scale', 'scale', '8a5a00', 49, aggregated, { logIn: 'aggregator' }),
  service('Ridgeline', 'directions_bike', '6a4fb3', 50, aggregated, { logIn: 'aggregator' }),
  service('Rowhouse', 'rowing', '12689a', 60, aggregated, { logIn: 'aggregator' }),
  service('Coinstep', 'toll', '55635a', 70, aggregated, { logIn: 'aggregator', CyberFilteredOut: true }),
])
