import type { GridApi as Library, IRowNode } from 'ag-grid-community'
import type { TableSettings, Tick } from '../types'

/** The ticks that were set or taken away, by row key, so that they outlast scrolling and reloading. */
export class Ticks<Row extends object> {
  private readonly rows = new Map<string, Tick<Row>>()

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
    if (node.id && node.data) this.rows.set(node.id, { ...node.data, deleteThis: !node.isSelected() })
  }

  private tickNewcomers() {
    const { isRowTicked } = this.settings
    if (!isRowTicked) return
    const nodes: IRowNode<Row>[] = []
    this.library.forEachNode((node) => {
      if (node.id && node.data && !this.rows.has(node.id) && isRowTicked(node.data)) nodes.push(node)
    })
    this.library.setNodesSelected({ nodes, newValue: true })
    nodes.forEach((node) => this.keep(node))
  }
}
