/// <reference types="google.maps" />
import type { Place } from '#contract/Places'
import { getGoogleMapsURL } from '#app/Utility/places'
import { fitting, pinImage, type Maps, type Pin } from './maps'

export async function loadGoogleMaps(key: string): Promise<Maps> {
  const script = Object.assign(document.createElement('script'), { src: getGoogleMapsURL(key) })
  await new Promise<void>((resolve, reject) => {
    const fail = () => {
      script.remove()
      reject(new Error('The script of the maps did not load.'))
    }
    // A hotspot's own page also loads.
    script.onload = () => (globalThis.google?.maps ? resolve() : fail())
    script.onerror = fail
    document.head.append(script)
  })
  return { draw, searchPlaces }
}

const draw: Maps['draw'] = (element, center, options, events) => {
  const { zoom, minZoom, maxZoom, style, streetView = false, pinSize, pinsDrop } = options
  const [width, height] = pinSize
  const { maxZoom: nearest, room } = fitting(options)
  const { Animation, ControlPosition, InfoWindow, LatLngBounds, Marker, Point, Size } = google.maps
  const map = new google.maps.Map(element, {
    center,
    zoom,
    minZoom,
    maxZoom,
    styles: style as google.maps.MapTypeStyle[],
    streetViewControl: streetView,
    streetViewControlOptions: { position: ControlPosition.LEFT_BOTTOM },
  })
  const info = new InfoWindow()
  let markers = new Map<string, { marker: google.maps.Marker; pin: Pin }>()
  let byMember = false
  let isFitting = false

  map.addListener('dragend', () => (byMember = true))
  map.addListener('zoom_changed', () => (byMember ||= !isFitting))
  element.addEventListener('keydown', ({ key }) => (byMember ||= key.startsWith('Arrow')), true)
  map.addListener('idle', () => {
    // This map knows no limit for a fit, and comes as near to a lone pin as it can.
    if (isFitting && map.getZoom()! > nearest) return map.setZoom(nearest)
    const northEast = map.getBounds()?.getNorthEast().toJSON()
    if (northEast) events.settled({ center: map.getCenter()!.toJSON(), northEast }, byMember)
    byMember = isFitting = false
  })
  map.addListener('click', events.tap)
  info.addListener('closeclick', events.infoClosed)

  const looks = (pin: Pin) => ({
    position: pin.position,
    title: pin.title,
    icon: { url: pinImage(pin), scaledSize: new Size(width, height), anchor: new Point(width / 2, height) },
    animation: pin.chosen ? Animation.BOUNCE : null,
  })

  function markerFor(pin: Pin) {
    const known = markers.get(pin.id)
    if (known && JSON.stringify(known.pin) !== JSON.stringify(pin)) known.marker.setOptions(looks(pin))
    if (known) return known.marker
    const marker = new Marker({ map, ...looks(pin), ...(pinsDrop && { animation: Animation.DROP }) })
    marker.addListener('click', () => events.pinTap(pin.id))
    return marker
  }

  function setPins(pins: Pin[]) {
    const before = markers
    markers = new Map(pins.map((pin) => [pin.id, { marker: markerFor(pin), pin }]))
    for (const [id, { marker }] of before) if (!markers.has(id)) marker.setMap(null)
  }

  return {
    center: () => map.getCenter()!.toJSON(),
    moveTo: (to) => map.panTo(to),
    fit(points) {
      isFitting = true
      map.fitBounds(
        points.reduce((bounds, point) => bounds.extend(point), new LatLngBounds()),
        room,
      )
    },
    setPins,
    openInfo({ id }, content) {
      info.setContent(content)
      info.open({ map, anchor: markers.get(id)?.marker })
    },
    closeInfo: () => info.close(),
    // This map watches its element itself.
    resized() {},
    remove() {
      setPins([])
      google.maps.event.clearInstanceListeners(map)
    },
  }
}

/** The provider bills all the questions of one token as one, up to the place that is chosen. */
const searchPlaces: Maps['searchPlaces'] = () => {
  const { AutocompleteSessionToken, AutocompleteSuggestion } = google.maps.places
  let sessionToken = new AutocompleteSessionToken()

  function choose(found: google.maps.places.PlacePrediction) {
    sessionToken = new AutocompleteSessionToken()
    return details(found.toPlace())
  }

  return async (input) => {
    const { suggestions } = await AutocompleteSuggestion.fetchAutocompleteSuggestions({ input, sessionToken })
    return suggestions.flatMap(({ placePrediction: found }) => (found ? { label: found.text.text, place: () => choose(found) } : []))
  }
}

async function details(place: google.maps.places.Place): Promise<Place> {
  await place.fetchFields({ fields: ['addressComponents', 'location'] })
  return {
    address_components: place.addressComponents?.map(({ longText, shortText, types }) => ({
      long_name: longText ?? '',
      short_name: shortText ?? '',
      types,
    })),
    geometry: { location: place.location?.toJSON() },
  }
}
