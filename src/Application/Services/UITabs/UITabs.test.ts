/*
 * Checks which tab opens, when that is decided and how long an answer is kept. Each test gets its
 * own service under fake timers, since waiting for data means polling. `decided` listens once for
 * the whole run and counts the announcements, so it is cleared each time.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { broadcast, on } from '#framework/events'
import { createUITabs, type Tab, type TabScreen, type UITabs } from './UITabs'

let tabs: UITabs
const decided = vi.fn()
on('activeTabSet', decided)

beforeEach(() => {
  vi.useFakeTimers()
  decided.mockClear()
  tabs = createUITabs()
  return () => vi.useRealTimers()
})

const always = { dynamic: false }
const screenWith = (tablist: Record<string, Tab>, more = {}) => reactive<TabScreen>({ tablist, active: 0, ...more })

// `active` takes the tab's `index`, not its position: the last default is second in its list but
// gives 3. In the last case `a` is dynamic without a `show`, so it stays hidden although it is the
// default, and `b` is left alone.
test.each<[string, Record<string, Tab>, string | undefined, number, boolean]>([
  ['the requested tab', { a: { ...always, index: 0, defaultWeb: true }, b: { ...always, index: 1 } }, 'b', 1, false],
  [
    'the default where the requested one is hidden',
    { a: { ...always, index: 0 }, b: { ...always, index: 1, defaultWeb: true }, c: { index: 2, dynamic: true, show: () => false } },
    'c',
    1,
    false,
  ],
  ['the last default', { a: { ...always, index: 0, defaultWeb: true }, b: { ...always, index: 3, defaultWeb: true } }, 'none', 3, false],
  ['the first that shows', { a: { index: 0, dynamic: true, defaultWeb: true }, b: { ...always, index: 1 } }, undefined, 1, true],
])('%s opens', (_, tablist, requested, active, singleTab) => {
  const screen = screenWith(tablist)
  tabs.setTabs(screen, requested)
  expect(screen).toMatchObject({ active, singleTab })
  expect(decided).toHaveBeenCalledOnce()
})

test('the decision waits for the data, and is taken once', () => {
  const screen = screenWith({ merchandise: { index: 1, dynamic: true, waitForVarOnScope: 'orders', show: () => true } })
  tabs.setTabs(screen, 'merchandise')
  vi.advanceTimersByTime(5000)
  expect(decided).not.toHaveBeenCalled()
  // An empty list counts as there; only null and undefined are waited for.
  Object.assign(screen, { orders: [] })
  // The first look, after 200 ms, decides and stops the polling; otherwise the rest of the second
  // would announce it again.
  vi.advanceTimersByTime(1000)
  expect(screen.active).toBe(1)
  expect(decided).toHaveBeenCalledOnce()
})

test('an answer holds until the staff tools change, a decision or a navigation', () => {
  let staff = false
  const screen = screenWith({ devicedata: { index: 0, dynamic: true, show: () => staff } })
  expect(tabs.show(screen, 'devicedata')).toBe(false)
  staff = true
  expect(tabs.show(screen, 'devicedata')).toBe(false)
  broadcast('showAdminToolsUpdated')
  expect(tabs.show(screen, 'devicedata')).toBe(true)
})
