/*
 * Checks the member's dashboard, first in the phone app and then in the console one port further
 * on. Both parts sign in, open the dashboard and look at its cards by their ids. The tests follow
 * a card through refused calls, late answers and changes made elsewhere, often leaving the page
 * and coming back, because remembered data must not outlive what has changed. Faults, routes and
 * made-up payloads are put in place before the visit that needs them.
 */
import type { Page } from '@playwright/test'
import { serverDay } from '#framework/dates'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'
import { heldCall } from './waits'

const card = (page: Page, name: string) => page.locator(`#${name}-card`)

/** Reports a gym visit at a place that nobody knows. */
async function reportVisit(page: Page, place: string) {
  await page.goto('/add-activity/self-report/1')
  await page.getByLabel('Choose or Enter the name of the Location').fill(place)
  await page.getByLabel('When did this occur?').fill(serverDay())
  await page.getByRole('button', { name: 'Add Activity', exact: true }).click()
  // Waits for the final page, as going on to the dashboard at once could cut off the submission.
  await expect(page).toHaveURL(/add-activity\/done/)
  await page.goto('/dashboard/')
}

test.describe('on the phone', () => {
  test('a member sees what is new and what is to do; a dismissed notice stays away', async ({ page, fault }) => {
    await signIn(page, 'member@example.com')
    await page.goto('/dashboard/')
    // A list given to toHaveText has to match in number and order, so a missing, extra or moved
    // card fails here.
    await expect(page.getByRole('heading', { level: 2 })).toHaveText([
      'Friday walks are back',
      'Flu shots & blood pressure checks',
      'My Health Recommendations',
      'To-Do',
      'Notifications',
      'Recent Activities',
      'Rewards',
      'Annual Physical',
      'Be Active on 20 Days',
      'Help',
      'Privacy',
    ])
    await expect(card(page, 'privacy')).toContainText('to improve your health and reward you.')
    expect(await seriousFaults(page)).toEqual([])

    const notice = card(page, 'notifications').getByText('Activity recorded')
    // The first press is refused and the notice has to stay. The same press is then repeated and
    // has to remove it.
    await fault({ service: 'Dashboard\\DismissNotification', kind: 'refuse', message: 'Not now.' })
    await page.getByRole('button', { name: 'Dismiss: Activity recorded' }).click()
    await page.getByRole('alertdialog').getByRole('button').click()
    await expect(notice).toBeVisible()
    await page.getByRole('button', { name: 'Dismiss: Activity recorded' }).click()
    await expect(notice).toHaveCount(0)
    // The pressed button goes together with its notice. Without care the focus would fall back to
    // the top of the page; it has to land within the next card instead.
    await expect(card(page, 'timeline').locator(':focus')).toHaveCount(1)
    await expect(page).toHaveURL(/dashboard/)
    // What the app remembers of the list may not bring it back.
    await card(page, 'help').getByRole('button', { name: 'Get Help' }).click()
    await expect(page).toHaveURL(/help/)
    await page.goBack()
    // Waits for the cards, since the notice is also absent while the page is still empty.
    await expect(card(page, 'timeline')).toBeVisible()
    await expect(notice).toHaveCount(0)
  })

  test('a submission can be withdrawn, and its activity goes with it', async ({ page }) => {
    await signIn(page, 'member@example.com')
    await reportVisit(page, 'My <b>garage</b>')
    const notice = card(page, 'notifications').getByRole('listitem').filter({ hasText: 'Your place is under review' })
    // The tags are expected as readable text. Had they been taken as markup, the text would read
    // "My garage" and this would fail.
    await expect(notice).toContainText('My <b>garage</b>')
    await expect(card(page, 'timeline')).toContainText('garage')
    await notice.getByRole('button', { name: 'Cancel Submission' }).click()
    await expect(notice).toHaveCount(0)
    await expect(card(page, 'timeline')).not.toContainText('garage')
  })

  test('tasks show what the server says of them, and lead only where links may lead', async ({ page }) => {
    await signIn(page, 'admin@example.com')
    // One task with an extra call to action, one dismissed with markup in its description, and one
    // whose address is a script. Both the image handler and that address would change the page's
    // title if they ran.
    const payload = [
      { TaskID: 1, Title: 'Challenge Approval', LinkedURL: '/approval', CallToAction: '<b>Go</b>' },
      {
        TaskID: 2,
        Title: 'Done',
        Description: 'It is <b>over</b>.<img src="x" onerror="document.title=1">',
        IsDismissed: true,
        LinkedURL: '/help',
      },
      { TaskID: 3, Title: 'Nowhere', LinkedURL: 'javascript:document.title=2' },
    ]
    await page.route('**/Dashboard/GetEmpHighPriorityTasks', (route) =>
      route.fulfill({ json: { success: true, IsAuthenticated: true, payload } }),
    )
    await page.goto('/dashboard/')
    const todo = card(page, 'todo')
    // Three links from three tasks: the first gives its title and its call to action, the second
    // its title, and the script address gives none. The call to action is shown literally, while
    // the description is rendered as markup.
    await expect(todo.getByRole('link')).toHaveText(['Challenge Approval', '<b>Go</b>', 'Done'])
    await expect(todo.getByText('It is over.')).toHaveCSS('text-decoration-line', 'line-through')
    // The title would be 1 or 2 if one of the planted scripts had run.
    await expect(page).toHaveTitle('Dashboard')
    await todo.getByRole('link', { name: 'Challenge Approval' }).click()
    // This address opens a message instead of a page. It has to be closed before the next click.
    await expect(page.getByRole('alertdialog')).toContainText('Challenge Approval')
    await page.getByRole('alertdialog').getByRole('button').click()
    // The text leads where its title does.
    await todo.getByText('It is over.').click({ force: true })
    await expect(page).toHaveURL(/help/)
  })
})

test.describe('in the console', () => {
  test.use({
    // Moves only this group to the console: port 4000 becomes 4001. The group above keeps the
    // address of the fixtures.
    baseURL: async ({ baseURL, port }, use) => use(baseURL!.replace(String(port), String(port + 1))),
    viewport: { width: 1280, height: 800 },
  })

  test('the cards stand in three columns, on a small screen in their order', async ({ page }) => {
    await signIn(page, 'member@example.com')
    await page.goto('/dashboard')
    const headings = (column: number) => page.locator(`#dash-col-${column} header > h2`)
    await expect(headings(1).first()).toHaveText('Friday walks are back')
    await expect(headings(2).first()).toHaveText('My Health Recommendations')
    await expect(headings(3).first()).toHaveText('To-Do')
    expect(await seriousFaults(page)).toEqual([])
    await page.setViewportSize({ width: 390, height: 844 })
    // At 390 pixels all thirteen headings are looked for in the first column, so the cards have to
    // be moved there and not merely stacked by style.
    await expect(headings(1)).toHaveText([
      'Friday walks are back',
      'Flu shots & blood pressure checks',
      'My Health Recommendations',
      'To-Do',
      'Notifications',
      'Recent Activities',
      'Add Activity / Document',
      'Rewards',
      'Annual Physical',
      'Be Active on 20 Days',
      'Calendar',
      'Help',
      'Privacy',
    ])
  })

  test('whatever becomes of a card, the page does not stay masked', async ({ page, fault }) => {
    await signIn(page, 'member@example.com')
    const mask = page.getByRole('dialog', { name: 'Please wait' })
    await fault({ service: 'Dashboard\\GetAnnouncements', kind: 'refuse', message: 'No news today.' })
    await fault({ service: 'Dashboard\\GetEmpNotifications', kind: 'status' })
    let goOn = () => {}
    // The function given to a promise runs at once, so goOn is already the real resolver when the
    // route below is set up.
    const held = new Promise<void>((resolve) => (goOn = resolve))
    // Holds the announcements until goOn is called. The notifications fail in the meantime, so one
    // card has failed while another still loads.
    await page.route('**/Dashboard/GetAnnouncements', async (route) => {
      await held
      await route.continue()
    })
    await page.goto('/dashboard')
    const message = page.getByRole('alertdialog')
    // The failure of one card uncovers nothing while another still loads.
    await expect(mask).toBeVisible()
    goOn()
    await expect(message).toContainText('No news today.')
    await expect(mask).toHaveCount(0)
    await expect(card(page, 'todo')).toBeVisible()

    // Left while it still loads, it takes its mask along.
    await page.goto('/help')
    // Playwright asks the route added last first, so this one catches the call before the earlier
    // route, whose promise is resolved by now.
    const asked = heldCall(page, '**/Dashboard/GetAnnouncements')
    await page.getByRole('link', { name: 'Dashboard' }).click()
    const late = await asked
    await expect(mask).toBeVisible()
    // Going back leaves the dashboard while its call is still unanswered, and the help page must
    // not stay covered.
    await page.goBack()
    await expect(mask).toHaveCount(0)
    await page.goForward()
    // The answer to the abandoned visit comes during the next one. The card has to show all the
    // same, and no mask may be left.
    await late.continue()
    await expect(card(page, 'announcements')).toBeVisible()
    await expect(mask).toHaveCount(0)
  })

  test('what was reported or deleted meanwhile is there when the dashboard shows again', async ({ page }) => {
    await signIn(page, 'member@example.com')
    await page.goto('/dashboard')
    const recent = card(page, 'timeline')
    // Makes sure that the entry found later comes from this test's own report.
    await expect(recent).not.toContainText('Drinking Water')
    await page.getByRole('link', { name: 'Add Activity' }).click()
    await page.getByRole('button', { name: 'Drinking Water' }).click()
    await page.getByLabel('How many glasses?').fill('6')
    await page.getByLabel('When did this occur?').fill(serverDay())
    await page.getByRole('button', { name: 'Add Activity', exact: true }).click()
    await page.getByRole('alertdialog').getByRole('button').click()
    // Returns by a link within the app, not by loading the address again, so the dashboard itself
    // has to notice that its list is out of date.
    await page.getByRole('link', { name: 'Dashboard' }).click()
    await recent.getByRole('link', { name: 'Drinking Water, 6 glasses' }).click()

    await page.getByRole('button', { name: 'Delete Activity' }).click()
    await page.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click()
    await expect(page.getByText('Drinking Water, 6 glasses')).toHaveCount(0)
    await page.getByRole('link', { name: 'Dashboard' }).click()
    // The card has to be back before the absence of the deleted entry means anything.
    await expect(recent).toBeVisible()
    await expect(page.getByText('Drinking Water, 6 glasses')).toHaveCount(0)
  })
})
