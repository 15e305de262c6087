/*
 * Walks through the event list and the event pages in a browser, against the worker's sandbox
 * server. The helpers find controls by role and accessible name, and bring a page to the state
 * where a test begins. The `baseURL` fixture resets the server before a test, so exact titles and
 * counts can be expected. Within a test the registrations stay on the server, and later steps rely
 * on what earlier ones left there.
 */
import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

/**
 * `exact` counts for strings alone; Playwright ignores it for a regular expression, which has to
 * bring its own anchors.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
/**
 * A time's button has a name that begins with the time and a comma, so '9:30 am' becomes /^9:30
 * am,/. The same time on several days gives several matches, and a click on more than one fails:
 * callers take `first()` or `last()`.
 */
const times = (page: Page, time: string) => button(page, new RegExp(`^${time},`))
const names = (page: Page, group: string) => page.getByRole('region', { name: group }).locator('strong')
const openEvent = (page: Page, name: string) => page.getByRole('link', { name }).click()

async function openList(page: Page, email: string, origin = '') {
  await signIn(page, email)
  await page.goto(`${origin}/events`)
}

async function registerForFluShots(page: Page, email: string) {
  await openList(page, email)
  await openEvent(page, 'Flu shots')
  // Registering is locked until the box is ticked. The check also waits for the event page to be
  // there.
  await expect(button(page, 'Register')).toBeDisabled()
  await page.getByRole('checkbox', { name: 'I agree to the' }).click()
  await button(page, 'Register').click()
}

test('the list has three groups, and a time without a limit is answered with yes or no', async ({ page }) => {
  await openList(page, 'member@example.com')
  await expect(names(page, 'My Events')).toHaveText(['Lunchtime yoga'])
  await expect(names(page, 'Available Events')).toHaveText(['Flu shots', 'Chair massage', 'Hike to Eagle Falls'])
  await button(page, 'See Completed Events').click()
  await expect(names(page, 'Completed Events')).toHaveText(['Back school', 'Sleep better', 'Spring fun run'])

  await openEvent(page, 'Lunchtime yoga')
  const rows = page.getByRole('main').getByRole('listitem')
  await expect(rows.nth(1)).toContainText('This occurrence is full!')
  // Without `exact` the name would also match 'Not attending', since Playwright compares parts of
  // names and ignores case.
  await rows.nth(2).getByRole('button', { name: 'Attending', exact: true }).click()
  await expect(rows.nth(2)).toContainText('2 attending')
  await rows.nth(0).getByRole('button', { name: 'Not attending' }).click()
  await expect(rows.nth(0).getByRole('button', { pressed: true })).toHaveText('Not attending')
  // Row 0 is declined but row 2 is still attended, so the registration stands; it ends when that
  // answer is taken back too.
  await expect(page.getByText('You are registered')).toBeVisible()
  await rows.nth(2).getByRole('button', { name: 'Not attending' }).click()
  await expect(page.getByText('You are not attending')).toBeVisible()
  expect(await seriousFaults(page, 'main')).toEqual([])
})

test('a class that is over shows its answer and takes no other, and is not called full', async ({ page, moveOn }) => {
  await signIn(page, 'member@example.com')
  // `moveOn` sends the open pages to about:blank, so the list is opened after it.
  await moveOn(dayjs().add(10, 'day'))
  await page.goto('/events')
  await openEvent(page, 'Lunchtime yoga')
  const rows = page.getByRole('main').getByRole('listitem')
  await expect(rows.nth(0).getByRole('button', { pressed: true, disabled: true })).toHaveText('Attending')
  await expect(rows.getByRole('button', { disabled: true })).toHaveCount(4)
  await expect(rows.getByRole('button', { disabled: false })).toHaveCount(2)
})

test('a single booking moves to the newly confirmed time, and can be let go', async ({ page }) => {
  await registerForFluShots(page, 'member@example.com')
  await expect(times(page, '9:30 am')).toHaveCount(2)
  await expect(page.getByText('You still have to pick a time')).toBeVisible()
  await times(page, '9:00 am').first().click()
  await button(page, 'Confirm').click()
  await button(page, 'Change').click()
  await times(page, '10:00 am').first().click()
  await button(page, 'Confirm').click()
  // An array of one entry demands exactly one match, so the 9:00 booking must be gone and not
  // stand beside the new one.
  await expect(page.getByText(/\d{4} at /)).toHaveText([/10:00 am$/])

  // Goes on by keyboard alone: the focus must land on Change after confirming, and on the booked
  // time's button once Enter has been pressed there.
  for (const name of ['Change', /booked$/]) {
    await expect(button(page, name)).toBeFocused()
    await page.keyboard.press('Enter')
  }
  await button(page, 'Cancel').click()
  await expect(times(page, '10:00 am')).toHaveCount(3)
  await expect(button(page, /booked$/)).toHaveCount(0)
  await page.goBack()
  await expect(page.getByRole('link', { name: 'Flu shots' })).toContainText('Please pick a time')
})

test('of two who confirm the last place at once, one has it and the other finds it gone', async ({ page, browser, baseURL }) => {
  const other = await (await browser.newContext({ baseURL })).newPage()
  const both = [page, other]
  await registerForFluShots(page, 'member@example.com')
  await registerForFluShots(other, 'ada.winter@example.com')
  // Both choose before either confirms, so both still see the place as free.
  for (const each of both) await times(each, '9:00 am').first().click()
  await Promise.all(both.map((each) => button(each, 'Confirm').click()))

  const outcomes = both.map((each) => each.getByText(/You are booked for:|has just been taken/))
  const said = await Promise.all(outcomes.map((outcome) => outcome.innerText()))
  expect(said.filter((text) => text.includes('booked'))).toHaveLength(1)
  // If the second page is told that the time 'has just been taken', `findIndex` gives 1 and `late`
  // is that page. Exactly one reply was 'booked', so the other must be the taken one and the index
  // is not -1.
  const late = both[said.findIndex((text) => text.includes('taken'))]!
  await button(late, 'OK').click()
  await expect(times(late, '9:00 am')).toHaveCount(3)
  await late.goBack()
  await openEvent(late, 'Flu shots')
  await expect(times(late, '9:00 am')).toHaveCount(2)
  await other.context().close()
})

test('200 times over 30 days scroll in their own frame, and come back after a lost reply', async ({ page, fault }) => {
  await openList(page, 'member@example.com')
  await openEvent(page, 'Chair massage')
  await button(page, 'Register').click()
  const all = page.getByRole('region', { name: 'Times' }).getByRole('button')
  await expect(all).toHaveCount(200)
  // `evaluateAll` does not wait, and the minimum of no buttons would be Infinity and pass; the
  // count before it rules out both.
  expect(await all.evaluateAll((buttons) => Math.min(...buttons.map((each) => each.getBoundingClientRect().height)))).toBeGreaterThan(43)
  await times(page, '3:00 pm').last().click()
  expect(
    await page.locator('html, .screen').evaluateAll((areas) => areas.filter((area) => area.scrollWidth > area.clientWidth).length),
  ).toBe(0)

  // Ordered just before Confirm, so that it meets the reservation. The time must show as booked
  // after OK although the reply was lost.
  await fault({ service: 'Events\\EventOccurrenceReserve', kind: 'lost' })
  await button(page, 'Confirm').click()
  await button(page, 'OK').click()
  await expect(page.getByText(/\d{4} at /)).toHaveText([/3:00 pm$/])
})

test('terms stand in a sandboxed frame; a registration whose reply was lost shows, also on the next visit', async ({
  page,
  fault,
  phone,
}) => {
  await openList(page, 'member@example.com')
  await openEvent(page, 'Hike to Eagle Falls')
  await button(page, 'Terms of Service').click()
  await expect(page.locator('iframe[sandbox]:not([sandbox*=same-origin])').contentFrame().getByRole('heading').first()).toBeVisible()
  await page.getByRole('checkbox', { name: 'I agree to the' }).click()
  // Who has looked into another app reads on.
  await Promise.all([page.waitForResponse(/EventSingle$/), phone.send('resume')])
  await fault({ service: 'Events\\EventSeriesRegister', kind: 'lost' })
  await expect(button(page, 'Terms of Service')).toHaveAttribute('aria-expanded', 'true')
  await button(page, 'Register').click()
  await button(page, 'OK').click()
  await expect(page.getByText('You are registered')).toBeVisible()

  await page.goBack()
  await expect(names(page, 'My Events')).toContainText(['Hike to Eagle Falls'])
  await openEvent(page, 'Hike to Eagle Falls')
  await expect(page.getByText('You are registered')).toBeVisible()
  // `toBeHidden` also passes on a page that is still empty, so it follows the text that shows the
  // event is there.
  await expect(button(page, 'Register')).toBeHidden()
})

test('a lone event opens by itself and takes the place of the list', async ({ page, port }) => {
  await openList(page, 'sso@harbortransit.test')
  await expect(page.getByRole('heading', { name: 'Harbor walk' })).toBeVisible()
  await expect(button(page, 'Menu')).toBeVisible()
  await button(page, 'All Events').click()
  await expect(names(page, 'Available Events')).toHaveText(['Harbor walk'])

  await page.setViewportSize({ width: 1280, height: 900 })
  await page.goto(`http://localhost:${port + 1}/resources`)
  await page.getByRole('link', { name: 'Events' }).click()
  await expect(page.getByRole('heading', { name: 'Harbor walk' })).toBeVisible()
  // Back must reach the resources in one step. Had the list kept its own entry in the history,
  // Back would stop at it.
  await page.goBack()
  await expect(page).toHaveURL(/\/resources$/)
})

test('in the console a manager sees what members cannot, and a refused event can be tried again', async ({ page, port, fault }) => {
  await page.setViewportSize({ width: 1280, height: 900 })
  await openList(page, 'admin@example.com', `http://localhost:${port + 1}`)
  // The list is loaded by now, so the refusal meets the call for the single event. It is used up
  // by that, and Try Again succeeds.
  await fault({ service: 'Events\\EventSingle', kind: 'refuse' })
  await openEvent(page, 'Cooking on a budget')
  await button(page, 'OK').click()
  await expect(page.getByText('This Event is not available right now.')).toBeVisible()
  await button(page, 'Try Again').click()
  await expect(page.getByText('Participants cannot see this event until invitations are sent out on')).toBeVisible()
  await expect(button(page, 'Edit Event')).toBeVisible()

  await button(page, 'All Events').click()
  await openEvent(page, 'Spring fun run')
  await expect(button(page, 'Run This Event Again')).toBeVisible()
  await expect(button(page, 'Edit Event')).toBeHidden()
  await button(page, 'Run This Event Again').click()
  await expect(page.getByRole('heading', { name: 'Create New Event', exact: true })).toBeVisible()
})
