/*
 * Runs events through their whole life at the desk of an admin or staff: creating, inviting,
 * editing, canceling, repeating and duplicating. Members then look at the result from their own
 * side, some in a second session beside the first. Much of it is about unsaved changes: what waits
 * for a return, what a question throws away, and what a colleague's save replaces. Occurrences are
 * addressed by their number in the form, and dates are counted in days from today, with negative
 * numbers for the past.
 */
import type { Locator, Page } from '@playwright/test'
import dayjs from 'dayjs'
import { personByEmail } from '../sandbox/data/people'
import { seriousFaults } from './axe'
import { answer, button, desk, meanwhile, openTab } from './challenge-pages'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'
import { heldCall, lateReply } from './waits'

/**
 * Without `exact`, the short name 'to' would also match any field that has these letters in its
 * name.
 */
const field = (place: Page | Locator, name: string) => place.getByRole('textbox', { name, exact: true })
const occurrence = (page: Page, number: number) => page.getByRole('group', { name: `Occurrence ${number}` })
const inDays = (days: number, pattern = 'MMM D, YYYY') => dayjs().add(days, 'day').format(pattern)
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })
const toPage = (page: Page, name: string) => page.getByRole('navigation').getByRole('link', { name }).click()
const rows = (page: Page) => page.getByRole('article').getByRole('listitem')

/**
 * 'to' is filled last because a change of 'From' moves the end along and would overwrite it.
 */
async function setTime(place: Page | Locator, days: number, end = '11:00 am') {
  await field(place, 'From').fill(`${inDays(days)} 10:00 am`)
  await field(place, 'to').fill(`${inDays(days)} ${end}`)
}

async function enter(page: Page, who: string, address: string) {
  await signIn(page, `${who}@example.com`)
  await page.goto(address)
}

/**
 * Opens the editor of one event as admin, or as staff with two more cookies. These are bound to
 * the desk's address and have to be set before the sign-in and the first page load.
 */
async function editYoga(page: Page, port: number, asStaff = false) {
  const origin = await desk(page, port)
  const cookies = { kvsuperadmin: '1', ai: personByEmail('admin@example.com')!.EncryptedEmployeeID! }
  if (asStaff) await page.context().addCookies(Object.entries(cookies).map(([name, value]) => ({ name, value, url: origin })))
  await enter(page, asStaff ? 'staff' : 'admin', `${origin}/events/edit/lunchtime-yoga`)
}

test('an event with two times is created once for one member, who books one', async ({ page, port, fault }) => {
  await enter(page, 'admin', `${await desk(page, port)}/events`)
  await button(page, 'Create New Event').click()
  await expect(field(page, 'Contact')).toHaveValue('Andre Okafor')
  await button(page, 'Next Step: Invite').click()
  // The texts must match in number and order. Contact is not among them, as it comes filled in
  // with the admin's own name.
  await expect(page.getByText(/is required$/)).toHaveText(['Title is required', 'Event Type is required', 'Location is required'])
  await field(page, 'Event Title').fill('Desk stretches')
  await page.getByRole('combobox', { name: 'Event Type' }).selectOption('Class')
  await field(page, 'Location').fill('Roof')
  // The unsaved event has to outlast a visit to two other pages and a step back, since the form is
  // opened anew afterwards.
  await toPage(page, 'Events')
  await expect(page.getByRole('link', { name: 'Flu shots' })).toBeVisible()
  await toPage(page, 'Resources')
  await expect(page.getByRole('link', { name: 'Flu shots' })).toBeHidden()
  await page.goBack()
  await button(page, 'Create New Event').click()
  await expect(field(page, 'Event Title')).toHaveValue('Desk stretches')
  // Ends at 9:00 but starts at 10:00. Enter and the move to another field finish the entry before
  // the message is looked for.
  await setTime(page, 3, '9:00 am')
  await field(page, 'to').press('Enter')
  await field(page, 'Contact').focus()
  await expect(page.getByText('End date must be after start date')).toBeVisible()
  await setTime(page, 3)
  await page.getByLabel('This event has multiple occurrences').check()
  await field(occurrence(page, 1), 'Title').fill('Neck')
  await button(page, 'Add a new event occurrence').click()
  await setTime(occurrence(page, 2), 4)
  // With two times in the form there is no way back to a one-time event.
  await expect(page.getByLabel('This is a one-time event')).toBeDisabled()
  expect(await seriousFaults(page, 'main')).toEqual([])
  await button(page, 'Next Step: Invite').click()

  await field(page, 'Invitation Date').fill(inDays(-1))
  await page.getByLabel('Invite Specific People').check()
  await page.getByRole('searchbox', { name: 'Search' }).last().fill('member@example.com')
  await page.getByRole('checkbox', { name: 'Maya Lindqvist' }).check()
  await button(page, 'Next Step: Preview').click()
  await expect(rows(page)).toHaveCount(2)
  // The first save loses its reply and the second is sent after it, so the event could easily
  // exist twice. The count of one link further down rules that out.
  await fault({ service: 'Events\\EventSeriesSave', kind: 'lost' })
  await button(page, 'Create Event').click()
  await answer(page, 'OK')
  // Who goes back before the answer stays there.
  const held = heldCall(page, '**/EventSeriesSave')
  await button(page, 'Create Event').click()
  const save = await held
  await page.goBack()
  await expect(button(page, 'Create New Event')).toBeVisible()
  // The reply is let through only after the page was left, and then awaited. It must neither take
  // the admin away from the list nor leave the old entries in the form, whose title is empty at
  // the next visit.
  await save.continue()
  await lateReply(page, save.request())
  await expect(page.getByRole('link', { name: 'Desk stretches' })).toHaveCount(1)
  await button(page, 'Create New Event').click()
  await expect(field(page, 'Event Title')).toHaveValue('')

  await enter(page, 'devices', '/events')
  // An event that everyone can see is awaited first. Otherwise the missing link could just mean
  // that the list hasn't loaded yet.
  await expect(page.getByRole('link', { name: 'Flu shots' })).toBeVisible()
  await expect(page.getByRole('link', { name: 'Desk stretches' })).toBeHidden()
  await enter(page, 'member', '/events')
  await page.getByRole('link', { name: 'Desk stretches' }).click()
  await button(page, 'Register').click()
  // Only the second time is booked, so the first must stay at 0 attending.
  await rows(page).last().getByRole('button', { name: 'Attending', exact: true }).click()
  await expect(rows(page)).toHaveText([/0 attending/, /1 attending/])
})

test('a finished series runs again on new dates, and stays as it was; so does a new event that was begun', async ({ page, port }) => {
  await enter(page, 'admin', `${await desk(page, port)}/events`)
  await button(page, 'Create New Event').click()
  // This second draft runs through the whole test: 'Begun' must still be in the form for new
  // events at the end, untouched by the repeated series.
  await field(page, 'Event Title').fill('Begun')
  await toPage(page, 'Events')
  await button(page, 'See Completed Events').click()
  await page.getByRole('link', { name: 'Back school' }).click()
  await button(page, 'Run This Event Again').click()
  // The changed title is left unsaved, to show that the repeat of a series keeps a draft of its
  // own.
  await field(page, 'Event Title').fill('Back school again')
  await toPage(page, 'Events')
  await button(page, 'See Completed Events').click()
  await page.getByRole('link', { name: 'Back school' }).click()
  await button(page, 'Run This Event Again').click()
  await expect(field(page, 'Event Title')).toHaveValue('Back school again')
  await button(page, 'Next Step: Invite').click()
  // The repeat starts with the old times, which lie in the past, so the step can't be left before
  // they are replaced.
  await expect(page.getByText('This time has already ended.').first()).toBeVisible()
  // Occurrences 1, 2 and 3 are moved to 2, 3 and 4 days from today.
  for (const number of [1, 2, 3]) await setTime(occurrence(page, number), number + 1)
  await button(page, 'Next Step: Invite').click()
  // It was 20 days before the first time.
  await expect(field(page, 'Invitation Date')).toHaveValue(new RegExp(inDays(2 - 20)))
  // The first time is now 2 days ahead, so an invitation 20 days before it falls 18 days back. A
  // pattern is used for this, so the field may hold more than the date.
  await button(page, 'Next Step: Preview').click()
  await button(page, 'Create Event and Edit Advanced Options').click()
  await expect(field(page, 'Event Name')).toHaveValue('Back school again')
  await button(page, 'Remove Occurrence 3').click()
  // Occurrence 1 is put on yesterday and 2 on the day before, so no time is left ahead and the
  // save is refused.
  for (const number of [1, 2]) await setTime(occurrence(page, number), -number)
  await button(page, 'View Event').click()
  await answer(page, 'Yes')
  await expect(page.getByText('All times of this event have ended.')).toBeVisible()
  await answer(page, 'OK')
  // One time in the future is enough for the save to pass.
  await setTime(occurrence(page, 2), 3)
  await button(page, 'Save').click()
  await expect(page.getByText('Your changes have been saved.')).toBeVisible()
  // Only yesterday's time remains now, and this save is accepted nevertheless: taking a time away
  // is not held up like moving them all into the past.
  await button(page, 'Remove Occurrence 2').click()
  await button(page, 'Save').click()
  await expect(page.getByText('Your changes have been saved.')).toBeVisible()
  // With a single time left, the form has gone back to a one-time event, so the choice has to be
  // made again before a second can be added.
  await page.getByLabel('This event has multiple occurrences').check()
  await button(page, 'Add a new event occurrence').click()
  for (const number of [1, 2]) await setTime(occurrence(page, number), number + 1)
  await button(page, 'View Event').click()
  await answer(page, 'Yes')
  await expect(rows(page)).toHaveCount(2)
  await toPage(page, 'Events')
  await button(page, 'Create New Event').click()
  await expect(field(page, 'Event Title')).toHaveValue('Begun')

  await enter(page, 'member', '/events')
  await page.getByRole('link', { name: 'Back school again' }).click()
  // The link's page sums up the series from its first start to its last end: 2 days ahead at 10:00
  // to 3 days ahead at 11:00.
  await expect(page.getByText(`${inDays(2, 'M/D/YYYY')} 10:00 am - ${inDays(3, 'M/D/YYYY')} 11:00 am`)).toBeVisible()
  // The repeat starts without bookings, while the finished series checked below keeps its one for
  // each of three times.
  await expect(rows(page)).toHaveText([/0 attending/, /0 attending/])
  await button(page, 'All Events').click()
  await page.getByRole('link', { name: 'Three mornings, four months ago' }).click()
  await expect(heading(page, 'Back school')).toBeVisible()
  await expect(rows(page)).toHaveText([/1 attending/, /1 attending/, /1 attending/])
})

test('a manager cancels a booked time after a question, and whoever had booked it is told; changes wait for a return and outlast a closed question, but not a "No"', async ({
  page,
  port,
}) => {
  await editYoga(page, port)
  await field(page, 'Event Name').fill('Evening yoga')
  await button(page, 'Remove Occurrence 1').click()
  // An admin is not offered this button; the staff test uses it.
  await expect(button(page, 'Force Save')).toBeHidden()
  const question = page.getByText(`2 people have booked ${inDays(1)} 12:00 pm.`)
  await button(page, 'Save').click()
  await expect(question).toBeVisible()
  // 'No' to the cancellation brings the removed time back, so the series has three again. The new
  // name is not taken back with it, as the return to the editor shows.
  await answer(page, 'No')
  await expect(field(page, 'From')).toHaveCount(3)

  await toPage(page, 'Events')
  await page.getByRole('link', { name: 'Flu shots' }).click()
  await button(page, 'Edit Event').click()
  // The draft of one event must not show up in the editor of another.
  await expect(field(page, 'Event Name')).toHaveValue('Flu shots')
  await toPage(page, 'Events')
  await page.getByRole('link', { name: 'Lunchtime yoga' }).click()
  await button(page, 'Edit Event').click()
  await expect(field(page, 'Event Name')).toHaveValue('Evening yoga')
  await button(page, 'View Event').click()
  // Escape closes the question without an answer: the editor stays open with its changes. 'No',
  // just below, drops them and leaves.
  await page.getByRole('alertdialog').press('Escape')
  await expect(page.getByRole('alertdialog')).toBeHidden()
  await expect(field(page, 'Event Name')).toHaveValue('Evening yoga')
  await button(page, 'View Event').click()
  await answer(page, 'No')
  await button(page, 'Edit Event').click()
  await expect(field(page, 'Event Name')).toHaveValue('Lunchtime yoga')

  await button(page, 'Remove Occurrence 1').click()
  await button(page, 'View Event').click()
  await answer(page, 'Yes')
  // Two questions follow each other here: whether to save the changes, then whether to cancel a
  // time that people have booked.
  await expect(question).toBeVisible()
  await answer(page, 'Yes')
  // The booked first time is gone, and the other two keep their own numbers of people.
  await expect(rows(page)).toHaveText([/3 attending/, /1 attending/])
  // The member looks at the phone's address in a second session, so the admin's page stays where
  // it is.
  const maya = await meanwhile(page, `http://localhost:${port}`, 'member')
  await maya.goto('/dashboard')
  await maya.getByRole('link', { name: 'Your booking was canceled' }).click()
  await expect(maya.getByRole('heading', { name: 'Lunchtime yoga' })).toBeVisible()
  await maya.close()
  await button(page, 'Edit Event').click()

  await button(page, 'Delete Event').click()
  await answer(page, 'Yes')
  await expect(page.getByRole('link', { name: 'Flu shots' })).toBeVisible()
  await expect(page.getByRole('link', { name: 'Lunchtime yoga' })).toBeHidden()
})

test('an editor that was left unchanged shows at the next visit what a colleague has saved', async ({ page, port }) => {
  await editYoga(page, port)
  await button(page, 'View Event').click()
  // The question comes even though nothing was changed. After 'No' there must be no copy of the
  // old state left to hide the colleague's save.
  await answer(page, 'No')
  const colleague = await meanwhile(page, `http://localhost:${port}`, 'admin')
  await colleague.goto(`${await desk(colleague, port)}/events/edit/lunchtime-yoga`)
  await field(colleague, 'Event Name').fill('Evening yoga')
  await button(colleague, 'View Event').click()
  await answer(colleague, 'Yes')
  await expect(heading(colleague, 'Evening yoga')).toBeVisible()
  await colleague.close()
  // The same page as before goes back in, without a reload, and has to show the name saved
  // meanwhile.
  await button(page, 'Edit Event').click()
  await expect(field(page, 'Event Name')).toHaveValue('Evening yoga')
})

test('a long series turns its pages; a time that is added comes into view, and every end follows its start', async ({ page, port }) => {
  await enter(page, 'admin', `${await desk(page, port)}/events`)
  await page.getByRole('link', { name: 'Chair massage' }).click()
  await button(page, 'Edit Event').click()
  // The form shows twenty times at once out of two hundred.
  await expect(page.locator('.occurrence')).toHaveCount(20)
  await field(page, 'From')
    .first()
    .fill(`${inDays(1)} 10:00 am`)
  // Only the start was filled in. The end moves to the same day and keeps the length of half an
  // hour: 10:00 becomes 10:30.
  await expect(field(page, 'to').first()).toHaveValue(`${inDays(1)} 10:30 am`)
  await button(page, 'Add a new event occurrence').click()
  // Number 201 is the first on an eleventh page of twenty, so the form has to turn there by
  // itself.
  await expect(occurrence(page, 201)).toBeVisible()
  await field(occurrence(page, 201), 'From').fill(`${inDays(40)} 10:00 am`)
  await expect(field(occurrence(page, 201), 'to')).toHaveValue(`${inDays(40)} 10:30 am`)
  // Page eleven is empty after this, so the form has to turn back to the tenth, which ends with
  // 200.
  await button(page, 'Remove Occurrence 201').click()
  await expect(occurrence(page, 200)).toBeVisible()
})

test('staff force a save, run the triggers and edit a duplicate', async ({ page, port }) => {
  await editYoga(page, port, true)
  await button(page, 'Remove Occurrence 1').click()
  await button(page, 'Force Save').click()
  await answer(page, 'Yes')
  await expect(page.getByText('Your changes have been saved.')).toBeVisible()
  await openTab(page, 'Communications')
  // This text and the button below belong to the view for staff; an admin is not shown the
  // triggers.
  await expect(page.getByText('EventSeries(3)->EventSeriesInvitees[]->InviteDate[Start] + 0')).toBeVisible()
  await button(page, 'Run Triggers').click()
  await answer(page, 'Yes')
  await expect(page.getByText('You will receive an email at staff@example.com')).toBeVisible()
  await answer(page, 'OK')

  await button(page, 'Duplicate Event').click()
  await answer(page, 'Yes')
  await expect(page.getByText('Event successfully duplicated.')).toBeVisible()
  // This second 'Yes' accepts the offer to go to the copy.
  await answer(page, 'Yes')
  await expect(field(page, 'Event Name')).toHaveValue('Lunchtime yoga (copy)')
  // The copy is made from the saved event, so it has two times rather than three.
  await expect(field(page, 'From')).toHaveCount(2)
})

test('messages stand in the order of their start, and in a mail nothing runs or can be reached', async ({ page, port }) => {
  // Every part would leave a trace if it took effect: the link fills the top 200 pixels, the field
  // would take the focus, and the script would turn 'harmless' into 'ran'.
  const EmailHTML = `<a href="/trap" style="display: block; height: 200px">Win</a><form action="/trap"><input autofocus></form>
    <p>harmless</p><script>document.querySelector('p').textContent = 'ran'</script>`
  // Must be set up before the editor is opened, as the list may be fetched from then on.
  await page.route(
    (url) => url.pathname.startsWith('/ajax/'),
    async (route) => {
      // The name of the service may stand in the address or in the body, so both are searched.
      // Other calls go on to the next handler unchanged.
      if (!`${route.request().url()}${route.request().postData()}`.includes('EventCommunicationList')) return route.fallback()
      const reply = await (await route.fetch()).json()
      // The first message gets the mail and the earliest start, and `reverse` then puts it last in
      // the reply. It can be shown first only if the page sorts by number: compared as text, '900'
      // would come after a longer number that begins with 1.
      Object.assign(reply.payload[0], { EmailHTML, StartPointTimestamp: '900' })
      await route.fulfill({ json: { ...reply, payload: reply.payload.reverse() } })
    },
  )
  await editYoga(page, port)
  await openTab(page, 'Communications')
  const entries = page.getByRole('list', { name: 'Automatic communications' }).getByRole('listitem')
  await expect(entries.nth(0)).toContainText(/Email to all invitees.*We'll keep sending/)
  await expect(entries.nth(1)).toContainText(/who have not registered.*Places left.*No more will be sent out/)
  await expect(entries.nth(5)).toContainText(/\(actionable\) to all participants.*Actions.*We'll start sending/)
  // Waited for after the entries are there, so its absence is not just an empty list. These
  // details are kept for staff.
  await expect(page.getByText('TriggerID')).toBeHidden()
  expect(await seriousFaults(page, '[data-tab="communications"]')).toEqual([])

  const heads = page.getByRole('button', { name: /^From:/ })
  await heads.first().click()
  const mail = page.frameLocator('main iframe')
  // The paragraph still has its own text, so the script in the mail has not run.
  await expect(mail.locator('p')).toHaveText('harmless')
  // The browser may stop once at the window in which the mail scrolls.
  for (let presses = 0; presses < 2; presses++) {
    // Neither the frame nor anything in the mail may take the focus. The two are asked separately,
    // since the frame has a document of its own.
    await page.keyboard.press('Tab')
    await expect(page.locator('main iframe')).not.toBeFocused()
    await expect(mail.locator(':focus')).toHaveCount(0)
  }
  // The point tested below is measured in the visible window, so the mail has to be scrolled into
  // it first.
  await heads.first().evaluate((head) => head.scrollIntoView({ block: 'center' }))
  const { x, y } = (await page.locator('main iframe').boundingBox())!
  // A point 20 pixels in from the corner lies over the tall link. The topmost element there has to
  // be the scrolling window around the mail, not the frame, so a click never reaches the link.
  expect(await page.evaluate(([x, y]) => document.elementFromPoint(x!, y!)?.className, [x + 20, y + 20])).toBe('window')
})
