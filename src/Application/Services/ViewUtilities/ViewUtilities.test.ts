import { expect, test, vi } from 'vitest'
import { inContext } from '#app/Services/MobileUnifyAPI/context'
import { unanswered } from '#app/Services/UIKit/maskedCall'
import { provideService } from '#framework/modules'
import { viewUtilities } from './ViewUtilities'

test('tags are suggested by any part of their text', () => {
  const tags = ['Walking', 'Running', 'Team Walk']
  expect(viewUtilities.filterArrayForTagsAutoComplete(tags, 'walk')).toEqual(['Walking', 'Team Walk'])
})

test('a log-out keeps the mask until the log-in screen opens; one that failed says why and goes on', async () => {
  vi.useFakeTimers()
  // Chooses the way out through `LogOutComplete`; elsewhere cookies are removed and a page is
  // opened.
  Environment.purpose = 'mobile'
  const steps: string[] = []
  const Request = vi.fn()
  const step = (name: string) => () => void steps.push(name)
  const masked = async <Result>(work: () => Promise<Result>) => {
    steps.push('mask')
    return work().finally(step('unmask'))
  }
  // Closes the alert at once, so that what follows a failure runs without anybody's tap.
  const ShowAlert = (message: string, _?: string, closed?: () => void) => void (steps.push(message), closed?.())
  provideService('UI', { masked, ShowAlert } as never)
  provideService('UnifyAPI', { Request, ClearCachedData() {} } as never)
  provideService('MobileTransitions', { LogOutComplete: step('log-in screen') })

  // It never completes by itself. Only the new context that a successful log-out begins can settle
  // it, with undefined.
  const asked = inContext(() => new Promise(() => {}))
  Request.mockResolvedValueOnce({ success: true })
  viewUtilities.LogOut()
  await vi.advanceTimersByTimeAsync(0)
  await expect(asked).resolves.toBeUndefined()
  await vi.advanceTimersByTimeAsync(499)
  expect(steps).toEqual(['mask'])
  await vi.advanceTimersByTimeAsync(1)
  expect(steps).toEqual(['mask', 'log-in screen', 'unmask'])

  steps.length = 0
  // The first reply is a refusal with its own words; the second is none at all, for which
  // `unanswered()` speaks.
  Request.mockResolvedValueOnce({ success: false, message: 'Not now.' }).mockResolvedValueOnce(null)
  viewUtilities.LogOut(step('dashboard'))
  await vi.advanceTimersByTimeAsync(0)
  viewUtilities.LogOut(step('dashboard'))
  await vi.advanceTimersByTimeAsync(0)
  expect(steps).toEqual(['mask', 'unmask', 'Not now.', 'dashboard', 'mask', 'unmask', unanswered(), 'dashboard'])
})
