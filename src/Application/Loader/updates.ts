/*
 * Brings a new version of the app onto the device in two steps. `retrieveUpdate` compares the
 * host's file list with the running one, writes each checked file to a package and notes that
 * package's name in the device preferences. `startRetrieved` picks the name up at a later start
 * and runs the package.
 */
import { packages } from '#platform/packages'
import { devicePreferences } from '#platform/preferences'
import { settings } from '#settings'

interface PackageFile {
  href: string
  size: number
  integrity: string
}

const nextVersion = 'NextPackage'
const packageList = 'pro-manifest.json'

/**
 * Fetches the host's version and checks each of its files; the app starts with it the next time. Only a version above
 * `present` is taken, or any other one without it.
 */
export async function retrieveUpdate(hostname: string, present?: string): Promise<string> {
  const source = sourceOf(hostname)
  const { payload, version } = (await (await download(new URL('live-update-manifest.json', source))).json()) as {
    payload: string
    version: string
  }
  const list = new TextDecoder().decode(Uint8Array.from(atob(payload), (letter) => letter.charCodeAt(0)))
  const running = await (await download(`/${packageList}`)).text()
  // The numeric comparison puts 7.6.9 below 7.6.13.
  if (list === running || (present && version.localeCompare(present, 'en', { numeric: true }) <= 0)) return 'The app is up to date.'

  const known = new Map((JSON.parse(running) as PackageFile[]).map((file) => [file.href, file.integrity]))
  // The same list gives the same package name; `\W` drops the signs of base64 that are neither
  // letters nor digits.
  const name = (await digestOf('SHA-256', new TextEncoder().encode(list))).replace(/\W/g, '').slice(0, 16)
  for (const file of JSON.parse(list) as PackageFile[]) {
    // Lets "dist/loader.js" through, but no "../", no leading slash and no full address, which
    // `new URL` would resolve away from the source.
    if (!/^[\w-][\w.-]*(\/[\w-][\w.-]*)*$/.test(file.href)) throw new Error(`${file.href} is no file of the app.`)
    // A file with the same digests in the running list is read from the app itself instead of the
    // host.
    const content = await (await download(known.get(file.href) === file.integrity ? `/${file.href}` : new URL(file.href, source))).blob()
    if (!(await matches(file, await content.arrayBuffer()))) throw new Error(`${file.href} differs from its digest.`)
    await packages.write(name, file.href, content)
  }
  await packages.write(name, packageList, new Blob([list]))
  // Comes after all writes: an error before it leaves the preference as it was, so a half-written
  // package is never started.
  await devicePreferences.set(nextVersion, name)
  return `Version ${version} runs from the next start on.`
}

/** True: the app starts afresh from the version that was retrieved last. */
export async function startRetrieved() {
  const name = await devicePreferences.get(nextVersion)
  if (!name) return false
  // Removed before the run, so that a package that fails to start isn't tried again at every
  // start.
  await devicePreferences.remove(nextVersion)
  await packages.run(name)
  return true
}

/** Updates come from the hosts in the settings alone, and encrypted unless from the API's own origin. */
function sourceOf(hostname: string) {
  const source = new URL(`https://${hostname}/`)
  const api = new URL(settings.apiOrigin)
  if (source.host === api.host) return new URL(source.pathname, api)
  if (settings.hostChoices.some(({ host }) => new URL(`https://${host}`).host === source.host)) return source
  throw new Error(`The app takes no updates from ${hostname}.`)
}

async function download(url: URL | string) {
  const response = await fetch(url, { cache: 'no-store' })
  // `fetch` doesn't reject on a status such as 404.
  if (!response.ok) throw new Error(`${url}: ${response.status}`)
  return response
}

async function matches({ size, integrity }: PackageFile, content: ArrayBuffer) {
  // "SHA-256" becomes "sha256-" and its digest. Order and single spaces count, as the joined text
  // must equal `integrity` exactly.
  const digests = ['SHA-256', 'SHA-384', 'SHA-512'].map(
    async (name) => `${name.toLowerCase().replace('-', '')}-${await digestOf(name, content)}`,
  )
  return content.byteLength === size && integrity === (await Promise.all(digests)).join(' ')
}

async function digestOf(algorithm: string, content: BufferSource) {
  return btoa(String.fromCharCode(...new Uint8Array(await crypto.subtle.digest(algorithm, content))))
}
