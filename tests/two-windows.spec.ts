/*
 * Opens the same app in two windows of one browser context, which share cookies and storage, and
 * checks that neither undoes or redirects what the other is doing. A table describes a set of
 * records, and a loop turns each entry into a test: both windows load the record, the colleague
 * saves first, then the other person saves twice, and a reload shows what was stored. The tests
 * after it end the session or choose another organization or member in the second window while the
 * first has unsaved work. Steps are mostly functions that take the page, so the same step can run
 * in either window.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { dayjs, serverDay } from '#framework/dates'
import { eventSeries } from '../sandbox/data/events'
import { surveyIDLong } from '../sandbox/data/surveyParts'
import { sampleSurveys } from '../sandbox/data/surveys'
import { idOf } from './challenge-pages'
import { expect } from './fixtures'
import { gridIn } from './grid'
import { button, open, region, saved, test } from './settings-pages'
import { lateReply } from './waits'

/** One record, open in two windows. Each person changes a field of their own; `shown` is what a fresh look finds of it. */
interface Case {
  /**
   * The account that both windows are signed in with.
   */
  who: string
  path: string
  /** Brings the record's fields on the screen, if the address doesn't. */
  enter?(page: Page): Promise<unknown>
  /**
   * Changes without saving. It must touch another field than mine does, or one change would
   * rightly replace the other.
   */
  theirs(page: Page): Promise<unknown>
  mine(page: Page): Promise<unknown>
  /**
   * Must end with the fields on screen again, since more follows directly, without enter. Editors
   * that close on saving are therefore reopened here.
   */
  save(page: Page): Promise<unknown>
  /** A second change of mine. */
  more(page: Page): Promise<unknown>
  /**
   * Runs after a reload and enter, so it reads what was stored and not what was typed.
   */
  shown(page: Page): Promise<unknown>
}

/**
 * Looks in the main part alone and for the exact label, so that Name doesn't also match Survey
 * Name.
 */
const field = (page: Page, name: string) => page.getByRole('main').getByLabel(name, { exact: true })
/**
 * Returns a step that does nothing until it gets a page: fill('Name', 'Mine')(page) types,
 * fill('Name', 'Mine') can stand in the table.
 */
const fill = (name: string, text: string) => (page: Page) => field(page, name).fill(text)
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
/**
 * Reads the value of an input. Fields that hold their content as text need toHaveText instead.
 */
const has = (name: string, text: string) => (page: Page) => expect(field(page, name)).toHaveValue(text)
/**
 * Joins steps into one. They run in turn, each awaited, and the first that fails ends the chain.
 */
const all =
  (...steps: ((page: Page) => Promise<unknown>)[]) =>
  async (page: Page) => {
    for (const step of steps) await step(page)
  }

/**
 * Waits for the confirmation, as a reload straight after the press could cut the request off.
 */
async function saveForm(page: Page) {
  await press(page, 'Save')
  await expect(saved(page)).toBeVisible()
}

/**
 * The row is given by its number, from 0, or by a text that it contains.
 */
const cells = (row: string | number, values: Record<string, string>) => (page: Page) => gridIn(page).edit(row, values)
const rowSaved = (page: Page) => gridIn(page).saved()
const hasCells = (row: string | number, values: Record<string, string>) => async (page: Page) => {
  for (const [column, text] of Object.entries(values)) {
    // The column is brought into view before its cell is read.
    await gridIn(page).reveal(column)
    await expect(gridIn(page).cell(row, column)).toHaveText(text)
  }
}

async function showDeactivated(page: Page) {
  // Told from the other requests by its body; those without one give undefined and don't match.
  // The wait starts before the box is checked, so the request can't be missed.
  const asked = page.waitForRequest((request) => !!request.postData()?.includes('"activeOnly":false'))
  await field(page, 'Show Deactivated Users').check()
  // Editing would end with the rows that are drawn until then.
  await lateReply(page, await asked)
}
/**
 * Counted from the server's day: 2024-03-01 there gives 2024-02-29. An end of service on that day
 * has already passed.
 */
const yesterday = dayjs(serverDay()).subtract(1, 'day')

const openPlan = (page: Page) => button(region(page, 'All employees'), 'Edit Rewards Plan').click()
/**
 * The groups of fixed earnings share one name, so the right one is found by the button inside it
 * that names its activity.
 */
const earningFor = (page: Page, activity: string) =>
  page
    .getByRole('group', { name: 'Fixed Earning', exact: true })
    .filter({ has: button(page, `Applies to ${activity}`) })
    .getByLabel('Value:')

/**
 * The key goes into the test's title, as in "two people change a contact, and both changes stay",
 * so it has to read well there.
 */
const cases: Record<string, Case> = {
  'an organisation profile': {
    who: 'admin',
    path: '/company-settings/profile',
    theirs: fill('Website', 'https://theirs.test'),
    mine: fill('Name', 'Mine'),
    save: saveForm,
    more: fill('Name', 'Mine too'),
    shown: all(has('Website', 'https://theirs.test'), has('Name', 'Mine too')),
  },
  'a contact': {
    who: 'admin',
    path: '/company-settings/contacts',
    theirs: cells('Owen', { Email: 'theirs@example.com' }),
    mine: cells('Owen', { Phone: '1' }),
    save: rowSaved,
    more: cells('Owen', { Phone: '12' }),
    shown: hasCells('Owen', { Email: 'theirs@example.com', Phone: '12' }),
  },
  // Who is no longer active has left the list by the time of the second save.
  'a user whose service ends': {
    who: 'admin',
    path: '/manage-users',
    theirs: cells(0, { EligibilityEnd: yesterday.format('YYYY-MM-DD') }),
    mine: cells(0, { Phone: '503 555 0101' }),
    save: rowSaved,
    more: all(showDeactivated, cells(0, { Phone: '503 555 0102' })),
    shown: all(showDeactivated, hasCells(0, { EligibilityEnd: yesterday.format('MMM D, YYYY'), Phone: '503 555 0102' })),
  },
  'a payroll': {
    who: 'staff',
    path: '/company-settings/products/rewards',
    async enter(page) {
      await page.getByRole('tab', { name: 'Fulfillment' }).click()
      await press(page, 'Edit Payroll')
    },
    theirs: fill('To:', 'theirs@example.com'),
    mine: fill('Activity Cutoff Days', '4'),
    // Saving closes the editor. It is opened again once the message shows, so that the second
    // change finds its fields.
    async save(page) {
      await press(page, 'Save')
      await expect(page.getByText('The fulfillment has been saved.')).toBeVisible()
      await press(page, 'Edit Payroll')
    },
    more: fill('Activity Cutoff Days', '5'),
    shown: all(has('To:', 'theirs@example.com'), has('Activity Cutoff Days', '5')),
  },
  'billing preferences': {
    who: 'admin',
    path: '/billing',
    enter: (page) => press(page, 'Edit Billing Preferences'),
    theirs: fill('City', 'Theirs'),
    mine: fill('Address', '1 Mine Way'),
    // The second press waits for its button to return, so no message has to be awaited in between.
    async save(page) {
      await press(page, 'Save')
      await press(page, 'Edit Billing Preferences')
    },
    more: fill('Address', '2 Mine Way'),
    shown: all(has('City', 'Theirs'), has('Address', '2 Mine Way')),
  },
  "a group's plan, where an activity is removed": {
    who: 'staff',
    path: '/company-settings/products/rewards',
    enter: openPlan,
    theirs: (page) => press(page, 'Remove Cycling'),
    mine: (page) => earningFor(page, 'Meditation').fill('1.75'),
    // After the confirmation the plan is opened anew, as more types into its fields.
    async save(page) {
      await saveForm(page)
      await openPlan(page)
    },
    more: (page) => earningFor(page, 'Meditation').fill('1.85'),
    async shown(page) {
      await expect(earningFor(page, 'Meditation')).toHaveValue('1.85')
      await expect(page.getByRole('group', { name: 'Cycling', exact: true })).toHaveCount(0)
    },
  },
  'a plan template, where an activity is removed': {
    who: 'staff',
    path: '/workstation/plan_templates/1',
    theirs: (page) => press(page, 'Remove Walking'),
    mine: fill('Name', 'Mine'),
    save: saveForm,
    more: fill('Name', 'Mine too'),
    // That Meditation shows proves that the activities are drawn; before that, the absence of
    // Walking would mean nothing.
    async shown(page) {
      await has('Name', 'Mine too')(page)
      await expect(page.getByRole('group', { name: 'Meditation', exact: true })).toBeVisible()
      await expect(page.getByRole('group', { name: 'Walking', exact: true })).toHaveCount(0)
    },
  },
  'a recommendation, which gets an outside address': {
    who: 'staff',
    path: '/workstation/recommendations/31',
    // The field for the address appears once its button is pressed, so the order matters.
    async theirs(page) {
      await press(page, 'Add External URL')
      await fill('External URL:', 'https://theirs.test')(page)
    },
    mine: fill('Title:', 'Mine'),
    save: saveForm,
    more: fill('Title:', 'Mine too'),
    shown: all(has('External URL:', 'https://theirs.test'), has('Title:', 'Mine too')),
  },
  'an event, where a time is removed': {
    who: 'admin',
    path: `/events/edit/${eventSeries.current.find((each) => each.Name === 'Flu shots')!.EventSeriesIDLong}`,
    theirs: (page) => press(page, 'Remove Occurrence 1'),
    mine: fill('Contact', 'Mine'),
    save: saveForm,
    more: fill('Contact', 'Mine too'),
    async shown(page) {
      await has('Contact', 'Mine too')(page)
      // Eight must be left; a ninth would be the removed one come back.
      await expect(page.getByRole('group', { name: /^Occurrence/ })).toHaveCount(8)
    },
  },
  'a survey, which gets a question': {
    who: 'admin',
    path: `/surveys/edit/${surveyIDLong(sampleSurveys.pulse)}`,
    // A new page brings a question of its own at the end, hence the last of the boxes.
    async theirs(page) {
      await press(page, 'New Page')
      await page.getByRole('textbox', { name: 'Question:' }).last().fill('Theirs?')
    },
    mine: fill('Survey Name', 'Mine'),
    // Saving raises a question, and No answers it and leaves the editor open for the next change.
    async save(page) {
      await press(page, 'Save Survey')
      await press(page, 'No')
    },
    more: fill('Survey Name', 'Mine too'),
    async shown(page) {
      await has('Survey Name', 'Mine too')(page)
      await expect(page.getByText('Theirs?')).toBeVisible()
    },
  },
  'a challenge': {
    who: 'admin',
    path: `/my-challenges/edit/${idOf('Gym Rally')}`,
    theirs: fill('Name', 'Theirs'),
    // Found by its role, and below checked by its text rather than a value, unlike the plain
    // inputs.
    mine: (page) => page.getByRole('textbox', { name: 'Prize' }).fill('Mine'),
    save: saveForm,
    more: (page) => page.getByRole('textbox', { name: 'Prize' }).fill('Mine too'),
    async shown(page) {
      await has('Name', 'Theirs')(page)
      await expect(page.getByRole('textbox', { name: 'Prize' })).toHaveText('Mine too')
    },
  },
}

// Each entry becomes a test of its own, so one record that fails doesn't hide the others.
for (const [record, { who, path, enter, theirs, mine, save, more, shown }] of Object.entries(cases))
  test(`two people change ${record}, and both changes stay`, async ({ page, context }) => {
    // Some of these editors are large, and each is opened five times.
    test.slow()
    // A page of the same context shares the sign-in, so the second window needs none of its own.
    const colleague = await context.newPage()
    // Both windows load the record before anyone changes it. If mine opened later, it would
    // already hold the colleague's change and prove nothing.
    for (const window of [page, colleague]) {
      await open(window, who, path)
      await enter?.(window)
    }
    await theirs(colleague)
    await save(colleague)
    // This window still shows the record as it was before the colleague's save, so what it sends
    // must not carry the old values back.
    await mine(page)
    await save(page)
    // The second save catches a window that, after its first, compares with the wrong state and
    // overwrites the colleague's value after all.
    await more(page)
    await save(page)
    // Drops all that the window holds, so that the check sees the stored record.
    await page.reload()
    await enter?.(page)
    await shown(page)
  })

test('who is signed out while typing signs in in a second window, and saves', async ({ page, context, port }) => {
  await open(page, 'admin', '/company-settings/profile')
  await fill('Name', 'Renewed')(page)
  // Ends every session.
  await fetch(`http://localhost:${port}/sandbox/reset`, { method: 'POST' })
  // The refused save must leave the typed name in place; it is never typed again before it is
  // saved below.
  await press(page, 'Save')
  await expect(page.getByText('You have been signed out. Sign in in another window, then save again.')).toBeVisible()

  const second = await context.newPage()
  let loadMenu = () => {}
  // The function given to a promise runs at once, so loadMenu already releases the menu before the
  // route is first used.
  const mayLoad = new Promise<void>((resolve) => (loadMenu = resolve))
  // Holds the menu back, to stretch the moment in which someone is signed in but the first window
  // can't know who.
  await second.route('**/drovane/Menu', async (route) => {
    await mayLoad
    await route.continue()
  })
  await second.goto('/login')
  for (const [label, text] of [
    ['Email or ID', 'admin@example.com'],
    ['Password', 'kestrova'],
  ] as const) {
    // The sign-in has two steps: Enter after the first field leads to the password.
    await second.getByLabel(label, { exact: true }).fill(text)
    await second.keyboard.press('Enter')
  }
  // Leaving the login address shows that the sign-in is through, while the menu is still held.
  await second.waitForURL((address) => !address.pathname.startsWith('/login'))
  // No menu has said yet that it is the same person.
  await press(page, 'Save')
  await expect(page.getByText("It isn't known yet who is signed in. Sign in in another window, then save again.")).toBeVisible()

  loadMenu()
  // The link comes with the menu, so from here on the first window can learn that the person is
  // the same.
  await expect(second.getByRole('link', { name: 'Manage Users' })).toBeVisible()
  await saveForm(page)
  await second.goto('/company-settings/profile')
  await has('Name', 'Renewed')(second)
})

/** In a second window. */
async function chooseHarbor(context: BrowserContext) {
  const second = await context.newPage()
  await second.goto('/company-settings/profile')
  const organization = second.getByRole('combobox', { name: 'Organization', exact: true })
  await organization.click()
  await organization.fill('harb')
  await second.getByRole('option', { name: 'Harbor Transit' }).click()
  // Waits until the profile is that of the new organization, so that the choice is in force when
  // callers go on.
  await has('Name', 'Harbor Transit')(second)
  return second
}

test('what is typed for one organization is stored there, whoever is chosen in a second window meanwhile', async ({ page, context }) => {
  await open(page, 'partner', '/company-settings/profile')
  await fill('Website', 'https://mine.test')(page)
  const contacts = await context.newPage()
  await contacts.goto('/company-settings/contacts')
  // The contacts must be drawn before the other organization is chosen, so that this window
  // belongs to the first one.
  await expect(gridIn(contacts).row('Owen')).toBeVisible()
  const second = await chooseHarbor(context)

  // Leaves the unsaved profile for a report and comes back. The report must still be about this
  // window's organization.
  await page.getByText('Reports', { exact: true }).click()
  await page.getByRole('link', { name: 'Usage' }).click()
  await expect(page.frameLocator('#ReportsUsageIFrame').getByRole('heading', { level: 1 })).toHaveText(
    'Usage Overview for Brightwater Foods',
  )
  await page.getByRole('link', { name: 'Organization Profile' }).click()
  await gridIn(contacts).create({ Name: 'Wanda' })
  await gridIn(contacts).saved()
  // Nothing was typed again, so the website entered before the detour has to be still in the form.
  await saveForm(page)
  await second.reload()
  // The other organization keeps its own website; a save that followed the latest choice would
  // have replaced it.
  await has('Website', 'https://www.harbortransit.test')(second)
  await press(second, 'Return to Peter Novak')
  await has('Website', 'https://mine.test')(second)
  await second.goto('/company-settings/contacts')
  await expect(gridIn(second).row('Wanda')).toBeVisible()
})

test('documents gathered for one member stay with them, whoever is chosen in a second window meanwhile', async ({ page, context }) => {
  await open(page, 'staff', '/add-activity/doc-upload/8')
  // The file is made in memory. Its content is the mark that a PDF begins with.
  await page.locator('#uploadDocs').setInputFiles({ name: 'visit.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
  await press(page, 'Next Step')
  const second = await context.newPage()
  await second.goto('/dashboard')
  await second.getByRole('combobox', { name: 'Individual' }).click()
  await second.keyboard.type('Ben Carver')
  await second.getByRole('option', { name: 'Ben Carver' }).click()
  // The greeting shows that the choice has taken effect before the first window goes on.
  await expect(second.getByRole('heading', { name: 'Hello Ben' })).toBeVisible()

  await page.getByRole('radio', { name: 'Yes' }).click()
  await press(page, 'Next Step')
  await expect(page.getByText('Which date does the document show?')).toBeVisible()
  // The steps continue for the member they were begun for, not for the one chosen last.
  await expect(page.getByRole('combobox', { name: 'Individual' })).toHaveValue('Maya Lindqvist')
})

test('what is being typed in a row goes on, whoever is chosen in a second window meanwhile', async ({ page, context }) => {
  await open(page, 'partner', '/manage-users')
  const name = gridIn(page).cell(0, 'FirstName')
  await expect(name).toBeVisible()
  await chooseHarbor(context)
  await name.click()
  // The wait for the check of the input is set up along with the typing, so that a quick reply
  // isn't missed. Enter follows once that reply is in.
  await Promise.all([page.waitForResponse(/EditUserValidator/), page.keyboard.type('Zoe')])
  await page.keyboard.press('Enter')
  await rowSaved(page)
  // Read after the save, so the name has to stay in the row and not give way to the other
  // organization's users.
  await expect(name).toHaveText('Zoe')
})
