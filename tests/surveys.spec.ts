/*
 * Drives the survey pages through a real browser, from the start button to the results, and checks
 * both what the member sees and what is sent. The helpers at the top click by accessible name, and
 * start signs in and opens a survey up to its first page. Bodies of SubmitSurvey requests are
 * gathered in an array that fills while a test runs, so listening has to begin before anything is
 * submitted. Failures are armed with the fault fixture ahead of the press whose call they should
 * hit. The base address serves the phone, and the next port up serves the console.
 */
import type { Page } from '@playwright/test'
import type { SurveyInfo, SurveyQuestion } from '#contract/Surveys'
import { dayjs } from '#framework/dates'
import { sampleSurveys, surveyIDLong } from '../sandbox/data/surveys'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

const phoneSize = { width: 390, height: 844 }
const deskSize = { width: 1280, height: 800 }
/**
 * The exact match matters: by default a name matches as a part and regardless of case, so 'No'
 * would also fit "I Don't Know".
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const heading = (page: Page, name: string) => expect(page.getByRole('heading', { name })).toBeVisible()
/**
 * The search stays inside the alertdialog because surveys have answer buttons called Yes as well.
 */
const answerBox = (page: Page, name: string) => page.getByRole('alertdialog').getByRole('button', { name }).click()

/**
 * The clicks run strictly in turn, and each waits until its button is there and enabled. That is
 * why 'Submit Survey', which comes up after 'Next', can stand in the same call.
 */
async function press(page: Page, ...names: string[]) {
  for (const name of names) await button(page, name).click()
}

/**
 * With no origin the path resolves against the configured base address. Signing in takes no
 * origin, so a test on another port relies on that session holding there too.
 */
async function start(page: Page, id: number, origin = '') {
  await signIn(page, 'member@example.com')
  await page.goto(`${origin}/surveys/${surveyIDLong(id)}`)
  await press(page, 'Start')
  await expect(button(page, 'Next')).toBeVisible()
}

function submissions(page: Page) {
  const sent: { answers: object; score: number | null }[] = []
  // A request is noted when it leaves the page, whatever becomes of its reply, so an attempt with
  // a lost reply counts too.
  page.on('request', (request) => request.url().endsWith('/SubmitSurvey') && sent.push(request.postDataJSON() as (typeof sent)[number]))
  return sent
}

test('from the dashboard through a survey to its results, and then it is completed', async ({ page }) => {
  await page.setViewportSize(phoneSize)
  await signIn(page, 'member@example.com')
  await page.goto('/surveys')
  // Given an array, toHaveText asks for exactly as many links as it has entries, so this also
  // proves that no second survey is on offer.
  await expect(page.getByRole('region', { name: 'Available Surveys' }).getByRole('link')).toHaveText(['How Is Work?'])
  await press(page, 'Menu')
  await page.getByRole('link', { name: 'Dashboard' }).click()
  // The list of surveys, which is still there for a moment, has such a link too.
  await page.locator('#todo-card a', { hasText: 'How Is Work' }).click()
  await press(page, 'Start')
  await expect(button(page, 'Next')).toBeDisabled()
  expect(await seriousFaults(page)).toEqual([])
  await press(page, "I Don't Know", 'Yes')
  // The tags are typed to prove that answers are shown as text: the results have to contain them
  // literally, not a bold word.
  await page.getByLabel('What else should we know?').fill('<b>More</b> plants')
  await expect(page.getByText('3 of 3 answered')).toBeVisible()
  await press(page, 'Next', 'Submit Survey')
  await answerBox(page, 'Yes')

  await expect(page).toHaveURL(/my-health\/results\//)
  await expect(page.locator('li.chosen')).toContainText(["I Don't Know", 'Yes', '<b>More</b> plants'])
  await press(page, 'All Surveys')
  await expect(page.getByRole('region', { name: 'Completed Surveys' }).getByRole('link').first()).toContainText('How Is Work?')
  // The only available survey has been completed, so the whole region has to go, not just its
  // link.
  await expect(page.getByRole('region', { name: 'Available Surveys' })).toHaveCount(0)
  // Its address now leads to the results, and Back leads out of them.
  await page.goto(`/surveys/${surveyIDLong(sampleSurveys.pulse)}`)
  await expect(page).toHaveURL(/surveys\/results\//)
  // Had the survey's own address stayed in the history, Back would land on it and lead straight to
  // the results again.
  await page.goBack()
  await expect(page).toHaveURL(/surveys$/)
})

test('an assessment that pays shows in My Rewards at once, and in its list also when Back came before the reply', async ({ page }) => {
  await page.setViewportSize(phoneSize)
  await signIn(page, 'health@example.com')
  const open = async (name: string) => {
    await press(page, 'Menu')
    await page.getByRole('navigation').getByRole('link', { name }).click()
  }
  const earned = page.getByRole('tabpanel', { name: 'Earnings' }).getByRole('progressbar').first()
  await page.goto('/rewards')
  // The amount is read before anything is earned, so the last check depends on the gain alone:
  // from 100 it would expect 125.
  const before = Number(await earned.getAttribute('aria-valuenow'))
  await open('My Health')
  await page.getByRole('tab', { name: 'Assessments' }).click()
  await page.getByRole('link', { name: /Monthly Sleep Check/ }).click()
  await press(page, 'Start')
  await expect(page.getByRole('group').filter({ hasText: 'How many hours' })).toBeFocused()
  await press(page, "I Don't Know", 'Yes', 'Next')
  await page.getByRole('button', { name: /^Submit/ }).click()
  // The wait is set up without await before the click that causes the request. Awaiting it here
  // would block the test for good, and setting it up after the click could miss the request.
  const held = page.waitForRequest(/SubmitSurvey$/)
  let goOn = () => {}
  // The executor runs at once, so goOn already holds resolve when the route is set. Until goOn is
  // called, the submission hangs in the handler below.
  const isBack = new Promise<void>((resolve) => (goOn = resolve))
  await page.route(/SubmitSurvey$/, (route) => isBack.then(() => route.continue()))
  await answerBox(page, 'Yes')
  await held
  // By now the request has left the page but has no reply, which is the state in which Back is to
  // be tried.
  await page.goBack()
  await expect(page).toHaveURL(/my-health$/)
  // The address changes first.
  const assessments = page.getByRole('tab', { name: 'Assessments' })
  await expect(assessments).toBeVisible()
  // Only now does the submission reach the server, so its reply meets a page that the member has
  // already left.
  goOn()
  await assessments.click()
  await expect(page.getByRole('region', { name: /Completed/ })).toContainText('Monthly Sleep Check')
  // The way leads through the menu, since page.goto would load the app afresh and could hide an
  // outdated amount.
  await open('My Rewards')
  await expect(earned).toHaveAttribute('aria-valuenow', String(before + 25))
})

test.describe('east of Greenwich', () => {
  // On 1 March Berlin is one hour ahead of UTC, so local midnight still falls on the day before in
  // UTC. A mix-up of local and UTC dates shows here, where a run in UTC would hide it.
  test.use({ timezoneId: 'Europe/Berlin', viewport: deskSize })

  test('an assessment is answered by keyboard, past the pages that do not apply', async ({ page, port }) => {
    const sent = submissions(page)
    const keys = async (...all: string[]) => {
      for (const key of all) await page.keyboard.press(key)
    }
    await start(page, sampleSurveys.assessment, `http://localhost:${port + 1}`)
    await page.getByLabel('How tall').pressSequentially('66.3')
    // Spreading the string gives one key press per character. ArrowRight inside a number field
    // must not turn the page, as the next line still reads a field of the same page.
    await keys('Tab', ...'150.05', 'ArrowRight')
    await expect(page.getByLabel('How tall')).toHaveValue('66.5')
    await page.getByLabel('your last physical').fill('2024-03-01')
    // Control+y must not pass for the shortcut y; the plain key afterwards does choose Yes.
    await keys('Enter', 'Control+y')
    await expect(button(page, 'Yes')).toHaveAttribute('aria-pressed', 'false')
    await keys('y')
    await page.getByLabel('How many times').fill('0')
    await page.getByLabel('try to quit').fill('3/4/19')
    await keys('Enter', '3', '1', '2')
    await expect(button(page, 'Running')).toBeDisabled()

    await press(page, 'Keyboard Shortcuts')
    await expect(page.getByRole('dialog')).toContainText('Select answer marked with "10"')
    // With the dialog open a digit must not reach the survey behind it: answer 107 still has both
    // its entries when it is sent.
    await keys('1')
    await press(page, 'Close')
    // The dialog has to be gone before the next keys, or they would go to it instead of the
    // survey.
    await expect(page.getByRole('dialog')).toHaveCount(0)
    await keys('ArrowRight', 'p')
    await heading(page, 'How content are you')
    await keys('0', '0', 'ArrowRight')
    // Question 108 does not apply and gets no answer, so nine of the ten are answered, the same
    // nine that are expected below.
    await expect(page.getByText('9 of 10 answered')).toBeVisible()
    await expect(page.getByRole('listitem').filter({ hasText: 'like to move' })).toContainText('Cycling,Walking')
    await keys('Tab', 'Tab', 'Enter')
    await answerBox(page, 'Yes')
    await press(page, 'Your Body')
    await expect(page.locator('li.chosen')).toContainText('3/1/2024')
    // The fields tidy what is typed: 66.3 becomes 66.5, 150.05 becomes 150.1 and 3/4/19 becomes
    // 03/04/2019. The day 2024-03-01 is sent as its local midnight in UTC, yet the results show it
    // as 3/1/2024.
    const answers = {
      101: 66.5,
      102: 150.1,
      103: '2024-02-29T23:00:00.000Z',
      104: '1',
      105: 0,
      106: '03/04/2019',
      107: ['Cycling', 'Walking'],
      109: 'noresponse',
      110: '10',
    }
    // One entry in the array means one submission, and the answers must match in full, so a stray
    // 108 would fail here.
    expect(sent).toEqual([expect.objectContaining({ answers, score: null })])
  })
})

for (const [index, where] of ['on the phone', 'in the console'].entries()) {
  test(`a quiz outlasts a lost reply and is sent again as it was, ${where}`, async ({ page, port, fault }) => {
    const sent = submissions(page)
    // Index 0 stays on the port of the phone and index 1 goes to that of the console.
    await start(page, sampleSurveys.sleepQuiz, `http://localhost:${port + index}`)
    await press(page, '7 to 9 hours')
    await expect(page.getByText("That's correct!")).toBeVisible()
    // The first choice counts: this press brings up an explanation, but question 301 is still sent
    // as '7 to 9 hours'.
    await press(page, '5 to 6 hours')
    await expect(page.getByText('Very few people')).toBeVisible()
    await press(page, 'False', 'Next', 'No', 'A walk', 'True')
    await expect(page.getByText('Score: 3 out of 5, 4 required to pass')).toBeVisible()

    await fault({ service: 'Surveys\\SubmitSurvey', kind: 'lost' })
    await press(page, 'Next', 'Submit Quiz')
    await answerBox(page, 'Yes')
    await expect(page.getByRole('alertdialog')).toContainText('Your answers are still here')
    await answerBox(page, 'OK')
    await press(page, 'Submit Quiz')
    await answerBox(page, 'Yes')
    await expect(page).toHaveURL(/my-health\/results\//)
    // Three right out of five give 0.6. False and No are sent as '0', True as '1', and the second
    // attempt has to equal the first.
    const first = expect.objectContaining({ score: 0.6, answers: { 301: '7 to 9 hours', 302: '0', 303: '0', 304: ['A walk'], 305: '1' } })
    expect(sent).toEqual([first, first])
  })
}

test('a survey that was changed meanwhile starts anew, with the answers that still fit', async ({ page, fault }) => {
  await page.setViewportSize(phoneSize)
  await start(page, sampleSurveys.pulse)
  await press(page, "I Don't Know", 'Yes')
  // An answer leads on by itself.
  await expect(page.getByLabel('What else should we know?')).toBeVisible()
  await press(page, 'Next', 'Submit Survey')
  // The route is set after the survey has loaded, so the first load is untouched and only the next
  // fetch brings the changed survey.
  await page.route(/GetSurveyInfo$/, async (route) => {
    const reply = (await (await route.fetch()).json()) as { payload: SurveyInfo }
    const added: SurveyQuestion = { SurveyQuestionID: 9, Question: 'And longer ones?', Type: 'text' }
    reply.payload.Pages[0]!.fields.push(added)
    // What the server notes of a question at each save makes it no other one.
    const saved = reply.payload.SurveyQuestions.map((each) => ({ ...each, FormerOptions: [] }))
    // The new question has to stand in the fields of its page as well as in this flat list, so
    // that the reply agrees with itself.
    reply.payload.SurveyQuestions = [...saved, added]
    await route.fulfill({ json: reply })
  })
  await fault({ service: 'Surveys\\SubmitSurvey', kind: 'refuse', message: 'Please start anew.' })
  await answerBox(page, 'Yes')
  await answerBox(page, 'OK')
  await expect(page.getByLabel('And longer ones?')).toBeVisible()
  // Both answers given before still fit and are kept, while the added question raises the total
  // from 3 to 4.
  await expect(page.getByText('2 of 4 answered')).toBeVisible()
})

test('with the keyboard open the field and its message are in sight', async ({ page, phone }) => {
  await page.setViewportSize(phoneSize)
  await signIn(page, 'member@example.com')
  await page.goto('/dashboard/')
  await expect(page.locator('#todo-card')).toBeVisible()
  // This plays a tap on a notification. The dashboard is awaited first, so that the app is up when
  // the tap arrives.
  await phone.send('pushTap', { actionId: 'tap', notification: { data: { target: `surveys/${surveyIDLong(sampleSurveys.assessment)}` } } })
  await press(page, 'Start')
  const weight = page.getByLabel('What do you weigh')
  await weight.focus()
  // Cutting the height from 844 to 400 stands in for the keyboard that covers the lower part of
  // the screen.
  await page.setViewportSize({ width: 390, height: 400 })
  // A lone 7 is under the limit of 60 and brings up the message; the 0 typed later makes it 70.
  await page.keyboard.type('7')
  await expect(weight).toBeInViewport({ ratio: 1 })
  await expect(page.getByText('Value must be more than 60')).toBeInViewport({ ratio: 1 })
  await page.keyboard.type('0')
  await page.getByLabel('your last physical').fill(dayjs().add(1, 'day').format('YYYY-MM-DD'))
  await expect(page.getByText('Please select a valid date')).toBeInViewport({ ratio: 1 })
  await page.getByLabel('How tall').fill('60')
  await expect(button(page, 'Next')).toBeDisabled()
  // Next was held back by tomorrow's date alone. Once the field is empty the page can be left, so
  // the date is optional.
  await page.getByLabel('your last physical').fill('')
  await press(page, 'Next')
  await expect(page.getByText('Do you use tobacco?')).toBeInViewport()
})

test('the compact survey is sent once however often it is answered, and the feedback dialog starts filled in', async ({ page, port }) => {
  const sent = submissions(page)
  await page.goto(`http://localhost:${port + 1}/sandbox/samples/?only=surveys`)
  await press(page, 'Dismiss a recommendation', 'Not right now')
  await expect(page.getByText('Completed: Take a walk')).toBeVisible()
  // A dispatched click does not wait for the button to be visible or enabled, so it stands for a
  // second answer that comes too late. The list of submissions below has to show the first answer
  // only.
  await button(page, 'I already do this').dispatchEvent('click')

  await press(page, 'Give feedback')
  await expect(page.getByLabel('Number of the review')).toHaveValue('42')
  await expect(page.getByLabel('Number of the review')).toBeDisabled()
  await expect(page.getByRole('dialog').locator('img')).toHaveCount(1)
  await page.getByLabel('What made it hard').fill('It is blurred.')
  await press(page, 'Next', 'Submit Feedback')
  await answerBox(page, 'Yes')
  await heading(page, 'Thank you')
  expect(sent.map(({ answers }) => answers)).toEqual([
    { 501: 'Not right now' },
    expect.objectContaining({ 601: 42, 603: 'It is blurred.' }),
  ])
})
