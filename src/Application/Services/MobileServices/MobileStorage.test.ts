/*
 * Runs `createMobileStorage` against the real `localStorage` and compares both the raw keys and
 * what reads back. Each test starts with an empty store and member 812, whose number therefore
 * stands before every key that is not a cookie.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { root } from '#framework/root'
import { createMobileStorage } from './MobileStorage'

const storage = createMobileStorage()
/**
 * A plain copy, so that `toEqual` compares just the stored keys and texts.
 */
const stored = () => ({ ...localStorage })

beforeEach(() => {
  localStorage.clear()
  root.RootData = { Individual: { EmployeeID: 812, Email: 'member@example.com' } }
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

test('values read back as the kind of their text', async () => {
  await storage.set('CheckinStarttime', 42)
  await storage.setMulti({
    CheckinActivity: [{ id: 7 }, 'obj'],
    CheckinActivityAfterDone: [null, 'obj'],
    list: [[1, 2], 'obj'],
    broken: ['{no record', 'string'],
    skipped: ['x', 'other' as 'obj'],
  })
  // 'skipped' is missing because its kind is neither 'string' nor 'obj'. Null of kind 'obj' is
  // stored as the text 'null'.
  expect(stored()).toEqual({
    '812CheckinStarttime': '42',
    '812CheckinActivity': '{"id":7}',
    '812CheckinActivityAfterDone': 'null',
    '812list': '[1,2]',
    '812broken': '{no record',
  })
  const kinds = {
    CheckinStarttime: 'string',
    CheckinActivity: 'obj',
    CheckinActivityAfterDone: 'obj',
    list: 'obj',
    broken: 'string',
    never: 'string',
  } as const
  // The text decides, not the kind asked for: only what begins with a brace and parses becomes a
  // record. So '[1,2]' and 'null' stay text although their kind is 'obj', and a name never stored
  // gives null.
  expect(await storage.getMulti(kinds)).toEqual({
    CheckinStarttime: '42',
    CheckinActivity: { id: 7 },
    CheckinActivityAfterDone: 'null',
    list: '[1,2]',
    broken: '{no record',
    never: null,
  })
  expect(await storage.get('CheckinActivity', true)).toEqual(['CheckinActivity', { id: 7 }])
  // Text comes back bare even with an index; only a record is paired with its name.
  expect(await storage.get('CheckinStarttime', true)).toBe('42')

  // Null of kind 'string' is passed on as null and reads back as null, unlike the text 'null'
  // above.
  await storage.setMulti({ CheckinStarttime: [null, 'string'] })
  expect(await storage.get('CheckinStarttime')).toBeNull()
})

test('what is no text, and any value while no member is known, is refused; cookies need no member', async () => {
  await expect(storage.set('flag', true as never)).rejects.toThrow('This is an object. Use setObj instead.')
  await expect(storage.set('none', undefined as never)).rejects.toThrow('No value provided.')

  // An empty record is what a log-out leaves behind, so no member number is there to build a key
  // from.
  root.RootData = {}
  await expect(storage.set('GeoTrackerPause', '1')).rejects.toThrow('No Employee ID')
  await expect(storage.get('GeoTrackerPause')).rejects.toThrow('No Employee ID and GeoTrackerPause')
  await expect(storage.setMulti({ a: ['1', 'string'] })).rejects.toThrow('No Employee ID set multi')
  expect(stored()).toEqual({})

  // Only 'cookieai' counts as a cookie and loses its prefix; the member's key and the app's own
  // key are left out.
  Object.assign(localStorage, { cookieai: 'x', '812GeoTrackerPause': '1', APIServerDomain: 'y' })
  await storage.set('s', 'handle', null, true)
  expect(await storage.getAllCookies()).toEqual({ s: 'handle', ai: 'x' })

  // A store that cannot list its keys gives an empty record instead of a rejection.
  vi.spyOn(Kestrova.LocalStorage, 'keys').mockRejectedValue(new Error('locked'))
  expect(await storage.getAllCookies()).toEqual({})
})
