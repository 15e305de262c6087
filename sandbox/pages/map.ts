/*
 * Answers map requests by path, gathering the handlers for pictures, tiles, lookups and posters in
 * one table. The picture is drawn from the address alone: the centre and the area's points are
 * read as degrees, turned into offsets from the centre, and scaled so that the widest offset fits
 * the square.
 */
import type { PageAnswer, PageCall } from './index'
import { lookups } from './map-lookups'
import { poster } from './poster'
import { tile } from './tiles'

type Point = [latitude: number, longitude: number]

const size = 480
const pointOf = (text: string) => text.split(',').map(Number) as Point

/** Stands in for a provider's picture of a map: invented streets, with the marked place and area where they belong. */
function staticMap({ url }: PageCall): PageAnswer {
  const centre = pointOf(url.searchParams.get('center') ?? '0,0')
  const area = (url.searchParams.get('path') ?? '')
    .split('|')
    .filter((part) => !part.includes(':') && part)
    .map(pointOf)
  // Degrees of longitude get narrower away from the equator: at latitude 60 the factor is 0.5, so
  // 0.01 degrees east counts as 0.005.
  const shrink = Math.cos((centre[0] * Math.PI) / 180)
  const offset = ([latitude, longitude]: Point): Point => [(longitude - centre[1]) * shrink, centre[0] - latitude]
  // The floor of 0.002 degrees keeps `place` from dividing by zero when there is no area. The
  // farthest offset lands 192 pixels from the middle, so the area stays between 48 and 432 of the
  // 480.
  const widest = Math.max(0.002, ...area.flatMap(offset).map(Math.abs))
  const place = (point: Point) =>
    offset(point)
      .map((degrees) => (size / 2 + (degrees / widest) * size * 0.4).toFixed(1))
      .join(' ')

  const streets = [60, 150, 255, 330, 420]
    .map((at, index) => `M${at} 0L${at + 40 - index * 14} ${size}M0 ${at - 20}L${size} ${at + 14 - index * 6}`)
    .join('')
  const marker = place(centre)
  const data = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size} ${size}" width="${size}" height="${size}">
    <path fill="#f1f3ee" d="M0 0h${size}v${size}H0z"/><path fill="#cfe6f3" d="M0 380C130 330 220 420 ${size} 350V${size}H0z"/>
    <path stroke="#fff" stroke-width="12" d="${streets}"/>
    ${area.length ? `<path fill="#1f90cf" fill-opacity=".2" stroke="#1f90cf" stroke-width="2" d="M${area.map(place).join('L')}z"/>` : ''}
    <g transform="translate(${marker})"><path fill="#b3261e" d="M0 0C-4-14-15-18-15-31a15 15 0 0 1 30 0C15-18 4-14 0 0z"/><circle cy="-31" r="5" fill="#fff"/></g></svg>`
  return { type: 'image/svg+xml', data }
}

export const map = { '/maps/api/staticmap': staticMap, '/maps/tile': tile, ...lookups, '/content/poster': poster }
