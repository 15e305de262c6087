import { inject, provide, type InjectionKey } from 'vue'
import { storeBrand } from '#app/Services/Branding/storedBrand'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { decode } from '#platform/cookies'
import { agreement } from './agreement'
import { createBox } from './box'
import { identifying } from './identify'
import { passwords } from './passwords'
import { signingUp } from './signUp'
import type { Ways } from './ways'

/**
 * Leads a visitor step by step to being a signed-in member. `authstep` names the step; the operations are those of the
 * steps' buttons.
 */
export function createAuthBox(ways: Ways) {
  const box = createBox()
  const { values } = box
  const operations = {
    ...identifying(box, ways),
    ...passwords(box, ways),
    ...signingUp(box, ways),
    ...agreement(box, ways),
    AuthBack() {
      box.toFirstStep()
      // A link with a reset code comes in without the brand.
      if (!root.branding) void start()
    },
    AuthRouteIn: (firsttime = false) => ways.routeIn(box, firsttime),
    OpenApp: (mark = false) => ways.openApp(box, mark),
    AuthHideLightbox: () => void (values.showLightbox = false),
    start,
  }
  const { reset, email } = stateParams<{ reset: string; email: string }>()
  const farewell = root.loginErrorMsg ?? ''
  // It is meant for the member who was just turned away, not for the next one.
  delete root.loginErrorMsg
  values.authbox.resetCode = reset ?? ''
  // A link that opened the phone app brings the address as it stood there.
  values.authbox.emailorid = decode(email ?? '')
  let linkWaits = !!reset
  if (reset && !ways.introduce) {
    // The box has its own mask; the one of the page's start would hide it.
    service('UI').HideMask()
    void followLink()
  } else void start()

  function followLink() {
    linkWaits = false
    return operations.AuthCheckResetCode(() => ways.offerApp(box))
  }

  /** Fetches the brand; without it there is no first step. */
  async function start() {
    values.errorMsg = farewell
    const reply = await service('UI').masked(() => ways.introduce?.(box) ?? service('UnifyAPI').Request('Auth\\AuthBranding', {}))
    const payload = reply?.payload
    values.startFailed = !reply?.success || !payload
    if (!reply?.success || !payload) return box.showFailure(reply)
    if (payload.branding) void storeBrand(payload.branding)
    box.setExtraScopes(payload)
    if (ways.signOnByBrand()) return
    if (linkWaits) return followLink()
    ways.offerApp(box)
    values.authstep = values.firstStep
    await operations.resume()
  }

  const authBox = Object.assign(values, operations)
  provide(key, authBox)
  return authBox
}

const key: InjectionKey<AuthBox> = Symbol('sign-in box')

/** The box of the screen around a component. */
export const useAuthBox = () => inject(key)!

export type AuthBox = ReturnType<typeof createAuthBox>
