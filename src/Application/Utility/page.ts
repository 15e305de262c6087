import { removeCookie, writeCookie } from '#platform/cookies'

/** The value of a query parameter, of the page's own address when none is given. */
export function getParameterByName(name: string, url?: string | null) {
  const text = url || window.location.search
  const places = ['?', '&'].map((mark) => text.indexOf(`${mark}${name}=`)).filter((place) => place >= 0)
  if (!places.length) return ''
  const [raw = ''] = text.slice(Math.min(...places) + name.length + 2).split(/[&#]/)
  return decodeURIComponent(raw.replaceAll('+', ' '))
}

/** A cookie as it is stored; nothing when there is none, or more than one. */
export function getCookie(name: string) {
  const found = document.cookie.split('; ').filter((pair) => pair.startsWith(`${name}=`))
  return found.length === 1 ? found[0]!.slice(name.length + 1) : undefined
}

/** Without `days` the cookie lasts as long as the browser is open. */
export const setCookie = (name: string, value: string, days?: number) =>
  writeCookie(name, value, days ? { expires: new Date(Date.now() + days * 86_400_000) } : {})

export { removeCookie as deleteCookie }

/** An address that a frame or a player may load; the empty text where it would run a script. */
export function resourceAddress(address: string | null | undefined) {
  const { protocol } = Object.assign(document.createElement('a'), { href: address ?? '' })
  return address && ['http:', 'https:', 'blob:'].includes(protocol) ? address : ''
}
