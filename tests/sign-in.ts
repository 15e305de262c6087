import { randomUUID } from 'node:crypto'
import type { Page } from '@playwright/test'
import { personByEmail } from '../sandbox/data/people'
import { opaqueID, sampleID } from '../sandbox/tools/ids'

/** Signs somebody in without the sign-in screen; open the app's pages after it. */
export async function signIn(page: Page, email: string) {
  const context = page.context()
  const known = (await context.cookies()).find(({ name }) => name === 's')?.value ?? ''
  const answer = await page.request.post('/sandbox/sign-in', { form: { email, handle: known } })
  if (!answer.ok()) throw new Error(`The sandbox knows no ${email}.`)
  const handle = await answer.text()
  // The console keeps the handle in a cookie, the phone app in its own store.
  await context.addCookies([{ name: 's', value: handle, domain: 'localhost', path: '/' }])
  // Once for each sign-in: a log-out brings the phone app another one, of which the cookie knows nothing.
  const given = `given ${randomUUID()}`
  await context.addInitScript(([given, handle]) => (localStorage[given!] ??= localStorage.cookies = handle), [given, handle])
}

/** Staff with their tools on, acting as somebody. */
export async function signInAsStaff(page: Page, actingAs: string) {
  await signIn(page, 'staff@example.com')
  // An area's own samples are not loaded here, but their ids follow from their addresses.
  const cookies = { kvsuperadmin: '1', ai: opaqueID('link', personByEmail(actingAs)?.EmployeeID ?? sampleID(actingAs)) }
  await page.context().addCookies(Object.entries(cookies).map(([name, value]) => ({ name, value, domain: 'localhost', path: '/' })))
}
