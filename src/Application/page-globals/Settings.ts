import { filePermission } from '#platform/file-permission'
import { Login } from './Login'

const keyOf = (setting: string) => `${setting}${Login.CurrentEmployeeID()}`

/** The member's settings in the browser's own store. */
export const Settings = {
  Set: (setting: string, value: unknown) => localStorage.setItem(keyOf(setting), String(value)),
  Get: (setting: string) => localStorage.getItem(keyOf(setting)),
  SetObject: (setting: string, value: unknown) => localStorage.setItem(keyOf(setting), JSON.stringify(value)),
  GetObject: (setting: string): unknown => JSON.parse(localStorage.getItem(keyOf(setting)) ?? 'null'),
  Delete: (setting: string) => localStorage.removeItem(keyOf(setting)),

  /** Asks the member if need be. The callback gets the refused state, or the failure. */
  async FilePermissionsCheck(callback: (ok: boolean, error: unknown) => void) {
    let refusal: unknown = null
    try {
      if ((await filePermission.check()) !== 'granted') {
        const state = await filePermission.request()
        if (state !== 'granted') refusal = state
      }
    } catch (error) {
      refusal = error
    }
    callback(refusal === null, refusal)
  },
}
