import { withChanges } from '#app/Services/Forms/changes'
import { readStep, saveStep, type StepOptions } from '#app/Services/Forms/steps'
import { useLoad, type Load, type LoadOptions } from '#app/Services/UIKit/useLoad'
import type { BillingFlags } from '#contract/FeatureSets'
import type { FeatureSet } from '#contract/Menu'
import { sameID, type Plan } from '#contract/Plan'

const read = 'CompanySettings\\Products\\GetOrganizationFeatureSets'

/** The user groups of the organisation acted for, which several pages and several people edit. */
export interface FeatureSets {
  /** A screen's load of the list. */
  useLoad(options: Omit<LoadOptions<typeof read>, 'show'> & { show(groups: FeatureSet[]): void }): Load
  /**
   * A step of a form's save. Lays what changed from `loaded` to `edited` over the list as it is stored now, so that it undoes
   * nobody else's save. Either may be a part of the list. Gives the whole list as saved.
   */
  save(
    edited: FeatureSet[],
    loaded: FeatureSet[],
    options?: Omit<StepOptions, 'savedSoFar'> & { billing?: BillingFlags },
  ): Promise<FeatureSet[]>
}

declare module '#framework/modules' {
  interface Services {
    FeatureSets: FeatureSets
  }
}

declare module '#framework/events' {
  interface Events {
    featureSetsChanged: []
  }
}

function overStored(stored: FeatureSet, before: FeatureSet, after: FeatureSet) {
  const group = withChanges(stored, before, after)
  const edited = (after as { Plan?: Plan }).Plan?.PlanID
  // Sent with its edits, a plan that a colleague has removed would come back, or overwrite the one that has taken its place.
  if (edited && sameID(edited, before.PlanID) && !sameID(edited, stored.PlanID)) delete group.Plan
  return group
}

export function createFeatureSets(): FeatureSets {
  return {
    useLoad: ({ show, ...options }) => useLoad(read, { ...options, show: ({ FeatureSets }) => show(FeatureSets) }),

    async save(edited, loaded, { billing, changes = [], ...options } = {}) {
      const now = await readStep(read, {}, options.refused)
      const featuresets = now.FeatureSets.map((stored) => {
        const [before, after] = [loaded, edited].map((list) => list.find((each) => each.FeatureSetID === stored.FeatureSetID))
        return before && after ? overStored(stored, before, after) : stored
      })
      const saved = await saveStep(
        'CompanySettings\\Products\\SaveOrganizationFeatureSets',
        { featuresets, billing },
        { ...options, changes: ['featureSetsChanged', ...changes] },
      )
      return saved.FeatureSets
    },
  }
}
