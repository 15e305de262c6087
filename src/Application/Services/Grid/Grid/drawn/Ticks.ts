import type { GridApi as Library, IRowNode } from 'ag-grid-community'
import type { TableSettings, Tick } from '../types'

/** The ticks that were set or taken away, by row key, so that they outlast scrolling and reloading. */
export class Ticks<Row extends object> {
  private readonly rows = new Map<string, Tick<Row>>()
  /** Whether those are ticked that several rows stand for. */
  private readonly shared = new Map<string, boolean>()
  /** Rows whose tick was changed on another one. */
  private readonly outdated = new Set<string>()

  constructor(
    private readonly library: Library<Row>,
    private readonly settings: TableSettings<Row>,
  ) {
    if (settings.rowSelection !== 'multiple') return
    library.addEventListener('rowSelected', ({ node }) => this.keep(node))
    library.addEventListener('modelUpdated', () => this.tickNewcomers())
  }

  all = () => [...this.rows.values()]

  clear() {
    this.library.deselectAll()
    this.rows.clear()
  }

  private keep(node: IRowNode<Row>) {
    if (!node.id || !node.data) return
    const isTicked = !!node.isSelected()
    this.rows.set(node.id, { ...node.data, deleteThis: !isTicked })
    const name = this.settings.tickedAs?.(node.data)
    if (name === undefined || this.shared.get(name) === isTicked) return
    this.shared.set(name, isTicked)
    for (const [id, row] of this.rows)
      if (row.deleteThis === isTicked && this.settings.tickedAs!(row) === name) {
        row.deleteThis = !isTicked
        this.outdated.add(id)
      }
    this.tickNewcomers()
  }

  /** And those that come back, or stand there, with a tick that was changed elsewhere. */
  private tickNewcomers() {
    const { isRowTicked, tickedAs } = this.settings
    if (!isRowTicked) return
    const ticked: IRowNode<Row>[] = []
    const unticked: IRowNode<Row>[] = []
    this.library.forEachNode((node) => {
      if (!node.id || !node.data || (this.rows.has(node.id) && !this.outdated.delete(node.id))) return
      const name = tickedAs?.(node.data)
      const isTicked = this.shared.get(name!) ?? isRowTicked(node.data)
      if (isTicked && name !== undefined) this.shared.set(name, true)
      if (isTicked) ticked.push(node)
      else if (this.rows.has(node.id)) unticked.push(node)
    })
    this.library.setNodesSelected({ nodes: ticked, newValue: true })
    this.library.setNodesSelected({ nodes: unticked, newValue: false })
    ticked.forEach((node) => this.keep(node))
  }
}
