/*
 * Checks how the page's calls to `/ajax/` are signed, and how the app gets through a server that
 * stops and comes back. The two signature tests take a request that the page really sent and use
 * it outside the page: one verifies its signature with command line tools, the other posts it
 * again, unchanged and changed. `identify` and `enterPassword` are the two steps of a sign-in, in
 * that order; what follows from them is left to the caller to wait for.
 */
import type { Page } from '@playwright/test'
import { execFileSync } from 'node:child_process'
import { writeFile } from 'node:fs/promises'
import { expect, test } from './fixtures'

test('the first calls share one handle, and common tools verify what the device signs', async ({ page }, info) => {
  const calls: Record<string, unknown>[] = []
  // Listening starts before `goto`, or the first calls would be missing from the list.
  page.on('request', (request) => request.url().includes('/ajax/') && calls.push(request.postDataJSON() as Record<string, unknown>))
  await page.goto('/')
  await expect.poll(() => calls.some(({ svc }) => svc === 'Menu')).toBe(true)
  expect(calls.filter(({ svc }) => svc === 'Auth\\AuthMobileSession')).toHaveLength(1)

  // The signature can not cover itself, so it is taken out, and the page's own `canonicalize`
  // turns the other members into the text.
  const { sign, ...members } = calls.find(({ svc }) => svc === 'Menu')!
  const [publickey, text] = await page.evaluate((signed) => [Kestrova.KeyManager.publickey, canonicalize(signed)] as const, members)
  const file = (name: string) => info.outputPath(name)
  await writeFile(file('key.pub'), `${publickey}\n`)
  await writeFile(file('text'), text)
  await writeFile(file('signature'), Buffer.from(sign as string, 'base64'))
  await writeFile(file('key.pem'), execFileSync('ssh-keygen', ['-e', '-m', 'PKCS8', '-f', file('key.pub')]))
  // `execFileSync` throws when openssl exits with an error, so a wrong signature already fails
  // here.
  const verdict = execFileSync('openssl', ['dgst', '-sha256', '-verify', file('key.pem'), '-signature', file('signature'), file('text')])
  expect(verdict.toString()).toBe('Verified OK\n')
})

test("once a password sign-in has brought the device's key, a call changed on its way is refused", async ({ page }) => {
  await page.goto('/')
  const badges = page.waitForRequest('**/MenuBadges')
  await identify(page)
  await enterPassword(page)
  const call = await badges
  const send = async (change: object) => {
    const reply = await page.request.post(call.url(), { data: { ...(call.postDataJSON() as object), ...change } })
    return ((await reply.json()) as { message?: string }).message
  }
  // The unchanged call has to pass first: it shows that the refusal below comes from the new `cv`
  // and not from sending a call twice.
  expect(await send({})).toBeUndefined()
  expect(await send({ cv: '7.6.14' })).toBe('The signature is wrong.')
})

test('a server that dies between two calls leads to the error screen, and its return to a working app', async ({ page, sandbox }) => {
  await page.goto('/')
  await page.getByLabel('Email or ID').waitFor()
  await sandbox.stop()
  await identify(page)
  await expect(page.getByRole('heading', { name: 'Your connection timed out' })).toBeVisible()

  await sandbox.start()
  await page.getByRole('button', { name: 'Try Again' }).click()
  await identify(page)
  await enterPassword(page)
  await expect(page).toHaveURL(/\/dashboard/)
})

async function identify(page: Page) {
  await page.getByLabel('Email or ID').fill('member@example.com')
  await page.keyboard.press('Enter')
}

async function enterPassword(page: Page) {
  await page.getByLabel('Password').fill('kestrova')
  await page.keyboard.press('Enter')
}
