/*
 * Loads what lies around a position for the map. `useVicinity` follows a marker and loads again
 * whenever it changes, while `useSurroundings` loads once for the given id and turns the answer
 * into pins.
 */
import { shallowRef, watch, type Ref } from 'vue'
import { metresBetween, milesBetween, positionOf } from '#app/Services/Maps/sight'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { LatLng } from '#contract/Places'
import { officeMark, searchMark, type Mark, type NearbyPlace } from './marks'

/** Keeps `nearby` to the whitelist's places around the marker, the nearest first. Without a marker there are none. */
export function useVicinity(marker: Ref<LatLng | undefined>, nearby: Ref<NearbyPlace[] | undefined>) {
  const vicinity = useLoad('Workstation\\WhitelistInVicinity', {
    // Read at the time of the load, so a marker has to be set before anyone calls it.
    params: () => marker.value!,
    mask: false,
    show(places) {
      // The distances start from the marker as it is when the answer arrives; if it has gone by
      // then, the answer is dropped and the list stays empty.
      const from = marker.value
      if (!from) return
      nearby.value = places
        .map((place) => ({
          ...place,
          distanceFromMarkerInMiles: milesBetween(from, positionOf(place)),
          distanceFromMarkerInMeters: metresBetween(from, positionOf(place)),
        }))
        .sort((one, other) => one.distanceFromMarkerInMeters - other.distanceFromMarkerInMeters)
    },
  })
  // `immediate` also covers a marker that is set from the start; without one the list becomes
  // empty at once instead of staying undefined.
  watch(marker, (at) => (at ? void vicinity.load() : (nearby.value = [])), { immediate: true })
  return vicinity
}

/** Where the member searched around a check-in, and where their organisation is. */
export function useSurroundings(id: number) {
  const marks = shallowRef<Mark[]>([])
  const load = useLoad('Workstation\\ManualActivitySurroundings', {
    params: () => ({ id }),
    mask: false,
    // `map` hands `officeMark` the index that it needs for its ids.
    show: ({ employeeActivitySearches, orgLocations }) =>
      (marks.value = [...employeeActivitySearches.map(searchMark), ...orgLocations.map(officeMark)]),
  })
  void load.load()
  return { marks, load }
}
