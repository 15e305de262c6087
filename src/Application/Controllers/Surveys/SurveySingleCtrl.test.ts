/*
 * Mounts the controller in a bare component and checks that root data triggers a load only until
 * the run starts.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { broadcast } from '#framework/events'
import SurveySingleCtrl from './SurveySingleCtrl'

/**
 * `vi.mock` is moved above the imports, so the mock that it hands out must be hoisted too.
 */
const maskedCall = vi.hoisted(() => vi.fn())
vi.mock('#app/Services/UIKit/maskedCall', () => ({ maskedCall }))

test('a refresh of the context loads the start page again, but leaves a run alone', () => {
  let screen!: ReturnType<typeof SurveySingleCtrl>
  createApp({ setup: () => ((screen = SurveySingleCtrl()), () => null) }).mount(document.createElement('div'))
  broadcast('rootDataReady')
  screen.surveyStart()
  broadcast('rootDataReady')
  expect(maskedCall).toHaveBeenCalledOnce()
  expect(screen.surveyStarted).toBe(true)
})
