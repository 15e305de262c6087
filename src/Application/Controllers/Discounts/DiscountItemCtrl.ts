/*
 * Shows one provider, either handed over by the route or loaded by its id around the member's
 * place. A saved change to the discounts refreshes it.
 */
import { reactive } from 'vue'
import type { DiscountAffiliate } from '#contract/Discounts'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { on } from '#framework/events'
import { stateParams } from '#framework/screens'
import { CommonDiscountCtrl } from './CommonDiscountCtrl'

/** One provider with its facilities and deals: as the directory hands it over, or else by its id. */
export default function DiscountItemCtrl() {
  const { discountAffiliateID = '', discountAffiliate } = stateParams<{
    discountAffiliateID: string
    discountAffiliate: DiscountAffiliate | null
  }>()
  const place = CommonDiscountCtrl()
  const record: Load = useLoad('Discounts\\GetDiscountsForAffiliate', {
    errorScreen: true,
    // The cookie is read again for each request, as another screen may have changed the place
    // since.
    params() {
      place.setLocationScope()
      return { discountAffiliateID, ...place.center }
    },
    cacheSeconds: 600,
    mask: '#discount-affiliate',
    isShown: () => !!screen.discountAffiliate,
    show(payload) {
      screen.discountAffiliate = payload?.DiscountAffiliate
      place.saveLocation(payload?.LocCookie)
    },
  })
  const screen = reactive({ discountAffiliate: discountAffiliate ?? undefined, place, record })

  place.setLocationScope()
  // Spares the first load when the provider came with the route. The flag is used up by the first
  // context, so the next one loads the record by its id.
  let isHandedOver = !!discountAffiliate
  onContext(() => {
    if (!isHandedOver) void record.load()
    isHandedOver = false
  })
  on('discountsChanged', record.refresh)
  return screen
}
