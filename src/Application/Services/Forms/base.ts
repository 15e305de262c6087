import { shallowRef } from 'vue'
import { asText } from '#app/Services/UIKit/asText'
import { formatDate } from '#framework/dates'
import { service } from '#framework/modules'
import { copyOf, isSame, lostTexts, withChanges } from './changes'
import { withStoredEntries } from './lostReplies'

/** What the edits of a record are laid over. `useForm` has one, and so has an editor that keeps its record by hand. */
export interface Base<Row> {
  /** The record without the edits. */
  readonly loaded: Row | undefined
  /** Starts anew with a record, or with none. */
  open(record?: Row): void
  /** Takes the first or a newer state of the record. Gives a copy with the edits laid over it. */
  receive(stored: Row, edited?: Row): Row
  /** For a save: gives the record as `stored` now, which the caller has just read, with nothing but the edits laid over it. */
  toSend(stored: Row, edited: Row): Row
  /** Takes what the last save has stored. Gives a copy with what was edited since it was sent. */
  saved(stored: Row, edited: Row): Row
}

/** Who has typed in an entry that a colleague has removed meanwhile gets their words back in a message. */
function layOver<Row>(stored: Row, before: Row, edited: Row) {
  const record = withChanges(stored, before, edited)
  const lost = lostTexts(record, before, edited).map(wordsIn).filter(Boolean)
  if (lost.length) {
    const words = lost.map((each) => `“${asText(each)}”`).join(', ')
    service('UI').ShowAlert(`Somebody has removed an entry that you were changing. What you typed could not be kept: ${words}`)
  }
  return record
}

/** As they read in a field. */
const wordsIn = (text: string) =>
  /^\d{4}-\d\d-\d\d \d\d:\d\d/.test(text)
    ? formatDate(text, 'MMM D, YYYY h:mm a')
    : new DOMParser().parseFromString(text, 'text/html').body.textContent.trim()

export function createBase<Row extends object>(): Base<Row> {
  const loaded = shallowRef<Row>()
  /** The edits of the saves since. One without a reply may have gone through. */
  let sent: Row[] = []

  function open(record?: Row) {
    loaded.value = copyOf(record)
    sent = []
  }

  /** If the stored record holds all that a save has sent, only what was edited after that is a change. */
  function lay(stored: Row, edited: Row) {
    const before = loaded.value!
    // Without an earlier try, what is new in the stored record is a colleague's, also where it reads the same.
    if (!sent.length) return layOver(stored, before, edited)
    const [, ...tries] = withStoredEntries(stored, [before, ...sent, edited])
    const typed = tries.pop()!
    const arrived = tries.findLast((each) => isSame(withChanges(stored, before, each), stored))
    return layOver(stored, arrived ?? before, typed)
  }

  return {
    get loaded() {
      return loaded.value
    },
    open,
    receive(stored, edited) {
      const record = loaded.value && edited ? lay(stored, edited) : copyOf(stored)
      open(stored)
      return record
    },
    toSend(stored, edited) {
      const record = lay(stored, edited)
      sent.push(copyOf(edited))
      return record
    },
    saved(stored, edited) {
      const record = withChanges(stored, sent.at(-1) ?? loaded.value!, edited)
      open(stored)
      return record
    },
  }
}
