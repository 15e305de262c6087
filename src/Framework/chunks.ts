import { get } from './http'

const arrived = new Map<string, Promise<void>>()
const applied = new Map<string, Promise<void>>()
const inCache = new Set<string>()
let onlyFetches = false

/**
 * Every lazy import of the bundles comes here, with the files that belong to it; the build sees to that. Browsers
 * remember a failed import until the page is loaded afresh, so nothing is imported before all of it has arrived.
 */
export async function importChunk<T>(load: () => Promise<T>, files: string[] = []): Promise<T | undefined> {
  const urls = files.map((file) => `/${file}`)
  if (onlyFetches) {
    await Promise.all(urls.filter((url) => !arrived.has(url)).map(fetchIntoCache))
    return undefined
  }
  await Promise.all(urls.map((url) => once(arrived, url, fetchFile)))
  await Promise.all(urls.filter((url) => url.endsWith('.css')).map((url) => once(applied, url, applyStyles)))
  return load()
}

/** Fetches in idle time what the lazy imports would load, so that no screen waits for the network later. */
export async function fetchAhead(imports: (() => unknown)[]) {
  for (const lazy of imports) {
    await idleTime()
    onlyFetches = true
    const fetching = lazy()
    onlyFetches = false
    try {
      await fetching
    } catch {
      // No connection: each screen fetches its own code when it opens.
      return
    }
  }
}

const idleTime = () => new Promise<unknown>((resolve) => ('requestIdleCallback' in window ? requestIdleCallback(resolve) : setTimeout(resolve, 100)))

function once(done: Map<string, Promise<void>>, url: string, work: (url: string) => Promise<void>) {
  const known = done.get(url)
  if (known) return known
  const working = work(url).catch((error: unknown) => {
    done.delete(url)
    throw error
  })
  done.set(url, working)
  return working
}

/** Reads to the end, since only a whole file stays in the browser's cache. */
const fetchFile = async (url: string) => void (await (await get({ url })).arrayBuffer())

async function fetchIntoCache(url: string) {
  if (inCache.has(url)) return
  const response = await fetch(url)
  if (!response.ok) throw new Error(`${url}: ${response.status}`)
  await response.arrayBuffer()
  inCache.add(url)
}

function applyStyles(url: string) {
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href: url })
  return new Promise<void>((resolve, reject) => {
    link.onload = () => resolve()
    link.onerror = () => {
      link.remove()
      reject(new Error(`${url} can't be applied`))
    }
    document.head.append(link)
  })
}
