/*
 * Writes help answers, a quiz and a mail as an administrator in the workstation, then checks what
 * reaches the people they are meant for. Each test starts signed in and opens a new record. The
 * save helper presses the button and waits until the address ends in a number and the page reports
 * success, so the steps after a first save work on a stored record. Members look on through pages
 * of their own while the editor stays open.
 */
import type { Mail } from '../sandbox/shares/mails'
import { answer, button, field, meanwhile } from './challenge-pages'
import { openInWorkstation, save } from './content-pages'
import { expect, test } from './fixtures'
import { gridIn } from './grid'
import { signInAsStaff } from './sign-in'

// The browser's zone differs on purpose from the CST of the mail form, so a time that passes
// through the browser's clock would come out shifted.
test.use({ viewport: { width: 1280, height: 800 }, timezoneId: 'Europe/Berlin' })
test.beforeEach(({ page }) => signInAsStaff(page, 'admin@example.com'))

test('an answer is previewed, placed and limited to a group', async ({ page, port, baseURL }) => {
  await openInWorkstation(page, port, 'help/new')
  await field(page, 'Question').fill('Where is my locker?')
  await field(page, 'Presentation').fill('A slide')
  await button(page, 'Refresh Preview').click()
  await expect(page.getByRole('group', { name: 'Preview' })).toContainText('Where is my locker?')
  // The preview has come, but with Answer still empty that is not enough to save. Once Answer has
  // text, the Presentation field goes.
  await expect(button(page, 'Save')).toBeDisabled()

  await field(page, 'Answer').fill('Upstairs')
  await expect(field(page, 'Presentation')).toHaveCount(0)
  // Typed on while the preview loads.
  await page.route(
    '**/PreviewHelpContent',
    (route) =>
      field(page, 'Answer')
        .fill('Upstairs, [[Individual.FirstName]].')
        .then(() => route.continue()),
    { times: 1 },
  )
  // While this request is under way, the route above changes the answer. The preview that comes
  // back belongs to the older text, so Save has to stay disabled until a second refresh, which the
  // route lets through as it works once.
  await Promise.all([page.waitForResponse(/PreviewHelpContent/), button(page, 'Refresh Preview').click()])
  await expect(page.locator('.preview .q-spinner')).toHaveCount(0)
  await expect(button(page, 'Save')).toBeDisabled()
  await button(page, 'Refresh Preview').click()
  const tags = page.getByRole('combobox', { name: 'Search Tags' })
  await tags.fill('cabinet')
  await tags.press('Enter')
  // No Enter this time: a tag that is still being typed has to be saved along with the confirmed
  // one.
  await tags.fill('storage')
  await save(page)
  await expect(page.locator('.q-chip')).toContainText(['cabinet', 'storage'])
  // The placeholder is filled in for whoever is looking: Andre in this preview, Maya on the
  // member's own page below.
  await expect(page.getByText('Upstairs, Andre.')).toBeVisible()

  await gridIn(page, 'Placements').create({ HelpPanelID: 'faq-help', Rank: '1' })
  await page.getByRole('checkbox', { name: 'Brightwater Foods: Retail' }).check()
  // Creating the placement makes the page fetch the record again. The wait keeps the next save
  // from overtaking that.
  await Promise.all([page.waitForResponse(/GetHelpContent/), gridIn(page, 'Placements').create({ HelpPanelID: 'lockers' })])
  // The address ends in a number since the first save, and its message may still show, so the
  // helper alone could return too early. Waiting for the response ties it to this save.
  await Promise.all([page.waitForResponse(/SaveHelpContent/), save(page)])

  const [maya, other] = [await meanwhile(page, baseURL, 'member'), await meanwhile(page, baseURL, 'health')]
  await Promise.all([maya.goto('/help'), other.goto('/help')])
  await expect(maya.getByText('Upstairs, Maya.')).toBeVisible()
  // An entry this member may see has to show first; otherwise the missing question could just mean
  // an unfinished page.
  await expect(other.getByText('How do I record an activity?')).toBeVisible()
  await expect(other.getByText('Where is my locker?')).toHaveCount(0)
})

test('a new quiz survives "Edit Quiz", is taken by a member, and becomes an article', async ({ page, port, baseURL }) => {
  await openInWorkstation(page, port, 'learn_content/new')
  await field(page, 'Headline:').fill('Lift Like a Pro')
  await expect(field(page, 'Body:')).toHaveCount(0)
  await page.getByRole('radio', { name: 'Quiz' }).check()
  await expect(button(page, 'Edit Quiz')).toBeDisabled()
  await field(page, 'Quiz Survey ID:').fill('4')
  await button(page, 'Topics under Fitness').click()
  await page.getByRole('checkbox', { name: 'Swimming' }).check()
  await button(page, 'Upload New').click()
  await page.locator('input[type="file"]').setInputFiles('sandbox/content/library/plate.svg')
  const menu = page.getByRole('navigation', { name: 'Main menu' })
  // Both ways out, a menu entry and the link in the banner, have to ask before the draft is
  // dropped. "No" keeps it for the next round.
  for (const way of [menu.getByRole('link', { name: 'QR Codes' }), page.getByRole('banner').getByRole('link')]) {
    await way.click()
    await expect(page.getByRole('alertdialog')).toContainText('will be lost')
    await button(page, 'No').click()
  }
  // This way out asks nothing, as the draft is kept. Coming back through "Add New", the button
  // works at once, though it needs a survey ID: the 4 typed before has survived.
  await button(page, 'Edit Quiz').click()
  await menu.getByRole('link', { name: 'Learn Content' }).click()
  await button(page, 'Add New').click()
  await button(page, 'Edit Quiz').click()
  await expect(page.getByText('SurveyID 4')).toBeVisible()
  await page.getByRole('link', { name: 'Back to Learn Content' }).click()
  await expect(field(page, 'Headline:')).toHaveValue('Lift Like a Pro')
  await expect(page.getByRole('checkbox', { name: 'Swimming' })).toBeChecked()
  await expect(page.getByRole('group', { name: 'Title:' })).toContainText('Lifting')
  await save(page)
  // The file was picked before the detour, and its address under /uploads is in the field after
  // saving.
  await expect(field(page, 'Image URL:')).toHaveValue(/^\/uploads\/.*plate\.svg$/)

  const phone = await meanwhile(page, baseURL, 'member')
  await phone.goto('/learn/fitness/swimming')
  await phone.getByRole('link', { name: 'Lift Like a Pro' }).click()
  // Each click waits for its button to appear, so the order of the names is the order of the
  // quiz's steps.
  for (const name of ['Your legs', 'True', 'Submit Quiz', 'Yes']) await button(phone, name).click()

  await page.getByRole('radio', { name: 'Article' }).check()
  await field(page, 'Body:').fill('Bend your knees.')
  await Promise.all([page.waitForResponse(/SaveLearnContent/), save(page)])
  await phone.goto('/learnitem/14')
  await expect(phone.getByText('Bend your knees.')).toBeVisible()
  await expect(button(phone, 'Your legs')).toHaveCount(0)
})

test('a mail goes, as it is saved, to those one sees chosen, at the time that was typed', async ({ page, port }) => {
  // Locators are looked up at each use, so they can be set up before the form is open.
  const add = button(page, 'Add New Send(s)')
  const sendAfter = field(page, 'Send After Date (CST)')
  async function choose(organization: string, ...people: string[]) {
    await page.getByRole('combobox', { name: 'Search Organization' }).fill(organization)
    await page.getByRole('option', { name: organization }).click()
    for (const name of people) await page.getByRole('checkbox', { name }).check()
  }

  await openInWorkstation(page, port, 'manual_email/new')
  await field(page, 'Subject').fill('News')
  await field(page, 'Email').fill('<container><h1>Hi [[Individual.FirstName]]</h1></container>')
  // Sends can be added only once the mail is stored, so the section is absent until the first
  // save.
  await expect(page.getByText('Add Sends')).toHaveCount(0)
  await save(page)
  await expect(page.frameLocator('#manualEmailPreview').getByRole('heading')).toHaveText('Hi Andre')

  await choose('Harbor Transit', 'Hugo Marsh')
  await button(page, 'Select Different Org').click()
  // Hugo was ticked under the organisation before. The list of mails at the end must not contain
  // him, since he is no longer among those shown.
  await choose('Brightwater Foods', 'Maya Lindqvist')
  await expect(page.getByText('Send After Date is not set.')).toBeVisible()
  await sendAfter.fill('2020-01-01')
  await field(page, 'Subject').fill('Good news')
  // The subject has been changed but not saved. Sending is blocked, so that what goes out is the
  // stored mail.
  await expect(add).toBeDisabled()
  await save(page)
  await add.click()
  await answer(page, 'OK')
  // Maya was ticked before the save, yet nobody counts as chosen after it, so she has to be ticked
  // again.
  await expect(page.getByText('Please select at least one user.')).toBeVisible()

  // An hour that the clocks of Berlin skip.
  await page.getByRole('checkbox', { name: 'Maya Lindqvist' }).check()
  await sendAfter.fill('2090-03-26 02:30')
  await add.click()
  await answer(page, 'OK')
  const sends = gridIn(page, 'View Sends')
  await sends.reveal('SendAfter')
  // A date built in the browser's zone would turn 2:30 into 3:30, as Berlin's clocks jump from
  // 2:00 to 3:00 that night. The typed time has to come back unchanged.
  await expect(sends.cell(1, 'SendAfter')).toHaveText('2090-03-26 2:30 am')
  // A looser spelling is accepted and shown in the grid's own form: 2090-3-26 2:45 AM becomes
  // 2090-03-26 2:45 am.
  await sends.edit(1, { SendAfter: '2090-3-26 2:45 AM' })
  await sends.saved()
  await expect(sends.cell(1, 'SendAfter')).toHaveText('2090-03-26 2:45 am')

  const mails = (await (await page.request.get('/sandbox/mail?json')).json()) as Mail[]
  // Comparing the whole list also proves that the refused attempt sent nothing and that the first
  // subject, "News", was not used.
  expect(mails.map(({ to, subject }) => [to, subject])).toEqual([['member@example.com', 'Good news']])
  await page.goto('/sandbox/mail')
  await expect(page.frameLocator('iframe[sandbox=""]').getByRole('heading')).toHaveText('Hi Maya')
})
