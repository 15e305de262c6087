import { root } from '#framework/root'
import { settings } from '#settings'

/** The address of a picture of the map around a marked place. */
export function staticMap(latitude: number, longitude: number, more: Record<string, string>) {
  const place = `${latitude},${longitude}`
  const query = new URLSearchParams({ center: place, markers: place, key: root.RootData?.Config?.Google_JS_Key ?? '', ...more })
  return `${settings.googleMapsOrigin}/maps/api/staticmap?${query}`
}
