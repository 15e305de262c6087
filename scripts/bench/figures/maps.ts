/*
 * Measures how smoothly the map of rates moves with many pins and with none. The reply with the
 * pins is replaced before the page opens, a frame counter is started in the browser, and the mouse
 * then drags the map about while the counter keeps the longest gap.
 */
import type { Page } from 'playwright-core'
import { signIn } from '../../../tests/sign-in'
import type { Figure } from '../figure'

/** Milliseconds, while the map of corporate rates is dragged about and gets the results of each move. */
async function longestFrame(page: Page, pins: number) {
  // Pins form a grid, fifty to a row: id 120 lies 20 steps north and 2 steps east of the first.
  const payload = Array.from({ length: pins }, (_, id) => ({
    Whitelist: {
      ActivityWhitelistID: id,
      Title: `Gym ${id}`,
      Latitude: 45.4732 + (id % 50) * 0.002,
      Longitude: -122.7103 + Math.floor(id / 50) * 0.002,
    },
  }))
  await page.route('**/GetFacilitiesWithCoords', (route) => route.fulfill({ json: { success: true, IsAuthenticated: true, payload } }))
  await signIn(page, 'member@example.com')
  await page.goto('/corporate-rates')
  await page.getByRole('button', { name: 'Zoom in' }).waitFor()
  await page.waitForTimeout(3000)

  // Starts after the map has settled, so that loading doesn't count.
  await page.evaluate(`window.longest = 0
    requestAnimationFrame(function frame(before) {
      requestAnimationFrame((now) => { longest = Math.max(longest, now - before); frame(now) })
    })`)
  for (const by of [120, -120, 120, -120]) {
    await page.mouse.move(195, 450)
    await page.mouse.down()
    await page.mouse.move(195 + by, 450 + by, { steps: 30 })
    // The wait for the reply begins before the button is released, or a quick reply could be
    // missed.
    await Promise.all([page.waitForResponse(/GetFacilitiesWithCoords$/), page.mouse.up()])
    await page.waitForTimeout(200)
  }
  const longest = await page.evaluate<number>('longest')
  await page.close()
  return longest.toFixed(0)
}

export const figures: Figure[] = [
  [
    'Longest frame while a map is moved, with 2,000 pins and with none',
    async ({ phone }) => `${await longestFrame(await phone(), 2000)} ms, ${await longestFrame(await phone(), 0)} ms`,
  ],
]
