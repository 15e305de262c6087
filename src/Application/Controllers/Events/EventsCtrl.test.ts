/*
 * Mounts the controller in a bare app with a mocked maskedCall and checks that reloads without a
 * reply leave the sorted lists and the loading flag as they were.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { broadcast } from '#framework/events'
import { provideService } from '#framework/modules'
import { root } from '#framework/root'
import EventsCtrl from './EventsCtrl'

const maskedCall = vi.hoisted(() => vi.fn())
vi.mock('#app/Services/UIKit/maskedCall', () => ({ maskedCall }))

test('the list stays while a newer one cannot be loaded', async () => {
  provideService('UnifyAPI', { ClearCachedData() {} } as never)
  root.RootData = { Individual: { EmployeeID: 1 } } as never
  // Two series, because a lone one can be opened in place instead of being listed.
  const payload = [{ Registered: true }, { Registered: false }]
  maskedCall.mockResolvedValueOnce({ success: true, payload }).mockResolvedValue(undefined)
  let screen!: ReturnType<typeof EventsCtrl>
  createApp({ setup: () => ((screen = EventsCtrl()), () => null) }).mount(document.createElement('div'))
  await vi.waitFor(() => expect(screen.eventSeries).toHaveLength(1))
  broadcast('eventsChanged')
  broadcast('appResumed')
  // The timer fires after the promise callbacks already pending, which lets the failed reloads run
  // through.
  await new Promise((resolve) => setTimeout(resolve))
  expect([screen.loading, screen.eventSeries.length, screen.eventSeriesAvailable.length]).toEqual([false, 1, 1])
})
