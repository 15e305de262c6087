/*
 * Decides which discount providers and deals a member gets for the area they search. `offerOf`
 * filters deals by audience and then by location through `holds`, which tries a circle, then known
 * places, then a region. The places shown are gathered from the provider and the deals that
 * remain.
 */
import { filledGroups, usualSetRadius, type DiscountLocation } from '#contract/DiscountEditing'
import type { DiscountAffiliate } from '#contract/Discounts'
import type { Individual } from '#contract/Menu'
import { isFor } from '../data/audiences'
import { setsOf, type StoredAffiliate } from '../data/discounts'
import { places, shownPlace, type StoredPlace } from '../data/places'
import { nearestCity } from '../data/towns'
import { metresBetween, pointIn, pointOf, type Point } from '../tools/ground'

/** Where a member looks, and how many metres far. */
export interface Search {
  here: Point
  metres: number
}

export const reaches = ({ here, metres }: Search, place: StoredPlace) => metresBetween(here, pointOf(place)) <= metres

/**
 * The check for a filled group ID keeps a location without a group from matching all the places
 * that have none either.
 */
const placesOf = ({ ActivityWhitelistID, ActivityGroupID }: DiscountLocation) =>
  places.current.filter(
    (each) => each.ActivityWhitelistID === ActivityWhitelistID || (!!ActivityGroupID && each.ActivityGroupID === ActivityGroupID),
  )

function holds(set: DiscountLocation, search: Search) {
  const center = pointIn(set.Lat, set.Lng)
  // Two circles that touch are enough: a search of 5000 metres and a radius of 2000 match up to
  // 7000 metres apart. A radius of 0 is kept, and a missing one takes the usual.
  if (center) return metresBetween(search.here, center) <= search.metres + (set.Radius ?? usualSetRadius)
  if (!filledGroups(set).includes('region')) return placesOf(set).some((place) => reaches(search, place))
  const { name, state } = nearestCity(search.here)
  // A blank or missing entry fits anywhere; otherwise case and outer spaces are ignored.
  const fits = (given: string | null | undefined, own: string) => ['', own.toLowerCase()].includes(given?.trim().toLowerCase() ?? '')
  return fits(set.City, name) && fits(set.State, state) && fits(set.Country, 'US')
}

/** A provider as a member gets it, with the deals for their place and audience alone, and whether it has anything for them there. */
export function offerOf(stored: StoredAffiliate, member: Individual, search: Search, shows: (place: StoredPlace) => boolean) {
  const { DiscountAffiliateID, Name, ImageURL, AffiliateURL, AffiliateDescriptionHTML, DefaultInstructionsHTML, DiscountLocations } = stored
  const anyHolds = (sets: DiscountLocation[], withoutAny: boolean) => (sets.length ? sets.some((set) => holds(set, search)) : withoutAny)
  // A provider without locations counts as being everywhere, and a deal without its own follows
  // the provider.
  const isHere = anyHolds(DiscountLocations, true)
  const own = stored.Discounts.filter((deal) => isFor(member, 'Discount', deal.DiscountID!))
  const deals = own.filter((deal) => anyHolds(deal.DiscountLocations, isHere))
  // Uses the remaining deals, so a withheld deal adds no places. The set drops a place that
  // several locations share.
  const facilities = new Set(setsOf({ DiscountLocations, Discounts: deals }).flatMap(placesOf))
  const told: DiscountAffiliate = {
    DiscountAffiliateID,
    Name,
    ImageURL,
    AffiliateURL,
    AffiliateDescriptionHTML,
    ActivityWhitelists: [...facilities].filter(shows).map(shownPlace),
    Discounts: deals.map((deal) => ({
      Name: deal.Name,
      ImageURL: deal.ImageURL,
      DiscountURL: deal.DiscountURL,
      DiscountDescriptionHTML: deal.DiscountDescriptionHTML,
      InstructionsHTML: deal.InstructionsHTML || DefaultInstructionsHTML,
    })),
  }
  // A provider that is here stays listed when the member's deals are all elsewhere, or when it has
  // no deals at all. If it has deals but none for this audience, it is not listed.
  return { told, isListed: deals.length > 0 || (isHere && (own.length > 0 || !stored.Discounts.length)) }
}
