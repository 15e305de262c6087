import type { CookieBundle } from '#contract/envelope'

/** The session's cookies: on the phone in memory and in the store, elsewhere the browser's. */
export interface KvCookies {
  put(key: string, value: string, options?: { expires?: Date }): void
  remove(key: string): void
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
