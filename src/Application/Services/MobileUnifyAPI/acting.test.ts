/*
 * Takes `endActing` through a refused save, reads with typed entries and a read without any. The
 * steps depend on their order, because the `asked` flag lives in the module and stays set until a
 * `viewEnter` event clears it.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { broadcast } from '#framework/events'
import { provideService } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { holdEntries } from '#framework/screens'
import { endActing } from './acting'

test('who may no longer act for a customer keeps what is typed until they let it go, and then starts again for themselves', async () => {
  let isTyped = true
  createApp({ setup: () => holdEntries(() => isTyped), render: () => null }).mount(document.createElement('div'))
  const openPage = vi.spyOn(navigation, 'openPage').mockImplementation(() => {})
  const [Confirm, ShowAlert, remove] = [vi.fn(() => Promise.resolve(false)), vi.fn(), vi.fn()]
  provideService('UI', { Confirm, ShowAlert } as never)
  provideService('KvCookies', { remove } as never)
  const read = () => endActing('Events\\EventList', {})

  await endActing('Events\\EventSeriesSave', {})
  expect(Confirm).not.toHaveBeenCalled()
  await read()
  await read()
  // The save returned before setting the flag, the first read asked and was declined, and the
  // second found the flag set.
  expect([Confirm, remove, openPage].map((each) => each.mock.calls.length)).toEqual([1, 0, 0])
  broadcast('viewEnter', 'app.dashboard')
  Confirm.mockResolvedValue(true)
  await read()
  expect([remove.mock.calls.flat(), openPage.mock.calls]).toEqual([['ai', 'ao', 'ap'], [['/']]])

  // With nothing typed there is nothing to confirm, so the person is only told.
  isTyped = false
  broadcast('viewEnter', 'app.dashboard')
  await read()
  expect(ShowAlert).toHaveBeenCalledOnce()
})
