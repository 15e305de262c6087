import { createAuthBox } from '../AuthMobile/createAuthBox'
import { webWays } from './web'

/** The brand's documents: who reads them is not asked to sign in or to open the phone app. */
export default function DocumentsCtrl() {
  return createAuthBox({ ...webWays(), signOnByBrand: () => false, offerApp: () => {} })
}
