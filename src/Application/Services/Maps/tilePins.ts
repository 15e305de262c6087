/*
 * Keeps the layers of a Leaflet map in step with a list of pins. `set` takes a new list and draws
 * it; `draw` has to run again after each move, since the sight decides which pins are buttons.
 * `drawn` remembers the layer of each ID, so that a layer whose kind still fits is kept.
 */
import * as L from 'leaflet'
import { iconOf, type MapEvents, type MapOptions, type Pin } from './maps'

const mostPins = 100

/**
 * Brings the longitude back into the usual range after the map has gone round the world: 190
 * becomes -170.
 */
export const plain = (position: L.LatLng) => ({ lat: position.lat, lng: position.wrap().lng })

/**
 * The pins in sight are buttons. Where there are too many, those nearest to the middle are, and the others are dots on
 * one canvas until the map comes closer: thousands of elements would make every move stutter.
 */
export function createPinLayer(map: L.Map, options: MapOptions, { pinTap: tap, pinDrag, pinDrop }: MapEvents) {
  let pins: Pin[] = []
  let drawn = new Map<string, L.Marker | L.CircleMarker>()

  function button(pin: Pin) {
    const { size, anchor } = iconOf(pin, options)
    const image = Object.assign(new Image(...size), { alt: pin.title })
    const icon = L.divIcon({
      html: image,
      className: options.pinsDrop || pin.drops ? 'pin drops' : 'pin',
      iconSize: size,
      iconAnchor: anchor,
    })
    // Leaflet would otherwise pan the map to a pin that gets the focus, and that pan would pass
    // for a move of the member.
    const marker = L.marker(pin.position, { icon, draggable: pin.draggable, autoPanOnFocus: false })
    marker.on('drag', () => pinDrag(pin.id, plain(marker.getLatLng())))
    marker.on('dragend', () => pinDrop(pin.id, plain(marker.getLatLng())))
    return marker.on('keydown', ({ originalEvent: event }) => {
      if (event.key !== 'Enter' && event.key !== ' ') return
      // Keeps the space bar from scrolling the page.
      event.preventDefault()
      tap(pin.id)
    })
  }

  // Without bubbling, a click on a dot isn't also a tap on the map.
  const dot = (pin: Pin) =>
    L.circleMarker(pin.position, { radius: 4, stroke: false, fillColor: '#b3261e', fillOpacity: 1, bubblingMouseEvents: false })

  function layerFor(pin: Pin, isButton: boolean) {
    const known = drawn.get(pin.id)
    // A layer is kept only while its kind fits; a pin that turns from dot to button gets a new
    // one. The click is bound just at the making, so a kept layer doesn't answer twice.
    const layer =
      known && known instanceof L.Marker === isButton
        ? known
        : (isButton ? button(pin) : dot(pin)).on('click', () => tap(pin.id)).addTo(map)
    if (layer instanceof L.Marker) {
      const element = layer.getElement()!
      Object.assign(element.querySelector('img')!, { src: iconOf(pin, options).url, alt: pin.title })
      element.title = pin.title
      element.classList.toggle('chosen', !!pin.chosen)
      // Puts the chosen pin and those that can be dragged above their neighbours.
      layer.setZIndexOffset(pin.chosen || pin.draggable ? 1000 : 0)
    }
    if (!layer.getLatLng().equals(pin.position)) layer.setLatLng(pin.position)
    return layer
  }

  function draw() {
    const [sight, middle] = [map.getBounds(), map.getCenter()]
    // Squared degrees are enough for an order. The -1 comes before any square, so a chosen pin in
    // sight stays a button.
    const rank = ({ chosen, position: { lat, lng } }: Pin) => (chosen ? -1 : (lat - middle.lat) ** 2 + (lng - middle.lng) ** 2)
    const inSight = pins.filter(({ position }) => sight.contains(position))
    // Up to 100 pins are all buttons, in sight or not. Of 150 with 120 in sight, the 100 nearest
    // are buttons and the other 50 dots. The sort works on the filtered copy and leaves `pins` in
    // its order.
    const buttons = new Set(pins.length <= mostPins ? pins : inSight.sort((one, other) => rank(one) - rank(other)).slice(0, mostPins))
    const before = drawn
    drawn = new Map(pins.map((pin) => [pin.id, layerFor(pin, buttons.has(pin))]))
    // Removes the layers of pins that are gone, and those that were replaced by the other kind.
    for (const [id, layer] of before) if (drawn.get(id) !== layer) layer.remove()
    // The focus would go where nobody sees it.
    for (const { id, position } of buttons)
      drawn
        .get(id)!
        .getElement()!
        .setAttribute('tabindex', sight.contains(position) ? '0' : '-1')
  }

  return {
    draw,
    set(now: Pin[]) {
      pins = now
      draw()
    },
  }
}
