/*
 * Keeps values in `Kestrova.LocalStorage` under keys that begin with the member's `EmployeeID` or,
 * for cookies, with a fixed prefix. The prefix is worked out anew at each call from
 * `root.RootData`, so the same name leads to another value once another member is signed in. The
 * calls for several names check for a member first and then go through the single ones, side by
 * side. Failures are reported through `utility.Error` and mostly passed on as rejections;
 * `getAllCookies` gives an empty record instead.
 */
import { utility } from '#app/Utility'
import { root } from '#framework/root'

type Kind = 'string' | 'obj'

/** Values of the member whom the app acts for, and the session's cookies, in the app-wide store. */
export interface MobileStorage {
  /**
   * `index` has no effect here; it only holds the place before `cookie`.
   */
  set(name: string, value: string | number | null, index?: unknown, cookie?: boolean): Promise<true>
  /** A stored record comes back as such; with `index` as the pair of its name and itself. */
  get(name: string, index?: unknown, cookie?: boolean): Promise<unknown>
  remove(name: string, cookie?: boolean): Promise<true>
  setMulti(entries: Record<string, [value: unknown, kind: Kind]>, cookie?: boolean): Promise<true[]>
  /**
   * Only the names are used: the kinds do not change how a value is read.
   */
  getMulti(names: Record<string, Kind>, cookie?: boolean): Promise<Record<string, unknown>>
  removeMulti(names: string[], cookie?: boolean): Promise<true>
  getAllCookies(): Promise<Record<string, string>>
}

declare module '#framework/modules' {
  interface Services {
    MobileStorage: MobileStorage
  }
}

/**
 * Part of the stored keys: with another prefix, cookies already stored would no longer be found.
 */
const cookiePrefix = 'cookie'

/** What stands before a name in the store; nothing while no member is known. */
const prefix = (cookie: boolean) => (cookie ? cookiePrefix : root.RootData?.Individual?.EmployeeID || undefined)

/** Reports a failure and fails with it. */
function fail(error: unknown, report = error): never {
  utility.Error(report)
  throw error
}

/**
 * Builds the stored key, such as '812CheckinStarttime' for member 812, or fails if there is no
 * prefix. `refusal` is what the caller gets as the error, `report` what is reported.
 */
function keyOf(name: string, cookie: boolean, refusal: string, report: string) {
  const before = prefix(cookie)
  return before ? `${before}${name}` : fail(new Error(refusal), report)
}

/**
 * Refuses the whole call up front, so a missing member is reported once rather than for each name,
 * and also when the list of names is empty.
 */
function checkMember(cookie: boolean, action: string, refusal: string) {
  if (!prefix(cookie)) fail(new Error(`No Employee ID ${refusal}`), `Unable to ${action} on local storage: No Employee ID`)
}

export function createMobileStorage(): MobileStorage {
  const storage: MobileStorage = {
    async set(name, value, _index, cookie = false) {
      const key = keyOf(name, cookie, 'No Employee ID', 'Unable to set value in local storage: No Employee ID')
      // Rejected without a report, unlike the refusals around it. Null passes, as it is a
      // permitted value.
      if (value === undefined) throw new Error('No value provided.')
      if (value !== null && typeof value !== 'string' && typeof value !== 'number') {
        fail(new Error('This is an object. Use setObj instead.'), 'Unable to set value in local storage: Tried to process object!')
      }
      // `catch` hands over the error alone, so `fail` reports that same error and throws it again.
      await Kestrova.LocalStorage.setItem(key, value).catch(fail)
      return true
    },

    async get(name, index = null, cookie = false) {
      const refusal = `No Employee ID and ${name}`
      const key = keyOf(name, cookie, refusal, `Unable to get value in local storage: ${refusal}`)
      const text = await Kestrova.LocalStorage.getItem(key).catch(fail)
      // Only a text that begins with a brace is parsed, so '42' and '[1,2]' come back as text. A
      // missing key gives null, and a text that fails to parse is returned as it stands.
      const record = text?.startsWith('{') && parsed(text)
      if (!record) return text
      return index === null ? record : [name, record]
    },

    async remove(name, cookie = false) {
      const key = keyOf(name, cookie, 'No Employee ID', 'Unable to remove item from local storage: No Employee ID')
      await Kestrova.LocalStorage.removeItem(key).catch(fail)
      return true
    },

    async setMulti(entries, cookie = false) {
      checkMember(cookie, 'set multiple keys', 'set multi')
      // Entries of another kind are dropped silently, so the result may hold fewer items than
      // `entries`.
      const known = Object.entries(entries).filter(([, [, kind]]) => kind === 'string' || kind === 'obj')
      // Kind 'obj' turns the value into JSON before `set` sees it; kind 'string' hands it over as
      // it is, so an object there is refused.
      const written = known.map(([name, [value, kind]]) =>
        storage.set(name, kind === 'obj' ? JSON.stringify(value) : (value as string | number | null), null, cookie),
      )
      // The first failure rejects the whole call, but writes that succeeded stay in the store.
      return Promise.all(written).catch(fail)
    },

    async getMulti(names, cookie = false) {
      checkMember(cookie, 'get multiple keys', 'get multi')
      // Each read gives a pair of name and value, from which the record is put together once all
      // have arrived.
      const read = Object.keys(names).map(async (name) => [name, await storage.get(name, null, cookie)] as const)
      return Object.fromEntries(await Promise.all(read).catch(fail))
    },

    async removeMulti(names, cookie = false) {
      checkMember(cookie, 'remove multiple keys', 'remove multi')
      await Promise.all(names.map((name) => storage.remove(name, cookie))).catch(fail)
      return true
    },

    async getAllCookies() {
      try {
        // Works on the raw keys and needs no member: 'cookieai' is returned as 'ai'.
        const keys = (await Kestrova.LocalStorage.keys()).filter((key) => key.startsWith(cookiePrefix))
        // A key whose value is gone by the time it is read gives an empty text, so every value is
        // a string.
        const read = keys.map(async (key) => [key.slice(cookiePrefix.length), (await Kestrova.LocalStorage.getItem(key)) ?? ''] as const)
        return Object.fromEntries(await Promise.all(read))
      } catch (error) {
        // One failed read is enough to lose the whole result: the caller gets an empty record and
        // cannot tell this from having no cookies.
        utility.Error(error)
        return {}
      }
    },
  }
  return storage
}

/** A text may begin like a record and be none. */
function parsed(text: string): unknown {
  // Undefined makes `get` fall back to the text, as with '{no record'.
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}
