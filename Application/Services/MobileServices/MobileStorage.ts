/** Values of the signed-in member, and the session's cookies, in the device's store. */
export interface MobileStorage {
  set(name: string, value: string | number | null, index?: unknown, cookie?: boolean): Promise<true>
  /**
   * Can reject, for instance without a signed-in member; `refreshActivityInProgress` catches that
   * and leaves its flag as it was. The result is untyped, so the caller has to check its shape.
   */
  get(name: string, index?: unknown, cookie?: boolean): Promise<unknown>
  remove(name: string, cookie?: boolean): Promise<true>
  setMulti(entries: Record<string, [value: unknown, kind: 'string' | 'obj']>, cookie?: boolean): Promise<true[]>
  getMulti(names: Record<string, 'string' | 'obj'>, cookie?: boolean): Promise<Record<string, unknown>>
  /**
   * With `cookie` true the names are those of session cookies, as when `Portal` drops the elevated
   * ones.
   */
  removeMulti(names: string[], cookie?: boolean): Promise<true>
  getAllCookies(): Promise<Record<string, string>>
}

declare module '#framework/modules' {
  interface Services {
    MobileStorage: MobileStorage
  }
}
