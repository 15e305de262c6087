import { allRecords } from '../data/activityRecords'
import { corporateRates } from '../data/corporateRates'
import { discountAffiliates } from '../data/discounts'
import { atPlace, places, qrCodes, type StoredPlace } from '../data/places'

/** All that names the duplicate moves to the place that stays. */
export function merge(duplicate: StoredPlace, into: StoredPlace) {
  const namesIt = (each: { ActivityWhitelistID?: number | null }) => each.ActivityWhitelistID === duplicate.ActivityWhitelistID
  for (const activity of allRecords().filter(namesIt)) Object.assign(activity, { Title: into.Title }, atPlace(into))
  for (const each of [...qrCodes.current, ...corporateRates.current].filter(namesIt)) each.ActivityWhitelistID = into.ActivityWhitelistID
  for (const each of discountAffiliates.current)
    each.ActivityWhitelistIDs = each.ActivityWhitelistIDs.map((id) =>
      id === duplicate.ActivityWhitelistID ? into.ActivityWhitelistID : id,
    )
  places.remove(duplicate)
}
