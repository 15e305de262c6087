/*
 * Draws an SVG picture from the symbol and hue in an address such as posterUrl writes. The
 * symbol's entry holds a path and a view box, split at the bar; without a path there is no
 * picture.
 */
import { symbolOf } from '../server/content'
import type { PageAnswer, PageCall } from './index'

export const posterUrl = (symbol: string, hue: number) => `/content/poster?symbol=${symbol}&hue=${hue}`

/** Stands in for the photograph of a business, or with `square` of a product. */
export function poster({ url }: PageCall): PageAnswer {
  const hue = Number(url.searchParams.get('hue')) || 0
  const [shape, box] = symbolOf(url.searchParams.get('symbol') ?? '')?.split('|') ?? []
  if (!shape) return undefined
  // The square frame cuts 50 units off the left and the right, and so stays centred on the symbol,
  // whose middle is at 102 + 48 = 150.
  const frame = url.searchParams.has('square')
    ? 'viewBox="50 0 200 200" width="300" height="300"'
    : 'viewBox="0 0 300 200" width="300" height="200"'
  const data = `<svg xmlns="http://www.w3.org/2000/svg" ${frame}><path fill="hsl(${hue} 45% 88%)" d="M0 0h300v200H0z"/>
    <circle cx="270" cy="190" r="110" fill="hsl(${hue} 45% 82%)"/><circle cx="20" cy="10" r="60" fill="hsl(${hue} 50% 93%)"/>
    <svg x="102" y="52" width="96" height="96" viewBox="${box}"><path fill="hsl(${hue} 50% 32%)" d="${shape}"/></svg></svg>`
  return { type: 'image/svg+xml', data }
}
