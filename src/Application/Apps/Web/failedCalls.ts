import { consequences } from '#app/Services/MobileUnifyAPI/failures'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'

declare module '#framework/root' {
  interface Root {
    /** The server knows nobody behind an api page. */
    needsSignIn?: boolean
  }
}

/** A failed call is told in a message; several together in one. */
export function tellFailedCalls() {
  let telling = false
  consequences.failure = ({ opt }) => {
    if (telling) return
    telling = true
    const [title, text] =
      opt === 'timeout'
        ? ['Your connection timed out', "Please check that you're connected to the internet and try again."]
        : ['An error has occurred', 'Please try again.']
    service('UI').ShowAlert(text, title, () => (telling = false))
  }
}

/** A lost session leads to the log-in page, which knows the way back. */
export function leadToLogin() {
  consequences.lostSession = () => {
    const { name, params, path } = navigation.current
    if (path.startsWith('/login')) return
    navigation.openPage(`/login?return=${encodeURIComponent(navigation.href(name, params) ?? path)}`)
    // The call doesn't end, so that nobody tells of a failure while the page goes.
    return new Promise<never>(() => {})
  }
}

/** The api pages have no sign-in of their own: they say that one is needed. */
export function askForSignIn() {
  consequences.lostSession = () => void (root.needsSignIn = true)
}
