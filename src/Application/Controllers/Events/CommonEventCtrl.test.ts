/*
 * Checks when `CommonEventCtrl` calls the server as the app resumes, once without a series in the
 * address and once while the first load is still under way. `open` mounts a bare component, since
 * the controller needs a component's setup for its watcher and listeners.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { broadcast } from '#framework/events'
import { provideService } from '#framework/modules'
import { root } from '#framework/root'
import CommonEventCtrl from './CommonEventCtrl'

/**
 * `vi.mock` is hoisted above the imports, so the mocks its factories use must be hoisted too.
 */
const maskedCall = vi.hoisted(() => vi.fn())
const stateParams = vi.hoisted(() => vi.fn())
vi.mock('#app/Services/UIKit/maskedCall', () => ({ maskedCall }))
vi.mock('#framework/screens', async (original) => ({ ...(await original<object>()), stateParams }))

test('an app that comes back leaves the first load alone, and asks for no event where a new one is made', async () => {
  provideService('UnifyAPI', { ClearCachedData() {} } as never)
  root.RootData = { Individual: { EmployeeID: 1 } } as never
  const open = (eventSeriesIDLong?: string) => {
    stateParams.mockReturnValue({ eventSeriesIDLong })
    let screen!: ReturnType<typeof CommonEventCtrl>
    createApp({ setup: () => ((screen = CommonEventCtrl()), () => null) }).mount(document.createElement('div'))
    return screen
  }
  open()
  broadcast('appResumed')
  expect(maskedCall).not.toHaveBeenCalled()

  // The first call stays open until `answer` is called, and a later one never settles, so a load
  // that waited for a second reply would never finish.
  let answer!: (reply: object) => void
  maskedCall.mockReturnValueOnce(new Promise((resolve) => (answer = resolve))).mockReturnValue(new Promise(() => {}))
  const screen = open('a')
  broadcast('appResumed')
  answer({ success: true, payload: { EventOccurrences: [] } })
  await vi.waitFor(() => expect([screen.loading, !!screen.eventSeries]).toEqual([false, true]))
})
