/*
 * Writes a tiny server of three modules to a temporary folder, loads it through `liveRoutes`,
 * changes one module and expects the new word beside the old session number.
 */
import { mkdirSync, mkdtempSync, realpathSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test, vi } from 'vitest'
import { liveRoutes } from './live-code'

test('a changed area answers anew, and the sessions stay', async () => {
  // The temporary folder may be a link. Its real path keeps the watcher's paths equal to those of
  // the loaded modules.
  const root = realpathSync(mkdtempSync(join(tmpdir(), 'sandbox-')))
  onTestFinished(() => rmSync(root, { recursive: true }))
  const write = (path: string, text: string) => writeFileSync(join(root, 'sandbox', path), text)
  const greetWith = (word: string) =>
    write('areas/Hello.ts', `import { sessions } from '../sessions'\nexport const answer = () => '${word} ' + sessions.id`)
  mkdirSync(join(root, 'sandbox/areas'), { recursive: true })
  // A second run of this module would draw another number, and the comparison with `before` would
  // fail.
  write('sessions.ts', 'export const sessions = { id: Math.random() }')
  write('routes.ts', "export { answer } from './areas/Hello'")
  greetWith('Hello')

  const routes = await liveRoutes(root)
  const answer = async () => String((await routes()).answer(null!, null!))
  const before = await answer()
  const changed = async () => {
    // Again each time, since the watcher may not be ready for the first.
    greetWith('Welcome')
    expect(await answer()).toBe(before.replace('Hello', 'Welcome'))
  }
  await vi.waitFor(changed, { timeout: 20_000, interval: 300 })
}, 30_000)
