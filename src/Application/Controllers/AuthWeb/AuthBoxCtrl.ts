import { createAuthBox } from '../Auth/createAuthBox'
import { forgetActedAs } from '../MobileApp/forgetActedAs'
import { webWays } from './web'

/** The sign-in page. */
export default function AuthBoxCtrl() {
  forgetActedAs()
  return createAuthBox(webWays())
}
