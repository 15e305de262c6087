import { navigation } from '#framework/navigation'
import { stateParams } from '#framework/screens'
import { isRevisited } from '#platform/browser'
import { personNote } from '#platform/person-note'
import { createAuthBox } from '../Auth/createAuthBox'
import type { Ways } from '../Auth/ways'
import { forgetActedAs } from '../MobileApp/forgetActedAs'
import { pathAfterSignIn } from './pathAfterSignIn'
import { webWays, type SignInParams } from './web'

/** The sign-in page; an organisation's own goes some ways of its own. */
export default function AuthBoxCtrl(own: Partial<Ways> = {}) {
  const params = stateParams<SignInParams>()
  const ways = { ...webWays(params), ...own }
  // Back has led here from beyond a sign-in.
  if (isRevisited() && personNote.namesSomebody()) {
    navigation.replacePage(pathAfterSignIn(params.return, false))
    return createAuthBox({ ...ways, signOnByBrand: () => true })
  }
  forgetActedAs()
  return createAuthBox(ways)
}
