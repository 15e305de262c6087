import { readCookies, writeCookie } from './cookies'

const name = 'kvperson'
const isPhone = Environment.purpose === 'mobile'

/** Who is signed in, for all tabs to read. It lies beside the session's handle, so that it reaches whom the handle reaches. */
export const personNote = {
  read: () => unlessRefused(() => (isPhone ? (localStorage.getItem(name) ?? undefined) : readCookies()[name])),
  /** A person's id stands there, not a tab's mark. */
  namesSomebody: (): boolean => /^\d/.test(personNote.read() ?? ''),
  write: (text: string) => unlessRefused(() => (isPhone ? localStorage.setItem(name, text) : writeCookie(name, text))),
}

/** A browser that keeps nothing shares no handle either. */
function unlessRefused<Result>(work: () => Result) {
  try {
    return work()
  } catch {
    return undefined
  }
}
