/*
 * Checks on a stubbed `exec` which plugin, action and arguments the bridge passes on, and that an
 * unknown type ends in `fail`.
 */
import { expect, test, vi } from 'vitest'
import { shealth } from './shealth'

test('the bridge names the native action, and keeps unknown types to itself', () => {
  const exec = vi.fn()
  const fail = vi.fn()
  // callPlugin looks for window.cordova at each call, so a stub set after the import still counts.
  vi.stubGlobal('cordova', { exec })
  shealth.isPermissionAcquired({ isSleepReadPermissionRequired: true }, () => {}, fail)
  shealth.getCurrentEntry('com.samsung.shealth.step_daily_trend', () => {}, fail)
  shealth.removeObserver(shealth.DATA_TYPE_UV_EXPOSURE, () => {}, fail)
  // Here "shealth" has become "health", which no key of the type table matches.
  shealth.getCurrentEntry('com.samsung.health.step_daily_trend', () => {}, fail)
  // slice(2) leaves out the two callbacks.
  expect(exec.mock.calls.map((call) => call.slice(2))).toEqual([
    ['HealthPlugin', 'isPermissionAcquired', [false, false, true, false, false]],
    ['HealthPlugin', 'getCurrentStepDailyTrendEntry', []],
    ['HealthPlugin', 'removeUvExposureObserver', []],
  ])
  expect(fail).toHaveBeenCalledExactlyOnceWith('invalid parameter')
})
