/*
 * Drives the API service against a stubbed fetch while the note shared between tabs changes, and
 * compares the result, the requests sent and the alerts shown. The four steps build on each other,
 * since what person.ts remembers lasts from one to the next.
 */
import { expect, test, vi } from 'vitest'
import { browserCookies } from '#app/Services/KvCookies/KvCookies'
import { createMiniCache } from '#app/Services/MiniCache/MiniCache'
import { provideService } from '#framework/modules'
import { root } from '#framework/root'
import { personNote } from '#platform/person-note'
import { noteContext } from './context'
import { consequences } from './failures'
import { createUnifyAPI } from './UnifyAPI'

test('after a sign-in elsewhere nothing is sent until it is known who it was, and nothing ever for somebody else', async () => {
  const reply = { success: true, IsAuthenticated: true }
  const refusal = { success: false, IsAuthenticated: false, message: 'Who is it?' }
  const send = vi.fn(async () => Response.json(reply))
  const ShowAlert = vi.fn()
  vi.stubGlobal('fetch', send)
  Kestrova.KeyManager = { sign: async () => 'device signature' } as unknown as typeof Kestrova.KeyManager
  provideService('MiniCache', createMiniCache())
  provideService('KvCookies', browserCookies())
  provideService('PageServ', { getDeviceIsInBackground: () => false } as never)
  provideService('UI', { ShowAlert } as never)
  document.cookie = 's=handle'
  // The note is compared with this id as text, so "7" means the person shown.
  root.RootData = { RealIndividual: { EmployeeID: 7 } } as never
  consequences.unknownPerson = () => refusal

  const api = createUnifyAPI()
  const sendOnce = async (noted: string) => {
    // Alerts aren't cleared, so their number runs on from step to step.
    send.mockClear()
    personNote.write(noted)
    return [await api.Request('MenuBadges'), send.mock.calls.length, ShowAlert.mock.calls.length]
  }
  expect(await sendOnce('?mark')).toEqual([refusal, 0, 0])
  expect(await sendOnce('7')).toEqual([reply, 1, 0])
  // Somebody else's id makes the tab leave for good. The mark that gave a refusal at first
  // therefore gives undefined now, and no second alert comes.
  expect(await sendOnce('8')).toEqual([undefined, 0, 1])
  expect(await sendOnce('?mark')).toEqual([undefined, 0, 1])
  // A form that is sent now says nothing of its own.
  expect(noteContext()()).toBe(false)
})
