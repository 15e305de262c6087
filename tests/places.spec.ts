/*
 * Checks the staff's tools for places and manually entered activities, and what they mean for a
 * member on a phone. The page given to a test belongs to staff, signed in before each test; a
 * member gets a page from the browser with a session of its own, so both can act in turn. On the
 * phone, place and time are simulated, which lets hours pass at once. A change made by staff is
 * confirmed by its response before the phone looks for its effect.
 */
import type { Browser, Locator, Page } from '@playwright/test'
import { cornersOf } from '#contract/Places'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { gridIn } from './grid'
import { signIn } from './sign-in'
import { button, closeAlert, drag, workstation } from './workstation'

test.use({ viewport: { width: 1280, height: 800 } })
test.beforeEach(({ page }) => signIn(page, 'staff@example.com'))

const atHome = { latitude: 45.4815, longitude: -122.5862, accuracy: 30 }
const map = (page: Page) => page.getByRole('application', { name: 'Map' })
const pin = (page: Page, title: string | RegExp) => map(page).getByTitle(title)
const nearby = (page: Page) => page.getByRole('table', { name: 'Nearby Locations' }).locator('tbody tr')
const complete = (row: Locator) => row.getByRole('button', { name: 'Complete' })
/**
 * Gives the response to the save, from which callers read the stored place. The wait is started
 * ahead of the click so that a quick reply is not missed.
 */
const save = async (page: Page) => (await Promise.all([page.waitForResponse(/SaveActivityWhitelist$/), button(page, 'Save').click()]))[0]

async function memberAtHome(browser: Browser, baseURL?: string) {
  const phone = await browser.newPage({ baseURL, viewport: { width: 390, height: 800 } })
  await signIn(phone, 'member@example.com')
  // Runs at every load of the page. `??=` sets the place just once, so a later load does not
  // overwrite what the simulator has stored since.
  await phone.addInitScript((place) => (sessionStorage.simulator ??= JSON.stringify({ location: { place } })), atHome)
  return phone
}

/**
 * The number is handed over as an argument, because the function runs in the browser and cannot
 * see this one's variables.
 */
const passes = (phone: Page, minutes: number) => phone.evaluate((minutes) => window.simulator!.send('timePasses', { minutes }), minutes)
const posted = (phone: Page) => phone.waitForResponse((response) => response.url().endsWith('/ajax/drovane/'))

test('a typed-in gym is added and credited in one step, and then offered until it is switched off', async ({
  page,
  port,
  browser,
  baseURL,
  fault,
}) => {
  // Triples the time limit, as this test goes back and forth between two sessions.
  test.slow()
  const phone = await memberAtHome(browser, baseURL)
  await phone.goto('/add-activity/geo/1')
  await phone.getByRole('textbox', { name: "Enter Your Facility's Name" }).fill('Garage Barbell')
  await button(phone, 'Add Activity').click()
  await button(phone, 'OK').click()
  await expect(phone.getByRole('timer')).toBeVisible()
  // Goes a minute past the three hours at which the timer stops.
  await passes(phone, 181)
  await expect(phone.getByText('72 hours')).toBeVisible()

  await page.goto(workstation(port, 'manual_activities'))
  await expect(gridIn(page).rows).toHaveCount(6)
  await gridIn(page).cell('Garage Barbell', 'Title').click()
  await expect(page.getByText('No nearby whitelist items found')).toBeVisible()
  // Nothing is typed: the search runs with the text that the box already holds.
  await map(page).locator('..').getByRole('textbox', { name: 'Search' }).press('Enter')
  await pin(page, /^Garage Barbell Club/).press('Enter')
  await button(page, 'Add this place').click()
  await expect(page.getByRole('textbox', { name: 'Street Address' })).toHaveValue('6120 SE Woodstock Blvd')
  await page.getByLabel('Title (no + symbols)').fill('Garage Barbell Club')

  // The place is saved and the credit fails, two steps behind one button. Pressing it again has to
  // finish the second without adding the place twice.
  await fault({ service: 'Workstation\\AcceptManualActivity', kind: 'status', status: 500 })
  await button(page, 'Save & Associate').click()
  await closeAlert(page, 'The place is saved.')
  // The address now belongs to the saved place; further down, the link on the map has to lead back
  // to it.
  const editor = page.url()
  await fault({ service: 'Workstation\\AcceptManualActivity', kind: 'lost' })
  await button(page, 'Save & Associate').click()
  await expect(page.getByText('Credited at Garage Barbell Club.')).toBeVisible()
  // One row after two presses: the place exists once.
  await expect(nearby(page)).toHaveCount(1)

  await phone.goto('/timeline')
  // The pattern would match the typed name as well, so the single exact text proves that the entry
  // goes by the new title.
  await expect(phone.getByText(/Garage Barbell/)).toHaveText(['Garage Barbell Club'])
  await phone.getByText('Garage Barbell Club').click()
  await expect(phone.getByText('$2.50')).toBeVisible()
  await phone.goto('/add-activity/geo/1')
  await expect(phone.getByRole('checkbox', { name: /Garage Barbell Club/ })).toHaveCount(1)

  await pin(page, /^Garage Barbell Club/).press('Enter')
  await map(page).getByRole('link', { name: /^\d+$/ }).click()
  await expect(page).toHaveURL(editor)
  await expect(page.getByText(/1 checkin ending on/)).toBeVisible()
  await expect(button(page, 'Save & Associate')).toHaveCount(0)
  await page.getByRole('checkbox', { name: 'Active' }).uncheck()
  // The phone reloads only after the save has been answered; earlier it could still be offered the
  // place.
  await save(page)
  await phone.reload()
  await expect(phone.getByText("We can't find any locations near you.")).toBeVisible()
})

test('a review measures from the marker, and sends only the reason that was just chosen', async ({ page, port, fault }) => {
  await page.goto(workstation(port, 'manual_activities/1'))
  await expect(nearby(page).first()).toContainText('Capitol Strength')
  await expect(page.getByRole('img', { name: 'Filtered (Whitelist ID: 23)' })).toBeVisible()
  expect(await seriousFaults(page)).toEqual([])
  // Moving the check-in marker changes the distances, so another place becomes the nearest.
  await drag(page, pin(page, 'Check-in'), -20, 90)
  await expect(nearby(page).first()).toContainText('Mill Street Pool')
  await pin(page, /^\d{4}-/).click()
  await expect(map(page)).toContainText('Employee Search Result')
  await page.keyboard.press('Escape')

  const rejections: unknown[] = []
  page.on('request', (request) => request.url().endsWith('RejectManualActivity') && rejections.push(request.postDataJSON()))
  // Opens the menu of reasons and leaves it without a choice. It is called after a refusal and
  // again on another activity, to show that this sends nothing and that no earlier reason is sent
  // along.
  async function openAndClose() {
    await button(page, 'Email & Reject').click()
    await expect(page.getByRole('menuitem', { name: 'Not Verifiable' })).toBeVisible()
    await page.keyboard.press('Escape')
    await expect(page.getByRole('menuitem')).toHaveCount(0)
  }
  await fault({ service: 'Workstation\\RejectManualActivity', kind: 'refuse', message: 'Not now.' })
  await button(page, 'Email & Reject').click()
  await expect(page.getByRole('menuitem', { name: /residential/ })).toHaveCount(0)
  await page.getByRole('menuitem', { name: 'Cardio activity' }).click()
  await closeAlert(page, 'Not now.')
  await openAndClose()

  // Completing from the history counts as a rejection of its own kind, "AlreadyCredited", without
  // a choice from the menu.
  await complete(page.getByRole('table', { name: 'Employee Activity History' })).click()
  await expect(page.getByRole('table').getByText('Already Credited')).toBeVisible()
  await expect(button(page, 'Complete')).toHaveCount(0)

  await page.goto(workstation(port, 'manual_activities/2'))
  await expect(nearby(page).first()).toContainText('Mill Street Pool')
  await openAndClose()
  await complete(nearby(page).first()).click()
  await expect(button(page, 'Unwork')).toBeVisible()
  // The length of the list is compared too: three choices gave three requests, and opening the
  // menu added none.
  expect(rejections).toMatchObject([
    { id: '1', code: 'ManualActivityRejected-Cardio' },
    { id: '1', code: 'AlreadyCredited' },
    { id: '2', code: 'ManualActivityRejected-LocationDeactivated' },
  ])
})

test('a member who walks 400 m inside an outline drawn here stays checked in', async ({ page, port, browser, baseURL }) => {
  await page.goto(workstation(port, 'whitelist/1'))
  await button(page, 'Draw Outline').click()
  const { width, height } = (await map(page).boundingBox())!
  // The corners are set out from the middle of the map, so they do not depend on its size.
  const [x, y] = [width / 2, height / 2]
  for (const position of [
    { x: x - 120, y: y - 80 },
    { x: x - 120, y: y + 80 },
    { x: x + 150, y },
  ])
    await map(page).click({ position })
  // A click on the first corner closes the outline, after which the button to draw one comes back.
  await pin(page, 'Corner 1').click()
  await expect(button(page, 'Draw Outline')).toBeVisible()
  // Pulls the eastern corner 130 pixels further out, to make room for the walk.
  await drag(page, pin(page, 'Corner 3'), 130, 0)
  const { TextBoundingBox } = (await (await save(page)).json()).payload
  // Three corners, latitude before longitude, and the first is not repeated at the end.
  expect(TextBoundingBox).toMatch(/^POLYGON\(\((45\.\d+ -122\.\d+,){2}45\.\d+ -122\.\d+\)\)$/)
  // At this latitude a degree of longitude is about 78,000 m, so 400 m are some 0.0051 degrees to
  // the east. The latitude is that of the eastern corner, where the outline reaches furthest.
  const farEnd = { latitude: cornersOf(TextBoundingBox)[2]!.lat, longitude: -122.6702 + 400 / 78_000, accuracy: 10 }

  const phone = await browser.newPage({ baseURL, viewport: { width: 390, height: 800 } })
  await signIn(phone, 'member@example.com')
  await phone.goto('/add-activity/geo/1')
  await phone.getByRole('checkbox', { name: /Riverside Gym/ }).check()
  await Promise.all([posted(phone), button(phone, 'Add Activity').click()])
  await expect(phone.getByRole('timer')).toBeVisible()
  // Minutes that pass before the phone has told where it is would count as time outside.
  const untilTold = (step: Promise<void>) => Promise.all([posted(phone), phone.waitForResponse(/UpdateGeoActivity$/), step])
  // The step has already begun when it is handed over, but the waits are set up in the same turn,
  // before any response can be handled.
  await untilTold(passes(phone, 5))
  await untilTold(phone.evaluate((place) => window.simulator!.send('locationChanges', { place }), farEnd))
  await untilTold(passes(phone, 10))
  // 5 minutes before the walk and 10 after it: none was lost by moving.
  await expect(phone.getByRole('timer')).toHaveText(/^15:\d\d$/)
  await passes(phone, 170)
  // 15 + 170 would be 185 minutes, but the timer ends at three hours.
  await expect(phone.getByRole('timer')).toHaveText('03:00:00')
})

test('the editor marks what is missing, drops "Always Approve" with the employer, and names a duplicate before it merges', async ({
  page,
  port,
}) => {
  await page.goto(workstation(port, 'whitelist'))
  await button(page, 'Add New').click()
  await button(page, 'Save').click()
  await expect(page.getByText('Required.')).toHaveCount(6)
  await expect(button(page, 'Merge a Duplicate')).toHaveCount(0)
  await map(page).dblclick()
  await button(page, 'Use this place').click()
  // The chosen place fills in five of the six required fields.
  await expect(page.getByText('Required.')).toHaveCount(1)

  await page.goto(workstation(port, 'whitelist/23'))
  const [employer, alwaysApprove] = [
    page.getByRole('spinbutton', { name: 'Employer ID' }),
    page.getByRole('checkbox', { name: 'Always Approve' }),
  ]
  await expect(alwaysApprove).toBeChecked()
  // Without an employer "Always Approve" has no ground. Entering one again further down must not
  // bring the tick back.
  await employer.clear()
  await page.getByRole('combobox', { name: 'Primary Categories' }).fill('yo')
  await page.getByRole('option', { name: 'Yoga' }).click()
  await page.getByRole('combobox', { name: 'Google Places ID' }).click()
  await page.getByRole('option', { name: /Capitol Strength.*\d+ m \| 0\.\d{3} mi away/ }).click()
  await page.getByRole('textbox', { name: 'Yelp ID' }).click()
  await expect(page.frameLocator('#YelpSearch').getByRole('heading', { level: 1 })).toContainText('Marion Seed Staff Gym 300 Orchard Ln')
  // Saved as '0100001': the second and the last position are set, so the week begins with Monday,
  // whatever the order of the ticks.
  for (const name of ['Sunday', 'Tuesday']) await page.getByRole('checkbox', { name }).check()
  // The search frame belongs to the Yelp field and goes once work continues elsewhere.
  await expect(page.locator('#YelpSearch')).toHaveCount(0)
  await page.getByLabel('Opens at').fill('06:30')
  expect((await (await save(page)).json()).payload).toMatchObject({
    GoogleID: 'place-capitol-strength',
    PrimaryCategory: { Category: 'Yoga' },
    DaysOfWeek: '0100001',
    StartTime: '06:30',
  })
  await employer.fill('1')
  await expect(alwaysApprove).not.toBeChecked()
  expect(await seriousFaults(page)).toEqual([])

  await button(page, 'Merge a Duplicate').click()
  await page.getByRole('spinbutton', { name: 'Dup Whitelist ID' }).fill('23')
  // 23 is the place being edited, which cannot be merged into itself.
  await expect(button(page, 'Merge and Delete')).toBeDisabled()
  await page.getByRole('spinbutton', { name: 'Dup Whitelist ID' }).fill('21')
  await button(page, 'Merge and Delete').click()
  // The question names the duplicate that belongs to 21, so a mistyped number can be noticed
  // before anything is deleted.
  await expect(page.getByRole('alertdialog')).toContainText('Capitol Strength, 410 Mill St')
  await button(page, 'Yes').click()
  await expect(page.getByText(/3 checkins ending on/)).toBeVisible()
})
