/*
 * Exercises the plan editor on its sample page: changing plans, building them from nothing, and
 * switching between the basic and the advanced form. Each test starts from a fresh load of that
 * page, mostly picks a plan with `choose`, edits it, and confirms the result through `save`, the
 * viewer beside the editor or the reply of the server. Activities, conditions and requirements are
 * groups with names, so the helpers take a place to search in, and one group can be sought inside
 * another.
 */
import type { Locator, Page } from '@playwright/test'
import { serverDay } from '#framework/dates'
import { seriousFaults } from './axe'
import { expect, test as base } from './fixtures'
import { signIn } from './sign-in'

/**
 * Sends relative addresses to the neighbouring port: with 4000 as `port`, the base ends in 4001.
 * The member's side stays on `port` itself.
 */
const test = base.extend({
  baseURL: async ({ baseURL, port }, use) => use(baseURL!.replace(String(port), String(port + 1))),
  viewport: { width: 1280, height: 900 },
})

type Place = Page | Locator
const button = (place: Place, name: string) => place.getByRole('button', { name, exact: true })
const group = (place: Place, name: string) => place.getByRole('group', { name, exact: true })
/**
 * Compares the whole label, colon included, and finds inputs and selects only, not a group or
 * button with the same label.
 */
const field = (place: Place, name: string) => place.locator(`:is(input, select)[aria-label="${name}"]`)
const viewer = (page: Page) => page.locator('.planviewer')
const choose = (page: Page, label: string) => field(page, 'Plan to edit').selectOption({ label })

/**
 * The option is sought on the whole page, because the list need not lie within the row. The row's
 * first button then adds what was picked.
 */
async function add(page: Page, row: Locator, name: string) {
  await row.getByRole('combobox').fill(name)
  await page.getByRole('option', { name, exact: true }).click()
  await row.getByRole('button').first().click()
}

/**
 * The message has to be seen before a test goes on, so later checks meet the saved plan.
 */
async function save(page: Page) {
  await button(page, 'Save Plan').click()
  await expect(page.getByText('Your changes have been saved.')).toBeVisible()
}

test.beforeEach(({ page }) => page.goto('/sandbox/samples/?only=plan-editor'))

test('staff raise an amount and add a question; the member reads, answers and earns it', async ({ page, browser, port }) => {
  await choose(page, 'Plan 1')
  // A plan can hold several fixed earnings; the one wanted is known by the button that tells which
  // activity it applies to.
  await field(group(page, 'Fixed Earning').filter({ has: button(page, 'Applies to Meditation') }), 'Value:').fill('1.75')
  const meditation = group(page, 'Meditation')
  await button(meditation, 'Add Attestation').click()
  await button(meditation, 'New Question').click()
  await button(meditation, 'Edit Question').click()
  await field(meditation, 'Question:').fill('Did you sit still?')
  await field(meditation, 'Question Type:').selectOption('Multi-Check')
  // A multi-check question that has just been made cannot be saved as it is, whereas one for yes
  // or no needs nothing more.
  await expect(button(page, 'Save Plan')).toBeDisabled()
  await field(meditation, 'Question Type:').selectOption('Yes or No')
  await save(page)
  await expect(viewer(page)).toContainText('$1.75')

  // Names its own base address, since the member's screens are on `port` and not on the editor's.
  const phone = await browser.newPage({ baseURL: `http://localhost:${port}`, viewport: { width: 390, height: 844 } })
  await signIn(phone, 'member@example.com')
  await phone.goto('/rewards/rewardsplan')
  await expect(phone.getByRole('button', { name: /^Meditation \$1.75/ })).toBeVisible()
  await phone.goto('/add-activity/self-report/6')
  await phone.getByLabel('Duration').fill('20')
  await phone.getByLabel('When did this occur?').fill(serverDay())
  await expect(phone.getByText('Did you sit still?')).toBeVisible()
  await button(phone, 'Yes').click()
  await button(phone, 'Type Signature').click()
  await phone.getByRole('textbox', { name: /name/i }).fill('Maya Lindqvist')
  await expect(phone.getByRole('img', { name: /signature/i })).toBeVisible()
  await button(phone, 'Submit Attestation').click()
  await expect(phone).toHaveURL(/done/)
  await phone.goto('/timeline')
  await phone
    .getByRole('button', { name: /Meditation/ })
    .first()
    .click()
  await expect(phone.getByText('$1.75').first()).toBeVisible()
  await phone.close()
})

test('each sample plan comes back from both forms as it went in', async ({ page }) => {
  for (const id of [1, 2, 3, 4, 5]) {
    // Tells the reply by its content, a POST whose answer holds a plan. The wait begins before the
    // choice that triggers the call.
    const loaded = page.waitForResponse(async (reply) => reply.request().method() === 'POST' && (await reply.text()).includes('"IPATs"'))
    await choose(page, `Plan ${id}`)
    const before = await (await loaded).json()
    await button(page, 'Switch to Basic Editor').click()
    // Waits for the form of this very plan; switching back too early would prove nothing about the
    // basic form.
    await expect(page.locator(`form[name="basicplanbuilderform${id}"]`)).toBeVisible()
    if (id === 2) {
      await expect(group(page, 'Sleep')).toHaveText('Sleep2 points / 1000 minutes')
      await expect(group(page, 'Walking')).toContainText('5 points / mile after 5 miles per month')
      await expect(group(page, 'Meditation')).toContainText('100 points for 60 or more minutes per month')
      // No amount stands between name and unit here: the basic form shows what it cannot express
      // without inventing a value.
      await expect(group(page, 'Tobacco-Free Pledge')).toHaveText('Tobacco-Free Pledgepoints')
    }
    // Plan 4 alone has amounts that can be edited in this form, in two blocks.
    await expect(field(page, 'Amount')).toHaveCount(id === 4 ? 2 : 0)
    await button(page, 'Switch to Advanced Editor').click()
    const saved = page.waitForResponse(async (reply) => reply.request().method() === 'POST' && (await reply.text()).includes('"IPATs"'))
    await save(page)
    // The complete payload is compared, so a value that either form dropped, added or rounded
    // would show.
    expect((await (await saved).json()).payload).toEqual(before.payload)
  }
})

test('a populated plan has questions of its own', async ({ page }) => {
  const pledge = group(page, 'Tobacco-Free Pledge')
  await expect(button(page, 'Populate')).toBeDisabled()
  await field(page, 'Template').selectOption('Dollars for prevention')
  await field(page, 'Copy from').selectOption('a Specific Plan ID')
  // The field comes with 5 already in it, so the copy is taken from Plan 5, to which the test
  // returns at the end.
  await expect(field(page, 'Plan ID')).toHaveValue('5')
  await button(page, 'Populate').click()
  await button(pledge, 'Edit Attestation').click()
  await button(pledge, 'Edit Question').first().click()
  await field(pledge, 'Question:').fill('I do not smoke.')
  await save(page)
  await expect(viewer(page)).toContainText('50% of purchase value')
  await button(pledge, 'Edit Attestation').click()
  await expect(pledge).toContainText('I do not smoke.')

  // Changing the question in the copy must not reach the plan it came from. `pledge` is looked up
  // anew, so it now means the group in Plan 5.
  await choose(page, 'Plan 5')
  await button(pledge, 'Edit Attestation').click()
  await expect(pledge).toContainText('I have not used tobacco')
})

test('the controls of a basic block count for all its activities', async ({ page }) => {
  await choose(page, 'Plan 4')
  await button(page, 'Switch to Basic Editor').click()
  const block = group(page, 'Walking and Running')
  // Too small to count as more than zero. The entry is marked but stays as typed, instead of being
  // rounded or cleared.
  await field(block, 'Amount').fill('0.005')
  await expect(block).toContainText('Activity value must be greater than zero')
  await expect(field(block, 'Amount')).toHaveValue('0.005')
  await expect(button(page, 'Save Plan')).toBeDisabled()
  await field(block, 'Amount').fill('12')
  await field(block, 'Unit').selectOption('kilometer')
  await block.getByLabel('Apps & Devices').uncheck()
  await field(block, 'Limit').selectOption('no maximum')
  // Going to "no maximum" and back drops the former limit, so a new one is required before saving.
  await field(block, 'Limit').selectOption('a maximum')
  await expect(block).toContainText('Maximum activity value must be greater than zero')
  await field(block, 'Maximum').fill('90')
  expect(await seriousFaults(page)).toEqual([])
  await save(page)
  await expect(viewer(page)).toContainText(/Walking\s*12 points \/ kilometer/)
  await expect(field(block, 'Maximum')).toHaveValue('90')

  // The block's name is made of its activities, so it is called "Running" from here on and `block`
  // no longer finds it. Its settings have to outlast the change.
  await button(block, 'Remove Walking').click()
  await expect(field(group(page, 'Running'), 'Amount')).toHaveValue('12')
  await expect(field(group(page, 'Running'), 'Maximum')).toHaveValue('90')
  await expect(group(page, 'Running').getByLabel('Apps & Devices')).not.toBeChecked()
})

test('a plan is built from nothing: bunch, conditions and documents', async ({ page }) => {
  const shoes = group(page, 'Running Shoes')
  const maximum = group(page, 'Max Value')
  await field(page, 'Plan Unit:').selectOption('points')
  await field(page, 'Dollar Conversion Factor:').fill('0.1')
  for (const name of ['Running Shoes', 'Cycling']) await add(page, group(page, 'Select an Activity Type...'), name)
  // Pressed without a title on purpose; the alert appears and no bunch is made until one is
  // entered.
  await button(page, 'Add Bunch').click()
  await expect(page.getByRole('alert')).toHaveText('Each bunch needs a title.')
  await field(page, 'Bunch Title').fill('Gear')
  // The key moves the activity up into the bunch above it, which is how it can be done without
  // dragging.
  await button(shoes, 'Move Running Shoes').press('ArrowUp')
  await expect(group(group(page, 'Gear'), 'Running Shoes')).toBeVisible()

  await add(page, group(shoes, 'Select a Doc Requirement...'), 'Category')
  // The defaults are offered only while the activity has no requirement, so the one just added has
  // to go first.
  await expect(button(shoes, 'Add Defaults')).toBeDisabled()
  await button(shoes, 'Remove Category').click()
  await button(shoes, 'Add Defaults').click()
  await shoes.getByLabel('Walking shoes').uncheck()

  await add(page, group(page, 'Select a Condition Type...'), 'Max Value')
  await expect(page.getByText('will not be saved')).toBeVisible()
  await field(maximum, 'Value:').fill('300')
  await button(maximum, 'Applies to no activity').click()
  await button(maximum, 'Select All').click()
  // "Cancel" takes the selection back: the button says "no activity" again and has the focus, so
  // the choice is made a second time below.
  await button(maximum, 'Cancel').click()
  await expect(button(maximum, 'Applies to no activity')).toBeFocused()
  expect(await seriousFaults(page)).toEqual([])
  await button(maximum, 'Applies to no activity').click()
  await button(maximum, 'Select All').click()
  await save(page)
  // The `s` flag lets the dots run across line breaks, and the pattern also fixes the order:
  // bunch, its activity, then the rest.
  await expect(viewer(page)).toContainText(/Gear.*Running Shoes.*Cycling.*300 points maximum per month/s)
  await expect(shoes.getByLabel('Running shoes', { exact: true })).toBeChecked()
  await expect(shoes.getByLabel('Walking shoes')).not.toBeChecked()

  // Removing a bunch does not remove its activities; they move outside.
  await button(page, 'Remove Gear').click()
  await expect(group(group(page, 'Outside bunches'), 'Running Shoes')).toBeVisible()
})

test('a challenge starts in the basic form and in points, and only staff switch', async ({ page }) => {
  // Has to come before the choice of a plan, so that the editor opens as it does for someone who
  // is not staff.
  await page.getByLabel('Staff tools').uncheck()
  await choose(page, 'A new plan of a challenge')
  await expect(button(page, 'Save Plan')).toBeDisabled()
  await add(page, group(page, 'Select an Activity...'), 'Steps')
  await expect(page.getByRole('button', { name: /Switch to|Remove Steps/ })).toHaveCount(0)
  await save(page)
  await expect(viewer(page)).toContainText(/Steps\s*1 point \/ step/)
})

test('a plan that cannot be loaded shows no editor and cannot be saved', async ({ page, fault }) => {
  // The sample page is already loaded, so the fault meets the plan chosen next.
  await fault({ service: 'Plans\\GetPlan', kind: 'lost' })
  await choose(page, 'Plan 3')
  await expect(button(page, 'Try Again')).toBeVisible()
  // `or` counts both at once: zero means neither an editor nor a button that could save an empty
  // plan over the real one.
  await expect(page.locator('.planbuilder').or(button(page, 'Save Plan'))).toHaveCount(0)
  await button(page, 'Try Again').click()
  await expect(group(page, 'Health Assessment')).toBeVisible()
})
