/*
 * Checks the rewards page: the earnings by period, the plan, and the pending and paid rewards. The
 * small helpers at the top return locators, which are looked up anew at each use and so keep
 * working after the page redraws. Years are counted from the current one, so the expected periods
 * move along with the calendar. Replies are refused through the fault fixture, or held back by a
 * route where their order matters. The last group uses a wide window and the ports after the phone
 * app's own, where the page is embedded or used by staff.
 */
import type { Page } from '@playwright/test'
import { dayjs, serverDay } from '#framework/dates'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

const service = 'MyBenefits\\EarningsDetails'
const year = dayjs().year()
/**
 * Finds whichever tab is selected at the moment of asking, so a check on its text tells where the
 * page has opened.
 */
const openTab = (page: Page) => page.getByRole('tab', { selected: true })
const period = (page: Page) => page.getByLabel('Plan period')
const quarters = (page: Page) => page.getByRole('button', { name: /^Q\d/ })
const answer = (page: Page, name: string) => page.getByRole('alertdialog').getByRole('button', { name }).click()
/**
 * The bar carries the amount twice: aria-valuenow as a plain number to reckon with, and
 * aria-valuetext as dollars with two decimals.
 */
const total = (page: Page) => page.locator('#tabEarnings').getByRole('progressbar').first()

async function openByMenu(page: Page, name: string) {
  await page.getByRole('button', { name: 'Menu' }).click()
  await page.getByRole('link', { name }).first().click()
}

test('a report and its deletion show in the earnings, to the cent', async ({ page }) => {
  await signIn(page, 'member@example.com')
  await page.goto('/rewards')
  // The test compares with what was there before instead of a fixed sum. If the bar stood at
  // 12.25, the report must give "$12.75" and the deletion "$12.25" again.
  const before = Number(await total(page).getAttribute('aria-valuenow'))

  await page.getByRole('button', { name: 'Add activity' }).click()
  await page.getByRole('button', { name: 'Meditation' }).click()
  // The unusual length makes the entry recognisable: the timeline is searched for "Meditation, 37
  // minutes" when it is deleted.
  await page.getByLabel('Duration').fill('37')
  await page.getByLabel('When did this occur?').fill(serverDay())
  await page.getByRole('button', { name: 'Add Activity', exact: true }).click()
  await expect(page).toHaveURL('/add-activity/done')
  await page.getByRole('main').getByText('Timeline').click()
  await expect(page.getByRole('heading', { name: 'Activities' })).toBeVisible()
  await openByMenu(page, 'My Rewards')
  await expect(total(page)).toHaveAttribute('aria-valuetext', `$${(before + 0.5).toFixed(2)}`)

  await openByMenu(page, 'Timeline')
  await page.getByRole('button', { name: 'Meditation, 37 minutes' }).click()
  await page.getByRole('button', { name: 'Delete Activity' }).click()
  await answer(page, 'Yes')
  await expect(page.getByRole('button', { name: 'Meditation, 37 minutes' })).toHaveCount(0)
  await openByMenu(page, 'My Rewards')
  await expect(total(page)).toHaveAttribute('aria-valuetext', `$${before.toFixed(2)}`)
})

test('a period and its figures belong together, whichever reply is late or refused', async ({ page, fault }) => {
  await signIn(page, 'points@example.com')
  await page.goto('/rewards')
  const first = `Mar 15 ${year - 2} - Dec 31 ${year - 2}`
  await expect(period(page).getByRole('option')).toHaveText([`${year}`, `${year - 1}`, first])

  await fault({ service, kind: 'refuse', message: 'Not now.' })
  await period(page).selectOption(first)
  await answer(page, 'OK')
  // After a refusal the selection must go back to the current year, whose figures are still on the
  // page.
  await expect(period(page)).toHaveValue(`${year}`)

  let release = () => {}
  // The executor of a Promise runs at once, so release is already the real resolver when this
  // statement ends. The empty function before it merely gives the variable a value to start with.
  const held = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/EarningsDetails', async (route) => {
    // Holds back the reply for last year alone; the request for the first period passes and
    // overtakes it.
    if (route.request().postDataJSON().forDate === year - 1) await held
    await route.continue()
  })
  // Starts listening before the choice is made, otherwise the request could be gone before anyone
  // waits for it.
  const asked = page.waitForRequest((request) => request.url().endsWith('EarningsDetails') && request.postDataJSON().forDate === year - 1)
  await period(page).selectOption(`${year - 1}`)
  const late = await asked
  // With force, Playwright skips its actionability checks, so the second choice can be made while
  // the first is still unanswered.
  await period(page).selectOption(first, { force: true })
  await expect(quarters(page).first()).toHaveText(`Q4 ${year - 2}`)
  release()
  // The late reply must have arrived completely before the checks below, or they would pass
  // without having put it to the test.
  await (await late.response())!.finished()
  await expect(page.locator('#tabEarnings .mask')).toHaveCount(0)
  await expect(period(page)).toHaveValue(first)
  await expect(quarters(page).first()).toHaveText(`Q4 ${year - 2}`)
})

test('quarters, months and weeks open one inside the other, and show their bars while closed', async ({ page }) => {
  await signIn(page, 'points@example.com')
  await page.goto('/rewards')
  // The lookbehind keeps "unlocked by" from matching, since it contains "locked by" as well.
  await expect(page.getByText(/(?<!un)locked by/).first()).toBeVisible()
  await expect(page.getByText('of 900 points maximum for your entire family').first()).toBeVisible()
  await period(page).selectOption(`${year - 1}`)
  await expect(page.getByText('unlocked by').first()).toBeVisible()

  let inner = page.locator('#tabEarnings .earnings-row').first()
  // Each round searches inside the row found by the round before: quarter, then month, then week.
  // The month has no height given, so its bar is not measured.
  for (const [name, height] of [[`Q4 ${year - 1}`, 24], [`November ${year - 1}`], [/^Nov \d+ - Nov/, 15.36]] as const) {
    inner = inner
      .locator('.earnings-row')
      .filter({ has: page.getByRole('button', { name }) })
      .first()
    // With 0 digits toBeCloseTo allows a difference below 0.5, so a height of 15 or 15.5 would
    // pass for 15.36.
    if (height) expect((await inner.locator('.track').first().boundingBox())!.height).toBeCloseTo(height, 0)
    await expect(inner.getByRole('listitem')).toHaveCount(0)
    await inner.getByRole('button', { name }).click()
    await expect(inner.getByRole('listitem').first()).toBeVisible()
  }
  await expect(page.getByRole('progressbar').filter({ hasText: /out of 60 minutes/ })).toBeVisible()
})

test('without activities the page opens on the plan; without an answer the earnings can be asked for again', async ({ page, fault }) => {
  await signIn(page, 'fresh@example.com')
  await page.goto('/rewards/earnings')
  // The dot stands for any one character, so it does not matter which kind of space parts the two
  // words. The plain string must match the whole text.
  await expect(page.getByRole('tab')).toHaveText([/Rewards.Plan/, 'Rewards'])
  await expect(openTab(page)).toHaveText(/Rewards.Plan/)
  // Without exact, "Rewards" would also match the tab of the plan, and the click would fail for
  // having two candidates.
  await page.getByRole('tab', { name: 'Rewards', exact: true }).click()
  await expect(page.getByRole('heading', { name: 'Your first goal, Finn' })).toBeVisible()
  await expect(page.getByText('Pending Rewards')).toHaveCount(0)

  await signIn(page, 'member@example.com')
  await fault({ service, kind: 'status' })
  await page.goto('/rewards')
  await answer(page, 'OK')
  await expect(openTab(page)).toHaveText('Earnings')
  await page.getByRole('button', { name: 'Try Again' }).click()
  await expect(total(page)).toBeVisible()
  await page.getByRole('tab', { name: /Rewards.Plan/ }).click()
  await page.getByRole('button', { name: /^Gym Visit/ }).click()
})

test('whoever comes back from the settings finds the pending rewards', async ({ page }) => {
  await signIn(page, 'member@example.com')
  await page.goto('/rewards')
  await expect(openTab(page)).toHaveText('Earnings')
  await page.getByRole('tab', { name: 'Rewards', exact: true }).click()
  await expect(page.locator('.payout h3')).toHaveText(['Merchandise Mall Balance', 'Direct Deposit', 'Direct Deposit', 'Direct Deposit'])
  await expect(page.getByText("Please add your bank account by clicking 'Change Settings'")).toBeVisible()
  await expect(page.getByText('Delete Payment')).toHaveCount(0)
  expect(await seriousFaults(page, '#tabRewards')).toEqual([])
  await page.getByRole('button', { name: 'Change Settings' }).first().click()
  await expect(page).toHaveURL('/reward-settings')
  await page.goBack()
  // A fresh visit opens on Earnings, as seen above; coming back must restore the tab that was
  // left.
  await expect(openTab(page)).toHaveText('Rewards')
  await expect(page.getByText('70% of your rewards')).toBeVisible()
})

test.describe('at a desk', () => {
  // The low window gives the scroll check its meaning, as a tall one might show the heading
  // without any scrolling.
  test.use({ viewport: { width: 1280, height: 500 } })

  test('an embedded page scrolls to the paid rewards, and leads nowhere else', async ({ page, port }) => {
    await signIn(page, 'points@example.com')
    await page.goto(`http://localhost:${port + 2}/rewards/rewards#PaymentHistory`)
    await expect(page.getByText('The message returned was The account is closed.')).toBeVisible()
    await expect(page.getByRole('heading', { name: 'Paid Rewards' })).toBeInViewport({ timeout: 10_000 })
    await expect(page.getByText(/Change Settings$|Open Merchandise Mall|% of your rewards/)).toHaveCount(0)
  })

  test('when the member could not be loaded, no mask covers the way to try again', async ({ page, port, fault }) => {
    await signIn(page, 'member@example.com')
    await fault({ service: 'Menu', kind: 'refuse', message: '' })
    await page.goto(`http://localhost:${port + 2}/rewards`)
    // Playwright clicks only where the button itself would receive the click, so a mask lying over
    // it would make this step time out.
    await page.getByRole('button', { name: 'Try Again' }).click()
    await expect(openTab(page)).toHaveText('Earnings')
  })

  test('staff delete a payment, and its amount is pending again', async ({ page, context, port, fault }) => {
    await signIn(page, 'staff@example.com')
    // Cookies are kept by host and not by port, so this one also reaches the page at port + 1. It
    // has to be there before the page loads.
    await context.addCookies([{ name: 'kvsuperadmin', value: '1', domain: 'localhost', path: '/' }])
    await page.goto(`http://localhost:${port + 1}/rewards/rewards`)
    const pending = page.locator('.payout .pending')
    const before = Number((await pending.textContent())!.replace('$', ''))
    // Stops after the confirmation, because the first call is refused and the second succeeds. The
    // click needs exactly one "Delete Payment" button, although two payments are listed.
    const remove = async () => {
      await page.getByRole('button', { name: 'Delete Payment' }).click()
      await expect(page.getByRole('alertdialog')).toContainText('starting with EscrowStatementID 59 will be automatically recalculated')
      await answer(page, 'Yes')
    }

    await fault({ service: 'MyBenefits\\PaymentDelete', kind: 'refuse' })
    await remove()
    await answer(page, 'OK')
    await expect(page.getByText(/^PaymentID/)).toHaveText(['PaymentID 712', 'PaymentID 711'])
    await remove()
    await expect(page.getByText(/^PaymentID/)).toHaveText(['PaymentID 711'])
    // The deleted payment was worth 12.50: if $20.00 was pending before, $32.50 is pending now.
    await expect(pending).toHaveText(`$${(before + 12.5).toFixed(2)}`)
  })
})
