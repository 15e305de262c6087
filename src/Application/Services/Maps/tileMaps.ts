import * as L from 'leaflet'
import 'leaflet/dist/leaflet.css'
import type { LatLng, Place } from '#contract/Places'
import { settings } from '#settings'
import { fitting, type Maps } from './maps'
import { createPinLayer } from './tilePins'

const plain = ({ lat, lng }: LatLng) => ({ lat, lng })

const draw: Maps['draw'] = (element, center, options, events) => {
  const { zoom, minZoom, maxZoom = 18, pinSize } = options
  const renderer = L.canvas({ padding: 0.5, tolerance: 6 })
  // A new size is told through `resized`: found by the map itself, it would pass for a move of the member.
  const map = L.map(element, { minZoom, maxZoom, attributionControl: false, zoomControl: false, trackResize: false, renderer })
  L.control.zoom({ position: 'bottomright' }).addTo(map)
  L.tileLayer(`${settings.googleMapsOrigin}/maps/tile?z={z}&x={x}&y={y}`).addTo(map)
  const info = L.popup({ offset: [0, 10 - pinSize[1]], closeOnClick: false })
  const pins = createPinLayer(map, options, events.pinTap)
  const { maxZoom: nearest, room } = fitting(options)
  const roomForPins: L.FitBoundsOptions = {
    animate: false,
    maxZoom: nearest,
    paddingTopLeft: [room.left, room.top],
    paddingBottomRight: [room.right, room.bottom],
  }

  let isOwnMove = false
  /** Without an animation a move is over when it returns. */
  function ownMove(move: () => unknown) {
    isOwnMove = true
    move()
    isOwnMove = false
  }
  map.on('autopanstart', () => (isOwnMove = true))
  map.on('moveend', () => {
    pins.draw()
    events.settled({ center: plain(map.getCenter().wrap()), northEast: plain(map.getBounds().getNorthEast().wrap()) }, !isOwnMove)
    isOwnMove = false
  })
  map.on('click', events.tap)
  map.on('popupclose', events.infoClosed)
  ownMove(() => map.setView(center, zoom))

  return {
    center: () => plain(map.getCenter().wrap()),
    moveTo: (to) => ownMove(() => map.setView(to, map.getZoom(), { animate: false })),
    fit: (points) => ownMove(() => map.fitBounds(L.latLngBounds(points), roomForPins)),
    setPins: pins.set,
    openInfo: ({ position }, content) => void info.setLatLng(position).setContent(content).openOn(map),
    closeInfo: () => void map.closePopup(),
    resized: () => ownMove(() => map.invalidateSize()),
    remove: () => void map.remove(),
  }
}

async function suggestPlaces(text: string) {
  const answer = await fetch(`${settings.googleMapsOrigin}/maps/places`, { method: 'POST', body: new URLSearchParams({ text }) })
  return ((await answer.json()) as Place[]).map((place) => ({ label: place.formatted_address ?? '', place: async () => place }))
}

/** Maps over the tiles and places of the sandbox, which need no network. */
export const tileMaps: Maps = { draw, searchPlaces: () => suggestPlaces }
