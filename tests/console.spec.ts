/*
 * Drives the console in a browser at desktop width, on the port after the one the fixtures name.
 * The tests share no variables: each signs in first, goes to an address and checks what the page
 * then shows. They cover where an account lands, who is refused, acting for another organisation,
 * rows not yet stored, failed loads and the keyboard path through the menu. Where timing matters,
 * a fault or a held request is set up before the click that triggers it, and a held one is let go
 * once the page has moved on.
 */
import type { Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect, test as base } from './fixtures'
import { gridIn } from './grid'
import { signIn } from './sign-in'
import { heldCall, lateReply } from './waits'

const test = base.extend({
  baseURL: async ({ baseURL, port }, use) => use(baseURL!.replace(String(port), String(port + 1))),
  viewport: { width: 1280, height: 800 },
})

/**
 * A lookup by role passes over hidden elements. While the menu is closed on a small screen this
 * finds nothing, and toBeHidden accepts that too.
 */
const menu = (page: Page) => page.getByRole('navigation', { name: 'Main menu' })

// Each row holds the account, the path asked for and the address expected. "as const" keeps the
// rows tuples; without it path and address would both be typed as string or RegExp, and goto would
// not compile.
for (const [email, path, address] of [
  ['member@example.com', '/', /\/dashboard$/],
  ['admin@example.com', '/nowhere', /\/manage-users$/],
  ['golive@example.com', '/', /\/implementation$/],
  ['partner@example.com', '/route', /\/manage-organizations$/],
  ['staff@example.com', '/workstation', /\/workstation\/docs$/],
  ['confirm@example.com', '/timeline', /\/needs-confirmation$/],
] as const) {
  test(`${email} starts where the menu says, also from ${path}`, async ({ page }) => {
    await signIn(page, email)
    await page.goto(path)
    // The patterns are anchored at the end, so a deeper address or an added query fails:
    // /workstation has to end at /workstation/docs exactly.
    await expect(page).toHaveURL(address)
    await expect(page.getByRole('heading', { level: 1 })).toBeVisible()
    // This check runs once and does not retry, so the wait for the heading has to come before it.
    expect(await seriousFaults(page)).toEqual([])
  })
}

for (const from of ['Timeline', 'My Account']) {
  // The two entries differ in the middle only: "Timeline" leads back to the confirmation page, "My
  // Account" opens. From either place the test then confirms the address and expects the next
  // click to lead in.
  test(`who has yet to confirm the address is held, and led in by the next click after that, also from "${from}"`, async ({ page }) => {
    await signIn(page, 'confirm@example.com')
    await page.goto('/timeline')
    await page.getByRole('button', { name: 'click here to resend it' }).click()
    await expect(page.getByText('Email was sent')).toBeVisible()
    await page.getByRole('link', { name: from }).click()
    await expect(page).toHaveURL(from === 'Timeline' ? /needs-confirmation$/ : /account$/)

    const [mail] = (await (await page.request.get('/sandbox/mail?json')).json()) as { link: { path: string } }[]
    // The request shares the page's cookies but does not navigate it. The open page therefore
    // still holds what it knew before the confirmation, and the click on "Timeline" has to find
    // out.
    await page.request.get(mail!.link.path)
    await page.getByRole('link', { name: 'Timeline' }).click()
    await expect(page.getByText('Hello Cora!')).toBeVisible()
    await expect(page).toHaveURL(/dashboard$/)
  })
}

test("a member who types an administrator's address is refused", async ({ page }) => {
  await signIn(page, 'member@example.com')
  await page.goto('/reports/activities')
  await expect(page.getByRole('alert')).toContainText("You don't have access to this page")
  // A count of zero also holds while nothing is drawn yet, so the alert is awaited first.
  await expect(menu(page).getByText('Manage Users')).toHaveCount(0)
  await page.goto('/workstation/docs/5')
  await expect(page.getByRole('alert')).toContainText("You don't have access to this page")
  await expect(menu(page).getByRole('link', { name: 'Docs' })).toHaveCount(0)
  await page.getByRole('link', { name: 'Go to your start page' }).click()
  await expect(page).toHaveURL(/\/dashboard$/)
})

test('staff act for another organisation and return; nothing late of the one before shows or is sent', async ({ page, fault }) => {
  await signIn(page, 'staff@example.com')
  await page.goto('/manage-users')
  const organization = page.getByRole('combobox', { name: 'Organization' })
  // Types part of a name and picks the full one from the options. "harb" and "BRIGHT" both have to
  // find their organisation, so the search may not depend on case.
  const actAs = async (typed: string, name: string) => {
    await organization.click()
    await organization.fill(typed)
    await page.getByRole('option', { name }).click()
  }
  // No mail has come back at the first one; what it answers late may not say so of the second.
  const held = heldCall(page, '**/MenuBadges')
  // The badge request of this first choice stays unanswered while the second organisation is
  // chosen, which puts the two answers in the wrong order.
  await actAs('harb', 'Harbor Transit')
  await expect(page.getByRole('img', { name: 'Harbor Transit' })).toBeVisible()
  await actAs('BRIGHT', 'Brightwater Foods')
  await expect(page.getByRole('img', { name: 'Brightwater Foods' })).toBeVisible()
  await expect(menu(page).getByRole('link', { name: 'Manage Users' })).toContainText('2')
  const late = await held
  await late.continue()
  // The "2" stands there already, so looking again proves something only after the late answer has
  // arrived.
  await lateReply(page, late.request())
  await expect(menu(page).getByRole('link', { name: 'Manage Users' })).toContainText('2')

  // A refused return has to show its message and leave the organisation as it was. The successful
  // return further down uses the same button.
  await fault({ service: 'Spoof', kind: 'refuse', message: 'Not today.' })
  await page.getByRole('button', { name: 'Return to Sofia Brandt' }).click()
  await expect(page.getByRole('alertdialog')).toContainText('Not today.')
  await page.keyboard.press('Escape')
  await expect(page.getByRole('img', { name: 'Brightwater Foods' })).toBeVisible()

  // A context that doesn't come leaves the one before.
  await fault({ service: 'Menu', kind: 'status' })
  await actAs('harb', 'Harbor Transit')
  await page.getByRole('button', { name: 'OK' }).click()
  await expect(organization).toHaveValue('Brightwater Foods')
  // After a reload the page has to ask for its context anew, so the organisation shown cannot be a
  // leftover of the page before.
  await page.reload()
  await expect(page.getByRole('img', { name: 'Brightwater Foods' })).toBeVisible()
  await page.getByRole('button', { name: 'Return to Sofia Brandt' }).click()
  await expect(page.getByRole('button', { name: /Return to/ })).toHaveCount(0)
  await expect(organization).toHaveValue('Kestrova')
})

test('a row that was being typed is stored for its organisation before somebody returns to themselves', async ({ page }) => {
  await signIn(page, 'staff@example.com')
  await page.goto('/company-settings/contacts')
  // The name is typed on the keyboard, so it goes wherever the click has put the focus. The
  // function is called twice, as returning leaves the organisation again.
  const chooseHarbor = async () => {
    await page.getByRole('combobox', { name: 'Organization' }).click()
    await page.keyboard.type('harb')
    await page.getByRole('option', { name: 'Harbor Transit' }).click()
  }
  await chooseHarbor()
  await gridIn(page).cell('Walt Ferris', 'Name').click()
  // No Enter follows: the row is still being edited when the return button is pressed, and that
  // press has to trigger the save.
  await page.keyboard.type('Wanda')
  const held = heldCall(page, '**/OrganizationContacts')
  await page.getByRole('button', { name: 'Return to Sofia Brandt' }).click()
  // With the save held, this shows that the return waits for it. Only after continue may the
  // return button disappear.
  await expect(page.getByText('Saving...')).toBeVisible()
  await (await held).continue()
  await expect(page.getByRole('button', { name: /Return to/ })).toHaveCount(0)
  await chooseHarbor()
  // Had the row been stored for the staff member's own organisation, it would be missing here.
  await expect(gridIn(page).row('Wanda')).toBeVisible()
})

test('a log-out and a reload ask about a refused row, unless a colleague has deleted it', async ({ page, context }) => {
  await signIn(page, 'admin@example.com')
  await page.goto('/company-settings/contacts')
  const contacts = gridIn(page)
  // Without exact, "No" would match each button whose name contains those letters, in either case.
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  // The refused address leaves the row unsaved, and the message has to be closed before anything
  // else can be pressed.
  await contacts.edit('Owen Pike', { Email: 'nonsense' })
  await press('OK')
  // Whoever leaves the row sends it again.
  const sentAgain = heldCall(page, '**/OrganizationContacts')
  await menu(page).getByRole('link', { name: 'My Account' }).click()
  // The log-out button shows while the second attempt is still held, so the page has changed
  // before the answer comes. The answer is another refusal, hence the second "OK" below.
  await expect(page.getByRole('button', { name: 'Logout', exact: true })).toBeVisible()
  await page.getByText('for', { exact: true }).click()
  await (await sentAgain).continue()
  await press('OK')
  await press('Logout')
  await expect(page.getByRole('alertdialog')).toContainText('What you have entered in “Contact Info” is not submitted and will be lost.')
  await press('No')
  // Before a reload the browser asks.
  page.once('dialog', (question) => void question.dismiss())
  // The timer lets evaluate return before the reload begins; otherwise it would wait on a page
  // that is being left. Dismissing the question keeps the page and its refused row.
  await Promise.all([page.waitForEvent('dialog'), page.evaluate(() => void setTimeout(() => location.reload()))])

  // A page of the same context shares the log-in, yet has its own copy of the rows. The first page
  // learns of the deletion only when it refreshes.
  const colleague = await context.newPage()
  await colleague.goto('/company-settings/contacts')
  await gridIn(colleague).delete('Owen Pike')
  await expect(gridIn(colleague).row('Owen Pike')).toHaveCount(0)
  await page.goBack()
  await contacts.refresh()
  // Until the rows have come, nobody can tell that his is gone.
  await expect(contacts.rows).toHaveCount(2)
  await menu(page).getByRole('link', { name: 'My Account' }).click()
  await press('Logout')
  // The login page is reached without an answer to any question, which shows that the deleted row
  // no longer counts as unsaved.
  await page.waitForURL(/login/)
})

test('a change in one page reaches the other before it sends anything', async ({ page, context }) => {
  await signIn(page, 'staff@example.com')
  await page.goto('/help')
  const other = await context.newPage()
  await other.goto('/manage-users')
  await other.getByRole('combobox', { name: 'Organization' }).click()
  await other.getByRole('combobox', { name: 'Organization' }).fill('larkspur')
  await other.getByRole('option', { name: 'Larkspur Clinic' }).click()
  await expect(other.getByRole('img', { name: 'Larkspur Life' })).toBeVisible()

  const sent: string[] = []
  // The listener is added after the other page has switched, and to this page only, so sent[0] is
  // the first call that follows the search. It has to be the one for the menu, ahead of the search
  // itself.
  page.on('request', (request) => request.url().includes('/ajax/') && sent.push(new URL(request.url()).pathname))
  await page.getByRole('searchbox').fill('rewards')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('img', { name: 'Larkspur Life' })).toBeVisible()
  expect(sent[0]).toMatch(/Menu$/)
  await expect(page.getByRole('alertdialog')).toContainText('chosen in another window')
})

test('a console that could not load says so and can be loaded again', async ({ page, fault }) => {
  await signIn(page, 'admin@example.com')
  // Set before the page is opened, so that the first load fails. "Try Again" then has to succeed
  // without a reload.
  await fault({ service: 'Menu', kind: 'status' })
  await page.goto('/manage-users')
  await page.getByRole('button', { name: 'OK' }).click()
  await page.getByRole('button', { name: 'Try Again' }).click()
  await expect(page.getByRole('heading', { name: 'Manage Users' })).toBeVisible()
})

test('an answer to the recommendation question is kept; a texted link goes out once', async ({ page }) => {
  await signIn(page, 'admin@example.com')
  await page.goto('/manage-users')
  await page.getByRole('button', { name: '9', exact: true }).click()
  await expect(page.getByText('Your feedback is valuable to us!')).toHaveCount(0)
  await page.reload()
  // Waits for the loaded menu, because the question would also be absent from an empty page.
  await expect(menu(page).getByText('Manage Users')).toBeVisible()
  await expect(page.getByText('Your feedback is valuable to us!')).toHaveCount(0)

  // Counts requests rather than messages: if Enter sent the form twice, the page might look the
  // same but the count would be 2.
  let texts = 0
  page.on('request', (request) => void (request.url().includes('SendAppLink') && texts++))
  await page.getByRole('button', { name: 'Available on the App Store' }).click()
  expect(await seriousFaults(page)).toEqual([])
  await page.getByLabel('Phone Number').fill('202 555 0123')
  await page.getByLabel('Phone Number').press('Enter')
  // The spaces are dropped and the country code is put in front: 202 555 0123 becomes
  // +12025550123.
  await expect(page.getByText('We have texted the link to +12025550123.')).toBeVisible()
  expect(texts).toBe(1)
})

for (const [email, path, entry] of [
  ['admin@example.com', '/manage-users', 'Billing'],
  ['staff@example.com', '/workstation/docs', 'Discounts'],
] as const) {
  test(`on a small screen the menu of ${path} lies over the page and goes once it has led on`, async ({ page }) => {
    // Set before signing in, so the page loads small instead of being shrunk from 1280 pixels.
    await page.setViewportSize({ width: 390, height: 844 })
    await signIn(page, email)
    await page.goto(path)
    await expect(menu(page)).toBeHidden()
    await page.getByRole('button', { name: 'Menu' }).click()
    await menu(page).getByRole('link', { name: entry }).click()
    await expect(page.getByRole('heading', { name: entry, level: 1 })).toBeVisible()
    await expect(menu(page)).toBeHidden()
  })
}

// One width on either side of 800, the limit this test uses. At 640 the menu has to be opened by
// its button first, and again after each press that closes it.
for (const width of [1280, 640]) {
  test(`at ${width} px "Settings" opens its group, and the next Tab is on the first entry there`, async ({ page }) => {
    await page.setViewportSize({ width, height: 800 })
    await signIn(page, 'admin@example.com')
    await page.goto('/manage-users')
    if (width < 800) await page.getByRole('button', { name: 'Menu' }).click()
    const settings = menu(page).getByRole('link', { name: 'Settings', exact: true })
    await settings.press('Enter')
    await expect(page).toHaveURL(/\/profile$/)
    await expect(page.locator('#content').getByText('Organization Profile')).toBeVisible()
    // The focus has to stay on "Settings" although the page behind has changed, and at 640 the
    // menu has to stay open; otherwise Tab would land elsewhere.
    await page.keyboard.press('Tab')
    await expect(menu(page).getByRole('link', { name: 'Organization Profile' })).toBeFocused()

    // Its page shows already: the press leads into it.
    await page.keyboard.press('Enter')
    await expect(page.locator('#content')).toBeFocused()
    // With visible set to false the expectation is reversed: at 640 the menu must have closed, at
    // 1280 it must still stand.
    await expect(menu(page)).toBeVisible({ visible: width > 800 })

    // To close a group leads nowhere else, and any other press out of the menu.
    if (width < 800) await page.getByRole('button', { name: 'Menu' }).click()
    await settings.press('Enter')
    await expect(menu(page).getByRole('link', { name: 'Organization Profile' })).toBeHidden()
    await expect(settings).toBeFocused()
    await menu(page).getByRole('link', { name: 'Terms of Service' }).press('Enter')
    // The focus has to move into the new screen, so that a keyboard user goes on reading there and
    // not in the menu.
    await expect(page.locator('.screen[data-state="app.termsofservice"]')).toBeFocused()
    await expect(menu(page)).toBeVisible({ visible: width > 800 })
  })
}
