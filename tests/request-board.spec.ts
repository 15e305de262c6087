/*
 * Covers the board on which members vote for requests and propose new ones, on the usual pages and
 * on those served from other ports. Every test begins signed in as a member. Much of it is about
 * what must hold when something goes wrong: a vote that is refused, a reply that is lost, Back
 * pressed in the middle of sending, a list that fails to load, and markup where plain text is
 * expected.
 */
import type { Page } from '@playwright/test'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * Names match by a part of them, so without a title this finds the vote buttons of all requests
 * shown, and `toHaveText` with a list then checks their number and order too.
 */
const votes = (page: Page, title = '') => page.getByRole('button', { name: `Vote for ${title}` })

test.beforeEach(({ page }) => signIn(page, 'member@example.com'))

test('a member reads a request and votes, and the search stays; also on the api pages', async ({ page, port, fault }) => {
  // A full address is used as it stands, so this opens the pages two ports above without regard to
  // `baseURL`.
  await page.goto(`http://localhost:${port + 2}/wishlistitems/device`)
  await expect(votes(page)).toHaveText(['65', '23', '6'])
  await button(page, 'Details of Bathroom scales').click()
  await expect(page.getByRole('gridcell', { name: 'Weight without typing it in.' })).toContainText(
    /\w{3} \d+, \d{4}: You can connect yours under <Apps and Devices>\./,
  )
  expect(await seriousFaults(page)).toEqual([])

  await page.getByPlaceholder('Search...').fill('rowing')
  await expect(votes(page)).toHaveText(['23'])
  await page.getByRole('button', { name: /^Details of Rowing/ }).click()
  await votes(page, 'Rowing').click()
  await expect(page.getByText('Vote added successfully!')).toBeVisible()
  // One vote takes 23 to 24. That a single button is listed shows that the search is still in
  // force.
  await expect(votes(page)).toHaveText(['24'])
  await expect(page.getByRole('heading', { name: /^Rowing/ })).toBeVisible()
  await expect(votes(page)).toHaveAttribute('aria-pressed', 'true')

  await fault({
    service: 'Wishlist\\UpvoteWishlistItem',
    kind: 'refuse',
    message: '<b>Closed</b><img src="x" onerror="document.title = 1">',
  })
  await votes(page, 'Rowing').click()
  // Of the message's markup the bold text is kept, while no element with `onerror` may reach the
  // page.
  await expect(page.locator('.bad b')).toHaveText('Closed')
  await expect(page.locator('body [onerror]')).toHaveCount(0)
})

test('a proposal of a chosen type survives a lost reply and Back, and arrives once', async ({ page, fault, phone }) => {
  await page.goto('/wishlistitems/')
  await button(page, 'Request a new Feature').click()
  await page.getByPlaceholder('Title...').blur()
  await expect(page.getByText('A title is required.')).toBeVisible()
  await button(page, 'discount').click()
  // The question stays hidden after the type is chosen and shows once a title has been typed.
  await expect(page.getByLabel('What would you do with it?')).toBeHidden()
  await page.getByPlaceholder('Title...').click()
  await page.keyboard.type('Ice rinks')
  await page.getByLabel('What would you do with it?').fill('Skate')
  await button(page, 'Often').click()
  expect(await seriousFaults(page)).toEqual([])
  await button(page, 'Next').click()
  await fault({ service: 'Wishlist\\ProposeWishlistItem', kind: 'lost' })
  await button(page, 'Submit Proposal').click()
  await button(page, 'Yes').click()
  await expect(button(page, 'Send Again')).toBeVisible()
  await page.route(
    /ProposeWishlistItem$/,
    async (route) => {
      // Back is pressed while the second sending is under way, and that request then fails. With
      // `times: 1` the third one passes.
      await phone.send('backButton')
      await route.abort()
    },
    { times: 1 },
  )
  // Waits until the request has failed, so that the next click is a new attempt and does not fall
  // into this one.
  await Promise.all([page.waitForEvent('requestfailed'), button(page, 'Send Again').click()])
  await button(page, 'Send Again').click()
  await expect(page.getByText('Your discount request has been logged! The team will review it soon!')).toBeVisible()
  await expect(votes(page, 'Smart rings')).toBeVisible()

  await page.goto('/dashboard/')
  // The proposal was sent three times: one reply was lost, one request was aborted, one was
  // answered. It must be listed once.
  await expect(page.getByText('Ice rinks')).toHaveCount(1)
})

test('the questions of a proposal are asked on the api pages too', async ({ page, port }) => {
  await page.goto(`http://localhost:${port + 2}/wishlistitems/discount`)
  await page.getByRole('button', { name: /^Request a new discount$/i }).click()
  // The typing below goes to whatever has the focus, so the title needs to have it already.
  await expect(page.getByPlaceholder('Title...')).toBeFocused()
  await page.keyboard.type('Ice rinks')
  await page.getByLabel('What would you do with it?').fill('Skate')
  for (const name of ['Often', 'Next', 'Submit Proposal', 'Yes']) await button(page, name).click()
  await expect(page.getByText('Your discount request has been logged! The team will review it soon!')).toBeVisible()
})

test('a form left open takes no Back from another screen', async ({ page, phone }) => {
  await page.goto('/learn')
  await page.getByRole('link', { name: 'Request new Learn Content!' }).click()
  await button(page, 'Request a new Learn Content').click()
  await page.goBack()
  await page.getByRole('link', { name: 'Fitness' }).click()
  await expect(page.getByRole('heading', { name: 'Fitness' })).toBeVisible()
  // The form was left by going back, without being sent. If it still listened, it would take this
  // Back, and the page would stay on Fitness.
  await phone.send('backButton')
  await expect(page).toHaveURL('/learn')
})

test('markup in the address shows as text, and a failed list can be tried again', async ({ page, port, fault }) => {
  await fault({ service: 'Wishlist\\GetWishlistItems', kind: 'status', status: 500 })
  // Encoding turns the slash into %2F as well, so the whole text stays one part of the path.
  await page.goto(`http://localhost:${port + 1}/wishlistitems/${encodeURIComponent('<u>x</u>')}`)
  await expect(page.getByText('Something went wrong! Please try again later')).toBeVisible()
  await button(page, 'Try Again').click()
  await expect(page.getByRole('heading', { name: '<u>x</u> Requests' })).toBeVisible()
  await button(page, 'Request a new <u>x</u>').click()
  await expect(page.getByRole('heading', { name: 'Propose a <u>x</u>' })).toBeVisible()
  // The headings above show the tags as text; here no `u` element may have come of them.
  await expect(page.locator('main u')).toHaveCount(0)
})
