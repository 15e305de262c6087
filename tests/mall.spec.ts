/*
 * Checks that the rewards mall takes an order once and only from someone who may place it. The
 * first group runs as a shopper on the phone build: addresses, balance, lost replies, double taps
 * and restarts. The second runs on the console build, one port up, with searches, long lists and
 * other roles. To bring about rare timing, the tests hold, cut or rewrite the calls of the page,
 * and they judge the result by the order history, where the shopper starts with three orders.
 */
import type { Page } from '@playwright/test'
import { personByEmail } from '../sandbox/data/people'
import { seriousFaults } from './axe'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'
import { heldCall, lateReply } from './waits'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const items = (page: Page) => page.getByRole('list', { name: 'Items' }).getByRole('link')
/**
 * Takes what follows the dollar sign as a number: "Current Balance: $42.50" gives 42.5.
 */
const balanceOf = async (page: Page) => Number((await page.getByText(/^\s*Current Balance: \$/).innerText()).split('$')[1])

/**
 * Passes only if the button is still disabled once its spinner has gone. The first check also
 * makes sure that the button exists, since the absence of a spinner would be true of an empty page
 * as well.
 */
async function cannotPlaceOrder(page: Page) {
  const order = button(page, 'Place Order')
  await expect(order).toBeDisabled()
  // It also waits for today's price, and that is not what is looked for.
  await expect(order.locator('.q-spinner')).toHaveCount(0)
  await expect(order).toBeDisabled()
}

async function closeAlert(page: Page, text: string) {
  await expect(page.getByRole('alertdialog')).toContainText(text)
  await page.getByRole('alertdialog').getByRole('button').click()
}

test.describe('on the phone', () => {
  test.beforeEach(({ page }) => signIn(page, 'shopper@example.com'))

  test('goods go to a new address; the balance goes down and the order is in the history', async ({ page }) => {
    await page.goto('/rewards-mall')
    // Read before the order, as the balance afterwards is compared with it.
    const before = await balanceOf(page)
    await items(page).filter({ hasText: 'Alder Running Shirt' }).click()
    await expect(button(page, 'Order')).toBeDisabled()
    await expect(page.getByText('Please choose an option before you order.')).toBeVisible()
    await page.getByLabel('Options').selectOption('Large')
    expect(await seriousFaults(page)).toEqual([])
    await button(page, 'Order').click()
    await button(page, 'New Address').click()
    await page.getByLabel('First Name').fill('Sam')
    await page.getByLabel('Last Name').fill('Porter')
    await page.getByLabel('Address', { exact: true }).click()
    // The address field opens a dialog with a field of its own, where a few words are enough to
    // get suggestions. Choosing one must close the dialog and give the focus back to the field.
    await page.getByRole('dialog').getByLabel('Address').fill('7 Oak Bend')
    await button(page, '7 Oak Ave, Bend, OR').click()
    await expect(page.locator('main').getByLabel('Address', { exact: true })).toBeFocused()
    await button(page, 'Save Address').click()
    await expect(page.getByLabel('Select an Address:')).toBeFocused()
    // Saving an address doesn't choose it, so the order stays blocked until it is selected below.
    await expect(button(page, 'Place Order')).toBeDisabled()
    await page.getByLabel('Select an Address:').selectOption('7 Oak Ave, Bend, OR 97701')
    await button(page, 'Place Order').click()
    await closeAlert(page, 'Your order has been placed.')

    // The new balance may take a moment to load, so it is asked for repeatedly. The shirt costs
    // 18: from 30, say, 12 would be left, which is too little for a second one, as the last check
    // expects.
    await expect.poll(() => balanceOf(page)).toBe(before - 18)
    await button(page, 'View Order History').click()
    await page.getByRole('button', { name: /Running Shirt Processing/ }).click()
    await expect(page.getByText('Large')).toBeVisible()
    // The item's screen behind Back does not go on with the old balance.
    await page.goBack()
    await expect(page.getByText('You do not have sufficient balance')).toBeVisible()
  })

  test('a double tap whose reply is lost leaves one order', async ({ page, fault }) => {
    await page.goto('/rewards-mall/order/1/2')
    // The order reaches the server but its reply doesn't reach the page, so the page can't know
    // whether it worked.
    await fault({ service: 'MerchMall\\PlaceMerchOrder', kind: 'lost' })
    // The delay holds the button down for a tenth of a second in each click, so the two taps are
    // spread out as a finger would make them.
    await button(page, 'Place Order').dblclick({ delay: 100 })
    await closeAlert(page, 'We could not tell whether that worked. Please look at your order history')
    // The list has to match in full: three earlier orders and one new download. Closing the
    // message has led to the history without a further click.
    await expect(page.getByRole('button', { name: /Ordered/ })).toHaveText([/Song Download/, /Water Bottle/, /Coffee/, /Shirt/])
  })

  test('a connection cut before the reply leaves one order, though the browser sends it again', async ({ page, fault }) => {
    await page.goto('/rewards-mall/order/1/1')
    await fault({ service: 'MerchMall\\PlaceMerchOrder', kind: 'cut' })
    await button(page, 'Place Order').click()
    // Only the browser's own repetition can have brought a reply.
    await closeAlert(page, 'Your order has been placed.')
    await button(page, 'View Order History').click()
    // Three orders from before and one new one; a repetition that counted as an order of its own
    // would make five.
    await expect(page.getByRole('button', { name: /Ordered/ })).toHaveCount(4)
  })

  test('a slow order is still under way after Back and "Order"', async ({ page }) => {
    let goOn = () => {}
    // The function given to a promise runs at once, so goOn is set before the route can need it.
    // Until it is called, the order hangs on its way to the server.
    const held = new Promise<void>((resolve) => (goOn = resolve))
    await page.route('**/PlaceMerchOrder', (route) => held.then(() => route.continue()))
    await page.goto('/rewards-mall/product/1')
    await button(page, 'Order').click()
    await button(page, 'Place Order').click()
    await page.goBack()
    await button(page, 'Order').click()
    // The screen has been left and entered anew, yet it must know of the order that is under way.
    await expect(button(page, 'Place Order')).toBeDisabled()
    await expect(page.getByText('Your last order is still being placed.')).toBeVisible()
    // The reply belongs to the first tap, but its message has to appear on the screen opened
    // since.
    goOn()
    await closeAlert(page, 'Your order has been placed.')
    await button(page, 'View Order History').click()
    await expect(page.getByRole('button', { name: /Ordered/ })).toHaveCount(4)
  })

  test('who starts the app again while an order is placed looks at the history before the next one', async ({ page }) => {
    await page.goto('/rewards-mall/order/1/1')
    // The order is passed to the server, but the page never gets the reply, as the route isn't
    // fulfilled. The promise resolves when the server has answered, so the order surely exists
    // before the reload.
    const done = new Promise<void>((resolve) => void page.route('**/PlaceMerchOrder', (route) => route.fetch().then(() => resolve())))
    await button(page, 'Place Order').click()
    await done
    // A phone that closes the app ends its session storage, too.
    await page.evaluate(() => sessionStorage.clear())
    // What the app still knows of the open order after this reload can't come from the session
    // storage, which was just cleared.
    await page.reload()
    await expect(page.getByText('Please look at your order history before you order again.')).toBeVisible()
    await expect(button(page, 'Place Order')).toHaveCount(0)

    // The order is its member's, whoever uses this tab meanwhile.
    await signIn(page, 'member@example.com')
    await page.reload()
    // Another member isn't held up by the shopper's open order. The request is waited for, since
    // its reply is withheld here too and nothing on the screen would tell.
    await Promise.all([page.waitForRequest(/PlaceMerchOrder/), button(page, 'Place Order').click()])
    await signIn(page, 'shopper@example.com')
    await page.reload()
    await button(page, 'View Order History').click()
    // Still four: neither the restart nor the other member's order has added to the shopper's
    // history.
    await expect(page.getByRole('button', { name: /Ordered/ })).toHaveCount(4)

    // From here on replies get through again. A look at the history has lifted the block, so the
    // shopper can order, and after a clear success the button is there at once.
    await page.unroute('**/PlaceMerchOrder')
    await page.goto('/rewards-mall/order/1/1')
    await button(page, 'Place Order').click()
    await closeAlert(page, 'Your order has been placed.')
    await page.goto('/rewards-mall/order/1/1')
    await expect(button(page, 'Place Order')).toBeVisible()
  })

  test('the second half of a double tap that began on the screen before buys nothing', async ({ page }) => {
    await page.goto('/rewards-mall/order/1/1')
    await button(page, 'Place Order').hover()
    // Sends a click that is marked as the second of a pair, without a first one on this screen. It
    // must be ignored, so the button stays enabled.
    await page.mouse.down({ clickCount: 2 })
    await page.mouse.up({ clickCount: 2 })
    await expect(button(page, 'Place Order')).toBeEnabled()
  })

  test('the shopping list takes an item and lets it go, again and again', async ({ page }) => {
    await page.goto('/rewards-mall')
    // The second round shows that an item can be added again after it was removed.
    for (let round = 0; round < 2; round++) {
      await items(page).filter({ hasText: 'Alder Tent' }).click()
      await button(page, 'Add to Shopping List').click()
      await closeAlert(page, 'Item Added to Shopping List!')
      await page.goBack()
      await button(page, 'View Shopping List').click()
      await button(page, 'Remove').click()
      await expect(page.getByText('No items in your shopping list.')).toBeVisible()
      await page.goBack()
    }
  })
})

test.describe('in the console', () => {
  test.use({
    baseURL: async ({ baseURL, port }, use) => use(baseURL!.replace(String(port), String(port + 1))),
    viewport: { width: 1280, height: 800 },
  })

  test('the newest search wins, and the catalog keeps its page while one looks at an item', async ({ page, fault }) => {
    await signIn(page, 'shopper@example.com')
    await page.goto('/rewards-mall')
    await button(page, 'Next').click()
    await expect(items(page)).toHaveCount(26)
    expect(await seriousFaults(page, 'main')).toEqual([])
    await items(page).first().click()
    // The catalog looks for changes at each return.
    const [look] = await Promise.all([page.waitForRequest(/RenderItems$/), button(page, 'Back').click()])
    // The reply to the look for changes has to be in before the page number is checked, or a jump
    // back to the first page could go unseen.
    await lateReply(page, look)
    await expect(page.getByText('2 / 2')).toBeVisible()

    await fault({ service: 'MerchMall\\GetMerchItems', kind: 'status' })
    await page.getByLabel('Search:').fill('nothing like that')
    await expect(page.getByText('The items could not be loaded')).toBeVisible()
    // The items of the search before must not stay beside the error message.
    await expect(items(page)).toHaveCount(0)
    await page.getByRole('button', { name: 'Try Again' }).click()
    await expect(page.getByText('No items match your search')).toBeVisible()

    // The search for "tent" is held until a newer search has filled the list, then released. Its
    // reply comes last and must be dropped.
    const held = heldCall(page, '**/GetMerchItems')
    await page.getByLabel('Search:').fill('tent')
    const older = await held
    await page.getByLabel('Search:').fill('alder')
    await page.getByLabel('Categories:').fill('gift')
    await page.getByRole('option', { name: 'Gift Cards' }).click()
    await expect(items(page)).toHaveText([/Song/, /Coffee/, /Bookstore/])
    await older.continue()
    await lateReply(page, older.request())
    // The same expectation as above, now that the older reply has arrived.
    await expect(items(page)).toHaveText([/Song/, /Coffee/, /Bookstore/])
  })

  test('a full page of items and a long history keep to 150 rows', async ({ page }) => {
    await signIn(page, 'shopper@example.com')
    await page.route('**/GetMerchOrderHistory', async (route) => {
      const json = await (await route.fetch()).json()
      // Copies the first real order 501 times and numbers the copies from 0 to 500, so each keeps
      // an ID of its own.
      json.payload = Array.from({ length: 501 }, (_, MerchOrderID) => ({ ...json.payload[0], MerchOrderID }))
      await route.fulfill({ json })
    })
    await page.goto('/rewards-mall')
    await button(page, 'View Order History').click()
    const orders = page.getByRole('button', { name: /Ordered/ })
    // One page of items and one of orders are shown together: 100 items and 25 orders.
    await expect(items(page).or(orders)).toHaveCount(125)
    // At 25 to a page, 501 orders fill 20 pages and leave one order for page 21.
    await page.getByRole('navigation', { name: 'Pages of orders' }).getByRole('combobox').selectOption('21')
    await expect(orders).toHaveCount(1)
  })

  test('a page that an order has emptied gives way to the first', async ({ page }) => {
    await signIn(page, 'shopper@example.com')
    await page.goto('/rewards-mall')
    await button(page, 'Next').click()
    await items(page).filter({ hasText: 'Isle Song Download' }).click()
    await button(page, 'Order').click()
    // Set only when the second page is already open, so that the next load of the catalog is the
    // first to be rewritten: three items and a single page, as if the rest had gone.
    await page.route('**/GetMerchItems', async (route) => {
      const json = await (await route.fetch()).json()
      json.payload = { MerchItems: json.payload.MerchItems.slice(26, 29), TotalPages: 1 }
      await route.fulfill({ json })
    })
    await button(page, 'Place Order').click()
    await closeAlert(page, 'Order Successful')
    // The page that was open no longer exists, so the three items show that the catalog has turned
    // to the first.
    await expect(items(page)).toHaveCount(3)
  })

  test('nobody gets a working button for what they cannot pay, or may not order', async ({ page }) => {
    await signIn(page, 'shopper@example.com')
    await page.goto('/rewards-mall/product/1')
    await expect(button(page, 'Order')).toBeEnabled()
    // Empty, zero, a fraction and too many: none of these may lead on to an order.
    for (const quantity of ['', '0', '1.5', '10']) {
      await page.getByLabel('Quantity').fill(quantity)
      await expect(button(page, 'Order')).toBeDisabled()
    }
    // The address holds the item and then the quantity, so these screens are reached without
    // passing the checks on the item's page. The last one names an item that needs an option,
    // which the message below asks for.
    for (const order of ['1/-1', '1/1.5', '1/99', '4/1']) {
      await page.goto(`/rewards-mall/order/${order}`)
      await cannotPlaceOrder(page)
    }
    await expect(page.getByText('Please go back to the item and choose an option.')).toBeVisible()
    await page.route('**/GetMerchItemDetails', async (route) => {
      const json = await (await route.fetch()).json()
      // Only this flag in the reply is changed. The item's page still leads on, and it is the
      // order screen that has to refuse.
      json.payload.baseData.allowed = false
      await route.fulfill({ json })
    })
    await page.goto('/rewards-mall/product/1')
    await button(page, 'Order').click()
    await cannotPlaceOrder(page)
    // Waits for handlers that are still running, so that none is cut off in the middle of
    // rewriting a reply.
    await page.unrouteAll({ behavior: 'wait' })
    await page.goto('/rewards-mall/product/999')
    await closeAlert(page, 'No Item Selected')
    await expect(page).toHaveURL(/rewards-mall$/)

    await signIn(page, 'partner@example.com')
    const ai = personByEmail('shopper@example.com')!.EncryptedEmployeeID!
    // With the shopper's encrypted ID in this cookie, the partner sees the mall on the shopper's
    // behalf and may look but not order.
    await page.context().addCookies([{ name: 'ai', value: ai, domain: 'localhost', path: '/' }])
    await page.goto('/rewards-mall/product/1')
    await expect(page.getByText('Only Shay Porter can place orders.')).toBeVisible()
    await expect(button(page, 'Order')).toBeDisabled()
  })

  test('staff order without a balance; a changed address has to be chosen again, and keeps no old zip code', async ({ page, context }) => {
    await signIn(page, 'staff@example.com')
    await context.addCookies([{ name: 'kvsuperadmin', value: 'true', domain: 'localhost', path: '/' }])
    await page.goto('/rewards-mall/product/3')
    await button(page, 'Order').click()
    await button(page, 'New Address').click()
    const [address, confirmed] = [page.getByLabel('Address', { exact: true }), page.getByLabel('Confirm Address:')]
    await address.fill('12 Main Salem')
    await button(page, '12 Main St, Salem, OR').click()
    await expect(confirmed).toContainText('97301')
    await address.fill('Mill Bend')
    // Typing has made the chosen address invalid, so it can't be saved until a suggestion is
    // picked again.
    await expect(button(page, 'Save Address')).toBeDisabled()
    await button(page, 'Mill Lane, Bend, OR').click()
    // The whole text is compared: the new address comes without a zip code, and the 97301 of the
    // one before must not be left in it.
    await expect(confirmed).toHaveText('Mill Lane Bend, OR US')

    await page.goto('/rewards-mall/order/6/1')
    // The ordinary order stays blocked on this item even for staff; the gift order beside it is
    // the way that works.
    await cannotPlaceOrder(page)
    await button(page, 'Place Gift Order').click()
    await closeAlert(page, 'Order Successful')
    await button(page, 'View Order History').click()
    await expect(page.getByRole('button', { name: /Bookstore Gift Card Issued/ })).toBeVisible()
  })
})
