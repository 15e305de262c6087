/*
 * Checks the list of challenges and the screen of a single one: status, joining, cancelling,
 * approval, and what happens when replies are late, lost or refused. A test usually signs in,
 * opens a challenge from the list and returns to it before opening another, because the shared
 * open helper looks for a link on the list. Network routes and faults are put in place right
 * before the request they concern, so that what was loaded earlier stays genuine.
 */
import type { Route } from '@playwright/test'
import { seriousFaults } from './axe'
import { answer, button, desk, enter, idOf, open, status, toList } from './challenge-pages'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

test('the list has a challenge in each phase, and its screen says the same', async ({ page }) => {
  await signIn(page, 'member@example.com')
  await page.goto('/my-challenges')
  await expect(page.getByRole('link', { name: 'Harvest Ride' })).toContainText('Waiting for final results')
  // Asked after Harvest Ride has appeared, since a count of zero would also hold for a list that
  // has not loaded.
  await expect(page.getByRole('link', { name: /Winter Walk|Summit Month|Stairs/ })).toHaveCount(0)
  await button(page, 'See Completed Challenges').click()
  // A year, "to" and a word, as in "2025 to Jan": the finished challenge shows its dates.
  await expect(page.getByRole('link', { name: 'Winter Walk' })).toContainText(/\d{4} to \w+/)
  expect(await seriousFaults(page)).toEqual([])

  // Each row is a name followed by its status texts. An array in toHaveText demands as many items
  // as patterns, in that order, so a third status would fail. The pattern for a place takes "1st
  // place" as well as "22nd place". Winter Walk comes last and is opened without pressing "See
  // Completed Challenges" again, so the list must still show completed ones after each return.
  for (const [name, ...symbols] of [
    ['Spring Miles', /until the end/, /the goal/],
    ['Eight Glasses', /Ongoing Challenge/, /\d\w\w place/],
    ['Quiet Minutes', /past the start/, /13 participants/],
    ['Ten-Day Streak', /until the start/, /5 participants/],
    ['Harvest Ride', /Complete waiting for final results/, /the goal/],
    ['Winter Walk', /Complete results are final/, /place/],
  ] as const) {
    await open(page, name)
    await expect(status(page)).toHaveText(symbols)
    await toList(page)
  }
})

test('a pull at the list asks the server anew', async ({ page }) => {
  await signIn(page, 'member@example.com')
  await page.goto('/my-challenges')
  await page.getByRole('link', { name: 'Spring Miles' }).hover()
  // Set after the first load, so the empty list can come from nothing but a new request. The mouse
  // already rests on a link, where the pull begins; the ten steps give the page a run of moves
  // instead of one jump.
  await page.route('**/Challenges/ChallengeList', (route) => route.fulfill({ json: { success: true, IsAuthenticated: true, payload: [] } }))
  await page.mouse.down()
  await page.mouse.move(195, 500, { steps: 10 })
  await page.mouse.up()
  await expect(page.getByText("There aren't any challenges for you to join")).toBeVisible()
})

test('two challenges keep to their own, though the replies of the first come last', async ({ page, port }) => {
  const held: Route[] = []
  // Calls are told apart by the challenge ID in their body: those for Spring Miles wait in the
  // array, those of the other challenge pass.
  await page.route(/Challenge(ProgressBars|Leaderboard)$/, (route) =>
    route.request().postData()!.includes(idOf('Spring Miles')) ? held.push(route) : route.continue(),
  )
  await enter(page, 'member', 'Spring Miles', await desk(page, port))
  // All three calls must be waiting before the list is opened; one that came later would escape
  // the release below.
  await expect.poll(() => held.length).toBe(3)
  await toList(page)
  await open(page, 'Step It Up')
  await expect(status(page).last()).toContainText('place')
  // Read while the replies of the first challenge are still held, so this text can belong to Step
  // It Up alone.
  const place = await status(page).last().textContent()

  // Waits for the responses themselves, not just for the requests to be let go; otherwise the
  // comparison below could run before the late replies came in.
  await Promise.all(held.map(async (route) => route.continue().then(() => route.request().response())))
  await page.unrouteAll()
  await page.getByRole('tab', { name: 'Chat' }).click()
  await expect(status(page).last()).toHaveText(place!)
  // Spring Miles has two bars and Step It Up none, so a single bar here would have come from the
  // wrong challenge.
  await expect(page.getByRole('progressbar')).toHaveCount(0)
  await toList(page)
  await open(page, 'Spring Miles')
  await expect(page.getByRole('progressbar')).toHaveCount(2)
  expect(await seriousFaults(page)).toEqual([])
})

test('after a join whose reply was lost, the next visit shows the member as joined', async ({ page, port, fault }) => {
  await enter(page, 'member', 'Quiet Minutes', await desk(page, port))
  // The join takes effect on the server although its reply never arrives. The app can merely
  // report trouble, and the list, once opened again, has to tell the truth.
  await fault({ service: 'Challenges\\ChallengeTeamCreateAndJoin', kind: 'lost' })
  await button(page, 'Join Challenge').click()
  await answer(page, 'OK')
  await toList(page)
  await expect(page.getByRole('link', { name: 'Quiet Minutes' })).toContainText('until the end')
  await open(page, 'Quiet Minutes')
  await expect(page.getByText('Breathe in, breathe out')).toBeVisible()
  await expect(button(page, 'Join Challenge')).toHaveCount(0)
})

test('a lone challenge opens by itself and is no trap; a refused one can be asked for again', async ({ page, port, fault }) => {
  await signIn(page, 'sso@harbortransit.test')
  await page.goto('/my-challenges')
  await expect(page.getByRole('heading', { name: 'Depot Dash' })).toBeVisible()
  await expect(button(page, 'Menu')).toBeVisible()
  // Going to the list on purpose must show it, though the same list forwarded to its lone
  // challenge on arrival.
  await toList(page)
  await expect(page.getByRole('link', { name: 'Depot Dash' })).toBeVisible()

  await page.goto(`${await desk(page, port)}/resources`)
  // Set on a page without challenges, so the refusal meets the request made when the lone
  // challenge opens by itself.
  await fault({ service: 'Challenges\\ChallengeSingle', kind: 'refuse' })
  await page.getByRole('link', { name: 'My Challenges' }).click()
  await answer(page, 'OK')
  await expect(page.getByText('This Challenge is not available right now.')).toBeVisible()
  await button(page, 'Try Again').click()
  await expect(page.getByRole('heading', { name: 'Depot Dash' })).toBeVisible()
  // One step back must reach the resources: a list entry left in the history would forward to the
  // challenge again and hold the user there.
  await page.goBack()
  await expect(page).toHaveURL(/resources$/)
})

test('a goal can be cancelled, a requirement cannot; the api pages link only to what they have', async ({ page, port, fault }) => {
  await signIn(page, 'member@example.com')
  await page.goto(`http://localhost:${port + 2}/my-requirements/${idOf('Annual Physical')}`)
  await expect(status(page)).toHaveText([/until the deadline/, /Not yet hit the requirement/])
  // Checked once the status is up, as missing links prove nothing on a screen that is still
  // loading.
  await expect(page.getByText(/All Requirements|Cancel This Goal/)).toHaveCount(0)

  await page.goto(`/my-goals/goal/${idOf('Walk 20 Miles')}`)
  await expect(page.getByText('Earn $10 for accomplishing this goal.')).toBeVisible()
  // A refusal keeps the goal on the screen and passes on the server's words. The lost reply below
  // is treated differently: the app goes to the list of goals and shows no dialog.
  await fault({ service: 'Challenges\\ChallengeDelete', kind: 'refuse', message: 'Not now.' })
  await button(page, 'Cancel This Goal').click()
  await answer(page, 'Yes')
  await expect(page.getByRole('alertdialog')).toContainText('Sorry! There was a problem cancelling this Goal! Not now.')
  await answer(page, 'OK')
  await fault({ service: 'Challenges\\ChallengeDelete', kind: 'lost' })
  await button(page, 'Cancel This Goal').click()
  await answer(page, 'Yes')
  // The end of the pattern matters: the address of the goal itself also contains "my-goals", but
  // goes on after it.
  await expect(page).toHaveURL(/my-goals\/?$/)
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
})

test('an administrator is led to a proposed challenge, and sees what others do not yet', async ({ page, port }) => {
  await signIn(page, 'admin@example.com')
  await page.goto(`${await desk(page, port)}/dashboard`)
  await page.getByRole('link', { name: 'Challenge Approval' }).click()
  await expect(page.getByRole('note')).toContainText('was created by Ada Winter (ada.winter@example.com) and requires review')
  await toList(page)
  await open(page, 'Summit Month')
  await expect(page.getByRole('note')).toContainText(
    'because you are an admin. Participants cannot see this challenge until invitations are sent out on',
  )
  await page.getByRole('link', { name: 'Edit Challenge' }).click()
  // The pattern is tied to the end of the address and leaves host and port open, since this page
  // runs at the origin of the console.
  await expect(page).toHaveURL(new RegExp(`/my-challenges/edit/${idOf('Summit Month')}$`))
})

test('a deleted activity moves the bars of a kept screen', async ({ page, port }) => {
  await enter(page, 'member', 'Spring Miles', await desk(page, port))
  const bar = page.getByRole('progressbar').last()
  // Read before the deletion, because the expected value is relative to it and not a fixed number.
  const before = Number(await bar.getAttribute('aria-valuenow'))
  await page.getByRole('link', { name: 'Timeline' }).click()
  await page.getByRole('button', { name: /Walking, 3.2 miles/ }).click()
  await page.getByRole('button', { name: /^Delete/ }).click()
  await answer(page, 'Yes')
  await expect(page.getByRole('button', { name: /Walking, 3.2 miles/ })).toHaveCount(0)
  await page.goBack()
  // The 2.5 miles that were typed for the same day now count in place of the watch's.
  await expect.poll(async () => Number(await bar.getAttribute('aria-valuenow'))).toBeCloseTo(before - 0.7)
})
