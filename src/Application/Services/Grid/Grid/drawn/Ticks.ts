import type { GridApi as Library, IRowNode } from 'ag-grid-community'
import type { TableSettings, Tick } from '../types'

/** The ticks that were set or taken away, so that they outlast scrolling and reloading. */
export class Ticks<Row extends object> {
  private readonly rows = new Map<string, Tick<Row>>()

  constructor(
    private readonly library: Library<Row>,
    private readonly settings: TableSettings<Row>,
  ) {
    if (settings.rowSelection !== 'multiple') return
    library.addEventListener('rowSelected', ({ node }) => this.keep(node))
    library.addEventListener('modelUpdated', () => this.show())
  }

  all = () => [...this.rows.values()]

  clear() {
    this.library.deselectAll()
    this.rows.clear()
  }

  private keyOf = ({ id, data }: IRowNode<Row>) => (data && this.settings.tickedAs?.(data)) ?? id

  private keep(node: IRowNode<Row>) {
    const key = this.keyOf(node)
    if (!key || !node.data) return
    const deleteThis = !node.isSelected()
    const isNews = this.rows.get(key)?.deleteThis !== deleteThis
    this.rows.set(key, { ...node.data, deleteThis })
    if (isNews && this.settings.tickedAs) this.show()
  }

  /** On rows that have just come, and on the others that stand for what was ticked. */
  private show() {
    const { isRowTicked } = this.settings
    if (!isRowTicked) return
    const changing: Record<'on' | 'off', IRowNode<Row>[]> = { on: [], off: [] }
    this.library.forEachNode((node) => {
      const key = this.keyOf(node)
      if (!key || !node.data) return
      const known = this.rows.get(key)
      if (!known && isRowTicked(node.data)) this.rows.set(key, { ...node.data, deleteThis: false })
      const tick = this.rows.get(key)
      if (tick && tick.deleteThis === !!node.isSelected()) changing[tick.deleteThis ? 'off' : 'on'].push(node)
    })
    this.library.setNodesSelected({ nodes: changing.on, newValue: true })
    this.library.setNodesSelected({ nodes: changing.off, newValue: false })
  }
}
