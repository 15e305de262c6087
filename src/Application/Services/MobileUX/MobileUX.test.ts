/*
 * Exercises the page set-up and the verification against stubbed services and a mocked device. The
 * tests write the member to root.RootData and the page to navigation.current.path, call the real
 * functions, and then look at root, the navigation and the stubs' calls. The mask counter and the
 * member are set anew before each test, since the functions under test change both.
 */
import { nextTick } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { provideService } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import * as device from '#platform/device'
import { SetupMenuItems, SetupUX } from './pageSetup'
import { CheckIndividualCanComeIn, VerifyIndividual } from './verification'

const member = { EmployeeID: 1, minversion_ios: '7.6' }
const Register = vi.fn()
const BuildChromeIcons = vi.fn()
const ShowAlert = vi.fn()
/**
 * Counts the masks still up: each HideMask takes one away, so a test can tell one call too few or
 * too many from the right number.
 */
let masks = 0

beforeEach(() => {
  masks = 2
  provideService('UI', { HideMask: () => masks--, ShowAlert } as never)
  provideService('Notifications', { Register } as never)
  provideService('PageServ', { BuildChromeIcons } as never)
  provideService('MiniCache', { Flush() {} } as never)
  vi.spyOn(device, 'deviceInformation').mockReturnValue({ platform: 'ios' } as never)
  root.RootData = { Individual: member as never }
})

// On iOS 375 × 0.85 gives 318.75, held either way; 430 × 0.85 would be 365.5 and is capped at 335.
// Android gives 360 × 0.8 = 288. The web row expects 288 because other platforms leave the width
// from the row before.
test('the side menu takes its width from the shorter side of the screen', async () => {
  for (const [platform, width, height, menuwidth] of [
    ['ios', 375, 812, 318.75],
    ['ios', 812, 375, 318.75],
    ['ios', 430, 932, 335],
    ['android', 360, 800, 288],
    ['web', 375, 812, 288],
  ] as const) {
    vi.mocked(device.deviceInformation).mockReturnValue({ platform } as never)
    vi.stubGlobal('screen', { width, height })
    SetupMenuItems()
    // SetupMenuItems measures in a nextTick callback of its own, so the width is there only after
    // this wait.
    await nextTick()
    expect(root.menuwidth, `${platform} ${width}`).toBeCloseTo(menuwidth)
  }
})

test('health data is pulled on every page but the sign-in and the devices; a failed one is told', () => {
  const Pull = vi.fn((callback: (success: boolean, updated: boolean) => void) => callback(false, false))
  const FixOpenCheckin = vi.fn()
  provideService('GeoTrackerVexel', { FixOpenCheckin } as never)
  provideService('HealthKit', { Pull, IsErroredOut: () => true } as never)
  provideService('SHealth', { Pull, IsErroredOut: () => false } as never)
  for (const path of ['/login//', '/devices', '/dashboard']) {
    navigation.current.path = path
    SetupUX()
  }
  // The check-in is mended on all three paths, and the icons are built on all but the sign-in.
  // Only the dashboard pulls health data, and just from SHealth because HealthKit reports itself
  // errored out. That one pull fails, hence the single alert.
  expect([FixOpenCheckin, BuildChromeIcons, Pull, ShowAlert].map(({ mock }) => mock.calls.length)).toEqual([3, 2, 1, 1])
})

test('the verification lets a member in, or leads to the screen that says why not', async () => {
  const go = vi.spyOn(navigation, 'go').mockResolvedValue()
  const Request = vi.fn()
  provideService('UnifyAPI', { Request } as never)
  // Answers with what the callback received, the last state navigated to and the number of
  // registrations. An empty first list means that the callback was never called.
  const verify = async (reply: unknown, loaded: object = {}) => {
    go.mockClear()
    Register.mockClear()
    // A fresh copy for each case, because the verification writes the reply's fields into the
    // loaded member and would otherwise carry them over to the next case.
    root.RootData = { Individual: { ...member, ...loaded } as never }
    Request.mockResolvedValueOnce(reply)
    const answers: boolean[] = []
    await VerifyIndividual((mayComeIn) => answers.push(mayComeIn))
    return [answers, go.mock.lastCall?.[0], Register.mock.calls.length]
  }
  const payload = (Individual: object) => ({ success: true, payload: { Individual: { IsRegistered: true, ...Individual } } })

  expect(await verify(payload({}))).toEqual([[true], undefined, 1])
  // With both flags set the confirmation comes before the terms, and neither refusal registers for
  // notifications.
  expect(await verify(payload({ NeedsConfirmation: true, PromptForTOSAgreement: true }))).toEqual([[false], 'app.needsconfirmation', 0])
  expect(await verify(payload({ PromptForTOSAgreement: true }))).toEqual([[false], 'app.tosprivacy', 0])
  // An inactive member is refused only after the registration, so the count is 1. The same reply
  // lets in a member spoofed by an admin, without registering.
  expect(await verify({ ...payload({}), success: false })).toEqual([[false], 'app.inactive', 1])
  expect(await verify({ ...payload({}), success: false }, { SpoofedByAdmin: true })).toEqual([[true], undefined, 0])
  expect(await verify(payload({}), { minversion_ios: '7.6.13.0' })).toEqual([[false], 'app.upgrade', 1])
  // A minimum version that cannot be read as one holds nobody back.
  expect(await verify(payload({}), { minversion_ios: 'soon' })).toEqual([[true], undefined, 1])
  // Without a payload there is only the message: no callback and no navigation.
  expect(await verify({ success: false, message: 'Not now.' })).toEqual([[], undefined, 0])
  expect(ShowAlert).toHaveBeenLastCalledWith('Not now.')

  // One mask goes when the reply arrives and the other when the member is refused, which brings 2
  // down to 0.
  masks = 2
  Request.mockResolvedValueOnce(payload({ PromptForTOSAgreement: true }))
  await CheckIndividualCanComeIn(true)
  expect(masks).toBe(0)
  Request.mockResolvedValueOnce(payload({}))
  await CheckIndividualCanComeIn(true)
  expect(go).toHaveBeenLastCalledWith('app.dashboard', { showhelp: 'program-overview' }, { reload: true })
})

// The loaded member still needs confirmation while the server says it is done, so the record has
// to be loaded again. In the first round Menu.get brings nothing and the callback stays silent; in
// the second it replaces the record and the member comes in.
test('who has confirmed the address comes in with the whole record, and not without it', async () => {
  const Request = vi.fn().mockResolvedValue({ success: true, payload: { Individual: { IsRegistered: true } } })
  provideService('UnifyAPI', { Request } as never)
  const whole = { ...member, CanSyncDeviceData: true }
  for (const arrives of [false, true]) {
    root.RootData = { Individual: { ...member, NeedsConfirmation: true } as never }
    provideService('Menu', { get: async () => void (arrives && (root.RootData = { Individual: whole as never })) } as never)
    const comeIn = vi.fn()
    await VerifyIndividual(comeIn)
    expect(comeIn.mock.calls).toEqual(arrives ? [[true]] : [])
  }
  // The fields taken from the reply were merged into the new record, and the rest of it is intact.
  expect(root.RootData!.Individual).toMatchObject(whole)
})
