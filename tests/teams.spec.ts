/*
 * Plays through team challenges in the browser: joining, managing teams, the leaderboard and the
 * chat, on the phone, in the console and in a framed board. A test usually enters a challenge as a
 * named user, opens a tab and acts there, and the console is chosen by passing a desk page to
 * enter. Faults are armed right before the press they are meant for, and the box that reports them
 * is then answered. Much of what follows checks that typed text outlives such a failure and that
 * nothing is made twice.
 */
import type { Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { answer, button, desk, enter, idOf, meanwhile, open, openTab } from './challenge-pages'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'
import { heldCall } from './waits'

/**
 * Only direct children count, so list items nested inside a team are not taken for teams.
 */
const teams = (page: Page) => page.getByRole('list', { name: 'Teams' }).locator('> li')
/**
 * The text is looked for in the whole entry, as a part and regardless of case, so the name of a
 * member would match too.
 */
const team = (page: Page, name: string) => teams(page).filter({ hasText: name })
const member = (page: Page, name: string) => page.locator('li.member:visible').filter({ hasText: name })
/**
 * Waits until no mask is showing, for checks that look once and do not retry by themselves.
 */
const settled = (page: Page) => expect(page.locator('.mask:visible')).toHaveCount(0)

test('a member makes a team, renames it, switches to another and leaves; what was typed outlives a failure', async ({ page, fault }) => {
  await enter(page, 'member', 'Walk and Talk')
  await button(page, 'Create a New Team').click()
  await page.getByLabel('Team Name').fill('Slow Lane')
  await fault({ service: 'Challenges\\ChallengeTeamCreateAndJoin', kind: 'status' })
  await button(page, 'Create and Join').click()
  await answer(page, 'OK')
  // The name is not typed again: the team can only come out as Slow Lane if the form kept it
  // through the failure.
  await button(page, 'Create and Join').click()
  await expect(button(page, 'View Rules')).toHaveCount(0)

  await openTab(page, 'Teams')
  // The array fixes number and order: the member's own team comes first, and the other Slow Lane,
  // which bears the same name, stays a team of its own.
  await expect(teams(page)).toHaveText([/Slow Lane.*Maya/, /Chatterboxes/, /Slow Lane/])
  await button(page, 'Edit Team').click()
  await page.getByLabel('Team Name').fill('Fast Lane')
  await fault({ service: 'Challenges\\ChallengeRenameTeam', kind: 'refuse' })
  await button(page, 'Save Team').click()
  await answer(page, 'OK')
  await expect(page.getByLabel('Team Name')).toHaveValue('Fast Lane')
  await button(page, 'Save Team').click()
  await expect(teams(page).first()).toContainText('Fast Lane')
  // The check for faults takes a single look, so the page has to be at rest first.
  await settled(page)
  expect(await seriousFaults(page)).toEqual([])

  await team(page, 'Chatterboxes').getByRole('button', { name: 'Switch to this Team' }).click()
  // The new team moves to the top, and the one she left stays in the list with 0 members.
  await expect(teams(page)).toHaveText([/4 members\s*Chatterboxes.*Maya/, /0 members\s*Fast Lane/, /Slow Lane/])
  // The button just pressed goes away with the switch. The focus has to land somewhere in the
  // list, or keyboard users would lose their place.
  await expect(teams(page).locator(':focus')).toBeAttached()
  await expect(button(page, 'Edit Team')).toHaveCount(0)
  await button(page, 'Leave Challenge').click()
  await expect(button(page, 'Join a Random Team')).toBeVisible()
})

test('a captain gets the Teams tab after the start, and moves and removes members; names stay text', async ({ page, port }) => {
  // The name holds both a tag and a template expression. If either were interpreted, the literal
  // text looked for further down would not be found.
  const name = '<b>{{ RootData.Individual.Email }}</b>'
  await enter(page, 'member', 'Step It Up', await desk(page, port))
  await openTab(page, 'Teams')
  await member(page, 'Ada Winter').getByRole('button', { name: 'Move to Another Team' }).click()
  await page.getByLabel('Team of Ada Winter').selectOption('Dock Nine')
  await button(page, 'Move to Selected Team').click()
  await expect(team(page, 'Dock Nine')).toContainText('4 members')
  await member(page, 'Ben Carver').getByRole('button', { name: 'Unjoin Participant' }).click()
  await answer(page, 'Yes')
  await expect(team(page, 'Kingfishers')).toContainText('2 members')

  // A team that still has members is not deleted; the box asks to reassign them first, and OK only
  // closes it.
  await page.getByRole('button', { name: 'Delete Team' }).first().click()
  await expect(page.getByRole('alertdialog')).toContainText('Please reassign all team members')
  await answer(page, 'OK')

  await enter(page, 'admin', 'Gym Rally', await desk(page, port))
  await button(page, 'View Rules').click()
  await openTab(page, 'Teams')
  await team(page, 'Newcomers').getByRole('button', { name: 'Edit Team' }).click()
  await page.getByLabel('Team Name').fill(name)
  await page.getByRole('radio', { name: /any of these Tags/ }).click()
  // The choice of tags is made but no tag is given yet, so saving has to stop at the message and
  // leave the form open.
  await button(page, 'Save Team').click()
  await expect(page.getByText('Add a tag, or make')).toBeVisible()
  await page.getByRole('combobox', { name: 'Tags' }).click()
  await expect(page.getByRole('option', { name: 'Night Shift' })).toBeVisible()
  await page.getByRole('combobox', { name: 'Tags' }).fill('night')
  await page.getByRole('option', { name: 'Night Shift' }).click()
  // Offices is typed but not picked from the options, unlike Night Shift. Saving has to take it up
  // all the same.
  await page.getByRole('combobox', { name: 'Tags' }).pressSequentially('Offices')
  await button(page, 'Save Team').click()
  await button(page, 'View Rules').click()
  await expect(team(page, name)).toContainText(/Night Shift.*Offices/)
  await team(page, name).getByRole('button', { name: 'Delete Team' }).click()
  // A string is compared as plain text here, so the box has to show the tags and braces just as
  // they were typed.
  await expect(page.getByRole('alertdialog')).toContainText(`delete the ${name} team?`)
  await answer(page, 'Yes')
  await expect(teams(page)).toHaveCount(3)
})

test('two teams of one name stay two in the standings, and what is open there stays open over a look at another app', async ({
  page,
  phone,
}) => {
  await enter(page, 'member', 'Step It Up')
  await openTab(page, 'Teams')
  await team(page, 'Dock Nine').getByRole('button', { name: 'Edit Team' }).click()
  await page.getByLabel('Team Name').fill('Kingfishers')
  await button(page, 'Save Team').click()
  await expect(team(page, 'Kingfishers')).toHaveCount(2)
  await openTab(page, 'Leaderboard')
  const namesakes = page.getByRole('button', { name: /^Kingfishers, place/ })
  await expect(namesakes).toHaveCount(2)
  // Locators are evaluated anew at each use, so this one counts whatever is open at that moment:
  // first one entry, later two.
  const open = namesakes.and(page.locator('[aria-expanded=true]'))
  await expect(open).toHaveCount(1)
  // A click needs exactly one match, which holds because one of the two namesakes is open already.
  await namesakes.and(page.locator('[aria-expanded=false]')).click()
  // The wait for the leaderboard starts together with the resume event, so that a quick reply is
  // not missed. Checking before it could pass on the old board.
  await Promise.all([page.waitForResponse(/ChallengeLeaderboard$/), phone.send('resume')])
  await expect(page.getByRole('columnheader', { name: 'Team Standings' })).toBeVisible()
  // Entries told apart by name alone would be mixed up here; both have to be open still after the
  // standings were fetched again.
  await expect(open).toHaveCount(2)
  // The board was built while hidden; the names still get half of it.
  const widthOf = async (name: string) => (await page.getByRole('columnheader', { name }).boundingBox())!.width
  // Half of the width for the names against a quarter for the steps gives 2, and one digit of
  // precision allows less than 0.05 either way. The poll measures again until the columns have
  // their final widths.
  await expect.poll(async () => (await widthOf('Team Standings')) / (await widthOf('steps'))).toBeCloseTo(2, 1)
})

test('who has just joined can write in the chat; a team whose reply was lost shows without being made again', async ({ page, fault }) => {
  await enter(page, 'member', 'Gym Rally')
  await button(page, 'Join Team: Newcomers').click()
  // The message only has to exist, not to be visible, since a status can be meant for screen
  // readers alone.
  await expect(page.getByRole('status').filter({ hasText: 'You have joined Gym Rally.' })).toBeAttached()
  await expect(page.getByRole('main')).toBeFocused()
  await openTab(page, 'Chat')
  // The chat has to know of the new membership without the page being loaded again.
  await expect(button(page, 'New Post')).toBeVisible()

  await enter(page, 'member', 'Walk and Talk')
  await button(page, 'Create a New Team').click()
  await button(page, 'Create and Join').click()
  await expect(page.getByText('A team name has 1 to 100 characters.')).toBeVisible()
  await page.getByLabel('Team Name').fill('Strollers')
  // With a lost reply the server has done its work and only the answer fails to arrive, so the
  // team exists although the form reports an error.
  await fault({ service: 'Challenges\\ChallengeTeamCreateAndJoin', kind: 'lost' })
  await button(page, 'Create and Join').click()
  await answer(page, 'OK')
  await openTab(page, 'Teams')
  // Create and Join was not pressed again, so the one Strollers in the list comes from the attempt
  // that seemed to fail.
  await expect(teams(page)).toHaveText([/Strollers.*Maya/, /Chatterboxes/, /Slow Lane/])
})

for (const second of ['Strollers', 'Ramblers']) {
  test(`after a lost reply to "Strollers", "${second}" makes no second team and no second post`, async ({ page, fault }) => {
    await enter(page, 'member', 'Walk and Talk')
    await button(page, 'Create a New Team').click()
    await fault({ service: 'Challenges\\ChallengeTeamCreateAndJoin', kind: 'lost' })
    // The screen can't find out either, and so keeps its form.
    await fault({ service: 'Challenges\\ChallengeSingle', kind: 'status' })
    // Sends once, closes the error box and sends again. The same text counts as a retry and goes
    // through silently, while another text brings a box saying that the first did go through.
    // Teams and posts share this course.
    const pressTwice = async (send: (text: string) => Promise<void>) => {
      await send('Strollers')
      await answer(page, 'OK')
      await send(second)
      if (second === 'Strollers') return
      await expect(page.getByRole('alertdialog')).toContainText('did go through')
      await answer(page, 'OK')
    }
    await pressTwice(async (name) => {
      await page.getByLabel('Team Name').fill(name)
      await button(page, 'Create and Join').click()
    })
    await expect(button(page, 'Create and Join')).toHaveCount(0)
    await openTab(page, 'Teams')
    // For either second name the list is the same: Strollers exists once and Ramblers was not
    // created.
    await expect(teams(page)).toHaveText([/Strollers.*Maya/, /Chatterboxes/, /Slow Lane/])

    await enter(page, 'member', 'Spring Miles')
    await openTab(page, 'Chat')
    await expect(button(page, 'New Post')).toBeVisible()
    // Both names are matched, so a second post would be counted whichever text it carried.
    const posts = page.locator('article.post').filter({ hasText: /Strollers|Ramblers/ })
    await fault({ service: 'Chat\\SaveChatMessage', kind: 'lost' })
    // The reload of the chat fails as well, so the screen cannot learn that the post was saved.
    await fault({ service: 'Chat\\GetChat', kind: 'status' })
    await pressTwice(async (text) => {
      // Before each attempt the post must not be showing; otherwise the second one would not start
      // from a screen that knows nothing of the first.
      await expect(posts).toHaveCount(0)
      await button(page, 'New Post').click()
      await page.getByRole('textbox').fill(text)
      await button(page, 'Post').click()
    })
    await settled(page)
    await expect(posts).toHaveText([/Strollers/])
  })
}

test('a very long message scrolls in its own place, also by keyboard', async ({ page }) => {
  await enter(page, 'member', 'Spring Miles')
  await openTab(page, 'Chat')
  await button(page, 'New Post').click()
  await page.getByRole('textbox').fill('On and on\n'.repeat(100))
  await button(page, 'Post').click()
  const post = page.locator('article.post').filter({ hasText: 'On and on' })
  // A tabindex of 0 lets the text take the focus, and with it the keys that scroll.
  await expect(post.locator('.text')).toHaveAttribute('tabindex', '0')
  // A hundred lines would be far taller than 600 pixels if the post grew with its text.
  expect((await post.boundingBox())!.height).toBeLessThan(600)
})

test('a double tap on the bin deletes one message', async ({ page }) => {
  await enter(page, 'member', 'Spring Miles')
  await openTab(page, 'Chat')
  const posts = page.locator('article.post').filter({ hasText: 'Hello' })
  for (const count of [1, 2]) {
    await button(page, 'New Post').click()
    await page.getByRole('textbox').fill('Hello')
    await button(page, 'Post').click()
    // Waiting for the count keeps the two equal posts apart: the second is not begun before the
    // first shows.
    await expect(posts).toHaveCount(count)
  }
  const deletions: string[] = []
  page.on('request', (request) => request.url().endsWith('DeleteChatMessage') && deletions.push(request.url()))
  await button(page, 'Delete Message').first().click()
  await expect(posts).toHaveCount(1)
  await posts.getByRole('button', { name: 'Delete Message' }).hover()
  // A click count of 2 makes this the second tap of a double tap. It lands on the bin of the
  // remaining message, as happens when the list moves up under the finger, and must not delete
  // that one too.
  await page.mouse.down({ clickCount: 2 })
  await page.mouse.up({ clickCount: 2 })
  await button(page, 'Next').first().click()
  await expect(page.getByText('Page 2/2')).toHaveCount(2)
  // This list is compared once without waiting, so the page is turned first, which gives a wrongly
  // sent deletion time to show up.
  expect(deletions).toHaveLength(1)
})

test('300 teams of 10 are a light page, with the own team first and open', async ({ page }) => {
  await enter(page, 'crowd', 'All Plants Cup')
  await openTab(page, 'Teams')
  await page.getByRole('navigation', { name: 'Pages of Teams' }).getByRole('combobox').selectOption('20')
  // The own team stands first on page 20 as well, not only on the page it would fall on by order.
  await expect(teams(page).first()).toContainText(/Line 300.*Cleo Banks/)
  await expect(teams(page)).toHaveCount(10)
  // The first team is open from the start, so it is skipped; a click would close it. The other
  // nine are opened to make the page as heavy as it gets.
  for (const closed of (await teams(page).all()).slice(1)) await closed.getByRole('button', { name: 'Members of' }).click()
  await openTab(page, 'Leaderboard')
  await expect(page.getByRole('img', { name: 'gold medal' }).first()).toBeVisible()
  // Ten teams of ten members make 100 entries, and they stay in the document while the leaderboard
  // is shown.
  await expect(page.locator('li.member')).toHaveCount(100)
  // The 10 teams and 100 members take 110 of the 150, which leaves 40 for the rows of the
  // leaderboard.
  expect(await page.locator('li.team, li.member, .ag-row').count()).toBeLessThanOrEqual(150)
})

test('the rules open on the period that runs; standings and breakdown are those of the member', async ({ page }) => {
  await enter(page, 'member', 'Spring Miles')
  await expect(page.getByRole('heading', { name: 'The long stretch' })).toBeVisible()
  await expect(page.getByRole('group', { name: '2 of 2' })).toContainText('Cycling')
  await openTab(page, 'Leaderboard')
  await expect(page.getByRole('columnheader', { name: 'miles' })).toBeVisible()
  await expect(page.getByRole('img', { name: 'gold medal' }).first()).toBeVisible()

  const period = page.getByLabel('Period')
  await page.getByLabel('Show', { exact: true }).selectOption('My Breakdown')
  // The index counts from 0, so 1 is the second period, the one that runs. It has to be
  // preselected.
  await expect(period).toHaveJSProperty('selectedIndex', 1)
  await period.selectOption({ index: 0 })
  await expect(period).toHaveJSProperty('selectedIndex', 0)
  await page.getByLabel('Show', { exact: true }).selectOption('Individual Leaderboard')
  await page.getByLabel('Show', { exact: true }).selectOption('My Breakdown')
  // The chosen period has to survive a look at the other view instead of falling back to the
  // running one.
  await expect(period).toHaveJSProperty('selectedIndex', 0)

  await enter(page, 'member', 'Step It Up')
  await openTab(page, 'Leaderboard')
  await expect(page.getByRole('row').filter({ hasText: 'Maya Lindqvist' })).toHaveCSS('background-color', 'rgb(223, 240, 216)')
  await expect(page.getByRole('row').filter({ hasText: 'David Osei' })).toHaveCount(0)
})

test('a post whose reply was lost leaves its field once it shows, and the next one is sent at once', async ({ page, fault }) => {
  await enter(page, 'member', 'Spring Miles')
  await openTab(page, 'Chat')
  const post = async (text: string) => {
    await button(page, 'New Post').click()
    // The form must open empty here: once a post shows in the list, its text may not linger in the
    // field and be sent a second time.
    await expect(page.getByRole('textbox')).toHaveValue('')
    await page.getByRole('textbox').fill(text)
    await button(page, 'Post').click()
  }
  const posts = page.locator('article.post').filter({ hasText: /uphill/ })
  await fault({ service: 'Chat\\SaveChatMessage', kind: 'lost' })
  await post('Once more\nuphill')
  await answer(page, 'OK')
  // The reply was lost but the post was saved, so the list shows it once without another attempt.
  await expect(posts).toHaveCount(1)
  await post('And uphill again')
  await expect(posts).toHaveText([/And uphill again/, /Once more/])

  // An earlier post of the same words is not the one that failed, though it stands on another page.
  await button(page, 'Next').first().click()
  await expect(posts).toHaveCount(0)
  await fault({ service: 'Chat\\SaveChatMessage', kind: 'status' })
  // The words equal those of a post that is already saved. A comparison by text alone would take
  // this failure for a success and drop what was typed.
  await post('And uphill again')
  await answer(page, 'OK')
  // Two posts as before: the failed one has not been added, and the list is back on the page that
  // holds them.
  await expect(posts).toHaveCount(2)
  await page.goBack()
  await expect(page.getByRole('alertdialog')).toContainText('will be lost')
  // No keeps the member in the chat, and the unsent text is still in the form when it is opened
  // again.
  await answer(page, 'No')
  await button(page, 'New Post').click()
  await expect(page.getByRole('textbox')).toHaveValue('And uphill again')
  await button(page, 'Cancel').click()
  await expect(page.getByRole('textbox')).toHaveCount(0)
  // Nobody is asked about what they have cancelled.
  await page.goBack()
  await expect(posts).toHaveCount(0)
})

test('a post that is refused after its challenge was left waits in its form', async ({ page, fault }) => {
  await enter(page, 'member', 'Spring Miles')
  await openTab(page, 'Chat')
  await button(page, 'New Post').click()
  await page.getByRole('textbox').fill('A long story')
  await fault({ service: 'Chat\\SaveChatMessage', kind: 'refuse' })
  // The call is caught from here on and awaited only after the click, because it cannot come
  // before the click.
  const held = heldCall(page, '**/SaveChatMessage')
  await button(page, 'Post').click()
  const post = await held
  await page.goBack()
  await expect(page).toHaveURL(/my-challenges$/)
  // The address changes first.
  await expect(page.getByRole('link', { name: 'Spring Miles' })).toBeVisible()
  // The post goes on only after the member has left, so the refusal arrives on the list of
  // challenges and its box is answered there.
  await post.continue()
  await answer(page, 'OK')
  await open(page, 'Spring Miles')
  await openTab(page, 'Chat')
  await button(page, 'New Post').click()
  await expect(page.getByRole('textbox')).toHaveValue('A long story')
})

test('what is written on the phone reads the same in the console; a refused post stays in its field', async ({ page, port, fault }) => {
  // Line break, comparison sign, tag and template braces each break in their own way if the text
  // is treated as markup anywhere along the way.
  const text = 'a < b\n{{ x }} <i>and</i> {{ RootData.Individual.Email }}'
  const newest = page.locator('article .server-html').first()
  await enter(page, 'member', 'Spring Miles')
  await openTab(page, 'Chat')
  // The post is written from the second page on purpose: after it is saved the chat has to be back
  // on page 1, where the newest stands.
  await button(page, 'Next').first().click()
  await expect(page.getByRole('heading', { name: 'Kestrova Bot' })).toBeVisible()
  await button(page, 'New Post').click()
  await page.getByRole('textbox').fill(text)
  await fault({ service: 'Chat\\SaveChatMessage', kind: 'refuse' })
  await button(page, 'Post').click()
  await answer(page, 'OK')
  await expect(page.getByRole('textbox')).toHaveCount(0)
  await button(page, 'New Post').click()
  await expect(page.getByRole('textbox')).toHaveValue(text)
  await button(page, 'Post').click()
  // The inner text keeps line breaks, whereas toHaveText folds white space and would not notice a
  // lost one.
  await expect.poll(() => newest.innerText()).toBe(text)
  await expect(page.getByText('Page 1/2')).toHaveCount(2)

  await enter(page, 'ada.winter', 'Spring Miles', await desk(page, port))
  await openTab(page, 'Chat')
  await expect.poll(() => newest.innerText()).toBe(text)
  const post = page.locator('article.post').first()
  await post.getByRole('button', { name: 'Reply' }).click()
  await button(page, 'Post Comment').click()
  await page.getByRole('textbox', { name: 'Your comment' }).fill('So it is.')
  await fault({ service: 'Chat\\SaveChatMessage', kind: 'refuse' })
  await button(page, 'Post Comment').click()
  await answer(page, 'OK')
  await expect(page.getByRole('textbox', { name: 'Your comment' })).toHaveText('So it is.')
  await button(page, 'Post Comment').click()
  await expect(post.locator('article')).toContainText(/Ada Winter.*So it is\./)
  // Only her own reply has a button.
  await post.getByRole('button', { name: 'Delete Message' }).click()
  await expect(post.locator('article')).toHaveCount(0)
})

test('a board in a page of another origin, opened before the start, shows the standings at the first turn after it', async ({
  page,
  port,
}) => {
  await signIn(page, 'member@example.com')
  // The clock is replaced before the board loads, so that its timers are under the control of the
  // test from the beginning.
  await page.clock.install()
  const board = `http://localhost:${port + 2}/challenge-leaderboard/${idOf('Ten-Day Streak')}`
  await page.goto('/sandbox/mail')
  // Another port on the same host is another origin, so the frame is foreign to the page around
  // it.
  await page.setContent(`<iframe src="${board}" width="380" height="800"></iframe>`)
  const frame = page.frameLocator('iframe')
  await expect(frame.getByText('There are no standings yet.')).toBeVisible()

  // Moves the date four days on, past the start, but fires no timers by itself. The five minutes
  // that follow do that, and the board has to fetch its standings at such a turn.
  await page.clock.setSystemTime(Date.now() + 4 * 86_400_000)
  await page.clock.fastForward('05:00')
  await expect(frame.getByRole('row').filter({ hasText: 'Maya Lindqvist' })).toBeVisible()
  await expect(frame.getByRole('columnheader', { name: 'days' })).toBeVisible()
  await expect(frame.getByText('Reach the Goal')).toBeVisible()
})

test('without a session the board leads to the console’s sign-in', async ({ page, port }) => {
  await page.goto(`http://localhost:${port + 2}/challenge-leaderboard/${idOf('Ten-Day Streak')}`)
  await expect(page.getByRole('heading', { name: 'Sign in to see this' })).toBeVisible()
  // The link opens a new tab, and the wait for it has to begin before the click, or the event
  // could be missed.
  const [tab] = await Promise.all([page.context().waitForEvent('page'), page.getByRole('link', { name: 'Sign In' }).click()])
  await expect(tab).toHaveURL(`http://localhost:${port + 1}/login`)
})

test('what others write in the chat shows when it is opened again', async ({ page, baseURL }) => {
  await enter(page, 'member', 'Spring Miles')
  // A second session writes while the member's page stays open, so that page cannot know of the
  // post by itself.
  const other = await meanwhile(page, baseURL, 'admin')
  await other.goto(`/my-challenges/${idOf('Spring Miles')}`)
  await openTab(other, 'Chat')
  await button(other, 'New Post').click()
  await other.getByPlaceholder('What would you like to share?').fill('The bridge is open again.')
  await button(other, 'Post').click()
  await expect(other.getByText('The bridge is open again.')).toBeVisible()
  await other.close()
  // Opening the tab has to fetch the chat anew; no reload helps it here.
  await openTab(page, 'Chat')
  await expect(page.getByText('The bridge is open again.')).toBeVisible()
})
