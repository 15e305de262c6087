import { get } from './http'

/** The files of the first bundle's lazy imports, by the numbers that these carry. */
export interface ImportTable {
  /** The imported file first, then what it needs. */
  imports: string[][]
  /** Large libraries, which wait until a screen asks for them. */
  heavy: string[]
}

/** The build writes the table's true name here. */
const tableUrl = '/dist/import-table.json'
const tables = new Map<string, Promise<ImportTable>>()
const arrived = new Map<string, Promise<void>>()
const applied = new Map<string, Promise<void>>()
const inCache = new Set<string>()
let onlyFetches = false

/**
 * Every lazy import of the bundles comes here, with the files that belong to it or its number in the table; the build
 * sees to that. Browsers remember a failed import until the page is loaded afresh, so nothing is imported before all
 * of it has arrived.
 */
export async function importChunk<T>(load: (url?: string) => Promise<T>, given: string[] | number = []): Promise<T | undefined> {
  if (onlyFetches) return void (await fetchLightFiles(given))
  const urls = (typeof given === 'number' ? (await once(tables, tableUrl, fetchTable)).imports[given]! : given).map(urlOf)
  const missing = urls.filter((url) => !isNamedByPage(url))
  await Promise.all(missing.map((url) => once(arrived, url, fetchFile)))
  await Promise.all(missing.filter((url) => url.endsWith('.css')).map((url) => once(applied, url, applyStyles)))
  return load(urls[0])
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

const idleTime = () =>
  new Promise<unknown>((resolve) => ('requestIdleCallback' in window ? requestIdleCallback(resolve) : setTimeout(resolve, 100)))

function once<T>(done: Map<string, Promise<T>>, url: string, work: (url: string) => Promise<T>) {
  const known = done.get(url)
  if (known) return known
  const working = work(url).catch((error: unknown) => {
    done.delete(url)
    throw error
  })
  done.set(url, working)
  return working
}

const urlOf = (file: string) => `/${file}`

/** The main page has the browser fetch the first bundle, and apply its styles, by itself. */
const isNamedByPage = (url: string) => !!document.querySelector(`link[data-early][href="${url}"]`)

const fetchTable = async (url: string) => (await get({ url })).json() as Promise<ImportTable>

/** Reads to the end, since only a whole file stays in the browser's cache. */
const fetchFile = async (url: string) => void (await (await get({ url })).arrayBuffer())

async function fetchLightFiles(given: string[] | number) {
  const { imports, heavy } = await (tables.get(tableUrl) ?? tableAhead())
  const urls = (typeof given === 'number' ? imports[given]! : given).filter((file) => !heavy.includes(file)).map(urlOf)
  await Promise.all(urls.filter((url) => !arrived.has(url) && !inCache.has(url)).map(fetchIntoCache))
}

/** No screen waits for this request, whose failure nobody would be told. */
async function tableAhead() {
  const table = (await (await fetchQuietly(tableUrl)).json()) as ImportTable
  tables.set(tableUrl, Promise.resolve(table))
  return table
}

async function fetchIntoCache(url: string) {
  await (await fetchQuietly(url)).arrayBuffer()
  inCache.add(url)
}

/** Past the interceptors, which would try again and tell of a failure. */
async function fetchQuietly(url: string) {
  const response = await fetch(url)
  if (!response.ok) throw new Error(`${url}: ${response.status}`)
  return response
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
