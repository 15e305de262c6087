import type { BiometricName, DistributionKey, OverTimeKey } from '#contract/HealthCard'
import { measures } from '../data/biometrics'

/** Each class holds the values below its limit that no earlier one holds; the last has none. */
export type Classes = [label: string, below?: number][]

export const placeAmong = (classes: Classes, value: number) => classes.findIndex(([, below = Infinity]) => value < below)

/** "Under 30", "30–39", …, "60 and over", for values that are written in whole numbers. */
const between = (...limits: number[]): Classes => [
  ...limits.map((limit, index): Classes[number] => [index ? `${limits[index - 1]}–${limit - 1}` : `Under ${limit}`, limit]),
  [`${limits.at(-1)} and over`],
]

export const ageClasses = between(30, 40, 50, 60)
export const systolicClasses = between(90, 120, 140)
export const diastolicClasses = between(60, 80, 90)

/** In the order of those two. Each bubble stands in the middle of its field on the chart. */
export const pressureClasses = [
  { label: 'Low', x: 50, y: 80 },
  { label: 'Normal', x: 70, y: 105 },
  { label: 'Elevated', x: 85, y: 130 },
  { label: 'High', x: 95, y: 150 },
]

interface Measured {
  key: DistributionKey & OverTimeKey
  type: number
  classes: Classes
  /** Over time it is an average in its range, not columns. */
  asRange?: boolean
}

/** The biometrics that are one type of measurement each. */
// prettier-ignore
export const measured: Record<Exclude<BiometricName, 'Age' | 'Gender' | 'Blood Pressure'>, Measured> = {
  Height: { key: 'height', type: measures.height, classes: between(62, 65, 68, 71, 74), asRange: true },
  Weight: { key: 'weight', type: measures.weight, classes: between(125, 150, 175, 200, 225), asRange: true },
  LDL: { key: 'ldl', type: measures.ldl, classes: between(100, 130, 160, 190) },
  HDL: { key: 'hdl', type: measures.hdl, classes: between(40, 50, 60) },
  Triglycerides: { key: 'triglycerides', type: measures.triglycerides, classes: between(150, 200, 500) },
  'Total Cholesterol': { key: 'total_cholesterol', type: measures.cholesterol, classes: between(200, 240) },
  BMI: { key: 'bmi', type: measures.bmi, classes: [['Under 18.5', 18.5], ['18.5–24.9', 25], ['25–29.9', 30], ['30 and over']] },
  'Waist to Hip Ratio': { key: 'waist_to_hip_ratio', type: measures.waistToHip, classes: [['Under 0.80', 0.8], ['0.80–0.89', 0.9], ['0.90–0.99', 1], ['1.00 and over']] },
  'Body Fat Percentage': { key: 'body_fat_percentage', type: measures.bodyFat, classes: between(15, 20, 25, 30, 35) },
  'Resting Heart Rate': { key: 'resting_heart_rate', type: measures.heartRate, classes: between(60, 70, 80, 90) },
}
