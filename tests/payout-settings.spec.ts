/*
 * Drives the rewards page of the company settings under several accounts and checks what the
 * screen shows after a change, a refusal or a lost reply. The tests begin with `open`, which signs
 * in, sets the cookies its arguments call for and picks a tab; controls are then found by role and
 * exact name, inside a group where the page holds several alike. Failures come from the `fault`
 * fixture, set shortly before the click that has to meet them. Where a test repeats a refused
 * save, the second attempt goes through.
 */
import type { Locator, Page } from '@playwright/test'
import { dayjs, serverDay } from '#framework/dates'
import { opaqueID, sampleID } from '../sandbox/tools/ids'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { gridIn } from './grid'
import { signIn } from './sign-in'

test.use({ viewport: { width: 1280, height: 900 } })

/**
 * Without `exact` a name matches as a substring, whatever its case: "Edit Payroll" would also find
 * "Edit Payroll for Company ID EAST".
 */
const button = (within: Page | Locator, name: string) => within.getByRole('button', { name, exact: true })
const group = (within: Page | Locator, name: string) => within.getByRole('group', { name, exact: true })
const answer = (page: Page, name: string) => button(page.getByRole('alertdialog'), name).click()

/**
 * Signing in comes first, then the cookies, then the page, so that the first load of the settings
 * already carries them. Cookies do not distinguish ports, so those set for localhost also reach
 * the settings on `port + 1`.
 */
async function open(page: Page, port: number, who: string, actingAs?: string, tab = 'Fulfillment') {
  await signIn(page, `${who}@example.com`)
  // A value that does not apply comes out as false or undefined and is skipped by the loop:
  // 'admin' gets neither cookie, 'staff' with 'nopayouts' gets both.
  const cookies = { kvsuperadmin: who === 'staff' && '1', ai: actingAs && opaqueID('link', sampleID(`${actingAs}@example.com`)) }
  for (const [name, value] of Object.entries(cookies))
    if (value) await page.context().addCookies([{ name, value, domain: 'localhost', path: '/' }])
  await page.goto(`http://localhost:${port + 1}/company-settings/products/rewards`)
  await page.getByRole('tab', { name: tab }).click()
}

test("an administrator changes a payroll's recipients; a refusal keeps what was typed", async ({ page, port }) => {
  await open(page, port, 'admin')
  await expect(group(page, 'Merchandise Mall')).toContainText('On Demand')
  // The administrator sees the fulfillments, but none of the buttons that the staff tests below
  // press.
  await expect(page.getByRole('button', { name: /Run Disbursement|Change Defaults|Add New/ })).toHaveCount(0)
  await button(page, 'Edit recipients').click()
  await expect(page.getByLabel('CC:')).toHaveValue('people@brightwater.test')
  await page.getByLabel('To:').fill('')
  await expect(page.getByText('Delivery Email To field is required.')).toBeVisible()
  await expect(button(page, 'Save')).toBeDisabled()
  await page.getByLabel('To:').fill('ann@brightwater.test,bob')
  // An empty field disables "Save", but a malformed address is reported after the click, so the
  // button has to be usable here.
  await button(page, 'Save').click()
  await expect(page.getByText('"bob" is not an email address.')).toBeInViewport()
  await page.getByLabel('To:').press('ArrowDown')
  await page.getByLabel('To:').pressSequentially('@brightwater.test')
  await button(page, 'Save').click()
  await expect(group(page, 'Payroll')).toContainText('To: ann@brightwater.test, bob@brightwater.test')
  await expect.poll(() => seriousFaults(page)).toEqual([])
})

test('staff add charities where there was nothing, and a member finds them', async ({ page, port }) => {
  await open(page, port, 'staff', 'nopayouts')
  await expect(page.getByText('Please contact your sales representative')).toBeVisible()
  await button(page, 'Add New Fulfillment').click()
  await page.getByLabel('Fulfillment Type').selectOption('Charitable Donation')
  await page.getByLabel('Frequency').selectOption('monthly')
  await page.getByRole('textbox', { name: 'Start Date' }).fill(serverDay())
  await page.getByLabel('Activity Cutoff Days').fill('0')
  await page.getByLabel('Deactivated Users').selectOption('No payments will be made to deactivated users')
  await page.getByLabel('Donation Tax Credit').selectOption({ index: 1 })
  // Everything but the user group is chosen by now, so it is this one choice that still holds
  // "Save" back.
  await expect(button(page, 'Save')).toBeDisabled()
  await page.getByLabel('User Group', { exact: true }).selectOption('Entire Organization')
  await button(page, 'Save').click()
  await expect(page.getByText('100% will pay via Riverside Food Bank')).toBeVisible()
  // The cookies from `open` are still in place, so the member's screen is read in the same
  // session.
  await page.goto(`http://localhost:${port + 1}/reward-settings`)
  // A list compares the number of elements too: there is exactly one share, and its name and
  // percentage adjoin without a space.
  await expect(page.locator('.share')).toHaveText(['Riverside Food Bank100%'])
})

test('a run whose reply is lost shows as done, and has paid once', async ({ page, port, fault }) => {
  await open(page, port, 'staff')
  // Two fulfillments bear the name "Payroll": this test takes the first, the next one the last.
  const payroll = group(page, 'Payroll').first()
  await fault({ service: 'CompanySettings\\Fulfillment\\ScheduleDisbursementRun', kind: 'lost' })
  await button(payroll, 'Run Disbursement').click()
  await expect(page.getByRole('alertdialog')).toContainText('Every user of Kestrova with a balance on Payroll')
  await answer(page, 'Yes')
  await expect(page.getByText('We could not tell whether that worked.')).toBeVisible()
  // The run has taken place although its reply was lost, so today's date has to show beside the
  // message that the outcome is unknown.
  await expect(payroll).toContainText(`Last disbursement: ${dayjs().format('MMM D, YYYY')}`)
  await page.goto(`http://localhost:${port + 1}/rewards/rewards`)
  // The exact count is the proof of a single run; a second payment would add to it.
  await expect(page.getByText(/^PaymentID/)).toHaveCount(3)
  await expect(page.locator('.payout .pending')).toHaveText('$0.00')
})

test('a fulfilment saved unchanged keeps its two activities; staff get its test file and mend preferences', async ({ page, port }) => {
  await open(page, port, 'staff')
  // A locator is looked up anew at each use, so this one holds both for the form and for the
  // summary that replaces it.
  const limited = group(page, 'Payroll').last()
  await button(limited, 'Edit Payroll').click()
  await expect(limited.getByLabel('File Format')).toBeDisabled()
  await button(limited, 'Save').click()
  await expect(page.getByText('The fulfillment has been saved.')).toBeVisible()
  await expect(limited.getByRole('img', { name: /Running Shoes|Gym Membership/ })).toHaveCount(2)

  // The wait starts before the click, since a download that began earlier than the wait would be
  // missed.
  const download = page.waitForEvent('download')
  await button(limited, 'Download Test File').click()
  expect((await download).suggestedFilename()).toBe(`test-expense-reimbursement-${serverDay()}.csv`)

  await button(page, 'Adjust Employee Payment Prefs').click()
  await page.getByRole('menuitem', { name: 'Fix Problematic' }).click()
  await answer(page, 'Yes')
  await expect(button(page, 'Adjust Employee Payment Prefs')).toHaveCount(0)
})

test('one of two payrolls gets more, a refused split stays open, and none drops what another editor holds unasked', async ({
  page,
  port,
  fault,
}) => {
  await open(page, port, 'staff', 'payouts')
  // The split is sought within the "Office" region, and WEST within the split, while EAST is a
  // fulfillment with an editor of its own.
  const split = group(page.getByRole('region', { name: 'Office' }), 'Default split')
  const west = group(split, 'Payroll for Company ID WEST')
  const east = group(page, 'Payroll for Company ID EAST')
  await button(east, 'Edit Payroll for Company ID EAST').click()
  // Leaves an unsaved entry in one editor while the split is changed in another, so that saving
  // either would drop something and has to ask.
  await east.getByLabel('Company name').pressSequentially('East LLC')
  await button(split, 'Change Defaults').click()
  await button(west, 'More').click()
  await button(split, 'Save').click()
  await answer(page, 'No')
  // "No" stops the save and leaves the raised share where it was. The same is checked next from
  // the other side, with the company name.
  await expect(west.getByLabel('Percentage')).toHaveValue('45')
  await button(east, 'Save').click()
  await answer(page, 'No')
  await expect(east.getByLabel('Company name')).toHaveValue('East LLC')
  // With this editor closed nothing else is at stake, so the saves below go ahead without a
  // question.
  await button(east, 'Cancel').click()

  await fault({ service: 'CompanySettings\\Fulfillment\\SaveDefaults', kind: 'refuse', message: 'Not today.' })
  await button(split, 'Save').click()
  await expect(page.getByText('Not today.')).toBeInViewport()
  await expect(west.getByLabel('Percentage')).toHaveValue('45')
  await button(split, 'Save').click()
  // The refused share of 45 is what gets saved in the end, and the split still makes a whole: 35 +
  // 45 + 20 = 100.
  await expect(split.getByRole('listitem')).toHaveText([/35% .* EAST/, /45% .* WEST/, '20% will pay via Direct Deposit'])
})

test('a date listed in the editor shows in the complete schedule', async ({ page, port }) => {
  await open(page, port, 'staff', 'payouts')
  const east = group(page, 'Payroll for Company ID EAST')
  const day = dayjs().add(2, 'day')
  // The schedule is opened before the editor, so the row added there has to appear in a grid that
  // was already loaded.
  await button(east, 'View Complete Schedule').click()
  await expect(gridIn(east).rows).toHaveCount(4)
  await button(east, 'Edit Payroll for Company ID EAST').click()
  await gridIn(group(east, 'Scheduled Disbursements')).create({ DisbursementDate: serverDay(day) })
  // "Cancel" does not take the new date back, as the grid saves its rows by itself: the schedule
  // goes from 4 rows to 5.
  await button(east, 'Cancel').click()
  await expect(gridIn(east).rows).toHaveCount(5)
  await expect(east).toContainText(`Next disbursement: ${day.format('MMM D, YYYY')}`)
})

test('tax reports are set up, and "Cancel" keeps nothing', async ({ page, port, fault }) => {
  // No `actingAs` is given, so no cookie is set and the account works for itself.
  await open(page, port, 'nopayouts', undefined, 'Tax Report Settings')
  const to = page.getByPlaceholder('Email', { exact: true })
  await expect(page.getByText('are not set up!')).toBeVisible()
  await button(page, 'Edit Tax Report Preferences').click()
  await page.getByLabel('Frequency').selectOption('yearly')
  // A frequency alone is not enough; an address is needed too.
  await expect(button(page, 'Save')).toBeDisabled()
  await to.fill('tax@quarry.test; nobody')
  await expect(page.getByText('Email is invalid')).toBeVisible()
  await to.fill('tax@quarry.test; nils@quarry.test')
  await fault({ service: 'CompanySettings\\TaxReporting\\SaveSettings', kind: 'refuse' })
  await button(page, 'Save').click()
  // The refusal must leave the form filled, because the next click saves again without entering
  // anything.
  await answer(page, 'OK')
  await button(page, 'Save').click()
  await expect(page.getByText('Every year. The next report is sent on Jan 1')).toBeVisible()

  await button(page, 'Edit Tax Report Preferences').click()
  await to.fill('other@quarry.test')
  // The text checked below is the one saved before, so the replaced address was not kept.
  await button(page, 'Cancel').click()
  await expect(page.getByText('To: tax@quarry.test; nils@quarry.test')).toBeVisible()
})
