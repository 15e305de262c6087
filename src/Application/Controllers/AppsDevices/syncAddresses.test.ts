/*
 * Checks how the address of a page tells whether a log-in or a disconnection at a device service
 * is over, and how the addresses that open such pages are built. The first two tests give page
 * addresses to the reading functions, the last two give service records to the building ones.
 * Expected hosts come from the settings, so the cases hold for whichever aggregator is configured.
 */
import { expect, test } from 'vitest'
import { settings } from '#settings'
import { endOfLogIn, endsDisconnection, syncAddress, unsyncAddress, windowAddress } from './syncAddresses'

const aggregator = `https://${settings.aggregator.connectHost}`

// A word counts in the page's own path, query or fragment, but not inside an address that it
// carries: "next=https%3A%2F%2Fours.test%2Fsyncdone" is emptied before the search, so that log-in
// goes on. "sync_failure?then=syncdone" fails because failure is looked for first.
test.each([
  ['https://watch.test/syncdone', 'success'],
  ['https://watch.test/?status=fitbitsuccess', 'success'],
  ['https://watch.test/#/page-not-found', 'success'],
  ['https://watch.test/login?redirect_uri=/syncdone', undefined],
  ['https://watch.test/login?next=https%3A%2F%2Fours.test%2Fsyncdone', undefined],
  ['https://watch.test/sync_failure?then=syncdone', 'fail'],
  ['https://watch.test/login?error=1', undefined],
  [`https://${settings.aggregator.connectHost}.evil.test/?error=1&from=${settings.aggregator.domain}`, undefined],
  [`${aggregator}/auth?error=denied`, 'fail'],
  [`${aggregator}/oauth/start`, undefined],
  [`${aggregator}/done`, 'success'],
  ['no address', undefined],
])('a log-in at %s: %s', (page, end) => expect(endOfLogIn(page)).toBe(end))

test('a disconnection ends on our pages or its own, not on one that only names them', () => {
  const pages = [
    'https://watch.test/off?id=1',
    'capacitor://localhost/deviceconnect/3',
    'https://watch.test/ask?redirect_uri=https://app.kestrova.test/deviceconnect/3',
  ]
  expect(pages.map((page) => endsDisconnection(page, 'https://watch.test/off?id=1'))).toEqual([true, true, false])
})

test('the token goes in once, and only web addresses open', () => {
  const sync_url = `https://watch.test/?a=USERTOKEN&b=USERTOKEN&c=${settings.deviceTokenPlaceholder}`
  // The token "$&" would be a pattern in a plain string replacement; it must arrive literally. The
  // second USERTOKEN stays, since a string pattern replaces the first match.
  expect(syncAddress({ name: '', sync_url }, '$&')).toBe('https://watch.test/?a=$&&b=USERTOKEN&c=$&')
  expect(syncAddress({ name: '', sync_url: 'javascript:alert(1)' })).toBeUndefined()
  expect(unsyncAddress({ name: '', unsync_url: 'intent://off' }, 7, '')).toBeUndefined()
})

test('each kind of service is told its own way back', () => {
  const back = (name: string) => `&redirect_uri=${encodeURIComponent(`https://ours.test/deviceconnectconfirmation/success/${name}/`)}`
  const address = `${settings.apiBaseAddress}go?format_redirect=json`
  expect(['Google Fit', 'Fitbit', 'Other'].map((name) => windowAddress(name, address, 'https://ours.test/'))).toEqual([
    address,
    address + back('Fitbit'),
    `${settings.webAppBaseAddress}go?format_redirect=xml${back('Other')}`,
  ])
  // The same call appends the member's number on our host, but a way back on the aggregator's.
  expect(unsyncAddress({ name: 'Google Fit', unsync_url: 'https://ours.test/off?a' }, 7, 'page')).toBe('https://ours.test/off?a&empid=7')
  expect(unsyncAddress({ name: 'Other', unsync_url: `${aggregator}/off?a` }, 7, 'page')).toBe(`${aggregator}/off?a&redirect_uri=page`)
})
