/*
 * Runs the native adapters against a played shell, where a test sets the answer of a plugin's
 * method under "Plugin.method" and gets the options with the callbacks for success and failure.
 * What the adapters passed on, and in which order, is then compared with what the app should see.
 * The adapters keep state in their modules, such as the current stay and the queue of boxes, so a
 * test that starts a stay also stops it.
 */
import { native, nativeCalls, startDevice } from '../../../tests/played-shell'
import { expect, test, vi } from 'vitest'
import type { BackgroundSettings } from '#contract/deviceLocation'
import { settings } from '#settings'
import { backgroundLocation } from '../background-location'
import { camera } from '../camera'
import { dialogs } from '../dialogs'
import { googleSignIn } from '../google-sign-in'
import { inAppBrowser } from '../in-app-browser'
import { hasPlugin } from '../plugins'
import { position } from '../position'

/**
 * The adapter makes timers of these, 60,000 and 14,520,000 milliseconds, so neither fires within a
 * test.
 */
const timing = { heartbeatSeconds: 60, stopAfterMinutes: 242 }

test('a Google sign-in gives the code for the server, and the shell tells which plugins it has', async () => {
  Object.assign(settings, { googleSignInClientId: 'server', googleSignInIOSClientId: 'iphone' })
  let given: unknown
  native['SocialLogin.initialize'] = ({ google }, success) => success((given = google))
  // Any other response type than "offline" would make the sign-in throw.
  native['SocialLogin.login'] = ({ provider }, success) =>
    success({ provider, result: { responseType: 'offline', serverAuthCode: '4/code' } })
  expect(await googleSignIn.signIn()).toEqual({ serverAuthCode: '4/code' })
  expect(given).toEqual({ mode: 'offline', webClientId: 'server', iOSServerClientId: 'server', iOSClientId: 'iphone' })
  expect([hasPlugin('GoogleSignIn'), hasPlugin('HealthKit'), hasPlugin('HealthPlugin')]).toEqual([true, true, false])
})

test('boxes show one after the other, and one that could not show holds up no other', async () => {
  const shown: string[] = []
  let close = () => {}
  native['Dialog.alert'] = ({ message }, success) => {
    shown.push(message)
    // The first box stays open until the test calls this, which shows that the second one waits.
    close = success
  }
  // The push returns the new length, here 3, so the box is answered with yes.
  native['Dialog.confirm'] = ({ message }, success) => success({ value: !!shown.push(message) })
  const box = { title: '', button: 'OK', yes: 'Yes', no: 'No' }
  void dialogs.alert({ ...box, message: 'Not saved' })
  const unseen = dialogs.alert({ ...box, message: 'Not synced' })
  const answer = dialogs.confirm({ ...box, message: 'Log out?' })
  await vi.waitFor(() => expect(shown).toEqual(['Not saved']))
  close()
  await vi.waitFor(() => expect(shown).toEqual(['Not saved', 'Not synced']))
  // The second box is never answered. A touch frees the queue, but only from a second after the
  // box was asked for, so one early touch would be lost and the test goes on touching.
  const touching = setInterval(() => window.dispatchEvent(new Event('pointerdown')), 100)
  await unseen
  clearInterval(touching)
  expect(await answer).toBe(true)
})

test('a running service is started anew, and the minute’s position is posted until the stay ends', async () => {
  const coords = { latitude: 45, longitude: -122, accuracy: 30 }
  const fetch = vi.fn<(url: string, request: { body: string }) => Promise<Response>>(async () => new Response())
  vi.stubGlobal('fetch', fetch)
  // A service that already runs is what makes the adapter call start by itself while it gets
  // ready.
  native['BackgroundGeolocation.checkStatus'] = (_, success) => success({ isRunning: true })
  // The speed is there to be dropped: neither the result nor the posted body may have it.
  native['Geolocation.getCurrentPosition'] = (_, success) => success({ coords: { ...coords, speed: 0 } })
  const stay = { url: 'https://api.test/', members: { activityid: 7 }, ...timing, notice: { icon: '' } }
  await backgroundLocation.ready(stay as unknown as BackgroundSettings, { location() {}, heartbeat() {}, error() {} })
  expect(nativeCalls).toContain('BackgroundGeolocation.start')

  expect(await backgroundLocation.currentPosition()).toEqual(coords)
  // The stop clears the current stay while the position is still being looked for. The search then
  // finds another stay than it began with and posts nothing, which leaves the one post of the call
  // before.
  await Promise.all([backgroundLocation.currentPosition(), backgroundLocation.stop()])
  expect(fetch.mock.calls.map(([url, { body }]) => [url, JSON.parse(body)])).toEqual([
    [stay.url, [{ activityid: 7, ...coords, time: expect.any(Number) }]],
  ])
})

test('the end of a stay is stored before the service stops, and outlasts the next start of the app', async () => {
  const steps: unknown[] = []
  native['BackgroundGeolocation.configure'] = (options, success) => {
    steps.push(options)
    // Answers late, so that a stop which did not wait for the stored setting would come first in
    // the list.
    setTimeout(success)
  }
  native['BackgroundGeolocation.stop'] = (_, success) => success(steps.push('stop'))
  await backgroundLocation.stop()
  expect(steps).toEqual([[{ stopOnTerminate: true }], 'stop'])
})

test('who switches location off during a stay is told once, also where the app itself stays authorized', async () => {
  let fire: (event: unknown) => void = () => {}
  let answer: (answer: unknown) => void = () => {}
  let locationServicesEnabled = true
  const titles: string[] = []
  native['BackgroundGeolocation.addEventListener'] = (_, success) => (fire = success)
  startDevice()
  native['BackgroundGeolocation.checkStatus'] = (_, success) => success({ isRunning: true, locationServicesEnabled })
  native['Dialog.confirm'] = ({ title }, success) => {
    titles.push(title)
    answer = success
  }
  const stay = { ...timing, notice: { icon: '' }, alert: { offTitle: 'Off', notEnabledTitle: 'Not allowed' } }
  const error = vi.fn()
  await backgroundLocation.ready(stay as unknown as BackgroundSettings, { location() {}, heartbeat() {}, error })
  // A timer runs after the promises that are already due, so the listener has got as far as its
  // box by then.
  const settled = () => new Promise((resolve) => setTimeout(resolve))
  const change = (payload: number) => {
    fire({ name: 'authorization', payload })
    return settled()
  }
  await change(1)
  expect(titles).toEqual([])
  locationServicesEnabled = false
  await change(1)
  // The box of the change before is still open, so this one adds neither a title nor an error.
  await change(1)
  expect([titles, error.mock.calls]).toEqual([['Off'], [[1]]])
  // Only an answer lets the next change ask again.
  answer({ value: false })
  await settled()
  locationServicesEnabled = true
  // Status 0 is the app's own refusal. With the device's location on again, the box takes the
  // other title.
  await change(0)
  expect(titles).toEqual(['Off', 'Not allowed'])
  // Frees the queue of boxes, which later ones would wait in.
  answer({ value: false })
  await backgroundLocation.stop()
})

test('a photo asks for the camera and the photos alone', async () => {
  let asked: unknown
  const granted = { camera: 'granted', photos: 'granted' }
  native['Camera.requestPermissions'] = (options, success) => {
    asked = options
    success(granted)
  }
  expect(await camera.requestPermissions()).toEqual(granted)
  expect(asked).toEqual({ permissions: ['camera', 'photos'] })
})

test('a search for the position fails with the codes of a browser', async () => {
  // Several codes of the plugin fall together into the three that a browser knows: 1 for refused,
  // 2 for unavailable, 3 for a timeout.
  for (const [theirs, ours] of Object.entries({ '0003': 1, '0007': 1, '0002': 2, '0017': 2, '0010': 3 })) {
    native['Geolocation.getCurrentPosition'] = (_, _success, fail) => fail({ code: `OS-PLUG-GLOC-${theirs}` })
    await expect(position.current({})).rejects.toMatchObject({ code: ours })
  }
})

test('an interrupted load is no failure of the in-app browser', async () => {
  // The failures wait for a timer because the adapter adds its listeners only after the window has
  // been opened.
  native['InAppBrowser.open'] = (_, _success, fail) =>
    setTimeout(() => [-999, 102, -1009].forEach((code) => fail({ type: 'loaderror', code, message: `Error ${code}` })))
  // The promise keeps the first error it gets, so -999 or 102 would show here if either were
  // passed on.
  const error = await new Promise((onError) => inAppBrowser.open('https://log-in.test/', { onError }))
  expect(error).toEqual(new Error('Error -1009'))
})
