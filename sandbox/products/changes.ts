import type { FeatureSet } from '#contract/Menu'
import type { FeatureSetChange } from '#contract/Products'
import type { Call } from '../server/answers'
import { realIndividual } from '../server/who'
import { records } from '../tables/records'
import { day } from '../tools/dates'

export const featureSetChanges = records('FeatureSetChangeID', (): FeatureSetChange[] => [
  { FeatureSetChangeID: 1, FeatureSetID: 3, ChangeDate: day(-300), Description: 'IsArchived: on', ChangedByName: 'Peter Novak' },
  { FeatureSetChangeID: 2, FeatureSetID: 2, ChangeDate: day(-90), Description: 'AllowBiometrics: off', ChangedByName: 'Peter Novak' },
])

/** A text may be a whole mail or an invitation code, and so is only named. */
const inWords = (value: unknown) =>
  typeof value === 'boolean' ? (value ? 'on' : 'off') : typeof value === 'number' ? value : value ? 'changed' : 'emptied'

/** Notes how a group differs from what it was, if it does. `more` is what its fields don't show. */
export function noteChanges(group: FeatureSet, before: FeatureSet, call: Call, more: string[] = []) {
  const fields = (Object.keys(group) as (keyof FeatureSet)[]).filter((field) => (group[field] ?? false) !== (before[field] ?? false))
  const Description = [...more, ...fields.map((field) => `${field}: ${inWords(group[field])}`)].join(', ')
  if (!Description) return
  featureSetChanges.add({
    FeatureSetID: group.FeatureSetID,
    ChangeDate: day(0),
    Description,
    ChangedByName: realIndividual(call)!.FullName,
  })
}
