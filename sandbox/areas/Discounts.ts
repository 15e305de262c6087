import type { DiscountAffiliate } from '#contract/Discounts'
import { whileOffered } from '../accounts/products'
import { ok, refuse, type Call } from '../server/answers'
import { constants } from '../data/constants'
import { discountAffiliates, discountCategories, type StoredAffiliate } from '../data/discounts'
import { places, shownPlace } from '../data/places'
import { nearestCity, towns } from '../data/towns'
import { metresBetween, metresInMile, pointIn, pointOf } from '../tools/ground'
import { mentions } from '../tools/mentions'

/** Miles. */
const usualRadius = 25

/** The place that is asked for, or else that of the cookie, or else the member's home town; named after the nearest city. */
function placeOf({ lat, lng }: { lat?: number; lng?: number }, { cookies }: Call) {
  const stored = cookies.loc?.split('|').map(Number.parseFloat) ?? []
  const here = pointIn(lat, lng) ?? pointIn(stored[0], stored[1]) ?? towns[0]!
  const { name, state } = nearestCity(here)
  return { here, LocCookie: [here.latitude, here.longitude, name, state, 'US'].join('|') }
}

/** A category and those above it. */
function lineOf(id: number | null | undefined): number[] {
  const category = discountCategories.current.find(({ DiscountCategoryID }) => DiscountCategoryID === id)
  return category ? [category.DiscountCategoryID, ...lineOf(category.ParentDiscountCategoryID)] : []
}

const told = ({
  DiscountAffiliateID,
  Name,
  ImageURL,
  AffiliateURL,
  AffiliateDescriptionHTML,
  ActivityWhitelistIDs,
  Discounts,
}: StoredAffiliate): DiscountAffiliate => ({
  DiscountAffiliateID,
  Name,
  ImageURL,
  AffiliateURL,
  AffiliateDescriptionHTML,
  ActivityWhitelists: ActivityWhitelistIDs.flatMap((id) => places.find(id) ?? []).map(shownPlace),
  Discounts,
})

const textsOf = ({ Name, AffiliateDescriptionHTML, Discounts = [] }: StoredAffiliate) => [
  Name,
  AffiliateDescriptionHTML,
  ...Discounts.map((each) => each.Name),
]

export const answers = whileOffered('AllowDiscounts', {
  'Discounts\\GetDiscountCategories': () => ok({ DiscountCategories: discountCategories.current }),

  'Discounts\\GetDiscounts'(search, call) {
    const { categoryID, searchText, collectionType, radius = usualRadius } = search
    if (!(radius > 0 && radius <= constants.DiscountLocation.MaxSearchDistance)) return refuse('We can not search that far.')
    const { here, LocCookie } = placeOf(search, call)
    const around = discountAffiliates.current.flatMap((affiliate) => {
      const all = affiliate.ActivityWhitelistIDs.flatMap((id) => places.find(id) ?? [])
      const near = all.filter((facility) => metresBetween(here, pointOf(facility)) <= radius * metresInMile)
      return near.length || !all.length ? { ...affiliate, ActivityWhitelistIDs: near.map((each) => each.ActivityWhitelistID) } : []
    })
    const found = around.filter(
      (each) => mentions(searchText, ...textsOf(each)) && (!collectionType || each.collections.includes(collectionType)),
    )
    return ok({
      DiscountAffiliates: found.filter((each) => !categoryID || lineOf(each.DiscountCategoryID).includes(categoryID)).map(told),
      Categories: [...new Set(found.flatMap((each) => lineOf(each.DiscountCategoryID)))],
      LocCookie,
    })
  },

  'Discounts\\GetDiscountsForAffiliate'(asked, call) {
    const affiliate = discountAffiliates.current.find(
      ({ DiscountAffiliateID }) => DiscountAffiliateID === Number(asked.discountAffiliateID),
    )
    return affiliate
      ? ok({ DiscountAffiliate: told(affiliate), LocCookie: placeOf(asked, call).LocCookie })
      : refuse('This discount is no longer offered.')
  },
})
