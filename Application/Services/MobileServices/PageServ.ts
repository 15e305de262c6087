import type { Params } from '#framework/navigation'

export interface PageServ {
  getDeviceIsInBackground(): boolean
  setDeviceIsInBackground(inBackground: boolean): void
  /** Shows the blinking check-in icon while a timed check-in is open. */
  CheckinHeaderIcon(): void
  BuildChromeIcons(): void
  /** Opens the state "app." and `page` afresh, with a new history unless it is the dashboard. */
  GoTo(page: string, params?: Params): void
}

declare module '#framework/modules' {
  interface Services {
    PageServ: PageServ
  }
}
