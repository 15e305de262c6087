/*
 * Tests the retrieval of an update against a host made up in memory. `publish` fills `served`,
 * from which the stubbed `fetch` answers, and the replaced `packages.write` notes file names in
 * `written` instead of storing anything. Each test then calls `retrieveUpdate` and looks at what
 * was written or refused.
 */
import { webcrypto } from 'node:crypto'
import { beforeEach, expect, test, vi } from 'vitest'
import { packages } from '#platform/packages'
import { settings } from '#settings'
import { retrieveUpdate, startRetrieved } from './updates'

const digest = async (name: string, text: string) =>
  Buffer.from(await webcrypto.subtle.digest(name, new TextEncoder().encode(text))).toString('base64')
/**
 * Has to give the three digests in the same order and spacing as `matches`, which compares the
 * whole text.
 */
const integrityOf = async (text: string) =>
  `sha256-${await digest('SHA-256', text)} sha384-${await digest('SHA-384', text)} sha512-${await digest('SHA-512', text)}`

const host = 'updates.kestrova.test'
let served: Record<string, string>
let written: string[]

/** A host whose version holds the given files, whatever it serves under their names. */
async function publish(version: string, files: Record<string, string>) {
  // `text.length` equals the size in bytes only because the test files are plain ASCII.
  const list = await Promise.all(
    Object.entries(files).map(async ([href, text]) => ({ href, size: text.length, integrity: await integrityOf(text) })),
  )
  const payload = btoa(JSON.stringify(list))
  const content = Object.fromEntries(Object.entries(files).map(([href, text]) => [`https://${host}/test/${href}`, text]))
  served = { ...served, ...content, [`https://${host}/test/live-update-manifest.json`]: JSON.stringify({ version, payload }) }
}

beforeEach(() => {
  localStorage.clear()
  settings.hostChoices = [{ label: 'Updates', host }]
  // The running app lists no files, so every file of an update comes from the host.
  served = { '/pro-manifest.json': '[]' }
  written = []
  // An address that nobody published answers 404, which `download` turns into an error.
  vi.stubGlobal('fetch', async (url: URL | string) => new Response(served[String(url)], { status: String(url) in served ? 200 : 404 }))
  vi.spyOn(packages, 'write').mockImplementation(async (_, file) => void written.push(file))
})

test('a newer version is stored file by file, and the next start runs it once', async () => {
  const run = vi.spyOn(packages, 'run')
  await publish('7.6.14', { 'dist/loader.js': 'new', 'index.html': 'page' })
  await retrieveUpdate(`${host}/test`, '7.6.13')
  // The list comes last, after the files it names.
  expect(written).toEqual(['dist/loader.js', 'index.html', 'pro-manifest.json'])
  // The first start takes the stored name away, so the second finds none.
  expect([await startRetrieved(), await startRetrieved()]).toEqual([true, false])
  expect(run).toHaveBeenCalledOnce()
})

test('the present version is taken only if any other one is asked for', async () => {
  // Compared as text, 7.6.9 would stand above 7.6.13; compared by number, 9 is below 13 and
  // nothing is written.
  await publish('7.6.9', { 'index.html': 'page' })
  await retrieveUpdate(`${host}/test`, '7.6.13')
  expect(written).toEqual([])
  await retrieveUpdate(`${host}/test`)
  expect(written).toContain('index.html')
})

// The first two fail before anything is fetched. In the third "evil" is as long as "page", so the
// size agrees and only the digests differ.
test.each([
  ['a host outside the settings', 'elsewhere.test/test', {}],
  ['a host in the user part of an address', `${host}@elsewhere.test`, {}],
  ['a file that differs from its digest', `${host}/test`, { [`https://${host}/test/index.html`]: 'evil' }],
])('%s is refused, and the app stays as it is', async (_, hostname, changed) => {
  await publish('8.0.0', { 'index.html': 'page' })
  Object.assign(served, changed)
  await expect(retrieveUpdate(hostname)).rejects.toThrow()
  expect(await startRetrieved()).toBe(false)
})

test('a file outside the package is refused', async () => {
  // A segment may not begin with a dot, so this name fails before its download.
  await publish('8.0.0', { '../../../secret': 'evil' })
  await expect(retrieveUpdate(`${host}/test`)).rejects.toThrow('no file of the app')
})
