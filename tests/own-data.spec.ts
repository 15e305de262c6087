/*
 * Checks that what a member types or loads stays with that member: a filled form is not sent once
 * somebody else has signed in, and it survives calls that fail. Two tabs of one browser context
 * share their cookies, so a sign-in in one changes the session under the other. Failures are set
 * with `fault` before the action that meets them, and recorded requests are judged at the end. The
 * phone, console and api servers sit on consecutive ports, from `port` to `port + 2`.
 */
import type { Page } from '@playwright/test'
import { serverDay } from '#framework/dates'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

const report = 'AddActivity\\AddReportActivity'
/**
 * The search is limited to the main area and to the exact spelling, which keeps out the floating
 * button named "Add activity".
 */
const sendButton = (page: Page) => page.getByRole('main').getByRole('button', { name: 'Add Activity', exact: true })
const box = (page: Page) => page.getByRole('alertdialog')

/**
 * Leaves the report filled in but not sent; each caller decides what happens before the button is
 * pressed.
 */
async function fillReport(page: Page, origin: string) {
  await signIn(page, 'member@example.com')
  await page.goto(`${origin}/add-activity/self-report/6`)
  await page.getByLabel('Duration').fill('23')
  await page.getByLabel('When did this occur?').fill(serverDay())
}

async function signInBeside(page: Page, address: string) {
  // A page from the same context, not a new context: only so does this sign-in replace the session
  // that the first tab relies on.
  const other = await page.context().newPage()
  await other.goto(address)
  await other.getByLabel('Email or ID').fill('years@example.com')
  await other.keyboard.press('Enter')
  await other.getByLabel('Password', { exact: true }).fill('kestrova')
  await other.keyboard.press('Enter')
  await expect(other.getByRole('heading', { name: 'Hello Yara' })).toBeVisible()
  await page.bringToFront()
}

for (const [build, offset] of [
  ['phone', 0],
  ['console', 1],
] as const) {
  test(`${build}: a form that one member has filled is not sent for another who signs in on a second tab`, async ({
    page,
    context,
    port,
  }) => {
    const origin = `http://localhost:${port + offset}`
    const reports: string[] = []
    // The listener sits on the context and so hears both tabs. It is in place before the form is
    // opened, so no report can slip by unrecorded.
    context.on('request', (request) => request.url().endsWith('AddReportActivity') && reports.push(request.url()))
    await fillReport(page, origin)
    // What the phone sends by itself, such as a late push token, may cross the log-out: its answer would lead from the form to the log-in.
    await page.route('**/ajax/**', (route) => route.abort())

    // On the phone the first member is logged out before the other signs in; on the console the
    // log-in page is opened directly over the running session. The aborted route belongs to `page`
    // alone, so this tab still reaches the server.
    await signInBeside(page, `${origin}/${build === 'phone' ? 'logout' : 'login'}`)
    // Not by pointer: a call after the log-out puts the message over the button.
    await sendButton(page).evaluate((button: HTMLElement) => button.click())
    await expect(box(page)).toContainText('Somebody has signed in or out in another window.')
    // Lifted before OK is pressed, because the page must then load the data of the member who is
    // now signed in.
    await page.unroute('**/ajax/**')
    await box(page).getByRole('button', { name: 'OK' }).click()
    await expect(page.getByRole('heading', { name: 'Hello Yara' })).toBeVisible()
    // Judged last, after the new member's greeting, so that a report sent late, on closing the
    // message, would be counted too.
    expect(reports).toEqual([])
  })

  test(`${build}: a report that fails in any way keeps its entries`, async ({ page, port, fault }) => {
    // A high count makes the badge calls fail through all four rounds, so the entries must also
    // outlast failures that have nothing to do with the report.
    await fault({ service: 'MenuBadges', kind: 'status', times: 100 })
    await fillReport(page, `http://localhost:${port + offset}`)
    // A refusal shows the server's own message. The other three point to the timeline, where the
    // member can see whether the report arrived; a bare status of 200 is among them, as it does
    // not count as success by itself.
    for (const [failure, told] of [
      [{ kind: 'refuse', message: 'Not today.' }, 'Not today.'],
      [{ kind: 'status', status: 500 }, 'check the timeline'],
      [{ kind: 'status', status: 200 }, 'check the timeline'],
      [{ kind: 'lost' }, 'check the timeline'],
    ] as const) {
      // Set again in each round, for the one send that follows. The form is not refilled, so every
      // round also tests what the previous one left.
      await fault({ service: report, ...failure })
      await sendButton(page).click()
      await expect(box(page)).toContainText(told)
      await box(page).getByRole('button', { name: 'OK' }).click()
      await expect(page.getByLabel('Duration')).toHaveValue('23')
      await expect(page.getByLabel('When did this occur?')).not.toHaveValue('')
    }
  })
}

test('an api page sends nothing after a sign-in on the console, and then works for that member', async ({ page, port }) => {
  await signIn(page, 'member@example.com')
  await page.goto(`http://localhost:${port + 2}/requestnewdevice`)
  await page.getByLabel('Fitness App or Device Name').fill('Ring')
  // Cookies are kept by host and not by port, so signing in on `port + 1` also changes the session
  // of the page on `port + 2`.
  await signInBeside(page, `http://localhost:${port + 1}/login`)
  await page.getByRole('button', { name: 'Submit' }).click()
  await expect(box(page)).toContainText('Somebody has signed in or out in another window.')
  await box(page).getByRole('button', { name: 'OK' }).click()
  // The empty field shows that the first member's entry was not carried over to the new one.
  await expect(page.getByLabel('Fitness App or Device Name')).toHaveValue('')
})

test('calls that fail beside an open form leave it as it is', async ({ page, fault }) => {
  const beside = ['MobileApp\\SetEmployeeMobileDevices', 'AddActivity\\AvailableActivityTypes', 'Auth\\AuthBranding']
  for (const service of beside) await fault({ service, kind: 'status', times: 100 })
  // These waits begin before the sign-in, since the calls may go out at any moment after it. They
  // are awaited only once the field is filled, so the failures are known to have come before the
  // form is sent.
  const failed = ['SetEmployeeMobileDevices', 'AvailableActivityTypes'].map((name) => page.waitForResponse(new RegExp(name)))
  await signIn(page, 'member@example.com')
  await page.goto('/requestnewdevice')
  await page.getByLabel('Fitness App or Device Name').fill('Ring')
  await Promise.all(failed)
  await page.getByRole('button', { name: 'Submit' }).click()
  await expect(page.getByText('We have received your request to support Ring.')).toBeVisible()
})

test('a member whose account is refused can try again or log out, and leaves nothing for the tag manager', async ({ page, fault }) => {
  // Turned into one string, so that a name is found however deep it lies in the entries.
  const noted = () => page.evaluate(() => JSON.stringify(window.dataLayer))
  await signIn(page, 'member@example.com')
  // This refusal is spent on the first load, so Try Again gets a real answer.
  await fault({ service: 'Auth\\AuthGetIndividual', kind: 'refuse' })
  await page.goto('/my-account')
  await page.getByRole('button', { name: 'Try Again' }).click()
  await expect(page.getByText('Maya Lindqvist')).toBeVisible()

  await fault({ service: 'Auth\\AuthGetIndividual', kind: 'refuse' })
  await page.reload()
  await expect(page.getByText('Your account could not be loaded')).toBeVisible()
  // The name must be found here first; without that, its absence after the log-out would prove
  // nothing.
  expect(await noted()).toContain('Maya')
  await page.getByRole('link', { name: 'Logout' }).click()
  await expect(page.getByLabel('Email or ID')).toBeVisible()
  expect(await noted()).not.toMatch(/Maya|member@|Brightwater/)
})

test('no address from the server runs a script', async ({ page, port }) => {
  // The real reply is fetched and only its addresses are changed, so the rest of the page works as
  // usual.
  await page.route('**/drovane/Menu', async (route) => {
    const reply = (await (await route.fetch()).json()) as { payload: { Branding: object; ExternalLinks: object[] } }
    // Browsers drop tabs when they parse an address, so the second spelling means the same as the
    // first, though a plain comparison with `javascript:` would miss it.
    Object.assign(reply.payload.Branding, { LandingPageUrl: 'javascript:run()', FacebookURL: 'java\tscript:run()' })
    reply.payload.ExternalLinks = [
      { Text: 'Trap', URL: 'javascript:run()' },
      { Text: 'Canteen', URL: 'https://example.com' },
    ]
    await route.fulfill({ json: reply })
  })
  await signIn(page, 'member@example.com')
  for (const offset of [0, 1]) {
    await page.goto(`http://localhost:${port + offset}/dashboard/`)
    await expect(page.getByRole('heading', { name: 'Hello Maya' })).toBeVisible()
    await page.getByRole('button', { name: 'Menu' }).click()
    // The ordinary link comes from the same altered list as the other, so once it is visible the
    // list has been drawn and the zero count below is meaningful.
    await expect(page.getByRole('link', { name: 'Canteen' })).toBeVisible()
    await expect(page.locator('[href*="run()"]')).toHaveCount(0)
  }
})
