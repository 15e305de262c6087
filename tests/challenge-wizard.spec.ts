/*
 * Drives the wizard that creates challenges, from the choice of a template through Invite, Teams
 * and Preview to the launch, and then checks what the launched challenge shows. Each test signs in
 * first and moves on by the button that names the next step, so a step that refuses to go on shows
 * up as a missing next screen or a message. Faults and held calls are set up just before the
 * action they are to hit, since they act on the requests that follow.
 */
import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import { answer, button, desk, field, idOf, meanwhile, open, openTab } from './challenge-pages'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'
import { heldCall, lateReply } from './waits'

const step = (page: Page) => page.locator('[aria-current=step]')
const next = (page: Page, name: string) => button(page, `Next Step: ${name}`).click()
const launched = (page: Page, name: string) => expect(page.getByRole('heading', { level: 1, name, exact: true })).toBeVisible()

/**
 * The address is built before the page goes there, so desk has already widened the viewport when
 * the wizard loads.
 */
async function begin(page: Page, port: number, who: string) {
  await signIn(page, `${who}@example.com`)
  await page.goto(`${await desk(page, port)}/my-challenges/new`)
}

/**
 * The first click selects the template and the second starts it. The pattern is anchored at both
 * ends and takes either label that the start button may carry.
 */
async function choose(page: Page, template: string) {
  await page.getByRole('group', { name: template }).click()
  await page.getByRole('button', { name: /^(Use this template|Setup)$/ }).click()
}

test('a custom challenge of 2 points a minute counts a run reported by hand, and cannot go on while it is empty', async ({
  page,
  port,
  baseURL,
}) => {
  // Square brackets keep "12:00 am" literal in dayjs. Starting at today's midnight puts the run
  // that is reported later in this test inside the challenge.
  const thisMorning = dayjs().format('MMM D, YYYY [12:00 am]')
  await begin(page, port, 'referee')
  await choose(page, 'Custom Challenge')
  await field(page, 'Challenge Title').fill('Double Minutes')
  // No activity has been chosen yet, so this click must bring the message and leave the wizard
  // where it is.
  await next(page, 'Invite')
  await expect(page.getByText('Please select at least one activity')).toBeVisible()

  const adding = page.getByRole('group', { name: 'Select an Activity...' })
  await adding.getByRole('combobox').fill('Running')
  await page.getByRole('option', { name: 'Running', exact: true }).click()
  await button(page, 'Add Activity').click()
  await page.getByLabel('Amount', { exact: true }).fill('2')
  await page.getByLabel('Unit', { exact: true }).first().selectOption('minute')
  await field(page, 'Start Date').fill(thisMorning)
  await page.keyboard.press('Tab')
  await expect(field(page, 'End Date')).toBeVisible()
  await next(page, 'Invite')
  await field(page, 'Invitation Date').fill(thisMorning)
  await next(page, 'Preview')
  await expect(step(page)).toHaveText('4 Preview')
  // Walks out of the wizard through the menu and in again by the create button. Before the launch
  // this must lead back to step 4 with the draft intact; after it, the same walk must begin at
  // step 1.
  const lookElsewhere = async () => {
    for (const name of ['Dashboard', 'My Challenges'])
      await page.getByRole('navigation', { name: 'Main menu' }).getByRole('link', { name }).click()
    await button(page, 'Create New Challenge').click()
  }
  await lookElsewhere()
  await expect(step(page)).toHaveText('4 Preview')
  await button(page, 'Launch Challenge').click()
  await launched(page, 'Double Minutes')
  await lookElsewhere()
  await expect(step(page)).toHaveText('1 Template')

  const phone = await meanwhile(page, baseURL, 'rival')
  await phone.goto('/my-challenges')
  await open(phone, 'Double Minutes')
  await phone.getByRole('button', { name: /^Join/ }).click()
  // Waiting for the button to go keeps the next goto from cutting off a join that is still under
  // way.
  await expect(phone.getByRole('button', { name: /^Join/ })).toHaveCount(0)
  await phone.goto('/add-activity/self-report/3')
  await phone.getByLabel('Distance').fill('3')
  await phone.getByLabel('Duration').fill('50')
  await phone.getByLabel('When did this occur?').fill(dayjs().format('YYYY-MM-DD'))
  await button(phone, 'Add Activity').click()
  await expect(phone).toHaveURL('/add-activity/done')
  await phone.goto('/my-challenges')
  await open(phone, 'Double Minutes')
  await openTab(phone, 'Leaderboard')
  // 50 minutes at 2 points each make 100. The distance of 3 must not count: taken as the amount,
  // it would give 6.
  await expect(phone.getByRole('row', { name: 'Rui Tavares' }).locator('[col-id=Points]')).toHaveText('100')
  await phone.close()
})

test('a refused launch loses nothing, and leaves the template as it was', async ({ page, port, fault }) => {
  await begin(page, port, 'admin')
  // Under the mask nothing can be typed.
  await expect(page.locator('.template-card').first()).toBeVisible()
  await page.getByRole('searchbox', { name: 'Search' }).last().fill('ride')
  await expect(page.locator('.template-card')).toHaveCount(1)
  await page.getByRole('group', { name: 'Three-Sport Tour' }).click()
  await expect(page.getByRole('region', { name: 'Preview' })).toContainText(/0 participant.*On foot/s)
  await button(page, 'Use this template').click()
  await field(page, 'Challenge Title').fill('Our Tour')
  await next(page, 'Invite')
  await next(page, 'Teams')
  await next(page, 'Preview')
  // No number of times is given, and the second launch below succeeds without the refusal being
  // lifted, so it hits one call.
  await fault({ service: 'Challenges\\ChallengeCreate', kind: 'refuse' })
  await button(page, 'Launch Challenge').click()
  await answer(page, 'OK')
  await button(page, 'Back').click()
  // Reaching this choice again by Back, after the refusal, shows that the draft is still there.
  // The two team names must be present before Preview is asked for.
  await page.getByLabel('Created by Admin').check()
  await expect(field(page, 'Team Name')).toHaveCount(2)
  await next(page, 'Preview')
  await button(page, 'Launch Challenge and Edit Advanced Options').click()
  await openTab(page, 'Teams')
  // An array makes toHaveText check number and order too: exactly these two teams, Team 1 first.
  await expect(page.locator('.challenge-participants .grid-name')).toHaveText(['Team 1', 'Team 2'])

  await button(page, 'View Challenge').click()
  await answer(page, 'Yes')
  await page.getByRole('link', { name: 'All Challenges' }).click()
  await button(page, 'Create New Challenge').click()
  await choose(page, 'Three-Sport Tour')
  // The draft was renamed to "Our Tour", so the old title here shows that the edits went to the
  // new challenge and not into the template.
  await expect(field(page, 'Challenge Title')).toHaveValue('Three-Sport Tour')
})

test('a member launches a plan that cannot be edited, and is told that it waits for approval', async ({ page, port, fault }) => {
  await begin(page, port, 'challenger')
  // Two lost replies are used up in turn: the first by the preview, the second by "Use this
  // template", which ends in a dialog on step 1. The third request goes through, so the same
  // button then works.
  await fault({ service: 'Challenges\\ChallengeSingle', kind: 'lost', times: 2 })
  await page.getByRole('group', { name: 'Gym Partners' }).click()
  await expect(page.getByText('The preview could not be loaded')).toBeVisible()
  await button(page, 'Use this template').click()
  await answer(page, 'OK')
  await expect(step(page)).toHaveText('1 Template')

  await button(page, 'Use this template').click()
  await expect(page.getByText('This challenge plan is not editable')).toBeVisible()
  await next(page, 'Invite')
  await expect(page.getByRole('note')).toContainText('you have invited all participants. The maximum allowed of 2')
  await page.getByLabel('Invite Specific People').check()
  await next(page, 'Preview')
  // With specific people chosen and nobody ticked, the wizard must hold back the Preview step.
  // Ticking all of them lets the same click through.
  await expect(page.getByText('Please select at least one person to invite')).toBeVisible()
  await page.getByRole('checkbox', { name: 'Select all' }).click()
  await next(page, 'Preview')
  // The note informs but does not bar the way: 4 are invited where 2 are the maximum, and the
  // launch still leads to the new challenge.
  await expect(page.getByRole('note')).toContainText('you have invited 4 participants')
  await button(page, 'Launch Challenge').click()
  await launched(page, 'Gym Partners')
  await expect(page.getByRole('note')).toContainText('pending approval')
})

test('a finished team challenge, run again as an individual one, stays as it was', async ({ page, port, fault }) => {
  await signIn(page, 'admin@example.com')
  const finished = `${await desk(page, port)}/my-challenges/${idOf('Lakeside Relay')}`
  await page.goto(finished)
  await page.getByRole('link', { name: 'Run This Challenge Again' }).click()
  // The proposed end is counted from today, not taken from the finished run. On March 1 the field
  // must show Mar 23 of that year, 11:59 pm.
  await expect(field(page, 'End Date').first()).toHaveValue(dayjs().add(22, 'day').format('MMM D, YYYY [11:59 pm]'))
  await field(page, 'Challenge Title').fill('Lakeside Solo')
  await page.getByLabel('Individual Challenge').check()
  await next(page, 'Invite')
  // An individual challenge goes from Invite straight to Preview; the team version further down
  // passes through Teams in between.
  await next(page, 'Preview')
  await button(page, 'Launch Challenge').click()
  await launched(page, 'Lakeside Solo')
  await expect(page.getByRole('tab', { name: 'Participants' })).toBeVisible()

  await page.goto(finished)
  await openTab(page, 'Leaderboard')
  // Either order of the teams is accepted, and the s flag lets the dot run across line breaks.
  // What matters is that both teams are still there after the individual run was launched.
  await expect(page.getByRole('tabpanel')).toContainText(/Herons.*Otters|Otters.*Herons/s)
  await expect(page.getByRole('list', { name: 'Status' })).toContainText('6 participants')

  // A launch that ends while somebody has gone back leaves a screen that starts anew.
  await page.getByRole('link', { name: 'Run This Challenge Again' }).click()
  for (const name of ['Invite', 'Teams', 'Preview']) await next(page, name)
  // Not awaited here: the call is made by the click below, so waiting for it first would never
  // end.
  const held = heldCall(page, '**/ChallengeCreate')
  await button(page, 'Launch Challenge').click()
  const launch = await held
  await page.goBack()
  await expect(page.getByRole('link', { name: 'Run This Challenge Again' })).toBeVisible()
  await launch.continue()
  // The reply has to arrive while the wizard is off the screen; going forward any sooner would
  // test a launch still in progress.
  await lateReply(page, launch.request())
  // Making the next load fail proves that going forward asks the server again. A kept draft would
  // appear without "Try Again".
  await fault({ service: 'Challenges\\ChallengeSingle', kind: 'status' })
  await page.goForward()
  await button(page, 'Try Again').click()
  await expect(field(page, 'Challenge Title')).toHaveValue('Lakeside Relay')
})
