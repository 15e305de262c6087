/*
 * Records one place search of a member together with its results. An accuracy that is missing or
 * not numeric is stored as 0. Of each place the single fields are copied, so renaming a place
 * later doesn't change what the search is shown to have found.
 */
import type { ParamsOf } from '#contract/endpoints'
import { activitySearches } from '../data/manualActivities'
import type { StoredPlace } from '../data/places'
import { moment } from '../tools/dates'

type Search = Pick<ParamsOf<'AddActivity\\GeoLocations'>, 'lat' | 'lng' | 'acc' | 'prov'>

/** Staff who review a check-in see what the member was offered. */
export const noteSearch = (EmployeeID: number, { lat, lng, acc, prov }: Search, found: StoredPlace[], DateAdded = moment(0)) =>
  void activitySearches.add({
    EmployeeID,
    DateAdded,
    Provider: prov,
    Accuracy: Number(acc) || 0,
    Latitude: lat,
    Longitude: lng,
    Results: found.map((place) => ({
      id: place.ActivityWhitelistID,
      name: place.Title,
      address: place.Address,
      city: place.City,
      state: place.State,
      zip: place.ZipCode,
      latitude: place.Latitude,
      longitude: place.Longitude,
    })),
  })
