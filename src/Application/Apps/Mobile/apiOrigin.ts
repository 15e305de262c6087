import { utility } from '#app/Utility'
import { root } from '#framework/root'
import { settings } from '#settings'

/** Sets the origin of the server's API: the stored one, which staff may have chosen, or the build's. False when the store fails. */
export async function installApiOrigin() {
  root.APIServerDomain ??= settings.apiOrigin
  try {
    const origin = (await Kestrova.LocalStorage.getItem('APIServerDomain')) ?? settings.apiOrigin
    await Kestrova.LocalStorage.setItem('APIServerDomain', origin)
    root.APIServerDomain = origin
    return true
  } catch (error) {
    utility.Error(error)
    return false
  }
}
