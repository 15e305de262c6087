import type { GridApi as Library, IDatasource, IGetRowsParams } from 'ag-grid-community'
import { after } from '#framework/timers'
import type { BlockRequest } from '../DataSource'
import type { GridApi, RowSource } from '../types'
import type { Cursor } from './Cursor'
import type { EditedRows } from './EditedRows'
import type { ServerOutline } from './ServerOutline'

type Answer<Row> = (rows: Row[], total: number) => void

/** Stands between the grid and the row source: knows where each row stands, adds those that are still to be saved, and notices failures. */
export class ServerRows<Row extends object> implements IDatasource {
  /** Rows behind the server's own: new ones, and refused ones that it no longer sends. */
  private atEnd: Row[] = []
  private total = 0
  /** Whether the server has said how many rows the present order, filter and search have. */
  isCounted = false
  /** Rows that the grid holds already and asks for again only because others moved. */
  private held: (Row | undefined)[] = []
  /** The blocks that the server refused, by their first row. */
  private missing = new Set<number>()
  private order = ''
  /** Who sorts or searches right after an edit finds it in the rows. */
  private stored: Promise<unknown> = Promise.resolve()
  /** Replies that belong to an earlier order, filter or refresh count no longer. */
  private round = 0
  /** A row has been edited since all were to be asked for again: what still comes is older, and may have moved. */
  private isEdited = false
  private cancelRenewal = () => {}

  constructor(
    private readonly library: Library<Row>,
    private readonly source: RowSource<Row>,
    private readonly api: Pick<GridApi<Row>, 'loading' | 'reload'>,
    private readonly outline: ServerOutline<Row> | undefined,
    private readonly onMissing: (missing: boolean) => void,
    private readonly editedRows: Pick<EditedRows<Row>, 'asTyped' | 'isUnsavedNew' | 'saves'>,
    private readonly cursor: Pick<Cursor<Row>, 'startAnew' | 'exchange'>,
  ) {}

  getRows({ startRow, endRow, sortModel, filterModel, successCallback, failCallback }: IGetRowsParams) {
    const order = JSON.stringify([sortModel, filterModel])
    if (order !== this.order) this.startRound()
    this.order = order
    const { round } = this
    const held = this.heldFrom(startRow, Math.min(endRow, this.total))
    const quiet = !held && this.stands(startRow)

    const answer: Answer<Row> = (rows, total) => {
      if (round !== this.round) return failCallback()
      if (quiet && this.isEdited) {
        this.renewLater()
        return failCallback()
      }
      this.total = total
      this.isCounted = true
      this.note(startRow, false)
      const typed = held ? rows : rows.map((row) => this.asTyped(row))
      const behind = this.atEnd.slice(Math.max(0, startRow - total), Math.max(0, endRow - total))
      const all = [...typed, ...behind]
      const take = () => successCallback(all, total + this.atEnd.length)
      // Groups that open or close leave the cursor's row in its place.
      if (this.outline) take()
      else this.cursor.exchange(startRow, all, take)
    }
    const refuse = () => {
      if (quiet && round === this.round && !this.total) return successCallback([], 0)
      failCallback()
      if (round === this.round && !quiet) this.note(startRow, true)
    }
    if (held) answer(held, this.total)
    else void this.stored.then(() => this.ask({ startRow, endRow, sortModel, filterModel } as BlockRequest, quiet, answer, refuse))
  }

  placeOf = (row: Row) => this.outline?.placeOf(row)

  /** Groups have opened or closed. */
  changed = () => this.library.refreshInfiniteCache()

  reload() {
    this.atEnd = this.atEnd.filter(this.editedRows.isUnsavedNew)
    this.startRound()
    this.outline?.clear()
    this.library.purgeInfiniteCache()
  }

  /** Asks for the rows again, which stay until the answer. */
  renew() {
    this.isEdited = false
    this.held = []
    this.outline?.clear()
    this.library.refreshInfiniteCache()
  }

  edited = () => void (this.isEdited = true)

  /** Rows that came while somebody began to edit one may be older than it. */
  private renewLater() {
    this.cancelRenewal()
    this.cancelRenewal = after(1000, () => void this.api.reload(true))
  }

  add(row: Row) {
    this.atEnd.push(row)
    this.rearrange()
  }

  get lacksRows() {
    return this.missing.size > 0
  }

  isAtEnd = (row: Row) => this.atEnd.includes(row)

  /** The server has it now, as the last of its rows. */
  saved(row: Row) {
    this.atEnd = this.atEnd.filter((each) => each !== row)
    this.total++
  }

  drop(row: Row) {
    this.atEnd = this.atEnd.filter((each) => each !== row)
    this.rearrange()
  }

  /** What waits at the end isn't shown twice. */
  private asTyped(stored: Row) {
    const typed = this.editedRows.asTyped(stored)
    return this.isAtEnd(typed) ? stored : typed
  }

  private startRound() {
    this.round++
    this.cursor.startAnew()
    // Rows that didn't wait for a save may lack what it stores.
    this.stored = this.editedRows.saves.settled().then((all) => void (all || this.api.reload(true)))
    this.isCounted = false
    this.held = []
    this.missing.clear()
    this.onMissing(false)
  }

  private note(startRow: number, isMissing: boolean) {
    if (isMissing) this.missing.add(startRow)
    else this.missing.delete(startRow)
    this.onMissing(this.lacksRows)
  }

  /** Whether the rows from there on show already, or are known to be none. */
  private stands(startRow: number) {
    return !this.outline && this.isCounted && (!this.total || !!this.library.getDisplayedRowAtIndex(startRow)?.data)
  }

  /** Has the grid take its rows anew, without asking the server for them. */
  private rearrange() {
    this.isEdited = false
    this.held = []
    this.library.forEachNode(({ rowIndex, data }) => data && !this.isAtEnd(data) && (this.held[rowIndex!] = data))
    this.cursor.exchange(0, [], () => this.library.setRowCount(this.total + this.atEnd.length, true))
    this.library.refreshInfiniteCache()
  }

  private heldFrom(start: number, end: number) {
    const rows = Array.from({ length: Math.max(0, end - start) }, (_, index) => this.held[start + index])
    // Behind the server's rows there is nothing to ask it for.
    return (rows.length || this.atEnd.length) && rows.every((row) => row !== undefined) ? rows : undefined
  }

  private ask(request: BlockRequest, quiet: boolean, answer: Answer<Row>, refuse: () => void) {
    if (this.outline) this.outline.rows(request).then(({ rows, total }) => answer(rows, total), refuse)
    else this.source.getRows({ ...request, quiet, api: this.api, successCallback: answer, failCallback: refuse })
  }
}
