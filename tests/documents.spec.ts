/*
 * Drives the upload of documents and the entry of biometrics in a real browser and checks what
 * stays on the page, what is sent and what the member is told. A member is signed in before each
 * test, which then walks through numbered steps, where photos and answers belong to one
 * submission. Trouble is brought in by making a named service fail, or by holding a call open
 * while the member moves elsewhere. Both have to be arranged before the click that sends the call.
 * The tests for the phone, the console and the api build share their code and differ by port: the
 * given one, plus 1 and plus 2.
 */
import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { dayjs, serverDay, type Dayjs } from '#framework/dates'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'
import { heldCall } from './waits'

const picture = 'public/img/upload.png'
/**
 * The content defaults to the bytes of the name, so two files made with one name are equal in
 * content as well. Only a test about size has to pass a buffer of its own.
 */
const file = (name: string, mimeType = 'application/pdf', buffer = Buffer.from(name)) => ({ name, mimeType, buffer })
/**
 * `exact` counts for a plain string only: 'Submit' then matches the whole name, case included. A
 * pattern ignores it and needs its own anchors, as in /^Submit/.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const alert = (page: Page) => page.locator('dialog.message-box')
/**
 * Worked out once when the module loads, so the tests that fill it in share one day.
 */
const yesterday = dayjs().subtract(1, 'day')

/**
 * Waits for the text before pressing OK, so an alert with another message fails here. The wait
 * until the dialog is gone keeps a following call from reading this same alert again.
 */
async function closeAlert(page: Page, text: string | RegExp) {
  await expect(alert(page)).toContainText(text)
  await button(page, 'OK').click()
  await expect(alert(page)).toHaveCount(0)
}

/**
 * The wait for the file chooser starts before the click and is awaited after it; begun later, it
 * could miss the event. The button's name depends on whether there is a photo already, so the
 * pattern takes both wordings.
 */
async function addPhoto(page: Page, photo = picture) {
  const chooser = page.waitForEvent('filechooser')
  await button(page, /^Add (a|Another) Photo$/).click()
  await (await chooser).setFiles(photo)
}

/** The calls of the add-activity area from here on: the method, and what a JSON body holds. */
function noteCalls(page: Page) {
  // This array is handed out while the listener goes on pushing to it. Callers must empty it in
  // place, with `splice(0)` or `length = 0`, to count from a later moment.
  const calls: { method: string; sent: Record<string, unknown> }[] = []
  page.on('request', (request) => {
    // Takes the method from the address: '…AddActivity/AddDocActivityUpload' gives
    // 'AddDocActivityUpload'. Methods that don't begin with Add, such as AvailableActivityTypes,
    // are left out. A call is noted when it is sent, so one that fails afterwards counts too.
    const method = /AddActivity\/(Add\w+)/.exec(request.url())?.[1]
    if (method)
      calls.push({ method, sent: request.headers()['content-type'] === 'application/json' ? (request.postDataJSON() as never) : {} })
  })
  return calls
}

/**
 * `step` is the step that should show after the click, not the one being left. Waiting for it
 * keeps the following lines from acting on the old step.
 */
async function next(page: Page, step: number) {
  await button(page, 'Next Step').click()
  await expect(page.getByText(`Step ${step} of`)).toBeVisible()
}

test.beforeEach(({ page }) => signIn(page, 'member@example.com'))

for (const kind of ['refuse', 'lost'] as const) {
  test(`one of three photos fails (${kind}): one alert, nothing completed, and Submit sends them all again`, async ({ page, fault }) => {
    const calls = noteCalls(page)
    await page.goto('/add-activity/doc-upload/8')
    // The count is awaited after every photo, so the next chooser opens only once the last picture
    // is shown. Four are added and one is removed, which leaves the three that the title speaks
    // of.
    for (const count of [1, 2, 3, 4]) await addPhoto(page).then(() => expect(page.getByRole('img', { name: /^Photo/ })).toHaveCount(count))
    await button(page, 'Remove photo 2').click()
    await next(page, 2)
    // Going back and forth once more shows that the removal holds and that step 1 is not emptied
    // by leaving it.
    await page.goBack()
    await expect(page.getByRole('img', { name: /^Photo/ })).toHaveCount(3)
    await next(page, 2)
    // 'No' is an answer that bars the way: it brings the alert and disables the button, until
    // 'Yes' lifts both.
    await page.getByLabel('No', { exact: true }).check()
    await expect(page.getByRole('alert')).toHaveText('We can only accept documents that show your name.')
    await expect(button(page, 'Next Step')).toBeDisabled()
    await page.getByLabel('Yes').check()
    await next(page, 3)
    await page.getByLabel('Which date').fill(serverDay(yesterday))

    await fault({ service: 'AddActivity\\AddDocActivityUpload', kind })
    await button(page, /^Submit/).click()
    await closeAlert(page, 'Sorry, there was a problem uploading your')
    // One call opens the submission and one follows for each of the three photos. There is no
    // AddDocActivityComplete, because a failed photo must keep the whole from being completed.
    const sendingAll = ['AddDocActivity', ...Array<string>(3).fill('AddDocActivityUpload')]
    // `splice(0)` returns the calls of the first attempt and empties the list at once, so the
    // check after the second attempt sees only its own.
    expect(calls.splice(0).map(({ method }) => method)).toEqual(sendingAll)

    // `force` skips Playwright's own wait for a button that can be clicked, so the second click is
    // made even when the first has already blocked it. The five calls expected below prove that a
    // double click sends one set.
    await button(page, /^Submit/).dblclick({ force: true })
    await closeAlert(page, 'We will review and credit your account if they qualify.')
    expect(calls.map(({ method }) => method)).toEqual([...sendingAll, 'AddDocActivityComplete'])
    // The first call is skipped, as the envelope is looked for in the later ones only. Three
    // uploads and the completion must name the same envelope, hence four times 104.
    expect(calls.slice(1).map(({ sent }) => sent.employeeDocEnvelopeID)).toEqual([104, 104, 104, 104])
    await expect(page.getByText('Your submission is under review')).toHaveCount(1)
    // A picture kept as a data URL in either storage or in the history entry would show up in this
    // text.
    expect(await page.evaluate(() => JSON.stringify([localStorage, sessionStorage, history.state]))).not.toContain('data:image')

    // The entry behind the finished submission is its first step, and it has to be empty: the
    // button offers 'a' photo, not 'another'.
    await page.goBack()
    await expect(page).toHaveURL('/add-activity/doc-upload/8')
    await expect(button(page, 'Add a Photo')).toBeVisible()
  })
}

test('a step that can not load leaves the photos and answers before it', async ({ page, phone, fault }) => {
  await page.goto('/add-activity/doc-upload/8')
  await addPhoto(page)
  await next(page, 2)
  await page.getByLabel('Yes').check()
  // Step 3 is reached forwards from step 2, then steps 2 and 1 by going back, so loading fails
  // once on the way to each of them. 'Try Again' must then show the step that was wanted, not the
  // one before.
  for (const step of [3, 2, 1]) {
    // What may be reported is known for ten minutes.
    await phone.send('timePasses', { minutes: 11 })
    // The add button asks for the same as the step does.
    await fault({ service: 'AddActivity\\AvailableActivityTypes', kind: 'status', times: 2 })
    await (step === 3 ? button(page, 'Next Step').click() : page.goBack())
    await button(page, 'Try Again').click()
    await expect(page.getByText(`Step ${step} of`)).toBeVisible()
  }
  // Three failed loads later, the photo of step 1 and the answer of step 2 must both be there
  // still.
  await expect(page.getByRole('img', { name: /^Photo/ })).toHaveCount(1)
  await next(page, 2)
  await expect(page.getByLabel('Yes')).toBeChecked()
})

test('who goes back during the upload sends it only once, is told of its end, and begins anew', async ({ page }) => {
  await page.goto('/add-activity/doc-upload/8')
  await addPhoto(page)
  await next(page, 2)
  await page
    .getByLabel('Yes')
    .check()
    .then(() => next(page, 3))
  await page.getByLabel('Which date').fill(serverDay(yesterday))
  // The hold is set before Submit; the completion is then caught on its way and stays unanswered
  // until `continue`. Everything between the two happens during the upload.
  const held = heldCall(page, /AddDocActivityComplete/)
  await button(page, /^Submit/).click()
  const completion = await held
  await page.goBack()
  await expect(page.getByText('Step 2 of')).toBeVisible()
  await next(page, 3)
  // The second Submit must not send anything new: it only brings the notice that the first is
  // still on its way.
  await button(page, /^Submit/).click()
  await closeAlert(page, 'still being uploaded')
  await page.goBack()
  await expect(page.getByText('Step 2 of')).toBeVisible()
  // The member stands on step 2 when the reply arrives, and the message has to reach them there.
  await completion.continue()
  await closeAlert(page, 'has been submitted.')
  // The finished submission has taken its photos along, so 'Next Step' on step 2 leads to step 1
  // instead of step 3.
  await next(page, 1)
  await expect(button(page, 'Add a Photo')).toBeVisible()
})

test('a photo that is added during an upload waits for the next one', async ({ page }) => {
  await page.goto('/moreactivity')
  // Entering by the link leaves the list of activities in the history, which the three steps back
  // further down rely on.
  const open = () => page.getByRole('link', { name: 'Annual Physical' }).click()
  await open()
  await addPhoto(page)
  await next(page, 2)
  await page.getByLabel('Yes').check()
  await next(page, 3)
  await page.getByLabel('Which date').fill(serverDay(yesterday))
  const held = heldCall(page, /AddDocActivityComplete/)
  await button(page, /^Submit/).click()
  const completion = await held
  // The number in the address counts from zero: step 3 lies at 8/2, so going back passes 8/1 (step
  // 2) and 8 (step 1) before the list. Each address is awaited before the next step back, lest two
  // of them run into one.
  for (const place of [/8\/1$/, /8$/, /moreactivity$/]) await page.goBack().then(() => expect(page).toHaveURL(place))
  await open()
  await addPhoto(page, 'public/img/devices.png')
  // The photo under way and the new one stand side by side. Once the upload has ended, only the
  // one it did not include may remain.
  await expect(page.getByRole('img', { name: /^Photo/ })).toHaveCount(2)
  await completion.continue()
  await closeAlert(page, 'has been submitted.')
  await expect(page.getByRole('img', { name: /^Photo/ })).toHaveCount(1)
})

test('photos whose upload fails after its steps were left are there again', async ({ page, fault }) => {
  await page.goto('/moreactivity')
  await page.getByRole('link', { name: 'Annual Physical' }).click()
  await addPhoto(page)
  await next(page, 2)
  await page.getByLabel('Yes').check()
  await next(page, 3)
  await page.getByLabel('Which date').fill(serverDay(yesterday))
  const held = heldCall(page, /AddDocActivityUpload/)
  // The hold and the fault concern the same call. It waits first, so the member can leave, and is
  // refused only after `continue`.
  await fault({ service: 'AddActivity\\AddDocActivityUpload', kind: 'refuse' })
  await button(page, /^Submit/).click()
  const upload = await held
  for (const place of [/8\/1$/, /8$/, /moreactivity$/]) await page.goBack().then(() => expect(page).toHaveURL(place))
  await upload.continue()
  // The failure is told on the list of activities, though the steps that began the upload are no
  // longer open.
  await closeAlert(page, 'Sorry, there was a problem uploading your')
  await page.getByRole('link', { name: 'Annual Physical' }).click()
  await expect(page.getByRole('img', { name: /^Photo/ })).toHaveCount(1)
  await next(page, 2)
  await expect(page.getByLabel('Yes')).toBeChecked()
})

test('photos that fail while another activity’s are chosen stay with their own', async ({ page, fault }) => {
  await page.goto('/moreactivity')
  const open = (activity: string) => page.getByRole('link', { name: activity }).click()
  // A locator is looked up anew at every use, so this one can be declared before any photo exists
  // and serves all the visits below.
  const photos = page.getByRole('img', { name: /^Photo/ })
  await open('Annual Physical')
  await addPhoto(page)
  await next(page, 2)
  await page.getByLabel('Yes').check()
  await next(page, 3)
  await page.getByLabel('Which date').fill(serverDay(yesterday))
  const held = heldCall(page, /AddDocActivityUpload/)
  await fault({ service: 'AddActivity\\AddDocActivityUpload', kind: 'refuse' })
  await button(page, /^Submit/).click()
  const upload = await held
  for (const place of [/8\/1$/, /8$/, /moreactivity$/]) await page.goBack().then(() => expect(page).toHaveURL(place))

  await open('Running Shoes')
  // 'Add a Photo' is the wording for an empty submission, which proves that the other activity's
  // photo does not show here.
  await expect(button(page, 'Add a Photo')).toBeVisible()
  await page.goBack()
  await open('Annual Physical')
  // A different picture is needed, because the last check tells the two documents apart by their
  // content.
  await addPhoto(page, 'docs/kestrova.png')
  await expect(photos).toHaveCount(2)
  await upload.continue()
  await closeAlert(page, 'Sorry, there was a problem uploading your')
  // Still two: the photo that comes back after the failure must not be added to a list that shows
  // it already.
  await expect(photos).toHaveCount(2)
  // Noting starts only now, so the refused upload does not count. The steps pass without new
  // answers, because the old ones were kept.
  const calls = noteCalls(page)
  await next(page, 2)
  await next(page, 3)
  await button(page, /^Submit/).click()
  await closeAlert(page, 'have been submitted.')
  // Calls without `uploaddoc` add nothing to the set. A size of 2 means that both pictures went
  // out, not one of them twice.
  expect(new Set(calls.flatMap(({ sent }) => sent.uploaddoc ?? []))).toHaveProperty('size', 2)
})

test('who leaves a later step by the menu of the console goes on with the same file and answers', async ({ page, port }) => {
  await page.setViewportSize({ width: 1280, height: 800 })
  await page.goto(`http://localhost:${port + 1}/add-activity/doc-upload/8`)
  await page.locator('#uploadDocs').setInputFiles(file('proof.pdf'))
  await next(page, 2)
  await page.getByLabel('Yes').check()
  await next(page, 3)
  const goTo = (name: string) => page.getByRole('link', { name, exact: true }).first().click()
  // Waiting for the timeline first makes sure that the steps were really left before they are
  // opened again.
  const begin = async () => {
    await expect(page).toHaveURL(/timeline/)
    await goTo('Add Activity')
    await button(page, 'Annual Physical').click()
  }
  // Leaving from step 3 asks nothing, and the file and answers wait for a return. Leaving from
  // step 1, further down, asks first, and 'Yes' throws them away.
  await goTo('Timeline')
  await begin()
  await expect(page.getByText('proof.pdf')).toBeVisible()
  await next(page, 2)
  await expect(page.getByLabel('Yes')).toBeChecked()

  await button(page, 'Back').click()
  await expect(page.getByText('Step 1 of')).toBeVisible()
  await goTo('Timeline')
  await expect(alert(page)).toContainText('will be lost')
  await button(page, 'Yes').click()
  await begin()
  await expect(page.getByText('Select one or more')).toBeVisible()
  await expect(page.getByText('proof.pdf')).toHaveCount(0)
})

test('a submission begins empty and is not left by mistake, a later step without documents leads to the first, and a refused camera is explained', async ({
  page,
  phone,
}) => {
  // The address asks for step 3, but nothing has been chosen yet, so it must fall back to the
  // first step.
  await page.goto('/add-activity/doc-upload/9/2')
  await expect(page).toHaveURL('/add-activity/doc-upload/9')
  await addPhoto(page)
  await next(page, 2)
  // Starts the activity through the app's own navigation, without a page load that would clear the
  // memory anyway. The photo just added must be gone all the same, so 'Next Step' is disabled
  // again.
  await page.evaluate(() => globalThis.kestrovastate!.go('app.addactivitydocupload', { activitytypeid: 9 }))
  await expect(button(page, 'Add a Photo')).toBeVisible()
  await expect(button(page, 'Next Step')).toBeDisabled()
  await addPhoto(page)
  const photo = page.getByRole('img', { name: /^Photo/ })
  await expect(photo).toBeVisible()
  await page.goBack()
  // 'No' cancels the step back, and the photo has to survive the question.
  await page.getByRole('alertdialog').filter({ hasText: 'will be lost' }).getByRole('button', { name: 'No' }).click()
  await expect(photo).toBeVisible()

  await phone.answers({ camera: 'photosRefused' })
  await page.reload()
  await button(page, 'Add a Photo').click()
  await expect(alert(page)).toContainText('we do not have permission to get your photos')
})

// The position in the list is added to the port: 0 for the phone, 1 for the console, 2 for the api
// build.
for (const [offset, build] of ['phone', 'console', 'api build'].entries()) {
  test(`the ${build} asks a question of each kind, and a broken connection loses no answer`, async ({ page, port, fault }) => {
    const isPhone = build === 'phone'
    const calls = noteCalls(page)
    const field = page.locator('#docAnswer')
    const answer = (text: string, step: number) => field.fill(text).then(() => next(page, step))
    // The phone's field takes a date like 2031-01-31, the other two one like 01/31/2031.
    const written = (day: Dayjs) => day.format(isPhone ? 'YYYY-MM-DD' : 'MM/DD/YYYY')
    await page.goto(`http://localhost:${port + offset}/add-activity/doc-upload/14`)
    await (isPhone ? addPhoto(page) : page.locator('#uploadDocs').setInputFiles(file('invoice.pdf')))
    await next(page, 2)
    await page
      .getByLabel('Yes')
      .check()
      .then(() => next(page, 3))
    await page
      .getByLabel('Two weeks')
      .check()
      .then(() => next(page, 4))
    // The limit lies between two neighboring days: 415 days ago is refused, and 414 days ago is
    // accepted below. A date two days ahead only brings a 'Heads up'.
    await field.fill(written(dayjs().subtract(415, 'day')))
    await expect(page.getByRole('alert')).toContainText('a date on which you were in the program')
    await field.fill(written(dayjs().add(2, 'day')))
    await expect(page.getByText('Heads up')).toBeVisible()
    await answer(written(dayjs().subtract(414, 'day')), 5)
    // 1250.5 is above the limit of 1,000 dollars, while 49.5 shows that cents are allowed.
    await field.fill('1250.5')
    await expect(page.getByRole('alert')).toHaveText('Please enter 1,000 dollars at most.')
    await answer('49.5', 6)
    // Typed key by key, because the field has to drop the dot and the 'e' as they come. What is
    // left is 12, the number expected among the answers below, not 100. Enter then has to lead on
    // as the button does.
    await field.pressSequentially('1.e2')
    await field.press('Enter')
    await expect(page.getByText('Step 7 of 9')).toBeVisible()
    if (isPhone) {
      await field.fill(written(yesterday))
      await button(page, 'Add Another Date').click()
      await page.getByLabel('Date 2', { exact: true }).fill(serverDay())
    } else {
      await field.click()
      // The later day is picked first. Keeping only text inside a button passes over the same
      // number where it is not a day to choose.
      for (const day of ['2', '1'])
        await page.locator('.q-date__calendar-item').getByText(day, { exact: true }).and(page.locator('button *')).click()
      // The calendar must be gone before the accessibility check, which would otherwise judge the
      // page with it open.
      await button(page, 'Done').click()
      await expect(page.locator('.q-date')).toHaveCount(0)
    }
    expect(await seriousFaults(page, 'main')).toEqual([])
    await next(page, 8)
    await answer('Ines', 9)
    await field.fill('Riverside Yoga')

    // Each of the two calls fails once, so the first two submits end in an alert. The third has to
    // succeed without any answer being entered again.
    for (const method of ['AddDocActivity', 'AddDocActivityComplete']) {
      await fault({ service: `AddActivity\\${method}`, kind: 'status' })
      await button(page, 'Submit invoice').click()
      await closeAlert(page, 'try again.')
    }
    await button(page, 'Submit invoice').click()
    await closeAlert(page, 'Your invoice has been submitted.')
    await expect(page).toHaveURL(isPhone ? /dashboard/ : /add-activity$/)
    // The answers of steps 2 to 9 in their order: eight values, the first for 'Yes', the second
    // for 'Two weeks'. The dates of step 7 go out as a list from the phone and as one text with
    // commas from the others.
    const given = [
      1,
      150501,
      expect.any(String),
      49.5,
      12,
      isPhone ? [expect.any(String), expect.any(String)] : expect.stringContaining(','),
      'Ines',
      'Riverside Yoga',
    ]
    // AddDocActivity went out more than once because of the failures, so the last one is compared.
    // Further fields may be present, but the number of answers has to be the same.
    expect(calls.findLast(({ method }) => method === 'AddDocActivity')!.sent.answerGroups).toMatchObject([
      { Answers: given.map((Answer: unknown) => ({ Answer })) },
    ])
  })
}

test('the console waits until refused files are removed, and removes one of two files of a name', async ({ page, port }) => {
  await page.goto(`http://localhost:${port + 1}/add-activity/doc-upload/9`)
  // Refused for different reasons: a text file, an image type that can't be read, and a size of
  // 20,000,001 bytes, one more than 20 MB.
  const refused = [
    file('notes.txt', 'text/plain'),
    file('scan.tiff', 'image/tiff'),
    file('huge.pdf', 'application/pdf', Buffer.alloc(20_000_001)),
  ]
  await page.locator('#uploadDocs').setInputFiles([file('receipt.pdf'), file('receipt.pdf'), ...refused])
  // A list of texts must match the alerts in number and order, so there have to be exactly four.
  await expect(page.getByRole('alert')).toContainText(['too large (>20mb)', 'Only images', 'cannot read this type', 'larger than 20 MB'])
  for (const { name } of refused) {
    // Checked before every removal, so a single refused file that remains is enough to block the
    // way.
    await expect(button(page, 'Next Step')).toBeDisabled()
    await button(page, `Remove ${name}`).click()
  }
  // Both receipts have the same name and content, so a removal that looks for either would take
  // the two at once.
  await button(page, 'Remove receipt.pdf').first().click()
  await expect(button(page, 'Remove receipt.pdf')).toHaveCount(1)
  await next(page, 2)
  // The answer is only there to be found again after another file has been added on step 1.
  await page.locator('#docAnswer').fill('01/02/2099')
  await button(page, 'Back').click()
  await page.locator('#uploadDocs').setInputFiles(file('other.pdf'))
  await next(page, 2)
  await expect(page.locator('#docAnswer')).toHaveValue('01/02/2099')
})

for (const isChanged of [false, true]) {
  test(`a completion whose reply is lost leaves one submission${isChanged ? ', also with another answer' : ''}`, async ({
    page,
    fault,
  }) => {
    const calls = noteCalls(page)
    await page.goto('/add-activity/doc-upload/8')
    await addPhoto(page)
    await next(page, 2)
    await page.getByLabel('Yes').check()
    await next(page, 3)
    await page.getByLabel('Which date').fill(serverDay(yesterday))
    // The completion takes effect but its reply never arrives, so the page can't know the outcome
    // and must say so.
    await fault({ service: 'AddActivity\\AddDocActivityComplete', kind: 'lost' })
    await button(page, /^Submit/).click()
    await closeAlert(page, 'We could not tell whether that worked.')

    // Emptied in place, so that only the second attempt is counted.
    calls.length = 0
    // Sent again unchanged, the submission needs just the completion and is reported as done. With
    // another date, the member learns that the first one went through, and the new date stays in
    // the field. Either way the dashboard shows one entry.
    if (isChanged) await page.getByLabel('Which date').fill(serverDay())
    await button(page, /^Submit/).click()
    await closeAlert(page, isChanged ? 'did go through' : 'has been submitted')
    if (isChanged) await expect(page.getByLabel('Which date')).toHaveValue(serverDay())
    else expect(calls.map(({ method }) => method)).toEqual(['AddDocActivityComplete'])
    await page.goto('/dashboard')
    await expect(page.getByText('Your submission is under review')).toHaveCount(1)
  })
}

test('biometrics changed after a lost reply make no second set', async ({ page, fault }) => {
  await page.goto('/add-biometric')
  await button(page, 'Body Measurements').click()
  await page.getByLabel('When was this').fill(serverDay())
  await fault({ service: 'AddActivity\\AddReportBiometric', kind: 'lost' })
  // Keys that look like whole numbers come in rising order, and as text, which `fill` needs. So
  // 151 meets the lost reply, and 152, a changed weight, is told that the first set went through.
  for (const [weight, told] of Object.entries({ 151: 'could not tell', 152: 'did go through' })) {
    await page.getByLabel('Weight').fill(weight)
    await button(page, 'Add Biometric').click()
    await closeAlert(page, told)
  }
})

test('biometrics are entered by hand in a unit of one’s choice, and survive a broken connection', async ({ page, fault }) => {
  const calls = noteCalls(page)
  await page.goto('/add-biometric')
  await button(page, 'Body Measurements').click()
  await page.getByLabel('When was this').fill(serverDay(dayjs().add(1, 'day')))
  await expect(page.getByRole('alert')).toHaveText('You may not log biometrics in the future')
  await page.getByLabel('When was this').fill(serverDay())
  await button(page, 'Add Biometric').click()
  // An empty form may be sent but is answered with a request for a value, whereas a negative
  // weight below disables the button.
  await closeAlert(page, 'Please enter at least one value.')
  await page.getByLabel('Weight').fill('-1')
  await expect(button(page, 'Add Biometric')).toBeDisabled()
  await page.getByLabel('Weight').fill('72.5')
  await page.getByLabel('Unit').first().selectOption('kilograms')
  // Zero is a value and not an empty field, so it has to be sent as 0.
  await page.getByLabel('Body Mass Index').fill('0')
  expect(await seriousFaults(page, 'main')).toEqual([])

  await fault({ service: 'AddActivity\\AddReportBiometric', kind: 'lost' })
  await button(page, 'Add Biometric').click()
  await closeAlert(page, 'We could not tell whether that worked.')
  await button(page, 'Add Biometric').click()
  await closeAlert(page, 'Your biometric was reported!')
  await expect(page).toHaveURL('/add-biometric')
  // `String` makes a text of a missing entry too, as `toMatch` accepts nothing else.
  expect(await page.evaluate(() => String(history.state.back))).not.toMatch(/self-report/)
  // The repeat must carry the `draftKey` of the send whose reply was lost; the same key marks both
  // as one entry. The weight goes out as entered, 72.5 with the chosen unit, and the index, which
  // has none, with null.
  expect(calls.at(-1)!.sent).toMatchObject({
    draftKey: expect.stringMatching(String(calls.at(-2)!.sent.draftKey)),
    whenOccur: serverDay(),
    biometrics: [
      { BiometricTypeID: 9, Value: 72.5, OriginalBaseUnitID: 41 },
      { BiometricTypeID: 11, Value: 0, OriginalBaseUnitID: null },
    ],
  })
})

for (const [offset, build] of ['phone', 'console', 'api pages'].entries()) {
  test(`the biometric form is downloaded and sent from the ${build}, and shows on the dashboard`, async ({ page, port, fault }) => {
    await page.goto(`http://localhost:${port + offset}/add-biometric`)
    // As with the file chooser, the wait has to begin before the click that starts the download.
    const download = page.waitForEvent('download')
    await button(page, 'Download a Biometric Form Template').click()
    // Read as latin1, every byte becomes one character, so a binary file can be searched as text.
    // The `s` flag lets the pattern run across line breaks from the first bytes to the name.
    expect(readFileSync(await (await download).path(), 'latin1')).toMatch(/^%PDF.*Maya Lindqvist/s)

    await page.getByRole('link', { name: 'Upload a Biometric Form' }).click()
    await expect(button(page, 'Submit')).toBeDisabled()
    await (build === 'phone' ? addPhoto(page) : page.locator('#uploadDoc').setInputFiles(picture))
    await fault({ service: 'AddActivity\\AddDocBiometric', kind: 'status' })
    await button(page, 'Submit').click()
    await closeAlert(page, 'We could not tell whether that worked.')
    // The form whose outcome is unknown still counts as unsent: going back asks, and 'No' keeps
    // the file for the second Submit.
    await page.goBack()
    await page.getByRole('alertdialog').filter({ hasText: 'will be lost' }).getByRole('button', { name: 'No' }).click()
    await button(page, 'Submit').click()
    await closeAlert(page, 'Your form has been submitted.')
    // The api pages have no dashboard of their own.
    await page.goto(`http://localhost:${port + Math.min(offset, 1)}/dashboard/`)
    await expect(page.getByText('Your biometric form is under review')).toBeVisible()
  })
}
