import { cornersOf } from '#contract/Places'
import { limits } from '../GeoTracker'

type Point = [latitude: number, longitude: number]

const groundOf = (outline?: string) => cornersOf(outline).map(({ lat, lng }): Point => [lat, lng])

/** Inside, or on the boundary. */
function holds(corners: Point[], [x, y]: Point) {
  let inside = false
  for (const [index, [x1, y1]] of corners.entries()) {
    const [x2, y2] = corners.at(index - 1)!
    const side = (x2 - x1) * (y - y1) - (y2 - y1) * (x - x1)
    if (side === 0 && (x - x1) * (x - x2) <= 0 && (y - y1) * (y - y2) <= 0) return true
    if (y1 > y !== y2 > y && side > 0 === y2 > y1) inside = !inside
  }
  return inside
}

/** A facility's ground adds to the circle around the anchor, and never takes from it. */
export const IsWithinDistanceOrBounds = (distance: number, point: Point, TextBoundingBox?: string) =>
  distance <= limits.maxDistance || holds(groundOf(TextBoundingBox), point)
