/*
 * Covers where a tapped push leads, when a report form may send itself, and when the device is
 * registered with the server. Routing and registration run for real, while navigation, storage and
 * the server are replaced by recorders. Root is shared by the tests, so what registration reads
 * there is set again before each.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { local } from '#app/Apps/Local'
import { beginContext, noteContext } from '#app/Services/MobileUnifyAPI/context'
import { utility } from '#app/Utility'
import { broadcast } from '#framework/events'
import { provideService } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { defineState } from '#framework/states'
import * as device from '#platform/device'
import { takeToken, UpdateToken } from './deviceRegistration'
import { mayReportAtOnce } from './reportAtOnce'
import { routeTap } from './tapRouting'

const maya = { EmployeeID: 101 } as never
const phone = { platform: 'ios', model: 'iPhone', version: '18', manufacturer: 'Apple', uuid: 'abc' }

// UpdateToken goes on only when both persons have the same id. An id or token left by an earlier
// test would change what is sent.
beforeEach(() => {
  root.RootData = { Individual: maya, RealIndividual: maya }
  root.employeeMobileDeviceID = undefined
  root.notificationRegistrationData = undefined
  vi.spyOn(device, 'deviceInformation').mockReturnValue(phone)
})

test('a tapped push leads to what it is about', () => {
  // Only a defined state can be a target by its own name, which is why "app.nowhere" further down
  // leads nowhere.
  defineState('app.rewards', {})
  vi.spyOn(utility, 'Error').mockReturnValue()
  const ways: unknown[] = []
  const note =
    (way: string) =>
    (...details: unknown[]) =>
      void ways.push([way, ...details])
  // Absent params are left out of the record, so a plain state gives ['state', 'app.rewards'] with
  // no trailing undefined.
  vi.spyOn(navigation, 'go').mockImplementation(async (state, params) => note('state')(state, ...(params ? [params] : [])))
  vi.spyOn(navigation, 'goToPath').mockImplementation(async (path) => note('path')(path))
  provideService('PageServ', { GoTo: note('GoTo') } as never)
  provideService('Notifications', { TriggerFinish() {} } as never)
  provideService('HealthKit', { Pull: () => note('HealthKit')() } as never)
  provideService('SHealth', { Pull: () => note('SHealth')() } as never)
  const tapped = (data: Record<string, unknown>, actionId = 'tap') => {
    // The same array is emptied and returned each time, so a result must be compared before the
    // next tap.
    ways.length = 0
    routeTap({ actionId, notification: { data } })
    return ways
  }

  for (const [target, ...way] of [
    ['applehealth', 'HealthKit'],
    ['samsunghealth', 'SHealth'],
    ['app.rewards', 'state', 'app.rewards'],
    ['history', 'state', 'app.timeline'],
    ['challenge', 'state', 'app.challenges'],
    ['my-challenges', 'state', 'app.challenges'],
    ['my-challenges/12345', 'state', 'app.challenge', { challengeIDLong: '12345' }],
    ['add-activity/self-report/77/true', 'path', '/add-activity/self-report/77/true'],
    ['checkin', 'state', 'app.addactivitydone'],
    ['rewards', 'GoTo', 'rewards'],
  ]) {
    // One entry is expected in all: a target that led two ways would fail too.
    expect(tapped({ target }), String(target)).toEqual([way])
  }
  expect(tapped({})).toEqual([])
  expect(tapped({ target: 'app.nowhere' })).toEqual([])
  const trigger = { target: 'history', aps: { triggerActivityID: 7 } }
  // The button goes by triggerActivityID and not by the target: 7 opens its report form, and
  // "history" isn't visited.
  expect(tapped(trigger, 'addactivitytoday')).toEqual([['path', '/add-activity/self-report/7/true']])
  expect(tapped(trigger, 'dismiss')).toEqual([])
})

test('only a tapped notification lets a report form send itself, once and on its own address', () => {
  // The path is set before the broadcast, so that whoever listens for pathChange finds the new
  // address in place.
  vi.spyOn(navigation, 'goToPath').mockImplementation(async (path) => {
    navigation.current.path = path
    broadcast('pathChange', path)
  })
  const path = '/add-activity/self-report/7/true'
  void navigation.goToPath(path)
  // Reaching the form's address without a tap gives no leave to send.
  expect(mayReportAtOnce()).toBe(false)

  const tap = () => routeTap({ actionId: 'tap', notification: { data: { target: path.slice(1) } } })
  provideService('Notifications', { TriggerFinish() {} } as never)
  tap()
  // Asking uses the leave up, so the second answer is false.
  expect([mayReportAtOnce(), mayReportAtOnce()]).toEqual([true, false])
  tap()
  // Going elsewhere ends the leave, and coming back to the same address doesn't revive it.
  void navigation.goToPath('/login//')
  void navigation.goToPath(path)
  expect(mayReportAtOnce()).toBe(false)

  // Noted before the new context begins, so it stands for the member before. The page still opens,
  // but the form may not send itself.
  const isSameMember = noteContext()
  beginContext()
  routeTap({ actionId: 'tap', notification: { data: { target: path.slice(1) } } }, isSameMember)
  expect(navigation.current.path).toBe(path)
  expect(mayReportAtOnce()).toBe(false)
})

test('the device is registered with its push token, and again when the token comes late or changes', async () => {
  const sent: unknown[] = []
  let stored: unknown = null
  // The id in the reply matters: takeToken sends nothing until a registration has set it on root.
  const answer = vi.fn(async (_: string, { deviceInfo }: { deviceInfo: { NotificationToken?: string } }) => {
    sent.push(deviceInfo.NotificationToken)
    return { success: true, payload: { EmployeeMobileDeviceID: 5001 } }
  })
  provideService('UnifyAPI', { Request: answer } as never)
  // Text goes in and a parsed record comes out, which is the form HasToken hands on.
  provideService('MobileStorage', { get: async () => stored, set: async (_: string, text: string) => (stored = JSON.parse(text)) } as never)
  provideService('LogLocation', { LogCurrentLocation: vi.fn() })

  await UpdateToken()
  await takeToken('first')
  await takeToken('first')
  await takeToken('second')
  // Registration goes out without a token first. "first" differs from what is stored and follows;
  // its repeat matches and is skipped; "second" differs again.
  expect(sent).toEqual([undefined, 'first', 'second'])
  expect(answer.mock.lastCall?.[1].deviceInfo).toEqual({
    EmployeeID: 101,
    Platform: 'ios',
    Brand: 'Apple',
    Model: 'iPhone',
    Version: '18',
    UUID: 'abc',
    NotificationToken: 'second',
    AppVersion: local.CurrentVersion,
  })
  expect(stored).toEqual({ employeeMobileDeviceID: 5001, token: 'second', appVersion: local.CurrentVersion })

  // The next run of the app.
  root.employeeMobileDeviceID = undefined
  // Memory is cleared while the stored record stays, as after a restart.
  root.notificationRegistrationData = undefined
  await UpdateToken()
  await takeToken('second')
  // UpdateToken takes "second" from storage while the push service is silent. When the same token
  // then arrives it is no news, so one call is enough.
  expect(sent.slice(3)).toEqual(['second'])
})

test('no device is registered for somebody else, nor one without an id', async () => {
  const Request = vi.fn()
  provideService('UnifyAPI', { Request } as never)
  const report = vi.spyOn(utility, 'Error').mockReturnValue()
  root.RootData = { Individual: { EmployeeID: 102 } as never, RealIndividual: maya }
  await UpdateToken()
  // Ids 102 and 101 differ, so UpdateToken returns before it looks at the device, and there is
  // nothing to report.
  expect(report).not.toHaveBeenCalled()
  root.RootData.Individual = maya
  // With the persons equal again, the empty id is what stops the registration, this time with a
  // report.
  vi.mocked(device.deviceInformation).mockReturnValue({ ...phone, uuid: '' })
  await UpdateToken()
  expect(report).toHaveBeenCalledWith('Unable to get employee device info', expect.objectContaining({ UUID: '' }))
  expect(Request).not.toHaveBeenCalled()
})
