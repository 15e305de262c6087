/*
 * Plays through stays at a facility on a simulated phone: checking in, leaving, reaching the cap,
 * logging out, losing the connection and being refused a permission. The phone fixture moves time
 * and place and sends the app to the background or offline, while the tests watch the screen and
 * the requests of the page. Most stays begin with checkIn. Tests that expect silence start
 * collecting requests only after the last one that is allowed, and let time pass or load a page
 * before they look.
 */
import type { Page } from '@playwright/test'
import type { SimulatedLocation } from '#contract/deviceLocation'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

/**
 * This spot is out of reach of the facilities: moving here ends a stay, and a refresh here finds
 * no locations.
 */
const atHome: SimulatedLocation = { place: { latitude: 45.4815, longitude: -122.5862, accuracy: 30 } }
const add = (page: Page) => page.getByRole('button', { name: 'Add Activity' })
const ok = (page: Page) => page.getByRole('button', { name: 'OK' }).click()
/**
 * Resolves with the next matching reply, so it must be started together with the step that causes
 * it, never after.
 */
const posted = (page: Page) => page.waitForResponse((response) => response.url().endsWith('/ajax/drovane/'))

/**
 * Returns only when the timer runs below one minute, so the tests can add their own minutes to a
 * start at about zero.
 */
async function checkIn(page: Page) {
  await page.goto('/add-activity/geo/1')
  await page.getByRole('checkbox', { name: /Riverside Gym/ }).check()
  await Promise.all([posted(page), add(page).click()])
  await expect(page.getByRole('timer')).toHaveText(/^00:\d\d$/)
}

/** What has gone to addresses that end so since. */
function sent(page: Page, ending: string) {
  // The array goes on filling after the return, so a test calls this before the steps it watches
  // and reads the array at the end. Requests made before the call are not in it.
  const bodies: Record<string, unknown>[] = []
  page.on('request', (request) => request.url().endsWith(ending) && bodies.push(request.postDataJSON()))
  return bodies
}

test.beforeEach(({ page }) => signIn(page, 'member@example.com'))

for (const app of ['open', 'in the background', 'closed']) {
  test(`who stays away for two minutes is checked out as of leaving, with the app ${app}`, async ({ page, phone }) => {
    await checkIn(page)
    const updates = sent(page, 'UpdateGeoActivity')
    if (app === 'in the background') await phone.send('pause')
    // Another page in the same tab ends the app's own code, while the simulated phone goes on.
    if (app === 'closed') await page.goto('/sandbox/closed')
    await Promise.all([posted(page), phone.send('timePasses', { minutes: 25 })])
    await Promise.all([posted(page), phone.send('locationChanges', atHome)])
    // Ten minutes are more than the two that lead to the check-out. The timer must still show
    // about 25 and not 35, as the stay ends with the leaving.
    await phone.send('timePasses', { minutes: 10 })
    if (app === 'in the background') await phone.send('resume')
    if (app === 'closed') await page.getByRole('link', { name: 'Open Kestrova' }).click()

    await expect(page.getByRole('status').filter({ hasText: "Looks like you're done!" })).toContainText('you still earned credit')
    // The server stamps the start in whole seconds.
    await expect(page.getByRole('timer')).toHaveText(/^(24:59|25:\d\d)$/)
    await expect(page.getByRole('link', { name: 'check in' })).toBeHidden()
    // The page itself may report the end once at most, and not at all when it was closed during
    // the stay.
    expect(updates.filter(({ completed }) => completed === '1')).toHaveLength(app === 'closed' ? 0 : 1)
  })
}

test('who leaves without a connection reads of the credit as soon as it is back', async ({ page, phone }) => {
  await checkIn(page)
  await phone.send('timePasses', { minutes: 3 })
  await phone.send('offline')
  await phone.send('timePasses', { minutes: 20 })
  // The leaving happens while offline, so nothing can be credited until the connection is back.
  await phone.send('locationChanges', atHome)
  await phone.send('timePasses', { minutes: 10 })
  await expect(page.getByText('Connecting to Kestrova...')).toBeVisible()
  await phone.send('online')
  // The credit may take up to eight seconds to appear after the connection returns.
  await expect(page.getByText('$2.50')).toBeVisible({ timeout: 8000 })
})

test('who stays to the cap earns, and is followed no further', async ({ page, phone }) => {
  await checkIn(page)
  await phone.send('timePasses', { minutes: 181 })
  await expect(page.getByRole('status').filter({ hasText: 'Way to go!' })).toBeVisible()
  await expect(page.getByText('$2.50')).toBeVisible()
  // Collecting starts once the credit is shown, so the posts that belong to the stay don't count.
  const posts = sent(page, '/ajax/drovane/')
  await phone.send('locationChanges', atHome)
  await page.getByRole('link', { name: 'Timeline' }).last().click()
  // The check of the posts below doesn't retry, so the new page is waited for first; a post that
  // came late would otherwise be overlooked.
  await expect(page).toHaveURL(/timeline/)
  expect(posts).toEqual([])
})

test('a stay that reached the cap while the app was closed is followed no further, also after a restart', async ({ page, phone }) => {
  await checkIn(page)
  await page.goto('/sandbox/closed')
  await phone.send('timePasses', { minutes: 185 })
  // The reopened app still reports the end of the stay. Only after the reply to that must there be
  // silence.
  await Promise.all([page.waitForResponse(/UpdateGeoActivity$/), page.goto('/timeline')])
  const posts = sent(page, '/ajax/drovane/')
  await phone.send('locationChanges', atHome)
  await phone.send('timePasses', { minutes: 10 })
  await page.goto('/dashboard/')
  await expect(page.locator('#timeline-card')).toContainText('Riverside Gym')
  await phone.send('timePasses', { minutes: 10 })
  // The reload starts the app anew, which must not take up the finished stay again.
  await page.reload()
  await expect(page.locator('#timeline-card')).toBeVisible()
  expect(posts).toEqual([])
})

test('after a log-out the phone moves on, and nothing is posted', async ({ page, phone }) => {
  await checkIn(page)
  // The service has outlived the app, whose tracker doesn't run.
  await page.goto('/my-account')
  await page
    .getByRole('main')
    .getByText(/Log ?out/i)
    .click()
  // The login page shows that the log-out is through; what is sent from here on would belong to
  // nobody.
  await expect(page).toHaveURL(/login/)
  const posts = sent(page, '/ajax/drovane/')
  await phone.send('locationChanges', atHome)
  await phone.send('timePasses', { minutes: 10 })
  await page.reload()
  await expect(page.getByRole('textbox').first()).toBeVisible()
  expect(posts).toEqual([])
})

test('a blocked facility adds nothing, and a typed name survives a lost reply and a call', async ({ page, phone, fault }) => {
  await page.goto('/add-activity/geo/1')
  await expect(add(page)).toBeDisabled()
  await page.getByRole('checkbox', { name: /Steel Bridge Spa/ }).check()
  expect(await seriousFaults(page)).toEqual([])
  const adds = sent(page, 'AddGeoActivity')
  await add(page).click()
  await expect(page.getByRole('alertdialog')).toContainText('Spa visits are not part of your program.')
  await ok(page)

  // Away from the facilities the list is empty, which leaves the name to be typed.
  await phone.send('locationChanges', atHome)
  await page.getByRole('button', { name: 'Refresh' }).click()
  await expect(page.getByText("We can't find any locations near you.")).toBeVisible()
  await page.getByRole('textbox', { name: "Enter Your Facility's Name" }).fill('Garage Barbell Club')
  await fault({ service: 'AddActivity\\AddGeoActivity', kind: 'lost' })
  await add(page).click()
  await ok(page)
  // Pause and resume stand for a call that comes in. The name isn't typed again afterwards, so the
  // second request shows whether it was kept.
  await phone.send('pause')
  await phone.send('resume')
  await add(page).click()
  await expect(page.getByRole('alertdialog')).toContainText('We will look at Garage Barbell Club')
  await ok(page)
  await expect(page.getByRole('timer')).toBeVisible()
  // An array has to match in length too. There are two requests, the one with the lost reply and
  // its repetition, so the tap on the blocked facility has sent none, although collecting began
  // before it.
  expect(adds).toMatchObject(Array(2).fill({ activityWhitelistID: 0, isManualActivity: true, title: 'Garage Barbell Club', lat: 45.4815 }))
})

test('who asks again from another spot after a lost reply gets the stay that runs', async ({ page, phone, fault }) => {
  const pick = () => page.getByRole('checkbox', { name: /Riverside Gym/ }).check()
  await page.goto('/add-activity/geo/1')
  await pick()
  await fault({ service: 'AddActivity\\AddGeoActivity', kind: 'lost' })
  await add(page).click()
  await ok(page)
  await phone.send('locationChanges', { place: { latitude: 45.5232, longitude: -122.6703, accuracy: 30 } })
  await page.getByRole('button', { name: 'Refresh' }).click()
  // The refresh has dropped the choice, so the facility must be ticked again before the button
  // works.
  await expect(add(page)).toBeDisabled()
  await pick()
  await add(page).click()
  // The repeated request must lead to the running stay and not to an error, though it comes from
  // another place.
  await expect(page.getByRole('timer')).toHaveText(/^00:\d\d$/)
})

test('a restricted iPhone keeps the steps for that, also when a check fails', async ({ page, phone }) => {
  // The answers are set before the page loads, because the app asks the phone when the screen
  // opens.
  await phone.answers({ device: { platform: 'ios', version: '17.5' }, location: { status: 'restricted', fails: 'wifiIsOn' } })
  await page.goto('/add-activity/geo/1')
  await expect(page.getByRole('alertdialog')).toContainText('All permissions are restricted')
  await ok(page)
  await expect(page.getByRole('heading', { name: 'Permission Access is Restricted' })).toBeVisible()
  expect(await seriousFaults(page)).toEqual([])
  await expect(page.getByRole('heading', { name: 'Please enable Location Services' })).toBeHidden()
  await page.getByRole('button', { name: 'Try Again' }).click()
  await expect(page).toHaveURL(/dashboard/)
})

test('an Android 13 that keeps "while in use" is shown the way to the settings', async ({ page, phone }) => {
  // The phone answers the request for constant access with access while in use only, and its Wi-Fi
  // is off, so both hints are due.
  await phone.answers({ device: { platform: 'android', version: '13' }, location: { always: 'grantedWhenInUse', wifiOff: true } })
  await page.goto('/add-activity/geo/1')
  await expect(page.getByText('Select "Allow all the time"')).toBeVisible()
  await expect(page.getByRole('heading', { name: 'Please check Wi-Fi is enabled' })).toBeVisible()
  await page.getByRole('button', { name: 'Open App Settings' }).click()
  // The simulator lives in the page and counts how often the settings were opened; one tap must
  // open them once.
  expect(await page.evaluate(() => window.simulator!.answers.location!.settingsOpened)).toBe(1)
})

test('the registered device logs its position once, and asks for no permission to do so', async ({ page, phone }) => {
  // Loads the dashboard and returns the body of the log request that this causes. The wait for the
  // request comes first in the list, hence the index 0.
  const logged = async () => (await Promise.all([page.waitForRequest(/LogLocation$/), page.goto('/dashboard/')]))[0].postDataJSON()
  // No position is known yet, and none may be asked for, so the request goes out with nulls. The
  // time carries its offset, as in T08:15:30-08:00.
  expect(await logged()).toMatchObject({
    employeeMobileDeviceID: expect.any(Number),
    lat: null,
    long: null,
    time: expect.stringMatching(/T[\d:]{8}[+-]\d\d:\d\d$/),
  })
  // With access granted while in use, the next load sends the real position.
  await phone.send('locationChanges', { status: 'grantedWhenInUse', ...atHome })
  expect(await logged()).toMatchObject({ lat: 45.4815, long: -122.5862 })
})
