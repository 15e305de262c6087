/*
 * Follows the cards of the dashboard, the timeline and the approvals through a browser, first at
 * the phone's address and then at the console's, which is one port higher. Most tests sign in, put
 * listeners, faults or held routes in place, and open the page after that, because its first calls
 * go out while it loads. Replies are delayed, rewritten or made to fail on the way, and the tests
 * then look at what the cards show, where they stand and what was sent. `card` finds a card by its
 * id, and `sentTo` collects the bodies sent to one endpoint.
 */
import type { Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

const card = (page: Page, name: string) => page.locator(`#${name}-card`)

/** What the page sends to an endpoint from now on. */
function sentTo(page: Page, endpoint: string) {
  // The returned array goes on filling after the function has returned, so it is asked for before
  // the step that sends and read after it. `endsWith` compares the whole end of the address: a
  // query string after the endpoint's name would keep a request out.
  const sent: Record<string, unknown>[] = []
  page.on('request', (request) => request.url().endsWith(endpoint) && sent.push(request.postDataJSON()))
  return sent
}

test.describe('on the phone', () => {
  test('a dismissed recommendation asks why, and comes back struck through', async ({ page }) => {
    await signIn(page, 'member@example.com')
    const feedback = sentTo(page, 'SubmitDismissalFeedback')
    await page.goto('/dashboard/')
    const advice = card(page, 'recommendations')
    await advice.getByRole('button', { name: 'Dismiss: Take ten quiet minutes' }).click()
    await advice.getByText('I already do this').click()
    await expect(advice.getByText('Why is this not for you?')).toHaveCount(0)
    // The second click of the pair must not hit another recommendation: one more dismissal would
    // leave no list item where one is expected below.
    await advice.getByRole('button', { name: 'Dismiss: Look at your numbers' }).dblclick()
    await advice.getByRole('button', { name: 'Close without an answer' }).click()
    await expect(advice.getByRole('listitem')).toHaveCount(1)
    // The answered question sends a submission's id without `isIgnoring`, the closed one sends
    // null and true. Two entries are the whole list, so a further feedback from the double click
    // would fail too. `toEqual` takes a missing member for undefined.
    await expect
      .poll(() => feedback.map(({ submissionID, isIgnoring }) => [submissionID, isIgnoring]))
      .toEqual([
        [expect.any(String), undefined],
        [null, true],
      ])

    await card(page, 'requirements').getByRole('link', { name: 'View Requirement' }).first().click()
    await expect(page).toHaveURL(/my-requirements\/\w+/)
    await page.goBack()
    await expect(advice.getByRole('link', { name: 'Take ten quiet minutes' })).toHaveCSS('text-decoration-line', 'line-through')
    // The dismissed recommendations are listed again after the return, but without their button,
    // so one "Dismiss" is left for the one that was not touched.
    await expect(advice.getByRole('button', { name: /Dismiss/ })).toHaveCount(1)
  })

  test('late replies move nothing away', async ({ page }) => {
    await signIn(page, 'member@example.com')
    // An init script runs in a new document before the page's own scripts, so the sum starts at 0
    // with the dashboard and holds nothing of the sign-in.
    await page.addInitScript(`window.shift = 0
      new PerformanceObserver((list) => list.getEntries().forEach(({ value }) => (shift += value))).observe({ type: 'layout-shift' })`)
    // A card waits 3 s for those above it. Only this test moves the page's clock on, so no machine is too slow for that.
    await page.clock.install()
    // From here on the page's timers stand still until `runFor` moves them. The `setTimeout` in
    // the route below belongs to the test's own process and still takes 700 real milliseconds.
    await page.clock.pauseAt(Date.now() + 1000)
    const upperCards = { GetEmpHighPriorityTasks: 'todo', GetEmpRecommendations: 'recommendations', GetAnnouncements: 'announcements' }
    const held = new Map<string, () => void>()
    await page.route('**/ajax/**', (route) => {
      // A route can no longer be continued once its page is gone, and the rejection would then
      // surface outside any step of the test. That is why it is swallowed.
      const goOn = () => void route.continue().catch(() => {})
      const endpoint = route.request().url().split('/').pop()!
      if (endpoint in upperCards) held.set(endpoint, goOn)
      else setTimeout(goOn, 700)
    })
    await page.goto('/dashboard/')
    // The first poll moves the clock by 100 ms per try until one upper card has asked. The second
    // leaves the clock alone while the other two requests arrive, so that this waiting uses up
    // none of the 3 s.
    await expect.poll(() => page.clock.runFor(100).then(() => held.size)).toBeGreaterThan(0)
    await expect.poll(() => held.size).toBe(3)
    // Some cards give the first one a head start.
    await page.clock.runFor(1000)
    // `toContainText` does not ask whether a card is visible, so the lower cards' replies can be
    // checked while the upper three are still held. Visibility follows after the loop.
    await expect(card(page, 'requirements')).toContainText('On Track')
    await expect(card(page, 'earnings')).toContainText('Please add your bank account')
    // The replies are let go from the first entry to the last, and each card must have filled
    // before the next reply starts. A shift caused by any of them ends up in the sum.
    for (const [endpoint, name] of Object.entries(upperCards)) {
      held.get(endpoint)!()
      await expect(card(page, name)).not.toBeEmpty()
    }
    await expect(card(page, 'requirements')).toBeVisible()
    expect(await page.evaluate('shift')).toBeLessThan(0.1)
  })

  test("a gift card's code is in the timeline, which asks for the history once", async ({ page }) => {
    await signIn(page, 'shopper@example.com')
    const history = sentTo(page, 'GetEmpActivityHistoryAll')
    await page.goto('/timeline/merchandise/')
    // The address names the merchandise, yet the activities are expected to be chosen at first.
    // The merchandise is opened by its tab, and going back to the activities must not ask for the
    // history again.
    await expect(page.getByRole('tab', { name: 'Activities' })).toHaveAttribute('aria-selected', 'true')
    await page.getByRole('tab', { name: 'Merchandise' }).click()
    await page.getByRole('button', { name: 'Coffee Gift Card' }).click()
    // Exactly twelve characters stand between "Code:" and "Pin:", and the four of the pin end the
    // text.
    await expect(page.locator('dl').last()).toHaveText(/Code:\w{12}Pin:\w{4}$/)
    await expect(page.getByRole('link', { name: 'Click Here to Redeem' })).toHaveAttribute('href', 'https://cards.kestrova.test/redeem')
    await page.getByRole('tab', { name: 'Activities' }).click()
    await expect(page.locator('[data-index="5"]')).toBeInViewport()
    expect(history).toHaveLength(1)
  })
})

test.describe('in the console', () => {
  test.use({
    baseURL: async ({ baseURL, port }, use) => use(baseURL!.replace(String(port), String(port + 1))),
    viewport: { width: 1280, height: 800 },
    hasTouch: true,
  })
  const services = [
    'Dashboard\\GetEmpRecommendations',
    'Dashboard\\GetCalendar',
    'AddActivity\\AvailableActivityTypes',
    'MyBenefits\\EarningsDetails',
    'MyBenefits\\BenefitsPaymentPrefs',
    'Requirements\\RequirementList',
    'Approvals\\GetPendingApprovals',
  ]

  for (const kind of ['refuse', 'lost', 'slow'] as const) {
    test(`no mask stays when the cards' calls are "${kind}", and they show at the next visit`, async ({ page, fault }) => {
      await signIn(page, 'admin@example.com')
      // The faults are set after the sign-in and before the dashboard opens, so that they meet the
      // cards' calls. No step lifts them again: the second visit below counts on their being used
      // up by then.
      for (const service of services) await fault({ service, kind, milliseconds: 2000, message: 'Not now.' })
      // The handler closes a dialog whenever one is in the way of a later step. Without
      // `noWaitAfter`, Playwright would wait for the dialog to be gone, which the next failing
      // call could prevent by bringing another.
      await page.addLocatorHandler(page.getByRole('alertdialog'), (box) => box.getByRole('button').click(), { noWaitAfter: true })
      // The time that the cards may take counts from their first call: until then the page itself is still loading.
      const asked = page.waitForRequest('**/GetEmpRecommendations')
      await page.goto('/dashboard')
      await asked
      await expect(card(page, 'help')).toBeVisible({ timeout: 15_000 })
      await expect(page.locator('.mask, [data-masked], .sketch')).toHaveCount(0)
      await page.getByRole('link', { name: 'Resources' }).click()
      await expect(page).toHaveURL(/resources/)
      await page.getByRole('link', { name: 'Dashboard' }).click()
      for (const name of ['recommendations', 'addactivity', 'earnings', 'approvals', 'calendar'])
        await expect(card(page, name)).toBeVisible()
    })
  }

  test('late dates move no card, and "View" opens a date by mouse, keyboard and touch', async ({ page }) => {
    await signIn(page, 'member@example.com')
    let goOn = () => {}
    // The promise runs its function at once, so `goOn` is already the resolver when the route is
    // set up. The calendar's request then waits until the test calls it.
    const held = new Promise<void>((resolve) => (goOn = resolve))
    await page.route('**/GetCalendar', (route) => held.then(() => route.continue()))
    await page.goto('/dashboard')
    await expect(card(page, 'help')).toBeVisible()
    // The id of the surrounding column tells where the help card stands. It is read before the
    // dates arrive and again after the click on a date, which can not succeed until the calendar
    // is drawn.
    const columnOfHelp = () => card(page, 'help').evaluate((help) => help.closest('[id^=dash-col]')!.id)
    const before = await columnOfHelp()
    goOn()
    const date = card(page, 'calendar')
      .getByRole('button', { name: /^Step It Up/ })
      .first()
    await date.click()
    expect(await columnOfHelp()).toBe(before)
    await expect(page.getByText(/^\w+ \d+\w\w \d{4} to \w+ \d+\w\w \d{4}$/)).toBeVisible()
    const view = page.getByRole('button', { name: 'View', exact: true })
    const tapBoth = async () => {
      await date.tap()
      // The browser would take two quick taps for a double one.
      await page.waitForTimeout(600)
      await view.tap()
    }
    // The first way needs the date that was clicked above to be still open, the second opens the
    // challenge from the date itself, and the third taps the date and then "View".
    for (const open of [() => view.click(), () => date.press('Enter'), tapBoth]) {
      await open()
      await expect(page).toHaveURL(/my-challenges\/\w+/)
      await expect(page.getByRole('heading', { name: 'Step It Up' })).toBeVisible()
      await page.goBack()
      // A trial click does all the checks of a click without clicking. It waits until the
      // dashboard is back and the date can be used, and opens nothing that would disturb the next
      // way.
      await date.click({ trial: true })
    }
  })

  test('the amounts are written smaller only where one is too wide', async ({ page }) => {
    await signIn(page, 'member@example.com')
    await page.goto('/dashboard')
    const amounts = card(page, 'earnings').locator('.amount')
    await expect(card(page, 'calendar').locator('.date').first()).toBeVisible()
    await expect(amounts.last()).toHaveCSS('font-size', '24px')
    await page.route('**/BenefitsPaymentPrefs', async (route) => {
      const response = await route.fetch()
      // The pattern has one group, so `$11` is read as `$1` followed by a 1: the text becomes
      // `"BalanceFormatted":"125,000 points`, and the closing quote stays as it was. Without the
      // `g` flag this changes the first balance alone.
      await route.fulfill({ response, body: (await response.text()).replace(/("BalanceFormatted":")[^"]+/, '$1125,000 points') })
    })
    await page.reload()
    // `all()` does not wait, so the count comes first; with no amounts yet, the loop would check
    // nothing. Both amounts must shrink although one was widened, so that they keep the same size.
    await expect(amounts).toHaveCount(2)
    for (const amount of await amounts.all()) await expect(amount).toHaveCSS('font-size', '20px')
  })

  test('an approver denies one submission with a message that outlasts a failure, and approves another', async ({ page, fault }) => {
    await signIn(page, 'admin@example.com')
    await page.goto('/dashboard')
    await page.getByRole('button', { name: 'Review: Ben Carver' }).click()
    await expect(page.getByRole('img', { name: 'Document 1' })).toHaveAttribute('src', /\?key=.+&download=0$/)
    // What is no picture stands in a frame that runs nothing.
    await page.route(/download=0$/, (route) => route.fulfill({ contentType: 'text/html', body: 'Still Water Yoga' }))
    // The tabs count from 1 and the ids from 0: tab 3 shows `#document2`.
    await page.getByRole('tab', { name: '3' }).click()
    await expect(page.frameLocator('#document2[sandbox=""]').getByText('Still Water Yoga')).toBeVisible()
    await page.getByRole('button', { name: 'Deny' }).click()
    await page.getByPlaceholder('Rejection message').fill('Not a <b>class</b>.')
    // The message is typed once. It has to survive the failed submission and the attempt to leave,
    // which is answered with "No", because the second submission sends it without filling it in
    // again.
    await fault({ service: 'Approvals\\ReviewApproval', kind: 'status' })
    await page.getByRole('button', { name: 'Submit Rejection' }).click()
    await page.getByRole('alertdialog').getByRole('button').click()
    await page.getByRole('link', { name: 'Timeline' }).click()
    await page.getByRole('alertdialog').filter({ hasText: 'will be lost' }).getByRole('button', { name: 'No' }).click()
    await page.getByRole('button', { name: 'Submit Rejection' }).click()
    await expect(page.getByRole('heading', { name: 'Activity Rejected' })).toBeVisible()

    await page.goBack()
    // An array compares the whole list, so this also says that the denied submission is gone.
    await expect(card(page, 'approvals').getByRole('listitem')).toHaveText([/Grace Lin/])
    await card(page, 'approvals').getByText('Grace Lin').click()
    await expect(page.getByRole('button', { name: 'Approve' })).toBeVisible()
    // As after the member has withdrawn it.
    for (const method of ['ReviewApproval', 'GetApproval']) await fault({ service: `Approvals\\${method}`, kind: 'refuse' })
    await page.getByRole('button', { name: 'Approve' }).click()
    await page.getByRole('alertdialog').getByRole('button').click()
    await expect(page.getByText('This submission can not be opened')).toBeVisible()
    await page.reload()
    await page.getByRole('button', { name: 'Approve' }).click()
    await expect(page.getByRole('heading', { name: 'Activity Approved' })).toBeFocused()
    await signIn(page, 'ben.carver@example.com')
    await page.goto('/dashboard')
    // The tags are expected as plain text, so the member reads the message as it was typed and not
    // as markup.
    await expect(card(page, 'notifications')).toContainText('Not a <b>class</b>.')
  })

  test('staff read device data and schedule an import; the history is asked for once', async ({ page, context }) => {
    await signIn(page, 'staff@example.com')
    // Cookies take no notice of the port, so `localhost` also covers the console.
    await context.addCookies([{ name: 'kvsuperadmin', value: 'true', domain: 'localhost', path: '/' }])
    const history = sentTo(page, 'GetEmpActivityHistoryAll')
    await page.goto('/timeline/devicedata')
    await expect(page.getByRole('gridcell', { name: 'Health app' }).first()).toBeVisible()
    await page.getByPlaceholder('Start Date').fill('2025-01-01')
    await page.getByPlaceholder('End Date').fill('2025-01-31')
    await page.getByRole('button', { name: 'Run Tandrel' }).click()
    await page.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click()
    await expect(page.getByRole('alertdialog')).toContainText('an email at staff@example.com once')
    await page.getByRole('alertdialog').getByRole('button').click()
    await page.getByRole('tab', { name: 'Workload Data' }).click()
    await expect(page.getByRole('columnheader', { name: 'Open Workload' })).toBeVisible()
    expect(await seriousFaults(page, 'main')).toEqual([])
    expect(history).toHaveLength(1)
  })

  test("the staff's grids follow the member acted as", async ({ page, context }) => {
    await signIn(page, 'staff@example.com')
    await context.addCookies([{ name: 'kvsuperadmin', value: 'true', domain: 'localhost', path: '/' }])
    await page.goto('/timeline/workloaddata')
    await page.getByRole('tab', { name: 'Doc Submissions' }).click()
    await expect(page.getByRole('columnheader', { name: 'Open Workload' })).toBeVisible()
    for (const [picker, name] of [
      ['Organization', 'Brightwater Foods'],
      ['Individual', 'Ben Carver'],
    ] as const) {
      // The wait begins before the choice, since the reply could come before a later wait.
      // Awaiting it inside the loop keeps the organization's grid from being taken for the
      // individual's.
      const asked = page.waitForResponse('**/ManualActivities')
      await page.getByRole('combobox', { name: picker }).click()
      await page.getByRole('combobox', { name: picker }).fill(name)
      await page.getByRole('option', { name }).click()
      await asked
    }
    await expect(page.getByRole('tab', { name: 'Doc Submissions' })).toHaveAttribute('aria-selected', 'true')
    // The wait is on the context and not on the page, so it also catches a request from a new tab.
    const opened = context.waitForEvent('request', (request) => /\/workstation\/docs\/\d+$/.test(request.url()))
    await page.getByRole('gridcell').getByRole('button', { name: 'Open Workload' }).click()
    await opened
  })
})
