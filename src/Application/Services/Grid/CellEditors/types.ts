import type { AppContext } from 'vue'

/** What the grid gives an editor, with the column's `cellEditorParams` among it. */
export interface EditorParams<Value = unknown, Row = unknown> {
  value: Value
  data: Row
  column: { getColId(): string }
  /** Editing began in this very cell. */
  cellStartedEdit: boolean
  /** The key that began it, unless the browser writes that key itself. */
  eventKey?: string | null
  /** The text under which the cell shows a value. */
  formatValue(value: unknown): unknown
  stopEditing(): void
  /** The app around the grid, for components that an editor shows. */
  context: AppContext
}

/** Edits one cell; the grid makes one for each editing. What an editor lacks, the grid does without. */
export interface GridCellEditor {
  init(params: never): void
  getGui(): HTMLElement | undefined
  afterGuiAttached?(): void
  focusIn?(): void
  getValue(): unknown
  isPopup?(): boolean
  destroy?(): void
}
