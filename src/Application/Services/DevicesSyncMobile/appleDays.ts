import type { AppleHealthData, HealthDayRow, HealthSample } from '#contract/HealthData'
import { groupBy } from '#app/Utility/lists'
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

/** Two samples that are closer than this belong to one night or one ride. */
const pause = 30 * 60_000

/**
 * Apple Health keeps a ride in pieces, and a night once as "in bed" and once as "asleep". Of a distance that several sources have
 * measured, the longest counts.
 */
export function joined(samples: HealthSample[]) {
  const parts: { end: number; samples: HealthSample[] }[] = []
  for (const sample of samples.toSorted((one, other) => Date.parse(one.startDate) - Date.parse(other.startDate))) {
    const end = Date.parse(sample.endDate ?? sample.startDate)
    const last = parts.at(-1)
    if (last && Date.parse(sample.startDate) - last.end < pause) {
      last.samples.push(sample)
      last.end = Math.max(last.end, end)
    } else parts.push({ end, samples: [sample] })
  }
  return parts.map(({ end, samples }) => {
    const [first] = samples
    if (samples.length === 1) return first!
    const quantities = Object.values(groupBy(samples, 'sourceBundleId')).map((own) =>
      own.reduce((sum, each) => sum + (each.quantity ?? 0), 0),
    )
    const quantity = Math.max(...quantities)
    return { ...first!, endDate: new Date(end).toISOString(), ...(quantity && { quantity }) }
  })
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
  const whole = (samples: HealthSample[] = []) => text(joined(samples))
  return {
    workouts: text(recent),
    cycle: whole(cycle),
    activeminutes: text(exercise),
    walkrun: '',
    sleep: whole(sleep),
    steps: text(merged),
  }
}
