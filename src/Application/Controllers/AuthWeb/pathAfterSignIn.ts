/** Where a sign-in leads: to the wanted path if it is one of this site, else to the member's landing screen. */
export function pathAfterSignIn(wanted: string | undefined, firsttime: boolean) {
  const { origin } = window.location
  const isOurs = wanted?.startsWith('/') && URL.canParse(wanted, origin) && new URL(wanted, origin).origin === origin
  const { pathname, search, hash } = new URL(wanted && isOurs ? wanted : '/route', origin)
  return `${pathname}${search}${firsttime ? `${search ? '&' : '?'}firsttime=1` : ''}${hash}`
}
