/*
 * Checks what the finished builds under dist contain, and what a browser fetches from them when
 * the app starts. The first tests read the bundles as text and look for traces that tell whose
 * code is inside; the last one listens to real requests. The mobile, web, api and samples builds
 * must therefore exist before these tests run.
 */
import { readdirSync, readFileSync, statSync } from 'node:fs'
import { basename, join } from 'node:path'
import { bytesUpToSignIn } from '../scripts/bench/start'
import { expect, test } from './fixtures'

const textOf = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.js'))
    .map((name) => readFileSync(join(folder, name), 'utf8'))
    .join('\n')

test('the phone app carries none of the console, and the console none of the phone app', () => {
  const phone = ['You have disconnected from the internet', 'Sorry, the app version you are using is no longer supported']
  const console = ['You are using an outdated browser', 'Workload Settings', 'custom_eligibility_endpoints']
  const [inPhone, inConsole] = [textOf('dist/mobile'), textOf('dist/web')]
  const found = (texts: string[], bundle: string) => texts.filter((text) => bundle.includes(text))
  // Each text must also be found in its own bundle. Otherwise a reworded message would make the
  // check for its absence pass without meaning.
  expect([found(phone, inPhone), found(console, inPhone)]).toEqual([phone, []])
  expect([found(phone, inConsole), found(console, inConsole)]).toEqual([[], console])
})

test('whichever picture of our own the phone shows is in its package, from which the app updates itself', () => {
  const text = textOf('dist/mobile')
  const ours = readdirSync('public', { recursive: true, encoding: 'utf8' }).map((path) => basename(path))
  // Keeps only names that exist in the public folder, compared without their path, so pictures
  // from elsewhere are ignored.
  const named = [...text.matchAll(/\/([\w-]+\.(?:jpg|png|svg))[`'"]/g)].map(([, name]) => name!).filter((name) => ours.includes(name))
  const packaged = (JSON.parse(readFileSync('dist/mobile/pro-manifest.json', 'utf8')) as { href: string }[]).map(({ href }) => href)
  expect(named).toEqual(expect.arrayContaining(['create_a_challenge.jpg', 'routing-account.svg']))
  expect(named.filter((name) => !packaged.includes(`img/${name}`))).toEqual([])
  expect(text).not.toMatch(/[`'"]\/common\//)
})

/** A build's entry with all that it imports at once. */
function firstBundle(build: string) {
  const folder = join('dist', build, 'dist')
  // The set grows while it is walked: names added in the loop are visited too, each once, so
  // circular imports come to an end.
  const names = new Set(readdirSync(folder).filter((name) => new RegExp(`^${build}-[\\w-]{8}\\.js$`).test(name)))
  let text = ''
  for (const name of names) {
    const code = readFileSync(join(folder, name), 'utf8')
    // Matches static imports only; in import("./x.js") a bracket stands before the quote, so code
    // loaded on demand is left out.
    for (const [, imported] of code.matchAll(/(?:from|import)\s*["'`]\.\/([\w.-]+\.js)/g)) names.add(imported!)
    text += code
  }
  return text
}

test('the libraries of grids, charts, code editor and dragging are in no first bundle', () => {
  const traces = ['ag-header-cell-resize', '_echarts_instance_', 'cm-scroller', 'sortable-chosen']
  const whole = textOf('dist/web') + textOf('dist/samples')
  // Proves that the traces still occur somewhere, before their absence is taken as a result.
  expect(traces.filter((trace) => !whole.includes(trace))).toEqual([])
  for (const build of ['mobile', 'web', 'api']) {
    const first = firstBundle(build)
    expect(first.length).toBeGreaterThan(100_000)
    expect(traces.filter((trace) => first.includes(trace))).toEqual([])
  }
})

test('up to the sign-in each file comes once, within the budget; later no heavy library comes unasked', async ({ page }) => {
  const asked: string[] = []
  page.on('request', (request) => asked.push(new URL(request.url()).pathname))
  expect(await bytesUpToSignIn(page)).toBeLessThan(180_000)
  expect(asked.filter((path) => /\/mobile-.*\.js$/.test(path))).toHaveLength(1)

  // Among the last of all that is fetched ahead.
  await expect.poll(() => asked.some((path) => path.includes('/message-boxes-')), { timeout: 60_000 }).toBe(true)
  // Leaves out the entry itself, whose name starts with "mobile-".
  const later = asked.filter((path) => /^\/dist\/(?!mobile-).*\.js$/.test(path))
  expect(later.filter((path) => statSync(join('dist/mobile', path)).size > 110_000)).toEqual([])
})
