/*
 * Drives the scroll service with fake timers over small pieces of markup, counting how often the
 * screen scrolls and the panel's button is clicked.
 */
import { expect, test, vi } from 'vitest'
import { navigation } from '#framework/navigation'
import { createScrollHash } from './ScrollHash'

const group =
  '<section id="swim" class="accordion-group"><h3 class="accordion-header"><button aria-expanded="false"></button></h3></section>'

// Each row gives a name, the markup, the tab in the address, and the expected scrolls and clicks.
test.each([
  ['a panel is scrolled to and opened', group, 'rewards', 1, 1],
  [
    'what stands in the addressed tab is scrolled to',
    '<div class="tab-pane" data-tab="rewards" data-open><p id="swim"></p></div>',
    'rewards',
    1,
    0,
  ],
  ['what stands in another tab is left alone', `<div class="tab-pane" data-tab="rewards" data-open>${group}</div>`, 'earnings', 0, 0],
  ['an address without a target does nothing', '', 'rewards', 0, 0],
])('%s', (_, html, tab, scrolls, opens) => {
  vi.useFakeTimers()
  document.body.innerHTML = `<div class="screen">${html}</div>`
  navigation.current.params = { tab }
  const scrollTo = vi.fn()
  const open = vi.fn()
  // Set on the element itself, so that the service, which scrolls the closest '.screen', calls the
  // mock.
  Object.assign(document.querySelector('.screen')!, { scrollTo })
  document.querySelector('button')?.addEventListener('click', open)

  createScrollHash().scroll('swim', -100)
  vi.advanceTimersByTime(999)
  expect(scrollTo).not.toHaveBeenCalled()
  // This reaches 2999 ms, past the scroll at 1000 and the click that follows 1300 later, at 2300.
  vi.advanceTimersByTime(2000)
  expect([scrollTo.mock.calls.length, open.mock.calls.length]).toEqual([scrolls, opens])
  vi.useRealTimers()
})
