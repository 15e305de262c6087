/*
 * Keeps the member's place in step with the loc cookie, which is how it passes from one screen to
 * another.
 */
import { reactive } from 'vue'
import type { LocCookie } from '#contract/Discounts'
import type { LatLng } from '#contract/Places'
import { service } from '#framework/modules'
import { readLocCookie, type Loc } from './location'

/** What both screens of discounts know of the member's place. */
export function CommonDiscountCtrl() {
  const place = reactive({
    loc: undefined as Loc | undefined,
    get center(): LatLng | undefined {
      return place.loc && { lat: place.loc.Lat, lng: place.loc.Lng }
    },
    setLocationScope() {
      const text = service('KvCookies').get('loc')
      // The former place is handed in because the text holds no radius and may lack a name; both
      // are then kept.
      if (text) place.loc = readLocCookie(text, place.loc)
    },
    saveLocation(text: LocCookie | undefined) {
      if (!text) return
      service('KvCookies').put('loc', text)
      place.setLocationScope()
    },
  })
  return place
}
