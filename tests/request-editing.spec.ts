/*
 * Follows a wish from the phone app through the staff's workstation: a member proposes something,
 * staff turn the proposal into a request or attach it to one, and requests are assessed and
 * merged. The default page is signed in as staff before each test. A test that needs a second
 * person opens another page, which has cookies of its own and therefore signs in for itself.
 * beginProposal and submit are the two halves of a proposal, with room between them for questions
 * that depend on the type.
 */
import type { Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { gridIn } from './grid'
import { signIn } from './sign-in'
import { button, closeAlert, workstation } from './workstation'

test.use({ viewport: { width: 1280, height: 800 } })
test.beforeEach(({ page }) => signIn(page, 'staff@example.com'))

/**
 * Leaves the form open and unsent, so that the caller can answer or check further questions before
 * calling submit.
 */
async function beginProposal(phone: Page, type: string) {
  await phone.goto(`/wishlistitems/${type}`)
  await phone.getByRole('button', { name: /^Request a new/ }).click()
  // Once the questions have come, one types straight away.
  await expect(phone.getByPlaceholder('Title...')).toBeFocused()
  // These keys go to whatever has the focus, so the title is filled only because the form put the
  // focus there by itself.
  await phone.keyboard.type('Ice rinks')
  await phone.getByLabel('What would you do with it?').fill('Skate')
}

/**
 * Serves the member's proposal on the phone as well as the internal survey in the workstation,
 * since both end with the same three buttons.
 */
async function submit(page: Page) {
  await button(page, 'Next').click()
  await button(page, 'Submit Proposal').click()
  await button(page, 'Yes').last().click()
}

test('a proposal becomes a request with "New", which ends its notice', async ({ page, port, browser, baseURL }) => {
  test.slow()
  const phone = await browser.newPage({ baseURL, viewport: { width: 390, height: 800 } })
  await signIn(phone, 'member@example.com')
  await beginProposal(phone, 'discount')
  await button(phone, 'Often').click()
  await submit(phone)
  await expect(phone.getByText('has been logged!')).toBeVisible()

  await page.goto(workstation(port, 'wishlist_proposals'))
  await gridIn(page).cell('Ice rinks', 'Title').click()
  // An array must match the elements one for one and in order, so a third answer or a swapped pair
  // would fail here.
  await expect(page.getByRole('definition')).toHaveText(['Skate', 'Often'])
  await page.getByRole('textbox', { name: 'Notes:' }).fill('Ask the rink.')
  expect(await seriousFaults(page)).toEqual([])
  await button(page, 'New').click()
  await expect(page).toHaveURL(/wishlist_items\/new$/)
  await expect(page.getByRole('radio', { name: 'discount' })).toBeChecked()
  // Rejecting blocks Save at this point and accepting frees it again, so the check between the two
  // choices must come before the second one.
  await page.getByLabel('Status:').selectOption('rejected')
  await expect(button(page, 'Save')).toBeDisabled()
  await page.getByLabel('Status:').selectOption('accepted')
  await button(page, 'Save').click()
  await gridIn(page, 'Proposals').cell('Ice rinks', 'Title').click()
  await expect(page.getByRole('group', { name: 'Proposal Info' })).toContainText('Skate')

  await phone.goto('/dashboard/')
  // Waits for the timeline first: a count of zero would also hold on a page that has not drawn
  // anything yet.
  await expect(phone.locator('#timeline-card')).toBeVisible()
  await expect(phone.getByText('Your request is under review')).toHaveCount(0)
  await phone.goto('/wishlistitems/discount')
  await expect(phone.getByText('Ice rinks')).toBeVisible()
})

test('a proposal joins the chosen request, which is assessed and, also after a lost reply, merged into another', async ({
  page,
  port,
  fault,
}) => {
  await page.goto(workstation(port, 'wishlist_proposals/2'))
  const items = gridIn(page.getByRole('group', { name: 'Wishlist Items' }))
  await items.cell('Smart rings', 'Title').click()
  // Choosing and then clearing must amount to no choice: the save goes through and leaves the
  // proposal unattached.
  await button(page, 'Clear Choice').click()
  await button(page, 'Save').click()
  await expect(page.getByText('Your changes have been saved.')).toBeVisible()
  await expect(page.getByText('Attached to')).toHaveCount(0)
  await items.cell('Rowing machines', 'Title').click()
  await button(page, 'Save').click()
  await expect(page.getByRole('link', { name: 'Rowing machines' })).toBeVisible()
  // Once the attachment is saved, the choice can no longer be cleared, unlike the unsaved one
  // above.
  await expect(button(page, 'Clear Choice')).toHaveCount(0)
  await page.getByRole('link', { name: 'Rowing machines' }).click()

  await page.getByRole('textbox', { name: 'Help Panel ID' }).fill('rowing')
  await button(page, 'Re-Submit Internal Survey').click()
  // The survey follows the type.
  await page.getByRole('radio', { name: 'feature' }).check()
  await button(page, 'Save').click()
  await expect(page.getByText('Your changes have been saved.')).toBeVisible()
  await page.getByLabel('What would it take?').fill('A month.')
  await submit(page)
  await expect(page.getByRole('definition')).toHaveText(['A month.'])
  // The panel ID was typed before the type was changed, saved and surveyed, and has to survive all
  // three.
  await expect(page.getByRole('textbox', { name: 'Help Panel ID' })).toHaveValue('rowing')

  await button(page, 'Merge').click()
  // Both titles contain "ing" (Smart rings, Rowing machines), so the search alone would offer
  // both. That the second is absent shows that a request is not offered as a target for itself.
  await page.getByPlaceholder('Search by name or ID...').fill('ing')
  await expect(page.getByRole('option', { name: 'Smart rings' })).toBeVisible()
  await expect(page.getByRole('option', { name: 'Rowing machines' })).toHaveCount(0)
  await expect(button(page, 'Complete Merge')).toBeDisabled()
  await page.getByRole('option', { name: 'Smart rings' }).click()
  await fault({ service: 'Workstation\\MergeWishlistItem', kind: 'lost' })
  await button(page, 'Complete Merge').click()
  await button(page, 'Yes').click()
  // Although the reply to the merge is lost, the page has to arrive at the target, request 1,
  // which then holds its own proposal and the one that was moved.
  await expect(page).toHaveURL(/wishlist_items\/1$/)
  await expect(gridIn(page, 'Proposals').rows).toHaveText([/My sleep ring/, /Indoor rower/])
})

test('whoever would undo a colleague’s decision about a proposal learns of it first', async ({ page, port, browser, baseURL, fault }) => {
  test.slow()
  const colleague = await browser.newPage({ baseURL, viewport: { width: 1280, height: 800 } })
  await signIn(colleague, 'reviewer@example.com')
  await colleague.goto(workstation(port, 'wishlist_proposals/2'))
  await button(colleague, 'New').click()
  // The colleague's form stays open and unsaved from here on, while the other page attaches the
  // same proposal elsewhere.
  await colleague.getByLabel('Status:').selectOption('accepted')

  await page.goto(workstation(port, 'wishlist_proposals/2'))
  await gridIn(page).cell('Rowing machines', 'Title').click()
  await button(page, 'Save').click()
  await expect(page.getByRole('link', { name: 'Rowing machines' })).toBeVisible()

  // The first Save is stopped by the news of the other attachment. The second is sent knowingly
  // but loses its reply, and the third must still end with a single "Indoor rower" among the
  // proposals.
  await button(colleague, 'Save').click()
  await closeAlert(colleague, 'attached to “Rowing machines”')
  await fault({ service: 'Workstation\\SaveWishlistItem', kind: 'lost' })
  await button(colleague, 'Save').click()
  await closeAlert(colleague, 'We could not tell whether that worked.')
  await button(colleague, 'Save').click()
  await expect(gridIn(colleague, 'Proposals').rows).toHaveText([/Indoor rower/])

  // This page still shows the attachment to "Rowing machines", so the first rejection brings the
  // news and the new link, and the second one takes effect.
  await button(page, 'Reject as Invalid').click()
  await button(page, 'Yes').click()
  await closeAlert(page, 'attached to “Indoor rower”')
  await expect(page.getByRole('link', { name: 'Indoor rower' })).toBeVisible()
  await button(page, 'Reject as Invalid').click()
  await button(page, 'Yes').click()
  await expect(gridIn(page).cell('Indoor rower', 'Status')).toHaveText('Rejected')
})

test("a question added to one type's external survey is asked for that type alone", async ({ page, port, browser, baseURL }) => {
  await page.goto(workstation(port, 'wishlist_types'))
  await expect(button(page, 'Add New')).toHaveCount(0)
  await gridIn(page).cell('device', 'Type').click()
  const external = page.getByRole('region', { name: 'External Survey' })
  await external.getByRole('button', { name: 'Edit Page' }).click()
  await external.getByRole('button', { name: 'New Question' }).click()
  await external.getByRole('textbox', { name: 'Question:' }).fill('Which maker?')
  await external.getByLabel('Question Type:').selectOption({ label: 'Text' })
  await external.getByRole('button', { name: 'Save Proposal' }).click()
  await closeAlert(page, 'successfully saved.')
  // The survey and the type are saved separately: first the page of questions inside the region,
  // then the type itself.
  await button(page, 'Save Wishlist Type').click()
  await expect(page.getByText('The type has been saved.')).toBeVisible()

  const phone = await browser.newPage({ baseURL, viewport: { width: 390, height: 800 } })
  await signIn(phone, 'member@example.com')
  for (const [type, count] of [
    ['device', 1],
    ['discount', 0],
  ] as const) {
    // Waiting for the focused title inside beginProposal gives the zero for "discount" its
    // meaning, because the questions have come by then.
    await beginProposal(phone, type)
    await expect(phone.getByText('Which maker?')).toHaveCount(count)
  }
})
