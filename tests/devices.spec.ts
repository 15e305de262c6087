/*
 * Plays through connecting fitness services: inside the simulated phone app, in a desktop window,
 * and on the pages at a third port. In the app the log-in of a service runs in a frame, and
 * inBrowser presses the buttons there, while confirm starts or stops the syncing on the page
 * around it. The phone fixture sets what the device answers and sends it events such as pause,
 * resume or an opened link. The fault fixture makes a named service refuse or lose its reply, so
 * that each recovery can be followed to its end.
 */
import type { Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { android, button, confirm, row } from './devices'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

const synced = (page: Page) => page.getByRole('region', { name: 'Your Fitness Trackers / Apps' })
/**
 * The name is matched in part here, unlike in the shared button helper, so "runner@" is enough to
 * find an account with a longer address.
 */
const inBrowser = (page: Page, name: string) => page.frameLocator('.in-app-browser iframe').getByRole('button', { name })

test('a log-in stays open until it arrives at its end, Back skips the round trip, and syncing can be stopped', async ({ page }) => {
  // As on the oldest iPhones.
  await page.addInitScript(() => Reflect.deleteProperty(URL, 'canParse'))
  await signIn(page, 'member@example.com')
  await page.goto('/my-account')
  await page.getByRole('link', { name: 'All Apps & Devices' }).click()
  await row(page, 'Fitbit').click()
  await confirm(page, 'Start Auto Syncing')
  // The address of the log-in already carries syncdone inside its redirect_uri. The frame
  // therefore can't be closed as soon as that word turns up in an address; it has to stay until
  // the log-in really arrives there.
  await expect(page.locator('.in-app-browser iframe')).toHaveAttribute('src', /redirect_uri=.*syncdone/)
  await inBrowser(page, 'Allow').click()
  await expect(page.getByRole('heading', { name: 'Fitbit Sync Complete' })).toBeVisible()
  await expect(page.getByText('Maya on the move')).toBeVisible()
  await button(page, 'All Apps and Devices').click()
  await expect(synced(page)).toContainText('Fitbit')
  expect(await seriousFaults(page)).toEqual([])
  // One press has to lead to the account page, past the log-in and the completion page that were
  // visited in between.
  await button(page, 'Back').click()
  await expect(page).toHaveURL(/my-account/)

  await page.getByRole('link', { name: 'All Apps & Devices' }).click()
  await row(page, 'Fitbit').click()
  await expect(page.getByText('Fitbit is syncing normally. Way to go!')).toBeVisible()
  expect(await seriousFaults(page)).toEqual([])
  await confirm(page, 'Stop Auto Syncing')
  await expect(page.getByRole('region', { name: 'Available Fitness Trackers / Apps' })).toContainText('Fitbit')
})

test('an app installed meanwhile shows as installed; at the aggregator a denial fails and a second try succeeds', async ({
  page,
  phone,
}) => {
  await signIn(page, 'member@example.com')
  await page.goto('/devices')
  await row(page, 'Stridewell').click()
  await expect(page.getByText('Not installed on this device')).toBeVisible()
  await phone.send('pause')
  // The app is added to the simulated list while the page is paused, as if it had been installed
  // from elsewhere. The resume that follows is the page's occasion to look again; without a new
  // look it would still say "Not installed on this device".
  await page.evaluate(() => window.simulator!.answers.installedApps!.push('stridewell://'))
  await phone.send('resume')
  await button(page, 'Open Stridewell').click()
  await expect(page.getByText('would now open stridewell://')).toBeVisible()
  await button(page, 'OK').click()

  await confirm(page, 'Start Auto Syncing')
  await inBrowser(page, 'Deny').click()
  await button(page, 'Back to Stridewell Status').click()
  // Starts over after the denial, which must leave nothing behind that blocks a second attempt.
  await confirm(page, 'Start Auto Syncing')
  await inBrowser(page, 'Allow').click()
  await button(page, 'All Apps and Devices').click()
  // No name is given, and a click needs a single match, so this also requires that exactly one
  // service is listed as synced.
  await synced(page).getByRole('button').click()
  await confirm(page, 'Stop Auto Syncing')
  await expect(page.getByRole('region', { name: 'Available Fitness Trackers / Apps' })).toContainText('Stridewell')
})

test('Google Fit is connected only when the server has taken it, and no failure puts a token or a profile into the address', async ({
  page,
  phone,
  fault,
}) => {
  // The device has to be set before the sign-in loads the app, as the route to Google Fit is
  // tested for Android.
  await phone.answers({ device: android })
  await signIn(page, 'member@example.com')
  await page.goto('/devices')
  await row(page, 'Pace Watch').click()
  await button(page, 'Sync Google Fit').click()
  await confirm(page, 'Start Auto Syncing')
  await inBrowser(page, 'Cancel').click()
  await expect(page.getByRole('alertdialog')).toContainText('We could not connect you to Google, please try again.')
  await button(page, 'OK').click()

  // Set once, ahead of the loop. The first two accounts end with errors of their own, the third
  // gets the refusal "Not today", and the same account goes through after the loop, so the refusal
  // applies to one call.
  await fault({ service: 'AddActivity\\SaveGoogleAuth', kind: 'refuse', message: 'Not today' })
  for (const [account, error] of [
    ['no token', /Error 2$/],
    ['without a profile', /Error 3$/],
    ['runner@', /Not today$/],
  ] as const) {
    await confirm(page, 'Start Auto Syncing')
    await inBrowser(page, account).click()
    await expect(page.getByRole('heading', { name: 'Google Fit Sync Failed' })).toBeVisible()
    // The address is decoded because the message may hold a space. Each pattern is tied to the
    // end, so anything appended after the error, such as a token or a profile, would fail the
    // check.
    expect(decodeURIComponent(page.url())).toMatch(error)
    await button(page, 'Back to Google Fit Status').click()
  }
  await confirm(page, 'Start Auto Syncing')
  await inBrowser(page, 'runner@').click()
  await expect(page.getByRole('heading', { name: 'Google Fit Sync Complete' })).toBeVisible()
  await expect(page.getByText('runner@mail.test')).toBeVisible()
})

test('whoever signs in next sees nothing of the connections before', async ({ page, phone }) => {
  await signIn(page, 'devices@example.com')
  await page.goto('/devices')
  await row(page, 'Fitbit').click()
  // Being in the document is enough here, visible or not. This proves that the first person's data
  // was loaded, without which the absence checked at the end would mean nothing.
  await expect(page.getByText('Devi Marlow').first()).toBeAttached()
  // Sent to the app as an opened link and not through page.goto, which would load the document
  // anew and so clear by itself whatever was still held in memory.
  await phone.send('urlOpen', { url: 'https://app.kestrova.test/logout' })
  await page.getByRole('textbox').fill('member@example.com')
  await page.keyboard.press('Enter')
  await page.getByLabel('Password', { exact: true }).fill('kestrova')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/dashboard/)
  await phone.send('urlOpen', { url: 'https://app.kestrova.test/deviceconnect?deviceid=3' })
  await expect(page.getByRole('heading', { name: 'Fitbit Sync Instructions' })).toBeVisible()
  // Checked after the heading has appeared, since a count of 0 would also hold on a page that is
  // still empty.
  await expect(page.getByText('Synced Account Info')).toHaveCount(0)
})

test('the first connection opens its service without a way back and ends at the dashboard', async ({ page, phone }) => {
  await phone.answers({ installedApps: [] })
  await signIn(page, 'member@example.com')
  await page.goto('/my-account')
  // Waits until the app is up before the link is sent to it.
  await expect(page.getByRole('link', { name: 'All Apps & Devices' })).toBeVisible()
  await phone.send('urlOpen', { url: 'https://app.kestrova.test/devices?startconnect=0' })
  await expect(page.getByRole('heading', { name: 'Apple Health Sync Instructions' })).toBeVisible()
  // Someone who arrives through this link has no earlier page of the list to return to, so no Back
  // button may be offered.
  await expect(button(page, 'Back')).toHaveCount(0)
  await confirm(page, 'Start Auto Syncing')
  await button(page, 'Dashboard').click()
  await expect(page).toHaveURL(/dashboard/)
})

test('at a desk the window goes to the log-in and comes back, and instructions offer the app', async ({ page, port, fault }) => {
  await signIn(page, 'member@example.com')
  // The list of services is refused, so the page first shows a message to close and then a way to
  // try again.
  await fault({ service: 'Devices\\TandrelServiceList', kind: 'refuse' })
  await page.goto(`http://localhost:${port + 1}/devices`)
  await button(page, 'OK').click()
  await button(page, 'Try Again').click()
  await button(page, 'Show More').click()
  await expect(button(page, 'Request a Device or App')).toBeVisible()
  // The button checked above appears once the list is there; without that wait, a row could be
  // missing merely because nothing had loaded.
  await expect(row(page, 'Coinstep')).toHaveCount(0)
  await row(page, 'Lumen Scale').click()
  await confirm(page, 'Start Auto Syncing')
  // Pressed on the page itself and not through inBrowser: at a desk the whole window has gone to
  // the log-in, and there is no frame around it.
  await button(page, 'Allow').click()
  await expect(page.getByRole('heading', { name: 'Lumen Scale Sync Complete' })).toBeVisible()
  await button(page, 'All Apps and Devices').click()
  await synced(page).getByRole('button').click()
  await confirm(page, 'Stop Auto Syncing')
  await expect(page.getByRole('heading', { name: 'Lumen Scale Sync Instructions' })).toBeVisible()

  await button(page, 'Back').click()
  await row(page, 'Trailmark').click()
  await page.getByRole('listitem').filter({ hasText: 'on your phone and sign in' }).getByRole('button', { name: 'Kestrova app' }).click()
  await expect(page.getByLabel('Phone Number')).toBeVisible()
})

test('a request for an app survives a lost connection, on the api pages too', async ({ page, port, fault }) => {
  await signIn(page, 'member@example.com')
  await page.goto(`http://localhost:${port + 2}/requestnewdevice`)
  await expect(button(page, 'Submit')).toBeDisabled()
  const name = page.getByLabel('Fitness App or Device Name')
  // Submits while the reply is set to get lost and closes the message about it. The fault has to
  // be set again for every use, as it doesn't outlast the call it hits.
  const loseReply = async () => {
    await fault({ service: 'Devices\\TandrelRequestNewServiceHalvex', kind: 'lost' })
    await button(page, 'Submit').click()
    await button(page, 'OK').click()
  }
  await name.fill('Watch')
  await loseReply()
  // A different name after a lost reply. The earlier request for "Watch" did arrive, so the page
  // has to say so and hold this one back. The tags are there to show later that the name is
  // displayed as typed.
  await name.fill('<i>Ring</i>')
  await button(page, 'Submit').click()
  await expect(page.getByRole('alertdialog')).toContainText('What you sent before did go through, so this was not sent.')
  await button(page, 'OK').click()
  await loseReply()
  // Now the name is the same as in the lost attempt, so repeating it simply ends in the
  // confirmation.
  await button(page, 'Submit').click()
  await expect(page.getByText('We have received your request to support <i>Ring</i>.')).toBeVisible()
  await page.getByRole('link', { name: 'Back to Apps and Devices' }).click()
  await expect(row(page, 'Fitbit')).toBeVisible()
})
