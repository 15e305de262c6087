/// <reference types="google.maps" />
import type { FoundPlace, Place } from '#contract/Places'
import type { Maps } from './maps'

/**
 * All that is asked for a chosen suggestion; a search of businesses asks for `fields`, which adds
 * to these.
 */
const addressFields = ['addressComponents', 'formattedAddress', 'location']
const fields = [...addressFields, 'id', 'displayName', 'types', 'photos']
const nearbyMetres = 500

/**
 * Brings a place into the snake-case form of the contract. Missing names become empty strings, and
 * a missing address or location stays undefined.
 */
const asPlace = ({ addressComponents, formattedAddress, location }: google.maps.places.Place): Place => ({
  address_components: addressComponents?.map(({ longText, shortText, types }) => ({
    long_name: longText ?? '',
    short_name: shortText ?? '',
    types,
  })),
  formatted_address: formattedAddress ?? undefined,
  geometry: { location: location?.toJSON() },
})

/**
 * Places without a location are dropped first, and the `!` below relies on that.
 */
const asBusinesses = ({ places }: { places: google.maps.places.Place[] }) =>
  places
    .filter(({ location }) => location)
    .map((place): FoundPlace => ({
      ...asPlace(place),
      place_id: place.id,
      name: place.displayName ?? '',
      vicinity: place.formattedAddress ?? '',
      types: place.types ?? [],
      photos: place.photos?.map((photo) => photo.getURI({ maxWidth: 240 })) ?? [],
      geometry: { location: place.location!.toJSON() },
    }))

/**
 * `google.maps` is read inside the methods and not at the top, because it isn't there until the
 * script has loaded.
 */
export const googlePlaces: Omit<Maps, 'draw'> = {
  /** The provider bills all the questions of one token as one, up to the place that is chosen. */
  searchPlaces() {
    const { AutocompleteSessionToken, AutocompleteSuggestion } = google.maps.places
    let sessionToken = new AutocompleteSessionToken()

    async function choose(found: google.maps.places.PlacePrediction) {
      // Renewed before the wait, so that a question asked while the details load already counts
      // towards the next choice.
      sessionToken = new AutocompleteSessionToken()
      const place = found.toPlace()
      await place.fetchFields({ fields: addressFields })
      return asPlace(place)
    }

    return async (input, locationRestriction) => {
      const { suggestions } = await AutocompleteSuggestion.fetchAutocompleteSuggestions({ input, sessionToken, locationRestriction })
      // A suggestion without a place prediction is left out. The details of the others are fetched
      // only when `place` is called.
      return suggestions.flatMap(({ placePrediction: found }) => (found ? { label: found.text.text, place: () => choose(found) } : []))
    }
  },

  findBusinesses: (textQuery, locationRestriction) =>
    google.maps.places.Place.searchByText({ textQuery, locationRestriction, fields }).then(asBusinesses),

  businessesNear(center) {
    const { Place, SearchNearbyRankPreference } = google.maps.places
    const locationRestriction = { center, radius: nearbyMetres }
    // Looks no further than `nearbyMetres` around the centre.
    return Place.searchNearby({ locationRestriction, rankPreference: SearchNearbyRankPreference.DISTANCE, fields }).then(asBusinesses)
  },

  async addressAt(location) {
    const { results } = await new google.maps.Geocoder().geocode({ location })
    // The geometry is the position that was asked about, not that of the address found. Without a
    // result the address fields are undefined.
    return { address_components: results[0]?.address_components, formatted_address: results[0]?.formatted_address, geometry: { location } }
  },
}
