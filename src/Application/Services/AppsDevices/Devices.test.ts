/*
 * Checks which group a service falls into, and how the fetched catalogue is marked, held and
 * emptied. `Request` plays the server and a spy plays the phone's launcher, while `actFor` decides
 * whose list it is.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { TandrelService } from '#contract/Devices'
import { provideService } from '#framework/modules'
import { root } from '#framework/root'
import { appLauncher } from '#platform/app-launcher'
import { beginContext } from '../MobileUnifyAPI/context'
import { Devices } from './Devices'
import { groupOf } from './groups'

const Request = vi.fn()
const actFor = (EmployeeID: number) => (root.RootData = { Individual: { EmployeeID } as never })

beforeEach(() => {
  actFor(1)
  provideService('UnifyAPI', { Request } as never)
  // Builds new records for each call, so marks set on one reply can't show up in the next.
  Request.mockImplementation(async () => ({
    success: true,
    payload: [
      { name: 'first of two', apps: [{ iOSUrlScheme: 'here' }, { iOSUrlScheme: 'broken' }] },
      { name: 'by the server', installed: true },
      { name: 'no scheme', apps: [{ iOSUrlScheme: 'here://pay?to=me' }] },
    ],
  }))
})

// A `SortOrderGroup` of null becomes 0 and ranks first, while a missing one becomes NaN, which
// isn't below 50.
test.each<[Partial<TandrelService>, string | undefined]>([
  [{ CyberFilteredOut: true, installed: true }, undefined],
  [{ CyberFilteredOut: true, synced: true }, 'syncedservices'],
  [{ ActiveDataAggregator: true, ActiveDataChannel: 'validic', installed: true }, 'moreservicesfirst'],
  [{ ActiveDataAggregator: true, ActiveDataChannel: 'googlefit' }, 'syncedservices'],
  [{ installed: true, DefaultIntegrationiOS: 'none' }, 'installedservices'],
  [{ DefaultIntegrationiOS: 'none' }, undefined],
  [{ SortOrderGroup: null }, 'moreservicesfirst'],
  [{ SortOrderGroup: 50 }, 'moreservicesadditional'],
  [{}, 'moreservicesadditional'],
])('%j is among %s', (fields, group) => expect(groupOf({ name: '', ...fields }, 'iOS')).toBe(group))

test('the launcher says what is installed, and its word holds for a list that is fetched without asking it', async () => {
  const canOpen = vi
    .spyOn(appLauncher, 'canOpen')
    .mockImplementation(async (address) => address.startsWith('here') || Promise.reject(new Error()))
  // The second round doesn't ask the launcher, so its first `true` can only come from the answers
  // kept in the first.
  for (const check of [true, false])
    expect((await Devices.GetTandrelServices(check)).map(({ installed }) => !!installed)).toEqual([true, true, false])
  expect(canOpen.mock.calls).toEqual([['here://'], ['broken://']])
})

test.each([
  ['a log-out', beginContext],
  ['another member', () => actFor(2)],
])('%s empties the held list, also of a reply that is late', async (_, change) => {
  await Devices.GetTandrelServices()
  expect(Devices.GetTandrelServicesCached()).toHaveLength(3)
  change()
  expect(Devices.GetTandrelServicesCached()).toEqual([])

  // Back to member 1, or `actFor(2)` would change nothing the second time.
  actFor(1)
  // The change comes while the request is under way, so the reply must not fill the list.
  const late = Devices.GetTandrelServices()
  change()
  await expect(late).rejects.toBe('fail')
  expect(Devices.GetTandrelServicesCached()).toEqual([])
})
