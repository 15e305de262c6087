/*
 * Makes the sample gyms with corporate rates, by crossing the list of cities with one list of
 * gyms. A gym's place in its list decides its prices, rating, picture and kinds of deal, so the
 * same gym looks alike in each city, and reordering the list reshuffles the cases.
 */
import type { CorporateRateFacility, KestrovaDeal, YelpDeal, YelpListing } from '#contract/CorporateRates'
import { posterUrl } from '../pages/poster'
import { remembered } from '../server/state'
import { cities, facilityIn } from './towns'

interface StoredRate extends Omit<CorporateRateFacility, 'Whitelist'> {
  ActivityWhitelistID: number
  YelpData?: YelpListing
}

/**
 * At most ten fit: the numbers below leave ten to a city, so the fourth gym of the second city is
 * 1013, but an eleventh in the first would take 1010 from the second.
 */
const gyms = [
  ['Ironwood Fitness', 'fitness_center'],
  ['Summit Athletic Club', 'sports_tennis'],
  ['Still Water Yoga', 'self_improvement'],
  ['Corner Boxing', 'sports_mma'],
  ['Blue Lane Aquatics', 'pool'],
  ['Cadence Indoor Cycling and Strength', 'directions_bike'],
  ['Oar House Rowing', 'rowing'],
  ['Barre None', 'sports_gymnastics'],
] as const

const ownDeal = (Name: string, index: number, LogoFileName: string): KestrovaDeal => ({
  Name,
  LogoFileName,
  GymDescription: '<p>Open seven days a week, with showers, lockers and <b>classes included</b>.</p>',
  Rate: `<p>$${29 + index * 4} a month instead of $${45 + index * 5}, with no joining fee.</p>`,
  Instructions:
    '<p><a href="https://gyms.example/join">Sign up online</a>, or bring <a href="https://gyms.example/form.pdf?employer=1&amp;year=2">this form</a> to the front desk.</p>',
})

/**
 * The voucher costs half its worth: $45 for $90 at index 5.
 */
const yelpDeal = (index: number, image_url: string): YelpDeal => ({
  title: `$${20 + index * 5} for $${40 + index * 10}`,
  image_url,
  what_you_get: `A voucher worth $${40 + index * 10}, good for classes and day passes.`,
  important_restrictions: index % 2 ? 'New customers only.' : '',
  additional_restrictions: 'One voucher a person. Not valid with other offers.',
  options: [{ is_quantity_limited: index % 2 === 0, remaining_count: 12, purchase_url: 'https://reviews.example/deals' }],
})

/** The same gyms in every city but the last: with our rate, with a deal of the review service, or with both. */
export const corporateRates = remembered(() =>
  cities.slice(0, -1).flatMap((city, town) =>
    gyms.map(([name, symbol], index): StoredRate => {
      // Steps by 47 and wraps at 360: index 6 gives 377, hence 17.
      const picture = posterUrl(symbol, (95 + index * 47) % 360)
      // Ratings fall by halves from 5 and start again after four gyms; the sixth has none, to show
      // a listing without one.
      const listing = { image_url: picture, rating: index === 5 ? undefined : 5 - (index % 4) / 2, url: 'https://reviews.example/gyms' }
      return {
        ActivityWhitelistID: facilityIn(city, 1000 + town * 10 + index, name),
        YelpData: index % 4 === 3 ? undefined : listing,
        KestrovaDeal: index % 3 === 2 ? undefined : ownDeal(name, index, index === 7 ? '' : picture),
        YelpDeals: index % 3 === 1 || index % 4 === 3 ? undefined : [yelpDeal(index, picture)],
      }
    }),
  ),
)
