/*
 * Offers the `Maps` contract over Leaflet, with tiles, places and addresses fetched from
 * `settings.googleMapsOrigin`. Every `moveend` draws the pins again and then reports the sight
 * through `settled`. `isOwnMove` tells the app's moves from the member's, so each move that the
 * app starts has to go through `ownMove`.
 */
import * as L from 'leaflet'
import 'leaflet/dist/leaflet.css'
import type { FoundPlace, Place } from '#contract/Places'
import { settings } from '#settings'
import { fitting, iconOf, shapeLooks, type Maps, type Shapes } from './maps'
import { createPinLayer, plain } from './tilePins'

const draw: Maps['draw'] = (element, center, options, events) => {
  const { zoom, minZoom, maxZoom = 18, noDoubleClickZoom, coveredAbove = 0 } = options
  // The tolerance widens what a click hits by 6 pixels, which helps with the small dots.
  const renderer = L.canvas({ padding: 0.5, tolerance: 6 })
  // A new size is told through `resized`: found by the map itself, it would pass for a move of the member.
  const map = L.map(element, { minZoom, maxZoom, attributionControl: false, zoomControl: false, trackResize: false, renderer })
  if (noDoubleClickZoom) map.doubleClickZoom.disable()
  L.control.zoom({ position: 'bottomright' }).addTo(map)
  L.tileLayer(`${settings.googleMapsOrigin}/maps/tile?z={z}&x={x}&y={y}`).addTo(map)
  // A tap on the map leaves the window open. With 60 pixels covered above, it keeps 65 clear at
  // the top.
  const info = L.popup({ closeOnClick: false, maxWidth: 420, autoPanPaddingTopLeft: [5, 5 + coveredAbove] })
  const pins = createPinLayer(map, options, events)
  const shapes = L.layerGroup().addTo(map)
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
    // Some moves fire no `moveend`, such as a resize that finds the same size; a flag left up
    // would then claim the member's next move.
    isOwnMove = false
  }
  // The pan that brings a window into sight is animated and ends later, so here the flag stays up
  // until `moveend` clears it.
  map.on('autopanstart', () => (isOwnMove = true))
  map.on('moveend', () => {
    pins.draw()
    events.settled({ center: plain(map.getCenter()), northEast: plain(map.getBounds().getNorthEast()) }, !isOwnMove)
    isOwnMove = false
  })
  map.on('click', ({ latlng }) => events.tap(plain(latlng)))
  map.on('dblclick', ({ latlng }) => events.doubleTap(plain(latlng)))
  // Fires however the popup closes, also through `closeInfo`.
  map.on('popupclose', events.infoClosed)
  // Comes after the listeners, so that the first view is reported too. That happens before `draw`
  // returns, when the caller has no map in hand yet.
  ownMove(() => map.setView(center, zoom))

  function setShapes({ outline, circle }: Shapes) {
    const looks = { color: shapeLooks.color, weight: shapeLooks.edge, interactive: false }
    shapes.clearLayers()
    if (outline?.length) L.polygon(outline, { ...looks, fillOpacity: shapeLooks.outlineFill }).addTo(shapes)
    if (circle) L.circle(circle.center, { ...looks, radius: circle.radius, fillOpacity: shapeLooks.circleFill }).addTo(shapes)
  }

  return {
    center: () => plain(map.getCenter()),
    moveTo: (to) => ownMove(() => map.setView(to, map.getZoom(), { animate: false })),
    fit: (points) => ownMove(() => map.fitBounds(L.latLngBounds(points), roomForPins)),
    setPins: pins.set,
    setShapes,
    openInfo(pin, content) {
      // Lifts the window by the height of the picture less ten pixels: an anchor 40 pixels down
      // gives an offset of -30.
      info.options.offset = [0, 10 - iconOf(pin, options).anchor[1]]
      info.setLatLng(pin.position).setContent(content).openOn(map)
    },
    closeInfo: () => void map.closePopup(),
    resized: () => ownMove(() => map.invalidateSize()),
    remove: () => void map.remove(),
  }
}

/**
 * Sends the fields of `asked` as a form. `Found` is only asserted; the answer isn't checked
 * against it.
 */
async function lookUp<Found>(what: string, asked: object) {
  const body = new URLSearchParams(Object.entries(asked))
  const answer = await fetch(`${settings.googleMapsOrigin}/maps/${what}`, { method: 'POST', body })
  return (await answer.json()) as Found
}

/** Maps over the tiles and places of the sandbox, which need no network. */
export const tileMaps: Maps = {
  draw,
  // The bounds go along as separate fields beside the text; without `within` the spread adds
  // nothing.
  searchPlaces: () => async (text, within) =>
    (await lookUp<Place[]>('places', { text, ...within })).map((place) => ({
      label: place.formatted_address ?? '',
      // The first answer already holds the whole place, so a choice asks nothing more.
      place: async () => place,
    })),
  findBusinesses: (text, within) => lookUp<FoundPlace[]>('businesses', { text, ...within }),
  businessesNear: (position) => lookUp<FoundPlace[]>('nearby', position),
  addressAt: (position) => lookUp<Place>('address', position),
}
