/** Whole stories, with a window for each of their people. What a single screen does in detail is held beside it. */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { dayjs, serverDay } from '#framework/dates'
import { chooseFile } from './files'
import { expect, test } from './fixtures'
import { choose, openDisbursements } from './reports'
import { button } from './settings-pages'
import { signIn, signInAsStaff } from './sign-in'

const field = (page: Page, name: string) => page.getByLabel(name, { exact: true })

/**
 * Fills in the order of the object's keys, and takes lists and text fields alike. The kind is
 * asked in the browser, since HTMLSelectElement exists only there.
 */
async function fill(page: Page, entries: Record<string, string>) {
  for (const [name, value] of Object.entries(entries)) {
    const isList = await field(page, name).evaluate((element) => element instanceof HTMLSelectElement)
    await (isList ? field(page, name).selectOption(value) : field(page, name).fill(value))
  }
}

/** The link of the latest mail to an address, once there is one. */
async function mailedTo(page: Page, address: string) {
  const latest = async () => {
    const mails = (await (await page.request.get('/sandbox/mail?json')).json()) as { to: string; link: { path: string } }[]
    // find stops at the first match, so the latest mail is found only if the list has the newest
    // first.
    return mails.find((each) => each.to === address)?.link.path
  }
  // Any earlier mail to the address ends this wait at once. A caller who expects a second one must
  // first wait for a sign that it has been sent.
  await expect.poll(latest).toBeTruthy()
  return (await latest())!
}

/**
 * Needs a window that already acts for the right organisation, and a Payroll fulfillment set up
 * there.
 */
async function runPayroll(staff: Page) {
  await staff.goto('/company-settings/products/rewards')
  await staff.getByRole('tab', { name: 'Fulfillment' }).click()
  // Each fulfillment has a group named after its type, so the button is looked for in Payroll's
  // alone.
  await button(staff.getByRole('group', { name: 'Payroll', exact: true }), 'Run Disbursement').click()
  await button(staff, 'Yes').click()
  await expect(staff.getByText('The disbursement has paid')).toBeVisible()
}

test('a partner creates an organisation, and its first member is paid what the plan promised', async ({ openWindow }) => {
  // Triples the time limit, as one test runs through several windows.
  test.slow()
  const partner = await openWindow('console')
  await signIn(partner, 'partner@example.com')
  await partner.goto('/manage-organizations')
  await button(partner, 'Add an Organization').click()
  await fill(partner, { 'Organization Name': 'Fernhill Dairy', 'First Name': 'Fay', 'Last Name': 'Fern', Email: 'fay@fernhill.test' })
  await button(partner, 'Save').click()

  const admin = await openWindow('console')
  // The link in the mail opens the account, so the new administrator never goes through signIn.
  await admin.goto(await mailedTo(admin, 'fay@fernhill.test'))
  await fill(admin, { 'New Password': 'buttermilk', 'Confirm New Password': 'buttermilk' })
  await button(admin, 'Update Password').click()
  await admin.getByRole('checkbox').check()
  await button(admin, 'I Agree').click()
  await admin.getByRole('link', { name: 'Eligibility File Upload' }).click()
  for (let step = 1; step <= 2; step++) await button(admin, 'Continue').click()
  const headings = 'Employee No.,First Name,Last Name,Email Address,Hire Date,Termination Date,Job Title'
  // The empty place between the hire date and the job title is the termination date. The number
  // 1001 comes back in the payroll file at the end.
  await chooseFile(admin, 'Employees.csv', `${headings}\r\n1001,Mina,Okoye,mina@fernhill.test,3/4/2019,,Cheesemaker\r\n`)
  await button(admin, 'Continue').click()
  await button(admin, 'Submit').click()
  await expect(admin.getByRole('row', { name: 'Mina Okoye' })).toBeVisible()
  await button(admin, 'Submit').first().click()

  const staff = await openWindow('console')
  await signIn(staff, 'staff@example.com')
  // The cookie has to be in place before the next page is asked for, as it travels with that
  // request.
  await staff.context().addCookies([{ name: 'kvsuperadmin', value: '1', domain: 'localhost', path: '/' }])
  await staff.goto('/manage-organizations')
  await field(staff, 'Organization').fill('fernhill')
  await staff.getByRole('option', { name: 'Fernhill Dairy' }).click()
  // Shows that the switch to Fernhill Dairy is complete. Going on sooner could open the settings
  // of another organisation.
  await expect(button(staff, 'Return to Sofia Brandt')).toBeVisible()
  await staff.goto('/company-settings/products/rewards')
  await button(staff, 'Edit Rewards Plan').click()
  await field(staff, 'Template').selectOption('Points for moving')
  await button(staff, 'Populate').click()
  await button(staff, 'Save').click()
  await expect(staff.getByText('Your changes have been saved.')).toBeVisible()
  await staff.getByRole('tab', { name: 'Fulfillment' }).click()
  // Both fulfillments start today and have no cutoff days, because the story goes from plan to
  // payment within one day.
  const everybody = {
    'User Group': 'Entire Organization',
    'Start Date': serverDay(),
    'Activity Cutoff Days': '0',
    'Deactivated Users': 'No payments will be made to deactivated users',
  }
  const payroll = {
    'Company ID (-1 for all Company IDs)': '-1',
    'File Format': 'Payroll',
    'Delivery Method': 'Email a notice',
    'To:': 'payroll@fernhill.test',
    Frequency: 'monthly',
    'Settlement Offset Days': '0',
    'Settlement Accuracy': 'Settles on the exact date',
  }
  // The mall needs nothing beyond the shared fields, hence its empty entry.
  for (const [type, more] of Object.entries({ Payroll: payroll, 'Merchandise Mall': {} })) {
    await button(staff, 'Add New Fulfillment').click()
    // The type stands first in the object, so it is chosen before the other fields are filled.
    await fill(staff, { 'Fulfillment Type': type, ...everybody, ...more })
    await button(staff, 'Save').click()
    await expect(staff.getByRole('group', { name: type, exact: true })).toBeVisible()
  }
  await staff.getByRole('link', { name: 'Implementation' }).click()
  await button(staff, 'Schedule Go-Live').click()
  await fill(staff, { 'Set a Go-Live Date': serverDay() })
  await button(staff, 'Set Go Live Date').click()

  const member = await openWindow('phone')
  await member.goto(await mailedTo(member, 'mina@fernhill.test'))
  await button(member, 'Next').tap()
  await fill(member, { Password: 'buttermilk', 'Confirm Password': 'buttermilk' })
  await member.getByRole('checkbox').check()
  await button(member, 'Next').tap()
  // Mina has had a mail before, so mailedTo would not wait for the new one. Without this line the
  // older link could come back.
  await expect(member.getByRole('heading', { name: 'Confirm Your Email' })).toBeVisible()
  // Confirms the address by a direct request that shares the window's cookies, while the page
  // itself stays where it is.
  await member.request.post(await mailedTo(member, 'mina@fernhill.test'), { form: { password: 'buttermilk' } })
  await button(member, 'Next').tap()
  await member.getByRole('contentinfo').getByRole('button', { name: 'Close' }).tap()

  await member.goto('/reward-settings')
  await button(member, 'Change Settings').tap()
  await member.getByRole('checkbox', { name: 'Merchandise Mall' }).tap()
  // Only the mall's share is entered, and Payroll is left with the rest: 100 - 25 = 75.
  await member.getByRole('group', { name: 'Merchandise Mall' }).getByLabel('Percentage').fill('25')
  await button(member, 'Save Settings').tap()
  await expect(member.locator('.share')).toHaveText(['Payroll75%', 'Merchandise Mall25%'])

  await member.goto('/rewards/rewardsplan')
  await member.getByRole('button', { name: 'Walking 10 points / mile' }).tap()
  await expect(member.getByText('You can earn up to 200 points per week')).toBeVisible()
  await member.goto('/add-activity/self-report/2')
  // 25 miles at 10 points would make 250, but the weekly limit holds it to 200.
  await fill(member, { Distance: '25', 'When did this occur?': serverDay() })
  await button(member, 'Add Activity').tap()
  await expect(member.getByText('Walking, 25 miles')).toBeVisible()

  await runPayroll(staff)
  await member.goto('/rewards/rewards')
  // Payroll gets 75% of the 200 points, which is 150. The other 50 belong to the mall.
  await expect(member.getByText(/Payroll\s*150 points/)).toBeVisible()

  await openDisbursements(admin)
  await choose(admin, 'Select a disbursement:', `Payroll, ${dayjs().format('MMM D, YYYY')}`)
  const [file] = await Promise.all([admin.waitForEvent('download'), button(admin, 'Download Payroll Disbursement File').click()])
  // The 150 points are paid as 1.50, so a point is worth a cent. The file has no heading row, and
  // two of its fields stay empty.
  expect(await readFile(await file.path(), 'utf8')).toBe(',1001,Mina Okoye,,1.50\r\n')
})

test("in January, what was done in December is paid by December's plan", async ({ openWindow, moveOn }) => {
  test.slow()
  // Keeps the first move of the clock ahead of today. On 27 December four days more is still this
  // year, and the 28th is tomorrow. On the 28th it is already 1 January, so the story is set a
  // year later.
  const year = dayjs.utc().add(4, 'day').year()
  // Noon in UTC on 31 December is 4 in the morning of the same day in Los Angeles, but 1 in the
  // morning of 1 January in Auckland.
  const noon = (day: string) => dayjs.utc(`${day}T12:00`)
  const ada = await openWindow('phone', { timezoneId: 'America/Los_Angeles' })
  const ben = await openWindow('phone', { timezoneId: 'Pacific/Auckland' })
  const staff = await openWindow('console')
  await signIn(ada, 'ada.winter@example.com')
  await signIn(ben, 'ben.carver@example.com')
  await signInAsStaff(staff, 'member@example.com')

  // Moves the clock on to a date under the old plan, where both members are still offered $50.00.
  // Each later move goes further forward.
  await moveOn(noon(`${year}-12-28`))
  for (const member of [ada, ben]) {
    await member.goto('/dashboard')
    await expect(member.getByText('Upload the proof of your visit. It earns you $50.00 in this plan year.')).toBeVisible()
  }

  // In Auckland the new year has begun.
  await moveOn(noon(`${year}-12-31`))
  await staff.goto('/company-settings/products/rewards')
  await button(staff.getByRole('region', { name: 'All employees', exact: true }), 'Edit Rewards Plan').click()
  // These amounts are for the new year. December's visits must still earn $50.00 and $20.00, as
  // the end of the test checks.
  for (const [activity, amount] of Object.entries({ 'Annual Physical': '40', 'Gym Membership': '25' })) {
    const earning = staff.getByRole('group', { name: 'Fixed Earning', exact: true })
    // Every fixed earning has the same group name, so the right one is told by the button inside
    // it that names its activity.
    await earning
      .filter({ has: button(staff, `Applies to ${activity}`) })
      .getByLabel('Value:')
      .fill(amount)
  }
  await button(staff, 'Save').click()
  await expect(staff.getByText('Your changes have been saved.')).toBeVisible()

  await moveOn(noon(`${year + 1}-01-05`))
  await ada.goto('/add-activity/doc-upload/8')
  // Not awaited here: the chooser opens only after the tap below, and waiting now would never end.
  const chooser = ada.waitForEvent('filechooser')
  await button(ada, 'Add a Photo').tap()
  await (await chooser).setFiles('public/img/upload.png')
  await button(ada, 'Next Step').tap()
  await ada.getByLabel('Yes').check()
  await button(ada, 'Next Step').tap()
  // The upload happens on 5 January, but the visit was on 30 December, and that date decides which
  // plan pays.
  await fill(ada, { 'Which date does the document show?': `${year}-12-30` })
  await button(ada, 'Submit physical exam report').tap()
  await button(ada, 'OK').tap()
  // An uploaded proof has to be accepted by staff before it can be paid. Ben's report below goes
  // without that step.
  await staff.goto('/workstation/docs')
  await staff.getByText('Ada Winter').click()
  await button(staff, 'Submit').click()
  await expect(button(staff, 'Unwork')).toBeVisible()
  await ben.goto('/add-activity/self-report/10')
  await fill(ben, { 'When did this occur?': `${year}-12-31` })
  await button(ben, 'Add Activity').tap()
  await expect(ben).toHaveURL(/done/)

  await moveOn(noon(`${year + 1}-01-30`))
  await runPayroll(staff)
  // The const assertion keeps each row a fixed triple, so that member stays a Page and the other
  // two stay strings.
  for (const [member, activity, amount] of [
    [ada, 'Annual Physical', '$50.00'],
    [ben, 'Gym Membership', '$20.00'],
  ] as const) {
    await member.goto('/rewards/earnings')
    // It is January now, so the old year has to be chosen to see what was earned in it.
    await member.getByRole('main').getByRole('combobox').selectOption(String(year))
    // The texts of neighbouring elements run together without spaces, as in "Annual Physical1
    // time$50.00".
    await expect(member.getByRole('main')).toContainText(`${activity}1 time${amount}`)
    await member.goto('/timeline')
    await member.getByRole('button', { name: activity }).tap()
    await expect(member.getByText(`${amount} included in Payroll payment`)).toBeVisible()
  }
  // The December proof used up nothing of the new year: Ada is offered the visit again, now at the
  // new $40.00.
  await ada.goto('/dashboard')
  await expect(ada.getByText('Upload the proof of your visit. It earns you $40.00 in this plan year.')).toBeVisible()
})
