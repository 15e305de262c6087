export const appleTypes = {
  walkRun: 'HKQuantityTypeIdentifierDistanceWalkingRunning',
  steps: 'HKQuantityTypeIdentifierStepCount',
  cycle: 'HKQuantityTypeIdentifierDistanceCycling',
  exerciseTime: 'HKQuantityTypeIdentifierAppleExerciseTime',
  workouts: 'HKWorkoutTypeIdentifier',
  sleep: 'HKCategoryTypeIdentifierSleepAnalysis',
}

/** What Apple Health is asked; its times are ISO texts. */
export interface HealthQuery {
  startDate: string
  endDate: string
  sampleType: string
  unit: string
}

/** A sample or a workout of Apple Health. It travels to the server whole; what came in pieces, such as a night, is joined before. */
export interface HealthSample {
  startDate: string
  endDate?: string
  quantity?: number
  sourceName?: string
  sourceBundleId?: string
  /** Of a workout: as "running" or "biking", and the distance in meters. */
  activityType?: string
  distance?: number
}

/** One day of one series, in meters and seconds. */
export interface HealthDayRow {
  sourceName?: string
  sourceBundleId?: string
  /** The day's local midnight, as ISO text. */
  startDate: string
  steps: number
  distance: number
  duration: number
}

/** A night or an exercise of Samsung Health, in milliseconds and meters. It travels to the server whole. */
export interface SamsungEntry {
  startTime: number
  endTime?: number
  exerciseType?: string
  distance?: number
}

/** What one source counted on one day. */
export interface SamsungStepEntry {
  day_time: number
  /** -2: all sources together; 0: Samsung Health itself; else another source. */
  source_type: number
  count: number
}

/** But for `uuid`, each is a list as JSON. */
export interface SamsungHealthData {
  workouts: string
  sleep: string
  steps: string
  uuid: string
}

export interface AppleHealthData extends SamsungHealthData {
  cycle: string
  activeminutes: string
  /** Always empty: the distances travel in `steps`. */
  walkrun: ''
}

declare module './endpoints' {
  interface Endpoints {
    'AddActivity\\SaveAppleHealthData': { params: AppleHealthData; payload: { updated: boolean } }
    'AddActivity\\SaveSamsungHealthData': { params: SamsungHealthData; payload: { updated: boolean } }
  }
}
