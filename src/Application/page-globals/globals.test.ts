/*
 * Tests the globals for page scripts: their installation, the keys of settings, the file
 * permission and the opening of pages. `Settings` and `Login` share the root data and the
 * browser's store, which are therefore emptied before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { root } from '#framework/root'
import { filePermission } from '#platform/file-permission'
import { installPageGlobals } from './install'
import { Login } from './Login'
import { Page } from './Page'
import { Settings } from './Settings'

beforeEach(() => {
  localStorage.clear()
  root.RootData = undefined
})

test('the globals are installed once', () => {
  installPageGlobals()
  const first = window.Mobile
  // A second run that assigned the globals again would overwrite this mark.
  Object.assign(window, { Page: 'changed' })
  installPageGlobals()
  expect([window.Mobile, (window as unknown as { Page: unknown }).Page]).toEqual([first, 'changed'])
})

test('settings belong to the member, and to nobody without one', () => {
  Settings.SetObject('tour', { seen: true })
  expect(localStorage.getItem('tour0')).toBe('{"seen":true}')
  // From here the key is "tour7", so the value under "tour0" is no longer found.
  root.RootData = { Individual: { EmployeeID: 7, GoogleID: 'null' } } as never
  expect([Settings.GetObject('tour'), Login.CurrentUserGoogleID(), Login.IsSpoofedByAdmin(), Login.LegacyEmployeeID()]).toEqual([
    null,
    false,
    false,
    0,
  ])
})

// The second state matters only where the first isn't "granted"; a refusal reaches the callback as
// its error.
test.each([
  ['granted', 'granted', true, null],
  ['prompt', 'granted', true, null],
  ['prompt', 'denied', false, 'denied'],
] as const)('a permission that is %s at first and then %s', async (checked, asked, ok, error) => {
  vi.spyOn(filePermission, 'check').mockResolvedValue(checked)
  vi.spyOn(filePermission, 'request').mockResolvedValue(asked)
  const callback = vi.fn()
  await Settings.FilePermissionsCheck(callback)
  expect(callback).toHaveBeenCalledExactlyOnceWith(ok, error)
})

test('a page that stands alone clears the history first; before the app screen is there nothing happens', () => {
  // Neither global is stubbed yet, so both optional calls are skipped.
  Page.GoTo('error')
  const calls: string[] = []
  vi.stubGlobal('kestrovahistory', { startAnew: () => calls.push('cleared') })
  // It must return a promise, since `GoTo` attaches a `catch` to the result.
  vi.stubGlobal('kestrovastate', { go: async (state: string) => void calls.push(state) })
  Page.GoTo('dashboard.html')
  Page.GoTo('error')
  expect(calls).toEqual(['app.dashboard', 'cleared', 'app.error'])
})
