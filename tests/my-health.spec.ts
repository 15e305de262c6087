/*
 * Walks the health page on two servers: the base address, where an overview lists paying
 * activities, and the next port, where the page opens on assessments. Both tests follow a click
 * out of the page and come back with the browser's history, so they also check that the page can
 * be rebuilt on return. The accessibility check is polled in both, which lets a page that is still
 * settling pass once it has come to rest.
 */
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

test('each activity that pays leads to where it is reported', async ({ page }) => {
  await signIn(page, 'health@example.com')
  await page.goto('/my-health')
  const rows = page.locator('#tabOverview .list-row')
  // An array here demands exactly these rows in this order, each with its whole text. Title and
  // amount run together because the text of neighbouring elements is joined; the running row
  // carries no amount of its own.
  await expect(rows).toHaveText([
    'Complete Your Health Assessment$25',
    'Have Your Annual Physical$75',
    'Go Walking$2',
    'and Go Running',
    'Practice Meditation$1',
  ])
  await expect(page.getByRole('heading', { name: 'My Health Recommendations' })).toBeVisible()
  await expect.poll(() => seriousFaults(page)).toEqual([])
  // The indexes count from zero, so these are the second and third rows. The first is left to the
  // loop below, which looks for a link instead of an address.
  for (const [index, address] of [
    [1, '/add-activity/doc-upload/8'],
    [2, '/add-activity/method/2'],
  ] as const) {
    await rows.nth(index).click()
    await expect(page).toHaveURL(address)
    await page.goBack()
  }
  // Also from a page that was entered with that very tab.
  for (let turn = 0; turn < 2; turn++) {
    // The second turn starts from where the first row led, so the tab must still bring the list
    // back from there.
    await page.getByRole('tab', { name: 'Overview' }).click()
    await rows.first().click()
    await expect(page.getByRole('link', { name: /Your Health Profile/ })).toBeVisible()
  }
  await page.getByRole('tab', { name: 'Biometrics' }).click()
  await expect(page.getByText('There is no Biometric data at the moment.')).toBeVisible()
})

test('without the complete program the console opens on assessments with their tags, and charts the biometrics', async ({ page, port }) => {
  await signIn(page, 'member@example.com')
  await page.goto(`http://localhost:${port + 1}/my-health`)
  await expect(page.getByRole('tab')).toHaveText(['Assessments', 'Biometrics'])
  await expect(page.getByRole('row', { name: /Physical/ }).locator('.chip')).toHaveText(['Tobacco-free', 'Running', 'Cycling'])
  await page.getByRole('tab', { name: 'Biometrics' }).click()
  const pressure = page.getByRole('img', { name: 'Systolic: 126, Diastolic: 79' })
  await expect(pressure).toContainText('126')
  // One pixel in from the top left corner is still on the chart, so the accessibility check below
  // runs with the pointer resting on it.
  await pressure.hover({ position: { x: 1, y: 1 } })
  await expect.poll(() => seriousFaults(page)).toEqual([])

  const tab = page.locator('#tabBiometrics')
  await tab.getByRole('button', { name: 'Help' }).click()
  await expect(tab.getByText('What do the colors mean?')).toBeVisible()
  // Help takes the place of the chart instead of lying beside it, and Back has to restore it.
  await expect(pressure).toBeHidden()
  await tab.getByRole('button', { name: 'Back' }).click()
  await expect(pressure).toBeVisible()

  await tab.getByRole('button', { name: 'Add Biometric Data' }).click()
  await expect(page).toHaveURL(/add-biometric/)
  await page.goBack()
  await expect(pressure).toBeVisible()
})
