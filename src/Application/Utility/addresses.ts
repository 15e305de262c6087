const anyOrigin = 'https://own.invalid'

/** An address from the server if it may be opened: http, https, mailto, tel, a path of our own, or one of `moreSchemes` (as "market:"). */
export const safeAddress = (address: string | null | undefined, moreSchemes: string[] = []) =>
  withScheme(address, ['http:', 'https:', 'mailto:', 'tel:', ...moreSchemes])

/** An address for a frame, a picture or a player: http, https or a path of our own. */
export const webAddress = (address: string | null | undefined) => withScheme(address, ['http:', 'https:'])

/** The scheme of another app: a bare name, and none that the browser itself runs or reads. */
export const isAppScheme = (scheme: string) => /^[a-z][a-z\d+.-]*$/i.test(scheme) && !/^(javascript|vbscript|data|blob|file)$/i.test(scheme)

/** Nothing for what is no address. `URL.canParse` is missing on the oldest iPhones that run the app. */
export function parsedAddress(address: string, base?: string) {
  try {
    return new URL(address, base)
  } catch {
    return undefined
  }
}

function withScheme(address: string | null | undefined, schemes: string[]) {
  const text = address?.trim()
  // The browser's own parser, since it drops tabs and line breaks inside a scheme.
  return text && schemes.includes(parsedAddress(text, anyOrigin)?.protocol ?? '') ? text : undefined
}

/** A whole address of another site: http or https, and no path of our own. */
export const httpAddress = (address: string | null | undefined) => (parsedAddress(address ?? '') ? webAddress(address) : undefined)

/** Where our own pictures stand. The phone's package brings its own, also with an update that the app takes of itself. */
export const pictures = Environment.purpose === 'mobile' ? 'img' : '/common/img'
