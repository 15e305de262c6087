import { createDraft, type Draft } from '../../../UIKit/draft'
import { withTypedCells } from '../cells'
import { SaveQueue } from './SaveQueue'

/**
 * What has become of a row that somebody edits. The row itself holds what was typed.
 *
 *      ┌────────────── yes ──────────────┐
 *      ▼                                 │
 *   stored ──────── fields left ──────► sent ◄─────────── fields left ───────────┐
 *      ▲                                 ├── no, or no reply ──► refused ────────┤
 *      │                                 │                          ▼ deletion   │
 *      │                                 └── error ───────────► abandoned ───────┤
 *      └────────────────────────────── Escape ───────────────────────────────────┘
 *
 * Rows that load anew show a sent or refused one as it was typed, and take the place of an abandoned one. Escape in a row
 * that is on its way changes nothing: the answer will tell what is stored.
 */
type State = 'stored' | 'sent' | 'refused' | 'abandoned'

interface Edit<Row> {
  state: State
  /** What the server holds, as far as the grid knows; nothing until a cell changes. */
  stored?: Row
  /** What was sent last without a yes. The server may hold that. */
  unconfirmed?: Row
  /** A new row is created once, however often it is sent. */
  draft: Draft
  /** What somebody has done in its open fields, until the library tells that they have closed. */
  fields?: 'typed' | 'cancelled'
}

const edits = new WeakMap<object, Edit<object>>()

export function editOf<Row extends object>(row: Row) {
  const edit = edits.get(row) ?? { state: 'stored', draft: createDraft() }
  edits.set(row, edit)
  return edit as Edit<Row>
}

/** The edited rows of one grid. */
export class EditedRows<Row extends object> {
  readonly saves = new SaveQueue()
  private readonly unsaved = new Set<Row>()

  /** `keyOf` gives an empty text for a row that the server doesn't know. */
  constructor(readonly keyOf: (row: Row) => string) {}

  isSame = (one: Row, other: Row) => one === other || (!!this.keyOf(one) && this.keyOf(one) === this.keyOf(other))
  isUnsaved = (row: Row) => this.unsaved.has(row)
  /** Also one that is still to be opened for its first entries. */
  isUnsavedNew = (row: Row) => (['sent', 'refused'].includes(editOf(row).state) || !editOf(row).stored) && !this.keyOf(row)
  /** They wait as they were typed, until somebody enters them again. */
  refused = () => this.inState('refused')

  /** The server's row, or what was typed in it and isn't saved. */
  asTyped = (stored: Row) => {
    const isSame = (row: Row) => this.isSame(row, stored)
    const refused = this.refused().find(isSame)
    return this.inState('sent').find(isSame) ?? (refused ? this.follow(refused, stored, editOf(refused).stored) : stored)
  }

  /** To be called before a cell changes. */
  noteStored = (row: Row) => void (editOf(row).stored ??= { ...row })

  /** Its fields have closed. Gives whether to save it, to leave it as it is, or to give it up. */
  left(row: Row, isNew: boolean) {
    const edit = editOf(row)
    const { state, fields } = edit
    edit.fields = undefined
    const isEmpty = isNew && state === 'stored' && !fields
    if (fields !== 'cancelled' && !isEmpty) return 'save'
    return state === 'sent' ? 'leave' : 'give up'
  }

  /**
   * Sends the row once its earlier saves are answered, and gives whether all that was typed in it is stored then. `send`
   * hands over the server's answer, or gives false when the server has not taken the row.
   */
  save(row: Row, send: (before: Row, take: (answer: Row) => void) => Promise<boolean | void>) {
    this.noteStored(row)
    this.enter(row, 'sent')
    const key = this.keyOf(row)
    return this.saves.run(key ? [row, key] : [row], async (isLast) => {
      const edit = editOf(row)
      const before = edit.stored!
      const sent = { ...row }
      let state: State = 'abandoned'
      try {
        const isTaken = await send(before, (answer) => this.follow(row, answer, sent))
        state = isTaken === false ? 'refused' : 'stored'
        if (state === 'stored' && edit.stored === before) edit.stored = sent
      } finally {
        if (isLast()) this.enter(row, state)
      }
      return !this.isUnsaved(row)
    })
  }

  /** Gives what the server holds. */
  giveUp(row: Row) {
    this.enter(row, 'stored')
    return editOf(row).stored!
  }

  abandon(row: Row) {
    if (editOf(row).state === 'refused') this.enter(row, 'abandoned')
  }

  private inState = (state: State) => [...this.unsaved].filter((row) => editOf(row).state === state)

  private enter(row: Row, state: State) {
    editOf(row).state = state
    if (state === 'stored') this.unsaved.delete(row)
    else this.unsaved.add(row)
  }

  /** Lays the server's row under what was typed since it was `before`. It stays the same object, whose next save carries both. */
  private follow(row: Row, stored: Row, before = {} as Row) {
    Object.assign(row, withTypedCells(stored, before, row))
    editOf(row).stored = { ...stored }
    return row
  }
}
