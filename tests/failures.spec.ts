/*
 * Makes calls to the server fail, by answering them in the browser with `page.route` or by
 * ordering a fault from the sandbox, and checks that the app stays usable and can recover. Sign-in
 * runs before each test, ahead of these failures. The broad interceptions use `besideGate`, which
 * spares the calls that the app needs to start.
 */
import type { Page } from '@playwright/test'
import { button, idOf } from './challenge-pages'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

const masks = (page: Page) => page.locator('.mask:visible')
/** What the app needs to let anybody in. */
const isGate = (url: URL) => /\/(Menu|Auth\/Auth(MobileSession|Branding|GetIndividualWithStatus))$/.test(url.pathname)
/**
 * An address ending in /Surveys/SurveyList is caught; one ending in /Menu passes, as do pages and
 * scripts outside /ajax/.
 */
const besideGate = (url: URL) => url.pathname.startsWith('/ajax/') && !isGate(url)

test.beforeEach(({ page }) => signIn(page, 'member@example.com'))

test('whichever calls of the dashboard fail for good, the member reaches it and its menu', async ({ page }) => {
  const reach = async () => {
    await page.goto('/dashboard', { waitUntil: 'networkidle' })
    await button(page, 'Menu').click()
    await expect(page.getByRole('link', { name: 'Timeline' })).toBeVisible()
    await expect(page).toHaveURL(/dashboard/)
    await expect(page.getByRole('alertdialog')).toHaveCount(0)
  }
  const failed = new Set<string>()
  let isNew = true
  // Some calls follow only from the reply to another: each round lets those through that have failed before.
  while (isNew) {
    const passing = new Set(failed)
    // The handler added last is asked first, and `continue` does not hand on to older ones, so the
    // handlers of earlier rounds need not be removed.
    await page.route(besideGate, (route) => {
      const url = route.request().url()
      failed.add(url)
      return passing.has(url) ? route.continue() : route.fulfill({ status: 500 })
    })
    await reach()
    // If B is called only after A's reply, the rounds go: A fails (1 > 0), A passes and B fails (2
    // > 1), both pass (2 > 2 is false) and the loop ends.
    isNew = failed.size > passing.size
  }
  expect([...failed].join()).toContain('ChallengeProgressBars')
})

const screens = [
  '/moreactivity',
  '/add-activity/self-report/6',
  '/add-biometric',
  '/rewards',
  '/reward-settings',
  '/rewards-mall',
  '/rewards-mall/shoppinglist',
  '/my-challenges',
  `/my-goals/goal/${idOf('Walk 20 Miles')}`,
  '/my-goals',
  '/my-goals/new',
  '/my-goals/new/1',
  '/my-requirements',
  '/events',
  '/events/1',
  '/my-health',
  '/surveys',
  '/surveys/1',
  '/surveys/results/1',
  '/timeline',
  '/learn/',
  '/learnitem/1',
  '/learn-mytopics',
  '/discounts/',
  '/discount/1',
  '/resources',
  '/my-account',
  '/communication-preferences',
  '/wishlistitems/',
]

test('what several calls are refused with together is said once', async ({ page, fault }) => {
  for (const service of ['Surveys\\SurveyList', 'Biometrics\\GetEmployeeBiometrics', 'MyHealth\\GetHealthTags'])
    await fault({ service, kind: 'refuse', message: 'This is not part of your program.' })
  // Once the network is idle the refusals have come in, so one OK has to answer for all three.
  await page.goto('/my-health', { waitUntil: 'networkidle' })
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
})

test('with a null payload every screen ends in "Try Again", and no mask stays', async ({ page, uncaught }) => {
  test.slow()
  // The reply claims success, so the screens cannot rely on the handling of failed calls and meet
  // the missing data themselves.
  await page.route(besideGate, (route) => route.fulfill({ json: { success: true, IsAuthenticated: true, payload: null } }))
  for (const address of screens) {
    await page.goto(address)
    await expect.soft(button(page, 'Try Again').first(), address).toBeVisible()
    await expect.soft(masks(page), address).toHaveCount(0)
  }
  // Closed first, so that no further error comes in. The array is emptied in place because the
  // fixture checks this same array after the test.
  await page.close()
  uncaught.length = 0
})

test('a reply that cannot be drawn is reported, and "Try Again" asks the server anew', async ({ page, uncaught }) => {
  await page.route('**/GetResources', (route) => route.fulfill({ json: { success: true, IsAuthenticated: true, payload: [null] } }))
  await page.goto('/resources')
  await expect(page.getByText('This could not be shown')).toBeVisible()
  await expect(masks(page)).toHaveCount(0)
  // `splice` takes the errors out as it reads them, which keeps the `uncaught` fixture from
  // failing the test.
  await expect.poll(() => uncaught.splice(0).join()).toContain('TypeError')
  await page.unrouteAll()
  await button(page, 'Try Again').click()
  await expect(page.getByRole('article').first()).toBeVisible()
})

test('the menu comes once there is a connection again, and locks nothing until then', async ({ page }) => {
  await page.route(/side-drawer/, (route) => route.abort('internetdisconnected'))
  await page.goto('/resources')
  await button(page, 'Menu').click()
  // A trial click makes all the checks, such as that nothing covers the button, but does not press
  // it.
  await button(page, 'Help').first().click({ trial: true })
  await page.unrouteAll()
  await expect(page.getByRole('link', { name: 'Timeline' })).toBeVisible()
})

test('a chart whose file does not come can be tried again', async ({ page }) => {
  await page.route(/biometrics_card.*\.js/, (route) => route.fulfill({ status: 500 }))
  await page.goto('/my-health')
  await page.getByRole('tab', { name: 'Biometrics' }).click()
  await expect(page.getByText('The chart could not be loaded').first()).toBeVisible()
  await page.unrouteAll()
  // One press has to do for the whole tab: no other Try Again may remain.
  await button(page, 'Try Again').first().click()
  await expect(page.getByRole('img', { name: /^Chart|Weight/ }).first()).toBeVisible()
  await expect(button(page, 'Try Again')).toHaveCount(0)
})
