import { utility } from '#app/Utility'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'

/** Starts the app again on another server. The cookies stay: a server that doesn't know them asks for a sign-in. */
export async function restartOn(origin: string) {
  try {
    await Kestrova.LocalStorage.setItem('APIServerDomain', origin)
  } catch (error) {
    return utility.Error(error)
  }
  root.APIServerDomain = origin
  navigation.startAnew({ disableAnimate: true })
  service('MiniCache').Flush()
  navigation.replacePage(navigation.current.path)
}

/** From now on the app takes whichever version this host has, also an older one. */
export async function updateFrom(hostname: string) {
  try {
    await Kestrova.LocalStorage.setItem('ForceManifest', 'true')
    await Kestrova.LocalStorage.setItem('ManifestHostname', hostname)
    console.debug(await Object.assign(window.Loader, { hostname, forceManifest: true }).validateAndRetrieve())
  } catch (error) {
    utility.Error(error)
  }
}
