import { native, nativeCalls } from '../../../tests/played-shell'
import { expect, test, vi } from 'vitest'
import type { BackgroundSettings } from '#contract/deviceLocation'
import { settings } from '#settings'
import { backgroundLocation } from '../background-location'
import { googleSignIn } from '../google-sign-in'
import { inAppBrowser } from '../in-app-browser'
import { hasPlugin } from '../plugins'
import { position } from '../position'

test('a Google sign-in gives the code for the server, and the shell tells which plugins it has', async () => {
  Object.assign(settings, { googleSignInClientId: 'server', googleSignInIOSClientId: 'iphone' })
  let given: unknown
  native['SocialLogin.initialize'] = ({ google }, success) => success((given = google))
  native['SocialLogin.login'] = ({ provider }, success) =>
    success({ provider, result: { responseType: 'offline', serverAuthCode: '4/code' } })
  expect(await googleSignIn.signIn()).toEqual({ serverAuthCode: '4/code' })
  expect(given).toEqual({ mode: 'offline', webClientId: 'server', iOSServerClientId: 'server', iOSClientId: 'iphone' })
  expect([hasPlugin('GoogleSignIn'), hasPlugin('HealthKit'), hasPlugin('HealthPlugin')]).toEqual([true, true, false])
})

test('a running service is started anew, and the minute’s position is posted until the stay ends', async () => {
  const coords = { latitude: 45, longitude: -122, accuracy: 30 }
  const fetch = vi.fn<(url: string, request: { body: string }) => Promise<Response>>(async () => new Response())
  vi.stubGlobal('fetch', fetch)
  native['BackgroundGeolocation.checkStatus'] = (_, success) => success({ isRunning: true })
  native['Geolocation.getCurrentPosition'] = (_, success) => success({ coords: { ...coords, speed: 0 } })
  const stay = { url: 'https://api.test/', members: { activityid: 7 }, heartbeatSeconds: 60, stopAfterMinutes: 242, notice: { icon: '' } }
  await backgroundLocation.ready(stay as unknown as BackgroundSettings, { location() {}, heartbeat() {}, error() {} })
  expect(nativeCalls).toContain('BackgroundGeolocation.start')

  expect(await backgroundLocation.currentPosition()).toEqual(coords)
  await Promise.all([backgroundLocation.currentPosition(), backgroundLocation.stop()])
  expect(fetch.mock.calls.map(([url, { body }]) => [url, JSON.parse(body)])).toEqual([
    [stay.url, [{ activityid: 7, ...coords, time: expect.any(Number) }]],
  ])
})

test('after a search that found nothing, an iPhone answers the next one', async () => {
  const coords = { latitude: 45, longitude: -122, accuracy: 30 }
  native['Geolocation.getCurrentPosition'] = (_, _success, fail) => fail({ code: 'OS-PLUG-GLOC-0002' })
  native['Geolocation.clearWatch'] = (_, cleared) => {
    native['Geolocation.getCurrentPosition'] = (_, success) => success({ coords })
    cleared()
  }
  await expect(position.current({})).rejects.toMatchObject({ code: 2 })
  expect(await position.current({})).toEqual(coords)
})

test('an interrupted load is no failure of the in-app browser', async () => {
  native['InAppBrowser.open'] = (_, _success, fail) =>
    setTimeout(() => [-999, 102, -1009].forEach((code) => fail({ type: 'loaderror', code, message: `Error ${code}` })))
  const error = await new Promise((onError) => inAppBrowser.open('https://log-in.test/', { onError }))
  expect(error).toEqual(new Error('Error -1009'))
})
