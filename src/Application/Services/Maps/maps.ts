import type { Bounds, FoundPlace, LatLng, Place } from '#contract/Places'
import { root } from '#framework/root'
import { settings } from '#settings'

/** Pixels; the anchor is the point of the picture that stands on the position. */
export interface PinIcon {
  url: string
  size: [width: number, height: number]
  anchor: [x: number, y: number]
}

export interface Pin {
  /** Unique on its map. */
  id: string
  position: LatLng
  title: string
  /** It is blue and bounces. */
  chosen?: boolean
  /** In place of the red pin. */
  icon?: PinIcon
  draggable?: boolean
  drops?: boolean
}

/** What lies on a map beside its pins. It takes no clicks: pins that are dragged change it. */
export interface Shapes {
  outline?: LatLng[]
  /** Its radius in metres. */
  circle?: { center: LatLng; radius: number }
}

export interface MapOptions {
  zoom: number
  minZoom: number
  maxZoom?: number
  /** The provider's rules for what is drawn how. */
  style: object[]
  streetView?: boolean
  /** Pixels; a pin stands on the middle of its lower edge. */
  pinSize: [width: number, height: number]
  pinsDrop?: boolean
  noDoubleClickZoom?: boolean
  /** The pixels that controls cover at its top, and that an info window keeps clear of. */
  coveredAbove?: number
}

export interface MapSight {
  center: LatLng
  northEast: LatLng
}

export interface MapEvents {
  /** The map has come to rest: after it was drawn, after the app has moved it, or after the member has. */
  settled(sight: MapSight, byMember: boolean): void
  tap(at: LatLng): void
  doubleTap(at: LatLng): void
  pinTap(id: string): void
  pinDrag(id: string, to: LatLng): void
  pinDrop(id: string, to: LatLng): void
  infoClosed(): void
}

export interface DrawnMap {
  center(): LatLng
  moveTo(center: LatLng): void
  fit(points: LatLng[]): void
  /** Pins that stay, stay as they are, with their focus and their info window. */
  setPins(pins: Pin[]): void
  setShapes(shapes: Shapes): void
  openInfo(pin: Pin, content: HTMLElement): void
  closeInfo(): void
  resized(): void
  remove(): void
}

export interface PlaceSuggestion {
  label: string
  place(): Promise<Place>
}

/** What the screens need of a provider of maps. */
export interface Maps {
  draw(element: HTMLElement, center: LatLng, options: MapOptions, events: MapEvents): DrawnMap
  /** Begins one search, which is asked again as its text grows. */
  searchPlaces(): (text: string, within?: Bounds) => Promise<PlaceSuggestion[]>
  findBusinesses(text: string, within: Bounds): Promise<FoundPlace[]>
  /** The nearest first. */
  businessesNear(position: LatLng): Promise<FoundPlace[]>
  addressAt(position: LatLng): Promise<Place>
}

export const iconOf = ({ icon, chosen }: Pin, { pinSize }: MapOptions): PinIcon =>
  icon ?? { url: chosen ? 'img/marker_blue.png' : 'img/marker_red.png', size: pinSize, anchor: [pinSize[0] / 2, pinSize[1]] }

export const shapeLooks = { color: '#12689a', edge: 3, outlineFill: 0.4, circleFill: 0.2 }

/** How near a map that shows all its pins may come, and the pixels that it leaves around them. */
export const fitting = ({ pinSize }: MapOptions) => ({ maxZoom: 15, room: { top: pinSize[1] + 8, right: 56, bottom: 16, left: 32 } })

export const mapsKey = () => root.RootData?.Config?.Google_JS_Key

const patience = 10_000
let loading: Promise<Maps> | undefined

/** The provider that the settings choose. Fails without a key, and where its code doesn't come; the next call tries again. */
export async function loadMaps(): Promise<Maps> {
  const key = mapsKey()
  if (!key) throw new Error('There is no key for maps.')
  loading ??= load(key).catch((error: unknown) => {
    loading = undefined
    throw error
  })
  return Promise.race([
    loading,
    new Promise<never>((_, reject) => setTimeout(reject, patience, new Error('The maps did not load in time.'))),
  ])
}

const load = async (key: string) =>
  settings.maps === 'google' ? (await import('./googleMaps')).loadGoogleMaps(key) : (await import('./tileMaps')).tileMaps
