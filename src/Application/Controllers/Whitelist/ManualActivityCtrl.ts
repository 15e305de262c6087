/*
 * Drives the screen on which staff decide about one manual check-in. `useCase` holds the record
 * and sends the decision; this controller adds the movable marker, the places nearby and the ways
 * to decide. The third way leads to the editor of places, which gets the check-in along and
 * credits it after saving.
 */
import { reactive } from 'vue'
import { openItem, useItemPlace } from '#app/Controllers/Workstation/places'
import { useCase } from '#app/Controllers/Workstation/useCase'
import { fieldsOf, type Address } from '#app/Directives/WorkstationMap/address'
import type { MapControl } from '#app/Directives/WorkstationMap/control'
import type { NearbyPlace } from '#app/Directives/WorkstationMap/marks'
import { copyOf } from '#app/Services/Forms/changes'
import { positionAt } from '#app/Services/Maps/sight'
import { sameVisitSeconds, type ActivityBeside } from '#contract/ManualActivities'
import type { FromReview } from './association'

export default function ManualActivityCtrl() {
  const { autoProgress } = useItemPlace()
  // The check-in's position is evidence: a drag moves this copy, from which the distances are measured.
  const marker = reactive({ lat: null as number | null, lng: null as number | null })
  const mapCtrl = reactive<MapControl>({})

  const review = useCase('ManualActivity', {
    permission: 'kestrova-workstation-whitelist',
    // Only null is undecided; false is a decision as well.
    isDecided: ({ Approved }) => Approved !== null,
    changes: ['activitiesChanged'],
    // Fills the marker only while it is null, so that showing the record again doesn't undo a
    // drag.
    show({ Latitude, Longitude }) {
      marker.lat ??= Latitude
      marker.lng ??= Longitude
    },
  })

  return reactive({
    review,
    marker,
    mapCtrl,
    whitelistItemsInVicinity: undefined as NearbyPlace[] | undefined,
    get nearbyLocationsDisabled() {
      return !!mapCtrl.vicinity?.loading
    },

    // Holds only for an open case without a credited activity, and the gap in seconds must be
    // strictly below the limit.
    mayBeSameVisit: (entry: ActivityBeside) =>
      review.isOpen && !review.record!.CreditedEmployeeActivity && entry.absSecsFromManualActivity < sameVisitSeconds,

    approveActivity: ({ ActivityWhitelistID }: NearbyPlace) => review.acceptWorkload({ ActivityWhitelistID }),

    // Without a code nothing is sent. The activity beside it goes along only if one was given.
    rejectActivity(code: string | undefined, entry?: ActivityBeside) {
      if (code) void review.rejectWorkload(code, entry && { EmployeeActivityID: entry.EmployeeActivityID })
    },

    // A chosen address fills the new place; otherwise the check-in's own position does, if it has
    // a usable one. Once the case is decided the check-in is not handed over, so the editor then
    // just saves a place.
    onAddNewWhitelistItem(address?: Address) {
      const checkin = copyOf({ ...review.record!, EmployeeActivities: [] })
      const position = positionAt(checkin.Latitude, checkin.Longitude)
      return openItem('whitelist.item', 'new', {
        startsWith: {
          Title: checkin.Title,
          ...(address ? fieldsOf(address) : position && { Latitude: position.lat, Longitude: position.lng }),
        },
        ...(review.isOpen && { associateWithManualActivity: checkin, reviewProgresses: autoProgress }),
      } satisfies FromReview)
    },
  })
}
