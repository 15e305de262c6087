/*
 * Opens the app's own page in the system settings, and rejects when the plugin reports that it did
 * not open.
 */
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings'
import type { AppSettings } from '../app-settings'

const appSettings: AppSettings = {
  async open() {
    const { status } = await NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })
    if (!status) throw new Error('The system settings did not open.')
  },
}
export default appSettings
