/*
 * Plays the permission flow against a fake phone and compares its whole course, written as one
 * string, with the expected one. `walk` puts fakes in place of the platform's permission calls,
 * the alert and the help screen, runs `askForLocation` and adds the outcome as the last word. The
 * fakes log into one list, so the order of the steps is tested too. The location and precise
 * statuses live in variables that a successful fake request overwrites, so the flow's next read
 * sees the answer just given.
 */
import { expect, test, vi } from 'vitest'
import type { LocationPermissions, PermissionStatus } from '#contract/deviceLocation'
import { provideService } from '#framework/modules'
import { locationPermissions } from '#platform/location-permissions'
import { askForLocation } from './flow'

/**
 * The mocked module reads this variable when it is called, not when it is set up, so `walk` can
 * change the phone by assigning a new object.
 */
let device = { platform: '', version: '' }
vi.mock('#platform/device', () => ({ readDeviceInformation: async () => device, deviceInformation: () => device }))

type Answers = Partial<Record<'always' | 'whenInUse' | 'precise', PermissionStatus>> & {
  fails?: keyof LocationPermissions
  available?: boolean
}

/** All that happens, in its order. */
async function walk(phone: string, status: PermissionStatus, answers: Answers = {}, needsAlways = true) {
  const [platform = '', version = ''] = phone.split(' ')
  device = { platform, version }
  const steps: string[] = []
  let precise: PermissionStatus = 'notRequested'
  // Changes the very object that the flow imports. The entry for `fails` is spread last, or the
  // working fake of the same name would win.
  Object.assign(locationPermissions, {
    isAvailable: async () => !!answers.available,
    status: async () => status,
    async request(mode) {
      steps.push(mode)
      return (status = answers[mode] ?? (mode === 'always' ? 'granted' : 'grantedWhenInUse'))
    },
    preciseStatus: async () => precise,
    async requestPrecise() {
      steps.push('precise')
      return (precise = answers.precise ?? 'granted')
    },
    openSettings: async () => void steps.push('settings'),
    ...(answers.fails && { [answers.fails]: () => Promise.reject(new Error('broken')) }),
  } satisfies Partial<LocationPermissions>)
  // The flow waits for the alert to close, so a fake that never called `closed` would hang the
  // walk. An alert without text leaves no trace in the steps.
  const ShowAlert = (text: string | undefined, title: string, closed: () => void) => {
    if (text) steps.push(`"${title}"`)
    closed()
  }
  provideService('UI', { ShowAlert } as never)
  provideService('PageServ', { GoTo: (_: string, params = {}) => void steps.push(`help(${Object.keys(params).join()})`) } as never)
  const result = await askForLocation(needsAlways, 0)
  // [true, false] reads as go, [false, true] as fatal and [false, false] as coarse. No result adds
  // no word: the walk then ends with the help screen.
  return [...steps, ...(result ? [result[0] ? 'go' : result[1] ? 'fatal' : 'coarse'] : [])].join(' ')
}

const refusedFirst = { whenInUse: 'deniedAlways' } as const

test.each<[PermissionStatus, Answers, string, string, string]>([
  ['granted', { available: true }, 'go', 'go', 'precise go'],
  ['granted', {}, 'go', 'precise go', 'precise go'],
  ['grantedWhenInUse', {}, 'go', 'precise go', 'always precise go'],
  [
    'restricted',
    {},
    '"No Location" help(restricted) fatal',
    '"Location Permission" help(restricted) fatal',
    '"Background GPS Permission" help(restricted) fatal',
  ],
  ['denied', {}, '"No Location" settings fatal', '"Location Permission" settings fatal', '"Background GPS Permission" settings fatal'],
  [
    'deniedAlways',
    refusedFirst,
    '"No Location" settings fatal',
    '"Location Permission" settings fatal',
    'whenInUse help(permissiondenied)',
  ],
  ['notRequested', {}, 'always go', 'whenInUse precise go', 'whenInUse always precise go'],
  ['deniedOnce', { whenInUse: 'granted' }, 'always go', 'whenInUse precise go', 'whenInUse precise go'],
  ['other', {}, 'help()', 'help()', 'help()'],
  ['notRequested', { always: 'grantedWhenInUse' }, 'always go', 'whenInUse precise go', 'whenInUse always help(permissionwheninuse)'],
  ['granted', { precise: 'deniedAlways' }, 'go', 'precise coarse', 'precise fatal'],
  ['granted', { fails: 'status' }, 'help()', 'help()', 'help()'],
  ['notRequested', { fails: 'request' }, 'help()', 'help()', 'help()'],
])('%s %j on an iPhone, an Android 9 and an Android 13', async (status, answers, ...outcomes) => {
  expect([
    await walk('ios 17.5', status, answers),
    await walk('android 9', status, answers),
    await walk('android 13', status, answers),
  ]).toEqual(outcomes)
})

test('an old Android goes to the settings without a word, and a platform that never decides is not asked for ever', async () => {
  expect(await walk('android 8.1', 'denied')).toBe('settings fatal')
  expect(await walk('android 13', 'grantedWhenInUse', {}, false)).toBe('precise go')
  // Passes 0, 1 and 2 each ask and get `deniedOnce`, which leads to another pass. Pass 3 meets the
  // limit before it asks.
  expect(await walk('ios 17', 'notRequested', { always: 'deniedOnce' })).toBe('always always always help(permissiondenied)')
  expect(await walk('android 13', 'granted', { precise: 'other' })).toBe('precise precise precise help()')
})
