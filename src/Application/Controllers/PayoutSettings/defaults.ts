import type { CustomerFulfillmentPref, DefaultShare } from '#contract/Fulfillment'
import { changed, countedOf, type Change, type Split } from '../RewardSettings/split'

/** A group's defaults as a split. Its keys are the fulfilments', since two payrolls may have the same type and format. */
export const setupDefaults = (prefs: CustomerFulfillmentPref[]): Split =>
  Object.fromEntries(
    prefs.map(({ CustomerFulfillmentPrefID, FulfillmentTypeID, FulfillmentType, DefaultEmployeePaymentPrefs }) => {
      const entries = DefaultEmployeePaymentPrefs.map(({ DisbursementTypeID, DisbursementType, DistributionPercentage }) => ({
        FulfillmentTypeID,
        DisbursementTypeID,
        Type: DisbursementType.Type,
        DistributionPercentage,
        checked: DistributionPercentage > 0,
      }))
      const pref = Object.fromEntries(entries.map((each) => [each.DisbursementTypeID, each]))
      return [
        CustomerFulfillmentPrefID,
        { checked: entries.some((each) => each.checked), isCharity: !!FulfillmentType.IsCharityType, pref },
      ]
    }),
  )

export const totalCharityPercentage = (split: Split) =>
  Object.values(split)
    .filter((state) => state.isCharity)
    .flatMap(countedOf)
    .reduce((total, entry) => total + entry.DistributionPercentage, 0)

/** The member's rules, but that a typed share is held between 0 and 100, and that the charities stay ticked while one has a share. */
export function increment(split: Split, change: Change) {
  if (change.kind === 'tickType' && !change.checked && split[change.type]!.isCharity && totalCharityPercentage(split) > 0) return split
  if (change.kind !== 'typed' || Number.isNaN(change.value)) return changed(split, change)
  return changed(split, { ...change, kind: 'set', value: Math.min(100, Math.max(0, Math.round(change.value))) })
}

export const defaultSharesOf = (split: Split): DefaultShare[] =>
  Object.entries(split).flatMap(([id, state]) =>
    countedOf(state).map(({ DisbursementTypeID, DistributionPercentage }) => ({
      CustomerFulfillmentPrefID: Number(id),
      DisbursementTypeID,
      DistributionPercentage,
    })),
  )
