/*
 * Checks the branding service against the document and a mocked server: when it fetches, what it
 * stores and which style sheets reach the page. All tests share one service, so the set-up before
 * each clears the store, the page and the mock.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { provideService } from '#framework/modules'
import type { UnifyAPI } from '#app/Services/MobileUnifyAPI/UnifyAPI'
import { createBranding } from './Branding'

const branding = createBranding()
const brand = { Name: 'Larkspur', CustomMobileCssUrl: 'https://content.test/larkspur.css' }
const Request = vi.fn()
const stylesheets = () => [...document.querySelectorAll('link[title=brandingstyle]')].map((link) => link.getAttribute('href'))

beforeEach(async () => {
  await Kestrova.LocalStorage.removeItem('CurrentBranding')
  // `AddCSS` does nothing while a branding sheet is on the page, so one left behind would hide the
  // result of the next test.
  branding.RemoveBrandingCSSs()
  Request.mockReset().mockResolvedValue({ success: true, payload: { branding: brand } })
  provideService('UnifyAPI', { Request, ClearCachedData() {} } as unknown as UnifyAPI)
})

test('the record is fetched once, then served from the store, each time with its style sheet', async () => {
  expect(await branding.Load()).toEqual(brand)
  expect(stylesheets()).toEqual([expect.stringMatching(/^https:\/\/content\.test\/larkspur\.css\?\d+$/)])
  branding.RemoveBrandingCSSs()
  expect(await branding.Load()).toEqual(brand)
  expect(stylesheets()).toHaveLength(1)
  expect(Request).toHaveBeenCalledTimes(1)
  await branding.Load(true)
  expect(Request).toHaveBeenCalledTimes(2)
})

test('a refusal stores nothing', async () => {
  Request.mockResolvedValue({ success: false, message: 'no' })
  expect(await branding.Load()).toBe(false)
  expect(await Kestrova.LocalStorage.getItem('CurrentBranding')).toBeNull()
})

test('style sheets come over https or from the API origin', () => {
  for (const address of ['http://elsewhere.test/a.css', 'javascript:alert(1)', 'data:text/css,*{}', ''])
    branding.BootstrapBrandingFiles({ Name: '', CustomMobileCssUrl: address })
  expect(stylesheets()).toEqual([])
  branding.AddCSS('/brand.css?size=1')
  branding.AddCSS('https://second.test/b.css')
  // The second sheet is missing although it comes over https, because the first holds the only
  // place. The time joins an existing query with "&".
  expect(stylesheets()).toEqual([expect.stringMatching(/\/brand\.css\?size=1&\d+$/)])
})
