/*
 * Takes members through the reward settings at the size of a phone: splitting a balance into
 * percentages, linking and removing a bank account, and meeting refused or lost replies on the
 * way. Most tests start with `open`, whose returned list goes on filling with the requests to one
 * endpoint, so that a test can tell what was sent and how often. The sample accounts come with
 * their own splits, and the expected percentages follow from those in steps of 5. A fault has to
 * be set before the action that sends the call, or before `open` if loading the screen does so.
 */
import type { Page } from '@playwright/test'
import type { PayoutShare } from '#contract/RewardSettings'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'
import { heldCall } from './waits'

test.use({ viewport: { width: 390, height: 844 } })

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * The group's name may be a part of the whole name here, unlike that of `button`.
 */
const share = (page: Page, name: string) => page.getByRole('group', { name }).getByLabel('Percentage')
const saved = 'Your changes have been saved.'

/** Opens the screen, and gives what is sent to one endpoint from then on. */
async function open<Sent>(page: Page, email: string, endpoint: string) {
  // The caller gets this very array, so requests made after `open` has returned still turn up in
  // it. The listener is attached before the sign-in, which lets it catch calls made while the
  // screen loads.
  const sent: Sent[] = []
  page.on('request', (request) => request.url().endsWith(endpoint) && sent.push(request.postDataJSON() as Sent))
  await signIn(page, email)
  await page.goto('/reward-settings')
  return sent
}

/**
 * Does not wait for an outcome: the callers differ in whether they expect success, an alert or no
 * request at all.
 */
async function enterAccount(page: Page, routing: string, account: string) {
  await page.getByLabel('Account Type').selectOption('Savings')
  await page.getByLabel('Routing Number', { exact: true }).fill(routing)
  await page.getByLabel('Account Number', { exact: true }).fill(account)
  await button(page, 'Save').click()
}

test('a split is ticked, stepped, typed and saved; a refusal then stands alone, over what was entered', async ({ page, fault }) => {
  await open(page, 'member@example.com', '')
  await button(page, 'Change Settings').click()
  await page.getByRole('checkbox', { name: 'Donate to Charity' }).click()
  await page.getByRole('checkbox', { name: 'Books for Every Child' }).click()
  // The member starts with 70 for the deposit and 30 for the mall. Ticking a new share gives it 20
  // from the deposit, and "More" another 5, so 70 - 20 - 5 = 45 is left.
  await page.getByRole('group', { name: 'Books for Every Child' }).getByRole('button', { name: 'More' }).click()
  await expect(share(page, 'Direct Deposit')).toHaveValue('45')
  await expect.poll(() => seriousFaults(page)).toEqual([])
  // Lowering the mall from 30 to 10 frees 20, which go to the deposit: 45 + 20 = 65, saved below
  // with 10 and 25.
  await share(page, 'Merchandise Mall').fill('10')
  // `void` makes the function return nothing, so `evaluate` neither waits for the navigation nor
  // tries to hand its result over. The navigation is stopped by a question, since the split is
  // unsaved.
  await page.evaluate(() => void globalThis.kestrovastate!.go('app.help'))
  await page.getByRole('alertdialog').filter({ hasText: 'will be lost' }).getByRole('button', { name: 'No' }).click()
  await button(page, 'Save Settings').click()
  await expect(page.getByText(saved)).toBeInViewport()
  await expect(page.getByRole('main')).toBeFocused()
  await expect(page.locator('.share')).toHaveText(['Direct Deposit65%', 'Merchandise Mall10%', 'Books for Every Child25%'])

  await button(page, 'Change Settings').click()
  await page.getByRole('group', { name: 'Direct Deposit' }).getByRole('button', { name: 'Less' }).click()
  await fault({ service: 'RewardSettings\\SaveRewardSettings', kind: 'refuse', message: 'Not today.' })
  await button(page, 'Save Settings').click()
  await expect(page.getByText('Not today.')).toBeVisible()
  // The message of the earlier save must be gone, or the screen would report success and refusal
  // together.
  await expect(page.getByText(saved)).toHaveCount(0)
  await expect(share(page, 'Direct Deposit')).toHaveValue('60')
  await button(page, 'Save Settings').click()
  await expect(page.locator('.share').first()).toHaveText('Direct Deposit60%')
})

// Refused or lost, the member has to get the same result: the entered split in a form, ready to be
// saved again.
for (const kind of ['refuse', 'lost'] as const) {
  test(`a split whose save fails after its form was left (${kind}) stands in the next one`, async ({ page, fault }) => {
    await signIn(page, 'member@example.com')
    await page.goto('/dashboard/')
    const openSettings = async () => {
      // Tells that the dashboard is there: the settings have "Back" in its place.
      await button(page, 'Menu').waitFor()
      // Moves within the running app. A fresh page load would throw away its memory, and with it
      // the split whose save is still under way.
      await page.evaluate(() => void globalThis.kestrovastate!.go('app.rewardsettings'))
      await page.getByRole('heading', { name: 'Reward Settings' }).waitFor()
    }
    await openSettings()
    await button(page, 'Change Settings').click()
    await page.getByRole('group', { name: 'Direct Deposit' }).getByRole('button', { name: 'Less' }).click()
    await fault({ service: 'RewardSettings\\SaveRewardSettings', kind })
    // Waits for the call from before the click and keeps it from going on, so the test decides
    // when the save fails.
    const held = heldCall(page, '**/SaveRewardSettings')
    await button(page, 'Save Settings').click()
    // Only once the call is known to be under way may the test go back; otherwise it could leave
    // the form before anything was sent.
    const save = await held
    await page.goBack()
    await expect(page).toHaveURL(/dashboard/)
    await openSettings()
    // The save is still held, so the new screen shows the stored 70 and not the 65 that was
    // entered.
    await expect(page.locator('.share').first()).toHaveText('Direct Deposit70%')
    // Released with the second screen open, the failure has to reach that screen: an alert, then a
    // form with 65 in it.
    await save.continue()
    await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click()
    await expect(share(page, 'Direct Deposit')).toHaveValue('65')
    await button(page, 'Save Settings').click()
    await expect(page.locator('.share').first()).toHaveText('Direct Deposit65%')
  })
}

test('a double tap on "Change Settings" changes no share, steppers take quick taps, and a typed 100 is saved', async ({ page }) => {
  await open(page, 'member@example.com', '')
  const deposit = page.getByRole('group', { name: 'Direct Deposit' })
  await button(page, 'Change Settings').click()
  // Read after the first click, this is the share with which the form opens, and the second half
  // of the double tap must not alter it.
  const before = Number(await share(page, 'Direct Deposit').inputValue())
  // The second half, wherever the new form has put a control.
  await deposit.getByRole('button', { name: 'More' }).hover()
  // A click count of 2 marks the press as the second of a double click, which is how the form can
  // tell it from a deliberate tap on "More".
  await page.mouse.down({ clickCount: 2 })
  await page.mouse.up({ clickCount: 2 })
  await deposit.getByRole('button', { name: 'Less' }).dblclick()
  // Two quick taps on "Less" take 5 each: 70 becomes 60. Had the stray press on "More" counted, it
  // would be 65.
  await expect(share(page, 'Direct Deposit')).toHaveValue(String(before - 10))

  await share(page, 'Direct Deposit').fill('100')
  await button(page, 'Save Settings').click()
  await expect(page.locator('.share')).toHaveText(['Direct Deposit100%'])
})

test.describe('by touch', () => {
  // Needed for `tap`, which fails in a context without touch.
  test.use({ hasTouch: true, isMobile: true })

  test('one tap saves a typed 100, although the other shares leave the page', async ({ page }) => {
    await open(page, 'member@example.com', '')
    await button(page, 'Change Settings').tap()
    await share(page, 'Direct Deposit').tap()
    await share(page, 'Direct Deposit').fill('100')
    // The field still has the focus, so this tap also ends the typing. The other shares leave the
    // page at that point, and the tap must still reach the button.
    await button(page, 'Save Settings').tap()
    await expect(page.getByText(saved)).toBeInViewport()
    await expect(page.locator('.share')).toHaveText(['Direct Deposit100%'])
  })
})

test('a bank account whose reply was lost shows behind the form, which keeps its entries', async ({ page, fault }) => {
  await open(page, 'member@example.com', '')
  await button(page, 'Link Bank Account').click()
  await fault({ service: 'RewardSettings\\SavePaymentInfo', kind: 'lost' })
  // After a lost reply the app reads the payment information again. The wait is set up together
  // with the entry, so that this response cannot slip by.
  await Promise.all([page.waitForResponse(/GetPaymentInfo/), enterAccount(page, '012345672', '00990042')])
  await button(page, 'OK').click()
  await expect(page.getByLabel('Account Number', { exact: true })).toHaveValue('00990042')
  // The page can hold more than one "Back"; the form's is the last.
  await button(page, 'Back').last().click()
  await expect(page.getByText('Savings ending in 0042')).toBeVisible()
})

test('"Redeem Now" saves the split as it came, with what is no longer offered', async ({ page }) => {
  const sent = await open<{ empPayPrefsArray: PayoutShare[] }>(page, 'several@example.com', 'SaveRewardSettings')
  await button(page, 'Redeem Now').click()
  await expect(page).toHaveURL(/rewards-mall/)
  // The outer list has one entry, so there was a single request. Its four shares keep their order
  // and make 100, including the part that is no longer offered.
  expect(sent.map((each) => each.empPayPrefsArray.map((one) => one.DistributionPercentage))).toEqual([[20, 40, 30, 10]])
})

test('a wrong routing number is not sent, and a refused account leaves form and old account as they are', async ({ page }) => {
  const sent = await open(page, 'bank@example.com', 'SavePaymentInfo')
  await button(page, 'Change Settings').click()
  await button(page, 'different bank account').click()
  await expect.poll(() => seriousFaults(page)).toEqual([])
  // US routing numbers weigh their digits 3, 7, 1 in turn and must add up to a multiple of ten.
  // This one gives 36 + 105 + 18 = 159, so it is stopped before anything is sent.
  await enterAccount(page, '123456789', '0000')
  await expect(page.getByRole('alertdialog')).toContainText('Invalid routing number')
  await button(page, 'OK').click()
  expect(sent).toEqual([])

  // With 0 as the last digit the sum is 150, so the number passes and the account itself is
  // refused.
  await enterAccount(page, '123456780', '0000')
  await expect(page.getByRole('alertdialog')).toContainText('Your account information is invalid.')
  await button(page, 'OK').click()
  await expect(page.getByLabel('Account Number', { exact: true })).toHaveValue('0000')
  await button(page, 'Back').click()
  await expect(page.getByText('Checking ending in 0417')).toBeVisible()
  // Shows that the old account also stands on the server, not just in the state of the page.
  await page.reload()
  await expect(page.getByText('Checking ending in 0417')).toBeVisible()
})

test('beside a new split an account is linked with its zeros, leaves no trace on the device, and is removed', async ({ page, fault }) => {
  // Collects the arguments of console messages as JSON, so that a number inside a logged object
  // would be found as well. The listener precedes `open` in order to miss nothing.
  const told: string[] = []
  page.on('console', async (message) =>
    told.push(JSON.stringify(await Promise.all(message.args().map((each) => each.jsonValue().catch(() => ''))))),
  )
  const sent = await open(page, 'member@example.com', 'SavePaymentInfo')
  await button(page, 'Change Settings').click()
  await page.getByRole('checkbox', { name: 'Payroll' }).click()
  await button(page, 'Link Bank Account').click()
  await fault({ service: 'RewardSettings\\SavePaymentInfo', kind: 'status' })
  await enterAccount(page, '012345672', '00990042')
  await button(page, 'OK').click()
  // The first attempt failed with an error status. The form has kept the entries, so saving again
  // is enough.
  await button(page, 'Save').click()
  await expect(page.getByText('Savings ending in 0042')).toBeVisible()
  // The last request is the repeated one. Both numbers travel as text, which keeps their leading
  // zeros.
  expect(sent.at(-1)).toMatchObject({ type: 'savings', routing: '012345672', acct: '00990042' })
  // Spreading turns each storage into a plain object that JSON can write out, so the search below
  // covers its keys and values.
  const kept = await page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }, history.state, document.cookie]))
  expect(kept + told.join()).not.toMatch(/012345672|00990042/)

  // Linking the account must not reset the unsaved split, and neither must removing it: Payroll
  // keeps the 20 it took from the deposit's 70.
  await expect(share(page, 'Payroll')).toHaveValue('20')
  await button(page, 'Remove').click()
  await button(page, 'Yes').click()
  await expect(button(page, 'Link Bank Account')).toBeVisible()
  await expect(share(page, 'Payroll')).toHaveValue('20')
  await button(page, 'Save Settings').click()
  await expect(page.locator('.share')).toHaveText(['Direct Deposit50%', 'Payroll20%', 'Merchandise Mall30%'])
})

test('a note from the bank hides no refusal, and a removal whose reply is lost shows', async ({ page, fault }) => {
  await open(page, 'points@example.com', '')
  await expect(page.getByText('The account is closed')).toBeVisible()
  await button(page, 'Change Settings').click()
  await fault({ service: 'RewardSettings\\SaveRewardSettings', kind: 'refuse', message: 'Not today.' })
  await button(page, 'Save Settings').click()
  await expect(page.getByText('Not today.')).toBeVisible()

  // The charity starts at 20 and the deposit at 50. What one loses the other gains, so the deposit
  // reads 55, 60, 65 and 70.
  for (const left of [15, 10, 5, 0]) {
    await page.getByRole('group', { name: 'Riverside Food Bank' }).getByRole('button', { name: 'Less' }).press('Enter')
    await expect(share(page, 'Direct Deposit')).toHaveValue(String(70 - left))
  }
  // At 0 the share is unticked and its steppers are of no more use, so the focus has to move to
  // the checkbox for someone on the keyboard.
  await expect(page.getByRole('checkbox', { name: 'Riverside Food Bank', checked: false })).toBeFocused()

  await fault({ service: 'RewardSettings\\RemovePaymentInfo', kind: 'lost' })
  await button(page, 'Remove').click()
  await button(page, 'Yes').click()
  await button(page, 'OK').click()
  await expect(button(page, 'Link Bank Account')).toBeVisible()
})

test('the set-up starts once, also when the server goes on asking for it', async ({ page }) => {
  // Answers in the server's place without starting anything, so the payment information goes on
  // asking for the set-up. The screen must not start it again in a circle.
  await page.route('**/StartPaymentInfo', (route) => route.fulfill({ json: { success: true, IsAuthenticated: true } }))
  const sent = await open(page, 'setup@example.com', 'StartPaymentInfo')
  await expect(button(page, 'Change Settings')).toBeVisible()
  expect(sent).toHaveLength(1)
})

test('without the payment information the screen says so and tries again', async ({ page, fault }) => {
  // Set before `open`, because the screen asks for this information as it loads.
  await fault({ service: 'RewardSettings\\GetPaymentInfo', kind: 'status' })
  await open(page, 'noescrow@example.com', '')
  await expect(page.getByText('Your payment information could not be loaded')).toBeVisible()
  await button(page, 'Try Again').click()
  await expect(page.locator('.share')).toHaveText(['Direct Deposit50%', 'Payroll50%'])
  // For this account, linking is not offered even after the information has loaded.
  await expect(button(page, 'Link Bank Account')).toHaveCount(0)
})
