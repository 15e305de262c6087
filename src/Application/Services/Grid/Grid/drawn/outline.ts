/*
 * Keeps rows as a tree of nodes and lists them flat for the grid. Setting the rows builds the tree
 * anew, by paths or by group columns; arranging then filters, sorts and flattens it without
 * changing it, so it can be repeated for each new sort or search. What somebody opened or closed
 * is remembered by key and outlives the nodes. Weak maps lead from a drawn record back to its
 * node, or from a detail to its master.
 */
import { compareValues, meets } from '#contract/rows'
import { filterOf, type FilterModel } from '../filterModel'
import type { ColumnDef, RowPlace, TableSettings } from '../types'
import { idOf, searchedText, totalOf, valueOf } from './values'

/** A row, a group or a detail as the grid draws it: one record each, in one flat list. */
interface Node<Row extends object> extends RowPlace<Row> {
  /**
   * The row's own record, or one made up for a group or folder, so that columns can read both
   * alike.
   */
  data: Row
  children: Node<Row>[]
}

export interface Arrangement {
  sort: { colId: string; sort: 'asc' | 'desc' }[]
  filter: FilterModel
  /** Every word must be found in some column. */
  words: string[]
}

/** Rows that a screen holds, as groups, a tree, or rows that open to a detail. */
export class Outline<Row extends object> {
  private nodes: Node<Row>[] = []
  /**
   * Found by the identity of the record, so a copy of a row has no place here.
   */
  private readonly places = new WeakMap<Row, Node<Row>>()
  private readonly details = new WeakMap<Row, Row>()
  private readonly masters = new WeakMap<Row, Row>()
  /** The groups that somebody opened or closed; the others are as the screen wants them at first. */
  private readonly expanded = new Map<string, boolean>()

  constructor(
    private readonly columns: ColumnDef<Row>[],
    private readonly settings: TableSettings<Row>,
    private readonly toggled: (key: string) => void,
  ) {}

  static isNeeded<Row extends object>(columns: ColumnDef<Row>[], { getDataPath, isRowMaster }: TableSettings<Row>) {
    return !!getDataPath || !!isRowMaster || columns.some((column) => column.rowGroup)
  }

  setRows(rows: Row[]) {
    const { getDataPath } = this.settings
    const groupColumns = this.columns.filter((column) => column.rowGroup)
    this.nodes = getDataPath ? this.tree(rows, getDataPath) : this.groups(rows, groupColumns)
  }

  placeOf = (row: Row): RowPlace<Row> | undefined => this.places.get(row)

  /** The row to which this record is the detail. */
  masterOf = (detail: Row) => this.masters.get(detail)

  /** What there is to see, from top to bottom. */
  arrange(arrangement: Arrangement): Row[] {
    // Conditions on a column that is not among these columns are dropped and hide nothing.
    const filters = Object.entries(filterOf(arrangement.filter)).flatMap(([id, conditions]) => {
      const column = this.columns.find((each) => idOf(each) === id)
      return column ? [{ column, conditions }] : []
    })
    const passes = (node: Node<Row>) =>
      filters.every(({ column, conditions }) => meets(valueOf(column, node.data, node), conditions)) && this.holds(node, arrangement.words)
    const compare = this.comparison(arrangement.sort)

    const shown = (nodes: Node<Row>[], all: boolean): Row[] =>
      [...nodes].sort(compare).flatMap((node) => {
        // What passes keeps all that stands below it.
        const whole = all || passes(node)
        // Worked out for closed nodes too, since a closed group must still appear when only
        // something inside it passes.
        const below = shown(node.children, whole)
        if (!whole && !below.length) return []
        if (!node.expanded) return [node.data]
        // An open node without children can only be a master, so its detail takes their place.
        return [node.data, ...(node.children.length ? below : [this.detailOf(node.data)])]
      })
    return shown(this.nodes, !filters.length && !arrangement.words.length)
  }

  private holds(node: Node<Row>, words: string[]) {
    if (!words.length) return true
    // The line break keeps a word from matching across the end of one column and the start of the
    // next. The words must come in small letters, as only the text is lowered here.
    const text = this.columns
      .map((column) => searchedText(column, node.data, node))
      .join('\n')
      .toLowerCase()
    return words.every((word) => text.includes(word))
  }

  private comparison(sort: Arrangement['sort']) {
    const orders = sort.flatMap(({ colId, sort: direction }) => {
      const column = this.columns.find((each) => idOf(each) === colId)
      return column ? [{ column, sign: direction === 'desc' ? -1 : 1 }] : []
    })
    return (one: Node<Row>, other: Node<Row>) => {
      for (const { column, sign } of orders) {
        const order = compareValues(valueOf(column, one.data, one), valueOf(column, other.data, other))
        if (order) return sign * order
      }
      return 0
    }
  }

  /**
   * Splits the rows by the first group column and calls itself with the remaining ones, until none
   * is left and the rows become leaves. A map keeps groups in the order of their first rows. Keys
   * grow with the depth: the group Blue has the key /Blue, and its second row /Blue/1 if it has no
   * id of its own.
   */
  private groups(rows: Row[], [column, ...inner]: ColumnDef<Row>[], parent?: Node<Row>): Node<Row>[] {
    if (!column) return rows.map((row, index) => this.leaf(row, index, parent))
    const members = new Map<unknown, Row[]>()
    for (const row of rows) {
      const name = valueOf(column, row, plainPlace)
      members.set(name, [...(members.get(name) ?? []), row])
    }
    return [...members].map(([name, leaves]) => {
      // The group's record holds its name and totals under the columns' own fields, so sorting and
      // filtering treat it like a row.
      const data = { ...(column.field && { [column.field]: name }), ...this.totalsOf(leaves) } as Row
      const node = this.node(`${parent?.key ?? ''}/${String(name)}`, { name, data, leaves, parent })
      node.children = this.groups(leaves, inner, node)
      return this.asGroup(node)
    })
  }

  private leaf(row: Row, index: number, parent?: Node<Row>) {
    const id = this.settings.masterID?.(row)
    const node = this.node(`${parent?.key ?? ''}/${id ?? index}`, { data: row, record: row, parent })
    // Only a row with an id of its own opens again after new rows are set. A key made from the
    // position may by then belong to another row.
    if (id !== undefined) node.expanded = node.group && !!this.expanded.get(node.key)
    return node
  }

  /**
   * Totals come from the records themselves at every level, so an outer average is not an average
   * of inner averages.
   */
  private totalsOf(rows: Row[]) {
    const totalled = this.columns.filter((column) => column.aggFunc)
    return Object.fromEntries(
      totalled.map((column) => [
        column.field,
        totalOf(
          column.aggFunc!,
          rows.map((row) => valueOf(column, row, plainPlace)),
        ),
      ]),
    )
  }

  private tree(rows: Row[], pathOf: (row: Row) => string[]) {
    const top: Node<Row>[] = []
    const byKey = new Map<string, Node<Row>>()
    // Finds the node of a path, or creates it after its parents: for a/b/c, first a, then a/b,
    // then the node itself. A later row with the path a fills the node that is there.
    const nodeAt = (path: string[]): Node<Row> => {
      const key = path.join('/')
      const known = byKey.get(key)
      if (known) return known
      const parent = path.length > 1 ? nodeAt(path.slice(0, -1)) : undefined
      const node = this.node(key, { name: path.at(-1), data: {} as Row, parent })
      ;(parent?.children ?? top).push(node)
      byKey.set(key, node)
      return node
    }
    for (const row of rows) {
      const node = nodeAt(pathOf(row))
      node.data = node.record = row
      this.places.set(row, node)
      for (let above = node.parent; above; above = above.parent) above.leaves.push(row)
    }
    // Waits until all rows are placed, because the screen's choice of open groups is given the
    // node and may look at its leaves.
    for (const node of byKey.values()) if (node.children.length) this.asGroup(node)
    return top
  }

  private node(key: string, given: Partial<Node<Row>> & { data: Row }): Node<Row> {
    const { expanded, toggled } = this
    const node: Node<Row> = {
      key,
      level: given.parent ? given.parent.level + 1 : 0,
      group: !!given.record && !!this.settings.isRowMaster?.(given.record),
      expanded: false,
      leaves: [],
      children: [],
      // Remembers the choice and reports the key, but lists nothing: the change shows with the
      // next arrangement. Setting the present state again reports nothing.
      setExpanded(open) {
        if (node.expanded === open) return
        node.expanded = open
        expanded.set(key, open)
        toggled(key)
      },
      ...given,
    }
    this.places.set(node.data, node)
    return node
  }

  private asGroup(node: Node<Row>) {
    node.group = true
    // A remembered false counts as well, so a group that somebody closed stays closed even if the
    // screen opens it by default.
    node.expanded = this.expanded.get(node.key) ?? !!this.settings.isGroupOpenByDefault?.(node)
    return node
  }

  /**
   * Hands out the same detail record for a master each time, so that the grid can recognise it
   * from one arrangement to the next.
   */
  private detailOf(master: Row) {
    const detail = this.details.get(master) ?? ({} as Row)
    this.details.set(master, detail)
    this.masters.set(detail, master)
    return detail
  }
}

/** The place of a row in a grid without groups. */
export const plainPlace = { key: '', level: 0, group: false, expanded: false, leaves: [], setExpanded() {} } satisfies RowPlace
