/*
 * Tests the frame around the app's screens: who gets in, where links, pushes and the back button
 * lead, and what happens when calls fail, come late or find no connection. The page fixture shows
 * the app, while phone plays the device and sends it events such as urlOpen, backButton, pause and
 * resume. The fault fixture spoils calls to a named service, and has to be set before the step
 * that makes the call. Many tests also check that no mask remains, since a screen can be drawn and
 * still be covered.
 */
import type { Page } from '@playwright/test'
import { settings } from '#settings'
import { dayjs, serverDay } from '#framework/dates'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { gridIn } from './grid'
import { signIn } from './sign-in'
import { heldCall, lateReply } from './waits'

/**
 * Builds what a urlOpen event carries: the full address of a path on the web app's host, as if the
 * member had tapped such a link outside the app.
 */
const link = (path: string) => ({ url: `https://${settings.webAppHost}${path}` })

/** Opens the dashboard as somebody. */
async function enter(page: Page, email: string, greeting: string) {
  // The session must exist before the first load, or the way would lead to the log-in. Waiting for
  // the greeting means that callers start from a dashboard that is there.
  await signIn(page, email)
  await page.goto('/')
  await expect(page.getByRole('heading', { name: greeting })).toBeVisible()
}

/**
 * The password is asked for on a second step, after Next. The function returns right after the
 * last click, so callers wait for the screen they expect, which is not the same for each member.
 */
async function useSignInScreen(page: Page, email: string) {
  await page.getByLabel('Email or ID').fill(email)
  await page.getByRole('button', { name: 'Next' }).click()
  await page.getByLabel('Password').fill('kestrova')
  await page.getByRole('button', { name: 'Login' }).click()
}

test('without a session the way leads to the log-in, except to screens that need none', async ({ page }) => {
  for (const [path, arrives] of [
    ['/', /\/login/],
    ['/dashboard/', /\/login/],
    ['/communication-preferences', /\/login/],
    ['/no-such-page', /\/login/],
    ['/login//', /\/login/],
    ['/upgrade', /\/upgrade$/],
    ['/inactive-account', /\/inactive-account$/],
    ['/error/timeout', /\/error\/timeout$/],
  ] as const) {
    await page.goto(path)
    // Some addresses match their pattern from the start, such as /upgrade. Letting the network
    // fall quiet first gives a redirect the time to happen and be noticed.
    await page.waitForLoadState('networkidle')
    // The second argument labels a failure with the path, which tells the rounds of the loop
    // apart.
    await expect(page, path).toHaveURL(arrives)
    await expect(page.locator('.mask, #startmask')).toHaveCount(0)
  }
})

test('a member who may not come in yet finds the screen that says why', async ({ page }) => {
  for (const [email, path, text] of [
    ['confirm@example.com', /\/needs-confirmation$/, "We've sent an email to confirm@example.com to confirm your email address."],
    ['terms@example.com', /\/tosprivacy$/, 'Please review and agree to the Terms of Service and Privacy Policy to continue.'],
    ['upgrade@example.com', /\/upgrade$/, 'Sorry, the app version you are using is no longer supported.'],
  ] as const) {
    // Each round signs another member in on the same page, so the load that follows has to go by
    // the new session and not by the screen of the round before.
    await signIn(page, email)
    await page.goto('/')
    await expect(page.getByText(text)).toBeVisible()
    await expect(page).toHaveURL(path)
    await expect(page.locator('.mask, #startmask')).toHaveCount(0)
  }
})

test('what is outstanding holds whatever link or push one uses; documents and the log-out stay open', async ({ page, phone }) => {
  for (const [email, hold] of [
    ['confirm@example.com', /needs-confirmation$/],
    ['upgrade@example.com', /upgrade$/],
    ['terms@example.com', /tosprivacy$/],
  ] as const) {
    await signIn(page, email)
    await page.goto('/privacy-policy')
    await expect(page.getByText('This page says what the program knows about you')).toBeVisible()
    // The document is readable at once, but the member is still being loaded. Only when that is
    // over does an unchanged address show that the hold leaves documents alone.
    await page.waitForLoadState('networkidle')
    await expect(page).toHaveURL(/privacy-policy$/)
    await phone.send('pushTap', { actionId: 'tap', notification: { data: { target: 'history' } } })
    await expect(page).toHaveURL(hold)
    // Moves off the holding screen in between, so that the next check cannot be met by an address
    // left over from the push.
    await phone.send('urlOpen', link('/terms-of-service'))
    await expect(page).toHaveURL(/terms-of-service$/)
    await phone.send('urlOpen', link('/resources'))
    await expect(page).toHaveURL(hold)
  }
  // The member of the last round is still held at the terms here, and must be able to log out from
  // there.
  await page.getByRole('button', { name: 'Logout' }).click()
  await expect(page.getByLabel('Email or ID')).toBeVisible()
})

test('Back closes what lies on top first, and leaves the app from the upgrade screen', async ({ page, phone }) => {
  // A test cannot see the app being closed, so the closing is turned into a title that can be
  // checked. An init script runs on each load before the page's own scripts.
  await page.addInitScript(() => (window.close = () => (document.title = 'closed')))
  await enter(page, 'member@example.com', 'Hello Maya')
  // A card that loses its connection would lead to the error screen.
  for (const card of ['#earnings-card', '#requirements-card']) await expect(page.locator(card)).toBeVisible()
  await expect(page.locator('.mask')).toHaveCount(0)
  const entry = page.getByRole('button', { name: 'Meditation' })
  const notice = page.locator('#offlinemodal')
  await page.getByRole('button', { name: 'Add activity' }).click()
  // Puts the offline notice on top of the opened list of activities, which makes two layers. The
  // first Back may take away the notice alone, the second the list, and neither may close the app.
  await phone.send('offline')
  await expect(notice).toBeVisible()
  await phone.send('backButton')
  await expect(notice).toBeHidden()
  await expect(entry).toBeVisible()
  await phone.send('online')
  await phone.send('backButton')
  await expect(entry).toBeHidden()
  await expect(page).not.toHaveTitle('closed')

  await phone.send('urlOpen', link('/upgrade'))
  await expect(page).toHaveURL(/upgrade$/)
  await phone.send('backButton')
  await expect(page).toHaveTitle('closed')
})

test('an app that was left open overnight shows the new day', async ({ page, phone }) => {
  // The order matters: the time passes while the app is paused, so it can learn of the new day
  // only on resuming. 24 * 60 minutes make exactly one day.
  const sleep = async () => {
    await phone.send('pause')
    await phone.send('timePasses', { minutes: 24 * 60 })
    await phone.send('resume')
  }
  await signIn(page, 'member@example.com')
  await page.goto('/events')
  const massage = page.getByRole('link', { name: /Chair massage/ })
  // "Tomorrow at" does not fit this pattern, so finding it after the night proves that the text
  // has changed.
  await expect(massage).toContainText(/\wday at/)
  await sleep()
  await expect(massage).toContainText('Tomorrow at')

  await page.goto('/my-challenges/')
  const miles = page.getByRole('link', { name: /Spring Miles/ })
  // Reads the number before "days": a card that says "12 days" gives 12, and 11 is expected after
  // one night.
  const daysLeft = async () => Number.parseInt(/(\d+) days/.exec((await miles.textContent())!)![1]!)
  const before = await daysLeft()
  await sleep()
  // The card is refreshed some time after resuming, so the number is read repeatedly until it
  // fits.
  await expect.poll(daysLeft).toBe(before - 1)

  await page.goto('/add-activity/self-report/6/true')
  const day = page.getByLabel('When did this occur?')
  const first = dayjs(await day.inputValue())
  const dayAfter = (days: number) => serverDay(first.add(days, 'day'))
  await sleep()
  // A date that nobody has touched follows the calendar: the form moves from the first day to the
  // next one.
  await expect(day).toHaveValue(dayAfter(1))
  await page.getByLabel('Duration').fill('20')
  await sleep()
  // What was entered yesterday is yesterday's, though today can be chosen.
  await day.click()
  // Two nights have passed since the form was opened, so the latest day allowed is the first plus
  // two, while the value stays at the first plus one.
  await expect(day).toHaveAttribute('max', dayAfter(2))
  await expect(day).toHaveValue(dayAfter(1))
})

test('a member confirms the e-mail address and gets an introduction', async ({ page }) => {
  await signIn(page, 'confirm@example.com')
  // While its screen is still on the way, the dashboard asks for nothing that would be refused.
  await page.route(/NeedsConfirmCtrl/, async (route) => {
    const lastCard = page.locator('#help-card')
    // If the card does not appear within five seconds, the catch swallows the timeout and the
    // screen is delivered all the same. Without it the held request would hang.
    await lastCard.waitFor({ timeout: 5000 }).catch(() => {})
    await route.continue()
  })
  await page.goto('/')
  const next = page.getByRole('button', { name: 'Next' })
  // Keeps hold of this very element. A locator would find the Next button of the renewed screen as
  // well and could not tell that the old one has gone.
  const pressed = (await next.elementHandle())!
  await next.click()
  // The screen comes anew, and without what it said before.
  await pressed.waitForElementState('hidden')
  await page.getByRole('button', { name: 'Resend Email' }).click()
  await expect(page.getByText('Email was sent, please check your inbox')).toBeVisible()

  const [{ link }] = (await (await page.request.get('/sandbox/mail?json')).json()) as [{ link: { path: string } }]
  // Follows the mailed link outside the page but with its cookies, so the address is confirmed
  // while the screen still shows the state before.
  await page.request.get(link.path)
  await page.getByRole('button', { name: 'Resend Email' }).click()
  // The closing \S asks for more text directly after the full stop, so the general sentence alone
  // is not enough.
  await expect(page.getByText(/^There was a problem sending your email, please try again\.\S/)).toBeVisible()
  await page.getByRole('button', { name: 'Next' }).click()
  await expect(page).toHaveURL(/dashboard\/program-overview$/)
  await expect(page.getByRole('dialog')).toBeVisible()
})

test("a member's next tap after the end of service leads to the log-in, and that to the reason; an account that opens again lets them in", async ({
  page,
  browser,
  port,
  phone,
}) => {
  // Starts listening before the dashboard is opened, since the phone registers for pushes during
  // that time. Requests without a body give undefined, which counts as no match.
  const registered = page.waitForResponse((response) => !!response.request().postData()?.includes('simulated-push-token'))
  await enter(page, 'member@example.com', 'Hello Maya')
  // After the end of service, whatever the phone still sends by itself would lead to the log-in before the tap.
  await registered
  await page.waitForLoadState('networkidle')
  // The administrator works in a page with its own cookies, on the console's port, so the member's
  // session on the phone is untouched.
  const office = await browser.newPage({ baseURL: `http://localhost:${port + 1}`, viewport: { width: 1280, height: 800 } })
  await signIn(office, 'admin@example.com')
  await office.goto('/manage-users')
  // An end that lies one day back takes effect at once, while the member's dashboard is still
  // open.
  await gridIn(office).edit('Lindqvist', { EligibilityEnd: dayjs().subtract(1, 'day').format('YYYY-MM-DD') })
  await expect(office.getByText('The user has been updated.')).toBeVisible()

  await page.getByRole('button', { name: 'Menu' }).click()
  await page.getByRole('link', { name: 'My Challenges' }).click()
  await useSignInScreen(page, 'member@example.com')
  await expect(page.getByText('Your account is not currently active.')).toBeVisible()
  // What the phone sends by itself is refused without a word.
  await page.waitForLoadState('networkidle')
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  await page.getByRole('button', { name: 'Log out' }).click()
  await expect(page.getByText(/^Your account is no longer active. It was closed on/)).toBeVisible()

  await useSignInScreen(page, 'member@example.com')
  await expect(page.getByText('Your account is not currently active.')).toBeVisible()
  // A full load must come to the same refusal as the log-in did, so the answer does not hang on
  // what the app remembers.
  await page.goto('/')
  await expect(page.getByText('Your account is not currently active.')).toBeVisible()
  // The account counts as deactivated by now, so the grid has to be told to show such users before
  // the row can be edited.
  await office.getByText('Show Deactivated Users').click()
  await gridIn(office).edit('Lindqvist', { EligibilityEnd: '' })
  await expect(office.getByText('The user has been updated.')).toBeVisible()
  // Coming back to the app is enough for it to ask again; the member neither reloads nor signs in.
  await phone.send('pause')
  await phone.send('resume')
  await expect(page.getByRole('heading', { name: 'Hello Maya' })).toBeVisible()
  // So does a reload of the screen that said no.
  await page.goto('/inactive-account')
  await expect(page.getByRole('heading', { name: 'Hello Maya' })).toBeVisible()
})

test('a failed call leads to the error screen, which tells what happened and leads back', async ({ page, fault, phone }) => {
  await enter(page, 'member@example.com', 'Hello Maya')
  // Sets the fault first and then goes to a screen whose Next button loads the member again, so
  // the fault meets that call.
  const failNextLoad = async (kind: 'lost' | 'status') => {
    await fault({ service: 'Auth\\AuthGetIndividualWithStatus', kind })
    await phone.send('urlOpen', link('/needs-confirmation'))
    await page.getByRole('button', { name: 'Next' }).click()
  }

  await failNextLoad('status')
  await expect(page.getByRole('heading', { name: 'An error has occurred' })).toBeVisible()
  await expect(page.locator('.mask, #startmask')).toHaveCount(0)
  const details = page.getByLabel('Error details')
  await expect(details).toBeHidden()
  // Opens the details by keyboard alone: two steps of Tab reach the switch, and Enter works it.
  // The focus stays there, so a second Enter closes them again.
  await page.keyboard.press('Tab')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await expect(details).toHaveValue(/^Error Details: \nerror\nnull\nAuth\\AuthGetIndividualWithStatus\n/)
  await page.keyboard.press('Enter')
  await expect(details).toBeHidden()
  await page.getByRole('button', { name: 'Try Again' }).click()
  await expect(page.getByRole('heading', { name: 'Hello Maya' })).toBeVisible()

  await failNextLoad('lost')
  await expect(page.getByRole('heading', { name: 'Your connection timed out' })).toBeVisible()
  // After a lost connection nobody needs to press Try Again: the news that the phone is online
  // leads back by itself.
  await phone.send('offline')
  await phone.send('online')
  await expect(page.getByRole('heading', { name: 'Hello Maya' })).toBeVisible()
})

test('a refused start says why and can be tried again', async ({ page, fault }) => {
  // Two refusals are needed: the first load uses one, and Try Again after the "No" uses the other.
  // The "Yes" then starts a third load, which goes through.
  await fault({ service: 'Menu', kind: 'refuse', message: 'Your programme is being moved.', times: 2 })
  await signIn(page, 'member@example.com')
  await page.goto('/')
  const question = page.getByRole('alertdialog')
  await expect(question).toContainText('Your programme is being moved.')
  await question.getByRole('button', { name: 'No' }).click()
  await expect(page.locator('.mask, #startmask')).toHaveCount(0)
  await page.getByRole('button', { name: 'Try Again' }).click()
  await question.getByRole('button', { name: 'Yes' }).click()
  await expect(page.getByRole('heading', { name: 'Hello Maya' })).toBeVisible()
})

test('an app that the server finds too old says so, whatever it asks, and leads to the store', async ({ page, fault, phone }) => {
  await phone.answers({ device: { platform: 'android' } })
  // Replaces window.open by a function that writes the address into the title, where the last
  // check can read it without a store being opened.
  await page.addInitScript(() => (window.open = (address) => void (document.title = String(address)) as never))
  let calls = 0
  // The plus turns true into 1 and false into 0, so the sum counts the calls to the server and
  // passes over scripts and images.
  page.on('request', (request) => void (calls += +request.url().includes('/ajax/')))
  // The number is far above what the app should ask, so the refusal does not run out during the
  // test.
  await fault({ service: 'Menu', kind: 'refuse', message: 'MobileVersionUpgradeRequired', times: 1000 })
  await page.goto('/')
  await expect(page.getByText('Please click the button above to download the latest version')).toBeVisible()
  await page.waitForLoadState('networkidle')
  // The limit is there to catch an app that answers each refusal by asking again. It is checked
  // once the network is quiet, when the count has settled.
  expect(calls).toBeLessThan(10)
  await expect(page.locator('.mask, #startmask')).toHaveCount(0)
  await page.getByRole('button', { name: 'Download the latest version' }).click()
  await expect(page).toHaveTitle(/^market:\/\/details\?id=/)
})

test('links of the web app, the back button and coming back to the app lead where members expect', async ({ page, phone }) => {
  await page.addInitScript(() => (window.close = () => (document.title = 'closed')))
  await enter(page, 'member@example.com', 'Hello Maya')

  await phone.send('urlOpen', link('/communication-preferences'))
  await expect(page).toHaveURL(/communication-preferences$/)
  await phone.send('backButton')
  await expect(page).toHaveURL(/dashboard/)

  // Here the screen comes from a full load, not from a link opened over the dashboard, and Back
  // must lead to the dashboard all the same.
  await page.goto('/communication-preferences')
  await expect(page.locator('[data-state="app.communicationprefs"]')).toBeVisible()
  await phone.send('backButton')
  await expect(page.getByRole('heading', { name: 'Hello Maya' })).toBeVisible()

  await page.getByRole('button', { name: 'Menu' }).click()
  await phone.send('backButton')
  await expect(page.getByRole('navigation')).toBeHidden()
  await expect(page).toHaveURL(/dashboard/)

  const dashboard = page.locator('[data-state="app.dashboard"]')
  // Marks the element that is there now. A dashboard built anew lacks the class, which shows that
  // resuming renews the screen and does not just leave it standing.
  await dashboard.evaluate((element) => element.classList.add('before'))
  await phone.send('pause')
  await phone.send('resume')
  await expect(dashboard).not.toHaveClass(/before/)

  // With no menu open and nothing before the dashboard, Back now leaves the app.
  await phone.send('backButton')
  await expect(page).toHaveTitle('closed')

  await page.goto('/login//')
  await expect(page).toHaveURL(/dashboard/)

  // What the dashboard asks for but only the console can do has an address without a screen.
  await page.goto('/chapprove/')
  await expect(page.getByRole('alertdialog')).toContainText(`Please complete challenge approvals on our website at ${settings.webAppHost}.`)
  await expect(page).toHaveURL(/dashboard/)
})

test('after a log-out nothing of the member before appears, also when the server answers late', async ({ page, phone }) => {
  await enter(page, 'member@example.com', 'Hello Maya')
  // Set up before the link is opened and awaited after it, so that the call is caught however soon
  // it is made.
  const held = heldCall(page, '**/Menu')
  // A signed-in member who opens the log-in is led back, and the context is loaded again.
  await phone.send('urlOpen', link('/login'))
  const late = await held
  await expect(page).toHaveURL(/dashboard/)
  await phone.send('urlOpen', link('/logout'))
  const login = page.locator('[data-state="app.login"]')
  // The same mark as for the dashboard above: when it is missing later, the log-in is a new screen
  // and keeps nothing of the old one.
  await login.evaluate((element) => element.classList.add('before'))
  // No screen opens to nobody: this leads back to a fresh log-in.
  await phone.send('urlOpen', link('/communication-preferences'))
  await expect(login).toBeVisible()
  await expect(login).not.toHaveClass(/before/)
  await useSignInScreen(page, 'admin@example.com')
  await expect(page.getByRole('heading', { name: 'Hello Andre' })).toBeVisible()

  // Releases the first member's data only now that somebody else is signed in, and waits for the
  // reply, so that the checks come after the moment when it could do harm.
  await late.continue()
  await lateReply(page, late.request())
  await expect(page.getByRole('heading', { name: 'Hello Andre' })).toBeVisible()
  await expect(page.getByText('Maya')).toHaveCount(0)
  // Loads everything from the server again, to show that the late call did not change whose
  // session it is either.
  await page.reload()
  await expect(page.getByRole('heading', { name: 'Hello Andre' })).toBeVisible()
})

test('a refused log-out says why and leaves the member signed in', async ({ page, fault }) => {
  await signIn(page, 'member@example.com')
  await fault({ service: 'Auth\\AuthLogout', kind: 'refuse', message: 'Not now.' })
  await page.goto('/logout')
  const box = page.getByRole('alertdialog')
  await expect(box).toContainText('Not now.')
  await box.getByRole('button', { name: 'OK' }).click()
  // The greeting returns without another sign-in, so the session has outlasted the refused
  // log-out.
  await expect(page.getByRole('heading', { name: 'Hello Maya' })).toBeVisible()
})

test('a card that had no connection loads once it is back', async ({ page, phone }) => {
  let tries = 0
  // Aborting looks to the page like a broken connection, not like an error from the server. The
  // attempt is counted once the abort is done.
  await page.route('**/GetEmpRecommendations', (route) => route.abort().then(() => tries++))
  await enter(page, 'member@example.com', 'Hello Maya')
  await expect.poll(() => tries).toBe(1)
  await page.unroute('**/GetEmpRecommendations')
  const advice = page.getByText('Take ten quiet minutes')
  // The card may not have dealt with its failure yet when the first "online" is sent. Sending it
  // again until the advice appears keeps the test from depending on that moment.
  await expect(async () => {
    await phone.send('online')
    await expect(advice).toBeVisible({ timeout: 1000 })
  }).toPass()
})

test('a page that is left while it loads is there again after Back', async ({ page }) => {
  await enter(page, 'member@example.com', 'Hello Maya')
  const held = heldCall(page, '**/Menu')
  await page.goto('/resources')
  // Makes sure that the page is left in the middle of loading: its call has been made and is still
  // unanswered.
  await held
  await page.goto('/support')
  await page.goBack()
  await expect(page.getByRole('heading', { level: 1, name: 'Resources' })).toBeVisible()
})

test('what was tapped before the sign-in is not reported for whoever signs in', async ({ page, phone }) => {
  // Collects the reports sent from the first load on, so that one sent too early would be noticed
  // even after the sign-in.
  const reports: string[] = []
  page.on('request', (request) => request.url().endsWith('AddReportActivity') && reports.push(request.url()))
  await page.goto('/')
  await expect(page.getByLabel('Email or ID')).toBeVisible()
  await phone.send('pushTap', { actionId: 'tap', notification: { data: { target: 'add-activity/self-report/6/true' } } })
  await useSignInScreen(page, 'member@example.com')
  // The tapped target is kept through the log-in: the form for the activity opens, and it has a
  // date, before anything is counted.
  await expect(page.getByLabel('When did this occur?')).toHaveValue(/^\d{4}-/)
  expect(reports).toEqual([])
  await page.getByLabel('Duration').fill('20')
  await page.getByRole('button', { name: 'Add Activity', exact: true }).click()
  await expect(page.getByText('Meditation, 20 minutes')).toBeVisible()
  // One report from the button, and none made up from the earlier tap.
  expect(reports).toHaveLength(1)
})

// Each row makes a test of its own, named after its first entry. The last entry is a piece of text
// that shows that the screen has arrived.
for (const [name, path, email, sign] of [
  ['login', '/login//', '', 'If you received an invitation'],
  ['error', '/error/error', '', 'show error details'],
  ['upgrade', '/upgrade', '', 'no longer supported'],
  ['inactive', '/inactive-account', '', 'not currently active'],
  ['needs-confirmation', '/', 'confirm@example.com', 'to confirm your email address'],
  ['terms', '/', 'terms@example.com', 'Please review and agree'],
  ['dashboard and menu', '/', 'member@example.com', 'Hello Maya'],
] as const) {
  test(`the screen "${name}" serves also those who use a keyboard or a screen reader`, async ({ page }) => {
    if (email) await signIn(page, email)
    await page.goto(path)
    await expect(page.getByText(sign)).toBeVisible()
    // Waits until nothing covers the screen, so that the accessibility check judges its finished
    // state.
    await expect(page.locator('.mask, #startmask')).toHaveCount(0)
    expect(await seriousFaults(page)).toEqual([])

    const menu = page.getByRole('button', { name: 'Menu' })
    // isVisible answers at once and does not wait, which is why the screen must be complete by
    // now. Screens without a menu are done here.
    if (!(await menu.isVisible())) return
    await menu.press('Enter')
    // Opening the menu must carry the focus into it, or someone using the keyboard would still be
    // on the screen behind. The open menu is then checked for faults as well.
    await expect(page.getByRole('navigation').getByRole('button').first()).toBeFocused()
    expect(await seriousFaults(page)).toEqual([])
  })
}
