/*
 * Mounts the check-in controller with stubbed services and lets two loads overlap in one search
 * for the position. The stubbed `masked` lists the messages that are up and removes one entry
 * whenever its work ends. The position is a promise that the test resolves by hand, so both loads
 * are still waiting when the list is first compared.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { broadcast } from '#framework/events'
import { provideService } from '#framework/modules'
import AddActivityGeoCtrl from './AddActivityGeoCtrl'

/**
 * Vitest lifts the `vi.mock` calls above the imports, so the mock that a factory uses has to be
 * hoisted as well.
 */
const current = vi.hoisted(() => vi.fn())
vi.mock('#platform/position', () => ({ position: { current } }))
vi.mock('#framework/navigation', () => ({ navigation: { current: { name: 'app.addactivitygeo' } } }))
vi.mock('#app/Services/UIKit/maskedCall', () => ({ maskedCall: async () => ({ success: true, payload: [] }) }))
vi.mock('./availableActivities', () => ({
  minimumStay: () => 0,
  useAvailableActivities: (show: (types: object) => void) => ({ load: async () => show({}) }),
}))

test('a context that is loaded again during the search for the position leaves no mask behind', async () => {
  const masks: string[] = []
  async function masked(work: () => Promise<unknown>, message: string) {
    masks.push(message)
    return work().finally(() => masks.splice(masks.indexOf(message), 1))
  }
  provideService('UI', { masked } as never)
  provideService('AddActivityCommon', { FilterIPATsForState: () => [{ ActivityTypeID: 1 }] } as never)
  provideService('LocationSettings', { LocationAvailable: (answer) => answer(true, false) })
  let found!: (coords: object) => void
  current.mockReturnValue(new Promise((resolve) => (found = resolve)))

  createApp({ setup: () => (AddActivityGeoCtrl(), () => null) }).mount(document.createElement('div'))
  broadcast('rootDataReady')
  broadcast('rootDataReady')
  // Two entries here show that both loads wait, each under its own message.
  await vi.waitFor(() => expect(masks).toEqual(Array(2).fill('Finding your location...')))
  found({ latitude: 45, longitude: -122, accuracy: 10 })
  await vi.waitFor(() => expect(masks).toEqual([]))
})
