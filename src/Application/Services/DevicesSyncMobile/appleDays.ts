import type { AppleHealthData, HealthDayRow, HealthSample } from '#contract/HealthData'
import { dayjs } from '#framework/dates'
import { Days } from './uploader'

/** What Apple Health has of one day. */
export interface AppleDay {
  /** Its local midnight, as ISO text. */
  startDate: string
  steps?: number
  distance?: number
  exercise?: HealthSample[]
}

export interface AppleAnswers {
  workouts?: HealthSample[]
  cycle?: HealthSample[]
  sleep?: HealthSample[]
  days: AppleDay[]
}

/** A watch and a phone count the same minutes, so the day takes the source with the most; the first one on a tie. */
export function bestSource({ startDate, exercise }: AppleDay): HealthDayRow | undefined {
  const sources = new Map<string | undefined, HealthDayRow>()
  for (const { sourceName, sourceBundleId, quantity = 0 } of exercise ?? []) {
    if (!(quantity > 0)) continue
    const row = sources.get(sourceBundleId) ?? { sourceName, sourceBundleId, startDate, steps: 0, distance: 0, duration: 0 }
    row.duration += quantity * 60
    sources.set(sourceBundleId, row)
  }
  return [...sources.values()].sort((one, other) => other.duration - one.duration)[0]
}

/** The lists of an upload; nothing where the store has given nothing at all. The same data always make the same texts. */
export function appleLists({ workouts, cycle, sleep, days }: AppleAnswers): Omit<AppleHealthData, 'uuid'> | undefined {
  const recent = (workouts ?? []).filter(({ startDate }) => dayjs().diff(startDate, 'day') <= Days)
  const exercise = days.flatMap((day) => bestSource(day) ?? [])
  const rows = days.map(({ startDate, steps, distance }): HealthDayRow => ({
    startDate,
    steps: steps || 0,
    distance: distance || 0,
    duration: 0,
  }))
  const merged = [...rows.filter(({ distance }) => distance), ...rows.filter(({ steps, distance }) => steps && !distance)]
  if (![recent, cycle, exercise, sleep, merged].some((list) => list?.length)) return undefined

  const text = (list?: object[]) => JSON.stringify(list ?? [])
  return { workouts: text(recent), cycle: text(cycle), activeminutes: text(exercise), walkrun: '', sleep: text(sleep), steps: text(merged) }
}
