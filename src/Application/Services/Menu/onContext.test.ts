/*
 * Mounts small screens that use `onContext` and counts how often their start runs as contexts load
 * and as the screen is hidden and shown. The services are mocks, while `useLoad`, `enterContext`
 * and the events are real, so the tests cover how these work together. Both tests set
 * `root.RootData` before mounting, because `onContext` starts at once only with an `Individual`.
 */
import { expect, test, vi } from 'vitest'
import { createApp, defineComponent, h, KeepAlive, nextTick, ref } from 'vue'
import { broadcast, on } from '#framework/events'
import { provideService } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { enterContext } from '../Portal/context'
import { useLoad, type Load } from '../UIKit/useLoad'
import { onContext } from './onContext'

test('a kept screen loads once at each return, and leaves what shows alone', async () => {
  root.RootData = { Individual: { EmployeeID: 1 } as never }
  // Taken in order, one for each visit: success, refusal, no reply, success.
  const replies = [{ success: true, payload: {} }, { success: false, message: 'Not now.' }, undefined, { success: true, payload: {} }]
  const [Request, masked, ShowAlert, start] = [vi.fn(async () => replies.shift()), vi.fn((work: () => unknown) => work()), vi.fn(), vi.fn()]
  provideService('UnifyAPI', { Request, ClearCachedData() {} } as never)
  provideService('UI', { ShowAlert, masked } as never)

  let list!: Load
  const screen = defineComponent(() => {
    list = useLoad('MenuBadges', { show() {} })
    on('activitiesChanged', list.load)
    onContext(start.mockImplementation(() => void list.load()))
    return () => null
  })
  const isShown = ref(true)
  createApp(() => h(KeepAlive, () => (isShown.value ? h(screen) : null))).mount(document.createElement('div'))
  const counts = () => [start, Request, masked].map((each) => each.mock.calls.length)
  await vi.waitFor(() => expect(list.loading).toBe(false))
  expect(counts()).toEqual([1, 1, 1])

  // Both events reach a hidden screen, yet the counts stay at `visit - 1` until it returns. The
  // return then adds one start and one request, not one for each missed event.
  for (const visit of [2, 3, 4]) {
    isShown.value = false
    await nextTick()
    broadcast('rootDataReady')
    broadcast('activitiesChanged')
    expect(counts()).toEqual([visit - 1, visit - 1, 1])
    isShown.value = true
    await vi.waitFor(() => expect(counts()).toEqual([visit, visit, 1]))
    // Lets pending work finish, so that a second load or a late alert would show in the checks.
    await new Promise((resolve) => setTimeout(resolve))
    expect([list.failed, list.loading, ShowAlert.mock.calls]).toEqual([false, false, []])
  }
  expect(counts()).toEqual([4, 4, 1])

  // What somebody asks for there shows that it is under way.
  window.dispatchEvent(new Event('click'))
  // The replies are used up, so this request gets undefined; `masked` is counted all the same.
  await list.load()
  expect(masked).toHaveBeenCalledTimes(2)
})

test('a screen that gives way to one for somebody else asks for nothing more', async () => {
  root.RootData = { Individual: { EmployeeID: 1 } as never }
  const [start, reload] = [vi.fn(), vi.spyOn(navigation, 'reload').mockResolvedValue()]
  const get = async () => {
    await Promise.resolve()
    root.RootData = { Individual: { EmployeeID: 2 } as never }
    broadcast('rootDataReady')
  }
  provideService('Menu', { get } as never)
  provideService('MiniCache', { Flush() {} } as never)
  createApp(defineComponent(() => (onContext(start), () => null))).mount(document.createElement('div'))

  await enterContext()
  // The one start is from mounting: the broadcast within `enterContext` adds none, as the screen
  // gives way to the reload.
  expect([start.mock.calls.length, reload.mock.calls.length]).toEqual([1, 1])
  // Outside `enterContext` the same broadcast starts the screen again.
  await get()
  expect(start).toHaveBeenCalledTimes(2)
})
