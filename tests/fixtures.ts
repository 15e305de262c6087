import { expect, test as base, type BrowserContext, type BrowserContextOptions, type Page } from '@playwright/test'
import type { Dayjs } from '#framework/dates'
import type { SimulatedAnswers, SimulatedEvents } from '#contract/simulator'
import type { Fault } from '../sandbox/server/faults'
import { millisecondsAhead, setAhead } from './clock'
import { Sandbox } from './sandbox'

if (millisecondsAhead) setAhead(millisecondsAhead)

interface Fixtures {
  /** What the app has reported as uncaught, in any tab. A test fails on these, unless it takes them out. */
  uncaught: string[]
  /** Opens a window of another person's own: a phone, or the console at a desk. */
  openWindow: (place: 'phone' | 'console', options?: BrowserContextOptions) => Promise<Page>
  /** Moves the sandbox and all open windows on to a moment. They leave their pages, which would go on at the old time. */
  moveOn: (to: Dayjs) => Promise<void>
  /** Orders a fault of the sandbox server, as `sandbox/server/faults.ts` describes it. */
  fault: (fault: Fault) => Promise<void>
  /** The simulated phone: what it answers from the next page on, and what its native layer sends. */
  phone: {
    answers(answers: SimulatedAnswers): Promise<void>
    send<E extends keyof SimulatedEvents>(event: E, detail?: SimulatedEvents[E]): Promise<void>
  }
}

interface WorkerFixtures {
  /** This worker's own sandbox server; a test may stop it and start it again. */
  sandbox: Sandbox
  /** The first port of that server: the phone app; the console and the api pages follow. */
  port: number
}

async function noteUncaught(context: BrowserContext, errors: string[]) {
  await context.exposeFunction('noteUncaught', (error: string) => errors.push(error))
  await context.addInitScript(() =>
    window.addEventListener('uncaught', (event) => {
      const error: unknown = (event as CustomEvent).detail
      void (window as unknown as { noteUncaught(error: string): Promise<void> }).noteUncaught((error as Error)?.stack ?? String(error))
    }),
  )
}

/**
 * Nobody presses a button of a dialog that is still moving in. Playwright by itself takes two equal frames for rest, which a
 * busy browser also draws halfway: the button may leave the pointer before the release, and the click is lost.
 */
function waitForDialogs(page: Page) {
  const moving = page.locator('.q-dialog__inner[class*=enter-active]')
  // The window may have closed at once.
  page.addLocatorHandler(moving, () => Promise.resolve()).catch(() => {})
}

/** Each worker has a sandbox server of its own with the built bundles, and each test finds it as after a restart. */
export const test = base.extend<Fixtures, WorkerFixtures>({
  browser: [
    async ({ browser }, use) => {
      browser.on('context', (context) => {
        if (millisecondsAhead) void context.addInitScript(setAhead, millisecondsAhead)
        context.on('page', waitForDialogs)
      })
      await use(browser)
    },
    { scope: 'worker' },
  ],
  sandbox: [
    // eslint-disable-next-line no-empty-pattern -- Playwright reads the dependencies from the pattern
    async ({}, use, worker) => {
      const sandbox = new Sandbox(Number(process.env.TEST_PORT ?? 8200) + worker.parallelIndex * 4)
      await use(sandbox)
      await sandbox.stop()
    },
    { scope: 'worker' },
  ],
  port: [({ sandbox }, use) => use(sandbox.port), { scope: 'worker' }],
  baseURL: async ({ browser, sandbox, port }, use) => {
    await sandbox.start()
    await fetch(`http://localhost:${port}/sandbox/reset`, { method: 'POST' })
    await use(`http://localhost:${port}`)
    // A second person's window would go on calling the server, move its clock, and take the faults that the next test orders.
    await Promise.all(browser.contexts().map((each) => each.close()))
  },
  uncaught: [
    async ({ context }, use) => {
      const errors: string[] = []
      await noteUncaught(context, errors)
      await use(errors)
      expect(errors, 'errors that nobody caught').toEqual([])
    },
    { auto: true },
  ],
  openWindow: async ({ browser, port, baseURL, uncaught }, use) => {
    await use(async (place, options) => {
      const isPhone = place === 'phone'
      const context = await browser.newContext({
        baseURL: isPhone ? baseURL : `http://localhost:${port + 1}`,
        ...(isPhone
          ? { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true }
          : { viewport: { width: 1280, height: 900 } }),
        ...options,
      })
      await noteUncaught(context, uncaught)
      return context.newPage()
    })
  },
  moveOn: async ({ browser, sandbox }, use) => {
    let passed = 0
    await use(async (to) => {
      const milliseconds = to.diff() - passed
      passed += milliseconds
      sandbox.letPass(milliseconds)
      for (const context of browser.contexts()) {
        await context.addInitScript(setAhead, milliseconds)
        await Promise.all(context.pages().map((each) => each.goto('about:blank')))
      }
    })
    sandbox.letPass(-passed)
  },
  fault: async ({ port }, use) => {
    await use(
      async (fault) => void (await fetch(`http://localhost:${port}/sandbox/faults`, { method: 'POST', body: JSON.stringify(fault) })),
    )
  },
  phone: async ({ page }, use) => {
    await use({
      answers: async (answers) =>
        void (await page.addInitScript((text) => sessionStorage.setItem('simulator', text), JSON.stringify(answers))),
      send: (event, detail) =>
        page.evaluate(([name, value]) => window.simulator!.send(name as 'urlOpen', value as { url: string }), [event, detail] as const),
    })
  },
})

export { expect }
