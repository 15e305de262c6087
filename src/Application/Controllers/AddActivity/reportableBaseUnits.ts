/*
 * Turns plan entries into the rows of a report, each with its label, step and units to choose
 * from. `rowOf` tells the kind of a row by the type's unit IDs, and `question` words those that
 * ask for an amount. The rows are returned at once, while the places for attendance rows are
 * loaded in the background and filled in later.
 */
import { reactive } from 'vue'
import type { BaseUnit } from '#contract/AddActivity'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import type { TypedIPAT } from './AddActivityCommon'

/** One row of a report: what is asked, and what the member has entered. */
export interface ReportableBaseUnit extends BaseUnit {
  ipat: TypedIPAT
  IsAttendance?: boolean
  IsAction?: boolean
  Label: string
  Step?: '1' | '0.01'
  /** The units to choose from. */
  BaseUnits: BaseUnit[]
  BaseUnitIDChosen?: number
  /** The places to choose from. */
  AttendanceTitles?: string[]
  Title?: string | null
  Value?: number | null
  /** Why the field refuses what it holds. */
  Refusal?: string
}

export function reportableBaseUnits(ipats: TypedIPAT[]): ReportableBaseUnit[] {
  // Made reactive before the places are loaded, so that `loadPlaces` writes through the proxy and
  // the screen sees the change.
  const rows: ReportableBaseUnit[] = reactive(ipats.map(rowOf))
  for (const row of rows) if (row.IsAttendance) void loadPlaces(row, rows)
  return rows
}

function rowOf(ipat: TypedIPAT): ReportableBaseUnit {
  const { ActivityType: type, BaseUnitID } = ipat
  // The defaults come first, so a unit missing from the root data still gives a row, with an empty
  // name.
  const unit = { BaseUnitID, UnitPlural: '', ...root.RootData?.BaseUnits?.[BaseUnitID] } as BaseUnit
  const row = { ...unit, ipat, BaseUnits: [], Label: '' }
  // Attendance is tested first and so wins if a type uses one unit for both roles. This row gets
  // no chosen unit.
  if (BaseUnitID === type?.AttendanceUnitID) return { ...row, IsAttendance: true, Label: 'Enter the name of the Location' }
  if (BaseUnitID === type?.ActionUnitID) return { ...row, IsAction: true, BaseUnits: [unit], BaseUnitIDChosen: BaseUnitID }
  const BaseUnits = siblingUnits(unit)
  return { ...row, BaseUnits, BaseUnitIDChosen: BaseUnitID, ...question(unit, BaseUnits.length > 1, BaseUnitID === type?.CountUnitID) }
}

/** The units in which the same quantity can be given. */
export function siblingUnits(unit: BaseUnit) {
  // Units without a measure must not be grouped, or the filter would match all of them with each
  // other.
  if (!unit.BaseMeasure) return [unit]
  // `filter` gives a new array, so sorting leaves the root data as it is.
  return Object.values(root.RootData?.BaseUnits ?? {})
    .filter(({ BaseMeasure }) => BaseMeasure === unit.BaseMeasure)
    .sort((one, other) => one.BaseUnitID - other.BaseUnitID)
}

function question(unit: BaseUnit, hasChoice: boolean, isCount: boolean): Pick<ReportableBaseUnit, 'Label' | 'Step'> {
  const { BaseMeasure, UnitPlural, ActivityField } = unit
  // A count unit named "glasses" gives "How many glasses?" in whole steps; other single units use
  // their plural as the label and allow hundredths.
  if (!hasChoice) {
    const counts = isCount && BaseMeasure !== 'Currency'
    return counts ? { Label: `How many ${UnitPlural}?`, Step: '1' } : { Label: UnitPlural, Step: '0.01' }
  }
  if (BaseMeasure === 'Currency') return { Label: 'How much was spent?', Step: '0.01' }
  // A choice exists only among units that share a measure, so `BaseMeasure` is set here. "Distance
  // (by foot)" becomes "Distance".
  return { Label: withoutNote(BaseMeasure!), Step: ActivityField === 'TotalDistance' ? '0.01' : '1' }
}

/** A measure's name may end in a note in brackets. */
const withoutNote = (name: string) => (name.indexOf('(') > 0 ? name.slice(0, name.indexOf('(')).trimEnd() : name)

async function loadPlaces(row: ReportableBaseUnit, rows: ReportableBaseUnit[]) {
  const reply = await service('UI').masked(() =>
    requestAside('AddActivity\\GetReportAttendance', { activityTypeID: row.ipat.ActivityTypeID }),
  )
  // A place can be typed as well.
  if (!reply) return
  if (!reply.success) return service('UI').ShowAlert(reply.message)
  const first = rows.find(({ BaseUnitID }) => BaseUnitID === row.BaseUnitID)!
  first.AttendanceTitles = reply.payload?.Titles ?? []
  if (first.AttendanceTitles.length) first.Label = 'Choose or Enter the name of the Location'
}
