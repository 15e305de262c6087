import { navigation, type Params } from '#framework/navigation'
import { isState } from '#framework/states'
import { utility } from '#app/Utility'
import { refreshActivityInProgress } from './checkinIcon'

export interface PageServ {
  getDeviceIsInBackground(): boolean
  setDeviceIsInBackground(inBackground: boolean): void
  /** Shows the blinking check-in icon while a timed check-in is open. */
  CheckinHeaderIcon(): void
  BuildChromeIcons(): void
  /** Opens the state "app." and `page` afresh, with a new history unless it is the dashboard. */
  GoTo(page: string, params?: Params): void | Promise<void>
}

declare module '#framework/modules' {
  interface Services {
    PageServ: PageServ
  }
}

export function createPageServ(): PageServ {
  let inBackground = false
  return {
    getDeviceIsInBackground: () => inBackground,
    setDeviceIsInBackground(now) {
      inBackground = now === true
    },
    CheckinHeaderIcon: () => void refreshActivityInProgress(),
    BuildChromeIcons: () => void refreshActivityInProgress(),
    GoTo(page, params) {
      const state = `app.${page}`
      if (!isState(state)) return utility.Error(`There is no page ${page}.`, { page })
      const options = { reload: true, startsAnew: page !== 'dashboard' }
      return navigation.go(state, params, options).catch((error: unknown) => utility.Error(error, { page }))
    },
  }
}
