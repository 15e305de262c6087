import { consequences, type ApiErrorParams } from '#app/Services/MobileUnifyAPI/failures'
import { isSaving, savesEntries } from '#app/Services/MobileUnifyAPI/saving'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { after } from '#framework/timers'
import { opensToAll } from './loginGuard'

/** The error screen loads the signed-in context again: what fails meanwhile must not open it once more. */
const undisturbed = ['app.error', 'app.addactivitydone']

/** A failed call leads to the error screen, a lost session to the log-in. */
export function leadFailedCalls() {
  const leadOn = (error: ApiErrorParams) => {
    if (service('PageServ').getDeviceIsInBackground() || undisturbed.includes(navigation.current.name)) return
    service('PageServ').GoTo('error', { ...error })
  }
  // A page that is left breaks off its calls. It has no time for this then, and so the way back leads to no error.
  consequences.failure = (error) => void after(0, () => leadOn(error))
  consequences.lostSession = (endpoint, given) => {
    const { path } = navigation.current
    const isKnown = !!root.RootData?.Individual
    const fate = savesEntries(endpoint, given) ? 'was not' : isSaving() && 'may not have been'
    // Every screen asks who is signed in. Where nobody need be, the answer changes nothing: an error stays to be read.
    const stays = !isKnown && opensToAll(path) && !path.includes('/login')
    if (!stays) service('MobileTransitions').LogOutComplete()
    if (isKnown && fate) service('UI').ShowAlert(`You have been signed out. What you sent last ${fate} saved.`)
  }
  consequences.upgrade = () => {
    // The upgrade screen's own calls get the same answer.
    if (navigation.current.name !== 'app.upgrade') void navigation.go('app.upgrade', {}, { reload: true })
  }
}
