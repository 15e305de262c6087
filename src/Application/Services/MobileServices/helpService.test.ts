/*
 * Lets the help request answer null and expects exactly one alert, with masked replaced by a stub
 * that just runs the work it is given.
 */
import { expect, test, vi } from 'vitest'
import { provideService } from '#framework/modules'
import { createHelpService } from './helpService'

test('whoever taps for help that does not come reads so', async () => {
  const ShowAlert = vi.fn()
  provideService('UI', { ShowAlert, masked: (work: () => unknown) => work() } as never)
  provideService('UnifyAPI', { Request: async () => null } as never)
  await createHelpService().LaunchHelp('rewards')
  expect(ShowAlert).toHaveBeenCalledExactlyOnceWith('There was a problem loading the help content please try again.')
})
