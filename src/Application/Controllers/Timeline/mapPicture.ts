import type { HistoryActivity } from '#contract/Timeline'
import { staticMap } from '#app/Services/Maps/staticMap'

const metresInDegree = 111_320

/** The corners of a circle on the ground, one every `detail` degrees, as "latitude,longitude". */
function circle(latitude: number, longitude: number, metres: number, detail: number) {
  return Array.from({ length: Math.ceil(360 / detail) + 1 }, (_, corner) => {
    const angle = (corner * detail * Math.PI) / 180
    const north = (metres * Math.cos(angle)) / metresInDegree
    const east = (metres * Math.sin(angle)) / (metresInDegree * Math.cos((latitude * Math.PI) / 180))
    return `${(latitude + north).toFixed(6)},${(longitude + east).toFixed(6)}`
  })
}

/** The address of a map with the facility of a check-in and how exactly the phone knew where it was; nothing without a facility. */
export function mapPicture({ ActivityWhitelist: facility, EmployeeActivityLocations: [position] = [] }: HistoryActivity) {
  if (!facility) return undefined
  const area = position && [
    'fillcolor:0x1f90cf33',
    'color:0x1f90cfff',
    'weight:2',
    ...circle(position.Latitude, position.Longitude, position.Accuracy, 8),
  ]
  // With a circle the map chooses a scale that shows it whole.
  return staticMap(facility.Latitude, facility.Longitude, { size: '480x480', ...(area ? { path: area.join('|') } : { zoom: '16' }) })
}
