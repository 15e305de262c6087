/*
 * Turns places, whitelist records, searches, offices and a single address into pins for the map.
 * Each builder puts its source record on the pin under a member of its own, so that the window can
 * tell from the member that is set what to show.
 */
import { dotIcon } from '#app/Services/Maps/handle'
import type { Pin, PinIcon } from '#app/Services/Maps/maps'
import { positionOf } from '#app/Services/Maps/sight'
import type { EmployeeActivitySearch, OrgLocation } from '#contract/ManualActivities'
import type { FoundPlace } from '#contract/Places'
import type { WhitelistRecord } from '#contract/Whitelist'
import type { Address } from './address'

export interface NearbyPlace extends WhitelistRecord {
  /**
   * Both distances are worked out by `useVicinity`, from the marker.
   */
  distanceFromMarkerInMiles: number
  distanceFromMarkerInMeters: number
}

/** A pin, with the one record that its window shows. */
export interface Mark extends Pin {
  found?: FoundPlace & { distanceInMiles?: number }
  listed?: NearbyPlace
  search?: EmployeeActivitySearch
  office?: OrgLocation
  point?: Address
}

/**
 * Size and anchor are pairs of width and height: [12, 34] on a picture of [23, 34] is about the
 * middle of its lower edge.
 */
const icon = (name: string, size: PinIcon['size'], anchor: PinIcon['anchor']): PinIcon => ({
  url: `/common/img/opsworkstation/${name}.png`,
  size,
  anchor,
})

export const arrowIcon = icon('arrow', [23, 34], [12, 34])

/**
 * The word before the number or name in an id keeps pins of different kinds apart when their
 * records share an ID.
 */
export const foundMark = (found: NonNullable<Mark['found']>): Mark => ({
  id: `found ${found.place_id}`,
  position: found.geometry.location,
  title: `${found.name}, ${found.formatted_address}`,
  icon: icon('dd-end', [20, 34], [10, 34]),
  drops: true,
  found,
})

export const listedMark = (listed: NearbyPlace): Mark => ({
  id: `listed ${listed.ActivityWhitelistID}`,
  position: positionOf(listed),
  title: `${listed.Title}, ${listed.Address}`,
  icon: icon('mm_20_white', [12, 20], [6, 20]),
  listed,
})

export const searchMark = (search: EmployeeActivitySearch): Mark => ({
  id: `search ${search.EmployeeActivitySearchID}`,
  position: { lat: search.Latitude, lng: search.Longitude },
  title: search.DateAdded,
  icon: icon('mm_20_blue', [12, 20], [6, 20]),
  search,
})

/**
 * The id comes from the position in the list, so the first office is "office 0" and a reordered
 * list renames the pins.
 */
export const officeMark = (office: OrgLocation, index: number): Mark => ({
  id: `office ${index}`,
  position: office.geometry.location,
  title: office.name,
  icon: icon('mm_20_office', [19, 20], [24, 20]),
  office,
})

/**
 * The id is fixed, so it can tell only one such pin from the others.
 */
export const pointMark = (point: Address): Mark => ({
  id: 'point',
  position: { lat: point.lat, lng: point.lng },
  title: point.address,
  icon: dotIcon,
  point,
})
