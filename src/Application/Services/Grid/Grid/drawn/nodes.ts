import type { GridApi as Library, IRowNode } from 'ag-grid-community'

/** The rows that have arrived and that the present search and filter let through. */
export function nodesOf<Row>(library: Library<Row>) {
  const nodes: IRowNode<Row>[] = []
  if (!library.isDestroyed()) library.forEachNode((node) => node.data && node.rowIndex !== null && nodes.push(node))
  return nodes
}
