/*
 * Walks through the settings of companies and partners under several roles: profile, contacts,
 * deactivation, integrations, SFTP and the creation of an organization. A test makes a change and
 * then looks for it from somewhere else, such as a fresh load, another account's page or the
 * sandbox's list of mails. Several first provoke a refusal, by bad input or by `fault`, and go on
 * in the same form to show that nothing typed was lost. A colleague is a second page, closed
 * before the first one goes on.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { dayjs } from '#framework/dates'
import { seriousFaults } from './axe'
import { expect } from './fixtures'
import { gridIn } from './grid'
import { button, open, openPhoneMenu, region, saved, test } from './settings-pages'

/**
 * `exact` matters for short labels: 'Name' would otherwise also find 'Organization Name'.
 */
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })
/**
 * Moves by a link within the page, as a user does. The tests rely on the difference from
 * `page.goto`: a website that was typed but not saved is still there after a return by link, while
 * a fresh load shows the stored one.
 */
const goTo = (page: Page, name: string) => page.getByRole('link', { name, exact: true }).click()
/**
 * Callers take entry 0 for the mail just sent. Nothing here waits for a mail to arrive, so call it
 * once the page has confirmed the action that sends it.
 */
const mails = async (page: Page) =>
  (await (await page.request.get('/sandbox/mail?json')).json()) as { subject: string; link: { path: string } }[]

test('a new name and logo show everywhere, also after a first refusal', async ({ page, port, fault }) => {
  await open(page, 'admin', '/company-settings/profile')
  await expect(button(page, 'Save')).toBeDisabled()
  await expect(page.getByText(/Legal Name|Created by|Support Settings/)).toHaveCount(0)
  // The same picture is sent under different names and types, so a refusal can't be due to its
  // content.
  const choose = async (name: string, mimeType: string) =>
    page.locator('input[type=file]').setInputFiles({ name, mimeType, buffer: await readFile('sandbox/content/larkspur.svg') })
  await choose('logo.tiff', 'image/tiff')
  await button(page, 'Save').click()
  await expect(page.getByText('Invalid logo file type provided')).toBeVisible()

  await choose('fresh.svg', 'image/svg+xml')
  await field(page, 'Name').fill('Clearwater Foods')
  await fault({ service: 'CompanySettings\\Profile\\SaveOrganization', kind: 'refuse' })
  await button(page, 'Save').click()
  // The second refusal has to replace the text of the first one, which was about the file type.
  await expect(page.locator('.result.bad')).not.toContainText('Invalid logo')
  // Nothing is chosen or typed again before this press, so the refused save must have kept both
  // the name and the logo in the form.
  await button(page, 'Save').click()
  await expect(saved(page)).toBeVisible()
  await expect(button(page, 'Save')).toBeDisabled()
  await expect(page.getByRole('img', { name: 'Clearwater Foods' })).toHaveAttribute('src', /fresh\.svg$/)

  // A member's menu shows that the logo has reached other accounts too, not just the form that
  // saved it.
  const menu = await openPhoneMenu(page, port, 'member')
  await expect(menu.getByRole('img', { name: 'Clearwater Foods' })).toHaveAttribute('src', /fresh\.svg$/)
  await goTo(page, 'My Account')
  await expect(page.getByText('Clearwater Foods')).toBeVisible()
})

test('a return to the settings shows what a colleague has changed meanwhile, and what was typed', async ({
  page,
  browser,
  baseURL,
  fault,
}) => {
  // Waiting for the date field makes sure that the page before has really been left when the next
  // step begins.
  const leave = async () => {
    await goTo(page, 'Deactivation')
    await expect(field(page, 'Deactivation Date')).toBeVisible()
  }
  await open(page, 'admin', '/company-settings/profile')
  await field(page, 'Website').fill('typed.test')
  // The contacts are shown once before the colleague renames one, so that the later visit is a
  // return to rows already loaded.
  await goTo(page, 'Contact Info')
  await expect(gridIn(page).row('Owen Pike')).toBeVisible()
  await leave()

  // This page has cookies of its own, so the colleague's sign-in doesn't touch the first page.
  const colleague = await browser.newPage({ baseURL })
  await open(colleague, 'admin', '/company-settings/contacts')
  await gridIn(colleague).edit('Owen Pike', { Name: 'Ada Pike' })
  await gridIn(colleague).saved()
  await goTo(colleague, 'Organization Profile')
  await field(colleague, 'Name').fill('Clearwater Foods')
  await button(colleague, 'Save').click()
  await expect(saved(colleague)).toBeVisible()
  await colleague.close()

  await goTo(page, 'Organization Profile')
  // The two fields are merged one by one: the name was left alone here and takes the colleague's
  // value, while the website keeps what was typed, completed from 'typed.test' to an address with
  // a scheme.
  await expect(field(page, 'Name')).toHaveValue('Clearwater Foods')
  await expect(field(page, 'Website')).toHaveValue('https://typed.test')

  // A refusal leaves the rows as they are, and says nothing.
  await fault({ service: 'CRUD\\OrganizationContacts', kind: 'refuse' })
  // The wait is created before the click and awaited after it. Created later, it could miss a
  // quick reply and hang.
  const refused = page.waitForResponse(/OrganizationContacts/)
  await goTo(page, 'Contact Info')
  await refused
  await leave()
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  // The fault has been used up by the refused visit, so this one loads the new name.
  await goTo(page, 'Contact Info')
  await expect(gridIn(page).row('Ada Pike')).toBeVisible()
})

test('a deactivation shows in the frame, and stores no website that was only typed', async ({ page }) => {
  await open(page, 'admin', '/company-settings/profile')
  await field(page, 'Website').fill('https://abandoned.test')
  await goTo(page, 'Deactivation')
  // Ten days ahead is below the minimum of 30 and is refused; the 40 days further down pass. The
  // format has no leading zeros, and the same string is looked for in the notice.
  await field(page, 'Deactivation Date').fill(dayjs().add(10, 'day').format('M/D/YYYY'))
  await button(page, 'Deactivate').click()
  await expect(page.getByText('at least 30 days from today')).toBeVisible()
  const day = dayjs().add(40, 'day').format('M/D/YYYY')
  await field(page, 'Deactivation Date').fill(day)
  await button(page, 'Deactivate').click()
  const notice = page.getByText(`scheduled to deactivate on ${day}`)
  await expect(notice).toBeVisible()

  // A fresh load shows the stored website, which proves that the deactivation did not save the
  // profile's unsaved field along with its date.
  await page.goto('/company-settings/profile')
  await expect(field(page, 'Website')).toHaveValue('https://www.brightwater.test')
  // The member signs in on the same page, so the `notice` locator still applies and is looked up
  // anew.
  await open(page, 'member', '/dashboard')
  await expect(notice).toBeVisible()
})

test("staff set a partner's flags over a colleague's change, and its account manager, who can be cleared again", async ({ page }) => {
  await open(page, 'staff', '/partner-settings/profile')
  // Each of the two forms has a Save button, so the buttons are looked up within their region.
  const [profile, support] = [region(page, 'Partner Profile'), region(page, 'Support Settings')]
  // A page of the same context shares the cookies, so the colleague needs no sign-in.
  const colleague = await page.context().newPage()
  await colleague.goto(page.url())
  await field(colleague, 'Website').fill('https://colleague.test')
  await button(region(colleague, 'Partner Profile'), 'Save').click()
  await expect(saved(colleague)).toBeVisible()
  await colleague.close()

  // This page was loaded before the colleague saved and still holds the old website. Saving the
  // flag must not write that old value back, which the check after the reload confirms.
  await page.getByRole('radio', { name: 'Include in Partner Escrow' }).check()
  await button(profile, 'Save').click()
  await expect(saved(page)).toBeVisible()
  await expect(button(support, 'Save')).toBeDisabled()
  await support.getByLabel('Account Manager').selectOption('Ruben Falk')
  await button(support, 'Save').click()
  await expect(profile).toContainText('The support settings have been saved.')

  await page.reload()
  await expect(page.getByRole('radio', { name: 'Include in Partner Escrow' })).toBeChecked()
  await expect(field(page, 'Website')).toHaveValue('https://colleague.test')
  // The empty value stands for no manager, and going back to it has to count as a change.
  await support.getByLabel('Account Manager').selectOption('')
  await expect(button(support, 'Save')).toBeEnabled()
})

test("only who agrees on a provider's page reads of a success", async ({ page }) => {
  await open(page, 'admin', '/company-settings/integrations')
  const cards = page.getByRole('article')
  // Reads the labels in one go and in page order, so the comparison below also fixes the order of
  // the cards.
  const names = () => cards.evaluateAll((all) => all.map((each) => each.ariaLabel))
  await expect.poll(names).toEqual(['Tidemark Benefits', 'Shiftlark', 'Ledgerbay', 'Crewfolio', 'Rosterleaf', 'Paywren', 'Badgewick'])
  await expect.poll(() => seriousFaults(page)).toEqual([])
  await page.getByLabel('Type:').selectOption('Payroll')
  // The search ignores case and looks inside words: 'WRE' finds 'Paywren'. The click that follows
  // fails if more than one button matches, so it also proves that a single card is left.
  await field(page, 'Search:').fill('WRE')
  await button(cards, 'View Integration').click()

  const success = page.getByText('Your account was successfully connected.')
  await button(page, 'Enable Paywren Employee Sync').click()
  // Cancelling at the provider leads back with a message and no success. The same button then
  // starts a second attempt, which is allowed.
  await button(page, 'Cancel').click()
  await expect(page.getByText('Paywren did not give us access')).toBeVisible()
  await expect(success).toHaveCount(0)
  await button(page, 'Enable Paywren Employee Sync').click()
  await button(page, 'Allow').click()
  await expect(success).toBeVisible()
  await expect(region(page, 'Employee Sync')).toContainText(/Enabled.*Last Sync: Succeeded - /)
  await button(page, 'Turn off Paywren integration').click()
  await expect(button(page, 'Enable Paywren Employee Sync')).toBeVisible()

  await button(page, 'Get Started with Paywren Payroll').click()
  await button(page, "Let's get started!").click()
  await expect(region(page, 'Payroll')).toContainText('will email you with next steps')
  // The mail is read after the page has announced it, as `mails` itself doesn't wait.
  expect((await mails(page))[0]!.subject).toBe('Turn on Paywren Payroll for Brightwater Foods')
})

test('an integration connects by key, and another once its company is chosen', async ({ page }) => {
  await open(page, 'admin', '/company-settings/integration/2')
  await page.getByLabel('Domain:').fill('brightwater')
  await expect(button(page, 'Save')).toBeDisabled()
  await page.getByLabel('Key:').fill('short')
  await button(page, 'Save').click()
  await expect(page.getByText('did not accept')).toBeVisible()
  await button(page, 'Back').click()
  // Answering No stays on the form, so the next step can put a better key beside the domain typed
  // before.
  await page.getByRole('alertdialog').filter({ hasText: 'will be lost' }).getByRole('button', { name: 'No' }).click()
  await page.getByLabel('Key:').fill('long enough')
  await button(page, 'Save').click()
  await expect(page.getByText('Your account was successfully connected.')).toBeVisible()
  // The field is emptied after the connection, so the stored key is not shown again.
  await expect(page.getByLabel('Key:')).toHaveValue('')

  // This integration stays at 'Processing' until one of its companies has been chosen and saved.
  await page.goto('/company-settings/integration/3')
  await expect(region(page, 'Employee Sync')).toContainText('Processing')
  await page.getByPlaceholder('Select Company for Integration').fill('bak')
  await page.getByRole('option', { name: 'Bakeries' }).click()
  await button(page, 'Save').click()
  await expect(region(page, 'Employee Sync')).toContainText('Enabled')
})

test('SFTP is set up with a first key, and warns once the last one is gone', async ({ page }) => {
  await open(page, 'large', '/company-settings/sftp')
  await button(page, 'Go to setup').click()
  await expect(button(page, 'Submit')).toBeDisabled()
  await field(page, 'SSH Public Key').fill('my key')
  await button(page, 'Submit').click()
  await button(page.getByRole('alertdialog'), 'OK').click()
  await expect(field(page, 'SSH Public Key')).toHaveValue('my key')
  // Has the form of an Ed25519 public key line: the type, a space, then 25 + 43 = 68 characters.
  // The text 'my key' was refused and stayed in the field for correction.
  await field(page, 'SSH Public Key').fill(`ssh-ed25519 AAAAC3NzaC1lZDI1NTE5AAAAI${'A'.repeat(43)}`)
  await button(page, 'Submit').click()
  await expect(field(page, 'Add Another SSH Public Key')).toBeVisible()
  await page.getByRole('button', { name: /^Remove/ }).click()
  await expect(page.getByText('You do not have a valid SSH Key!')).toBeVisible()

  await open(page, 'admin', '/company-settings/sftp')
  await page.getByRole('tab', { name: 'File Explorer' }).click()
  await expect(page.getByText('roster.xlsx')).toBeVisible()
})

test("the refusal of a partner's list goes once the list has loaded, and the list can be exported", async ({ page, fault }) => {
  // Set before the page is opened, because opening it already requests the list.
  await fault({ service: 'PartnerSettings\\Organizations\\GetOrganizations', kind: 'refuse' })
  await open(page, 'partner', '/manage-organizations')
  await expect(page.locator('.result.bad')).toBeVisible()
  await button(page, 'Try Again').click()
  await expect(gridIn(page).rows.first()).toBeVisible()
  await expect(page.locator('.result.bad')).toBeHidden()
  expect((await gridIn(page).download('Excel')).name).toBe('Kestrova Organizations.xlsx')
})

test('a partner creates an organisation and acts as it; its administrator gets in by the mail', async ({ page }) => {
  await open(page, 'partner', '/manage-organizations')
  await button(page, 'Add an Organization').click()
  const dialog = page.getByRole('dialog', { name: 'Add Organization' })
  await button(dialog, 'Save').click()
  await expect(dialog).toContainText('Please enter a name for the organization.')
  await field(page, 'Organization Name').fill('Fernhill Dairy')
  // This address belongs to an existing account, so the organization is refused although its name
  // is fine.
  await field(page, 'Email').fill('member@example.com')
  await button(dialog, 'Save').click()
  await expect(dialog).toContainText('has an account already')
  await field(page, 'Email').fill('fay@fernhill.test')
  await button(dialog, 'Save').click()
  await expect(page.getByText('Fernhill Dairy has been created.')).toBeVisible()
  await expect(gridIn(page).cell('Fernhill Dairy', 'Status')).toHaveText('In set-up')
  expect((await gridIn(page).download('CSV')).name).toBe('Kestrova Organizations.csv')

  const organization = page.getByRole('combobox', { name: 'Organization', exact: true })
  await organization.click()
  await organization.fill('fernhill')
  await page.getByRole('option', { name: 'Fernhill Dairy' }).click()
  // The offer to return to the partner shows that the page now acts as the new organization.
  await expect(page.getByRole('button', { name: 'Return to Peter Novak' })).toBeVisible()

  // Without cookies the browser is signed out, so the link in the mail has to be enough to get in.
  await page.context().clearCookies()
  await page.goto((await mails(page))[0]!.link.path)
  await page.getByLabel('New Password', { exact: true }).fill('buttermilk')
  await page.getByLabel('Confirm New Password').fill('buttermilk')
  await button(page, 'Update Password').click()
  await page.getByRole('checkbox').check()
  await button(page, 'I Agree').click()
  await expect(page.getByRole('link', { name: 'Implementation' })).toBeVisible()
  await expect(page.getByText('This organization is disabled.')).toHaveCount(0)
  await page.goto('/company-settings/contacts')
  // A new organization starts without contacts, which is why the first one created makes a count
  // of exactly one.
  await expect(page.getByText('There are no contacts to show.')).toBeVisible()
  await gridIn(page).create({ Name: 'Fay Fern' })
  await expect(gridIn(page).rows).toHaveCount(1)
  await goTo(page, 'SFTP Settings')
  await expect(button(page, 'Go to setup')).toBeVisible()

  // Signed out again, the administrator is offered the password step, as her account now has a
  // password.
  await page.context().clearCookies()
  await page.goto('/login?email=fay%40fernhill.test')
  await button(page, 'Next').click()
  await expect(button(page, 'Forgot Password')).toBeVisible()
})
