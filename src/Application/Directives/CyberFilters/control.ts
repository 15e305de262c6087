import type { CyberFilter } from '#contract/Audiences'

/** An editor's record, empty at first, that `cyber-filters` fills while it is on the page. */
export interface CyberFilterControl {
  showGrid?: boolean
  /** From the editor: what `getRows` gave when this object was left unsaved. The grid starts with it. */
  unsaved?: CyberFilter[]
  /** What to save with the object: the ticked rows, and those whose tick was taken away. */
  getRows?: () => CyberFilter[]
  /** Shows the filters as they are stored, and drops what was not saved. */
  refresh?: () => void
}
