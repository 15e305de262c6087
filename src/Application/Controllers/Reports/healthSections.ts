/*
 * Picks the charts for one biometric out of a HealthCard, or a message where values are lacking.
 * `healthSection` looks the name up in a table that gives the key of its two records and the kind
 * of its chart over time, then hands the records to the drawing functions. The distribution comes
 * first and decides whether there are charts at all. Blood pressure is spread over four records,
 * so it takes a path of its own, where each record is judged for itself.
 */
import type { ChartConfig } from '#app/Directives/SurveyChart/chartConfig'
import type { BiometricName, DistributionKey, HealthCard, OverTimeKey } from '#contract/HealthCard'
import { bubbleChart, columnsOverTime, distributionChart, rangeOverTime, ringChart, type ColOptions, type RangeTexts } from './healthCharts'

/** What the HealthCard shows of one biometric. */
export interface HealthSection {
  charts: { title: string; config: ChartConfig }[]
  /** Says that there is too little data. */
  message?: string
}

interface Biometric {
  /**
   * One key reads both `chart` and `chartOverTime`, so it has to exist in the two of them.
   */
  key: DistributionKey & OverTimeKey
  /** Of the distribution, where it isn't the biometric's name. */
  title?: string
  /** Over time it is an average in its range, not columns. */
  range?: RangeTexts
}

/**
 * The type demands an entry for each name but blood pressure: a new name without one doesn't
 * compile.
 */
const biometrics: Record<Exclude<BiometricName, 'Blood Pressure'>, Biometric> = {
  Age: { key: 'age', range: { noun: 'Age', axis: 'Age', suffix: ' yrs' } },
  Gender: { key: 'gender' },
  Height: { key: 'height', range: { noun: 'Height', axis: 'Inches', suffix: ' in' } },
  LDL: { key: 'ldl' },
  HDL: { key: 'hdl' },
  Triglycerides: { key: 'triglycerides' },
  'Total Cholesterol': { key: 'total_cholesterol' },
  BMI: { key: 'bmi' },
  'Waist to Hip Ratio': { key: 'waist_to_hip_ratio', title: 'Waist-to-Hip Ratio' },
  'Body Fat Percentage': { key: 'body_fat_percentage', title: 'Body Fat %' },
  Weight: { key: 'weight', range: { noun: 'Weight', axis: 'Pounds', suffix: ' lbs' } },
  'Resting Heart Rate': { key: 'resting_heart_rate' },
}

const checkBack = 'Insufficient data for this biometric. Check back soon!'
const expandRange = 'Insufficient data for this biometric. Try expanding the date range!'

const titled = (title: string, draw: (title: string) => ChartConfig) => ({ title, config: draw(title) })

export function healthSection(name: BiometricName, card: HealthCard, colOptions: ColOptions): HealthSection {
  if (name === 'Blood Pressure') return bloodPressure(card, colOptions)
  const { key, title = name, range } = biometrics[name]
  const [spread, overTime] = [card.chart[key], card.chartOverTime[key]]
  // Without a distribution there is neither a chart nor a message; with a total of 0 there is the
  // message alone, even if values over time exist.
  if (!spread?.totalCount) return { charts: [], message: spread && (name === 'Gender' ? expandRange : checkBack) }

  const charts = [titled(title, (title) => (name === 'Gender' ? ringChart(spread, title, colOptions) : distributionChart(spread, title)))]
  if (overTime && !overTime.noDisplay) {
    const draw = (title: string) => (range ? rangeOverTime(overTime, title, range) : columnsOverTime(overTime, title, colOptions))
    // This takes the name and not `title`: "Body Fat %" is followed by "Body Fat Percentage Over
    // Time".
    charts.push(titled(`${name} Over Time`, draw))
  }
  return { charts }
}

function bloodPressure({ chart, chartOverTime: { diastolic, systolic } }: HealthCard, colOptions: ColOptions): HealthSection {
  const { blood_pressure: spread, blood_pressure_bubble: bubbles } = chart
  const charts: HealthSection['charts'] = []
  if (spread?.totalCount) charts.push(titled('Blood Pressure', (title) => distributionChart(spread, title)))
  if (bubbles?.totalCount) charts.push(titled('Systolic / Diastolic', (title) => bubbleChart(bubbles, title)))
  for (const [name, record] of Object.entries({ Diastolic: diastolic, Systolic: systolic })) {
    if (record && !record.noDisplay)
      charts.push(titled(`${name} Blood Pressure Over Time`, (title) => columnsOverTime(record, title, colOptions)))
  }
  // One hidden record over time is enough if the bubbles are lacking too, so the message may stand
  // beside charts that are shown.
  const isInsufficient = (systolic?.noDisplay || diastolic?.noDisplay) && !bubbles?.totalCount
  return { charts, message: isInsufficient ? checkBack : undefined }
}
