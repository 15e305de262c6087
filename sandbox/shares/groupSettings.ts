import type { FeatureSet } from '#contract/Menu'
import type { Call } from '../server/answers'

/** What one page of the console edits of a user group. Of an archived group, only staff change anything. */
export interface GroupSettings {
  fields?: (keyof FeatureSet)[]
  staffFields?: (keyof FeatureSet)[]
  /** Those of `fields` that stay open in an archived group. */
  evenIfArchived?: (keyof FeatureSet)[]
  /** Why a group can't be as it would be after the save; `all` are the organisation's groups at that point. */
  complaints?(group: FeatureSet, save: { all: FeatureSet[]; before: FeatureSet; sent: FeatureSet; call: Call }): string[]
  /** For what follows from a save, or is more than a field. `group` is the stored one; no rights have been applied to `sent`. */
  afterSave?(group: FeatureSet, save: { before: FeatureSet; sent: FeatureSet; call: Call }): void
}

/** By page; each page's area adds its own. */
export const groupSettings: Record<string, GroupSettings> = {}
