import type { TandrelService } from '#contract/Devices'
import { httpAddress, parsedAddress } from '#app/Utility/addresses'
import { settings } from '#settings'

export type Result = 'success' | 'fail'

const isWithin = (host: string, domain: string) => host === domain || host.endsWith(`.${domain}`)

export const isAggregators = (address: string | undefined) =>
  !!httpAddress(address) && isWithin(new URL(address!).hostname, settings.aggregator.domain)

const returningTo = (address: string, page: string) => `${address}&redirect_uri=${encodeURIComponent(page)}`
const switched = (address: string) => address.replace(settings.apiBaseAddress, settings.webAppBaseAddress)

/** The service's log-in page for one member. */
export const syncAddress = ({ sync_url }: TandrelService, token = '') =>
  httpAddress(sync_url)
    ?.replace('USERTOKEN', () => token)
    .replace(settings.deviceTokenPlaceholder, () => token)

/** The same for the whole window, which the service sends back to the result page. `baseurl` ends where the app's paths begin. */
export function windowAddress(name: string, address: string, baseurl: string) {
  if (name === 'Google Fit') return address
  const resultPage = `${baseurl}deviceconnectconfirmation/success/${encodeURIComponent(name)}/`
  if (name === 'Fitbit') return returningTo(address, resultPage)
  return switched(returningTo(address.replace('format_redirect=json', 'format_redirect=xml'), resultPage))
}

export function unsyncAddress({ name, unsync_url }: TandrelService, EmployeeID: number, connectPage: string) {
  const address = httpAddress(unsync_url)
  if (!address) return undefined
  if (isAggregators(address)) return switched(returningTo(address, connectPage))
  return ['Apple Health', 'Samsung Health', 'Google Fit'].includes(name) ? `${address}&empid=${EmployeeID}` : address
}

/** A page's host, and the words of its address without those of other addresses that it carries. */
function read(page: string) {
  const url = parsedAddress(page) ?? new URL('about:blank')
  const own = (parameters: string) =>
    [...new URLSearchParams(parameters)].map(
      ([name, value]) => `${name}=${name === 'redirect_uri' || /:\/\/|%3A%2F%2F/i.test(value) ? '' : value}`,
    )
  const words = [url.pathname, ...own(url.search), ...url.hash.split('?').flatMap(own)].join(' ')
  return { host: url.hostname, holds: (...wanted: string[]) => wanted.some((word) => words.includes(word)) }
}

/** How a log-in has ended on this page; nothing while it goes on. */
export function endOfLogIn(page: string): Result | undefined {
  const { host, holds } = read(page)
  if (holds('sync_failure') || (holds('error=') && isWithin(host, settings.aggregator.domain))) return 'fail'
  if (holds('page-not-found', 'fitbitsuccess', 'syncdone', 'apps.json')) return 'success'
  if (host === settings.aggregator.connectHost && !holds('timezones', 'organization', 'auth', 'providers')) return 'success'
  return undefined
}

/** Whether the disconnection that began at `opened` has ended on this page. */
export function endsDisconnection(page: string, opened: string) {
  const { host, holds } = read(page)
  const isOurs = host.includes('kestrova') || isWithin(host, settings.shortDomain)
  return isOurs || holds('/deviceconnect', 'apps.json', 'kestrova') || page.startsWith(new URL(opened).href)
}
