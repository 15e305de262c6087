/*
 * Checks how steps from a phone's health store reach the server and the timeline, and when they
 * must not. Every test starts signed in as the same clinic member; connecting a store on the
 * devices page starts the sync, and the phone and fault fixtures then change what the store or the
 * server answers. The outcome is judged by the calls that left the page and by the steps that the
 * timeline returns. Listeners and waits have to be set up before the action they observe, since
 * they miss whatever happened earlier.
 */
import type { Page } from '@playwright/test'
import type { HistoryActivity } from '#contract/Timeline'
import { sampleDays } from '../sandbox/data/healthSamples'
import { personByEmail } from '../sandbox/data/people'
import { dayjs } from '../src/Framework/dates'
import { android, button, confirm, row } from './devices'
import { expect, test } from './fixtures'
import { signIn } from './sign-in'
import { heldCall, letPass } from './waits'

const isUpload = (call: { url(): string }) => /Save\w+HealthData/.test(call.url())

/**
 * This doesn't wait for an upload itself, so a test that needs one starts its wait before calling
 * it.
 */
async function connect(page: Page, store: string) {
  await page.goto('/devices')
  await row(page, store).click()
  await confirm(page, 'Start Auto Syncing')
}

/** The health calls that leave the phone from now on. */
function watchCalls(page: Page) {
  // The listener keeps adding to this same array after it is returned, so callers see later calls
  // in it as well.
  const calls: string[] = []
  // The slash before and the store's name after are required but not kept: a URL ending in
  // "/SaveAppleHealthData" adds "Save", and one with "/DisconnectAppleHealth" adds nothing.
  page.on('request', (request) => calls.push(...(/(?<=\/)(Connect|Save)(?=(Apple|Samsung)Health)/.exec(request.url())?.slice(0, 1) ?? [])))
  return calls
}

/** The steps on the timeline as "day steps", oldest first. */
async function recordedSteps(page: Page) {
  // The wait begins before the navigation, as the reply may arrive while the page is still
  // loading.
  const history = page.waitForResponse(/GetEmpActivityHistoryAll/).then((reply) => reply.json() as Promise<{ payload: HistoryActivity[] }>)
  await page.goto('/timeline')
  const steps = (await history).payload.filter(({ ActivityTypeName }) => ActivityTypeName === 'Steps')
  // Everything but digits is dropped from the title, so "8,412 steps" on 3 May 2024 becomes
  // "2024-05-03 8412". Nothing is sorted here; the order is the server's.
  return steps.map(({ ActivityDate, Title }) => `${ActivityDate.slice(0, 10)} ${Title?.replace(/\D/g, '')}`)
}

// The clinic has no plan, so that its people begin with an empty timeline.
test.beforeEach(({ page }) => signIn(page, 'clinic@larkspur.test'))

// The last value is how many days of the samples the timeline must cover for that store.
for (const [store, device, days] of [
  ['Apple Health', undefined, 121],
  ['Samsung Health', android, 120],
] as const) {
  test(`${store}: answers in any order, two passes at once and a lost reply leave each day's steps once`, async ({
    page,
    phone,
    fault,
  }) => {
    await phone.answers({ device })
    // The service name is the store's name without its space, as in "SaveSamsungHealthData". Only
    // the first space is replaced, which is enough for these two names.
    await fault({ service: `AddActivity\\Save${store.replace(' ', '')}Data`, kind: 'lost' })
    const calls = watchCalls(page)
    // A request counts as finished only once its response has come in, so the upload whose reply
    // is lost doesn't end this wait; its repetition does.
    const repeated = page.waitForEvent('requestfinished', isUpload)
    await connect(page, store)
    await expect(page.getByRole('heading', { name: `${store} Sync Complete` })).toBeVisible()
    await phone.send('pushTap', { actionId: 'tap', notification: { data: { target: store.replace(' ', '').toLowerCase() } } })
    await repeated
    // One upload lost its reply and one repeated it. The pass started by the push must not add a
    // third.
    expect(calls.filter((call) => call === 'Save')).toHaveLength(2)

    // The samples run from the newest day back, so the cut keeps the most recent days and the
    // reversal matches the timeline's order. The cut comes before the filter: days without steps
    // still count towards the 121 or 120.
    const inStore = sampleDays()
      .slice(0, days)
      .filter(({ steps }) => steps)
      .reverse()
    expect(await recordedSteps(page)).toEqual(inStore.map(({ start, steps }) => `${dayjs(start).format('YYYY-MM-DD')} ${steps}`))
  })
}

test('unchanged data are not sent again, a refused upload is, and after "Stop Auto Syncing" nothing is', async ({ page, phone, fault }) => {
  const calls = watchCalls(page)
  // Moves the phone's time on, then asks for a pass and resolves with whatever the pass hands to
  // its callback.
  const pass = async () => {
    await phone.send('timePasses', { minutes: 1.1 })
    return page.evaluate(
      () =>
        new Promise((resolve) => (window as unknown as { HealthKitLink: { Pull(callback: unknown): void } }).HealthKitLink.Pull(resolve)),
    )
  }
  await fault({ service: 'AddActivity\\SaveAppleHealthData', kind: 'refuse' })
  const refused = page.waitForEvent('requestfinished', isUpload)
  await connect(page, 'Apple Health')
  await refused
  // The second pass starts after the first has answered. Two uploads in total means the refused
  // one and a single repeat, so one of the two passes found nothing new to send.
  expect([await pass(), await pass()]).toEqual([true, true])
  expect(calls.filter((call) => call === 'Save')).toHaveLength(2)

  await button(page, 'All Apps and Devices').click()
  await expect(row(page, 'Apple Health')).toBeVisible()
  // The connect page's own pass is still on its way to the server when the member stops.
  const held = heldCall(page, '**/ConnectAppleHealth')
  await row(page, 'Apple Health').click()
  const connection = await held
  await confirm(page, 'Stop Auto Syncing')
  // A disconnection that didn't wait would be through by then, and undone by the connection.
  await letPass(page, 3000)
  await connection.continue()
  await expect(page.getByRole('region', { name: 'Available Fitness Trackers / Apps' })).toContainText('Apple Health')
  // Emptied in place, because the listener holds on to this array. It happens after the store is
  // listed as available again, so calls from before the disconnection don't count.
  calls.length = 0
  await phone.send('timePasses', { minutes: 10 })
  // The steps themselves don't matter here; the visit gives the app another occasion to sync.
  await recordedSteps(page)
  await page.goto('/devices')
  await expect(page.getByRole('region', { name: 'Available Fitness Trackers / Apps' })).toContainText('Apple Health')
  expect(calls).toEqual([])
})

test('a connection that the server refuses or the member denies is no success, and leaves no mask', async ({ page, phone, fault }) => {
  await fault({ service: 'Devices\\ConnectAppleHealth', kind: 'refuse' })
  await connect(page, 'Apple Health')
  await expect(page.getByRole('alertdialog')).toContainText('Unable to connect to Apple Health. Please try again later.')
  await button(page, 'OK').click()
  // A trial click checks that the button could be clicked but doesn't click it. A mask left lying
  // over the page would make it fail.
  await button(page, 'Start Auto Syncing').click({ trial: true })

  await phone.answers({ device: android, health: 'refused' })
  await connect(page, 'Samsung Health')
  await expect(page.getByRole('alertdialog')).toContainText('Please enable all permissions inside the Samsung Health App.')
  await button(page, 'OK').click()
  await button(page, 'Start Auto Syncing').click({ trial: true })
})

test('while staff act as a member who has connected Apple Health, nothing leaves their phone', async ({ page, phone }) => {
  const uploaded = page.waitForEvent('requestfinished', isUpload)
  await connect(page, 'Apple Health')
  // The member's own upload has to be through before staff sign in, or it could be counted against
  // them.
  await uploaded

  await signIn(page, 'staff@example.com')
  // The script runs in each document before the page's own code, so the next navigation already
  // finds the member's ID in storage. The ID is passed as an argument because the function can't
  // see variables of the test.
  await page.addInitScript((link) => (localStorage.cookieai = link), personByEmail('clinic@larkspur.test')!.EncryptedEmployeeID!)
  await phone.answers({ minutesAhead: 10 })
  const calls = watchCalls(page)
  await page.goto('/devices')
  await expect(page.getByRole('region', { name: 'Your Fitness Trackers / Apps' })).toContainText('Apple Health')
  // A push's pass doesn't wait for the device's registration, which never comes for somebody else.
  await phone.send('pushTap', { actionId: 'tap', notification: { data: { target: 'applehealth' } } })
  await row(page, 'Apple Health').click()
  await expect(page.getByText('Apple Health is syncing normally. Way to go!')).toBeVisible()
  // Here the direct return values count, not what the callbacks receive: both calls must decline
  // at once.
  expect(await page.evaluate('[HealthKitLink.Connect(() => {}), HealthKitLink.Pull(() => {})]')).toEqual([false, false])
  expect(calls).toEqual([])
})
