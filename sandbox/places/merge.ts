/*
 * Folds one place into another: activities take over the title and place fields of the one that
 * stays, while QR codes, corporate rates and discount sets change only their ID.
 */
import { allRecords } from '../data/activityRecords'
import { corporateRates } from '../data/corporateRates'
import { discountAffiliates, setsOf } from '../data/discounts'
import { atPlace, places, qrCodes, type StoredPlace } from '../data/places'

/** All that names the duplicate moves to the place that stays. */
export function merge(duplicate: StoredPlace, into: StoredPlace) {
  const namesIt = (each: { ActivityWhitelistID?: number | null }) => each.ActivityWhitelistID === duplicate.ActivityWhitelistID
  for (const activity of allRecords().filter(namesIt)) Object.assign(activity, { Title: into.Title }, atPlace(into))
  const others = [...qrCodes.current, ...corporateRates.current, ...discountAffiliates.current.flatMap(setsOf)]
  for (const each of others.filter(namesIt)) each.ActivityWhitelistID = into.ActivityWhitelistID
  // Removed last, once the records found have been moved.
  places.remove(duplicate)
}
