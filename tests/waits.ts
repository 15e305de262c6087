import type { Page, Request, Route } from '@playwright/test'

/** Lets time pass by the page's own timers. Whatever it had planned for earlier has happened then, however slow the machine is. */
export const letPass = (page: Page, milliseconds: number) =>
  page.evaluate((wait) => new Promise((done) => setTimeout(done, wait)), milliseconds)

/** Waits for a late reply, and until the page has done with it whatever it does. */
export async function lateReply(page: Page, request: Request) {
  await (await request.response())?.finished()
  await letPass(page, 300)
}

/** Holds the page's next call of this address, until its `continue()`. */
export const heldCall = (page: Page, address: string | RegExp) =>
  new Promise<Route>((resolve) => void page.route(address, resolve, { times: 1 }))
