/*
 * Follows surveys, health assessments and quizzes through the wizard that creates them and the
 * editor that changes them, then often signs in as a member to see the effect. Most steps go
 * through press, which clicks buttons by exact name one after another, and answer, which replies
 * to the dialog that follows. The fault fixture makes a save fail, to show that work is neither
 * lost nor doubled. Drafts have to outlive a visit to another screen, so several tests leave
 * midway and return.
 */
import type { Locator, Page } from '@playwright/test'
import { personByEmail } from '../sandbox/data/people'
import { surveyIDLong } from '../sandbox/data/surveyParts'
import { sampleSurveys } from '../sandbox/data/surveys'
import { seriousFaults } from './axe'
import { answer, desk, openTab } from './challenge-pages'
import { expect, test } from './fixtures'
import { gridIn } from './grid'
import { signIn } from './sign-in'

const field = (place: Page | Locator, name: string) => place.getByRole('textbox', { name, exact: true })
const group = (place: Page | Locator, name: string) => place.getByRole('group', { name, exact: true })
const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true })
const editorOf = (id: number) => `/surveys/edit/${surveyIDLong(id)}`

/**
 * Clicks strictly in the order given. Each click waits for its button to appear, so one call can
 * walk through several screens.
 */
async function press(place: Page | Locator, ...names: string[]) {
  for (const name of names) await button(place, name).click()
}

async function enter(page: Page, who: string, address: string) {
  await signIn(page, `${who}@example.com`)
  await page.goto(address)
}

/**
 * The cookies belong to the address that desk returns, and the path is joined to that same
 * address, so they go along with the first request.
 */
async function enterAsStaff(page: Page, port: number, path: string) {
  const url = await desk(page, port)
  // The sample data must hold this person with an encrypted ID. The exclamation marks only quiet
  // the type checker.
  const cookies = { kvsuperadmin: '1', ai: personByEmail('admin@example.com')!.EncryptedEmployeeID! }
  await page.context().addCookies(Object.entries(cookies).map(([name, value]) => ({ name, value, url })))
  await enter(page, 'staff', url + path)
}

test('a template is launched at the second try, and its hide rule works for a member', async ({ page, port, fault }) => {
  await enter(page, 'admin', `${await desk(page, port)}/surveys`)
  await press(page, 'Create New Survey')
  await expect(group(page, 'Lunch Habits')).toBeVisible()
  // Waits until nothing is masked any more before the filter is used.
  await expect(page.locator('.mask, [data-masked]')).toHaveCount(0)
  await page.getByRole('combobox', { name: 'Themes' }).fill('work')
  await page.getByRole('option', { name: 'Workplace' }).click()
  // The template was seen above, so its absence now is the work of the filter and not of a list
  // still loading.
  await expect(group(page, 'Lunch Habits')).toBeHidden()
  await group(page, 'Cycling to Work').click()
  await press(page, 'Use this template')
  // Its rule asks for an answer on the first page.
  await button(page, 'Move Page 2').press('ArrowUp')
  await expect(page.getByRole('alertdialog')).toContainText('Everybody will then see Page 1.')
  // With No the page stays where it was, and the focus returns to the button that was pressed.
  await answer(page, 'No')
  await expect(button(page, 'Move Page 2')).toBeFocused()
  await press(group(page, 'Page 3'), 'Edit Question')
  await field(page, 'Answer 1').fill('Warm showers')
  expect(await seriousFaults(page, 'main')).toEqual([])
  await press(page, 'Next Step: Survey Setup')
  await field(page, 'Survey Title').fill('Bikes')
  await page.getByRole('navigation').getByRole('link', { name: 'Resources' }).click()
  // The wizard must really be gone before going back, or the title found next could be the one
  // never left.
  await expect(field(page, 'Survey Title')).toBeHidden()
  await page.goBack()
  await expect(field(page, 'Survey Title')).toHaveValue('Bikes')
  // An end that lies in the past blocks the next step. An empty field is allowed and stands for no
  // end, which the preview words as "the end of time".
  await field(page, 'to').fill('Jan 1, 2020')
  await expect(button(page, 'Next Step: Invite')).toBeDisabled()
  await press(page, 'Back', 'Change the dates')
  await field(page, 'to').clear()
  await press(page, 'Next Step: Invite')
  await page.getByLabel('Invite Specific People').check()
  await page.getByRole('searchbox', { name: 'Search' }).last().fill('member@example.com')
  await page.getByRole('checkbox', { name: 'Maya Lindqvist' }).check()
  await press(page, 'Next Step: Preview')
  // Refuses one save. The first launch fails and its message is answered with OK, and the same
  // button then succeeds further down.
  await fault({ service: 'Surveys\\SurveySave', kind: 'refuse' })
  await press(page, 'Launch Survey')
  await answer(page, 'OK')
  // The s flag lets the dots run across line breaks. The three texts, in this order, show that the
  // refused launch cost nothing of the draft.
  await expect(page.getByRole('article')).toContainText(/Warm showers.*the end of time.*sent to 1 people/s)
  await press(page, 'Launch Survey', 'All Surveys', 'Create New Survey')
  await expect(group(page, 'Lunch Habits')).toBeVisible()
  // After a launch the wizard begins anew, with no template chosen.
  await expect(button(page, 'Use this template')).toBeHidden()

  await enter(page, 'member', '/surveys')
  await page.getByRole('link', { name: 'Bikes' }).click()
  // No is the answer to the question on the first page. It sets off the hide rule, and the next
  // question shown is the one expected below.
  await press(page, 'Start', 'No')
  await expect(page.getByText('What would make cycling easier?')).toBeVisible()
})

test('an administrator is warned and removes a question, whose answer stays in the results', async ({ page, port }) => {
  await enter(page, 'admin', (await desk(page, port)) + editorOf(sampleSurveys.canteen))
  await expect(page.getByText('Warning: This Survey already has submissions!')).toBeVisible()
  await openTab(page, 'Survey Info')
  // This is no date. Saving from the other tab must lead back to this field and put the focus in
  // it.
  await field(page, 'to').fill('next week')
  await openTab(page, 'Survey Questions')
  await press(page, 'Save Survey')
  await expect(field(page, 'to')).toBeFocused()
  await field(page, 'to').clear()
  await openTab(page, 'Survey Questions')
  await button(page, 'Edit Question').last().click()
  await press(page, 'Delete question', 'Save Survey')
  // No declines what is offered after the save and stays in the editor, where one question is
  // left.
  await answer(page, 'No')
  await expect(button(page, 'Edit Question')).toHaveCount(1)

  await press(page, 'Delete Page 1')
  // With its page gone the survey cannot be saved.
  await expect(button(page, 'Save Survey')).toBeDisabled()
  await press(page, 'View Survey')
  // Escape only closes the dialog: the editor stays open, with its unsaved change.
  await page.getByRole('alertdialog').press('Escape')
  await expect(button(page, 'Save Survey')).toBeDisabled()
  await press(page, 'View Survey')
  // Here No leaves without saving, so the deleted page is back when the editor opens again.
  await answer(page, 'No')
  await press(page, 'Edit Survey')
  await expect(group(page, 'Page 1')).toContainText('How do you like it?')
  await press(page, 'Delete Survey')
  await answer(page, 'Yes')
  // Once another survey is listed the list has loaded. Without this the check for the missing one
  // could pass on an empty screen.
  await expect(page.getByRole('link', { name: 'How Is Work?' })).toBeVisible()
  await expect(page.getByRole('link', { name: 'The New Canteen Menu' })).toBeHidden()

  await enter(page, 'member', '/surveys')
  await page.getByRole('link', { name: 'The New Canteen Menu' }).click()
  // The editor was down to one question and the survey has been deleted, yet the member still
  // finds all three choices.
  await expect(page.locator('li.chosen')).toContainText(['Satisfied', 'Salad bar', 'Soup'])
})

test('under My Health too a wizard and an editor wait for a return', async ({ page, port }) => {
  const toHealth = () => page.getByRole('navigation').getByRole('link', { name: 'My Health' }).click()
  await page.setViewportSize({ width: 1024, height: 768 })
  await enterAsStaff(page, port, `/my-health/edit/${surveyIDLong(sampleSurveys.assessment)}`)
  await field(page, 'Survey Name').fill('Your Week')

  // The buttons that stay in view take two lines here, and still hide nothing that has the focus.
  const control = page.getByRole('button', { name: /^Delete Page/ }).last()
  await control.focus()
  const [focused, buttons] = await Promise.all([control, page.locator('.sticky')].map((each) => each.boundingBox()))
  // More than 100 pixels means that the buttons do stand in two lines. In a single line the next
  // check would prove less.
  expect(buttons!.height).toBeGreaterThan(100)
  // The lower edge of the focused button has to lie above the upper edge of the buttons that stay
  // in view.
  expect(focused!.y + focused!.height).toBeLessThan(buttons!.y)

  await toHealth()
  await press(page, 'Create New My Health Assessment')
  await group(page, 'Stress and Rest').click()
  await press(page, 'Use this template', 'Next Step: Survey Setup')
  await field(page, 'Health Assessment Title').fill('Quiet Hours')
  // Goes back to the choice of template and takes the same one again, which must not wipe the
  // title.
  await press(page, 'Back', 'Back', 'Use this template', 'Next Step: Survey Setup')
  await page.getByRole('navigation').getByRole('link', { name: 'Resources' }).click()
  await expect(field(page, 'Health Assessment Title')).toBeHidden()
  await toHealth()
  await press(page, 'Create New My Health Assessment')
  // The wizard reopens at the step where it was left, not at the choice of template.
  await expect(field(page, 'Health Assessment Title')).toHaveValue('Quiet Hours')
  await toHealth()
  await page.getByRole('link', { name: /Your Health Profile/ }).click()
  await press(page, 'Edit Health Assessment')
  // The editor's draft has been waiting since before the wizard was opened, so neither has
  // replaced the other.
  await expect(field(page, 'Survey Name')).toHaveValue('Your Week')
})

test('a survey that is over runs again from its questions on, and a lost reply adds no survey or page twice', async ({
  page,
  port,
  fault,
}) => {
  await enter(page, 'admin', `${await desk(page, port)}/surveys/${surveyIDLong(sampleSurveys.commute)}`)
  await press(page, 'Run This Survey Again', 'Next Step: Survey Setup', 'Next Step: Invite', 'Next Step: Preview')
  // Unlike a refusal, a lost reply means that the survey was saved but the page never hears of it.
  await fault({ service: 'Surveys\\SurveySave', kind: 'lost' })
  await press(page, 'Launch Survey')
  await answer(page, 'OK')
  await page.getByRole('navigation').getByRole('link', { name: 'Dashboard' }).click()
  await expect(page).toHaveURL(/dashboard/)
  // Waits for the survey to be fetched again, so that the launch below starts from a page that
  // knows the server's state.
  await Promise.all([page.waitForResponse(/SurveySingle/), page.goBack()])
  await press(page, 'Launch Survey')
  // The second launch recognises the first one and does not create another survey.
  await expect(page.getByRole('alertdialog')).toContainText('What you sent before did go through')
  await answer(page, 'OK')

  await press(page, 'Launch Survey and Edit Advanced Options', 'New Page', 'New Question')
  // Leaves the new page with a question that has no text yet, which the editor points out.
  await button(page, 'Delete question').last().click()
  await expect(page.getByText('Each question needs its text')).toBeVisible()
  await field(page, 'Question:').fill('Do you ride a bike?')
  await fault({ service: 'Surveys\\SurveySave', kind: 'lost' })
  await press(page, 'Save Survey')
  await answer(page, 'OK')
  await press(page, 'Save Survey')
  await answer(page, 'No')
  // The new page was sent twice, first with a lost reply. Seeing page 2 first makes sure that the
  // missing page 3 is not just slow to appear.
  await expect(group(page, 'Page 2')).toBeVisible()
  await expect(group(page, 'Page 3')).toBeHidden()
  await press(page, 'View Survey')
  await answer(page, 'No')
  await expect(button(page, 'Start')).toBeEnabled()
})

test('staff duplicate a survey, run its triggers and limit it to a group on the way to viewing it', async ({ page, port }) => {
  await enterAsStaff(page, port, editorOf(sampleSurveys.pulse))
  await press(page, 'Duplicate Survey')
  await answer(page, 'Yes')
  await expect(page.getByRole('alertdialog')).toContainText('successfully duplicated')
  // The first Yes made the copy, and this one opens it in the editor.
  await answer(page, 'Yes')
  await expect(field(page, 'Survey Name')).toHaveValue('How Is Work? (copy)')
  await press(page, 'Show Triggers')
  await expect(gridIn(page, 'Triggers').rows).toHaveCount(2)
  await openTab(page, 'Communications')
  // Removes the first of the two triggers in the grid, and the tab must then list just one.
  await gridIn(page, 'Triggers').delete(0)
  await expect(page.getByText(/^TriggerID \d/)).toHaveCount(1)
  await press(page, 'Run Triggers')
  await answer(page, 'Yes')
  await expect(page.getByRole('alertdialog')).toContainText('an email at staff@example.com')
  await answer(page, 'OK')
  // A duplicate begins later than its original.
  await openTab(page, 'Survey Info')
  await field(page, 'From').fill('1/5/2026')
  await press(page, 'Show Filters')
  await page.getByRole('checkbox', { name: 'Offices' }).check()
  await press(page, 'View Survey')
  // Yes saves the new date and the group on the way, where No would have dropped them.
  await answer(page, 'Yes')
  await expect(button(page, 'Start')).toBeVisible()

  // Takes away the staff session together with the two extra cookies, so that the member starts
  // clean.
  await page.context().clearCookies()
  await enter(page, 'member', '/surveys')
  // A list of texts must match in number too. The copy, limited to Offices, is therefore not
  // offered to this member.
  await expect(page.getByRole('region', { name: 'Available Surveys' }).getByRole('link')).toHaveText(['How Is Work?'])
})

test('in the workstation a quiz is edited, and another type keeps the options', async ({ page, port }) => {
  await enter(page, 'staff', `${await desk(page, port)}/workstation${editorOf(sampleSurveys.liftingQuiz)}`)
  await button(page, 'Move Page 2').press('ArrowUp')
  // The second page has just moved to the top, so page 2 is now the one that used to be first.
  await press(group(page, 'Page 2'), 'Edit Question')
  await page.getByRole('combobox', { name: 'Question Type:' }).selectOption('Multi-Check')
  // Changing the type must keep the options and their marks: the second one is still the correct
  // one.
  await expect(page.getByLabel('Correct', { exact: true }).nth(1)).toBeChecked()
  await openTab(page, 'Info')
  await page.getByLabel('Passing Score').fill('50')
  await press(page, 'Save Quiz')
  await answer(page, 'No')
  // After a reload only what the server has stored is left to be seen.
  await page.reload()
  await press(page, 'Page 2')
  await expect(group(page, 'Question 1')).toContainText(/Your legs.*No limit/s)
  await openTab(page, 'Info')
  await expect(page.getByLabel('Passing Score')).toHaveValue('50')
})
