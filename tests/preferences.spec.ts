/*
 * Changes communication preferences on the phone, in a phone's browser and in the console, and
 * compares what is sent with what was changed. Most of it goes through one helper that saves,
 * waits for the list to be loaded again and returns the changes from the request. Later tests
 * break the save or the load and check that edits survive. The last one opens a member's
 * preferences from a link while somebody else signs in within the same browser context.
 */
import { devices, type Page } from '@playwright/test'
import { opaqueID } from '../sandbox/tools/ids'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

/**
 * Each setting is labelled with its category and mode, as in "Rewards: Email". The match is exact
 * so that a longer label containing this one is not taken as well.
 */
const cell = (page: Page, name: string, mode = 'Email') => page.getByLabel(`${name}: ${mode}`, { exact: true })
const saveButton = (page: Page) => page.getByRole('button', { name: 'Save All Preferences' })
const pleaseLogIn = (page: Page) => page.getByText('Please login to view your communication preferences.')

/** Saves, waits for the list to be loaded again, and gives the change map that was sent. */
async function save(page: Page) {
  // Both waits are registered before the click. If the click came first, a quick reply could be
  // over before anyone listened for it.
  const [request] = await Promise.all([page.waitForRequest(/SetCommPrefs/), page.waitForResponse(/GetCommPrefs/), saveButton(page).click()])
  // The response can arrive before the page has taken it in, so the next step waits until nothing
  // is masked any more.
  await expect(page.locator('[data-masked]')).toHaveCount(0)
  return (request.postDataJSON() as { prefChangesByType: unknown }).prefChangesByType
}

// The offset is added to the port: 0 is the app of the phone, 1 the console's site. The compact
// layout shows one mode at a time and the other shows them together.
for (const [place, offset, isCompact] of [
  ['phone', 0, true],
  ['browser of a phone', 1, true],
  ['console', 1, false],
] as const) {
  // The block keeps test.use to itself; without it the phone's user agent would apply to the other
  // places too.
  test.describe(() => {
    if (isCompact && offset) test.use({ userAgent: devices['Pixel 7'].userAgent })

    test(`in the ${place} a category that is off locks what lies below it, and only changes are sent`, async ({ page, port }) => {
      // In the wide layout this does nothing, so the steps below can be the same for the three
      // places.
      const showMode = async (mode: string) => isCompact && page.getByLabel('Communication Mode').selectOption(mode)
      await signIn(page, 'member@example.com')
      await page.goto(`http://localhost:${port + offset}/communication-preferences`)
      await expect(page.getByText('for Maya Lindqvist (member@example.com)')).toBeVisible()
      // The compact layout shows no setting until a mode is chosen, hence 0 there and 1 in the
      // console.
      await expect(cell(page, 'Challenges')).toHaveCount(isCompact ? 0 : 1)
      await expect(page.getByText('Administrator Updates')).toHaveCount(0)
      await expect(saveButton(page)).toBeDisabled()

      await showMode('Email')
      await cell(page, 'Chat Messages').selectOption('Daily digest')
      await cell(page, 'Challenges').selectOption('Off')
      await expect(cell(page, 'Chat Messages')).toBeDisabled()
      await cell(page, 'All Communications').selectOption('Off')
      await expect(cell(page, 'Rewards')).toBeDisabled()
      // Switching the top category off and on again brings it back to where it began, so it is
      // missing from the changes that are saved below.
      await cell(page, 'All Communications').selectOption('On')
      await expect(cell(page, 'Chat Messages')).toBeEnabled()
      await cell(page, 'Reminders').selectOption('Off on weekends')
      await expect(cell(page, 'Goals')).toBeEnabled()
      await showMode('Sms')
      await cell(page, 'Payments', 'SMS').selectOption('On')
      // A key stands for one category in one mode: 12 is Chat Messages by email and 23 is Payments
      // by SMS. Chat Messages keeps its "daily" although it was locked for a while after it was
      // chosen.
      expect(await save(page)).toEqual({ 4: 'off', 12: 'daily', 23: 'on', 28: 'weekends-off' })

      await showMode('Mobile')
      await expect(cell(page, 'Chat Messages', 'Mobile')).toBeEnabled()
      await showMode('Email')
      // Goals was still open right after Reminders was changed; it is locked once the saved list
      // has been loaded again.
      await expect(cell(page, 'Goals')).toBeDisabled()
      await expect(cell(page, 'Challenges')).toHaveCSS('background-color', 'rgb(223, 240, 216)')
      await expect(saveButton(page)).toBeDisabled()
      expect(await seriousFaults(page, 'main')).toEqual([])

      for (const option of ['Off', 'On']) await cell(page, 'Rewards').selectOption(option)
      // Off and then On ends at the stored value. The button can still be pressed, but there is no
      // change left, and null is sent.
      expect(await save(page)).toBeNull()
      await showMode('Email')
      await cell(page, 'All Communications').selectOption('Off')
      // A change of the top category alone goes out as a list with one value, not as an object
      // with numbered keys like the one above.
      expect(await save(page)).toEqual(['off'])
    })
  })
}

test('a failed save keeps the changes, and a load that succeeds takes the request to log in away', async ({ page, fault }) => {
  await signIn(page, 'member@example.com')
  await page.goto('/communication-preferences')
  await page.getByLabel('Communication Mode').selectOption('Email')
  await cell(page, 'Rewards').selectOption('Off')
  await fault({ service: 'Communication\\SetCommPrefs', kind: 'status' })
  await saveButton(page).click()
  await expect(page.getByText('We could not tell whether that worked.')).toBeVisible()
  // The void drops the result of go, so evaluate returns at once and does not wait for a move that
  // the question about lost changes is holding up.
  await page.evaluate(() => void globalThis.kestrovastate!.go('app.help'))
  await page.getByRole('alertdialog').filter({ hasText: 'will be lost' }).getByRole('button', { name: 'No' }).click()

  await fault({ service: 'Communication\\GetCommPrefs', kind: 'refuse' })
  // The same change is sent again after the failed save. This time the save goes through, and it
  // is the load after it that is refused.
  expect(await save(page)).toEqual({ 16: 'off' })
  await expect(pleaseLogIn(page)).toBeVisible()
  await save(page)
  await expect(pleaseLogIn(page)).toHaveCount(0)
})

test('a load can be tried again, and a setting taken back after a lost reply is saved', async ({ page, fault }) => {
  await signIn(page, 'member@example.com')
  // The fault is set for a hundred requests, so a repeated load fails as well until the faults are
  // cleared.
  await fault({ service: 'Communication\\GetCommPrefs', kind: 'status', times: 100 })
  await page.goto('/communication-preferences')
  await expect(page.getByText('Your preferences could not be loaded')).toBeVisible()
  // A post without a body clears the faults that are left; otherwise "Try Again" would meet the
  // next one.
  await page.request.post('/sandbox/faults')
  await page.getByRole('button', { name: 'Try Again' }).click()
  await page.getByLabel('Communication Mode').selectOption('Email')
  const before = await cell(page, 'Rewards').inputValue()
  await cell(page, 'Rewards').selectOption('Off')
  await fault({ service: 'Communication\\SetCommPrefs', kind: 'lost' })
  await saveButton(page).click()
  await expect(page.getByText('We could not tell whether that worked.')).toBeVisible()
  await cell(page, 'Rewards').selectOption(before)
  // The first save may have been stored although its reply was lost. Going back to the old value
  // must therefore be sent, even though it equals what the page had loaded.
  expect(await save(page)).toEqual({ 16: before })
})

test('the link of a mail opens its member’s preferences, whoever is signed in or signs in meanwhile', async ({ page, port }) => {
  const site = `http://localhost:${port + 1}`
  await page.goto(`${site}/preferences`)
  await expect(page).toHaveURL(`${site}/login`)
  await page.goto(`${site}/preferences?iid=unknown`)
  await expect(pleaseLogIn(page)).toBeVisible()

  // The id in the link is worked out with the sandbox's own function, so the test needs no fixed
  // value for member 102.
  await page.goto(`${site}/preferences?iid=${opaqueID('preferences', 102)}`)
  await expect(page.getByText('for Andre Okafor')).toBeVisible()
  await page.getByRole('heading', { level: 1 }).getByRole('button').click()
  await expect(page.getByText('Why can’t I change a setting?')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByText('Administrator Updates')).toHaveCount(0)
  await cell(page, 'Rewards').selectOption('Off')
  await save(page)
  // The new session shares its cookies with the page opened from the link, which stays open and
  // has to go on saving for its own member.
  await signIn(page, 'member@example.com')
  const own = await page.context().newPage()
  await own.goto(`${site}/communication-preferences`)
  await expect(own.getByText('for Maya Lindqvist')).toBeVisible()

  await cell(page, 'Challenges').selectOption('Off')
  await save(page)
  // Both pages are loaded again so that the values compared below are the stored ones and not what
  // is left on the screen.
  await Promise.all([page.reload(), own.reload()])
  for (const name of ['Rewards', 'Challenges']) {
    await expect(cell(page, name)).toHaveValue('off')
    await expect(cell(own, name)).toHaveValue('on')
  }
})
