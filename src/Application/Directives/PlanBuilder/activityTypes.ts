/** What an activity type can be counted in, and how it can be recorded. */
import type { Choice } from '#app/Services/Forms/choices'
import type { ActivityType, BaseUnit, RecordingFlag } from '#contract/AddActivity'
import type { StoredIPAT } from '#contract/Plan'
import { rootData } from './rootData'

const roles = ['Distance', 'Duration', 'Calorie', 'Attendance', 'Count', 'Action'] as const

export const unitByID = (id: number | null | undefined): BaseUnit | undefined => rootData().BaseUnits[id ?? '']

/** A type that has left the organisation's list still has a name. */
export const typeOf = ({ ActivityTypeID }: Pick<StoredIPAT, 'ActivityTypeID'>): ActivityType =>
  rootData().ActivityTypes.find((each) => each.ActivityTypeID === ActivityTypeID) ?? {
    ActivityTypeID,
    Type: `Activity type ${ActivityTypeID}`,
    ImageUrl: '',
  }

export const firstUnitOf = (type: ActivityType) => roles.map((role) => type[`${role}UnitID`]).find(Boolean)

/** Under each role of the type its own unit, and those that are `alike`. */
export function unitChoices(type: ActivityType, alike: 'Dimension' | 'BaseMeasure', nameOf: (unit: BaseUnit) => string): Choice<number>[] {
  return roles.flatMap((group) => {
    const own = unitByID(type[`${group}UnitID`])
    return Object.values(own ? rootData().BaseUnits : {})
      .filter((unit) => unit === own || (own![alike] && unit[alike] === own![alike]))
      .sort((one, other) => (one.BaseMeasure ?? '').localeCompare(other.BaseMeasure ?? ''))
      .map((unit) => ({ group, value: unit.BaseUnitID, label: nameOf(unit), isMarked: unit === own }))
  })
}

/** A stored unit that the list lacks stands in it by name, until another is chosen. */
export function withUnit(choices: Choice<number>[], id: number | null | undefined) {
  const unit = unitByID(id)
  return !unit || choices.some(({ value }) => value === id) ? choices : [{ value: id!, label: unit.UnitPlural }, ...choices]
}

/** The methods that at least one of the types is capable of. */
export function methodsOf(...types: ActivityType[]) {
  const { ActTypeAllowTypesMapping, AllowTypesDescriptions } = rootData().Constants.IPAT
  return Object.entries(ActTypeAllowTypesMapping)
    .map(([capability, flag]) => ({ capability: capability as RecordingFlag, flag, label: AllowTypesDescriptions[flag] }))
    .filter(({ capability }) => types.some((type) => type[capability]))
}

export type Method = ReturnType<typeof methodsOf>[number]
