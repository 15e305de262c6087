/// <reference types="google.maps" />
import { getGoogleMapsURL } from '#app/Utility/places'
import { googlePlaces } from './googlePlaces'
import { fitting, iconOf, shapeLooks, type Maps, type Pin, type Shapes } from './maps'

/**
 * Resolves once `google.maps` is there. A script that failed is taken out of the page, so that the
 * next try adds a fresh one.
 */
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
  return { draw, ...googlePlaces }
}

/**
 * Wraps a handler so that it gets plain numbers; an event without a position tells nothing.
 */
const withPosition =
  (tell: (at: google.maps.LatLngLiteral) => void) =>
  ({ latLng }: google.maps.MapMouseEvent) =>
    latLng && tell(latLng.toJSON())

const draw: Maps['draw'] = (element, center, options, events) => {
  const { zoom, minZoom, maxZoom, style, streetView = false, pinsDrop, noDoubleClickZoom } = options
  const { maxZoom: nearest, room } = fitting(options)
  const { Animation, Circle, ControlPosition, InfoWindow, LatLngBounds, Marker, Point, Polygon, Size } = google.maps
  const map = new google.maps.Map(element, {
    center,
    zoom,
    minZoom,
    maxZoom,
    styles: style as google.maps.MapTypeStyle[],
    disableDoubleClickZoom: noDoubleClickZoom,
    streetViewControl: streetView,
    streetViewControlOptions: { position: ControlPosition.LEFT_BOTTOM },
  })
  const info = new InfoWindow()
  let markers = new Map<string, { marker: google.maps.Marker; pin: Pin }>()
  let shapes: (google.maps.Polygon | google.maps.Circle)[] = []
  // Whether the member has moved the map since it last settled; `idle` reports it and starts anew.
  let byMember = false
  // Up from `fit` until the map has settled, so that the zoom of a fit doesn't pass for the
  // member's.
  let isFitting = false

  map.addListener('dragend', () => (byMember = true))
  map.addListener('zoom_changed', () => (byMember ||= !isFitting))
  // Arrow keys move the map without a drag. The listener captures, so it hears the key before the
  // elements inside the map do.
  element.addEventListener('keydown', ({ key }) => (byMember ||= key.startsWith('Arrow')), true)
  // A fit that came too near returns early and leaves `isFitting` up: at zoom 19 with a limit of
  // 15, the first `idle` only sets 15, and the one after that change reports the sight.
  map.addListener('idle', () => {
    // This map knows no limit for a fit, and comes as near to a lone pin as it can.
    if (isFitting && map.getZoom()! > nearest) return map.setZoom(nearest)
    const northEast = map.getBounds()?.getNorthEast().toJSON()
    // Must come before the flags are cleared, as it hands `byMember` on.
    if (northEast) events.settled({ center: map.getCenter()!.toJSON(), northEast }, byMember)
    byMember = isFitting = false
  })
  map.addListener('click', withPosition(events.tap))
  map.addListener('dblclick', withPosition(events.doubleTap))
  info.addListener('closeclick', events.infoClosed)

  function looks(pin: Pin) {
    const { url, size, anchor } = iconOf(pin, options)
    return {
      position: pin.position,
      title: pin.title,
      draggable: pin.draggable,
      icon: { url, scaledSize: new Size(...size), anchor: new Point(...anchor) },
      animation: pin.chosen ? Animation.BOUNCE : null,
    }
  }

  function markerFor(pin: Pin) {
    const known = markers.get(pin.id)
    // Compared by content, since a caller may build its pins anew each time; an equal pin leaves
    // its marker untouched.
    if (known && JSON.stringify(known.pin) !== JSON.stringify(pin)) known.marker.setOptions(looks(pin))
    if (known) return known.marker
    // The drop is spread last, so a new pin that is also chosen drops in and doesn't bounce.
    const marker = new Marker({ map, ...looks(pin), ...((pinsDrop || pin.drops) && { animation: Animation.DROP }) })
    marker.addListener('click', () => events.pinTap(pin.id))
    marker.addListener(
      'drag',
      withPosition((to) => events.pinDrag(pin.id, to)),
    )
    marker.addListener(
      'dragend',
      withPosition((to) => events.pinDrop(pin.id, to)),
    )
    return marker
  }

  function setPins(pins: Pin[]) {
    const before = markers
    // `markerFor` still finds the old markers here, because `markers` is assigned only after the
    // whole list has been gone through.
    markers = new Map(pins.map((pin) => [pin.id, { marker: markerFor(pin), pin }]))
    // What is left over belongs to pins that are no longer in the list.
    for (const [id, { marker }] of before) if (!markers.has(id)) marker.setMap(null)
  }

  // Draws both shapes anew at each call, so a shape that is left out disappears.
  function setShapes({ outline, circle }: Shapes) {
    const { color, edge, outlineFill, circleFill } = shapeLooks
    const common = { map, strokeColor: color, fillColor: color, strokeWeight: edge, clickable: false, zIndex: 5 }
    for (const shape of shapes) shape.setMap(null)
    shapes = []
    if (outline?.length) shapes.push(new Polygon({ ...common, paths: outline, fillOpacity: outlineFill }))
    if (circle) shapes.push(new Circle({ ...common, ...circle, fillOpacity: circleFill }))
  }

  return {
    center: () => map.getCenter()!.toJSON(),
    moveTo: (to) => map.panTo(to),
    fit(points) {
      // Goes up before the fit, so that a `zoom_changed` from it is already known as the app's
      // own.
      isFitting = true
      map.fitBounds(
        points.reduce((bounds, point) => bounds.extend(point), new LatLngBounds()),
        room,
      )
    },
    setPins,
    setShapes,
    openInfo({ id }, content) {
      info.setContent(content)
      // The window hangs on the marker, so the pin must have gone through `setPins` before.
      info.open({ map, anchor: markers.get(id)?.marker })
    },
    closeInfo: () => info.close(),
    // This map watches its element itself.
    resized() {},
    remove() {
      // An empty list takes every marker off the map; after that the map's own listeners go, and
      // it reports no more taps or sights.
      setPins([])
      google.maps.event.clearInstanceListeners(map)
    },
  }
}
