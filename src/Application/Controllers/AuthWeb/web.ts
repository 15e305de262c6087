import { doubtPerson } from '#app/Services/MobileUnifyAPI/person'
import { isAppScheme } from '#app/Utility/addresses'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { after } from '#framework/timers'
import { decode } from '#platform/cookies'
import type { Box } from '../Auth/box'
import { handlerPath, type Ways } from '../Auth/ways'
import { pathAfterSignIn } from './pathAfterSignIn'

/** What the sign-in page's address may say. */
export interface SignInParams {
  /** A path of this site to go to after the sign-in. */
  return?: string
  /** "sso": the visitor comes back from the identity provider to give missing details. */
  from?: string
  reset?: string
  email?: string
  /** The phone app has been tried already. */
  popped?: string
}

/** The web's box: providers' pages replace it, and the browser goes on to the console after the sign-in. */
export function webWays(params: SignInParams = stateParams<SignInParams>()): Ways {
  const comesBack = params.from === 'sso'
  /** Others at the same computer have yet to go to the provider. */
  const hasComeBack = ({ values }: Box) => comesBack && values.authbox.emailorid === decode(params.email ?? '')

  /** Hands over to the brand's phone app; `mark` loads the page once more, which also ends a failed hand-over. */
  function openApp({ values }: Box, mark = false) {
    const scheme = root.branding?.AppScheme ?? ''
    if (isAppScheme(scheme)) navigation.openPage(`${scheme}://${pathInApp(values.resetEmail || values.authbox.emailorid)}`)
    if (mark && !params.popped) after(100, () => void navigation.openPage(navigation.href('login', { ...params, popped: 1 })!))
  }

  function pathInApp(email: string) {
    if (params.return === '/my-challenges') return 'challenges'
    if (!params.reset) return ''
    return `login?reset=${encodeURIComponent(params.reset)}${email && `&email=${encodeURIComponent(email)}`}`
  }

  return {
    openApp,

    signOnByBrand() {
      const { AuthSourceID, AuthSource } = root.branding ?? {}
      if (comesBack || !AuthSourceID || !AuthSource?.Outbound) return false
      service('UI').ShowMask()
      doubtPerson()
      navigation.openPage(handlerPath('webapp', AuthSource))
      return true
    },

    offerApp(box) {
      const { GooglePlayUrl, ITunesUrl } = root.branding ?? {}
      const onAndroid = !!GooglePlayUrl && /android/i.test(navigator.userAgent)
      const onIOS = !!ITunesUrl && /iphone|ipad|ipod/i.test(navigator.userAgent)
      if (!onAndroid && !onIOS) return
      box.values.showOpenApp = true
      box.values.showLightbox = onAndroid
      openApp(box, true)
    },

    staysHere: (box) => hasComeBack(box) || (!!box.values.individual && !!box.values.authSource.ActivationUrl),

    signOn({ values }, identified) {
      const address = handlerPath('webapp', values.authSource, { ...identified, typed: values.authbox.emailorid })
      if (!values.authSource.IFramable) return navigation.openPage(address, window.top!)
      values.ssoUrl = address
      values.authstep = 'sso'
    },

    openPage: (address) => navigation.openPage(address),

    routeIn(box, firsttime) {
      const ui = service('UI')
      ui.ShowMask()
      // The browser may keep the page for its Back button, and the next person at it must not find the password.
      const leave = () => {
        box.toFirstStep()
        box.release()
        ui.HideMask()
      }
      window.addEventListener('pagehide', leave, { once: true })
      after(100, () => navigation.replacePage(pathAfterSignIn(params.return, firsttime)))
    },
  }
}
