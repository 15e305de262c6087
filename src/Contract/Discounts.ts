import type { ActivityWhitelist } from './AddActivity'

export interface DiscountCategory {
  DiscountCategoryID: number
  /** Nothing at the top. */
  ParentDiscountCategoryID?: number | null
  Name: string
  ImageURL?: string | null
}

export interface Discount {
  Name: string
  ImageURL?: string | null
  DiscountURL?: string | null
  DiscountDescriptionHTML?: string
  InstructionsHTML?: string
}

/** A provider of discounts. */
export interface DiscountAffiliate {
  DiscountAffiliateID: number
  Name: string
  ImageURL?: string | null
  AffiliateURL?: string | null
  AffiliateDescriptionHTML?: string
  ActivityWhitelists?: ActivityWhitelist[]
  Discounts?: Discount[]
}

/** Latitude, longitude, city, state and country, joined by "|"; after a move of the map only the first two. */
export type LocCookie = string

export interface DiscountSearch {
  categoryID?: number | null
  searchText: string
  collectionType: string | null
  lat?: number
  lng?: number
  /** Miles. */
  radius?: number
}

declare module './endpoints' {
  interface Endpoints {
    'Discounts\\GetDiscountCategories': { params: object; payload: { DiscountCategories: DiscountCategory[] } }
    /** `Categories`: the ids of those that have discounts. */
    'Discounts\\GetDiscounts': {
      params: DiscountSearch
      payload: { DiscountAffiliates: DiscountAffiliate[]; Categories: number[]; LocCookie?: LocCookie }
    }
    'Discounts\\GetDiscountsForAffiliate': {
      params: { discountAffiliateID: number | string; lat?: number; lng?: number }
      payload: { DiscountAffiliate: DiscountAffiliate; LocCookie?: LocCookie }
    }
  }
}
