/*
 * Works through the product settings: switching features per group, billing and strategies for
 * challenges, and the editing of rewards plans. The tests open the hub or a product's page, change
 * one group's region and save for the whole page, then look at the hub, the plan viewer or a
 * member's menu for the effect. Unsaved edits live on in the page while one moves between
 * products, so several tests check what a save takes along and what it leaves. Faults are set just
 * before the request they should hit.
 */
import type { Locator, Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect } from './fixtures'
import { gridIn } from './grid'
import { button, open, openPhoneMenu, region, saved, test } from './settings-pages'
import { signIn } from './sign-in'

const hub = '/company-settings/products'
const edit = (page: Page, product: string) => page.getByRole('link', { name: `Edit ${product}`, exact: true }).click()
const radio = (within: Page | Locator, name: string) => within.getByRole('radio', { name, exact: true })
/**
 * Each image in a group's row stands for a product that is switched on, so counting them shows the
 * effect of a save.
 */
const checks = (page: Page, group: string) => page.getByRole('table').getByRole('row', { name: group }).getByRole('img')

test('an administrator switches goals and events off for one group, and its members lose them', async ({ page, port }) => {
  await open(page, 'admin', hub)
  await expect(checks(page, 'All employees')).toHaveCount(10)
  await expect(page.getByText(/Feature Set Changes|On-Demand/)).toHaveCount(0)
  await expect.poll(() => seriousFaults(page)).toEqual([])
  for (const product of ['Goals', 'Events']) {
    await edit(page, product)
    // The archived group shows its choice but can't be changed, while the same radio button of
    // another group can.
    await expect(radio(region(page, 'Pilot 2019'), `${product} Disabled`)).toBeDisabled()
    await radio(region(page, 'All employees'), `${product} Disabled`).check()
    await button(page, 'Save').click()
    await expect(saved(page)).toBeInViewport()
    // A save stays on the product's page. "Cancel" leads back to the hub, where the next product's
    // edit link is.
    await button(page, 'Cancel').click()
  }
  // Two products were switched off for this group, so 10 checks become 8.
  await expect(checks(page, 'All employees')).toHaveCount(8)
  await expect(saved(page)).toBeHidden()

  // The expected number of menu entries out of My Challenges, My Goals and Events: 1 for the
  // member who lost two of them, 3 for the one who keeps them.
  for (const [who, entries] of [
    ['member', 1],
    ['health', 3],
  ] as const) {
    const menu = await openPhoneMenu(page, port, who)
    // Waiting for this entry first makes sure that the menu has its content before the entries are
    // counted.
    await expect(menu.getByRole('link', { name: 'My Challenges' })).toBeVisible()
    await expect(menu.getByRole('link', { name: /My Challenges|My Goals|Events/ })).toHaveCount(entries)
  }
})

test('unsaved changes stay on their page, also after a refusal, until "Cancel"', async ({ page, fault }) => {
  await open(page, 'admin', hub)
  await edit(page, 'Learn')
  const off = radio(region(page, 'All employees'), 'Learn Disabled')
  await off.check()
  await fault({ service: 'CompanySettings\\Products\\SaveOrganizationFeatureSets', kind: 'refuse' })
  await button(page, 'Save').click()
  await expect(page.getByText('Save failed. Please try again later.')).toBeVisible()
  // Going back leaves the page without "Cancel", so the refused change has to be kept.
  await page.goBack()

  await button(page, 'Toggle Archived FeatureSets').click()
  await edit(page, 'My Health')
  await expect(region(page, 'Seasonal staff').getByLabel('Biometric Form:')).toBeDisabled()
  // After one press of the toggle the archived group is missing from the product's page; the
  // second press below brings its row back.
  await expect(region(page, 'Pilot 2019')).toHaveCount(0)
  await button(page, 'Save').click()
  await expect(saved(page)).toBeVisible()
  await page.goBack()
  await button(page, 'Toggle Archived FeatureSets').click()
  // Still 10, because saving My Health must not take along the unsaved change to Learn.
  await expect(checks(page, 'All employees')).toHaveCount(10)
  await expect(checks(page, 'Pilot 2019')).toHaveCount(9)

  await edit(page, 'Learn')
  // The edit has outlived a refused save, two steps back and the save of another product.
  await expect(off).toBeChecked()
  await button(page, 'Cancel').click()
  await edit(page, 'Learn')
  // "Cancel" has thrown the edit away, so opening the page again shows the stored setting.
  await expect(off).not.toBeChecked()
})

test('staff bill challenges on demand, attach a strategy and keep the groups', async ({ page }) => {
  await open(page, 'staff', `${hub}/challenges`)
  const pilot = region(page, 'Pilot 2019')
  await radio(pilot, 'Anyone').check()
  await pilot.getByRole('spinbutton').fill('-1')
  await radio(page, 'On-Demand Enabled').check()
  await button(page, 'Save').click()
  await expect(saved(page)).toBeInViewport()
  const strategies = gridIn(page, 'Challenge Strategies')
  await strategies.create({ ChallengeStrategyID: '3' })
  // The list is polled because the grid takes a moment to show a new entry after it has been
  // created.
  await expect.poll(() => strategies.texts('Name')).toEqual(['First Steps', 'Mind and Rest'])

  await button(page, 'Cancel').click()
  await expect(page.getByRole('img', { name: 'On-Demand' })).toHaveCount(4)
  const changes = gridIn(page, 'Feature Set Changes')
  // The top row of the changes tells of the latest step: here the maximum that was just saved, and
  // further down the group that was renamed.
  await expect(changes.cell(0, 'Description')).toContainText('AnyoneCanCreateChallengesMax: -1')
  await gridIn(page, 'Feature Sets').edit('Seasonal staff', { Name: 'Summer staff' })
  await expect(page.getByRole('rowheader', { name: 'Summer staff' })).toBeVisible()
  await expect(changes.cell(0, 'FeatureSetName')).toHaveText('Summer staff')
})

test('staff raise an amount, and every group with that plan shows it at once', async ({ page, port }) => {
  // A recalculation leaves earlier years alone, and on January 1 nobody else has done anything yet.
  await signIn(page, 'member@example.com')
  // This activity gives the recalculation something to work on in the current year; the last line
  // of the test expects a number that is not zero.
  await page.goto(`http://localhost:${port}/add-activity/self-report/6/true`)
  await page.getByLabel('Duration').fill('20')
  await button(page, 'Add Activity').click()
  await expect(page.getByText('Meditation, 20 minutes')).toBeVisible()

  await open(page, 'staff', `${hub}/rewards`)
  const [all, seasonal] = [region(page, 'All employees'), region(page, 'Seasonal staff')]
  // The count of 1 together with the next line shows that the notice stands in the seasonal group
  // and in no other.
  await expect(page.getByText('Rewards are switched off for this group.')).toHaveCount(1)
  await expect(seasonal).toContainText('Rewards are switched off for this group.')
  await expect(all.locator('.planviewer')).toContainText('$0.50')
  await button(all, 'Edit Rewards Plan').click()
  // There are several fixed earnings in a plan, so the one wanted is picked by the button for
  // Meditation inside it.
  const earning = all.getByRole('group', { name: 'Fixed Earning', exact: true }).filter({ has: button(page, 'Applies to Meditation') })
  await earning.getByLabel('Value:').fill('1.75')
  // The second group's editor is opened on the same plan but nothing is typed there. The save must
  // not let that untouched copy overwrite the new amount.
  await button(seasonal, 'Edit Rewards Plan').click()
  await button(page, 'Save').click()
  await expect(saved(page)).toBeInViewport()
  // There is no reload in between: both viewers have to change from $0.50 to $1.75 by the save
  // alone.
  for (const group of [all, seasonal]) await expect(group.locator('.planviewer')).toContainText('$1.75')
  await button(page, 'Recalculate Organization').click()
  await expect(page.getByRole('alertdialog')).toContainText('Earlier years stay as they are')
  await button(page, 'Yes').click()
  // The pattern asks for a first digit from 1 to 9, so "recalculated: 0" would fail.
  await expect(page.getByText(/recalculated: [1-9]\d* activit/)).toBeVisible()
})

test('a plan that is put in the place of another shows at once, and the save of another group leaves it alone', async ({ page }) => {
  await open(page, 'staff', `${hub}/rewards`)
  const [all, seasonal] = [region(page, 'All employees'), region(page, 'Seasonal staff')]
  await button(all, 'Edit Rewards Plan').click()
  await button(all, 'Remove Rewards Plan').click()
  // With the old plan removed, the editor opens on an empty one and offers templates to fill it.
  await button(all, 'Edit Rewards Plan').click()
  await all.getByLabel('Template', { exact: true }).selectOption('Dollars for prevention')
  await button(all, 'Populate').click()
  await button(page, 'Save').click()
  await expect(saved(page)).toBeVisible()
  await expect(all.locator('.planviewer')).toContainText('Tobacco-Free Pledge')
  // A disabled button shows that the page counts the new plan as stored. Otherwise the next save
  // would send this group again.
  await expect(button(page, 'Save')).toBeDisabled()

  await button(seasonal, 'Edit Rewards Plan').click()
  await button(seasonal, 'Remove Rewards Plan').click()
  await button(page, 'Save').click()
  await expect(seasonal).toContainText('No Rewards or Reimbursements enabled')
  await expect(button(page, 'Save')).toBeDisabled()
  // After the reload the viewer shows the stored plan, which proves that saving the seasonal group
  // did not put the old plan back.
  await page.reload()
  await expect(all.locator('.planviewer')).toContainText('Tobacco-Free Pledge')
})

test('an edit that is taken back after a lost reply is taken back in the stored plan too', async ({ page, fault }) => {
  // This triples the time limit, as the test goes through the editor and a save twice.
  test.slow()
  await open(page, 'staff', `${hub}/rewards`)
  const all = region(page, 'All employees')
  const earning = all.getByRole('group', { name: 'Fixed Earning', exact: true }).filter({ has: button(page, 'Applies to Meditation') })
  async function saveWith(value: string) {
    await button(all, 'Edit Rewards Plan').click()
    await earning.getByLabel('Value:').fill(value)
    // "Back" closes the editor and keeps the edit, which is stored only by the page's own "Save".
    await button(all, 'Back').click()
    await button(page, 'Save').click()
  }
  await fault({ service: 'CompanySettings\\Products\\SaveOrganizationFeatureSets', kind: 'lost' })
  await saveWith('1.75')
  await expect(page.getByText('We could not tell')).toBeVisible()
  await expect(all.locator('.planviewer')).toContainText('$1.75')
  // 0.5 is the amount the page first loaded, so a comparison with that alone would find no change.
  // The lost save may already have stored 1.75, so the old amount has to be sent again.
  await saveWith('0.5')
  await expect(saved(page)).toBeVisible()
  await expect(all.locator('.planviewer')).toContainText('$0.50')
  await expect(all.locator('.planviewer')).not.toContainText('$1.75')
})

test('a plan that is only looked at has nothing to save, one that did not load opens no editor, and an empty one holds the save', async ({
  page,
  fault,
}) => {
  await open(page, 'staff', `${hub}/rewards`)
  const all = region(page, 'All employees')
  await fault({ service: 'Plans\\GetPlan', kind: 'refuse' })
  await button(all, 'Edit Rewards Plan').click()
  await button(page.getByRole('alertdialog'), 'OK').click()
  // After the refusal no editor may be open, since there is no plan to put in it and an empty one
  // could be taken for the real plan.
  await expect(page.locator('.planbuilder')).toHaveCount(0)

  await button(all, 'Edit Rewards Plan').click()
  await expect(button(all, 'Applies to Meditation').first()).toBeVisible()
  await button(all, 'Back').click()
  // Opening and closing the editor without typing must not count as a change.
  await expect(button(page, 'Save')).toBeDisabled()

  await button(all, 'Edit Rewards Plan').click()
  await button(all, 'Remove Rewards Plan').click()
  await expect(all).toContainText('No Rewards or Reimbursements enabled')
  await button(all, 'Edit Rewards Plan').click()
  await button(all, 'Back').click()
  await expect(all).toContainText('Rewards plan will be visible once it is saved')
  // The plan made here has nothing in it yet, so it can't be saved. Removing it again makes the
  // save possible, because a group may be without a plan.
  await expect(button(page, 'Save')).toBeDisabled()
  await button(all, 'Edit Rewards Plan').click()
  await button(all, 'Remove Rewards Plan').click()
  await button(page, 'Save').click()
  await expect(saved(page)).toBeVisible()
  await page.reload()
  // After the reload exactly one group is without a plan, so the removal was stored and the other
  // groups kept theirs.
  await expect(page.getByText('No Rewards or Reimbursements enabled')).toHaveCount(1)
})
