/** The cookies of the page's own address. Names and values are percent-encoded, so that any text fits. */
export function readCookies(): Record<string, string> {
  const pairs = document.cookie
    .split('; ')
    .filter(Boolean)
    .map((pair) => pair.split('='))
  return Object.fromEntries(pairs.map(([name = '', ...value]) => [decode(name), decode(value.join('='))]))
}

/** Without `expires` the cookie lasts as long as the browser's session. */
export function writeCookie(name: string, value: string, { expires }: { expires?: Date } = {}) {
  const until = expires ? `; expires=${expires.toUTCString()}` : ''
  document.cookie = `${encodeURIComponent(name)}=${encodeURIComponent(value)}; path=/${until}`
}

export const removeCookie = (name: string) => writeCookie(name, '', { expires: new Date(0) })

/** For what others may have written without encoding it: that stays as it is. */
export function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
