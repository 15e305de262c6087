import { consequences } from '#app/Services/MobileUnifyAPI/failures'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'

/** The error screen loads the signed-in context again: what fails meanwhile must not open it once more. */
const undisturbed = ['app.error', 'app.addactivitydone']

/** A failed call leads to the error screen, a lost session to the log-in. */
export function leadFailedCalls() {
  consequences.failure = (error) => {
    if (service('PageServ').getDeviceIsInBackground() || undisturbed.includes(navigation.current.name)) return
    service('PageServ').GoTo('error', { ...error })
  }
  consequences.lostSession = () => {
    // Where a sign-in itself has failed, nobody is signed in: the error stays to be read.
    if (navigation.current.name === 'app.error' && !root.RootData?.Individual) return
    service('MobileTransitions').LogOutComplete()
  }
  consequences.upgrade = () => void navigation.go('app.upgrade')
}
