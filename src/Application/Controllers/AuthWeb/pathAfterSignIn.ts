import { parsedAddress } from '#app/Utility/addresses'

/** Where a sign-in leads: to the wanted path if it is one of this site, else to the member's landing screen. */
export function pathAfterSignIn(wanted: string | undefined, firsttime: boolean) {
  const { pathname, search, hash } = onThisSite(wanted) ?? onThisSite('/route')!
  return `${pathname}${search}${firsttime ? `${search ? '&' : '?'}firsttime=1` : ''}${hash}`
}

function onThisSite(path: string | undefined) {
  const { origin } = window.location
  const address = path?.startsWith('/') ? parsedAddress(path, origin) : undefined
  // "/.//host" is ours, but its path is "//host": on its own, that names another site.
  return address?.origin === origin && !address.pathname.startsWith('//') ? address : undefined
}
