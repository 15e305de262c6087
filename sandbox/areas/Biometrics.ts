import type { Biometric } from '#contract/Biometrics'
import { whileOffered } from '../accounts/products'
import { ok } from '../server/answers'
import { biometricTypeByID, measurementsOf, measures, type Measurement } from '../data/biometrics'
import { individual } from '../server/who'

/** A chart shows one or two measures, and rates each by the values from which it is elevated and high. Descending ones mean that more is better. */
type Chart = [title: string, description: string, limits: Partial<Record<keyof typeof measures, [elevated: number, high: number] | null>>]

const charts: Record<string, Chart> = {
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
const ratings = [
  { severity: 'normal', label: 'Normal' },
  { severity: 'elevated', label: 'Borderline' },
  { severity: 'high', label: 'At Risk' },
]

export const answers = whileOffered('AllowHealthcard', {
  'Biometrics\\GetEmployeeBiometrics': (_, call) => {
    const all = measurementsOf(individual(call)!)
    const BiometricsGrouped: Record<string, Record<string, Biometric>> = {}
    for (const [key, [title, description, limits]] of Object.entries(charts)) {
      const lines = Object.entries(limits)
        .map(([name, bounds]) => ({ type: biometricTypeByID(measures[name as keyof typeof measures])!, bounds }))
        .map((line) => ({ ...line, values: all.filter((each) => each.BiometricTypeID === line.type.BiometricTypeID) }))
        .filter(({ values }) => values.length)
      if (!lines.length) continue
      const series = lines.map(({ type, values }) => ({
        name: type.Name,
        data: values.map((each) => ({ x: each.ScreeningDate, y: each.Value })),
      }))
      const worst = Math.max(...lines.map(({ bounds, values }) => (bounds ? stepOf(values.at(-1)!, bounds) : -1)))
      const group = (BiometricsGrouped[lines[0]!.type.DisplayGroup!] ??= {})
      group[key] = { title, description: `<p>${description}</p>`, series, ...ratings[worst] }
    }
    return ok({ BiometricsGrouped })
  },
})

const stepOf = ({ Value }: Measurement, bounds: [number, number]) =>
  bounds.filter((bound) => (bounds[0] < bounds[1] ? Value >= bound : Value < bound)).length
