/*
 * Mounts small Vue apps to check how timers, listeners and the in-view answer follow a screen's
 * life. Toggling a kept screen drives its hooks, and a mock counts what still runs in each phase.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { createApp, defineComponent, h, KeepAlive, onActivated, ref } from 'vue'
import { broadcast, on } from './events'
import { useInView } from './lifetime'
import { after, every } from './timers'

afterEach(() => vi.useRealTimers())

test.each<[string, (action: () => void) => unknown]>([
  ['every', (action) => every(100, action)],
  ['after', (action) => after(100, action)],
  ['on', (action) => on('pathChange', action)],
])('`%s` started as a kept screen wakes is started once, rests while it is hidden and ends with it', async (_, start) => {
  vi.useFakeTimers()
  const action = vi.fn()
  const isShown = ref(true)
  let wakings = 0
  const part = defineComponent(() => {
    // The limit makes a failure of what would be a frozen run.
    onActivated(() => ++wakings > 1 && wakings < 50 && start(action))
    return () => null
  })
  const screen = defineComponent(() => () => h(part))
  const app = createApp(() => h(KeepAlive, () => (isShown.value ? h(screen) : null)))
  app.mount(document.createElement('div'))
  const show = async (...turns: boolean[]) => {
    for (const shown of turns) {
      isShown.value = shown
      // Advancing by zero lets pending promise callbacks run, so Vue has redrawn and the hooks
      // that `bindToScreen` queues are in place before the next turn.
      await vi.advanceTimersByTimeAsync(0)
    }
  }
  const actionsNow = () => {
    // For `on`, showing the screen delivers the event it missed while hidden; clearing here keeps
    // that call out of the count.
    action.mockClear()
    vi.advanceTimersByTime(100)
    broadcast('pathChange', '/')
    return action.mock.calls.length
  }

  await show(false, true, false)
  expect(wakings).toBe(2)
  expect(actionsNow()).toBe(0)
  await show(true)
  // Two calls: what the second waking started goes on, and the third waking has just started
  // another.
  expect(actionsNow()).toBe(2)
  app.unmount()
  expect(actionsNow()).toBe(0)
})

test('a screen that is gone is out of view', () => {
  let isInView = () => false
  const screen = defineComponent(() => {
    isInView = useInView()
    return () => null
  })
  const app = createApp(screen)
  app.mount(document.createElement('div'))
  expect(isInView()).toBe(true)
  app.unmount()
  // Without KeepAlive nothing is deactivated here, so the answer turns only through the disposal
  // of the component's scope.
  expect(isInView()).toBe(false)
})
