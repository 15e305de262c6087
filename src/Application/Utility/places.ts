import { settings } from '#settings'

const radians = (degrees: number) => (degrees * Math.PI) / 180

/** The distance on the globe: in miles, in kilometres for "K", in nautical miles for "N". */
export function getDistance(lat1: number, lon1: number, lat2: number, lon2: number, unit?: string) {
  if (lat1 === lat2 && lon1 === lon2) return 0
  const [from, to] = [radians(lat1), radians(lat2)]
  const cosine = Math.sin(from) * Math.sin(to) + Math.cos(from) * Math.cos(to) * Math.cos(radians(lon1 - lon2))
  // Rounding takes neighbouring points beyond 1, where no angle is.
  const degrees = (Math.acos(Math.min(1, Math.max(-1, cosine))) * 180) / Math.PI
  const miles = degrees * 60 * 1.1515
  return unit === 'K' ? miles * 1.609344 : unit === 'N' ? miles * 0.8684 : miles
}

export const isGoogleLoaded = () => 'google' in window

export const getGoogleMapsURL = (key: string) =>
  `${settings.googleMapsOrigin}/maps/api/js?key=${encodeURIComponent(key)}&libraries=drawing,places`

export const getGoogleMapsStyle = () => [
  { featureType: 'water', stylers: [{ color: '#5f94ff' }, { lightness: 26 }, { gamma: 5.86 }] },
  {},
  { featureType: 'road.highway', stylers: [{ weight: 0.6 }, { saturation: -85 }, { lightness: 61 }] },
  { featureType: 'road' },
  {},
  { featureType: 'landscape', stylers: [{ hue: '#0066ff' }, { saturation: 74 }, { lightness: 100 }] },
]
