import type { CookieBundle } from '#contract/envelope'
import { service } from '#framework/modules'
import { readCookies, removeCookie, writeCookie } from '#platform/cookies'

/** The session's cookies: on the phone in memory and in the store, elsewhere the browser's. */
export interface KvCookies {
  put(key: string, value: string, options?: { expires?: Date }): void
  remove(key: string): void
  /** False or nothing when there is none; on the phone also before the first load. */
  get(key: string): string | false | undefined
  getAll(): CookieBundle
  loadFromStorage(): Promise<CookieBundle>
  mobileLoadAndGetAll(): Promise<CookieBundle>
  mobileLoadAndGetKey(key: string): Promise<string | false | undefined>
}

declare module '#framework/modules' {
  interface Services {
    KvCookies: KvCookies
  }
}

export const createKvCookies = () => (Environment.purpose === 'mobile' ? storedCookies() : browserCookies())

/** `getAll` and the loads give the live bundle itself, so that a later change shows in what a caller holds. */
export function storedCookies(): KvCookies {
  let bundle: CookieBundle = {}
  let loaded = false
  let writes: Promise<unknown> = Promise.resolve()
  const storage = service('MobileStorage')
  // The storage reports a failure; the bundle keeps the change for this run either way.
  const written = (write: Promise<true>) => (writes = Promise.allSettled([writes, write]))

  async function loadFromStorage(): Promise<CookieBundle> {
    const before = writes
    await before
    const stored = await storage.getAllCookies()
    // What was read may lack a change made meanwhile.
    if (writes !== before) return loadFromStorage()
    loaded = true
    return (bundle = stored)
  }
  const mobileLoadAndGetAll = async () => (loaded ? bundle : loadFromStorage())
  const get = (key: string) => bundle[key] || false

  return {
    put(key, value) {
      bundle[key] = value
      void written(storage.set(key, value, null, true))
    },
    remove(key) {
      delete bundle[key]
      void written(storage.remove(key, true))
    },
    get,
    getAll: () => bundle,
    loadFromStorage,
    mobileLoadAndGetAll,
    async mobileLoadAndGetKey(key) {
      await mobileLoadAndGetAll()
      return get(key)
    },
  }
}

export function browserCookies(): KvCookies {
  const get = (key: string) => readCookies()[key]
  return {
    put: writeCookie,
    remove: removeCookie,
    get,
    getAll: readCookies,
    loadFromStorage: async () => readCookies(),
    mobileLoadAndGetAll: async () => readCookies(),
    mobileLoadAndGetKey: async (key) => get(key),
  }
}
