import { consequences } from '#app/Services/MobileUnifyAPI/failures'
import { isSaving, savesEntries } from '#app/Services/MobileUnifyAPI/saving'
import type { EndpointName } from '#contract/endpoints'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { someScreenHoldsEntries } from '#framework/screens'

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

const refusal = (message: string) => ({ success: false, IsAuthenticated: false, message })
const signedOut = refusal('You have been signed out. Sign in in another window, then save again.')
const unknownPerson = refusal("It isn't known yet who is signed in. Sign in in another window, then save again.")

/**
 * What a lost session leads to would take away what was typed: where that may be, the page stays until somebody has signed in
 * elsewhere or goes on to another screen, and calls are refused.
 */
function whenSessionIsLost(leave: () => void | Promise<never>) {
  let stays = false
  const keepsPage = (endpoint: EndpointName, given: object) =>
    (stays ||= savesEntries(endpoint, given) || isSaving() || someScreenHoldsEntries())
  consequences.foundSession = () => void (stays = false)
  on('viewEnter', () => (stays = false))
  consequences.unknownPerson = (endpoint, given) => (keepsPage(endpoint, given) ? unknownPerson : undefined)
  consequences.lostSession = (endpoint, given) => {
    if (navigation.current.path.startsWith('/login')) return
    return keepsPage(endpoint, given) ? signedOut : leave()
  }
}

/** The page would come back for one's own organisation: a sign-in forgets for whom its person acted. */
const actsForOther = () => (root.RootData ? root.RootData.Individual?.SpoofedByAdmin : service('KvCookies').get('ai'))

/** The log-in page knows the way back. */
export const leadToLogin = () =>
  whenSessionIsLost(() => {
    const { name, params, path } = navigation.current
    const wayBack = `?return=${encodeURIComponent(navigation.href(name, params) ?? path)}`
    navigation.openPage(`/login${actsForOther() ? '' : wayBack}`)
    // The call doesn't end, so that nobody tells of a failure while the page goes.
    return new Promise<never>(() => {})
  })

/** The api pages have no sign-in of their own: they say that one is needed. */
export const askForSignIn = () => whenSessionIsLost(() => void (root.needsSignIn = true))
