import type { CyberFilter } from '#contract/Audiences'

/** An editor's record, empty at first, that `cyber-filters` fills while it is on the page. */
export interface CyberFilterControl {
  showGrid?: boolean
  /** From the editor: what `getRows` gave when this object was left unsaved. The grid starts with it. */
  unsaved?: CyberFilter[]
  /** The ticked rows, and those whose tick was taken away. */
  getRows?: () => CyberFilter[]
  /** Some tick isn't as it is stored. */
  isEdited?: () => boolean
  /** What to save with the object: those rows, without the ticks that a colleague has taken away meanwhile. A step of a form's save. */
  rowsToSave?: () => Promise<CyberFilter[]>
  /** Shows the filters as they are stored, and drops what was not saved. */
  refresh?: () => void
}
