/** What lives for one run of the app, in memory only. */
export interface MiniCache {
  Get(key: string): unknown
  /** The live map, not a copy. */
  GetAll(): Map<string, unknown>
  Set(key: string, val: unknown): void
  Remove(key: string): void
  /** Begins a new map; who holds the old one keeps it. */
  Flush(): void
}

declare module '#framework/modules' {
  interface Services {
    MiniCache: MiniCache
  }
}

export function createMiniCache(): MiniCache {
  let map = new Map<string, unknown>()
  return {
    Get: (key) => map.get(key),
    GetAll: () => map,
    Set: (key, val) => void map.set(key, val),
    Remove: (key) => void map.delete(key),
    Flush: () => void (map = new Map()),
  }
}
