/*
 * Makes the small round pins that can be dragged to change a shape.
 */
import type { LatLng } from '#contract/Places'
import { shapeLooks, type Pin, type PinIcon } from './maps'

const ring = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 16 16"><circle cx="8" cy="8" r="6" fill="#fff" stroke="${shapeLooks.color}" stroke-width="3"/></svg>`

/**
 * Encoded, since a bare `#` would cut the address short. The anchor is the middle of the picture.
 */
export const dotIcon: PinIcon = { url: `data:image/svg+xml,${encodeURIComponent(ring)}`, size: [16, 16], anchor: [8, 8] }

/** The pin by which a shape is pulled. */
export const handle = (id: string, title: string, position: LatLng): Pin => ({ id, title, position, icon: dotIcon, draggable: true })
