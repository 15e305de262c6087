/*
 * Describes the charts of body measurements and rates a member's values against their limits.
 * `linesOf` pairs a chart's measures with the values there are, `stepOf` counts how many limits a
 * value has reached, and `ratingOf` takes the worst of those counts as an index into `ratings`.
 * The labels at the end turn each possible rating into a condition that can be tested on a
 * member's measurements.
 */
import type { BiometricLabel } from '#contract/Criteria'
import { biometricTypeByID, measures, type Measurement } from './biometrics'

/** A chart shows one or two measures, and rates each by the values from which it is elevated and high. Descending ones mean that more is better. */
type Chart = [title: string, description: string, limits: Partial<Record<keyof typeof measures, [elevated: number, high: number] | null>>]

/**
 * Null instead of limits means that the measure is shown but not rated.
 */
export const charts: Record<string, Chart> = {
  bloodpressure: [
    'Blood Pressure',
    'How hard your blood presses on your arteries, in mmHg. Below <strong>120 over 80</strong> is normal.',
    { systolic: [120, 140], diastolic: [80, 90] },
  ],
  cholesterol: [
    'Total Cholesterol',
    'All cholesterol in your blood. Aim for less than <strong>200 mg/dL</strong>.',
    { cholesterol: [200, 240] },
  ],
  hdl: ['HDL', 'The cholesterol that protects your heart. Aim for <strong>50 mg/dL</strong> or more.', { hdl: [50, 40] }],
  ldl: ['LDL', 'The cholesterol that builds up in arteries. Aim for less than <strong>100 mg/dL</strong>.', { ldl: [100, 160] }],
  triglycerides: ['Triglycerides', 'The fat in your blood. Aim for less than <strong>150 mg/dL</strong>.', { triglycerides: [150, 200] }],
  glucose: ['Fasting Glucose', 'Your blood sugar before breakfast. Below <strong>100 mg/dL</strong> is normal.', { glucose: [100, 126] }],
  a1c: ['A1C', 'Your blood sugar over the last three months. Below <strong>5.7%</strong> is normal.', { a1c: [5.7, 6.5] }],
  weight: ['Weight', 'In pounds. The trend says more than any single value.', { weight: null }],
  waist: ['Waist', 'In inches, measured just above the hips.', { waist: null }],
  bmi: ['Body Mass Index', 'Your weight in relation to your height. From <strong>25</strong> on it counts as raised.', { bmi: [25, 30] }],
  height: ['Height', 'In inches, without shoes.', { height: null }],
  waisttohip: ['Waist to Hip Ratio', 'Your waist divided by your hips. Lower is better for your heart.', { waistToHip: null }],
  bodyfat: ['Body Fat', 'In percent of your weight.', { bodyFat: null }],
  heartrate: ['Resting Heart Rate', 'Beats a minute while you sit still. Below <strong>80</strong> is good.', { heartRate: [80, 100] }],
}
/**
 * The order is the scale: the number of limits reached, 0 to 2, picks the entry.
 */
export const ratings = [
  { severity: 'normal', label: 'Normal' },
  { severity: 'elevated', label: 'Borderline' },
  { severity: 'high', label: 'At Risk' },
]

/** The chart's measures of which there are values. */
export const linesOf = ([, , limits]: Chart, all: Measurement[]) =>
  Object.entries(limits)
    .map(([name, bounds]) => ({ type: biometricTypeByID(measures[name as keyof typeof measures])!, bounds }))
    .map((line) => ({ ...line, values: all.filter((each) => each.BiometricTypeID === line.type.BiometricTypeID) }))
    .filter(({ values }) => values.length)

/**
 * For limits [120, 140] a value of 130 reaches one and 140 both. For the descending [50, 40] a
 * value must fall below: 50 reaches none, 45 one and 39 both.
 */
const stepOf = ({ Value }: Measurement, bounds: [number, number]) =>
  bounds.filter((bound) => (bounds[0] < bounds[1] ? Value >= bound : Value < bound)).length

/** By the worst of the latest values; nothing where none is rated. */
export const ratingOf = (chart: Chart, all: Measurement[]) =>
  ratings[Math.max(...linesOf(chart, all).map(({ bounds, values }) => (bounds ? stepOf(values.at(-1)!, bounds) : -1)))]

/** One for each rating of each rated chart. */
export const biometricLabels = Object.values(charts).flatMap((chart) => {
  const [Biometric, , limits] = chart
  // The first measure stands for the whole chart, both in the label's ID and in whether there are
  // labels at all. For blood pressure that is systolic.
  const [measure, bounds] = Object.entries(limits)[0]!
  // A chart without limits yields no labels. For the others the measure's number is followed by a
  // digit from 1 to 3, so measure 7 would give 71, 72 and 73.
  return (bounds ? ratings : []).map((rating, step): BiometricLabel & { holds(all: Measurement[]): boolean } => ({
    BiometricLabelID: measures[measure as keyof typeof measures] * 10 + step + 1,
    Biometric,
    Label: rating.label,
    // Compares the very objects of `ratings`, so copies would not match. Blood pressure of 118
    // over 92 gives steps 0 and 2, so only 'At Risk' holds. Without values `ratingOf` gives
    // undefined and none of the labels holds. The last value counts as the latest, so the
    // measurements must come oldest first.
    holds: (all) => ratingOf(chart, all) === rating,
  }))
})
