/*
 * Playwright tests that start and cancel goals and read requirements in a phone-sized window, with
 * one test in a desktop window and a distant time zone. A test signs in, works through the pages
 * by role and visible name, and checks what the lists, cards or requests then hold. Faults and
 * held calls are set up before the press that sends the request, because they can only catch what
 * comes afterwards.
 */
import type { Page } from '@playwright/test'
import { dayjs, serverDay } from '#framework/dates'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'
import { heldCall } from './waits'

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true })

/**
 * With `exact` the whole name counts, case included, so 'Start' can't match a longer name. A
 * region is found by a part of its name.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const region = (page: Page, name: string) => page.getByRole('region', { name })
const card = (page: Page, name: string) => page.getByRole('group', { name, exact: true })

test('a goal started on the phone stands in both lists, and an activity moves its bar', async ({ page, port }) => {
  await signIn(page, 'fresh@example.com')
  await page.goto('/my-goals')
  await expect(page.getByText('What is a good goal?')).toBeVisible()
  await button(page, 'Set a New Goal').click()
  await card(page, 'A Quiet Mind').tap()
  await expect(page.getByRole('radio', { name: 'Committed' })).toBeChecked()
  await expect.poll(() => seriousFaults(page)).toEqual([])
  // Two presses at once, with Playwright's own checks skipped by `force`. Had they started two
  // goals, the single link sought under Active Goals further down would be ambiguous and fail.
  await button(page, 'Start').dblclick({ force: true })
  await expect(page.getByRole('group', { name: 'Your minutes' })).toContainText('0 minutes')

  await page.getByRole('button', { name: 'Add activity' }).click()
  await button(page, 'Meditation').click()
  await page.getByLabel('Duration').fill('25')
  await page.getByLabel('When did this occur?').fill(serverDay())
  await button(page, 'Add Activity').click()
  await expect(page).toHaveURL('/add-activity/done')
  await button(page, 'Menu').click()
  await page.getByRole('link', { name: 'My Goals' }).click()
  await region(page, 'Active Goals').getByRole('link').click()
  await expect(page.getByRole('group', { name: 'Your minutes' })).toContainText('25 minutes')

  // The second site answers one port higher. It is opened without another sign-in and has to list
  // the same goal.
  await page.goto(`http://localhost:${port + 1}/my-goals`)
  await expect(region(page, 'Active Goals').getByRole('link')).toHaveText(/A Quiet Mind: Committed\s*21 days until the end/)
})

test('a template is taken while its goal runs, and free again once that is cancelled', async ({ page }) => {
  await signIn(page, 'member@example.com')
  await page.goto('/my-goals/new')
  await card(page, 'Run Your Miles').click()
  await page.getByRole('radio', { name: 'Runner' }).press('ArrowDown')
  await expect(page.getByText('Earn $15 for accomplishing this goal.')).toBeVisible()
  await button(page, 'Start').click()
  await expect(page).toHaveURL(/my-goals\/goal/)
  await page.goBack()
  await expect(card(page, 'Run Your Miles')).toContainText('Already in progress...')
  await expect(button(page, 'Run Your Miles')).toBeDisabled()

  await page.goForward()
  await button(page, 'Cancel This Goal').click()
  await button(page, 'Yes').click()
  await button(page, 'Set a New Goal').click()
  await expect(button(page, 'Run Your Miles')).toBeEnabled()
})

test('a start that is answered after Back still takes its template', async ({ page }) => {
  const held = heldCall(page, '**/CreateGoalAndJoin')
  await signIn(page, 'member@example.com')
  await page.goto('/my-goals/new')
  await card(page, 'Drink Up').click()
  await button(page, 'Start').click()
  await page.goBack()
  // The template is still free while the call is held. That shows the later change to come from
  // the answer and not from the press.
  await expect(button(page, 'Drink Up')).toBeEnabled()
  await (await held).continue()
  await expect(card(page, 'Drink Up')).toContainText('Already in progress...')
})

test('the templates turn round by buttons, keys and finger', async ({ page }) => {
  await signIn(page, 'member@example.com')
  await page.goto('/my-goals/new')
  const moving = region(page, 'Get Moving')
  const names = moving.getByRole('heading')
  // From the first pair, Previous goes round to the end, where one template stands alone;
  // ArrowRight returns to the first pair. The array in `toHaveText` fixes the number and order of
  // the names.
  await moving.getByRole('button', { name: 'Previous' }).click()
  await expect(names).toHaveText(['Every Step Counts'])
  await button(page, 'Every Step Counts').press('ArrowRight')
  await expect(names).toHaveText(['Walk More', 'Run Your Miles'])
  await expect.poll(() => seriousFaults(page)).toEqual([])

  const y = (await moving.boundingBox())!.y + 60
  // Playwright's touchscreen only taps, so the swipe goes through Chromium's own protocol: down at
  // 340, moved 260 pixels left to 80, then lifted with no touch points left. The height is 60
  // pixels below the top of the region's box.
  const finger = await page.context().newCDPSession(page)
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 340, y }] })
  await finger.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x: 80, y }] })
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await expect(names).toHaveText(['Gym Regular', 'Saddle Up'])
})

test.describe('far east of the server', () => {
  test.use({ timezoneId: 'Pacific/Auckland', viewport: { width: 1280, height: 800 } })

  test('the console sends the day that was picked, and keeps the entry when that fails', async ({ page, port, fault }) => {
    await signIn(page, 'member@example.com')
    await page.goto(`http://localhost:${port + 1}/my-goals/new`)
    await card(page, 'Saddle Up').click()
    await page.getByLabel('Start Date').fill('01/05/2020')
    await button(page, 'Start').click()
    await expect(page.getByRole('alertdialog')).toContainText('Start date cannot be before current date.')
    await button(page, 'OK').click()

    // Ten days ahead is later than today on both sides of the time difference. `dayjs` runs in the
    // test process, which `timezoneId` doesn't change.
    const first = dayjs().add(10, 'day')
    await page.getByLabel('Start Date').fill(first.format('MM/DD/YYYY'))
    await fault({ service: 'Goals\\CreateGoalAndJoin', kind: 'status' })
    await button(page, 'Start').click()
    await button(page, 'OK').click()
    // Waiting starts after the failed attempt, so it catches the second request alone. Nothing is
    // filled in between: the date in it proves that the entry was kept.
    const sent = page.waitForRequest(/CreateGoalAndJoin/)
    await button(page, 'Start').click()
    expect((await sent).postDataJSON()).toMatchObject({ startDate: serverDay(first) })
    await expect(page).toHaveURL(/my-goals\/goal/)
  })
})

test('at the limit no further goal is offered', async ({ page }) => {
  await signIn(page, 'health@example.com')
  await page.goto('/my-goals')
  await expect(page.getByText('Sorry, you have reached your maximum permitted amount of active goals.')).toBeVisible()
  await expect(button(page, 'Set a New Goal')).toBeDisabled()
})

test('completed requirements wait behind their link, again at each entry', async ({ page, fault }) => {
  await signIn(page, 'member@example.com')
  // The list is asked for as the page loads, so the refusal has to be arranged before `goto`.
  await fault({ service: 'Requirements\\RequirementList', kind: 'refuse' })
  await page.goto('/my-requirements')
  await button(page, 'OK').click()
  await button(page, 'Try Again').click()
  await expect(region(page, 'Upcoming Requirements')).toContainText('20 days until the start')
  await expect(region(page, 'Completed Requirements')).toHaveCount(0)
  await button(page, 'See Completed Requirements').click()
  await expect.poll(() => seriousFaults(page)).toEqual([])
  await page.getByRole('link', { name: /Bike to Work Week/ }).click()
  await expect(page).toHaveURL(/my-requirements\/\w+/)
  await page.goBack()
  // The list was open when the page was left; the button being there again means that it starts
  // closed once more.
  await expect(button(page, 'See Completed Requirements')).toBeVisible()
})
