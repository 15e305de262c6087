/*
 * Finds the places with corporate rates near a point, nearest first, turns addresses into places,
 * and draws the star ratings as images. The search joins each deal with its place, then narrows by
 * title and distance. The images are registered as pages when the module loads.
 */
import { mayUse, notOffered } from '../accounts/products'
import { ok, refuse, type Answers } from '../server/answers'
import { corporateRates } from '../data/corporateRates'
import { places, shownPlace } from '../data/places'
import { findPlaces } from '../data/towns'
import { metresBetween, metresInMile, pointIn, pointOf } from '../tools/ground'
import { addPages } from '../pages/index'

/**
 * A deal whose place is not found gives an empty list, which flatMap drops.
 */
const facilities = () =>
  corporateRates.current.flatMap(({ ActivityWhitelistID, YelpData, ...deals }) => {
    const place = places.find(ActivityWhitelistID)
    return place ? { Whitelist: { ...shownPlace(place), YelpData }, ...deals } : []
  })

export const answers: Answers = {
  'CorporateRates\\GetFacilitiesWithCoords'({ lat, lng, rad, keywords }, call) {
    if (!mayUse(call, 'AllowDiscounts')) return refuse(notOffered)
    const here = pointIn(lat, lng)
    // Written as a negation so that a missing or unreadable radius is refused too: it becomes NaN,
    // which is not above 0.
    if (!here || !(Number(rad) > 0)) return refuse('This is no area to search in.')
    // Missing or blank keywords become an empty text, which is contained in any title, so they
    // exclude nothing.
    const found = facilities()
      .filter(({ Whitelist }) => Whitelist.Title!.toLowerCase().includes((keywords ?? '').trim().toLowerCase()))
      .map((facility) => ({ facility, miles: metresBetween(here, pointOf(facility.Whitelist)) / metresInMile }))
      .filter(({ miles }) => miles <= Number(rad))
    return ok(found.sort((one, other) => one.miles - other.miles).map(({ facility }) => facility))
  },

  'CorporateRates\\GeocodeFromAddress': ({ address }) => ok({ results: findPlaces(decodeURIComponent(address)) }),
}

/**
 * Draws a grey row of stars and over it an orange one, which the inner svg cuts off at its width.
 * Stars are 18 apart with their tips at 8, so a rating of 3.5 gives a width of 62, exactly the
 * middle of the fourth star.
 */
function stars(rating: number) {
  const row = [0, 1, 2, 3, 4]
    .map((place) => `M${place * 18 + 8} 0l2.4 5.3 5.6.6-4.2 3.9 1.2 5.7-5-2.9-5 2.9 1.2-5.7-4.2-3.9 5.6-.6z`)
    .join('')
  const data = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 88 16" width="88" height="16"><path fill="#dfe5df" d="${row}"/>
    <svg width="${rating * 18 - 1}"><path fill="#e08a00" d="${row}"/></svg></svg>`
  return { type: 'image/svg+xml', data }
}

/**
 * Eleven ratings from 0 to 5 in halves; the seventh half gives 3.5.
 */
const ratings = Array.from({ length: 11 }, (_, halves) => halves / 2)
// The paths end in .png although the answer is SVG; the type sent along tells the browser what it
// is.
addPages(Object.fromEntries(ratings.map((rating) => [`/common/img/yelp/large_${rating}.png`, () => stars(rating)])))
