/*
 * Builds the methods of `shealth` with three small factories, which all end in callPlugin for
 * 'HealthPlugin'. `plain` sends no arguments, `withFlags` sends the wanted permissions as a row of
 * booleans, and `byType` works the data type into the name of the action. The finished object
 * carries the constants too, and importing the module also puts it on `window`.
 */
import { callPlugin, type Failure, type Success } from './plugins'

/**
 * An option left out counts as false.
 */
export interface PermissionOptions {
  isHeartRateReadPermissionRequired?: boolean
  isUvExposureReadPermissionRequired?: boolean
  isSleepReadPermissionRequired?: boolean
  isExerciseReadPermissionRequired?: boolean
  isStepDailyTrendReadPermissionRequired?: boolean
}

/**
 * Answers are passed on as they come; nothing checks at run time that they have this shape.
 */
export interface Permissions {
  hasSleepReadPermission?: boolean
  hasExerciseReadPermission?: boolean
  hasStepDailyTrendReadPermission?: boolean
}

export interface Entries<Entry> {
  item_count: number
  items: Entry[]
}

/**
 * The step trend alone has "shealth" in its id, the others "health". Types are looked up by the
 * whole string, so the difference matters.
 */
const dataTypes = {
  DATA_TYPE_HEART_RATE: 'com.samsung.health.heart_rate',
  DATA_TYPE_UV_EXPOSURE: 'com.samsung.health.uv_exposure',
  DATA_TYPE_SLEEP: 'com.samsung.health.sleep',
  DATA_TYPE_EXERCISE: 'com.samsung.health.exercise',
  DATA_TYPE_STEP_DAILY_TREND: 'com.samsung.shealth.step_daily_trend',
}

/** What the native side answers with, to the capital. */
const statusTexts = {
  INVALID_PARAMETER: 'invalid parameter',
  CONNECTED: 'Connected',
  DISCONNECTED: 'Disconnected',
  UNABLE_TO_DISCONNECT: 'Unable to disconnect',
  OBSERVER_ALREADY_ADDED: 'observer already added',
  OBSERVER_SUCCESSFULLY_ADDED: 'observer successfully added',
  DATA_TYPE_VALUE_CHANGED: 'data type value changed',
  OBSERVER_SUCCESSFULLY_REMOVED: 'Observer successfully removed',
  NO_DATA_FOUND: 'No data found',
  OBSERVER_NOT_ADDED: 'Observer not added',
}

/**
 * Spread into `shealth` after the other two tables, so a name that stood in an earlier one as well
 * would take its value from here.
 */
const connectionErrors = {
  UNKNOWN: 0,
  CONNECTION_FAILURE: 1,
  PLATFORM_NOT_INSTALLED: 2,
  OLD_VERSION_SDK: 3,
  OLD_VERSION_PLATFORM: 4,
  TIMEOUT: 5,
  PLATFORM_DISABLED: 6,
  USER_PASSWORD_NEEDED: 7,
  PLATFORM_SIGNATURE_FAILURE: 8,
  USER_AGREEMENT_NEEDED: 9,
}

/** How each type is called within the names of its actions. */
const typeNames = new Map([
  [dataTypes.DATA_TYPE_HEART_RATE, 'HeartRate'],
  [dataTypes.DATA_TYPE_UV_EXPOSURE, 'UvExposure'],
  [dataTypes.DATA_TYPE_SLEEP, 'Sleep'],
  [dataTypes.DATA_TYPE_EXERCISE, 'Exercise'],
  [dataTypes.DATA_TYPE_STEP_DAILY_TREND, 'StepDailyTrend'],
])

/**
 * Takes the action now and the callbacks later, so one line below makes a whole method.
 */
const plain = (action: string) => (success: Success<string>, fail: Failure) => callPlugin('HealthPlugin', action, [], success, fail)

const withFlags =
  <Answer>(action: string) =>
  (options: PermissionOptions, success: Success<Answer>, fail: Failure) => {
    // The native side gets positions without names, so this order must stay as it is. With sleep
    // alone wanted, the row is [false, false, true, false, false], and options left out become
    // false by Boolean.
    const flags = [
      options.isHeartRateReadPermissionRequired,
      options.isUvExposureReadPermissionRequired,
      options.isSleepReadPermissionRequired,
      options.isExerciseReadPermissionRequired,
      options.isStepDailyTrendReadPermissionRequired,
    ]
    callPlugin('HealthPlugin', action, flags.map(Boolean), success, fail)
  }

const byType =
  (action: (typeName: string) => string) =>
  <Answer>(dataType: string, success: Success<Answer>, fail: Failure) => {
    // 'com.samsung.health.sleep' gives 'Sleep', so addObserver calls 'addSleepObserver'. An
    // unknown id goes to `fail` at once, without a native call.
    const name = typeNames.get(dataType)
    if (name) callPlugin('HealthPlugin', action(name), [], success, fail)
    else fail(statusTexts.INVALID_PARAMETER)
  }

/** The app's side of its own plugin `com.kestrova.shealth`, which reads Samsung Health on Android. */
export const shealth = {
  ...dataTypes,
  ...statusTexts,
  ...connectionErrors,
  initializeHealthDataService: plain('initializeHealthDataService'),
  connectHealthDataStore: plain('connectHealthDataStore'),
  disconnectHealthDataStore: plain('disconnectHealthDataStore'),
  isPermissionAcquired: withFlags<Permissions>('isPermissionAcquired'),
  /** Succeeds when the member has left the permission screen, whatever was granted. */
  requestPermissions: withFlags<unknown>('requestPermissions'),
  addObserver: byType((name) => `add${name}Observer`),
  removeObserver: byType((name) => `remove${name}Observer`),
  getCurrentEntry: byType((name) => `getCurrent${name}Entry`),
}

// Sets `samsung` as a whole: an object already under that name is replaced, not merged.
Object.assign(window, { samsung: { shealth } })
