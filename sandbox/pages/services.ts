import { connect, disconnect } from '../data/connections'
import { people } from '../data/people'
import { logInOf, serviceIDs, serviceNamed } from '../data/serviceCatalogue'
import { escapeHtml } from '../tools/escapeHtml'
import type { PageAnswer, PageCall } from './index'
import { layout } from './layout'

/** A phone tells the app each address that its browser opens; a frame on another host doesn't, so the page says it. */
const tellAddress = `<script>parent.postMessage({ ownPath: location.pathname + location.search }, '*')</script>`

/** In the page's place: a frame's history is the app's too, where Back would have a step more to take. */
const answering = (answer: string) => `onclick="location.replace(location.href + '&${answer}')"`

const page = (title: string, body: string): PageAnswer => ({
  html: layout(title, `<main><h1>${escapeHtml(title)}</h1>${body}</main>${tellAddress}`),
})
const lastPage = () => page('Connection', '<p>You can close this window now.</p>')

/** Whom and what an address is about, and where it leads back to: only to this machine. */
function read({ searchParams }: URL) {
  const token = searchParams.get('token')
  const back = searchParams.getAll('redirect_uri').at(-1) ?? ''
  return {
    member: people.current.find(({ DeviceUserToken }) => DeviceUserToken === token),
    service: serviceNamed(searchParams.get('service')),
    back: URL.canParse(back) && /(^|\.)localhost$/.test(new URL(back).hostname) ? back : undefined,
  }
}

/** Plays a service's own log-in, or the aggregator's for it. */
const logIn =
  (ends: { success: string; failure: string }) =>
  ({ url }: PageCall): PageAnswer => {
    const { member, service, back } = read(url)
    const failure = { redirect: back?.includes('/success/') ? back.replace('/success/', '/fail/') : ends.failure }
    if (!member?.IsActive || !member.AllowDevices || !service?.IsActive || !logInOf(service) || url.searchParams.has('deny')) return failure
    if (!url.searchParams.has('allow')) {
      return page(
        `Log in to ${service.Name}`,
        `<p>Kestrova asks to read the activities of ${escapeHtml(member.FullName ?? '')}.</p><p><small>The service's own page, played by the sandbox.</small></p>
      <button ${answering('allow')}>Allow</button><button class="second" ${answering('deny')}>Deny</button>`,
      )
    }
    const isGoogle = service.ID === serviceIDs['Google Fit']
    if (isGoogle) member.GoogleID = String(member.EmployeeID)
    connect(member, service.ID, {
      channel: logInOf(service) === 'aggregator' ? 'validic' : undefined,
      GoogleEmail: isGoogle ? member.Email : undefined,
    })
    return { redirect: back ?? ends.success }
  }

function unsync({ url }: PageCall): PageAnswer {
  const { member, service, back } = read(url)
  if (!member || !service) return undefined
  disconnect(member, service.ID)
  if (service.ID === serviceIDs['Apple Health']) member.IsAppleHealthConnected = false
  if (service.ID === serviceIDs['Samsung Health']) member.IsSamsungHealthConnected = false
  if (service.ID === serviceIDs['Google Fit']) member.GoogleID = ''
  return back ? { redirect: back } : lastPage()
}

export const servicePages = {
  '/sandbox/services/log-in': logIn({ success: '/sandbox/services/syncdone', failure: '/sandbox/services/sync_failure' }),
  '/sandbox/services/syncdone': lastPage,
  '/sandbox/services/sync_failure': lastPage,
  '/sandbox/services/unsync': unsync,
  // The aggregator's host.
  '/organizations/auth': logIn({ success: '/connection-made', failure: '/organizations/denied?error=access_denied' }),
  '/organizations/denied': lastPage,
  '/organizations/unsync': unsync,
  '/connection-made': lastPage,
  '/sandbox/store': ({ url }: PageCall) =>
    page(
      url.searchParams.get('app') ?? 'Store',
      '<p>The store, played by the sandbox. Install the app under "Apps" in the simulated phone.</p>',
    ),
}
