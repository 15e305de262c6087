/*
 * Pins down two cookie stores with like methods: one keeps a bundle in `localStorage`, the other
 * writes to `document.cookie`. The setup empties `localStorage` and provides a new
 * `MobileStorage`, so no test sees another's bundle. Browser cookies aren't cleared there.
 */
import { beforeEach, expect, test } from 'vitest'
import { createMobileStorage } from '#app/Services/MobileServices/MobileStorage'
import { provideService } from '#framework/modules'
import { browserCookies, storedCookies } from './KvCookies'

beforeEach(() => {
  localStorage.clear()
  provideService('MobileStorage', createMobileStorage())
})

test('on the phone the bundle holds each change at once, and no load loses one', async () => {
  // A bare text in place of a bundle is read as the value of `s`.
  localStorage.setItem('cookies', 'handle')
  const cookies = storedCookies()
  expect(cookies.get('s')).toBe(false)
  expect(await cookies.mobileLoadAndGetKey('s')).toBe('handle')

  const before = cookies.getAll()
  // Not awaited yet, so that both puts fall into the running load.
  const load = cookies.loadFromStorage()
  cookies.put('ai', 'member')
  cookies.put('empty', '')
  expect([cookies.get('ai'), cookies.get('empty')]).toEqual(['member', false])
  expect(await load).toEqual({ s: 'handle', ai: 'member', empty: '' })

  cookies.remove('ai')
  expect(cookies.getAll()).toEqual({ s: 'handle', empty: '' })
  // Taken before the put, it still shows `ai`: a put writes into the object handed out, a removal
  // leaves it alone.
  expect(before).toHaveProperty('ai')
  expect(await cookies.loadFromStorage()).toEqual({ s: 'handle', empty: '' })
})

test("elsewhere they are the browser's own", async () => {
  const cookies = browserCookies()
  cookies.put('loc', '52.5|13.4|Köln; Mitte')
  // A bare semicolon would end the cookie's value.
  expect(document.cookie).not.toContain(' Mitte')
  expect(await cookies.mobileLoadAndGetAll()).toEqual({ loc: '52.5|13.4|Köln; Mitte' })
  cookies.remove('loc')
  expect(cookies.get('loc')).toBeUndefined()
})
