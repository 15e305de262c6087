import { test as base } from '@playwright/test'
import { spawn } from 'node:child_process'

interface Fixtures {
  /** Orders a fault of the sandbox server, as `sandbox/faults.ts` describes it. */
  fault: (fault: { service: string; kind: 'dead' | 'lost' | 'slow' | 'status' | 'refuse'; [option: string]: unknown }) => Promise<void>
}

interface WorkerFixtures {
  /** The first port of this worker's own sandbox: the phone app; the console and the api pages follow. */
  port: number
}

/** Each worker has a sandbox server of its own with the built bundles, and each test finds it as after a restart. */
export const test = base.extend<Fixtures, WorkerFixtures>({
  port: [
    // eslint-disable-next-line no-empty-pattern -- Playwright reads the dependencies from the pattern
    async ({}, use, worker) => {
      const port = Number(process.env.TEST_PORT ?? 8200) + worker.parallelIndex * 4
      const server = spawn(process.execPath, ['--import', 'tsx', 'sandbox/main.ts', '--built'], {
        env: { ...process.env, PORT: String(port) },
        stdio: ['ignore', 'pipe', 'inherit'],
      })
      await new Promise<void>((resolve, reject) => {
        server.stdout.on('data', (text: Buffer) => text.includes('Phone app') && resolve())
        server.on('exit', () => reject(new Error(`No sandbox server on port ${port}.`)))
      })
      await use(port)
      server.kill()
    },
    { scope: 'worker' },
  ],
  baseURL: async ({ port }, use) => {
    await fetch(`http://localhost:${port}/sandbox/reset`, { method: 'POST' })
    await use(`http://localhost:${port}`)
  },
  fault: async ({ port }, use) => {
    await use(async (fault) => void (await fetch(`http://localhost:${port}/sandbox/faults`, { method: 'POST', body: JSON.stringify(fault) })))
  },
})

export { expect } from '@playwright/test'
