import { markRaw } from 'vue'
import type { ErrorHandler, UnifyAPI } from '#app/Services/MobileUnifyAPI/UnifyAPI'
import type { ForcedFilter, RowGroupColumn, RowsPage, RowsRequest, RowWrite } from '#contract/Crud'
import type { Endpoints, RowOf, TableName } from '#contract/endpoints'
import type { UnifyResponse } from '#contract/envelope'
import { broadcast } from '#framework/events'
import { service } from '#framework/modules'
import { reportOnly } from '../../MobileUnifyAPI/failures'
import { readToSave } from '../../MobileUnifyAPI/saving'
import type { Fact } from '../../MobileUnifyAPI/staleAfter'
import { notSaved } from '../../Forms/steps'
import { unanswered } from '../../UIKit/maskedCall'
import { isUntouched, withSentCells, withTypedCells } from './cells'
import { columnsOf, keyOf } from './columnsOf'
import { editOf } from './drawn/EditedRows'
import { filterOf, type FilterModel } from './filterModel'
import type { AnyColumn } from './types'

/** What the grid asks: rows from `startRow` up to, but without, `endRow`. */
export interface BlockRequest {
  startRow: number
  endRow: number
  sortModel?: { colId: string; sort: 'asc' | 'desc' }[]
  filterModel?: FilterModel
  rowGroupCols?: RowGroupColumn[]
  groupKeys?: string[]
}

/** The grid's request, either as a record or beside the two answers. */
export type RowsCall<Row> = (BlockRequest | { request: BlockRequest }) & {
  /** The grid that shows its own overlay while the rows are on their way. */
  api?: { loading(on: boolean): void }
  /** The rows stand there already: nothing shows that they are asked for again, or that they didn't come. */
  quiet?: boolean
  successCallback(rows: Row[], total: number): void
  /** `isTold`: the person has read why. */
  failCallback(isTold?: boolean): void
}

type Reply<Row> = UnifyResponse<RowsPage<Row>> | null | undefined
type Written<Row> = UnifyResponse<{ data: Row }> | null | undefined

/** The rows of one server table, for a grid: asked block by block, written one at a time. */
export class DataSource<Name extends TableName = TableName> {
  forcedFilters: ForcedFilter[] | null = null
  /** What the page leaves out at the moment, beside `forcedParams`. A row is found without them before it is saved. */
  filters: Record<string, unknown> | null = null
  /** What a row's write changes. Told unless the server refused, since a lost reply may hide a yes. */
  changes: Fact[] = []
  onAfterGetRows: ((reply: UnifyResponse<RowsPage<RowOf<Name>>>) => void) | null = null
  /** Set by the table that is built on this source. */
  search: { columns: (string | null)[]; text?: string } | null = null
  grid: { gridOptions: { columnDefs: AnyColumn[] } } | null = null

  /** `forcedParams` go with every request for rows; a screen may replace them and then refresh the grid. */
  constructor(
    readonly service: Name,
    private readonly api: Pick<UnifyAPI, 'Request'>,
    public forcedParams: Record<string, unknown> | null = null,
  ) {
    markRaw(this)
  }

  async getRows(call: RowsCall<RowOf<Name>>) {
    const release = this.showWaiting(call)
    const reply = (await this.send(this.request('request' in call ? call.request : call), reportOnly)) as Reply<RowOf<Name>>
    if (reply?.success && Array.isArray(reply.payload?.data)) {
      this.onAfterGetRows?.(reply as UnifyResponse<RowsPage<RowOf<Name>>>)
      release()
      call.successCallback(reply.payload.data, reply.payload.total)
    } else {
      call.failCallback(!!reply?.message)
      release()
      if (reply && !call.quiet) service('UI').ShowAlert(reply.message)
    }
  }

  /**
   * Saves the row as it is stored now with the cells that have changed since `before`, or creates it if it has no key yet.
   */
  async updateRow(row: RowOf<Name>, before: RowOf<Name> | undefined): Promise<Written<RowOf<Name>>> {
    if (keyOf(this.grid!.gridOptions.columnDefs, row as object)) return this.saveOver(row, before ?? ({} as RowOf<Name>))
    return this.write({ action: 'create', body: row, draftKey: editOf(row as object).draft.key })
  }

  delete(row: RowOf<Name>): Promise<Written<RowOf<Name>>> {
    return this.write({ action: 'delete', body: row })
  }

  getPrimaryKey(): string | undefined {
    return columnsOf(this.grid?.gridOptions.columnDefs ?? [])[0]?.field
  }

  private async saveOver(row: RowOf<Name>, before: RowOf<Name>) {
    const reply = await this.readAgain(row)
    if (!reply?.success) return reply as Written<RowOf<Name>>
    const stored = reply.payload!.data[0]
    if (!stored) return { success: false, message: 'This record no longer exists.' }
    const edit = editOf(row as object)
    const { unconfirmed } = edit
    const body = withTypedCells(stored as object, unconfirmed ? withSentCells(stored, before, unconfirmed) : before, row) as RowOf<Name>
    edit.unconfirmed = { ...row }
    const edited = (Object.keys(body) as (keyof typeof body & string)[]).filter((name) => !isUntouched(stored[name], body[name]))
    const written = await this.write({ action: 'edit', body, edited })
    if (written?.success) edit.unconfirmed = undefined
    return written
  }

  private async readAgain(row: RowOf<Name>) {
    const property = this.getPrimaryKey()!
    const byKey = { property, value: row[property as keyof typeof row], type: 'equals' }
    const params = { ...this.forcedParams, offset: 0, limit: 1, rowGroups: [], groupKeys: [] }
    const filter = { forcedFilters: [...(this.forcedFilters ?? []), byKey] }
    const noReply = { success: false, message: notSaved }
    const read = () => this.send({ ...params, filter }, (...failed) => reportOnly(...failed) ?? noReply)
    return (await readToSave(read)) as Reply<RowOf<Name>>
  }

  private request({ startRow, endRow, sortModel = [], filterModel = {}, rowGroupCols = [], groupKeys = [] }: BlockRequest): RowsRequest {
    const filter = { ...filterOf(filterModel), ...(this.forcedFilters && { forcedFilters: this.forcedFilters }) }
    const { columns = [], text } = this.search ?? {}
    return {
      ...this.forcedParams,
      ...this.filters,
      offset: startRow,
      limit: endRow - startRow,
      ...(sortModel.length && { sort: sortModel.map(({ colId, sort }) => ({ property: colId, direction: sort })) }),
      rowGroups: rowGroupCols.map(({ id, displayName, field, aggFunc }) => ({ id, displayName, field, aggFunc })),
      groupKeys,
      ...(Object.keys(filter).length && { filter }),
      ...(text && { search: { columns, text } }),
    }
  }

  /** No reply is told like a refusal, which keeps the row as it was typed. */
  private async write(params: RowWrite<RowOf<Name>> & { draftKey?: string }) {
    const noReply = { success: false, message: unanswered() }
    const reply = (await this.send(params, (...failed) => reportOnly(...failed) ?? noReply)) as Written<RowOf<Name>>
    if (reply?.success || reply === noReply) for (const fact of this.changes) broadcast(fact)
    return reply
  }

  private send(params: RowsRequest | RowWrite<RowOf<Name>>, onFailure: ErrorHandler) {
    return this.api.Request(this.service, params as Endpoints[Name]['params'], 0, 'POST', false, 0, onFailure)
  }

  private showWaiting({ api, quiet }: RowsCall<RowOf<Name>>) {
    if (quiet) return () => {}
    if (api) {
      api.loading(true)
      return () => api.loading(false)
    }
    service('UI').ShowMask()
    return () => service('UI').HideMask()
  }
}
