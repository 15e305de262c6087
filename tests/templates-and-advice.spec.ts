/*
 * Checks the staff's editing pages for tags, recommendations, challenge templates, strategies and
 * plan templates. Each test begins signed in as staff, edits in the workstation and saves. It then
 * looks where the result should turn up: in a second session as member or admin, after a reload,
 * or in another template. Save buttons are checked as well, since they have to stay disabled while
 * something required is absent or wrong.
 */
import { seriousFaults } from './axe'
import { button, field, meanwhile } from './challenge-pages'
import { openInWorkstation, save } from './content-pages'
import { expect, test } from './fixtures'
import { gridIn } from './grid'
import { signIn } from './sign-in'

test.use({ viewport: { width: 1280, height: 800 } })
// The promise is returned, so a test does not begin before the sign-in is done.
test.beforeEach(({ page }) => signIn(page, 'staff@example.com'))

test('a tag and a recommendation are put together at the cursor, and reach the member', async ({ page, port, baseURL }) => {
  const criteria = field(page, 'Criteria:')
  await openInWorkstation(page, port, 'health_tags')
  await button(page, 'Add New').click()
  await field(page, 'Name:').fill('runner')
  await criteria.fill('12')
  // The cursor now stands between 1 and 2, and the three buttons have to insert there one after
  // the other rather than at the end.
  await criteria.press('ArrowLeft')
  for (const name of ['AND', '(', ')']) await button(page, name).click()
  await expect(criteria).toHaveValue('1 and ( ) 2')

  await criteria.clear()
  // Enter on a question puts its reference, question.108, into the criteria and hands the focus
  // back, so that typing goes on right behind it.
  await gridIn(page, 'Questions:').cell('How far is your usual run?', 'Question').press('Enter')
  await expect(criteria).toBeFocused()
  await page.keyboard.type('= "3 to 6 miles"')
  await expect(criteria).toHaveValue('question.108 = "3 to 6 miles"')
  await page.getByLabel('Primary Pillar:').first().selectOption('Social')
  await field(page, 'Friendly Name:').fill('Goes far')
  // The check comes before each fill, so it covers the empty field and then 6, -1 and 2.5. Only
  // the last value, 5, is accepted, and saving follows.
  for (const rank of ['6', '-1', '2.5', '5']) {
    await expect(button(page, 'Save')).toBeDisabled()
    await page.getByRole('spinbutton', { name: 'Value Rank:' }).fill(rank)
  }
  await save(page)

  await openInWorkstation(page, port, 'recommendations/new')
  await field(page, 'Title:').fill('Join the running club')
  await page.getByRole('combobox', { name: 'Linked Object Type:' }).selectOption('ActivityType')
  await page.getByRole('combobox', { name: 'Default Linked Object:' }).fill('Medit')
  await page.getByRole('option', { name: 'Meditation' }).click()
  await button(page, 'Add External URL').click()
  await field(page, 'External URL:').fill('https://example.com/cancelled')
  // The cancelled address must leave no trace: after saving, the linked URL is the one derived
  // from the chosen activity.
  await button(page, 'Cancel').click()
  await gridIn(page, 'Available Tags:').cell('runner', 'Name').click()
  await save(page)
  await expect(field(page, 'Linked URL:')).toHaveValue('/add-activity/method/6')
  // This change is not saved, so the member still gets the link that ends in method/6.
  await page.getByRole('combobox', { name: 'Default Linked Object:' }).clear()
  await expect(field(page, 'Linked URL:')).toHaveValue('')

  const phone = await meanwhile(page, baseURL, 'member')
  await phone.goto('/dashboard/')
  await expect(phone.getByRole('link', { name: 'Join the running club' })).toHaveAttribute('href', /method\/6$/)
  await phone.goto(`http://localhost:${port + 1}/my-health`)
  await expect(phone.getByRole('row', { name: /Social/ })).toContainText('Goes far')
})

test('a new challenge template stands in the wizard until it is deleted', async ({ page, port, baseURL }) => {
  await openInWorkstation(page, port, 'challenge_templates/new')
  await field(page, 'Name:').fill('Stair Season')
  await expect(button(page, 'Save')).toBeDisabled()
  await page.getByRole('combobox', { name: 'Billing Type ID:' }).selectOption('Included')
  await save(page)
  const tags = gridIn(page.getByRole('group', { name: 'Challenge Tags' }))
  await tags.create({ Name: 'Stairs' }, 'New')
  await tags.saved()
  // The grid is loaded again so that the row seen below is one that was really stored.
  await tags.refresh()
  await expect(tags.rows).toHaveText([/Stairs/])

  const admin = await meanwhile(page, baseURL, 'admin')
  await admin.goto(`http://localhost:${port + 1}/my-challenges/new`)
  await expect(admin.getByText('Stair Season')).toBeVisible()
  await page.getByRole('checkbox', { name: 'Deleted' }).check()
  // The admin's page is reloaded right after this, so the reply to the save has to be in first.
  await Promise.all([page.waitForResponse(/SaveChallengeTemplate/), save(page)])
  await admin.reload()
  // A template that stays is awaited first; on a page still empty the count of 0 below would pass
  // for nothing.
  await expect(admin.getByText('Hydration Week')).toBeVisible()
  await expect(admin.getByText('Stair Season')).toHaveCount(0)
})

test("a strategy's third entry moves to the top with its text", async ({ page, port }) => {
  await openInWorkstation(page, port, 'challenge_strategies/1')
  await expect(button(page, 'Add')).toBeDisabled()
  const picker = page.getByRole('combobox', { name: 'Challenge Template' })
  await picker.click()
  // Walking Month is already an entry of this strategy, as the list after the reload shows, and
  // cannot be picked a second time.
  for (const name of ['Walking Month', 'Custom Challenge']) await expect(page.getByRole('option', { name })).toBeDisabled()
  await picker.fill('calm')
  await page.getByRole('option', { name: 'Twelve Calm Weeks' }).click()
  await button(page, 'Add').click()
  await expect(button(page, 'Add')).toBeDisabled()
  await field(page, 'Description of Twelve Calm Weeks').fill('A quiet start.')
  await button(page, 'Hide HTML').last().click()
  // From third place to first takes two steps, and the handle has to keep working after the entry
  // has moved.
  for (let step = 0; step < 2; step++) await button(page, 'Move Twelve Calm Weeks').press('ArrowUp')
  await save(page)
  // The hidden view belongs to the entry, so it has to move along with it and survive the save.
  await expect(button(page, 'Show HTML')).toBeVisible()

  await page.reload()
  const entries = page.getByRole('list', { name: 'Challenges' })
  await expect(entries.getByRole('heading')).toHaveText(['Twelve Calm Weeks', 'Hydration Week', 'Walking Month'])
  await expect(entries.getByRole('textbox').first()).toHaveText('A quiet start.')
  expect(await seriousFaults(page, 'main')).toEqual([])
})

test('a plan filled from a template goes its own way, and one that does not load is not saved', async ({ page, port }) => {
  // Rules of one kind stand by their ids, and those of a copy are random.
  const amount = (value: string) => page.getByRole('spinbutton', { name: 'Value:' }).and(page.locator(`[value="${value}"]`))
  await openInWorkstation(page, port, 'plan_templates/new')
  await field(page, 'Name').fill('More points')
  await field(page, 'Description').fill('Twice as many')
  await page.getByRole('combobox', { name: 'Template', exact: true }).selectOption('Points for moving')
  await button(page, 'Populate').click()
  await amount('10').fill('77')
  // Populating only fills the form. An id appears once the plan has been saved as one of its own.
  await expect(page.getByText(/^PlanID \d/)).toHaveCount(0)
  await save(page)
  await expect(page.getByText(/^PlanID \d/)).toBeVisible()

  await openInWorkstation(page, port, 'plan_templates/1')
  // Finding 10 here shows that the 77 in the copy did not reach the template it came from; the 55
  // then tests the other direction.
  await amount('10').fill('55')
  await save(page)
  await openInWorkstation(page, port, 'plan_templates/3')
  await expect(amount('77')).toBeVisible()

  await page.route('**/GetPlanTemplate', async (route) => {
    const reply = (await (await route.fetch()).json()) as { payload: object }
    // The reply is passed on with its plan taken out, which gives a call that succeeds but brings
    // nothing to edit.
    await route.fulfill({ json: { ...reply, payload: { ...reply.payload, Plan: null } } })
  })
  await page.reload()
  await expect(button(page, 'Try Again')).toBeVisible()
  // If Save were enabled now, an empty form could overwrite the stored plan.
  await expect(button(page, 'Save')).toBeDisabled()
})
