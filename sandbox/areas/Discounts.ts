/*
 * Answers the calls of the discount directory: its categories, a search around a place, and the
 * details of one affiliate. Both calls that depend on a place go through placeOf, turn miles into
 * metres for an area, and let offerOf shape the affiliate for the individual of the call. They
 * send the place back as LocCookie, in the form that placeOf reads from cookies.loc on a later
 * call.
 */
import type { DiscountAffiliate } from '#contract/Discounts'
import { whileOffered } from '../accounts/products'
import { ok, refuse, type Call } from '../server/answers'
import { constants } from '../data/constants'
import { categoryByID, discountAffiliates, discountCategories } from '../data/discounts'
import { nearestCity, towns } from '../data/towns'
import { offerOf, reaches } from '../discounts/reach'
import { individual } from '../server/who'
import { metresInMile, pointIn } from '../tools/ground'
import { mentions } from '../tools/mentions'

/** Miles. */
const usualRadius = 25

/** The place that is asked for, or else that of the cookie, or else the member's home town; named after the nearest city. */
function placeOf({ lat, lng }: { lat?: number; lng?: number }, { cookies }: Call) {
  // The cookie is "latitude|longitude|name|state|US", as written below. Only the first two fields
  // are read back, so the NaN that a name parses to does no harm.
  const stored = cookies.loc?.split('|').map(Number.parseFloat) ?? []
  const here = pointIn(lat, lng) ?? pointIn(stored[0], stored[1]) ?? towns[0]!
  const { name, state } = nearestCity(here)
  return { here, LocCookie: [here.latitude, here.longitude, name, state, 'US'].join('|') }
}

/** A category and those above it. */
function lineOf(id: number | null | undefined): number[] {
  // Climbs by recursion until an id has no category. With category 12 under 3, and 3 at the top,
  // the result is [12, 3], the nearest first.
  const category = categoryByID(id)
  return category ? [category.DiscountCategoryID, ...lineOf(category.ParentDiscountCategoryID)] : []
}

const textsOf = ({ Name, AffiliateDescriptionHTML, Discounts = [] }: DiscountAffiliate) => [
  Name,
  AffiliateDescriptionHTML,
  ...Discounts.map((each) => each.Name),
]

export const answers = whileOffered('AllowDiscounts', {
  'Discounts\\GetDiscountCategories': () => ok({ DiscountCategories: discountCategories.current }),

  'Discounts\\GetDiscounts'(search, call) {
    const { categoryID, searchText, collectionType, radius = usualRadius } = search
    // Put as a negated range so that NaN, null and zero are refused too. A radius left out has
    // already become 25.
    if (!(radius > 0 && radius <= constants.DiscountLocation.MaxSearchDistance)) return refuse('We can not search that far.')
    const { here, LocCookie } = placeOf(search, call)
    const area = { here, metres: radius * metresInMile }
    // The chosen category is not applied here, since Categories below must name those of all hits.
    // Otherwise picking one category would empty the list of the others.
    const found = discountAffiliates.current
      .filter((each) => !collectionType || each.collections.includes(collectionType))
      .map((each) => ({
        ...offerOf(each, individual(call)!, area, (place) => reaches(area, place)),
        line: lineOf(each.DiscountCategoryID),
      }))
      .filter(({ told, isListed }) => isListed && mentions(searchText, ...textsOf(told)))
    // An affiliate matches a category anywhere in its line, so choosing 3 also finds one filed
    // under its child 12.
    return ok({
      DiscountAffiliates: found.filter(({ line }) => !categoryID || line.includes(categoryID)).map(({ told }) => told),
      Categories: [...new Set(found.flatMap(({ line }) => line))],
      LocCookie,
    })
  },

  'Discounts\\GetDiscountsForAffiliate'(asked, call) {
    const affiliate = discountAffiliates.find(asked.discountAffiliateID)
    if (!affiliate) return refuse('This discount is no longer offered.')
    const { here, LocCookie } = placeOf(asked, call)
    // This call knows no radius, and a reload must not lose a deal that the directory has found.
    const area = { here, metres: constants.DiscountLocation.MaxSearchDistance * metresInMile }
    return ok({ DiscountAffiliate: offerOf(affiliate, individual(call)!, area, () => true).told, LocCookie })
  },
})
