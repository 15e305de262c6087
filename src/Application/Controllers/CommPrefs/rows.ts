import { may } from '#app/Utility/may'
import type { CommPrefGroup, CommPrefs, CommPrefType } from '#contract/Communication'
import { root } from '#framework/root'

export type PrefRow = CommPrefGroup & { isStaffOnly: boolean }

/** One of those in a row's cell for a mode. */
export interface Selector {
  type: CommPrefType
  /** Whose setting it is, where a cell has several. */
  label?: string
  /** It was among those saved last. */
  isSaved: boolean
  choose(value: string): void
}

/** The categories that the member has the permission for, and the others for staff. */
export const rowsOf = (prefs: CommPrefs = {}): PrefRow[] =>
  Object.values(prefs)
    .map((group) => ({ ...group, isStaffOnly: !!group.RequiredPermission && !may('actedFor', group.RequiredPermission) }))
    .filter((row) => !row.isStaffOnly || root.ShowKestrovaAdminTools)
