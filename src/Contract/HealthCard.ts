import type { CrudEndpoint } from './Crud'
import type { FilePref, ReportFilter, ReportSeries, SentFileRow } from './Reports'

export const BiometricNames = [
  'Age',
  'Gender',
  'Height',
  'LDL',
  'HDL',
  'Triglycerides',
  'Total Cholesterol',
  'Blood Pressure',
  'BMI',
  'Waist to Hip Ratio',
  'Body Fat Percentage',
  'Weight',
  'Resting Heart Rate',
] as const

export type BiometricName = (typeof BiometricNames)[number]

export interface HealthCardFilter extends ReportFilter {
  biometric: BiometricName
  /** Values of the constants' `SourceObjects`. None stands for all, and "Age" has no sources. */
  dataSources: string[]
}

interface ChartRecord {
  backgroundColor: string
  /** What the chart says when it has no points. */
  noDataMessage: string
}

/** How many members each class holds, by their latest value. */
export interface Distribution<Point = number> extends ChartRecord {
  /** 0 where there are too few members; then there are no values. */
  totalCount: number
  series: { data: Point[] }
  xAxis: { categories: string[] }
}

/** A class of blood pressure: diastolic across, systolic up, and its members as the size. */
export interface Bubble {
  x: number
  y: number
  z: number
  label: string
}

/** One value for each year; that of a year with too few members is null. */
export interface OverTime extends ChartRecord {
  noDisplay: boolean
  /** For columns. */
  categories?: string[]
  series?: ReportSeries[]
  /** For an average in its range. */
  average?: (number | null)[]
  range?: ([lowest: number, highest: number] | null)[]
  /** The start of the first year in UTC, in milliseconds. */
  pointStart?: number
}

type SharedKey =
  | 'age'
  | 'gender'
  | 'height'
  | 'ldl'
  | 'hdl'
  | 'triglycerides'
  | 'total_cholesterol'
  | 'bmi'
  | 'waist_to_hip_ratio'
  | 'body_fat_percentage'
  | 'weight'
  | 'resting_heart_rate'
export type DistributionKey = SharedKey | 'blood_pressure'
export type OverTimeKey = SharedKey | 'diastolic' | 'systolic'

/** The records of the chosen biometric; none for an organisation without biometrics. */
export interface HealthCard {
  chart: Partial<Record<DistributionKey, Distribution>> & { blood_pressure_bubble?: Distribution<Bubble> }
  chartOverTime: Partial<Record<OverTimeKey, OverTime>>
}

export interface BiometricFilePref extends FilePref {
  BiometricFilePrefID: number
}

declare module './endpoints' {
  interface Endpoints {
    'Reports\\GetHealthCard': { params: HealthCardFilter; payload: HealthCard }
    /** These two are for our own staff. */
    'Reports\\GetBiometricFileHistory': { params: object; payload: SentFileRow[] }
    'CRUD\\BiometricFilePrefs': CrudEndpoint<BiometricFilePref>
  }
}
