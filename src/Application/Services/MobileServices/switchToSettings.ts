import { utility } from '#app/Utility'
import { service } from '#framework/modules'
import { appSettings } from '#platform/app-settings'

/** `missing` says which permission there isn't. */
export const offerSettings = (missing: string) =>
  service('UI').Confirm(
    `${missing} You must enable it in your app settings. Open the settings now?`,
    'Need Permission',
    () => void switchToSettings(),
  )

/** Opens the app's page in the device's settings, or says that the member has to. */
export async function switchToSettings() {
  try {
    await appSettings.open()
  } catch (error) {
    utility.Error(error)
    service('UI').ShowAlert(
      'We were unable to switch to your Settings screen. Please open the Settings app so that you can do this manually.',
    )
  }
}
