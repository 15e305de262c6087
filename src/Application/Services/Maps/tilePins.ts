import * as L from 'leaflet'
import { pinImage, type MapOptions, type Pin } from './maps'

const mostPins = 100

/**
 * The pins in sight are buttons. Where there are too many, those nearest to the middle are, and the others are dots on
 * one canvas until the map comes closer: thousands of elements would make every move stutter.
 */
export function createPinLayer(map: L.Map, { pinSize, pinsDrop }: MapOptions, tap: (id: string) => void) {
  let pins: Pin[] = []
  let drawn = new Map<string, L.Marker | L.CircleMarker>()

  function button(pin: Pin) {
    const image = Object.assign(new Image(...pinSize), { alt: pin.title })
    const icon = L.divIcon({
      html: image,
      className: pinsDrop ? 'pin drops' : 'pin',
      iconSize: pinSize,
      iconAnchor: [pinSize[0] / 2, pinSize[1]],
    })
    return L.marker(pin.position, { icon, title: pin.title, autoPanOnFocus: false }).on('keydown', ({ originalEvent: event }) => {
      if (event.key !== 'Enter' && event.key !== ' ') return
      event.preventDefault()
      tap(pin.id)
    })
  }

  const dot = (pin: Pin) =>
    L.circleMarker(pin.position, { radius: 4, stroke: false, fillColor: '#b3261e', fillOpacity: 1, bubblingMouseEvents: false })

  function layerFor(pin: Pin, isButton: boolean) {
    const known = drawn.get(pin.id)
    const layer =
      known && known instanceof L.Marker === isButton
        ? known
        : (isButton ? button(pin) : dot(pin)).on('click', () => tap(pin.id)).addTo(map)
    if (layer instanceof L.Marker) {
      const element = layer.getElement()!
      element.querySelector('img')!.src = pinImage(pin)
      element.classList.toggle('chosen', !!pin.chosen)
      layer.setZIndexOffset(pin.chosen ? 1000 : 0)
    }
    return layer
  }

  function draw() {
    const [sight, middle] = [map.getBounds(), map.getCenter()]
    const rank = ({ chosen, position: { lat, lng } }: Pin) => (chosen ? -1 : (lat - middle.lat) ** 2 + (lng - middle.lng) ** 2)
    const inSight = pins.filter(({ position }) => sight.contains(position))
    const buttons = new Set(pins.length <= mostPins ? pins : inSight.sort((one, other) => rank(one) - rank(other)).slice(0, mostPins))
    const before = drawn
    drawn = new Map(pins.map((pin) => [pin.id, layerFor(pin, buttons.has(pin))]))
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
