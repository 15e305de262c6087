/*
 * Runs the menu against stubbed services and checks what a reply leaves on `root`, where it leads
 * the member, and which entries the lookups find. `load` queues replies and waits for `menu.get`,
 * and the stub of `UnifyAPI` hands out one for each `Menu` request. The menu, `root` and the queue
 * are shared, so a test has to use up the replies it queues. Each test starts as the phone and
 * switches to `web` where the console matters.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { MenuGroup, MenuItem, RootData } from '#contract/Menu'
import { on } from '#framework/events'
import { provideService } from '#framework/modules'
import type { StateName } from '#contract/states'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { storeBrand, storedBrand } from '#app/Services/Branding/storedBrand'
import type { KvCookies } from '#app/Services/KvCookies/KvCookies'
import type { MiniCache } from '#app/Services/MiniCache/MiniCache'
import type { UnifyAPI } from '#app/Services/MobileUnifyAPI/UnifyAPI'
import type { UI } from '#app/Services/UIKit/UI'
import { createMenu } from './Menu'

const menu = createMenu()
/**
 * The name serves as the state too, unless `more` says otherwise.
 */
const item = (name: string, more: Partial<MenuItem> = {}): MenuItem => ({
  Name: name,
  StateName: name as StateName,
  IconUrl: `/${name}.svg`,
  ShowOnWeb: true,
  ...more,
})
const group = (MenuType: MenuGroup['MenuType'], ...items: MenuItem[]): MenuGroup => ({ MenuType, items })

const replies: unknown[] = []
const payload = (more: object) => ({ success: true, payload: { menu: [], ...more } })
/**
 * Several replies in one call are for a menu that asks more than once; `undefined` stands for a
 * call that brought no reply.
 */
const load = async (...next: unknown[]) => {
  replies.push(...next)
  await menu.get('kestrova')
}
/**
 * Takes the place of `navigation.go`, so that a test sees the state asked for without going there.
 */
const opened = vi.fn<(name: string) => Promise<void>>(() => Promise.resolve())
const ready = vi.fn()
// Registered once for the whole run; the count starts at 0 in each test because the mocks are
// cleared.
on('rootDataReady', ready)

beforeEach(() => {
  Environment.purpose = 'mobile'
  root.APIServerDomain = 'https://api.test'
  provideService('UnifyAPI', {
    // Any request but `Menu` gets the badge counts, with a 0 for `app.events`.
    Request: (name: string) => Promise.resolve(name === 'Menu' ? replies.shift() : { success: true, payload: { 'app.events': 0 } }),
  } as unknown as UnifyAPI)
  provideService('MiniCache', { Flush: vi.fn() } as unknown as MiniCache)
  // The cookie is there in every test, and any other key gives false.
  provideService('KvCookies', { get: (key: string) => key === 'kvsuperadmin' && '1' } as unknown as KvCookies)
  vi.spyOn(navigation, 'go').mockImplementation(opened)
})

afterEach(() => {
  // The instance outlives the test, so what it remembers has to go before the next one.
  menu.forget()
  root.RootData = undefined
  Environment.purpose = 'test'
  // Clears the recorded calls and keeps the implementations.
  vi.clearAllMocks()
})

test('on the phone a second reply replaces what it brings and keeps the rest; in the console nothing stays', async () => {
  const first = payload({ Individual: { EmployeeID: 1, Email: 'a' }, Organization: { Organization: 'First' }, Unknown: 1 })
  const second = payload({ Individual: { EmployeeID: 2 } })
  await load(first)
  await load(second)
  // `Individual` is replaced as a whole, so the `Email` of the first reply is gone, while
  // `Organization` and the unknown key stay.
  expect(root.RootData).toEqual({ menu: [], Individual: { EmployeeID: 2 }, Organization: { Organization: 'First' }, Unknown: 1 })

  Environment.purpose = 'web'
  await load(second)
  // The same second reply now stands alone: `Organization` and `Unknown` have not outlived it.
  expect(root.RootData).toEqual({ menu: [], Individual: { EmployeeID: 2 } })
  expect(ready).toHaveBeenCalledTimes(3)
})

test('the member menu gets whole icon addresses; badges know a count of 0', async () => {
  await load(
    payload({
      menu: [group('activepartner', item('app.billing')), group('activeindividual', item('app.addactivity'), item('app.events'))],
    }),
  )
  // The partner's group keeps the address as it came; only the member's own group below gets the
  // server's domain in front.
  expect(root.menu?.[0]?.items[0]?.IconUrl).toBe('/app.billing.svg')
  expect(root.menuIndividual?.items.map((each) => each.IconUrl)).toEqual([
    'https://api.test/app.addactivity.svg',
    'https://api.test/app.events.svg',
  ])
  expect(root.menuActivityIcon).toBe('https://api.test/app.addactivity.svg')
  // The counts come by a request of their own, hence the wait. A 0 still makes a badge;
  // `app.goals`, which the counts don't name, has none.
  await vi.waitFor(() => expect(root.hasBadge?.(item('app.events'))).toBe(true))
  expect(root.hasBadge?.(item('app.goals'))).toBe(false)
})

test("the member's own brand replaces the one of the sign-in screen", async () => {
  await storeBrand({ Name: 'Kestrova' })
  await load(payload({ Branding: { Name: 'Larkspur' } }))
  expect(await storedBrand()).toEqual({ Name: 'Larkspur' })
})

test('a member with open questions is led to them, the terms first; without a menu of their own nobody is', async () => {
  const asked = { Individual: { NeedsConfirmation: true, PromptForTOSAgreement: true } }
  await load(payload(asked))
  // The questions are open, but the reply has no `activeindividual` group.
  expect(opened).not.toHaveBeenCalled()
  await load(payload({ ...asked, menu: [group('activeindividual')] }))
  await load(payload({ Individual: { NeedsConfirmation: true }, menu: [group('activeindividual')] }))
  // The second reply asks for both and leads to the terms; the third asks only for the
  // confirmation.
  expect(opened.mock.calls.map(([name]) => name)).toEqual(['app.tosprivacy', 'app.needsconfirmation'])
  // The event fires for each reply, also when the member is led elsewhere.
  expect(ready).toHaveBeenCalledTimes(3)
})

test('a closed account says when it was closed and whom to ask', async () => {
  await load(
    payload({
      RealIndividual: { EligibleAndActive: false, EligibilityEnd: '2024-03-03' },
      Organization: { Organization: 'Brightwater Foods' },
    }),
  )
  // The date is written out from `EligibilityEnd`, and the name comes from the `Organization` of
  // the same reply.
  expect(root.loginErrorMsg).toBe(
    'Your account is no longer active. It was closed on March 3rd 2024. Please contact your benefits administrator at Brightwater Foods regarding eligibility.',
  )
  // A closed account doesn't hold the event back.
  expect(ready).toHaveBeenCalled()
})

test('a refusal is shown and can be tried again; a call without a reply changes nothing', async () => {
  const Confirm = vi.fn(() => Promise.resolve(true))
  provideService('UI', { Confirm } as unknown as UI)
  // One call uses up both replies: the refusal opens the dialog, its `true` asks again, and the
  // second reply is taken.
  await load({ success: false, message: 'We are closed.' }, payload({ Individual: { EmployeeID: 1 } }))
  expect(Confirm).toHaveBeenCalledWith(expect.stringContaining('We are closed.'), expect.any(String))
  expect(root.RootData?.Individual?.EmployeeID).toBe(1)
  await load(undefined)
  expect(root.RootData?.Individual?.EmployeeID).toBe(1)
  // Only the accepted reply has fired the event; neither the refusal nor the missing reply did.
  expect(ready).toHaveBeenCalledTimes(1)
})

test('staff tools need the permission and the cookie', async () => {
  Environment.purpose = 'web'
  const person = (...EmployeePermissionList: string[]) =>
    payload({ RealIndividual: { EmployeePermissionList } as Partial<RootData['RealIndividual']> })
  // With the cookie given, the list of permissions alone decides: another permission isn't enough.
  await load(person('org-admin'))
  expect(root.ShowKestrovaAdminTools).toBe(false)
  await load(person('org-admin', 'kestrova-admin-tools'))
  expect(root.ShowKestrovaAdminTools).toBe(true)
})

// Each row holds the title, the expected state and the entries. The lowest number wins, and 0
// counts as a number: of 5, 0 and 0 the second entry is taken. A hidden parent takes its
// sub-entry's 0 out of the running, so the 9 wins. Under a visible parent with 2, a sub-entry with
// 1 wins although its own flag is off.
test.each<[string, string | null, MenuItem[]]>([
  ['nothing', null, []],
  [
    'the first of two equals',
    'b',
    [item('a', { DefaultStatePriority: 5 }), item('b', { DefaultStatePriority: 0 }), item('c', { DefaultStatePriority: 0 })],
  ],
  [
    'none that the web hides, nor its sub-entries',
    'b',
    [
      item('a', { ShowOnWeb: false, DefaultStatePriority: 1, items: [item('sub', { DefaultStatePriority: 0 })] }),
      item('b', { DefaultStatePriority: 9 }),
    ],
  ],
  [
    'a sub-entry, whatever its own flag',
    'sub',
    [item('a', { DefaultStatePriority: 2, items: [item('sub', { ShowOnWeb: false, DefaultStatePriority: 1 })] })],
  ],
])('the console starts at %s', (_, state, items) => {
  // Set by hand: the lookups read `root.menu` and need no reply.
  root.menu = [group('activeindividual', ...items)]
  expect(menu.getHighestPriorityStateName()).toBe(state)
})

test('an entry is found before the sub-entries of later ones', () => {
  const wanted = item('x', { Name: 'wanted' })
  // The state `x` stands here twice, as the entry `wanted` and beneath the later `b`; the
  // different name shows which one was found.
  root.menu = [group('activeorganization', item('a', { items: [item('y')] }), wanted, item('b', { items: [item('x')] }))]
  expect(menu.getMenuItemByStateName('x')).toEqual(wanted)
  expect(menu.getMenuItemByStateName('y')?.Name).toBe('y')
  // An unknown state gives null and doesn't throw.
  expect(menu.getMenuItemByStateName('z')).toBeNull()
})
