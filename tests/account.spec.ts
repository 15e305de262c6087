/*
 * Goes through the sign-in, the identity providers and the account screen in the running app. The
 * tests in the describe block type their way through the sign-in forms, in a desktop-sized window
 * on the port one above the base address. The last test keeps the settings of the fixtures and
 * signs in with the shared helper, since its subject is what comes after.
 */
import { expect, test } from './fixtures'
import { signIn } from './sign-in'

test.describe('in the browser', () => {
  test.use({
    // With port 5000 the base address goes from localhost:5000 to localhost:5001. `replace`
    // changes the first match only, so the same digits must not stand earlier in the address.
    baseURL: async ({ baseURL, port }, use) => use(baseURL!.replace(String(port), String(port + 1))),
    viewport: { width: 1280, height: 800 },
  })

  test('who is not signed in gets to the wanted page by way of the sign-in; staff see what stands behind an account', async ({ page }) => {
    await page.goto('/my-account')
    await page.getByLabel('Email or ID').fill('staff@example.com')
    await page.getByRole('button', { name: 'Next' }).click()
    await page.getByLabel('Password').fill('kestrova')
    await page.getByRole('button', { name: 'Login' }).click()
    await expect(page).toHaveURL(/my-account$/)
    await page.getByRole('button', { name: 'Turn on Kestrova Admin Tools' }).click()
    await expect(page.getByText('America/Los_Angeles (GMT -480 min)')).toBeVisible()
    // A locator is looked up anew at each use, so this one can find the rows now and show further
    // down that they are gone.
    const events = page.getByRole('grid').getByRole('row')
    await expect(events.nth(1)).toContainText('103')
    await page.getByRole('button', { name: 'Turn off Kestrova Admin Tools' }).click()
    await expect(events).toHaveCount(0)
  })

  test('an identity provider signs in inside the page, and missing details follow', async ({ page }) => {
    const identify = async (who: string) => {
      await page.getByLabel('Email or ID').fill(who)
      await page.getByRole('button', { name: 'Next' }).click()
    }
    await page.goto('/login')
    await expect(page).toHaveTitle('Kestrova - Login')
    // Without an address the provider's name leads there.
    await identify('HT-8')
    // The provider's form lies in an iframe, into which the locators of the page do not reach.
    const provider = page.frameLocator('#ifrSSO')
    await provider.getByLabel('Email').fill('ssodetails@harbortransit.test')
    await provider.getByLabel('Password').fill('kestrova')
    await provider.getByRole('button', { name: 'Sign in' }).click()
    await expect(page).toHaveURL(/from=sso/)
    // The address typed at the provider comes back filled in and only has to be confirmed; the
    // last name is what was missing.
    await expect(page.getByLabel('Email or ID')).toHaveValue('ssodetails@harbortransit.test')
    await page.getByRole('button', { name: 'Next' }).click()
    await page.getByLabel('Last Name').fill('Ray')
    await page.getByRole('button', { name: 'Next' }).click()
    await expect(page).toHaveURL(/dashboard/)
  })

  test('a brand with a provider of its own leads there at once, and the terms come before the first screen', async ({ page, port }) => {
    // A full address is needed, because the brand hangs on the host name and the base address has
    // another one.
    await page.goto(`http://harbor.localhost:${port + 1}/`)
    await page.getByLabel('Email or ID').fill('ssoterms@harbortransit.test')
    await page.getByLabel('Password').fill('kestrova')
    await page.getByRole('button', { name: 'Sign in' }).click()
    await page.getByRole('checkbox').check()
    await page.getByRole('button', { name: 'I Agree' }).click()
    await expect(page).toHaveURL(/dashboard/)
  })
})

test('the account screen of the phone keeps the sounds as they were set, and leads to the terms and out', async ({ page }) => {
  await signIn(page, 'member@example.com')
  await page.goto('/my-account')
  await expect(page.getByText('Eligible from')).toBeVisible()
  await page.getByRole('button', { name: 'Turn Off' }).click()
  // Loading anew shows that the setting was kept, not merely displayed.
  await page.reload()
  await expect(page.getByText('Sounds are off')).toBeVisible()
  await page.getByRole('link', { name: 'Privacy Policy' }).click()
  await expect(page.getByRole('heading', { name: 'Health Information' })).toBeVisible()
  await page.goBack()

  // Without a connection one stays signed in, and goes on from the dashboard.
  await page.route('**/AuthLogout', (route) => route.abort())
  await page.getByRole('link', { name: 'Logout' }).click()
  // This box belongs to the log-out that failed; the one that gets through below goes on without
  // it.
  await page.getByRole('button', { name: 'OK' }).click()
  // Asks only that the text is in the page, not that it can be seen.
  await expect(page.getByText('Hello Maya')).toBeAttached()
  // Lifts the broken connection, so that the next log-out reaches the server and ends at the
  // sign-in form.
  await page.unrouteAll()
  await page.goto('/my-account')
  await page.getByRole('link', { name: 'Logout' }).click()
  await expect(page.getByLabel('Email or ID')).toBeVisible()
})
