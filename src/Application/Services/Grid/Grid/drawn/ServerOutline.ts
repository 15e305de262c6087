/*
 * Presents a tree of server rows as one flat list, of which `rows` gives a slice. Each level holds
 * its rows in blocks, and the level of an opened group is woven in right after the group's row.
 * `rows` splits the slice into runs per level and loads the blocks these need. Opening or closing
 * a group changes the length of the list, so `changed` is called afterwards. A new sort or filter
 * discards the levels but not the keys of open groups, which open again as their rows arrive.
 */
import type { BlockRequest } from '../DataSource'
import type { ColumnDef, RowPlace, RowSource, TableSettings } from '../types'
import { idOf } from './values'

/** The rows of one group, or those at the top, in blocks as the server sent them. */
interface Level<Row extends object> {
  keys: string[]
  parent?: RowPlace<Row>
  /**
   * Counts the level's own rows on the server, without those of opened groups beneath.
   */
  total: number
  /**
   * In order of use, the latest last. Promises are kept, so that calls for a block under way share
   * one request.
   */
  blocks: Map<number, Promise<Node<Row>[]>>
  opened: Node<Row>[]
}

interface Node<Row extends object> extends RowPlace<Row> {
  data: Row
  /** The place among its neighbours. */
  index: number
  children?: Level<Row>
}

interface Run<Row extends object> {
  level: Level<Row>
  from: number
  to: number
}

/** Server rows in groups: a group's rows are asked for when it opens, and stay when it closes. */
export class ServerOutline<Row extends object> {
  private top = this.level([])
  private asked = ''
  private request: BlockRequest = { startRow: 0, endRow: 0 }
  private readonly places = new WeakMap<Row, Node<Row>>()
  private readonly expanded = new Set<string>()
  private running = 0
  private readonly waiting: (() => void)[] = []

  constructor(
    private readonly source: RowSource<Row>,
    private readonly columns: ColumnDef<Row>[],
    private readonly settings: TableSettings<Row>,
    private readonly api: { loading(on: boolean): void },
    private readonly changed: () => void,
  ) {}

  placeOf = (row: Row): RowPlace<Row> | undefined => this.places.get(row)

  /** Forgets the rows; the groups that are open stay so. */
  clear() {
    this.top = this.level([])
  }

  /** The rows from `startRow` to `endRow` of what there is to see, and how many these are in all. */
  async rows(request: BlockRequest) {
    const { startRow, endRow, ...rest } = request
    const asked = JSON.stringify([rest.sortModel, rest.filterModel])
    if (asked !== this.asked) this.clear()
    this.asked = asked
    this.request = request

    const { top } = this
    // Until one block is answered the total is 0, and `runs` would find nothing to load.
    if (!top.blocks.size) await this.block(top, Math.floor(startRow / this.blockSize))
    const runs = this.runs(top, startRow, endRow)
    const parts = await Promise.all(runs.map((run) => this.load(run)))
    return { rows: parts.flat().map((node) => node.data), total: this.lengthOf(top) }
  }

  private get blockSize() {
    return this.settings.cacheBlockSize ?? 100
  }

  private level(keys: string[], parent?: RowPlace<Row>): Level<Row> {
    return { keys, parent, total: 0, blocks: new Map(), opened: [] }
  }

  private lengthOf(level: Level<Row>): number {
    return level.opened.reduce((length, node) => length + this.lengthOf(node.children!), level.total)
  }

  /** Which rows of which levels stand from `start` to `end`, in their order. */
  private runs(level: Level<Row>, start: number, end: number): Run<Row>[] {
    const runs: Run<Row>[] = []
    let index = 0
    let position = 0
    const ownRows = (until: number) => {
      const from = Math.max(index, index + start - position)
      const to = Math.min(until, index + end - position)
      if (from < to) runs.push({ level, from, to })
      position += until - index
      index = until
    }
    for (const node of level.opened) {
      ownRows(node.index + 1)
      runs.push(...this.runs(node.children!, start - position, end - position))
      position += this.lengthOf(node.children!)
    }
    ownRows(level.total)
    return runs
  }

  private async load({ level, from, to }: Run<Row>) {
    const first = Math.floor(from / this.blockSize)
    const last = Math.floor((to - 1) / this.blockSize)
    const blocks = await Promise.all(Array.from({ length: last - first + 1 }, (_, index) => this.block(level, first + index)))
    // For rows 150 to 250 in blocks of 100, blocks 1 and 2 are joined and cut from 50 to 150.
    return blocks.flat().slice(from - first * this.blockSize, to - first * this.blockSize)
  }

  private block(level: Level<Row>, number: number) {
    const block = level.blocks.get(number) ?? this.ask(level, number)
    level.blocks.delete(number)
    level.blocks.set(number, block)
    // A block that failed is forgotten, so the next call asks again; the caller still gets the
    // error.
    block.catch(() => level.blocks.delete(number))
    // The block that was used longest ago goes first.
    const { maxBlocksInCache = Infinity } = this.settings
    for (const oldest of level.blocks.keys()) if (level.blocks.size > maxBlocksInCache) level.blocks.delete(oldest)
    return block
  }

  private async ask(level: Level<Row>, number: number) {
    await this.turn()
    const startRow = number * this.blockSize
    const page = await new Promise<{ rows: Row[]; total: number }>((resolve, reject) =>
      this.source.getRows({
        ...this.request,
        startRow,
        endRow: startRow + this.blockSize,
        rowGroupCols: this.groupColumns,
        groupKeys: level.keys,
        api: this.api,
        successCallback: (rows, total) => resolve({ rows, total }),
        failCallback: () => reject(new Error('The rows were refused.')),
      }),
    ).finally(() => this.release())
    level.total = page.total
    const nodes = page.rows.map((row, index) => this.node(level, row, startRow + index))
    // Groups that were open load before their block is ready. The request above has released its
    // turn by now; if it held on, a limit of 1 would leave the children waiting for good.
    await Promise.all(nodes.filter((node) => this.expanded.has(node.key)).map((node) => this.open(node, level)))
    return nodes
  }

  private get groupColumns() {
    return this.columns
      .filter((column) => column.rowGroup)
      .map((column) => ({ id: idOf(column), displayName: column.headerName ?? idOf(column), field: column.field, aggFunc: column.aggFunc }))
  }

  private node(level: Level<Row>, data: Row, index: number): Node<Row> {
    const { isServerSideGroup, getServerSideGroupKey } = this.settings
    // The depth picks the column: two keys above mean the third grouping column. Below the last
    // one there is none, and the row is no group unless the settings say so.
    const column = this.columns.filter((each) => each.rowGroup)[level.keys.length]
    const group = isServerSideGroup?.(data) ?? !!column
    const name = getServerSideGroupKey?.(data) ?? String((column?.field && data[column.field]) ?? '')
    // The column of groups stands first and has no field.
    const primaryKey = this.columns.find((each) => each.field)?.field
    const own = group ? name : String((primaryKey && data[primaryKey]) ?? index)
    const node: Node<Row> = {
      key: [...level.keys, own].join('/'),
      name,
      level: level.keys.length,
      group,
      expanded: false,
      record: data,
      data,
      index,
      leaves: [],
      parent: level.parent,
      // `changed` waits for the children; if they fail to load, the group stays closed and the
      // error ends here.
      setExpanded: (open) => void (open ? this.open(node, level).then(this.changed, () => {}) : this.close(node, level)),
    }
    this.places.set(data, node)
    return node
  }

  private async open(node: Node<Row>, level: Level<Row>) {
    const before = level.opened.find((each) => each.key === node.key)
    // A block that loads anew brings new nodes, which take over the children already loaded under
    // the same key.
    node.children ??= before?.children ?? this.level([...level.keys, String(node.name)], node)
    await this.block(node.children, 0)
    this.expanded.add(node.key)
    node.expanded = true
    // `runs` walks the opened groups from top to bottom, so they must be sorted, with one node for
    // each index.
    level.opened = [...level.opened.filter((each) => each.index !== node.index), node].sort((one, other) => one.index - other.index)
  }

  private close(node: Node<Row>, level: Level<Row>) {
    this.expanded.delete(node.key)
    node.expanded = false
    level.opened = level.opened.filter((each) => each !== node)
    this.changed()
  }

  /** Waits until another request may run. */
  private async turn() {
    const { maxConcurrentDatasourceRequests = Infinity } = this.settings
    if (this.running >= maxConcurrentDatasourceRequests) await new Promise<void>((resolve) => this.waiting.push(resolve))
    this.running++
  }

  private release() {
    this.running--
    // Wakes the one that has waited longest, which then counts itself in `turn`.
    this.waiting.shift()?.()
  }
}
