/*
 * Works through the challenge editor as an administrator or a staff member: approval, teams,
 * periods, dates, participants and communications. `edit` signs in and opens a challenge's form,
 * the tests type into it, and `save` clicks and waits for the confirmation. Much of it is about
 * two versions of the data meeting: what is typed in the form, and what the server has stored
 * meanwhile through another page or another call. Where a colleague or a member is needed, a
 * second page acts next to the editor, and its result is read back after a save or a reload.
 */
import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import { seriousFaults } from './axe'
import { answer, button, desk, enter, field, idOf, meanwhile, open, openTab } from './challenge-pages'
import { expect, test } from './fixtures'
import { gridIn } from './grid'
import { signIn } from './sign-in'

/**
 * Staff also get the `kvsuperadmin` cookie, which has to be there before the editor opens. The two
 * checks at the end wait until the form holds the challenge's data; text typed earlier could be
 * overwritten when the data arrives.
 */
async function edit(page: Page, port: number, who: string, name: string) {
  await signIn(page, `${who}@example.com`)
  if (who === 'staff') await page.context().addCookies([{ name: 'kvsuperadmin', value: '1', domain: 'localhost', path: '/' }])
  await page.goto(`${await desk(page, port)}/my-challenges/edit/${idOf(name)}`)
  await expect(field(page, 'Name')).toHaveValue(name)
  await expect(page.getByLabel('Amount', { exact: true })).toBeVisible()
}

/**
 * This does not answer dialogs. Used where the editor could ask something, it therefore also
 * proves that no question came up.
 */
async function save(page: Page, label = 'Save') {
  await button(page, label).click()
  await expect(page.getByText('Your changes have been saved.')).toBeVisible()
}

const teamsOf = (page: Page) => gridIn(page.locator('.challenge-participants'))

test('a proposal reaches the colleagues once it is approved, and a refused approval leaves it waiting', async ({
  page,
  port,
  baseURL,
  fault,
}) => {
  const stairs = 'Stairs, not Elevators'
  const phone = await meanwhile(page, baseURL, 'member')
  await edit(page, port, 'admin', stairs)
  await fault({ service: 'Challenges\\ChallengeSave', kind: 'refuse' })
  await button(page, 'Approve and Save').click()
  await expect(page.getByRole('alertdialog')).toContainText('Sorry! There was a problem saving this challenge!')
  await answer(page, 'OK')
  // The button to reject is still there after the refusal, so the challenge still counts as a
  // proposal.
  await expect(button(page, 'Reject and Delete Challenge')).toBeVisible()
  await phone.goto('/my-challenges')
  // Gym Rally shows that the member's list has loaded; the missing proposal means nothing before
  // that.
  await expect(phone.getByRole('link', { name: 'Gym Rally' })).toBeVisible()
  await expect(phone.getByRole('link', { name: stairs })).toHaveCount(0)

  await save(page, 'Approve and Save')
  await phone.reload()
  await open(phone, stairs)
  await button(page, 'Delete Challenge').click()
  await answer(page, 'Yes')
  await expect(page.getByRole('link', { name: 'Gym Rally' })).toBeVisible()
  await expect(page.getByRole('link', { name: stairs })).toHaveCount(0)
  await phone.close()
})

test('who joins while the editor is open is still in the team after the save', async ({ page, port, baseURL }) => {
  // The editor has to be open before the member joins, so that its form knows nothing of her. A
  // save that wrote back the teams as they were loaded would drop her, and her row in Team 2 would
  // be missing after the reload.
  await edit(page, port, 'admin', 'Lucky Draw Relay')
  const phone = await meanwhile(page, baseURL, 'member')
  await phone.goto(`/my-challenges/${idOf('Lucky Draw Relay')}`)
  await phone.getByRole('button', { name: /^Join/ }).first().click()
  await expect(phone.getByRole('button', { name: /^Join/ })).toHaveCount(0)
  await phone.close()

  await openTab(page, 'Invitations')
  const grace = page.getByRole('group', { name: 'Join Grace Period' })
  // The locator is evaluated anew at each check, so it gives the unit chosen at that moment.
  const unit = grace.locator('option:checked')
  await grace.getByRole('combobox').selectOption('Days')
  await grace.getByRole('spinbutton').clear()
  await button(page, 'Save').click()
  await expect(grace).toContainText('Join grace period is required')
  await expect(grace.getByRole('spinbutton')).toBeFocused()
  // The change of unit must leave the typed number alone: 48 stays 48 when Days becomes Hours.
  // After the reload the same length is shown in the larger unit, 48 / 24 = 2 days.
  await grace.getByRole('spinbutton').pressSequentially('48')
  await grace.getByRole('combobox').selectOption('Hours')
  await expect(unit).toHaveText('Hours')
  await expect(grace.getByRole('spinbutton')).toHaveValue('48')
  await save(page)
  await page.reload()
  await openTab(page, 'Invitations')
  await expect(grace.getByRole('spinbutton')).toHaveValue('2')
  await expect(unit).toHaveText('Days')
  await openTab(page, 'Teams')
  await button(page, 'Team 2').click()
  await expect(teamsOf(page).row('Maya Lindqvist')).toBeVisible()
  await button(page, 'Delete Challenge').click()
  await expect(page.getByRole('alertdialog')).toContainText('It has 7 participants.')
})

test('of two teams of one name, one is renamed; members move, and empty teams come and go', async ({ page, port }) => {
  await edit(page, port, 'admin', 'Office Olympics')
  await openTab(page, 'Teams')
  const teams = teamsOf(page)
  // The texts are brought to one line, the team's name and then its number of members. A team
  // without members has no number, and the members of an opened team follow as rows of their own.
  const names = async () => (await teams.texts('FullName')).map((text) => text?.replace(/\s+/g, ' ').trim())
  // The row is taken by its position, because two teams of the same name can not be told apart by
  // text.
  await teams.row(2).getByRole('button', { name: 'Edit Team' }).click()
  await field(page, 'Team Name').fill('Underdogs')
  await button(page, 'Save Team').click()
  await expect.poll(names).toEqual(['Late Entries', 'The Champions 2', 'Underdogs 2'])

  await page.getByText('Underdogs').click()
  await teams.row('Owen Price').getByRole('button', { name: 'Move to Another Team' }).click()
  await page.getByRole('combobox', { name: 'New Team:' }).selectOption('The Champions')
  await button(page, 'Submit').click()
  // Owen's move takes the Champions from 2 to 3 and the Underdogs from 2 to 1. Priya is listed
  // because the Underdogs were opened and she is the one left.
  await expect.poll(names).toEqual(['Late Entries', 'The Champions 3', 'Underdogs 1', 'Priya Nair'])

  await teams.row('Late Entries').getByRole('button', { name: 'Delete Team' }).click()
  await answer(page, 'Yes')
  await button(page, 'Create a New Team').click()
  await field(page, 'Team Name').fill('Zebras')
  await button(page, 'Create Team').click()
  await expect.poll(names).toEqual(['The Champions 3', 'Underdogs 1', 'Priya Nair', 'Zebras'])
  expect(await seriousFaults(page)).toEqual([])
})

test('what was typed outlasts a new period and a removed participant with its new root data, but not a "No"', async ({ page, port }) => {
  await edit(page, port, 'staff', 'Riverside Walks')
  await field(page, 'Name').fill('Canal Walks')
  await field(page, 'Prize').fill('A rowing trip')
  await expect(field(page, 'Prize')).toHaveText('A rowing trip')
  await button(page, 'New ChallengePlan').click()
  await expect(page.getByRole('button', { name: /^Part 2:/ })).toBeVisible()
  await expect(button(page, 'Save')).toBeDisabled()
  await button(page, 'New ChallengePlan').click()
  await page.getByRole('button', { name: /^Part 3:/ }).click()
  await field(page, 'Rules').last().fill('Bring a friend')
  // The last delete button belongs to the third period, the one with the typed rules. The name and
  // the prize typed before have to survive its removal.
  await button(page, 'Delete ChallengePlan').last().click()
  await answer(page, 'Yes')
  await expect(page.getByRole('button', { name: /^Part 3:/ })).toBeHidden()
  await expect(page.getByRole('alertdialog')).toBeHidden()

  await openTab(page, 'Participants')
  await page.getByRole('row', { name: 'Marco Bianchi' }).getByRole('button').click()
  // The removal makes the editor read the challenge again. Waiting for that reply matters: before
  // it, the typed name would still be there in any case, and the checks below would say nothing
  // about the new data.
  const reloaded = page.waitForResponse(/ChallengeSingle/)
  await answer(page, 'Yes')
  await reloaded
  await expect(page.getByRole('row', { name: 'Marco Bianchi' })).toHaveCount(0)
  await expect(field(page, 'Name')).toHaveValue('Canal Walks')
  await expect(field(page, 'Prize')).toHaveText('A rowing trip')

  await button(page, 'View Challenge').click()
  // Escape closes the question and stays in the editor with everything typed. "No" is an answer:
  // it leaves for the challenge without saving, so the editor shows the stored name when it is
  // opened again.
  await page.getByRole('alertdialog').press('Escape')
  await expect(page.getByRole('alertdialog')).toBeHidden()
  await expect(field(page, 'Name')).toHaveValue('Canal Walks')
  await button(page, 'View Challenge').click()
  await answer(page, 'No')
  await page.getByRole('link', { name: 'Edit Challenge' }).click()
  await expect(field(page, 'Name')).toHaveValue('Riverside Walks')
})

test('staff change the type, also without a reply, write a content and duplicate', async ({ page, port, fault }) => {
  await edit(page, port, 'staff', 'Spring Miles')
  await field(page, 'Name').fill('Spring Teams')
  await page.getByLabel('Team Challenge').click()
  await answer(page, 'No')
  await expect(page.getByLabel('Individual Challenge')).toBeChecked()
  // The reply to the change is lost, which brings a dialog to confirm with "OK". The editor must
  // still end up with the new type, and with the name that has not been saved yet.
  await fault({ service: 'Challenges\\ChallengeTypeChange', kind: 'lost' })
  await page.getByLabel('Team Challenge').click()
  await answer(page, 'Yes')
  await answer(page, 'OK')
  await expect(page.getByLabel('Team Challenge')).toBeChecked()
  await expect(field(page, 'Name')).toHaveValue('Spring Teams')

  await openTab(page, 'Communications')
  await expect(page.getByRole('list', { name: 'Automatic communications' })).toContainText('Email to all invitees')
  await button(page, 'Show Triggers').click()
  await expect(gridIn(page, 'Triggers').rows).toHaveCount(3)
  await button(page, 'Show Contents').click()
  const contents = gridIn(page, 'Contents')
  await contents.edit(0, { Content: 'Halfway!' })
  await contents.saved()

  await button(page, 'Duplicate Challenge & Teams').click()
  await answer(page, 'Yes')
  await expect(page.getByRole('alertdialog')).toContainText('Challenge Duplicated with ID:')
  // The id in the message has to be the copy's and not that of the challenge it was made from.
  await expect(page.getByRole('alertdialog')).not.toContainText(idOf('Spring Miles'))
  await expect(page).toHaveURL(/my-challenges$/)
})

test('a period stays open while its end cannot be read', async ({ page, port }) => {
  await edit(page, port, 'admin', 'Spring Miles')
  // "soon" is no date. Opening the second period would close this one and hide the text, so the
  // editor keeps the period open and puts the cursor in the field.
  await field(page, 'End Date').fill('soon')
  await page.getByRole('button', { name: /^Part 2:/ }).click()
  await expect(field(page, 'End Date')).toBeFocused()
  await expect(field(page, 'End Date')).toHaveValue('soon')
})

test('the periods follow a typed start, but not the dates on the way to an empty one', async ({ page, port }) => {
  // Locators look for nothing until they are used, so they can be made before the editor is open.
  const [start, typed] = [field(page, 'Start Date'), dayjs().add(400, 'day')]
  const period = page.getByRole('button', { name: `${typed.format('MMM D, YYYY')} - ` })
  await edit(page, port, 'admin', 'Riverside Walks')
  await start.fill(typed.format('MMM D, YYYY'))
  await start.blur()
  await expect(period).toBeVisible()
  // The day after is typed but the field is not left before it is cleared. The period must go on
  // showing the date from the last time the field was left, neither the one typed in between nor
  // an empty one.
  await start.fill(typed.add(1, 'day').format('MMM D, YYYY'))
  await start.clear()
  await start.blur()
  await expect(page.getByText('Start date is required')).toBeVisible()
  await expect(period).toBeVisible()
})

test('Back from the editor finds the challenge as it was saved', async ({ page, port }) => {
  await enter(page, 'admin', 'Gym Rally', await desk(page, port))
  await page.getByRole('link', { name: 'Edit Challenge' }).click()
  await field(page, 'Name').fill('Gym Relay')
  await save(page)
  // The way back leads to the challenge's page, which was first shown under the old name. The
  // heading must come from the saved data and not from what was read then.
  await page.goBack()
  await expect(page.getByRole('heading', { level: 1, name: 'Gym Relay' })).toBeVisible()
})

test('an end date that has passed ends a running challenge only after a "Yes"', async ({ page, port }) => {
  await edit(page, port, 'admin', 'Quiet Minutes')
  const end = field(page, 'End Date')
  await end.fill(dayjs().subtract(2, 'day').format('MMM D, YYYY'))
  await end.blur()
  await button(page, 'Save').click()
  // After "No" nothing is stored and the form stays open. The end nine days ahead is then saved
  // through `save`, so without a question.
  await answer(page, 'No')
  await end.fill(dayjs().add(9, 'day').format('MMM D, YYYY'))
  await end.blur()
  await save(page)
})

test('a running challenge shows its end, starts later only after a "Yes", and can get its former start back', async ({ page, port }) => {
  await edit(page, port, 'admin', 'Early Birds')
  await expect(field(page, 'End Date')).not.toHaveValue('')
  const start = field(page, 'Start Date')
  // The start is kept as the field writes it, so that the same text can be put back at the end.
  const former = await start.inputValue()
  await start.fill(dayjs().add(7, 'day').format('MMM D, YYYY'))
  await start.blur()
  await button(page, 'Save').click()
  await expect(page.getByRole('alertdialog')).toContainText('everybody loses the points from before that day')
  await answer(page, 'No')
  // The question stays open while the colleague saves a new name from a second page. The later
  // "Yes" stores the new start, but must not bring back the name this page had loaded: a field not
  // touched here follows what is stored.
  await button(page, 'Save').click()
  const colleague = await page.context().newPage()
  await colleague.goto(page.url())
  await field(colleague, 'Name').fill('Early Larks')
  await save(colleague)
  await answer(page, 'Yes')
  await expect(page.getByText('Your changes have been saved.')).toBeVisible()
  await expect(field(page, 'Name')).toHaveValue('Early Larks')
  // Going back to the former start is saved without a question, unlike the move to a later day.
  await start.fill(former)
  await start.blur()
  await save(page)
})

test('a participant who was removed reads so and cannot join, until an administrator lets them in again', async ({
  page,
  port,
  baseURL,
}) => {
  await edit(page, port, 'admin', 'Spring Miles')
  await openTab(page, 'Participants')
  await page.getByRole('row', { name: 'Maya Lindqvist' }).getByRole('button').click()
  await answer(page, 'Yes')
  // The button appears after the removal and is the way back for this person, since the member's
  // own page offers no "Join" in the meantime.
  await expect(button(page, 'Let Maya Lindqvist In Again')).toBeVisible()
  const phone = await meanwhile(page, baseURL, 'member')
  await phone.goto(`/my-challenges/${idOf('Spring Miles')}`)
  await expect(phone.getByRole('note')).toContainText('You have been removed from this challenge.')
  await expect(button(phone, 'Join Challenge')).toHaveCount(0)

  await button(page, 'Let Maya Lindqvist In Again').click()
  await expect(button(page, 'Let Maya Lindqvist In Again')).toHaveCount(0)
  await phone.reload()
  // Being let in again restores the participation itself: the member is in after a reload, without
  // joining anew.
  await expect(phone.getByText('You are in!')).toBeVisible()
})
