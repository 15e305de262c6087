/*
 * Checks which entries the add button offers, where they lead, and that overlapping set-ups leave
 * one button at most. The first tests call buttonsFor directly with made-up types. The last one
 * runs SetupFAB against a stubbed request and walks through a sequence in which each step starts
 * from the button that the step before left, so the order of its steps matters.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { IPAT } from '#contract/AddActivity'
import { provideService } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { beginContext } from '#app/Services/MobileUnifyAPI/context'
import { floatingButtons } from '#app/Services/UIKit/floating-buttons'
import type { UI } from '#app/Services/UIKit/UI'
import type { UnifyAPI } from '#app/Services/MobileUnifyAPI/UnifyAPI'
import { buttonsFor, SetupFAB } from './SetupFAB'

const ipat = (ActivityTypeID: number, more: Partial<IPAT> = {}) =>
  ({ ActivityTypeID, Type: `type ${ActivityTypeID}`, ImageUrl: '', AllowSelfReportedActivity: true, ...more }) as IPAT
/**
 * Types numbered from 1, because 0 is the id of the "More" entry.
 */
const several = (count: number) => Array.from({ length: count }, (_, index) => ipat(index + 1))

// Six types fill the button; a seventh makes room for "More" (id 0) and leaves the first five. In
// the last row the first entry of type 1 is hidden, and the second one does not stand in for it.
test.each<[string, IPAT[], number[]]>([
  ['all of six', several(6), [1, 2, 3, 4, 5, 6]],
  ['"More" and five of seven', several(7), [0, 1, 2, 3, 4, 5]],
  ['a type once', [ipat(1), ipat(2), ipat(1)], [1, 2]],
  ['no type that only others report', [ipat(1, { AllowSelfReportedActivity: false, AllowAdminReportedActivity: true }), ipat(2)], [2]],
  ['no type whose first entry is hidden', [ipat(1, { HideFromEmployee: true }), ipat(1), ipat(2, { HideFromAddActivity: true })], []],
])('the add button offers %s', (_, ipats, ids) => {
  expect(buttonsFor(ipats).map((button) => button.activitytypeid)).toEqual(ids)
})

test('each entry opens its own type', () => {
  const go = vi.spyOn(navigation, 'go').mockResolvedValue()
  // Index 2 is type 2, since "More" takes index 0 and pushes the types along by one.
  buttonsFor(several(7))[2]!.onClick()
  buttonsFor(several(7))[0]!.onClick()
  expect(go.mock.calls).toEqual([
    ['app.addactivitymethod', { activitytypeid: 2 }, { reload: true }],
    ['app.addactivity', undefined, { reload: true }],
  ])
})

/**
 * What the stubbed request answers; the tests change it between set-ups. It may also be a promise,
 * which delays the answer.
 */
let reply: object | undefined
const HideMask = vi.fn()

beforeEach(() => {
  HideMask.mockClear()
  provideService('UI', { HideMask } as unknown as UI)
  provideService('UnifyAPI', { Request: () => Promise.resolve(reply) } as unknown as UnifyAPI)
})

test('one button is left when page set-ups overlap, and none on other pages', async () => {
  reply = { success: true, payload: { ipats: several(2) } }
  navigation.current.path = '/rewards-mall'
  await SetupFAB()
  // Of two set-ups started together only the later one places a button, yet both take down a mask,
  // which makes three with the first.
  await Promise.all([SetupFAB(), SetupFAB()])
  expect(floatingButtons).toHaveLength(1)
  expect(root.FAB?.visible).toBe(true)
  expect(HideMask).toHaveBeenCalledTimes(3)

  // A request without a reply leaves the present button where it is, as the page still has one.
  const shown = root.FAB
  reply = undefined
  await SetupFAB()
  expect(root.FAB).toBe(shown)

  // The earlier set-up gets its answer 50 ms late, after the newer one has placed its button, and
  // must not disturb it.
  reply = new Promise((resolve) => setTimeout(resolve, 50, { success: true, payload: { ipats: several(2) } }))
  const late = SetupFAB()
  reply = { success: true, payload: { ipats: several(2) } }
  await Promise.all([late, SetupFAB()])
  expect(root.FAB?.visible).toBe(true)

  // The log-out comes while the button before is on its way out.
  const setUp = SetupFAB()
  // The old button hides first. Changing the context at that moment has to stop the set-up before
  // it creates the next one.
  await vi.waitFor(() => expect(root.FAB?.visible).toBe(false))
  beginContext()
  await setUp
  expect(floatingButtons.filter(({ visible }) => visible)).toEqual([])

  // A successful reply without types removes the button even on a page that may have one.
  reply = { success: true, payload: {} }
  await SetupFAB()
  expect(root.FAB).toBeNull()
  expect(floatingButtons).toHaveLength(0)
  reply = { success: true, payload: { ipats: several(2) } }
  navigation.current.path = '/my-account'
  await SetupFAB()
  expect(root.FAB).toBeNull()
})
