/*
 * Walks the sign-in screens as different people and checks where each one ends up. Most tests open
 * the app, name somebody with identify and then go through the steps that person is asked for,
 * using step, which rests on field and button. A table covers the plain routes, one test per row;
 * the tests after it take up lost replies, wrong entries, forgotten passwords and single sign-on.
 * Codes and links sent by mail are read back from the sandbox through latestMail, which must wait
 * until the screen shows that the mail was asked for.
 */
import type { Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { confirm, row } from './devices'
import { expect, test } from './fixtures'
import { letPass } from './waits'

/**
 * Looking only inside main keeps out controls of dialogs and the footer, which the tests reach
 * through page instead. The exact match is needed because Password would otherwise also find
 * Confirm Password, and a locator that matches two elements fails.
 */
const field = (page: Page, name: string) => page.getByRole('main').getByLabel(name, { exact: true })
const button = (page: Page, name: string) => page.getByRole('main').getByRole('button', { name, exact: true })

/** Fills the fields of one step and sends them. */
async function step(page: Page, fields: Record<string, string>, send = 'Next') {
  // Fields that aren't named keep what they hold, so a later call can correct a single entry of
  // the same form.
  for (const [name, value] of Object.entries(fields)) await field(page, name).fill(value)
  await button(page, send).click()
}

const identify = (page: Page, who: string) => step(page, { 'Email or ID': who })

/**
 * Reads the mailbox once, without retrying, and takes the first entry; an empty mailbox makes it
 * throw. A text with "code is AB12" gives AB12, and a mail without a code, such as one that only
 * carries a link, gives an empty string.
 */
async function latestMail(page: Page) {
  const [mail] = (await (await page.request.get('/sandbox/mail?json')).json()) as { text: string; link: { path: string } }[]
  return { code: /code is (\w+)/.exec(mail!.text)?.[1] ?? '', link: mail!.link.path }
}

const ways: [who: string, steps: [fields: Record<string, string>, send: string][], end: RegExp][] = [
  ['member@example.com', [[{ Password: 'kestrova' }, 'Login']], /dashboard\/?$/],
  ['bw-1001', [[{ Password: 'kestrova' }, 'Login']], /dashboard\/?$/],
  ['details@example.com', [[{ Password: 'kestrova', 'Last Name': 'Berg' }, 'Next']], /program-overview/],
  [
    'questions@example.com',
    [
      [{ 'ZIP Code': '97201', 'Year of Birth': '1984' }, 'Next'],
      [{ Password: 'kestrova' }, 'Login'],
    ],
    /dashboard/,
  ],
  ['confirm@example.com', [[{ Password: 'kestrova' }, 'Login']], /needs-confirmation/],
  ['inactive@example.com', [[{ Password: 'kestrova' }, 'Login']], /inactive-account/],
  ['upgrade@example.com', [[{ Password: 'kestrova' }, 'Login']], /upgrade/],
  [
    // With the blank that phones add to a suggested address.
    'stranger@example.org ',
    [
      [{ 'Signup Code': 'bright' }, 'Check Code'],
      [{ Password: 'secret1', 'Confirm Password': 'secret1', 'First Name': 'Ann', 'Last Name': 'Poe' }, 'Next'],
    ],
    /needs-confirmation/,
  ],
]

// The tests are declared while the file loads. Their titles come from the first column, so a
// person can have only one row: Playwright refuses two tests with the same title in a file.
for (const [who, steps, end] of ways) {
  test(`${who} comes in`, async ({ page }) => {
    await page.goto('/')
    await identify(page, who)
    for (const [fields, send] of steps) await step(page, fields, send)
    await expect(page).toHaveURL(end)
  })
}

test('a first sign-in asks for the agreement, with both texts at hand, and for the mailbox; then a tracker connects at once', async ({
  page,
}) => {
  await page.goto('/')
  await identify(page, 'new@example.com')
  await field(page, 'Password').fill('secret1')
  await field(page, 'Confirm Password').fill('secret1')
  // Both passwords are filled in and match, so the unticked agreement is what still holds the
  // button back.
  await expect(button(page, 'Next')).toBeDisabled()
  await button(page, 'Terms of Service').click()
  await expect(page.getByRole('heading', { name: 'Terms of Service' })).toBeVisible()
  expect(await seriousFaults(page)).toEqual([])
  await button(page, 'Privacy Policy').click()
  // The second text takes the place of the first instead of opening on top of it. The passwords
  // have to outlast the reading, since they aren't typed again before Next.
  await expect(page.getByRole('heading', { name: 'Terms of Service' })).toBeHidden()
  await page.getByRole('checkbox').check()
  await button(page, 'Next').click()
  await expect(page).toHaveURL(/needs-confirmation/)
  // The mail opens in a browser, where nobody is signed in.
  await page.request.post((await latestMail(page)).link, { form: { password: 'secret1' } })
  // The confirmation was posted past the screen, which still shows the request for it; this click
  // moves the app on.
  await button(page, 'Next').click()
  await expect(page).toHaveURL(/program-overview/)
  await page.getByRole('contentinfo').getByRole('button', { name: 'Close' }).click()
  await page.getByRole('button', { name: 'Menu' }).click()
  await page.getByRole('link', { name: 'My Account' }).click()
  await expect(page.getByRole('main').getByText('Reward Settings')).toBeVisible()
  await page.getByRole('link', { name: 'All Apps & Devices' }).click()
  await row(page, 'Apple Health').click()
  await confirm(page, 'Start Auto Syncing')
  await expect(page.getByRole('heading', { name: 'Apple Health Sync Complete' })).toBeVisible()
})

test('a connection cut before the reply opens one account, and changes a password once', async ({ page, fault }) => {
  await page.goto('/')
  await identify(page, 'new@example.com')
  for (const name of ['Password', 'Confirm Password']) await field(page, name).fill('secret1')
  await page.getByRole('checkbox').check()
  // The fault is set right before the click so that it strikes the sign-up call. Nobody clicks
  // again after it, so the app has to get from the broken connection to the next heading by
  // itself.
  await fault({ service: 'Auth\\AuthSignUp', kind: 'cut' })
  await button(page, 'Next').click()
  await expect(page.getByRole('heading', { name: 'Confirm Your Email' })).toBeVisible()

  await page.context().clearCookies()
  // The sign-in may be kept in a cookie or in local storage, so both are emptied. This has to
  // happen before the next goto, or the app would start with the new account still signed in.
  await page.evaluate(() => localStorage.clear())
  await page.goto('/')
  await identify(page, 'member@example.com')
  await button(page, 'Forgot Password').click()
  // The field shows that the reset was asked for. Without this wait latestMail could pick up a
  // mail from before it.
  await expect(field(page, 'Reset Code')).toBeVisible()
  await step(page, { 'Reset Code': (await latestMail(page)).code }, 'Check Code')
  await fault({ service: 'Auth\\AuthUpdatePassword', kind: 'cut' })
  await step(page, { 'New Password': 'different', 'Confirm New Password': 'different' }, 'Update Password')
  await expect(page).toHaveURL(/dashboard/)
})

test('who changes a sign-up whose reply was lost reads that the first one holds, and comes in', async ({ page, fault }) => {
  await page.goto('/')
  await identify(page, 'new@example.com')
  // Ticked first, because step ends with a click on Next, which stays disabled without the
  // agreement.
  await page.getByRole('checkbox').check()
  await fault({ service: 'Auth\\AuthSignUp', kind: 'lost' })
  await step(page, { Password: 'secret1', 'Confirm Password': 'secret1' })
  await expect(page.getByText('We could not get an answer.')).toBeVisible()
  // The second attempt carries another password than the first, which had already opened the
  // account. The dialog has to say so, as secret1 is the one that counts.
  await step(page, { Password: 'secret2', 'Confirm Password': 'secret2' })
  await expect(page.getByRole('alertdialog')).toContainText('What you sent before did go through')
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(page.getByRole('heading', { name: 'Confirm Your Email' })).toBeVisible()
})

test('a wrong entry gets its message and stays, and the way back leads to another person', async ({ page }) => {
  await page.goto('/')
  // A locator is looked up anew at each use, so this one serves for the alerts of all the steps
  // below.
  const message = page.getByRole('main').getByRole('alert')
  await identify(page, 'member@example.com')
  // With five characters this falls below the minimum of six; wrongpassword is long enough and
  // gets the other message.
  await step(page, { Password: 'short' }, 'Login')
  await expect(message).toContainText('Please enter a password of at least 6 characters')
  await field(page, 'Password').fill('wrongpassword')
  await page.keyboard.press('Enter')
  await expect(message).toContainText('This password is not right')
  await expect(field(page, 'Password')).toHaveValue('wrongpassword')
  // The form was sent with Enter from the password field, yet the focus has to be on the button
  // after the refusal.
  await expect(button(page, 'Login')).toBeFocused()
  await button(page, 'Back').click()
  await expect(field(page, 'Email or ID')).toHaveValue('member@example.com')

  await identify(page, 'questions@example.com')
  // The year is well formed but isn't this person's: the table above gets in with the same ZIP
  // code and 1984.
  await step(page, { 'ZIP Code': '97201', 'Year of Birth': '1900' })
  await expect(message).toContainText('These details are not the ones')
  await expect(field(page, 'Year of Birth')).toHaveValue('1900')
  await button(page, 'Back').click()

  await identify(page, 'stranger@example.org')
  await step(page, { 'Signup Code': 'summer' }, 'Check Code')
  await expect(message).toContainText('expired')
  await expect(field(page, 'Signup Code')).toHaveValue('summer')

  await step(page, { 'Signup Code': 'bright' }, 'Check Code')
  await field(page, 'First Name').fill('Ann')
  await button(page, 'Back').click()
  await identify(page, 'another@example.org')
  // The code typed for the previous stranger must not turn up for the next one, although both are
  // led to the same step.
  await expect(field(page, 'Signup Code')).toHaveValue('')
  await button(page, 'Back').click()
  await identify(page, 'details@example.com')
  await step(page, { Password: 'kestrova', 'Last Name': 'Berg' })
  await expect(page.getByRole('heading', { name: 'Hello Dana' })).toBeVisible()
})

test('a forgotten password is replaced by code, or by a link that leaves no trace', async ({ page, phone }) => {
  await page.goto('/')
  await identify(page, 'expired@example.com')
  await button(page, 'Forgot Password').click()
  await expect(page.getByText("You'll receive an email at expired@example.com")).toBeVisible()
  await step(page, { 'Reset Code': (await latestMail(page)).code }, 'Check Code')
  await expect(page.getByRole('alert')).toContainText('expired')
  await button(page, 'Back').click()

  await identify(page, 'member@example.com')
  await button(page, 'Forgot Password').click()
  await expect(field(page, 'Reset Code')).toBeVisible()
  // One mail carries both the code and the link, so the code that is searched for below is the one
  // belonging to the opened link.
  const { code, link } = await latestMail(page)
  // The phone hands the app an opened address, which leads straight to the new password with no
  // code typed. The mail gives only the path, so the host is put in front.
  await phone.send('urlOpen', { url: `https://app.kestrova.test${link}` })
  await step(page, { 'New Password': 'different', 'Confirm New Password': 'diferent' }, 'Update Password')
  await expect(page.getByRole('alert')).toContainText('Your passwords do not match')
  // Checked while the form is still open, when the app must still be able to use the code: it may
  // not show in the address, the history entry or the analytics data.
  expect(page.url() + (await page.evaluate(() => JSON.stringify([history.state, window.dataLayer])))).not.toContain(code)
  // Only the confirmation is typed again, so this also shows that the new password stayed in its
  // field after the mismatch.
  await step(page, { 'Confirm New Password': 'different' }, 'Update Password')
  await expect(page).toHaveURL(/dashboard/)
})

test('an identity provider signs its members in, and one who closes it leaves nothing behind', async ({ page }) => {
  const provider = page.frameLocator('.in-app-browser iframe')
  const signOn = async (who: string) => {
    await identify(page, who)
    await provider.getByLabel('Password').fill('kestrova')
    await provider.getByRole('button', { name: 'Sign in' }).click()
  }
  const asked: string[] = []
  page.on('request', (request) => asked.push(request.url()))

  await page.goto('/')
  await identify(page, 'sso@harbortransit.test')
  await provider.getByRole('button', { name: 'Cancel' }).click()
  await expect(page.getByRole('alert')).toContainText('You cancelled the sign-on.')
  await identify(page, 'sso@harbortransit.test')
  // Here the window is closed from outside, without the provider's own Cancel. The stranger who
  // follows must get the ordinary signup step, with nothing of the abandoned sign-on in the way.
  await page.getByRole('button', { name: 'Close', exact: true }).last().click()
  await identify(page, 'stranger@example.org')
  await expect(page.getByText('Have a Signup Code?')).toBeVisible()
  await button(page, 'Back').click()

  await signOn('ssodetails@harbortransit.test')
  await expect(field(page, 'Last Name')).toBeVisible()
  await expect(field(page, 'Password')).toBeHidden()
  // The step must survive a reload: the provider has already vouched for this person, and only the
  // last name is missing.
  await page.reload()
  await expect(field(page, 'Last Name')).toBeVisible()
  await button(page, 'Back').click()

  // Empties the same array the listener writes to, so the count below covers this last sign-on
  // alone.
  asked.length = 0
  await signOn('ssoterms@harbortransit.test')
  await page.getByRole('checkbox').check()
  await button(page, 'I Agree').click()
  await expect(page).toHaveURL(/dashboard/)
  // The handler's last page also posted a message, which comes too late.
  await letPass(page, 2200)
  // This check doesn't retry, so it has to come after the pause; a repeated agreement caused by
  // the late message would make the count two.
  expect(asked.filter((url) => url.includes('AuthAgree'))).toHaveLength(1)
  await expect(page).toHaveURL(/dashboard/)
})

test('a double click sends once, and a failed call leaves the password in its field and nowhere else', async ({ page, fault }) => {
  const sent: string[] = []
  // Keeps the last part of the address of each call under /Auth/, so a path ending in
  // /Auth/AuthIdentify is noted as AuthIdentify.
  page.on('request', (request) => request.url().includes('/Auth/') && sent.push(request.url().split('/').at(-1)!))
  await page.goto('/')
  await field(page, 'Email or ID').fill('member@example.com')
  await button(page, 'Next').dblclick()
  // Filling waits for the password field, so the first step has been answered by the time the
  // calls are counted.
  await field(page, 'Password').fill('verysecret')
  expect(sent.filter((name) => name === 'AuthIdentify')).toHaveLength(1)

  await fault({ service: 'Auth\\AuthLogin', kind: 'status' })
  await button(page, 'Login').click()
  await expect(page.getByRole('alert')).toContainText('We could not get an answer.')
  await expect(field(page, 'Password')).toHaveValue('verysecret')
  // Text typed into a field is a property and doesn't appear in innerHTML unless the app writes it
  // into the markup, so the password can stay in its field and still pass this check.
  const kept = await page.evaluate(() =>
    JSON.stringify([history.state, { ...localStorage }, { ...sessionStorage }, document.body.innerHTML]),
  )
  expect(kept).not.toContain('verysecret')
})

test('without the brand the first step says so and tries again', async ({ page, fault }) => {
  // The brand is fetched as the page loads, so the refusal has to be set up first. Its message
  // contains tags, and the alert must show the words without them.
  await fault({ service: 'Auth\\AuthBranding', kind: 'refuse', message: 'We are <b>closed</b> for a moment.' })
  await page.goto('/login//')
  await expect(page.getByRole('alert')).toContainText('We are closed for a moment.')
  await button(page, 'Try Again').click()
  await expect(field(page, 'Email or ID')).toBeVisible()
})

test('after a single sign-on no address skips the missing details, and giving them lets in', async ({ page }) => {
  const provider = page.frameLocator('.in-app-browser iframe')
  await page.goto('/')
  await identify(page, 'ssodetails@harbortransit.test')
  await provider.getByLabel('Password').fill('kestrova')
  await provider.getByRole('button', { name: 'Sign in' }).click()
  await expect(field(page, 'Last Name')).toBeVisible()
  // Opening another address while signed in through the provider must lead back to the question
  // for the last name, which the next step then finds and answers.
  await page.goto('/timeline')
  await step(page, { 'Last Name': 'Vale' })
  await expect(page.getByRole('heading', { name: 'Hello Iris' })).toBeVisible()
})

test('the console offers "Skip" only after a single sign-on, and Back leads to no box afterwards', async ({ page, port }) => {
  const login = `http://localhost:${port + 1}/login`
  // The parameter alone must not bring up Skip. The password field is awaited first, because a
  // button counts as hidden also while the step hasn't appeared yet.
  await page.goto(`${login}?from=sso`)
  await identify(page, 'BW-1003')
  await expect(field(page, 'Password')).toBeVisible()
  await expect(button(page, 'Skip')).toBeHidden()

  await page.goto(login)
  await identify(page, 'HT-9')
  const provider = page.frameLocator('#ifrSSO')
  await provider.getByLabel('Email or ID').fill('HT-9')
  await provider.getByLabel('Password').fill('kestrova')
  await provider.getByRole('button', { name: 'Sign in' }).click()
  // The console returns to its first step with the ID filled in, and sending it again leads to the
  // step that now offers Skip.
  await expect(field(page, 'Email or ID')).toHaveValue('HT-9')
  await button(page, 'Next').click()
  await button(page, 'Skip').click()
  await expect(page).toHaveURL(/dashboard/)
  // Going back may set off another navigation at once, so the wait ends when the first is
  // committed instead of lasting until the page has loaded. The address check then retries until
  // the dashboard is there.
  await page.goBack({ waitUntil: 'commit' })
  await expect(page).toHaveURL(/dashboard/)
})
