/*
 * Drives the forms that report an activity, from the first tap to the count of new reports on the
 * dashboard. A member is signed in before each test; `enter` and `send` then fill in and submit a
 * form, and `expectNew` reads how many reports were counted. Calls are held back, lost or refused
 * by routes, `heldCall` and the `fault` fixture, so that a test can act while a report is under
 * way. The last test runs twice, against two further ports.
 */
import type { Page } from '@playwright/test'
import type { AvailableActivities, IPAT } from '#contract/AddActivity'
import { dayjs, serverDay } from '#framework/dates'
import { units } from '../sandbox/data/units'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'
import { heldCall } from './waits'

/**
 * Without `exact` a name matches in part and in either case, so the dashboard's "Add activity"
 * would be found as well.
 */
const send = (page: Page) => page.getByRole('button', { name: 'Add Activity', exact: true })
/**
 * The amount is a text, so that a test can also enter what the form must refuse, such as '-5'. The
 * default date is worked out at each call, not once for the file. Sending is left to the caller.
 */
const enter = (page: Page, minutes: string, date = serverDay()) =>
  page
    .getByLabel('Duration')
    .fill(minutes)
    .then(() => page.getByLabel('When did this occur?').fill(date))

/** How many activities the member has added since the timeline was last open. */
async function expectNew(page: Page, count: number) {
  // This leaves the screen at hand, so a test calls it when it is done there.
  await page.goto('/dashboard/')
  await page.getByRole('button', { name: 'Menu' }).click()
  // The number follows the word directly, as in 'Timeline1'. A string has to match the whole text,
  // so a bare 'Timeline' proves that no number is shown.
  await expect(page.getByRole('listitem').filter({ hasText: 'Timeline' })).toHaveText(count ? `Timeline${count}` : 'Timeline')
}

test.beforeEach(({ page }) => signIn(page, 'member@example.com'))

test('three taps, a number and a date report an activity; an impatient tap reports none again', async ({ page }) => {
  await page.goto('/dashboard/')
  await page.getByRole('button', { name: 'Add activity' }).click()
  await page.getByRole('button', { name: 'Meditation' }).click()
  await page.getByLabel('Duration').fill('20')
  // The keys are digits alone, so the field itself has to bring them into the form that
  // serverDay() gives.
  await page.getByLabel('When did this occur?').pressSequentially(dayjs().format('MMDDYYYY'))
  await expect(page.getByLabel('When did this occur?')).toHaveValue(serverDay())
  await expect(page.getByRole('alert')).toHaveCount(0)
  // Set up before the click and awaited after it, so that the call cannot slip past.
  const held = heldCall(page, '**/AddReportActivity')
  // `force` skips the wait for a button that can be pressed, so the second click comes even if the
  // first has disabled it.
  await send(page).dblclick({ force: true })
  await (await held).continue()
  await expect(page).toHaveURL('/add-activity/done')
  // Back leads to the dashboard and not to the form, which could otherwise be sent again from the
  // history.
  await page.goBack()
  await expect(page).toHaveURL('/dashboard/')
  await expectNew(page, 1)
})

test('the form says what is wrong with an amount or a date', async ({ page }) => {
  await page.goto('/add-activity/self-report/6')
  const message = page.getByRole('alert')
  await page.getByLabel('Unit').selectOption('hours')
  await page.getByLabel('Duration').fill('3.5')
  await send(page).click()
  await expect(message).toHaveText('The amount of hours you entered is too large')
  // 3 hours pass where 3.5 did not, which shows as the complaint moves on to the missing date.
  await page.getByLabel('Duration').fill('3')
  await send(page).click()
  await expect(message).toHaveText('Please enter a date for this activity')
  // Month 02 and day 31 without a year: neither a whole date nor a day that exists.
  await page.getByLabel('When did this occur?').pressSequentially('0231')
  await send(page).click()
  await expect(message).toHaveText('Please enter a valid date')

  // Days counted from today: 1 is tomorrow, and -370 lies just beyond a year.
  const days = { 'You may not log activities in the future': 1, 'You may only report activities within the last year': -370 }
  for (const [text, fromToday] of Object.entries(days)) {
    await page.getByLabel('When did this occur?').fill(serverDay(dayjs().add(fromToday, 'day')))
    await send(page).click()
    await expect(message).toHaveText(text)
  }
  // With this activity an early day has another reason: 500 days ago the member was not yet
  // eligible, and the message says that instead of naming the last year.
  await page.goto('/add-activity/self-report/10')
  await page.getByLabel('When did this occur?').fill(serverDay(dayjs().add(-500, 'day')))
  await send(page).click()
  await expect(message).toHaveText('You may only report activities when you were eligible')
})

test('an amount that the field refuses is not sent as another', async ({ page }) => {
  await page.goto('/add-activity/self-report/6')
  await enter(page, '-5')
  await send(page).click()
  await expect(page.getByRole('alert')).toHaveText('Please enter 0 or more')
  await expect(page.getByLabel('Duration')).toBeFocused()
  // The message alone would not prove that nothing was sent; the count does.
  await expectNew(page, 0)
})

test('a report sent again after a lost reply counts once, whatever was looked at meanwhile, and says so; the next one counts', async ({
  page,
  fault,
}) => {
  const report = 'Meditation, 21 minutes'
  const box = page.getByRole('alertdialog')
  // Loads the form anew each time, so what is known of an earlier try cannot come from the memory
  // of the page.
  const sendOne = async () => {
    await page.goto('/add-activity/self-report/6')
    await enter(page, '21')
    await send(page).click()
  }
  // The report is recorded and only its reply goes missing, as the dashboard shows further down.
  await fault({ service: 'AddActivity\\AddReportActivity', kind: 'lost' })
  await sendOne()
  await expect(box).toContainText('We could not tell whether that worked.')
  await box.getByRole('button').click()
  await page.goto('/dashboard/')
  const latest = page.locator('#timeline-card').getByText(report)
  // The entry has to be on the screen, so that the member has really seen it before the second
  // try.
  await latest.scrollIntoViewIfNeeded()
  await expect(latest).toBeInViewport()

  // The same activity, amount and day as before, so this counts as the first report sent again.
  await sendOne()
  await expect(box).toContainText('This and your last try count as one activity. If you meant two, please add the other one again.')
  await box.getByRole('button').click()
  await expect(page).toHaveURL('/add-activity/done')
  // The repeat has been settled by now, so the same entries make a report of their own and no box
  // comes up.
  await sendOne()
  await expect(page).toHaveURL('/add-activity/done')
  await page.goto('/timeline/activities')
  // Three sendings make two entries: the first two share one, and the third has its own.
  await expect(page.getByText(report)).toHaveCount(2)
})

test('who goes back while a report is under way learns how it ended, and stays there', async ({ page }) => {
  await page.goto('/moreactivity')
  await page.getByRole('link', { name: 'Meditation' }).click()
  await enter(page, '20')
  const held = heldCall(page, '**/AddReportActivity')
  await send(page).click()
  // Resolves when the call has been made, so the step back happens while the report is really
  // under way.
  const report = await held
  await page.goBack()
  await expect(page.getByRole('link', { name: 'Meditation' })).toBeVisible()
  await report.continue()
  await expect(page.getByRole('alertdialog')).toContainText('Your activity was reported!')
  // A form that is still open goes on to /add-activity/done; whoever has left it gets the box and
  // is not taken away from the list.
  await expect(page).toHaveURL('/moreactivity')
})

test('a report under way holds back the next one of its activity alone', async ({ page }) => {
  // The executor below sets this at once, but TypeScript cannot see that, hence the empty function
  // to begin with.
  let goOn = () => {}
  const held = new Promise<void>((resolve) => (goOn = resolve))
  // Reports wait here until goOn() is called; later ones pass straight through, as the promise
  // stays resolved.
  await page.route('**/AddReportActivity', (route) => held.then(() => route.continue()))
  // Goes by the link within the app, because loading a page anew would break off the call under
  // way.
  const open = (activity: string) => page.getByRole('link', { name: activity }).click()
  await page.goto('/moreactivity')
  await open('Meditation')
  await enter(page, '20')
  await send(page).click()
  await page.goBack()
  await open('Drinking Water')
  await expect(send(page)).toBeEnabled()
  await page.goBack()
  await open('Meditation')
  await enter(page, '20')
  await expect(page.getByText('Your last report of this activity is still being sent.')).toBeVisible()
  // Enter submits a form without its button, so this way has to be held back too; the count of one
  // at the end shows that it was.
  await page.getByLabel('Duration').press('Enter')
  await expect(send(page)).toBeDisabled()
  goOn()
  await expect(page.getByRole('alertdialog')).toContainText('Your activity was reported!')
  await page.getByRole('alertdialog').getByRole('button').click()
  await expect(send(page)).toBeEnabled()
  await expectNew(page, 1)
})

test('a report that is refused after its form was left stands in the next one', async ({ page, fault }) => {
  let goOn = () => {}
  const held = new Promise<void>((resolve) => (goOn = resolve))
  await page.route('**/AddReportActivity', (route) => held.then(() => route.continue()))
  const open = () => page.getByRole('link', { name: 'Meditation' }).click()
  await page.goto('/moreactivity')
  await open()
  await enter(page, '20')
  // The call still waits at `held`, so the refusal reaches the app only after goOn(), when the
  // first form is long gone.
  await fault({ service: 'AddActivity\\AddReportActivity', kind: 'refuse', message: 'Not now.' })
  await send(page).click()
  await page.goBack()
  await open()
  await expect(page.getByText('is still being sent.')).toBeVisible()
  goOn()
  await expect(page.getByRole('alertdialog')).toContainText('Not now.')
  await page.getByRole('alertdialog').getByRole('button').click()
  // Nobody has typed into this form: the 20 comes from the refused report.
  await expect(page.getByLabel('Duration')).toHaveValue('20')
  // The report goes through with nothing entered again, so the date has come back as well.
  await send(page).click()
  await expect(page).toHaveURL('/add-activity/done')
})

test('a report that is entered again after the phone closed the app before its reply is recorded once', async ({ page, context }) => {
  await page.goto('/add-activity/self-report/6')
  await enter(page, '20')
  // `fetch` carries the report to the server, but no reply is handed to the page. It is therefore
  // recorded while the app still waits, which is the moment to close it.
  const done = new Promise<void>((resolve) => void page.route('**/AddReportActivity', (route) => route.fetch().then(() => resolve())))
  await send(page).click()
  await done
  await page.close()
  // A page of the same context shares storage and sign-in with the closed one, but not its memory,
  // much like an app started again. The route was the old page's, so this one gets its replies.
  const restarted = await context.newPage()
  await restarted.goto('/add-activity/self-report/6')
  await enter(restarted, '20')
  await send(restarted).click()
  await restarted.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click()
  await expect(restarted).toHaveURL('/add-activity/done')
  await expectNew(restarted, 1)
})

test('a log-out waits for a report on its way; one that hangs is recorded for nobody else', async ({ page, phone }) => {
  // Leaves a report on its way, asks for the log-out by a link opened on the phone, and returns
  // the held call, so that the caller decides how it ends.
  const logOut = async () => {
    await page.goto('/add-activity/self-report/6')
    await enter(page, '20')
    const held = heldCall(page, '**/AddReportActivity')
    await send(page).click()
    const report = await held
    await phone.send('urlOpen', { url: 'https://app.kestrova.test/logout' })
    await expect(page.getByText('Saving...')).toBeVisible()
    return report
  }
  const login = page.getByLabel('Email or ID')
  const box = page.getByRole('alertdialog')
  const slow = await logOut()
  await slow.continue()
  await expect(box).toContainText('Your activity was reported!')
  await expect(login).toBeVisible()
  // The count belongs to the member, who has to sign in again for it to be read.
  await signIn(page, 'member@example.com')
  await expectNew(page, 1)

  // This call is not let go, so the log-out stops waiting at some point and asks what to do.
  const hanging = await logOut()
  await expect(box).toContainText('What you sent last may not have been saved.')
  await box.getByRole('button', { name: 'Yes' }).click()
  await login.fill('ada.winter@example.com')
  await page.keyboard.press('Enter')
  await page.getByLabel('Password', { exact: true }).fill('kestrova')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('heading', { name: 'Hello Ada' })).toBeVisible()
  // Listens before the call is let go; a quick reply could otherwise be missed.
  const reply = page.waitForResponse('**/AddReportActivity')
  await hanging.continue()
  await reply
  // Ada is signed in now, and the late report of the member before her must not turn up in her
  // count.
  await expectNew(page, 0)
})

test('what was typed is there again after a look at the help, but not in a new form', async ({ page }) => {
  const entries = { Duration: '20', 'When did this occur?': serverDay() }
  // The keys are the labels of the fields, so one loop can compare them all with what was typed or
  // with nothing.
  const shows = async (isTyped: boolean) => {
    for (const [name, value] of Object.entries(entries)) await expect(page.getByLabel(name)).toHaveValue(isTyped ? value : '')
  }
  await page.goto('/moreactivity')
  await page.getByRole('link', { name: 'Meditation' }).click()
  await enter(page, '20')
  await page.getByRole('banner').getByRole('button', { name: 'Help' }).click()
  await expect(page).toHaveURL(/help/)
  await page.goBack()
  await shows(true)
  // Back from the help led to the same form in the history, with its entries. One more step back
  // and the link again open a new form, which starts empty.
  await page.goBack()
  await page.getByRole('link', { name: 'Meditation' }).click()
  await shows(false)
})

test('a link fills in today; only a tapped notification reports at once', async ({ page, phone }) => {
  await page.goto('/add-activity/self-report/6/true')
  await expect(page.getByLabel('When did this occur?')).toHaveValue(serverDay())
  // The address ends in /true like the target of the notification below, yet opening it only fills
  // in the day and sends nothing.
  await expectNew(page, 0)

  await phone.send('pushTap', { actionId: 'tap', notification: { data: { target: 'add-activity/self-report/6/true' } } })
  await expect(page).toHaveURL('/add-activity/done')
  await page.goBack()
  await expectNew(page, 1)
})

test('what a former plan had is reported for its days alone, with the amounts and the attestation that it asked for', async ({ page }) => {
  // Spelt like the field of the reply, so that the shorthand below can put it into an entry.
  const [today, LastDay] = [serverDay(), serverDay(dayjs().subtract(1, 'day'))]
  await page.route('**/AvailableActivityTypes', async (route) => {
    // The server's own reply is fetched and rewritten before the page gets it; the other parts of
    // it stay as they are.
    const response = await route.fetch()
    const reply = (await response.json()) as { payload: AvailableActivities }
    const all = reply.payload.ipats!
    const isWalk = ({ ActivityTypeID, BaseUnitID }: IPAT) => ActivityTypeID === 2 && BaseUnitID === units.mile
    const [AttestationQuestions] = Object.values(reply.payload.attestationQuestions!)
    // An empty list drops an entry. Those of type 2 come back with a last day and the attestation,
    // those of type 6 with a last day alone. Each is a copy, so the current entries in `all` stay
    // without one.
    const former = all.flatMap((each) => {
      if (each.ActivityTypeID === 2) return { ...each, LastDay, AttestationQuestions }
      return each.ActivityTypeID === 6 ? { ...each, LastDay } : []
    })
    // Type 6 is now offered only until yesterday. Type 2 is still offered, but without its miles,
    // which stand among the former entries alone.
    reply.payload.ipats = [...all.filter((each) => each.ActivityTypeID !== 6 && !isWalk(each)), ...former]
    await route.fulfill({ response, json: reply })
  })
  await page.goto('/add-activity/self-report/2')
  await enter(page, '20', today)
  const pledge = page.getByText('I have not used tobacco')
  // For today the current plan counts, which no longer has miles and asks for no attestation;
  // yesterday brings both back.
  await expect(page.getByLabel('Distance')).toBeHidden()
  await expect(pledge).toBeHidden()
  await enter(page, '25', LastDay)
  await page.getByLabel('Distance').fill('1')
  // The 25 was entered before the day brought in the second field, and has to outlast that change.
  await expect(page.getByLabel('Duration')).toHaveValue('25')
  await expect(pledge).toBeVisible()

  await page.goto('/moreactivity')
  // A former activity is marked in the list by "until" and its last day, which picks the right
  // item.
  await page.getByRole('listitem').filter({ hasText: 'until' }).getByRole('link', { name: 'Meditation' }).click()
  // Today is one day too late and is refused; the last day itself, entered next, is still
  // accepted.
  await enter(page, '20', today)
  await send(page).click()
  await expect(page.getByRole('alert')).toContainText('Your plan had this activity until')
  await enter(page, '20', LastDay)
  await send(page).click()
  await expect(page).toHaveURL('/add-activity/done')
})

test('a place can be chosen or typed', async ({ page }) => {
  await page.goto('/add-activity/method/1')
  await page.getByRole('button', { name: 'Manually Report It' }).click()
  const place = page.getByLabel('Choose or Enter the name of the Location')
  await place.fill('pool')
  await page.getByRole('option', { name: 'Harbor Pool' }).click()
  await expect(place).toHaveValue('Harbor Pool')
  // A name that is not in the list is taken as it stands and sent as the title.
  await place.fill('My garage')
  await page.getByLabel('When did this occur?').fill(serverDay())
  const sent = page.waitForRequest(/AddReportActivity/)
  await send(page).click()
  // Further fields in the body are ignored, but `properties` has to hold exactly one entry.
  expect((await sent).postDataJSON()).toMatchObject({
    properties: [{ BaseUnitID: 1, Value: 1, Title: 'My garage' }],
    reportingType: 'SelfReported',
  })
})

test('a link to an activity that is no longer offered leads to the dashboard, and Back past the link', async ({ page }) => {
  // Gives Back a place to land before the link is opened.
  await page.goto('/resources')
  await page.goto('/add-activity/self-report/99')
  await expect(page).toHaveURL(/dashboard/)
  await page.goBack()
  // Had the link stayed in the history, Back would have met it again and ended on the dashboard
  // once more.
  await expect(page).toHaveURL(/resources/)
})

test('one way to report opens at once, and Back does not stop at the list of ways', async ({ page }) => {
  await page.goto('/moreactivity')
  await page.getByRole('link', { name: 'Drinking Water' }).click()
  await expect(page.getByLabel('How many glasses?')).toBeVisible()
  // One step leads past the list of ways to the activities, so that list left no entry in the
  // history.
  await page.goBack()
  await expect(page.getByRole('link', { name: 'Drinking Water' })).toBeVisible()

  // Only administrators report this one. A mail's link may still lead to it.
  await expect(page.getByRole('link', { name: 'Health Fair' })).toHaveCount(0)
  await page.goto('/add-activity/method/13')
  await expect(page.getByRole('alertdialog')).toContainText('There is no way to report this activity. Please contact support.')
  // Activity 13 exists but has no way to report it, so a box explains that; 99 is not offered at
  // all and leads to the dashboard.
  await page.goto('/add-activity/method/99')
  await expect(page).toHaveURL(/dashboard/)
})

// The offsets are added to the base port: with 5000, the console is tested on 5001 and the
// embedded page on 5002.
for (const [where, offset] of Object.entries({ 'in the console': 1, 'on an embedded page': 2 })) {
  test.describe(where, () => {
    test.use({
      baseURL: async ({ baseURL, port }, use) => use(baseURL!.replace(String(port), String(port + offset))),
      viewport: { width: 1280, height: 800 },
    })

    test('a day of last month is picked from the calendar, and the report leads back to the activities', async ({ page, fault }) => {
      // Only the first request for the activities is refused, so the test has to pass the message
      // and "Try Again" before the list appears.
      await fault({ service: 'AddActivity\\AvailableActivityTypes', kind: 'refuse', message: 'Not now.' })
      await page.goto('/add-activity')
      await page.getByRole('button', { name: 'OK' }).click()
      await page.getByRole('button', { name: 'Try Again' }).click()
      await page.getByRole('button', { name: 'Drinking Water' }).click()
      await page.getByLabel('How many glasses?').fill('6')
      await page.getByRole('button', { name: 'Choose a day' }).click()
      await page.getByRole('button', { name: 'Previous month' }).click()
      // dayjs replaces letters and leaves digits alone, so in March this reads '15 February'. The
      // 15th exists in every month, and in January the year below goes back by one as well.
      await page.getByRole('button', { name: dayjs().subtract(1, 'month').format('15 MMMM') }).click()
      await expect(page.getByLabel('When did this occur?')).toHaveValue(dayjs().subtract(1, 'month').format('MM/15/YYYY'))
      expect(await seriousFaults(page)).toEqual([])
      await send(page).click()
      await expect(page.getByRole('alertdialog')).toContainText('Your activity was reported!')
      // Here the report ends in a box over the list of activities, not on /add-activity/done as on
      // the phone.
      await expect(page).toHaveURL('/add-activity')
    })
  })
}
