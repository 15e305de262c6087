/*
 * Follows a member through two searches that pair a list with a map, the discounts and the
 * corporate rates, and checks that list, map, place and address keep in step. Much of the proof
 * lies in the requests: `calls` records what is sent to an endpoint, and `answered` ties an action
 * to its reply and waits until the page is free again. The tests start signed in as the same
 * member, and some run once for each of the two builds, at `port` and the port after it. Replies
 * are changed, held back or cut off by routes set up before the page asks for them.
 */
import type { Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

const map = (page: Page) => page.getByRole('application', { name: 'Map of the facilities' })
/**
 * The name matches in part, so 'Provider 3000' also finds a tile with a longer name that contains
 * it.
 */
const tile = (page: Page, name: string) => page.getByRole('listitem').getByRole('link', { name })
/**
 * The mask covers the page while it loads. This returns a promise, so it has to be awaited to have
 * an effect.
 */
const unmasked = (page: Page) => expect(page.locator('.mask')).toHaveCount(0)

/** The parameters of the calls to an endpoint since. */
function calls(page: Page, endpoint: string) {
  // The array is handed out at once and goes on filling, so `calls` belongs before the first
  // action that counts. The slash and the match at the end keep 'GetDiscounts' apart from
  // 'GetDiscountsForAffiliate'.
  const sent: Record<string, unknown>[] = []
  page.on('request', (request) => request.url().endsWith(`/${endpoint}`) && sent.push(request.postDataJSON()))
  return sent
}

/** Waits for the reply that an action leads to, and until it is shown. */
async function answered(page: Page, endpoint: string, act: () => Promise<unknown>) {
  // The wait begins before the action, because a quick reply could otherwise be over before anyone
  // listens.
  await Promise.all([page.waitForResponse(new RegExp(`/${endpoint}$`)), act()])
  await unmasked(page)
}

async function drag(page: Page) {
  await map(page).scrollIntoViewIfNeeded()
  // The box is measured against the viewport, so the map has to be scrolled into view first or the
  // mouse would miss it.
  const { x, y } = (await map(page).boundingBox())!
  await page.mouse.move(x + 20, y + 120)
  await page.mouse.down()
  // Pulls the map 40 pixels to the right and 30 down. The steps in between give it a movement to
  // follow instead of one jump.
  await page.mouse.move(x + 60, y + 150, { steps: 4 })
  await page.mouse.up()
}

/**
 * Works only while the place is still Portland, since the button carries the name of the current
 * place. The first suggestion is taken, and choosing it starts a new search.
 */
async function choosePlace(page: Page, typed: string) {
  await page.getByRole('button', { name: 'Portland, OR' }).click()
  await page.getByRole('combobox', { name: 'Zip Code, Neighborhood, City' }).fill(typed)
  await answered(page, 'GetDiscounts', () => page.getByRole('option').first().click())
}

test.beforeEach(({ page }) => signIn(page, 'member@example.com'))

test('a member walks down the categories to a provider and its deals', async ({ page }) => {
  const loads = calls(page, 'GetDiscountsForAffiliate')
  await page.goto('/discounts')
  await expect(tile(page, 'Green Crate')).toBeVisible()
  await expect(page.getByRole('link', { name: 'Travel' })).toBeHidden()
  expect(await seriousFaults(page)).toEqual([])
  await page.getByRole('link', { name: 'Fitness', exact: true }).click()
  await page.getByRole('link', { name: 'Yoga Studios' }).click()
  await expect(page).toHaveURL('/discounts/fitness/yoga-studios')
  // The category has to come from the address alone, as nothing else of the page survives a
  // reload.
  await page.reload()
  await expect(page.getByRole('listitem')).toHaveText(['Still Water Yoga'])
  await page.getByRole('navigation', { name: 'Breadcrumbs' }).getByRole('link', { name: 'Fitness' }).click()
  await tile(page, 'Ironwood Fitness').click()

  await page.getByRole('button', { name: '20% off a yearly membership' }).click()
  await expect(page.getByRole('link', { name: 'View Deal' })).toHaveAttribute('href', 'https://ironwood.example/join')
  await map(page).getByRole('button', { name: 'Ironwood Fitness Gresham' }).press('Enter')
  await expect(map(page)).toContainText('Gresham, OR 97030')
  // Up to here the provider was reached through the list, and that must not have asked for it
  // again. Opening its address directly, as below, takes one request.
  expect([loads, await seriousFaults(page)]).toEqual([[], []])

  await page.goto('/discount/4')
  await expect(page.getByText('CRATE15')).toBeVisible()
  await expect(map(page)).toBeHidden()
  // The array has to match in length as well, so this allows for a single load. The id is a string
  // because it comes from the address.
  expect(loads).toMatchObject([{ discountAffiliateID: '4', lat: 45.520247, lng: -122.674195 }])

  // Its facilities in Seattle and around Portland don't fit on one map.
  await page.goto('/discount/1')
  await expect(map(page).getByRole('button', { name: 'Ironwood Fitness Portland' })).toBeInViewport()
})

test('the list follows the map, and a map that has settled asks for nothing', async ({ page }) => {
  const searches = calls(page, 'GetDiscounts')
  // A server may have its own idea of the place.
  await page.route('**/GetDiscounts', async (route) => {
    const reply = await (await route.fetch()).json()
    // Moves only the latitude, the part before the first bar, so 45.52 comes back as about 45.523.
    // A page that answered this shift with a new search would go on asking, and the count at the
    // end would show it.
    reply.payload.LocCookie = reply.payload.LocCookie.replace(/^[^|]+/, (lat: string) => Number(lat) + 0.003)
    await route.fulfill({ json: reply })
  })
  await answered(page, 'GetDiscounts', () => page.goto('/discounts'))
  await answered(page, 'GetDiscounts', () => page.getByRole('button', { name: 'View Map' }).click())
  await answered(page, 'GetDiscounts', () => drag(page))
  // A new size is no move of the map.
  await page.setViewportSize({ width: 700, height: 844 })
  await choosePlace(page, '981')
  await expect(map(page).getByRole('button', { name: 'Rainier Rock Club Seattle' })).toBeInViewport()
  await page.getByRole('button', { name: 'Hide Map' }).click()
  await page.getByRole('textbox', { name: 'Search' }).fill('nothing like it')
  await page.keyboard.press('Enter')
  await expect(page.getByText('Sorry! No results found.')).toBeVisible()

  // In order: the first load, opening the map, the drag, the new place, and the text search after
  // the map was hidden. A radius is sent only with the map open, and the change of size adds no
  // entry.
  expect(searches.map(({ radius }) => radius && typeof radius)).toEqual([undefined, 'number', 'number', 'number', undefined])
  // Pulling the map to the right brings its western side into view, so the longitude of the center
  // falls.
  expect(searches[2]!.lng).toBeLessThan(searches[1]!.lng as number)
})

for (const [build, width] of [
  ['phone', 390],
  ['console', 1280],
] as const) {
  test(`of 3,000 providers the ${build} draws few, reaches the last, and keeps its place`, async ({ page, port }) => {
    // The names grow by up to eight repeats, so the tiles differ in length and their height can't
    // be taken as fixed. 'Provider 3000' has two of them, because 2999 % 9 is 2.
    const DiscountAffiliates = Array.from({ length: 3000 }, (_, id) => ({
      DiscountAffiliateID: id + 1,
      Name: `Provider ${id + 1}${' and Sons'.repeat(id % 9)}`,
    }))
    await page.route('**/GetDiscounts', (route) =>
      route.fulfill({ json: { success: true, IsAuthenticated: true, payload: { DiscountAffiliates, Categories: [] } } }),
    )
    await page.setViewportSize({ width, height: 844 })
    await page.goto(`http://localhost:${build === 'phone' ? port : port + 1}/discounts`)
    // Has to be exact, as 'Provider 1' is also the beginning of 'Provider 10' and many others.
    await expect(page.getByRole('link', { name: 'Provider 1', exact: true })).toBeVisible()
    // Scrolling to the link below the list brings in tiles that were not drawn before, which can
    // push the end farther away. So scrolling and looking are repeated together, with a short wait
    // in each round.
    await expect(async () => {
      await page.getByRole('link', { name: 'Request a new discount!' }).scrollIntoViewIfNeeded()
      await expect(tile(page, 'Provider 3000')).toBeInViewport({ timeout: 1000 })
    }).toPass()
    expect(await page.getByRole('main').getByRole('listitem').count()).toBeLessThanOrEqual(150)
    await tile(page, 'Provider 3000').click()
    await expect(page.getByRole('heading', { name: 'Provider 3000' })).toBeVisible()
    await page.goBack()
    // Going back must restore the position too, although the last tile is not among those drawn at
    // the top of the list.
    await expect(tile(page, 'Provider 3000')).toBeInViewport()
  })
}

test('on the console search and map stay while one walks the categories', async ({ page, port }) => {
  await page.goto(`http://localhost:${port + 1}/discounts?collectionType=featured`)
  await expect(page.getByRole('listitem').filter({ has: page.locator('img[src*=poster]') })).toHaveCount(3)
  await page.getByRole('link', { name: 'Back to Discounts' }).click()
  await expect(tile(page, 'Still Water Yoga')).toBeVisible()
  await page.getByRole('button', { name: 'View Map' }).click()
  await expect(map(page).getByRole('button')).not.toHaveCount(0)
  await unmasked(page)
  // No Enter follows, so the text only stands in the field when the category is opened. The
  // providers of the category must appear all the same, and the map must stay.
  await page.getByRole('textbox', { name: 'Search' }).fill('sauna')
  await page.getByRole('link', { name: 'Fitness', exact: true }).click()
  await expect(page.getByRole('link', { name: 'Gyms' })).toBeVisible()
  await expect(map(page).getByRole('button', { name: 'Ironwood Fitness Portland' })).toBeVisible()
  await expect(tile(page, 'Still Water Yoga')).toBeHidden()
})

for (const build of ['phone', 'console']) {
  test(`the place goes with its member on the ${build}`, async ({ page, port }) => {
    const origin = `http://localhost:${build === 'phone' ? port : port + 1}`
    await page.goto(`${origin}/discounts`)
    // The place outlasts a reload for the same member, but the next one to sign in on this browser
    // has to start from Portland again.
    await choosePlace(page, 'Salem')
    await page.reload()
    await expect(page.getByRole('button', { name: 'Salem, OR' })).toBeVisible()
    await page.goto(`${origin}/my-account`)
    await page
      .getByRole('main')
      .getByText(/Log ?out/i)
      .click()
    await expect(page).toHaveURL(/login/)
    await signIn(page, 'admin@example.com')
    await page.goto(`${origin}/discounts`)
    await expect(page.getByRole('button', { name: 'Portland, OR' })).toBeVisible()
  })
}

test('corporate rates: a pin, its deals, and a document in its viewer', async ({ page, phone }) => {
  const searches = calls(page, 'GetFacilitiesWithCoords')
  // Runs in each new document before its own scripts, so it has to be added before the page is
  // opened. Instead of opening a window it leaves the address on the body, where the test can read
  // it.
  await page.addInitScript(() => (window.open = (address) => ((document.body.dataset.opened = String(address)), null)))
  await page.goto('/corporate-rates')
  const pin = map(page).getByRole('button', { name: 'Ironwood Fitness' })
  await pin.press('Enter')
  await answered(page, 'GetFacilitiesWithCoords', () => drag(page))
  // The drag has loaded the facilities anew, and the pin chosen before must still be marked as
  // chosen.
  await expect(pin.locator('img')).toHaveAttribute('src', /blue/)
  // The first search sends its radius as the number 3. After the drag it is worked out from the
  // map and sent as text with two decimals.
  expect(searches).toMatchObject([
    { lat: 45.5232, lng: -122.6703, rad: 3, cat: 0, keywords: '' },
    { rad: expect.stringMatching(/^\d+\.\d\d$/) },
  ])

  await page.getByRole('button', { name: 'View Details & Deals' }).click()
  await page.getByRole('link', { name: 'this form' }).click()
  const opened = new URL((await page.locator('body').getAttribute('data-opened'))!)
  // `get` undoes the encoding once. Had the inner address not been encoded, its '&year=2' would
  // have become a parameter of the viewer and be missing here.
  expect([opened.pathname, opened.searchParams.get('url')]).toEqual(['/gview', 'https://gyms.example/form.pdf?employer=1&year=2'])
  await page.getByRole('button', { name: 'Yelp Deal' }).click()
  await expect(page.getByText('Only 12 remaining!')).toBeVisible()
  expect(await seriousFaults(page)).toEqual([])
  // The back button of the phone closes the details and leaves the search open, so the list can be
  // chosen next.
  await phone.send('backButton')
  await page.getByRole('button', { name: 'List' }).click()
  await expect(page.getByRole('heading', { name: 'Cadence Indoor Cycling a...' })).toBeVisible()
})

test('corporate rates: a city is looked up until it is found, and the newest search wins', async ({ page, fault, uncaught }) => {
  const [searches, lookUps] = [calls(page, 'GetFacilitiesWithCoords'), calls(page, 'GeocodeFromAddress')]
  await page.goto('/corporate-rates')
  await expect(map(page).getByRole('button', { name: 'Ironwood Fitness' })).toBeVisible()
  await page.getByPlaceholder('Search by name').fill('yoga')
  await page.getByPlaceholder('City or zip code').fill('Lake Oswego')
  // Only the first lookup is refused. Pressing Search with the same text has to ask again, so a
  // failure must not be remembered as the answer for that city.
  await fault({ service: 'CorporateRates\\GeocodeFromAddress', kind: 'refuse' })
  await answered(page, 'GeocodeFromAddress', () => page.keyboard.press('Enter'))
  await expect(page.getByRole('alert')).toHaveText('We could not find "Lake Oswego".')
  await answered(page, 'GetFacilitiesWithCoords', () => page.getByRole('button', { name: 'Search' }).click())
  expect(lookUps).toMatchObject([{ address: 'Lake%20Oswego' }, { address: 'Lake%20Oswego' }])
  // Skipping the search of the first load leaves exactly one: the refused lookup must not have
  // started a search of its own.
  expect(searches.slice(1)).toMatchObject([{ lat: 45.4206749, keywords: 'yoga' }])

  let release = () => {}
  // Holds back the next search and lets later ones through. The route stays open until `release`
  // is called, and the handler itself returns nothing to wait for.
  await page.route('**/GetFacilitiesWithCoords', (route) => void (release = () => void route.continue()), { times: 1 })
  const [late] = await Promise.all([page.waitForRequest(/GetFacilitiesWithCoords$/), drag(page)])
  await page.getByPlaceholder('Search by name').fill('boxing')
  await answered(page, 'GetFacilitiesWithCoords', () => page.keyboard.press('Enter'))
  // The older search is answered only after the newer one is shown. Waiting until its reply has
  // fully arrived gives it the chance to overwrite the list, which must still hold the boxing club
  // alone.
  release()
  await (await late.response())!.finished()
  await page.getByRole('button', { name: 'List' }).click()
  await expect(page.getByRole('main').getByRole('heading')).toHaveText(['Corporate Rates', 'Corner Boxing'])

  await page.getByRole('button', { name: 'Map', exact: true }).click()
  await fault({ service: 'CorporateRates\\GetFacilitiesWithCoords', kind: 'null' })
  await page.getByRole('button', { name: 'Search' }).click()
  await expect(page.getByRole('alertdialog')).toContainText('We could not search just now.')
  await page.getByRole('button', { name: 'OK' }).click()
  await page.getByRole('button', { name: 'List' }).click()
  // After a failed search the list says so and does not pass off the earlier results as new ones.
  await expect(page.getByText('This could not be loaded')).toBeVisible()
  // Setting the length empties the array itself, so whoever else holds it finds it empty too.
  uncaught.length = 0
})

test('the corporate rates get their map back after a script that failed', async ({ page }) => {
  await page.route(/tileMaps/, (route) => route.abort())
  await page.goto('/corporate-rates')
  await page.getByRole('button', { name: 'Map', exact: true }).click()
  // The block has to be lifted before the button is pressed, or the second attempt would fail like
  // the first. The page itself is not reloaded.
  await page.unroute(/tileMaps/)
  await page.getByRole('button', { name: 'Try Again' }).click()
  await expect(page.getByRole('application').getByRole('button', { name: /Ironwood Fitness/ })).toBeVisible()
})

test('Back from a category finds the search and the map as they were', async ({ page }) => {
  // Under the mask of the first load the field takes no text, and `fill` doesn't notice.
  await answered(page, 'GetDiscounts', () => page.goto('/discounts'))
  await page.getByRole('textbox', { name: 'Search' }).fill('fit')
  await answered(page, 'GetDiscounts', () => page.keyboard.press('Enter'))
  await page.getByRole('button', { name: 'View Map' }).click()
  await page.getByRole('navigation', { name: 'Categories' }).getByRole('link').first().click()
  // The category begins with an empty field, so the text found after going back was restored and
  // not simply left standing.
  await expect(page.getByRole('textbox', { name: 'Search' })).toHaveValue('')
  await page.goBack()
  await expect(page.getByRole('textbox', { name: 'Search' })).toHaveValue('fit')
  await expect(page.locator('#discountsMap')).toBeVisible()
})

for (const missing of ['key', 'script']) {
  test(`without the ${missing} of the maps both searches give their lists`, async ({ page }) => {
    if (missing === 'script') await page.route(/tileMaps/, (route) => route.abort())
    else {
      await page.route('**/drovane/Menu', async (route) => {
        const reply = await (await route.fetch()).json()
        // Only `Config` is emptied and the rest of the reply stays real, so the page works as
        // usual apart from the settings it lacks.
        await route.fulfill({ json: { ...reply, payload: { ...reply.payload, Config: {} } } })
      })
    }
    await page.goto('/corporate-rates')
    await expect(page.getByRole('heading', { name: 'Ironwood Fitness' })).toBeVisible()
    // A map that never comes must not leave the page waiting under its mask.
    await unmasked(page)
    await page.goto('/discounts')
    await expect(tile(page, 'Ironwood Fitness')).toBeVisible()
    // Without the key the map is not even offered, so the test ends here. Without the script the
    // button is there, and pressing it must give a message and leave the list in place.
    if (missing === 'key') return expect(page.getByRole('button', { name: 'View Map' })).toBeHidden()
    await page.getByRole('button', { name: 'View Map' }).click()
    await expect(page.getByText('The map could not be loaded.')).toBeVisible()
    await expect(tile(page, 'Ironwood Fitness')).toBeVisible()
  })
}
