/*
 * Drives the billing and escrow pages in a real browser, as an administrator and as staff acting
 * for one. A test mostly signs in through a helper, opens a preference panel for editing, fills
 * and saves it, and then reads the outcome from the same panel. Forms, dialogs and grids are found
 * by role and label, so a renamed label breaks a test just as a broken feature does. Windows of
 * one browser context share their cookies, which the two-window tests and the staff helper build
 * on. Tests that take a reply away press Save again and check that the work was done once.
 */
import type { Locator, Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect, test as base } from './fixtures'
import { gridIn } from './grid'
import { signIn } from './sign-in'

/**
 * The base URL moves one port up, so 4000 would become 4001. Only the first place where the port's
 * digits occur in the URL is replaced.
 */
const test = base.extend({
  baseURL: async ({ baseURL, port }, use) => use(baseURL!.replace(String(port), String(port + 1))),
  viewport: { width: 1280, height: 800 },
})

/**
 * Exact, because a plain name matches any part of a label in either case: "No" would also find a
 * button called "Add a Note", and a click on two matches fails.
 */
const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true })
/**
 * Exact for the same reason: "CC" would otherwise match "Account Holder" as well, through the "cc"
 * in "Account".
 */
const field = (place: Page | Locator, name: string) => place.getByLabel(name, { exact: true })
/**
 * Without a name this finds the region whose name ends in "Preferences", so the same call serves
 * the billing and the escrow page. A name given as text may be just a part of the region's name.
 */
const panel = (page: Page, name: string | RegExp = /Preferences$/) => page.getByRole('region', { name })
/**
 * Bound to the preference panel, since the invoice forms have a Save of their own, reached with
 * button(form, 'Save').
 */
const save = (page: Page) => button(panel(page), 'Save')
const edit = (page: Page) => page.getByRole('button', { name: /^Edit \w+ Preferences$/ }).click()
/**
 * Not exact, so a part of the radio's name is enough, as long as no second radio on the page
 * contains it.
 */
const choose = (page: Page, name: string) => page.getByRole('radio', { name }).click()
/**
 * Waits for the text first, so that a different alert is not closed by mistake. It suits alerts
 * with one button; questions with Yes and No are answered through button().
 */
const closeAlert = async (page: Page, text: string) => {
  await expect(page.getByRole('alertdialog')).toContainText(text)
  await page.getByRole('alertdialog').getByRole('button').click()
}

/**
 * Can be called again on the same page to go on as another user, which several tests do halfway.
 * Cookies set earlier are not cleared here.
 */
async function open(page: Page, who: string, path: string) {
  await signIn(page, `${who}@example.com`)
  await page.goto(path)
}

/** With the staff's tools, acting as this administrator. */
async function openAsStaff(page: Page, admin: string, path: string, who = 'staff') {
  // The first sign-in, as the administrator, serves to learn the encrypted ID that the staff
  // cookies need.
  await signIn(page, `${admin}@example.com`)
  // The wait starts together with the navigation; begun after it, it could miss a reply that had
  // already come.
  const [menu] = await Promise.all([page.waitForResponse(/\/Menu\b/).then((reply) => reply.json()), page.goto(path)])
  const cookies = { ai: menu.payload.Individual.EncryptedEmployeeID as string, kvsuperadmin: '1' }
  // Leaves the app before the cookies change, so that none of its code is still running under a
  // mixture of the two identities.
  await page.goto('about:blank')
  // Cookies are kept by host and not by port, so "localhost" also covers the shifted port. They
  // last until the context's cookies are cleared.
  await page.context().addCookies(Object.entries(cookies).map(([name, value]) => ({ name, value, domain: 'localhost', path: '/' })))
  await open(page, who, path)
}

/**
 * Fills the form and leaves saving to the caller, who may want to see the form refuse the number.
 */
async function enterCard(page: Page, number: string) {
  await field(page, 'Card Holder').fill('Una Bell')
  await field(page, 'Card Number').fill(number)
  await page.getByRole('combobox', { name: 'Expiry Month' }).selectOption('Dec (12)')
  // Counted from today so that the card cannot expire as the tests age: a run in 2030 picks 2045.
  // The list of years must reach that far.
  await page.getByRole('combobox', { name: 'Expiry Year' }).selectOption(String(new Date().getFullYear() + 15))
  await field(page, 'CVC').fill('737')
}

/**
 * The bank fields must be on show already, through "Bank Transfer" or "Add New Bank Account". The
 * panel later names the account by its last four digits, so 918273645 is looked for as 3645.
 */
async function enterBankAccount(page: Page, number: string) {
  await choose(page, 'Company')
  await field(page, 'Account Holder').fill('Brightwater Payables')
  await field(page, 'Routing Number').fill('123456780')
  await field(page, 'Bank Account Number').fill(number)
}

test('a card and a bank account are connected once, and their numbers go to Stripe alone', async ({ page, fault }) => {
  const told: string[] = []
  // For a URL with /stripe/ the left side is true and nothing is pushed; the URL and body of any
  // other request are kept. Both listeners are set before the sign-in, so nothing the page sends
  // is missed.
  page.on('request', (request) => request.url().includes('/stripe/') || told.push(request.url() + request.postData()))
  page.on('console', (message) => told.push(message.text()))
  await open(page, 'admin', '/billing')
  await expect(panel(page)).toContainText('30 Days billed on the 22nd of each month')

  await edit(page)
  await choose(page, 'Credit Card')
  // Fails the check digit: doubling every second digit gives 8 + 2 for each of the eight pairs, 80
  // in all, but the last digit is one short and 79 is no multiple of ten. The form can say so
  // without saving.
  await enterCard(page, '4242 4242 4242 4241')
  await expect(page.getByText('Invalid credit card number')).toBeVisible()
  await expect(save(page)).toBeDisabled()
  // This number passes the check digit (8 + 2 = 10), so Save is enabled and the refusal comes only
  // after it is pressed.
  await enterCard(page, '4200 0000 0000 0000')
  await save(page).click()
  await expect(page.getByText('Your card was declined.')).toBeVisible()
  await page.getByRole('link', { name: 'Escrow' }).click()
  await expect(panel(page, 'Escrow Preferences')).toBeVisible()
  await page.goBack()
  // Going to another page and back must not bring the typed card number back.
  await expect(field(page, 'Card Number')).toHaveValue('')
  await enterCard(page, '5555 5555 5555 4444')
  expect(await seriousFaults(page)).toEqual([])
  await save(page).click()
  await expect(panel(page)).toContainText(/Credit Card\s*Last Four Digits\s*4444/)

  await edit(page)
  await expect(field(page, 'Card Number')).toBeHidden()
  await choose(page, 'Bank Transfer')
  await enterBankAccount(page, '918273645')
  // The page gets no answer to this save and cannot know whether it worked. Saving again must not
  // connect the account twice, which the single deposit mail below proves.
  await fault({ service: 'Billing\\SavePreference', kind: 'lost' })
  await save(page).click()
  await closeAlert(page, 'We could not tell')
  await save(page).click()
  await expect(panel(page)).toContainText('deposited in your bank account ending in 3645. The statement')

  const mail = await (await page.request.get('/sandbox/mail')).text()
  // The two groups catch the deposit amounts, which are typed in further down to confirm the
  // account.
  const deposits = [...mail.matchAll(/Brightwater Payables, ending in 3645: \$(\S+) and \$([\d.]+)/g)]
  expect(deposits).toHaveLength(1)
  // Adds what the browser itself keeps to the requests and console messages, so that one search
  // covers them all.
  told.push(await page.evaluate(() => JSON.stringify([localStorage, sessionStorage, document.cookie, history.state])))
  // The optional character between the groups of digits finds a card number written with or
  // without spaces.
  expect(told.filter((text) => /5555.?5555|4200.?0000|918273645|123456780/.test(text))).toEqual([])

  await edit(page)
  await field(page, 'City').fill('Astoria')
  // An amount of 1.5 is stopped in the form, while 0.01 can be sent and is only then found to be
  // incorrect.
  await field(page, 'First Deposit').fill('1.5')
  await expect(save(page)).toBeDisabled()
  for (const name of ['First Deposit', 'Second Deposit']) await field(page, name).fill('0.01')
  await save(page).click()
  await expect(panel(page)).toContainText('ending in 3645 are not correct.')
  // A failed confirmation keeps the other edits, so the user need not type them again.
  await expect(field(page, 'City')).toHaveValue('Astoria')
  await field(page, 'First Deposit').fill(deposits[0]![1]!)
  await field(page, 'Second Deposit').fill(deposits[0]![2]!)
  await save(page).click()
  await expect(page.getByText('Your Billing Preferences are set up correctly')).toBeInViewport()
})

test('a first preference is saved as it stands chosen, and an escrow that is set up opens the mall', async ({ page }) => {
  const notice = page.getByText('Please setup your escrow account to be able to place orders.')
  await open(page, 'unbilled', '/billing')
  await expect(page.getByText('Your Billing Preferences are not complete!')).toBeVisible()
  const w9 = await page.request.get((await page.getByRole('link', { name: 'Download our W9' }).getAttribute('href'))!)
  expect(w9.headers()).toMatchObject({ 'content-type': 'application/pdf', 'content-disposition': 'attachment; filename="W9.pdf"' })
  await edit(page)
  // Nothing is clicked here on purpose: the preselected choice must be saved although the user
  // never touched it.
  await expect(page.getByRole('radio', { name: 'Send us an Invoice' })).toBeChecked()
  await expect(page.getByRole('radio', { name: 'Escrow' })).toHaveCount(0)
  const contact = { To: 'una@alder.test', Address: '1 Way', City: 'Bend', State: 'Oregon', 'Zip Code': '97701', Phone: '5035550123' }
  for (const [name, text] of Object.entries(contact)) await field(page, name).fill(text)
  await save(page).click()
  await expect(panel(page)).toContainText('PO Box 4100')

  await page.goto('/rewards-mall')
  await expect(notice).toBeVisible()
  await page.getByRole('link', { name: 'Escrow' }).click()
  await edit(page)
  // The choices mirror each other: billing offers no escrow, and escrow offers no invoice.
  await expect(page.getByRole('radio', { name: 'Invoice' })).toHaveCount(0)
  await field(page, 'To').fill('una@alder.test')
  await choose(page, 'Credit Card')
  await enterCard(page, '4242424242424242')
  await save(page).click()
  await expect(page.getByText('Your Escrow Preferences are set up correctly')).toBeVisible()
  // One step back must reach the mall, so neither editing nor saving may add a history entry. The
  // notice must then be gone.
  await page.goBack()
  await expect(page.getByRole('heading', { name: 'Rewards Mall' })).toBeVisible()
  await expect(notice).toBeHidden()
  await open(page, 'noescrow', '/reward-settings')
  await expect(button(page, 'Link Bank Account')).toBeVisible()
})

test('issues, deposits that are still to come and an account at Dwolla', async ({ page }) => {
  await open(page, 'card', '/billing')
  await button(page, 'Retry').click()
  await expect(page.getByText('Your Billing Preferences are set up correctly')).toBeVisible()
  await page.goto('/escrow')
  await expect(panel(page)).toContainText(/Account Name\s*Copperleaf Operating/)
  await edit(page)
  await expect(panel(page)).toContainText('managed by Kestrova. Please contact support')
  await field(page, 'CC').fill('carl@copperleaf.test')
  await save(page).click()
  await expect(panel(page)).toContainText('cc: carl@copperleaf.test')

  await open(page, 'deposits', '/escrow')
  // The s flag lets the dot cross line breaks, as the two messages may stand on different lines.
  await expect(panel(page)).toContainText(/was returned by your bank.*In 1-2 business days/s)
  await edit(page)
  await field(page, 'Escrow Name (optional)').fill('Marigold Rewards')
  await save(page).click()
  await edit(page)
  await expect(field(page, 'Escrow Name (optional)')).toHaveValue('Marigold Rewards')
})

test('a bank account that fails says why, and is replaced at once', async ({ page }) => {
  await open(page, 'admin', '/billing')
  const notices = {
    '0001': /could not be charged.*problem connecting to your bank account ending in 0001, please/s,
    '0002': /could not be charged.*problem accessing your bank account ending in 0002, please/s,
    '0003': /Preferences\s*The bank account ending in 0003, is set up for production/,
  }
  // Each round replaces the account that the round before left failing, so the form must open
  // again straight after a failure. The number for 0001 is 91820001.
  for (const [lastFour, notice] of Object.entries(notices)) {
    await edit(page)
    await choose(page, 'Bank Transfer')
    await enterBankAccount(page, `9182${lastFour}`)
    await save(page).click()
    await expect(panel(page)).toContainText(notice)
  }
})

test('a new bank account is charged, also where a colleague has gone over to a card meanwhile', async ({ page, context }) => {
  const colleague = await context.newPage()
  // Both windows open the form before either saves, so the first one still shows the old bank
  // account when the colleague has changed to a card.
  for (const window of [page, colleague]) {
    await open(window, 'admin', '/escrow')
    await edit(window)
  }
  await choose(colleague, 'Credit Card')
  await enterCard(colleague, '4242 4242 4242 4242')
  await save(colleague).click()
  await expect(panel(colleague)).toContainText('Credit Card')

  await button(page, 'Add New Bank Account').click()
  await enterBankAccount(page, '918200777')
  await save(page).click()
  await expect(panel(page)).toContainText('deposited in your bank account ending in 0777.')

  // Its number was wrong, so the deposits never come.
  await edit(page)
  await button(page, 'Add New Bank Account').click()
  await enterBankAccount(page, '918200778')
  // Going back to the existing account must bring its deposit fields back, and the new number is
  // entered afresh afterwards.
  await button(page, 'Use Existing Bank Account').click()
  await expect(field(page, 'First Deposit')).toBeVisible()
  await button(page, 'Add New Bank Account').click()
  await enterBankAccount(page, '918200778')
  await save(page).click()
  await expect(panel(page)).toContainText('deposited in your bank account ending in 0778.')
})

test('staff change the plan and the hold, and keep discounts and contracts', async ({ page }) => {
  await openAsStaff(page, 'admin', '/billing')
  await button(page, 'Show Details').click()
  await expect(page.getByRole('cell', { name: '$1,200.00 flat' })).toHaveCSS('color', 'rgb(103, 58, 173)')
  await edit(page)
  const plan = page.getByRole('combobox', { name: 'Billing Plan' })
  await expect(plan.getByRole('option')).toHaveText(['Quarterly', 'Standard', 'Founding Customers'])
  await plan.selectOption('Quarterly')
  // An invoice hold needs a reason, so Save is blocked until "Do not Hold" is chosen, which makes
  // the empty reason acceptable.
  await field(page, 'Reason').clear()
  await expect(save(page)).toBeDisabled()
  await choose(page, 'Do not Hold')
  await field(page, 'Days').clear()
  await field(page, 'Days').fill('45')
  // The day of this date becomes the billing day: the 11th here, shown below with the 45 days and
  // the quarter of the new plan.
  await field(page, 'Reference Date').fill('2021-03-11')
  const changes = gridIn(page, 'Billing Changes')
  await changes.create({ EffectiveDate: '2031-01-01', Description: 'New site' })
  await changes.saved()
  await save(page).click()
  await expect(page.getByRole('alertdialog')).toContainText('"Founding Customers" is no longer sold')
  // No returns to the form with the new plan still chosen; only Yes goes through with the save.
  await button(page, 'No').click()
  await expect(plan.locator('option:checked')).toHaveText('Quarterly')
  await save(page).click()
  await button(page, 'Yes').click()
  await expect(panel(page)).toContainText('45 Days billed on the 11th of each quarter')
  await expect(page.getByText('Future Invoices will be held!')).toBeHidden()

  await edit(page)
  await gridIn(page, 'Discounts').create({ Name: 'Loyalty', PercentOff: '15' })
  await gridIn(page, 'Discounts').saved()
  // The grid saves its rows by itself, so cancelling the preferences must not take the discount
  // away.
  await button(page, 'Cancel').click()
  await expect(panel(page)).toContainText('Loyalty - 15% Off - Forever')
  const contracts = gridIn(page, 'Contracts')
  await contracts.create({ Name: 'Addendum', StartDate: '2031-01-01' })
  await contracts.saved()
  // Rows are counted after a refresh, so that a row merely left on the screen does not pass for a
  // saved one.
  await contracts.refresh()
  await expect(contracts.rows).toHaveCount(2)

  // The staff cookies are still set, so the junior colleague acts for the same administrator and
  // sees the discount just made.
  await open(page, 'juniorstaff', '/billing')
  await expect(panel(page)).toContainText('Loyalty')
  await expect(panel(page)).not.toContainText('Commission')
  await edit(page)
  // Waits for the form to be drawn; the check for absent fields below would pass at once on an
  // empty page.
  await expect(page.getByText('Hold Future Invoices', { exact: true })).toBeVisible()
  await expect(plan.or(field(page, 'Days')).or(panel(page, 'Discounts'))).toHaveCount(0)
})

test('a special invoice is there once after a lost reply, counts in the balance and opens as a PDF', async ({ page, fault }) => {
  await openAsStaff(page, 'admin', '/billing')
  const [form, invoices] = [panel(page, 'Add a Special Invoice'), gridIn(page, 'Billing Invoices')]
  await expect(panel(page)).toContainText('$1,947.00')
  await expect(page.getByLabel('Number of rows to display:').getByRole('option')).toHaveText(['Fit to Screen', 'All', '10', '25'])
  await field(form, 'Invoice Date').fill('2031-01-01')
  await button(form, 'Add a Line').click()
  for (const [line, text] of ['Workshop', 'Goodwill'].entries()) {
    await field(form, 'Description').nth(line).fill(text)
    await field(form, 'Amount')
      .nth(line)
      .fill(line ? '-20.5' : '100')
  }
  await fault({ service: 'Billing\\SaveSpecialInvoice', kind: 'lost' })
  await button(form, 'Save').click()
  await closeAlert(page, 'Please look under Billing Invoices')
  await expect(invoices.row('Workshop')).toBeVisible()
  // Repeats the save after the lost reply. The form then empties itself, and the search further
  // down must still find one invoice.
  await button(form, 'Save').click()
  await expect(field(form, 'Description')).toHaveCount(1)
  await expect(field(form, 'Description')).toHaveValue('')
  await expect(field(form, 'Invoice Date')).toHaveValue('')

  // Drops the staff cookies along with the session, so that what follows is seen by the
  // administrator alone.
  await page.context().clearCookies()
  await open(page, 'admin', '/billing')
  // The earlier $1,947.00 plus 100 less 20.50 makes $2,026.50, so the invoice was counted once.
  await expect(panel(page)).toContainText('$2,026.50')
  await invoices.search('Workshop')
  await expect(invoices.rows).toHaveCount(1)
  await button(page, 'Open invoice 10031').click()
  const shown = await page.request.get((await page.locator('#ShowInvoiceIFrame').getAttribute('src'))!)
  expect(await shown.text()).toMatch(/Workshop: \$100\.00.*Goodwill: -\$20\.50/)
  await expect(button(page, 'Regenerate PDF')).toHaveCount(0)
  await button(page, 'Back').click()
  // Coming back from the invoice keeps the search and its result.
  await expect(page.getByRole('searchbox', { name: 'Search' })).toHaveValue('Workshop')
  await expect(invoices.rows).toHaveCount(1)
})

test("staff write an escrow invoice, open the escrow's documents and have a PDF made again", async ({ page }) => {
  await openAsStaff(page, 'admin', '/escrow')
  await expect(panel(page)).toContainText(/Utilization Multiplier\s*57%.*\$[\d,.]+ \(\+\$250\.00 pending\)/s)
  await expect(button(page, 'Return Escrow Funds')).toHaveCount(0)
  const form = panel(page, 'Add an Escrow Invoice')
  for (const name of ['Invoice Date', 'Due Date']) await field(form, name).fill('2031-01-01')
  // Half a dollar is too little and one dollar is enough, so the least amount lies between them.
  await field(form, 'Amount').fill('0.5')
  await expect(button(form, 'Save')).toBeDisabled()
  await field(form, 'Amount').fill('1')
  await button(form, 'Save').click()

  await Promise.all([page.waitForRequest(/objectid=50008/), button(page, 'Open invoice 50008').click()])
  // The wait sees only requests still to come, so the one made on opening cannot satisfy it: the
  // document must be fetched again.
  await Promise.all([page.waitForRequest(/objectid=50008/), button(page, 'Regenerate PDF').click()])
  await button(page, 'Back').click()
  await page.getByRole('tab', { name: 'Statements' }).click()
  await button(page, 'Open statement 58').click()
  await expect(page.getByRole('heading', { name: 'Escrow Statement 58' })).toBeVisible()
  await expect(button(page, 'Regenerate PDF')).toHaveCount(0)
  await button(page, 'Back').click()
  await expect(button(page, 'Open statement 58')).toBeFocused()
})

test('funds that two windows offer to return are returned once', async ({ page, context }) => {
  await openAsStaff(page, 'refund', '/escrow')
  const other = await context.newPage()
  await other.goto('/escrow')
  // Both questions are open before either is answered, so the second window confirms an offer that
  // has lapsed by then.
  for (const window of [page, other]) {
    await button(window, 'Return Escrow Funds').click()
    await expect(window.getByRole('alertdialog')).toContainText('$500.00')
  }
  await button(page, 'Yes').click()
  await expect(panel(page)).toContainText(/Current Escrow Balance\s*\$0\.00/)
  await button(other, 'Yes').click()
  // The late answer moves no money, and the window then shows the true balance instead of its old
  // $500.00.
  await closeAlert(other, 'nothing was returned')
  await expect(panel(other)).toContainText(/Current Escrow Balance\s*\$0\.00/)
})
