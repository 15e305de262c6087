import type { Load } from '#app/Services/UIKit/useLoad'

/** A screen's record, empty at first, that `kestrova-workstation-map` fills. */
export interface MapControl {
  centerMapOnMarker?: () => void
  /** Of the whitelist's places around the marker. */
  vicinity?: Load
}
