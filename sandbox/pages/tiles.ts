import { cities } from '../data/towns'
import type { PageAnswer, PageCall } from './index'

const size = 256

/** Where a place lies on the flattened world, from 0 to 1. */
const project = (latitude: number, longitude: number) =>
  [longitude / 360 + 0.5, 0.5 - Math.asinh(Math.tan((latitude * Math.PI) / 180)) / (2 * Math.PI)] as const

/** One square of an invented land: streets, parks and rivers at fixed places, and the names of the cities. */
export function tile({ url }: PageCall): PageAnswer {
  const [z, x, y] = ['z', 'x', 'y'].map((name) => Number(url.searchParams.get(name))) as [number, number, number]
  if (![z, x, y].every(Number.isInteger) || z < 6 || z > 20) return undefined
  const world = size * 2 ** z
  const [left, top] = [x * size, y * size]
  /** The numbers of the lines, `step` pixels apart, that come near this tile; none where they would be too dense. */
  const near = (start: number, step: number) =>
    step < 16 ? [] : Array.from({ length: Math.ceil(size / step) + 3 }, (_, index) => Math.floor(start / step) + index - 1)

  /** Lines from top to bottom and from left to right, which sway by a share of their distance. */
  function lines(step: number, sway: number, across = true) {
    const along = Array.from({ length: 19 }, (_, index) => (index - 1) * 16)
    const swayed = (line: number, at: number) =>
      step * (line + sway * (Math.sin((at / step) * 2.1 + line * 1.7) + Math.sin((at / step) * 7.3) / 4))
    const down = near(left, step).map((line) => along.map((at) => `${(swayed(line, top + at) - left).toFixed(1)} ${at}`))
    const over = across ? near(top, step).map((line) => along.map((at) => `${at} ${(swayed(line, left + at) - top).toFixed(1)}`)) : []
    return [...down, ...over].map((points) => `M${points.join('L')}`).join('')
  }
  const stroke = (colour: string, width: number, path: string) =>
    `<path fill="none" stroke="${colour}" stroke-width="${width}" stroke-linejoin="round" d="${path}"/>`

  const block = world / 2 ** (z > 12 ? 16 : z > 9 ? 13 : 11)
  const parks = near(left, block).flatMap((column) =>
    near(top, block)
      .filter((row) => (column * column * 31 + row * row * 17 + column * row) % 23 === 1)
      .map((row) => `<rect x="${column * block - left}" y="${row * block - top}" width="${block}" height="${block}" fill="#d9ebc8"/>`),
  )
  const names = cities.map(({ name, latitude, longitude }) => {
    const [across, down] = project(latitude, longitude)
    return `<text x="${across * world - left}" y="${down * world - top}">${name}</text>`
  })
  const data = `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}"><path fill="#eef1ea" d="M0 0h${size}v${size}H0z"/>${parks.join('')}
    ${z > 14 ? stroke('#fff', 3, lines(block / 4, 0)) : ''}${stroke('#fff', z > 13 ? 6 : 2, lines(block, 0))}
    ${stroke('#bfdcee', Math.max(3, world / 2 ** 17), lines(world / 2 ** (z > 9 ? 10 : 8), 0.1, false))}${stroke('#f6e3b0', Math.max(2, z - 9), lines(block * 6, 0.1))}
    <g font-family="sans-serif" font-size="13" font-weight="600" text-anchor="middle" fill="#55635a" stroke="#fff" stroke-width="3" paint-order="stroke">${names.join('')}</g></svg>`
  return { type: 'image/svg+xml', data }
}
