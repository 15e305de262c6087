import { navigation } from '#framework/navigation'
import { createAuthBox } from '../Auth/createAuthBox'
import { webWays } from './web'

/**
 * The brand's documents, and the agreement to them, after which the wanted screen opens. Who reads them is not asked to
 * sign in or to open the phone app.
 */
export default function DocumentsCtrl() {
  const { name, params } = navigation.current
  return createAuthBox({ ...webWays({ return: navigation.href(name, params) }), signOnByBrand: () => false, offerApp: () => {} })
}
