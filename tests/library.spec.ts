/*
 * Walks the content library as a signed-in member: browsing and searching, the counting of views,
 * quizzes, and the choice of newsletter topics. Some tests run against a second build of the app,
 * which is served on the next port up. What the page has reported about views is read back from a
 * sandbox address, not from the screen. Time is faked where seconds are counted, and faults or
 * held calls are set up before the step that they are to hit.
 */
import type { Page } from '@playwright/test'
import type { ContentView } from '../sandbox/data/learnContent'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'
import { heldCall, lateReply } from './waits'

const link = (page: Page, name: string) => page.getByRole('link', { name })
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const tiles = (page: Page) => page.getByRole('list', { name: 'Library items' }).getByRole('listitem')
const tick = (page: Page, name: string) => page.getByRole('checkbox', { name })

/**
 * Gives the recorded views as pairs of item and seconds, in the order in which the server lists
 * them: { LearnContentID: 1, ViewSecs: 25 } becomes [1, 25]. The tests compare the whole list, so
 * a view too many fails them as well.
 */
async function views(page: Page) {
  const all = (await (await page.request.get('/sandbox/library-views')).json()) as ContentView[]
  return all.map(({ LearnContentID, ViewSecs }) => [LearnContentID, ViewSecs])
}

/**
 * Names match in part, so "Lunchtime Walking Groups" opens the item whose headline goes on with
 * "Are Back". Waiting for the heading makes sure that the item is on the screen before a test lets
 * time pass.
 */
async function open(page: Page, headline: string) {
  await link(page, headline).click()
  await expect(page.getByRole('heading', { name: headline })).toBeVisible()
}

test.beforeEach(({ page }) => signIn(page, 'member@example.com'))

test('a member walks the topics, narrows by kind and text, and keeps the search on coming back', async ({ page, fault }) => {
  // The fault has to be in place before the page loads, as it is meant for the first call; "Try
  // Again" then gets the list.
  await fault({ service: 'Learn\\GetLearnContent', kind: 'status', status: 500 })
  await page.goto('/learn/learn')
  await button(page, 'Try Again').click()
  await expect(tiles(page)).toHaveCount(13)
  await expect(link(page, 'Aging Well')).toHaveCount(0)
  await button(page, 'See All').click()
  await expect(link(page, 'Aging Well')).toHaveCount(1)
  await expect(link(page, 'Pregnancy')).toHaveCount(0)
  expect(await seriousFaults(page)).toEqual([])

  await link(page, 'Fitness').click()
  // The match is exact because "Walking" is also part of a headline in this library.
  await page.getByRole('link', { name: 'Walking', exact: true }).click()
  await expect(page.getByRole('heading', { name: 'Walking' })).toBeVisible()
  await link(page, 'Articles').click()
  await expect(page).toHaveURL('/learn/fitness/walking?contentType=article')
  await expect(page.getByRole('heading', { name: 'Article Library - Walking' })).toBeVisible()
  await expect(tiles(page)).toHaveText(['Ten Minutes on Foot'])
  await link(page, 'Back to Wellness Library').click()
  // The way back drops the kind but keeps the topic: two items instead of the one article.
  await expect(tiles(page)).toHaveCount(2)

  await page.getByPlaceholder('Search').fill('lunchtime')
  await page.keyboard.press('Enter')
  await open(page, 'Lunchtime Walking Groups')
  expect(await seriousFaults(page)).toEqual([])
  await page.goBack()
  await expect(tiles(page)).toHaveText(['Lunchtime Walking Groups Are Back'])
  await link(page, 'Request new Learn Content!').click()
  await expect(page.getByRole('heading', { name: 'Learn Content Requests' })).toBeVisible()
})

for (const [build, offset] of [
  ['phone', 0],
  ['console', 1],
] as const) {
  test(`each visit counts once and for its own item, on the ${build}`, async ({ page, port }) => {
    // The clock is replaced before the page loads, so that the timers of the app run on it from
    // the start.
    await page.clock.install()
    await page.goto(`http://localhost:${port + offset}/learn`)
    await expect(tiles(page)).toHaveCount(13)
    // An installed clock still runs by itself. It can only be stopped at a time to come, hence the
    // ten seconds ahead: a page at 12:00:00 stops at 12:00:10, and from there only runFor moves
    // it. Without this, the real time that the steps take would be added to the counts.
    await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 10_000)
    for (const [headline, seconds] of [
      ['Ten Minutes on Foot', 25],
      ['A Bedroom Made for Sleep', 10],
      ['A Bedroom Made for Sleep', 4],
    ] as const) {
      await open(page, headline)
      await page.clock.runFor(seconds * 1000)
      await page.goBack()
    }
    // The list is asked for repeatedly, since the last view may reach the server only after the
    // page has gone back. Two visits to item 3 stay two entries of 10 and 4 seconds and don't
    // become one of 14.
    await expect
      .poll(() => views(page))
      .toEqual([
        [1, 25],
        [3, 10],
        [3, 4],
      ])
  })
}

test('a video counts the seconds that it has played', async ({ page }) => {
  await page.clock.install()
  await page.goto('/learn')
  await open(page, 'One Minute of Calm Breathing')
  // These thirty seconds pass before the video plays, and another thirty after it has paused.
  // Neither may show up in the result.
  await page.clock.fastForward(30_000)
  // Plays until the eighth timeupdate and hands back the count only after the pause event, so an
  // update that still comes in between is included.
  const updates = await page.locator('video').evaluate(async (video: HTMLVideoElement) => {
    let count = 0
    video.addEventListener('timeupdate', () => ++count === 8 && video.pause())
    await video.play()
    await new Promise((resolve) => video.addEventListener('pause', resolve))
    return count
  })
  await page.clock.fastForward(30_000)
  await page.goBack()
  // Four updates are reckoned as one second, so eight of them make 2 and nine make 2.25.
  await expect.poll(() => views(page)).toEqual([[2, updates / 4]])
})

test('a video that lacked the connection plays at the next look', async ({ page }) => {
  await page.route(/breathing\.webm/, (route) => route.abort())
  await page.goto('/learn')
  await open(page, 'One Minute of Calm Breathing')
  await expect(page.getByText('This video cannot be played here.')).toBeVisible()
  // The second look must ask for the video again, so the block has to be lifted before it.
  await page.unrouteAll()
  await page.goBack()
  await open(page, 'One Minute of Calm Breathing')
  await expect(page.locator('video')).toBeVisible()
})

test('a finished quiz leads home, and starts anew when it is opened again', async ({ page }) => {
  await page.goto('/learn/back-care')
  await open(page, 'Quiz: Lifting Safely')
  // One click at a time: each button is waited for, as the next question or the confirmation
  // appears only after the click before.
  for (const name of ['Your legs', 'True', 'Submit Quiz', 'Yes']) await button(page, name).click()
  await expect(tiles(page)).toHaveCount(13)
  // Opening the quiz again must offer the first answer once more, not the result of the finished
  // round.
  await open(page, 'Quiz: Lifting Safely')
  await expect(button(page, 'Your legs')).toBeVisible()
})

test('a refused bell goes back, and a saved one shows in the settings, which the floating button saves', async ({ page, fault }) => {
  await page.goto('/learnitem/4')
  await button(page, 'Select Newsletter Topics').click()
  await expect(tick(page, 'Outdoors')).not.toBeChecked()
  await page.goBack()
  await fault({ service: 'Learn\\SaveMyTopics', kind: 'refuse', message: 'Not now.' })
  await button(page, 'Outdoors').click()
  await expect(page.getByRole('alertdialog')).toContainText('Not now.')
  await button(page, 'OK').click()
  await expect(button(page, 'Outdoors')).toHaveAttribute('aria-pressed', 'false')
  // The click and the wait for the reply start together, so the reply can't slip by. The settings
  // are opened only when the topic has been saved.
  await Promise.all([page.waitForResponse(/SaveMyTopics$/), button(page, 'Outdoors').click()])

  await button(page, 'Select Newsletter Topics').click()
  await expect(tick(page, 'Outdoors')).toBeChecked()
  await expect(button(page, 'Save')).toBeHidden()
  await page.getByRole('radio', { name: 'Never' }).click()
  // Going back with an unsaved choice raises a question. "No" stays on the page, which is why
  // "Save" can still be clicked.
  await page.goBack()
  await expect(page.getByRole('alertdialog')).toContainText('will be lost')
  await button(page, 'No').click()
  await button(page, 'Save').click()
  await expect(page.getByText('Knowledge is power!')).toBeVisible()
})

test('ticks outlast other filters and a failed save, and a late list is dropped', async ({ page, port, fault }) => {
  const address = `http://localhost:${port + 1}/learn-mytopics`
  const filter = page.getByPlaceholder('Filter Topics...')
  const rows = page.getByRole('list', { name: 'Topics' }).getByRole('listitem')
  await page.goto(address)
  await filter.fill('recipes')
  await expect(rows.getByRole('checkbox')).toHaveText(['Nutrition', 'Recipes'])
  await tick(page, 'Nutrition').click()

  // The call for "family" is held back until the list for "money" is shown, then let go, so that
  // the older reply comes last.
  const held = heldCall(page, '**/GetLearnTopics')
  await filter.fill('family')
  const late = await held
  await filter.fill('money')
  await expect(rows).toHaveText(['Money'])
  await late.continue()
  // Without this wait the next expectation could pass before the late reply has even arrived.
  await lateReply(page, late.request())
  await tick(page, 'Money').click()
  await expect(rows).toHaveText(['Money'])

  await filter.fill('')
  // Hydration was not among the rows when "Nutrition" was clicked under the filter, yet its tick
  // has to be there when the filter is cleared.
  await expect(tick(page, 'Hydration')).toBeChecked()
  await tick(page, 'Hydration').click()
  expect(await seriousFaults(page)).toEqual([])
  await fault({ service: 'Learn\\SaveMyTopics', kind: 'status', status: 500 })
  await filter.press('Enter')
  await button(page, 'OK').click()
  // The ticks must have survived the failed save, as nothing is ticked again before this second
  // try.
  await button(page, 'Save Changes').last().click()
  await expect(page.getByRole('heading', { name: 'Wellness Library' })).toBeVisible()
  // A fresh load shows what the server has kept, not what the page remembers.
  await page.goto(address)
  await expect(page.getByRole('checkbox', { checked: true })).toHaveText(['Walking', 'Recipes', 'Sleep', 'Money'])
})
