/*
 * Checks what the connect page offers for services of the sandbox catalogue, by platform,
 * installed apps and the member's connections. `offer` builds the list and picks the service, and
 * the table test turns the flags of the result into a short line of words to compare. The later
 * tests cover the texts that depend on the channel and the limit for recent data.
 */
import { expect, test } from 'vitest'
import type { Platform } from '#app/Services/AppsDevices/groups'
import { catalogueFor } from '../../../../sandbox/data/connections'
import { personByEmail } from '../../../../sandbox/data/people'
import { offerOf, type Connections } from './offer'

interface Case {
  /** With the sample account that has connected its services. */
  connected?: boolean
  /**
   * Names of the services whose app is on the phone; the others count as not installed.
   */
  installed?: string[]
  member?: Connections
}

/**
 * The order here is the order of the words in each expected line.
 */
const parts = {
  autoSyncing: 'syncing',
  syncingOK: 'ok',
  notAvailable: 'unavailable',
  showOpenAppButton: 'open',
  showDownloadButton: 'download',
  showSyncInstructions: 'steps',
  showAlreadySyncedInfo: 'info',
  showConnectButton: 'start',
  showDisconnectButton: 'stop',
  otherConnectShow: 'other',
} as const

/** The sandbox's own catalogue, so that each case can also be seen in the running app. */
function offer(name: string, platform: Platform, { connected, installed = [], member = {} }: Case = {}) {
  const person = personByEmail(connected ? 'devices@example.com' : 'member@example.com')!
  // Overrides whatever the catalogue says of installation, so a case depends on its own list
  // alone.
  const list = catalogueFor(person, platform !== 'Web').map((each) => ({ ...each, installed: installed.includes(each.name) }))
  return offerOf(
    list.find((each) => each.name === name)!,
    platform,
    member,
    list,
  )
}

const connected = true
const both = ['Google Fit', 'Samsung Health']

// Each row holds its title, the service, the platform, the state and the expected words.
// `connected` chooses the account, while `member` says which health apps are connected, so data
// can arrive through an app that is off: Pace Watch at a desk then shows `syncing` and also
// `first:Apple Health`.
test.each<[string, string, Platform, Case, string]>([
  ['connected itself', 'Fitbit', 'iOS', { connected, installed: ['Fitbit'] }, 'syncing ok open info stop'],
  [
    'through Apple Health',
    'Pace Watch',
    'iOS',
    { connected, installed: ['Pace Watch'], member: { IsAppleHealthConnected: true } },
    'syncing open info other',
  ],
  ['through Apple Health, which is off', 'Pace Watch', 'Web', { connected }, 'syncing info other first:Apple Health'],
  ['through Google Fit, which is off', 'Trailmark', 'Web', { connected }, 'syncing info first:Google Fit'],
  ['through Samsung Health, which is off', 'Pulse Strap', 'Web', { connected }, 'syncing info first:Samsung Health'],
  ['through the aggregator', 'Stridewell', 'Android', { connected, installed: ['Stridewell'] }, 'syncing open info'],
  ['lost by the aggregator', 'Ridgeline', 'iOS', { connected }, 'download steps start'],
  ['connected, but not for this phone', 'Drift Sleep', 'Android', { connected }, 'syncing ok unavailable stop'],
  ['not for this phone', 'Pulse Strap', 'iOS', {}, 'unavailable'],
  ['without an app to ask about', 'Lumen Scale', 'Android', {}, 'download steps start'],
  ['never to be downloaded', 'Apple Health', 'iOS', {}, 'steps start'],
  ['not installed', 'Fitbit', 'Android', {}, 'download'],
  ['installed', 'Fitbit', 'Android', { installed: ['Fitbit'] }, 'open steps start'],
  ['with two ways', 'Pace Watch', 'iOS', { installed: ['Pace Watch'] }, 'open steps other first:Apple Health'],
  ['Google Fit is ready', 'Pace Watch', 'Android', { installed: ['Pace Watch', ...both], member: { GoogleID: '1' } }, 'open steps other'],
  [
    'Samsung Health is ready',
    'Pulse Strap',
    'Android',
    { installed: ['Pulse Strap', ...both], member: { IsSamsungHealthConnected: true } },
    'open steps',
  ],
  [
    'Samsung Health alone is there',
    'Pace Watch',
    'Android',
    { installed: ['Pace Watch', 'Samsung Health'] },
    'open steps other first:Samsung Health',
  ],
  ['both are there', 'Pace Watch', 'Android', { installed: ['Pace Watch', ...both] }, 'open steps other first:Google Fit'],
  ['Google Fit alone will do', 'Trailmark', 'Android', { installed: ['Trailmark', 'Samsung Health'] }, 'open steps first:Google Fit'],
  [
    'Samsung Health alone will do',
    'Pulse Strap',
    'Android',
    { installed: ['Pulse Strap', 'Google Fit'] },
    'open steps first:Samsung Health',
  ],
  ['connected, at a desk', 'Fitbit', 'Web', { connected }, 'syncing ok info stop'],
  ['at a desk', 'Stridewell', 'Web', {}, 'steps start'],
  ['at a desk, by a different way', 'Pace Watch', 'Web', {}, 'steps other'],
  ['at a desk, by no way', 'Trailmark', 'Web', {}, 'steps'],
])('%s: %s on %s', (_, name, platform, given, expected) => {
  const made = offer(name, platform, given)
  // A flag that is false or unset adds nothing, so one that is set unexpectedly shows up as an
  // extra word.
  const shown: string[] = Object.entries(parts).flatMap(([flag, word]) => (made[flag as keyof typeof parts] ? word : []))
  // Added last, so it ends the line, as in `open steps other first:Apple Health`.
  if (made.onDeviceConnectShow) shown.push(`first:${made.onDeviceConnectAppName}`)
  expect(shown.join(' ')).toBe(expected)
})

test('the channel chooses the texts, and the aggregator is never named', () => {
  expect(offer('Pace Watch', 'iOS', { connected })).toMatchObject({
    syncingVia: ' via Apple Health',
    TroubleID: 'device-trouble-health-app',
  })
  // This service isn't shown as syncing, and still its title speaks of info and not of
  // instructions.
  expect(offer('Ridgeline', 'iOS', { connected })).toMatchObject({ connectTitle: 'Ridgeline Sync Info', TroubleID: 'device-trouble' })
  // The whole offer is searched as text, so the name can't slip through in a field that no other
  // check reads.
  expect(JSON.stringify(offer('Stridewell', 'iOS', { connected }))).not.toContain('Validic')
})

// Thirty days are 2,592,000 seconds. Exactly that age is no longer recent, one second less is, and
// 0 counts as recent because it gives no age at all, which is then taken as 0 days.
test.each([
  [-2_592_000, false],
  [-2_591_999, true],
  [0, true],
])('data of %i seconds ago are recent: %s', (ActiveDataSeconds, recent) => {
  expect(offerOf({ name: 'Watch', assigned: true, ActiveDataSeconds }, 'Web', {}, []).syncingRecently).toBe(recent)
})
