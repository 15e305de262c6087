/** What lives for one run of the app, in memory only. */
export interface MiniCache {
  Get(key: string): unknown
  GetAll(): Record<string, unknown>
  Set(key: string, val: unknown): void
  Remove(key: string): void
  Flush(): void
}

declare module '#framework/modules' {
  interface Services {
    MiniCache: MiniCache
  }
}
