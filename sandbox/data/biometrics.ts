/*
 * Defines the health values that can be measured, and holds the sandbox's rows of them. The
 * numbers in measures tie it together: they key the upper limits, the type records and both sets
 * of invented screenings. Those screenings seed one shared list, which measurementsOf reads for
 * one person and addMeasurement extends. Values are kept in the unit of their type, so a report in
 * another unit is converted on its way in, with the original kept beside it.
 */
import type { BiometricType, ReportedBiometric } from '#contract/Biometrics'
import type { Individual } from '#contract/Menu'
import { convertUnits } from '#contract/units'
import { activityImageUrl } from '../server/content'
import { day, moment } from '../tools/dates'
import { remembered } from '../server/state'
import { colleagues, personByEmail } from './people'
import { unitByID, units } from './units'

/**
 * Each number is stored in the rows as BiometricTypeID and also feeds the formula for the
 * colleagues, so changing one changes invented values too.
 */
export const measures = {
  systolic: 1,
  diastolic: 2,
  cholesterol: 3,
  hdl: 4,
  ldl: 5,
  triglycerides: 6,
  glucose: 7,
  a1c: 8,
  weight: 9,
  waist: 10,
  bmi: 11,
  height: 12,
  waistToHip: 13,
  bodyFat: 14,
  heartRate: 15,
}

/**
 * Upper limits in the type's own unit, so weight is 1400 pounds and height 108 inches. The Record
 * type makes a measure without a limit fail to compile.
 */
const most: Record<keyof typeof measures, number> = {
  ...{ systolic: 300, diastolic: 200, heartRate: 300 },
  ...{ cholesterol: 1000, hdl: 200, ldl: 900, triglycerides: 10_000 },
  ...{ glucose: 1000, a1c: 25 },
  ...{ weight: 1400, waist: 120, bmi: 150, height: 108, waistToHip: 3, bodyFat: 80 },
}
const mostOf = new Map(Object.entries(measures).map(([name, id]) => [id, most[name as keyof typeof measures]]))

const group = (DisplayGroup: string, ImageUrl: string, ...types: [id: number, name: string, unit: number | null, short?: string][]) =>
  types.map(([BiometricTypeID, Name, BaseUnitID, ShortName]): BiometricType => ({
    BiometricTypeID,
    Name,
    ShortName,
    DisplayGroup,
    ImageUrl,
    BaseUnitID,
    MaxValue: mostOf.get(BiometricTypeID),
  }))

export const biometricTypes = [
  ...group(
    'Blood Pressure',
    activityImageUrl('blood_pressure', 'b3261e'),
    [measures.systolic, 'Systolic', units.mmHg],
    [measures.diastolic, 'Diastolic', units.mmHg],
  ),
  ...group(
    'Cholesterol',
    activityImageUrl('labs', '8a5a00'),
    [measures.cholesterol, 'Total Cholesterol', units.mgPerDL, 'TC'],
    [measures.hdl, 'HDL', units.mgPerDL],
    [measures.ldl, 'LDL', units.mgPerDL],
    [measures.triglycerides, 'Triglycerides', units.mgPerDL],
  ),
  ...group(
    'Blood Sugar',
    activityImageUrl('glucose', '6a4fb3'),
    [measures.glucose, 'Fasting Glucose', units.mgPerDL],
    [measures.a1c, 'A1C', units.percent],
  ),
  ...group(
    'Body Measurements',
    activityImageUrl('monitor_weight', '12689a'),
    [measures.weight, 'Weight', units.pound],
    [measures.waist, 'Waist', units.inch],
    [measures.bmi, 'Body Mass Index', null, 'BMI'],
  ),
  ...group(
    'Body Composition',
    activityImageUrl('straighten', '0f766e'),
    [measures.height, 'Height', units.inch],
    [measures.waistToHip, 'Waist to Hip Ratio', null],
    [measures.bodyFat, 'Body Fat', units.percent],
  ),
  ...group('Heart Rate', activityImageUrl('monitor_heart', 'a3365f'), [measures.heartRate, 'Resting Heart Rate', null]),
]

export const biometricTypeByID = (id: number) => biometricTypes.find((each) => each.BiometricTypeID === id)

/** One value of a member. */
export interface Measurement {
  EmployeeID: number
  BiometricTypeID: number
  /** In the type's own unit. */
  Value: number
  /**
   * As it was reported, before any conversion; the invented rows have the same number in Value.
   */
  OriginalValue: number
  OriginalBaseUnitID: number | null
  /** A day. */
  ScreeningDate: string
  /** A key of the constants' SourceObjects. */
  Source: 'self' | 'form' | 'device'
  DateAdded: string
  /** The form from which it was read. */
  EmployeeBiometricFormID?: number
}

/** One screening a quarter, the oldest first. */
const screenings: Partial<Record<keyof typeof measures, number[]>> = {
  systolic: [118, 121, 119, 127, 126],
  diastolic: [76, 79, 77, 78, 79],
  cholesterol: [214, 208, 199, 187, 181],
  hdl: [48, 50, 53, 55, 58],
  ldl: [131, 128, 118, 104, 96],
  triglycerides: [175, 162, 171, 198, 210],
  glucose: [97, 94, 92],
  weight: [171, 168.5, 166, 163.5, 162],
}

function screeningsOfMember(): Measurement[] {
  const { EmployeeID } = personByEmail('member@example.com')!
  return Object.entries(screenings).flatMap(([name, values]) =>
    values.map((Value, index) => {
      const { BiometricTypeID, BaseUnitID = null } = biometricTypeByID(measures[name as keyof typeof measures])!
      // The last value is 20 days old and each earlier one 90 days older, whatever the length:
      // five values start 380 days ago, the three of glucose 200.
      const daysAgo = 20 + (values.length - 1 - index) * 90
      const dates = { ScreeningDate: day(-daysAgo), DateAdded: moment(-daysAgo) }
      return { EmployeeID, BiometricTypeID, Value, OriginalValue: Value, OriginalBaseUnitID: BaseUnitID, Source: 'form' as const, ...dates }
    }),
  )
}

/** Between which values the colleagues lie, the fittest first, and the decimals that are measured. */
const spreads: Partial<Record<keyof typeof measures, [best: number, worst: number, decimals?: number]>> = {
  systolic: [96, 176],
  diastolic: [57, 108],
  cholesterol: [150, 280],
  hdl: [72, 28],
  ldl: [70, 210],
  triglycerides: [80, 260],
  weight: [118, 255, 1],
  bmi: [18, 36, 1],
  height: [61, 76],
  waistToHip: [0.72, 1.1, 2],
  bodyFat: [12, 41, 1],
  heartRate: [52, 100],
}

/** A screening each half year for five years, from which they come a little fitter each time. */
function screeningsOfColleagues(): Measurement[] {
  const screened = colleagues()
  // Eleven rounds, 181 days apart, from 1811 days ago to yesterday.
  return Array.from({ length: 11 }, (_, round) => 1 + (10 - round) * 181).flatMap((daysAgo) => {
    const dates = { ScreeningDate: day(-daysAgo), DateAdded: moment(-daysAgo) }
    return Object.entries(spreads).flatMap(([name, [best, worst, decimals = 0]]) => {
      const { BiometricTypeID, BaseUnitID = null } = biometricTypeByID(measures[name as keyof typeof measures])!
      return screened.map(({ EmployeeID }, index): Measurement => {
        // Between 0 and 1, since the two remainders reach at most 19 and 10. It depends on index
        // and type alone, so a person keeps the same standing from round to round.
        const own = (((index * 7) % 20) + ((index * BiometricTypeID * 5) % 11)) / 29
        // Height must not change with time, so it skips the terms for age and jitter. For systolic
        // at index 1, own is 12 / 29, and the share falls from 0.524 in the first round to 0.339
        // in the last, which gives 138 and then 123.
        const share = name === 'height' ? own : 0.8 * own + daysAgo / 12_000 + ((index * daysAgo) % 7) / 120
        // This works downwards too: for hdl the worst is below the best, so the difference is
        // negative. toFixed returns text, hence Number.
        const Value = Number((best + (worst - best) * share).toFixed(decimals))
        const Source = index % 5 ? 'form' : 'self'
        return { EmployeeID, BiometricTypeID, Value, OriginalValue: Value, OriginalBaseUnitID: BaseUnitID, Source, ...dates }
      })
    })
  })
}

/**
 * addMeasurement pushes into this list, whereas measurementsOf sorts a filtered copy and leaves
 * the order here alone.
 */
export const measurements = remembered(() => [...screeningsOfMember(), ...screeningsOfColleagues()])

/** A member's values, the oldest first. */
export const measurementsOf = ({ EmployeeID }: Individual) =>
  measurements.current
    .filter((each) => each.EmployeeID === EmployeeID)
    .sort((one, other) => one.ScreeningDate.localeCompare(other.ScreeningDate))

export function addMeasurement(
  { EmployeeID }: Individual,
  reported: ReportedBiometric,
  ScreeningDate: string,
  Source: Measurement['Source'],
) {
  const { BiometricTypeID, Value: OriginalValue, OriginalBaseUnitID } = reported
  // The type has to exist, or reading BaseUnitID throws. A null unit is looked up as 0.
  const [from, to] = [OriginalBaseUnitID, biometricTypeByID(BiometricTypeID)!.BaseUnitID].map((id) => unitByID(id ?? 0))
  // Rounded to one decimal only when converted, so 154.32 becomes 154.3. If either unit is not
  // found, or both are the same, the value stays exactly as reported.
  const Value = from && to && from !== to ? Math.round(convertUnits(OriginalValue, from, to) * 10) / 10 : OriginalValue
  measurements.current.push({
    EmployeeID,
    BiometricTypeID,
    Value,
    OriginalValue,
    OriginalBaseUnitID,
    ScreeningDate,
    Source,
    DateAdded: moment(0),
  })
  return measurements.current.at(-1)!
}
