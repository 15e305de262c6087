/*
 * Drives the report pages in a real browser, as an administrator or as staff, and checks the
 * tables, downloads and dialogs they show. The usual course is to sign in, open a report, change
 * something, and see that the screen has caught up. Where the time between a request and its
 * answer matters, heldCall keeps the request back until the test lets it continue. Where a reply
 * has to go missing, the fault fixture is set before the press that sends the call. Several
 * expected counts are absolute, so the tests rely on sample data in its starting state.
 */
import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import { readSheet } from 'read-excel-file/node'
import { seriousFaults } from './axe'
import { expect } from './fixtures'
import { gridIn } from './grid'
import { choose, openDisbursements, openFromMenu, test, tile, valuesOf } from './reports'
import { signIn, signInAsStaff } from './sign-in'
import { heldCall } from './waits'

/**
 * The exact match matters because role names otherwise match on a part: "Download" would also find
 * "Download EFT Disbursement File", and a click on two matches fails.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * Looks the tab panel up afresh at every call, so after a change of tab the same helper reaches
 * the grid that is shown now.
 */
const openTab = (page: Page) => gridIn(page.getByRole('tabpanel'))
/**
 * Counted back from today, so it moves with the clock. The same text has to appear in the option's
 * label and later in the question before deletion.
 */
const paidDay = dayjs().subtract(12, 'day').format('MMM D, YYYY')

test('an approval on the dashboard shows when the report is entered again', async ({ page }) => {
  await signIn(page, 'admin@example.com')
  await page.goto('/reports/approvals')
  // Adds up the second column of the table and leaves out its first row, which holds the headings.
  // Number() turns the cell texts into figures; without it, + would join them as strings.
  const approved = async () =>
    (await valuesOf(page, 'Approvals Report - Approval Counts')).slice(1).reduce((all, row) => all + Number(row[1]), 0)
  await expect(openTab(page).rows).toHaveText([/Ben Carver/, /Grace Lin/])
  await page.getByRole('tab', { name: 'Past Approvals' }).click()
  await expect.poll(approved).toBe(7)

  await page.getByRole('navigation').getByRole('link', { name: 'Dashboard' }).click()
  await page.getByText('Grace Lin').filter({ visible: true }).first().click()
  await button(page, 'Approve').click()
  await expect(page.getByRole('heading', { name: 'Activity Approved' })).toBeVisible()
  // Returns through the browser's history and clicks no tab before the count is read again, so the
  // report itself has to bring the new figure: 7 before, 8 after one approval.
  await page.goBack()
  await page.goBack()
  await expect.poll(approved).toBe(8)
  await page.getByRole('tab', { name: 'Pending Approvals' }).click()
  // A list of patterns also fixes the number and order of rows, so this fails if Grace Lin is
  // still pending.
  await expect(openTab(page).rows).toHaveText([/Ben Carver/])
})

test('5,000 members by day over a year stay light and readable', async ({ page }) => {
  await signIn(page, 'large@example.com')
  await page.goto('/reports/individuals')
  await expect(openTab(page).row(0)).toContainText('Lars Greer')
  const { path } = await openTab(page).download('Excel')
  // 5,000 members and one row of headings.
  expect(await readSheet(path)).toHaveLength(5001)

  await page.getByRole('tab', { name: 'Individual Earnings' }).click()
  await expect(openTab(page).row(0)).toBeVisible()
  await choose(page, 'Columns', 'Day')
  // Has to be set up before the press below, which sends the request. It is not awaited here,
  // because it settles when that request comes.
  const asked = heldCall(page, '**/GetIndividualUsage')
  // This press leaves the choice, and so asks for the new figures: the old ones must not be saved.
  await button(page, 'Download').click()
  await expect(page.getByRole('menuitem', { name: 'Download as Excel' })).toBeDisabled()
  // Up to here the request was held, which is what makes the disabled menu item certain to be seen
  // and not a matter of timing.
  await (await asked).continue()
  await expect(page.getByRole('menuitem', { name: 'Download as Excel' })).toBeEnabled()
  await page.keyboard.press('Escape')
  await openTab(page).reveal(dayjs().subtract(1, 'year').add(8, 'day').format('YYYY-MM-DD'))
  await page.getByRole('tabpanel').getByLabel('Number of rows to display:').selectOption('All')
  await expect(page.getByRole('tabpanel')).toContainText(/1 to 5,?000 of/)
  // The page now holds 5,000 members, yet at most 150 row elements may exist: the grid must draw
  // the rows near the view and not the whole page.
  expect(await page.locator('.ag-row').count()).toBeLessThanOrEqual(150)
  await expect.poll(openTab(page).cutHeadings).toEqual([])
})

test('a spreadsheet that could not be written is told', async ({ page }) => {
  await signIn(page, 'admin@example.com')
  // Set before the page is opened, so the script for writing workbooks can't have been loaded by
  // the time the menu item needs it.
  await page.route('**/workbook*.js', (route) => route.abort())
  await page.goto('/reports/individuals')
  await expect(openTab(page).row(0)).toBeVisible()
  await button(page, 'Download').click()
  await page.getByRole('menuitem', { name: 'Download as Excel' }).click()
  await expect(page.getByRole('alertdialog')).toContainText('The file could not be saved.')
})

test('staff follow a deleted payment, and delete its disbursement', async ({ page, fault }) => {
  await signInAsStaff(page, 'member@example.com')
  // With the first answer held back, the column headings have to appear without any data. The hint
  // to select a disbursement is checked after the release.
  const first = heldCall(page, '**/GetDisbursements')
  await page.goto('/reports/disbursements')
  const grid = gridIn(page, 'Disbursements Report')
  await expect(page.getByRole('columnheader', { name: 'Monthly' })).toBeVisible()
  await (await first).continue()
  await expect(page.getByText('Select a disbursement to see its payments.')).toBeVisible()
  await choose(page, 'Select a disbursement:', `Direct Deposit, ${paidDay}`)
  await expect(grid.cell('Maya', 'Amount')).toHaveText('27.50')
  // A second hold for the regrouping. While it lasts the table still has the monthly figures, so
  // Download has to stay disabled.
  const asked = heldCall(page, '**/GetDisbursements')
  await choose(page, 'Group by', 'Week')
  await expect(button(page, 'Download')).toBeDisabled()
  await (await asked).continue()
  await expect(button(page, 'Download')).toBeEnabled()
  // The wait for the download starts together with the click, since the event could otherwise pass
  // before anyone listens.
  const [file] = await Promise.all([page.waitForEvent('download'), button(page, 'Download EFT Disbursement File').click()])
  expect(file.suggestedFilename()).toMatch(/^disbursement-.*\.csv$/)

  await page.getByRole('navigation').getByRole('link', { name: 'My Rewards' }).click()
  await page.getByRole('tab', { name: 'Rewards', exact: true }).click()
  // Takes whichever payment is listed first; the count of 1 below shows that there were two.
  await button(page, 'Delete Payment').first().click()
  await button(page, 'Yes').click()
  await expect(button(page, 'Delete Payment')).toHaveCount(1)
  await openFromMenu(page, 'Disbursements')
  // The two payments made 27.50 together, so they were 25 and 2.50. Which one is left depends on
  // the order of the list, and both are accepted.
  await expect(grid.cell('Maya', 'Amount')).toHaveText(/^(25|2\.50)$/)
  const outdated = page.getByText('This file still has a payment that was deleted')
  await expect(outdated).toBeVisible()
  await button(page, 'Regenerate Disbursement File').click()
  await button(page, 'OK').click()
  await expect(outdated).toHaveCount(0)

  // The reply to the deletion gets lost, and still a single Yes has to end with an empty grid and
  // no delete button.
  await fault({ service: 'Reports\\DeleteDisbursement', kind: 'lost' })
  await button(page, 'Delete Disbursement').click()
  await expect(page.getByRole('alertdialog')).toContainText(`Direct Deposit, ${paidDay}`)
  await button(page, 'Yes').click()
  await expect(grid.rows).toHaveCount(0)
  await expect(button(page, 'Delete Disbursement')).toHaveCount(0)
})

test('a file whose reply was lost goes out once, and again when it has been made anew', async ({ page, fault }) => {
  await signInAsStaff(page, 'staff@example.com')
  await openDisbursements(page)
  await choose(page, 'Select a disbursement:', `Payroll, ${dayjs().subtract(5, 'day').format('MMM D, YYYY')}`)
  // Counts the messages in the sandbox mailbox. The checks below expect exactly 1 and then 2, so
  // the mailbox has to be empty when the test starts.
  const mails = async () => ((await (await page.request.get('/sandbox/mail?json')).json()) as unknown[]).length
  // Sends the file again, confirms, and compares the dialog with the expected answer. The dialog
  // is closed at the end so that the next call finds the page free.
  const resend = async (answer: string) => {
    await button(page, 'Resend Disbursement File').click()
    await button(page, 'Yes').click()
    await expect(page.getByRole('alertdialog')).toContainText(answer)
    await button(page, 'OK').click()
  }
  await fault({ service: 'Reports\\ResendDisbursement', kind: 'lost' })
  await resend('may have been sent')
  // The second attempt reports success while the mailbox still holds one message: the first did go
  // out, and repeating it must not send the file twice.
  await resend('has been sent')
  expect(await mails()).toBe(1)
  await button(page, 'Regenerate Disbursement File').click()
  await button(page, 'OK').click()
  // A regenerated file counts as a new one, so the same press now does send a second message.
  await resend('has been sent')
  expect(await mails()).toBe(2)
})

test('"Refresh" counts a member who has just met a requirement', async ({ page, browser, baseURL }) => {
  await signIn(page, 'admin@example.com')
  await page.goto('/reports/requirements')
  await expect(gridIn(page).cell('Annual Physical', 'LastDay')).toHaveText(dayjs().add(44, 'day').format('MMM D, YYYY'))
  await button(page, 'Details of Join a Gym').click()
  await expect(tile(page, 'Timeframe')).toContainText(' - Ongoing')
  await expect.poll(() => seriousFaults(page, 'main')).toEqual([])
  // Read as a number before the member acts, so the test depends on the difference and not on a
  // fixed figure.
  const before = Number(await tile(page, 'Met the Requirement').textContent())

  // A page with its own browser context, so the member's sign-in doesn't replace the
  // administrator's.
  const member = await browser.newPage({ baseURL })
  await signIn(member, 'isabel.cruz@example.com')
  await member.goto('/add-activity/self-report/10/true')
  // Waits for the server's answer before the page is closed; closing straight after the click
  // could cut the request off, and the refresh would find nothing new.
  await Promise.all([member.waitForResponse(/AddReportActivity/), member.locator('main [type=submit]').click()])
  await member.close()

  await gridIn(page).refresh()
  await expect(tile(page, 'Met the Requirement')).toHaveText(String(before + 1))
})

test('each custom report brings its own columns, and the list waits as it was', async ({ page }) => {
  await signIn(page, 'admin@example.com')
  await page.goto('/reports/custom')
  const headings = page.getByRole('columnheader')
  await button(page, 'Open Registration by Department').click()
  // The list must match in full, so a column left over from another report would fail here as well
  // as in the four-column report below.
  await expect(headings).toHaveText([/Department/, /Eligible/, /Registered/])
  await button(page, 'Back').click()
  await openTab(page).search('balances')
  await button(page, 'Open Unpaid Balances').click()
  await expect(headings).toHaveText([/Name/, /To Be Paid By/, /Balance/, /Unit/])
  await button(page, 'Back').click()
  // The search was typed before the second report was opened, so finding it here shows that Back
  // returns to the list as it was left.
  await expect(page.getByRole('searchbox', { name: 'Search' })).toHaveValue('balances')

  await page.getByRole('tab', { name: 'Custom Exports' }).click()
  await expect(openTab(page).rows).toHaveCount(3)
  await expect(page.getByText('Custom Export Preferences')).toHaveCount(0)
})
