/*
 * Edits the providers of discounts at the workstation and checks what is stored and what members
 * then see. Every test signs in as staff first; deal finds a discount by its place on the page,
 * and save presses the button and returns the server's reply. Places shift when a discount is
 * removed or added, so a number stands for whichever deal is there at that moment. The tests cover
 * the audience of each deal, the location on the map, and two people saving the same provider.
 */
import type { Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { gridIn } from './grid'
import { signIn } from './sign-in'
import { button, closeAlert, drag, workstation } from './workstation'

test.use({ viewport: { width: 1280, height: 800 } })
test.beforeEach(({ page }) => signIn(page, 'staff@example.com'))

const deal = (page: Page, number: number) => page.getByRole('group', { name: `Discount ${number}` })
/**
 * Begins to wait for the reply before it clicks, so that a quick answer isn't missed. The first
 * entry of the pair is the response, and its JSON is what callers get.
 */
const save = async (page: Page) =>
  (await Promise.all([page.waitForResponse(/SaveDiscountAffiliate$/), button(page, 'Save').click()]))[0].json()

test('each deal keeps its own audience and place, and members get only theirs', async ({ page, port, browser, baseURL }) => {
  // Triples the time limit, as the test goes through both the workstation and a member's pages.
  test.slow()
  const tick = (number: number, name: string) =>
    deal(page, number).getByRole('checkbox', { name: `Brightwater Foods: ${name}`, exact: true })
  await page.goto(workstation(port, 'discounts'))
  await gridIn(page).cell('Ironwood Fitness', 'Name').click()
  await expect(deal(page, 3)).toBeVisible()
  // Deal 1 gets both groups, deal 2 Production and deal 3 Offices. When deal 1 is removed, the
  // others move up: place 1 should then have Production and place 2 Offices.
  for (const [number, group] of [
    [1, 'Production'],
    [1, 'Offices'],
    [2, 'Production'],
    [3, 'Offices'],
  ] as const)
    await tick(number, group).check()
  await deal(page, 1).getByRole('button', { name: 'Remove this discount' }).press('Enter')
  // The button that was pressed is gone with its deal. Keyboard users must not lose their place,
  // so the focus goes to the same button of the deal that moved up.
  await expect(deal(page, 1).getByRole('button', { name: 'Remove this discount' })).toBeFocused()

  await button(page, 'Add Discount').click()
  await expect(button(page, 'Save')).toBeDisabled()
  await deal(page, 3).getByRole('textbox', { name: 'Discount Name' }).fill('Rainy day pass')
  await expect(deal(page, 3)).toContainText('A discount needs to be saved before you can cyber filter it.')
  await deal(page, 3).getByRole('button', { name: 'Add Location' }).click()
  await deal(page, 3).getByRole('textbox', { name: 'City' }).fill('Seattle')
  await expect(deal(page, 3).getByRole('spinbutton', { name: 'Whitelist ID' })).toHaveCount(0)
  await save(page)
  // Place 3 belonged to the deal with Offices ticked before the removal. The new deal in that
  // place must not inherit the tick, neither on screen nor through saving.
  await expect(tick(3, 'Offices')).not.toBeChecked()
  await expect(deal(page, 3)).toContainText('Default instructions will be used.')
  // Loads the page anew, so the ticks below come from the server and not from what was left in the
  // form.
  await page.reload()
  for (const [number, own, other] of [
    [1, 'Production', 'Offices'],
    [2, 'Offices', 'Production'],
  ] as const) {
    await expect(tick(number, own)).toBeChecked()
    await expect(tick(number, other)).not.toBeChecked()
  }

  const phone = await browser.newPage({ baseURL, viewport: { width: 390, height: 800 } })
  await signIn(phone, 'member@example.com')
  await phone.goto('/discounts')
  await phone.getByRole('link', { name: /Ironwood Fitness/ }).click()
  await expect(phone.getByRole('heading', { name: 'Ironwood Fitness', exact: true, level: 1 })).toBeVisible()
  // None of the three may show for this member: two are not meant for them, or not for this place.
  // The heading is awaited first, since an empty page would pass too.
  await expect(phone.getByText(/Rainy day pass|Three sessions|Bring a friend/)).toHaveCount(0)
  await phone.goBack()
  await button(phone, 'Portland, OR').click()
  await phone.getByRole('combobox', { name: 'Zip Code, Neighborhood, City' }).fill('Seattle')
  await phone.getByRole('option').first().click()
  // Ironwood Fitness is in the list for Portland as well, so the test waits for a provider from
  // Seattle before it clicks; otherwise it could open the old entry.
  await expect(phone.getByRole('link', { name: /Rainier Rock Club/ })).toBeVisible()
  await phone.getByRole('link', { name: /Ironwood Fitness/ }).click()
  await expect(phone.getByText('Tell Ironwood Fitness that you come from Kestrova.')).toBeVisible()
})

test('a new provider gets a circle on the map', async ({ page, port }) => {
  await page.goto(workstation(port, 'discounts/new'))
  await page.getByRole('textbox', { name: 'Affiliate Name' }).fill('Paddle Shed')
  await page.getByRole('combobox', { name: 'Category' }).click()
  await page.getByRole('option', { name: 'Swimming' }).click()
  // The space makes the address invalid, which has to block saving. The field is cleared again
  // afterwards, as it may stay empty.
  await page.getByRole('textbox', { name: 'Affiliate URL' }).fill('paddle shed')
  await expect(button(page, 'Save')).toBeDisabled()
  await page.getByRole('textbox', { name: 'Affiliate URL' }).clear()

  await button(page, 'Add Location').click()
  const set = page.getByRole('group', { name: 'Location 1' })
  await set.getByRole('textbox', { name: 'Location on a Map' }).click()
  await button(page, 'Put the marker in the middle').click()
  await expect(set).toContainText('Radius: 1,000 m')
  await set.getByRole('combobox', { name: 'Search' }).fill('Se')
  await expect(page.getByRole('option')).toHaveText([/Sellwood/])
  await page.getByRole('option').click()
  // Pulls the edge of the circle 60 pixels to the right, which must widen it from 1,000 m to more
  // than 10,000 m.
  await drag(page, set.getByTitle('Radius'), 60, 0)
  // Moves the marker 40 pixels down, that is to the south, so the stored latitude has to be
  // smaller. The address found by the search stays as it was.
  await drag(page, set.getByTitle('Sellwood'), 0, 40)
  expect(await seriousFaults(page)).toEqual([])
  const [stored] = (await save(page)).payload.DiscountLocations
  // The location was added to the provider and not to one of its deals, hence no DiscountID.
  expect(stored).toMatchObject({ DiscountID: null, DisplayAddress: 'Sellwood, Portland, OR 97202' })
  expect(stored.Radius).toBeGreaterThan(10_000)
  expect(stored.Lat).toBeLessThan(45.42)
  await expect(page).toHaveURL(/discounts\/\d+$/)
  // Compares the screen with the stored radius, so the page must show what the server kept, with
  // the same grouping of digits.
  await expect(set).toContainText(`Radius: ${stored.Radius.toLocaleString('en-US')} m`)
})

test('two people who change one provider lose and double nothing, also after a lost reply', async ({ page, port, fault }) => {
  const colleague = await page.context().newPage()
  // Both screens load the provider and add a fourth deal before either saves, so both start from
  // the same three deals.
  for (const screen of [page, colleague]) {
    await screen.goto(workstation(port, 'discounts'))
    await gridIn(screen).cell('Ironwood Fitness', 'Name').click()
    await expect(deal(screen, 3)).toBeVisible()
    await button(screen, 'Add Discount').click()
  }
  const name = (screen: Page, number: number) => deal(screen, number).getByRole('textbox', { name: 'Discount Name' })
  await name(colleague, 1).fill('Renamed by a colleague')
  await name(colleague, 4).fill('Added by a colleague')
  await save(colleague)

  await name(page, 4).fill('Added here')
  await fault({ service: 'Workstation\\SaveDiscountAffiliate', kind: 'lost' })
  // Pressed directly, because save would try to read a reply, and this one is lost.
  await button(page, 'Save').click()
  await closeAlert(page, 'We could not tell whether that worked.')
  const { payload } = await save(page)
  // Three deals and one from each person make five. A sixth would mean that the lost save was
  // stored twice, and a missing name that one person overwrote the other. The untouched first deal
  // here takes over the colleague's new name.
  expect(payload.Discounts.map((each: { Name: string }) => each.Name)).toEqual([
    'Renamed by a colleague',
    expect.any(String),
    expect.any(String),
    'Added here',
    'Added by a colleague',
  ])
  await expect(name(page, 1)).toHaveValue('Renamed by a colleague')
  await expect(name(page, 5)).toHaveValue('Added by a colleague')
})
