/*
 * Checks which alerts the portal shows for a given state of the organisation and the member. Each
 * case puts its data into the shared `root`, mounts the component afresh and compares the texts of
 * its notices, in order, with those expected. An empty list means that no notice may appear.
 */
import { Quasar } from 'quasar'
import { createApp, nextTick } from 'vue'
import { expect, test } from 'vitest'
import type { RootData } from '#contract/Menu'
import { root } from '#framework/root'
import PortalAlerts from '#partials/shell/portal-alerts'

/**
 * The default start is the date that the expected texts show as 3/1/2026.
 */
const status = (Status: string, StatusStart = '2026-03-01') => ({ Status, StatusStart })
const confirm =
  'You have not yet confirmed your registration. To access administrative functions, you must verify your identity by clicking the link in your registration email. To send this email again, click here.'

/**
 * Replaces `RootData` as a whole, so nothing of the case before remains; undefined stands for a
 * context that has not been loaded. `data` is spread last and may therefore override the constants
 * and the branding.
 */
async function alerts(data: object | undefined) {
  root.RootData =
    data &&
    ({
      Constants: { OrganizationStatus: { Active: 'on', Inactive: 'off' } },
      Branding: { SupportEmail: 'help@brand.test' },
      ...data,
    } as Partial<RootData>)
  const page = document.createElement('div')
  const app = createApp(PortalAlerts).use(Quasar, {})
  // Must be set before mounting, since the first render may already read it.
  app.config.globalProperties.root = root
  app.mount(page)
  await nextTick()
  // Line breaks and indentation of the template are folded into single spaces, so that the
  // expected texts can be plain sentences. The texts are taken before unmounting empties the page.
  const texts = [...page.querySelectorAll('.portal-alert')].map((notice) => notice.textContent!.replace(/\s+/g, ' ').trim())
  app.unmount()
  return texts
}

// A case names only the parts it is about: without `Organization` or `Individual`, the component
// has to cope with their absence.
test.each<[string, object | undefined, string[]]>([
  ['before the context is loaded', undefined, []],
  [
    'while all is well',
    { Organization: { CurrentStatus: status('on'), PendingStatus: null }, Individual: { EligibleAndActive: true } },
    [],
  ],
  ['an unconfirmed administrator', { Individual: { EmployeePermissionList: ['org-admin'], IsRegistrationConfirmed: false } }, [confirm]],
  ['an unconfirmed member', { Individual: { EmployeePermissionList: [], IsRegistrationConfirmed: false } }, []],
  [
    'an organisation that will end',
    { Organization: { CurrentStatus: status('on'), PendingStatus: status('off') } },
    ['Your organization is scheduled to deactivate on 3/1/2026.'],
  ],
  [
    'one that has ended',
    { Organization: { CurrentStatus: status('off') } },
    ['This organization is disabled. To resume services, please contact help@brand.test.'],
  ],
  [
    'one that comes back',
    { Organization: { CurrentStatus: status('off'), PendingStatus: status('on') } },
    ["This organization is disabled. We're scheduled to restart services on 3/1/2026."],
  ],
  [
    'a closed account',
    { Individual: { EligibleAndActive: false } },
    [
      'Your account is not currently active. Please contact your benefits administrator for more information. If you have difficulties please contact help@brand.test for assistance.',
    ],
  ],
])('the alerts for %s', async (_, data, expected) => {
  expect(await alerts(data)).toEqual(expected)
})
