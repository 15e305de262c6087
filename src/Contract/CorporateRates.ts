/*
 * Describes a search for facilities with special rates: one call turns an address into places, the
 * other takes a latitude, a longitude and a radius and gives facilities. In a facility only the
 * whitelist entry is certain; either kind of deal may be missing.
 */
import type { ActivityWhitelist } from './AddActivity'
import type { Place } from './Places'

/** The program's own rate at a facility. The last three are markup. */
export interface KestrovaDeal {
  Name: string
  LogoFileName?: string
  GymDescription?: string
  Rate?: string
  Instructions?: string
}

/** The review service's own names. */
export interface YelpListing {
  image_url?: string
  rating?: number
  url?: string
  location?: { display_address?: string[] }
}

export interface YelpDeal {
  title: string
  image_url?: string
  what_you_get?: string
  important_restrictions?: string
  additional_restrictions?: string
  options?: { is_quantity_limited?: boolean; remaining_count?: number; purchase_url?: string }[]
}

export interface CorporateRateFacility {
  /**
   * The listing hangs on the whitelist entry, while the deals stand beside it.
   */
  Whitelist: ActivityWhitelist & { YelpData?: YelpListing }
  KestrovaDeal?: KestrovaDeal
  YelpDeals?: YelpDeal[]
}

declare module './endpoints' {
  interface Endpoints {
    /** `rad`: miles. */
    'CorporateRates\\GetFacilitiesWithCoords': {
      /**
       * `cat` has the literal type 0, so any other number fails to compile.
       */
      params: { lat: number; lng: number; rad: string | number; cat: 0; keywords: string }
      payload: CorporateRateFacility[]
    }
    /** `address` is percent-encoded. */
    'CorporateRates\\GeocodeFromAddress': { params: { address: string }; payload: { results?: Place[] } }
  }
}
