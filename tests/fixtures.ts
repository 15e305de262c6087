import { expect, test as base } from '@playwright/test'
import type { SimulatedAnswers, SimulatedEvents } from '#contract/simulator'
import type { Fault } from '../sandbox/server/faults'
import { millisecondsAhead, setAhead } from './clock'
import { Sandbox } from './sandbox'

interface Fixtures {
  /** What the app has reported as uncaught, in any tab. A test fails on these, unless it takes them out. */
  uncaught: string[]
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

/** Each worker has a sandbox server of its own with the built bundles, and each test finds it as after a restart. */
export const test = base.extend<Fixtures, WorkerFixtures>({
  browser: [
    async ({ browser }, use) => {
      if (millisecondsAhead) browser.on('context', (context) => void context.addInitScript(setAhead, millisecondsAhead))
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
      await context.exposeFunction('noteUncaught', (error: string) => errors.push(error))
      await context.addInitScript(() =>
        window.addEventListener('uncaught', (event) => {
          const error: unknown = (event as CustomEvent).detail
          void (window as unknown as { noteUncaught(error: string): Promise<void> }).noteUncaught((error as Error)?.stack ?? String(error))
        }),
      )
      await use(errors)
      expect(errors, 'errors that nobody caught').toEqual([])
    },
    { auto: true },
  ],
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
