import type { SamsungEntry, SamsungHealthData, SamsungStepEntry } from '#contract/HealthData'

const allSources = -2
const samsungItself = 0

const isOtherSource = ({ source_type }: SamsungStepEntry) => source_type !== allSources && source_type !== samsungItself

/** A day is its total of all sources; without one, what Samsung Health counted itself; without that, the source that counted most. */
export function stepsPerDay(entries: SamsungStepEntry[]) {
  const kept = entries.filter(({ source_type }) => source_type === allSources)
  for (const entry of [...entries.filter(({ source_type }) => source_type === samsungItself), ...entries.filter(isOtherSource)]) {
    const place = kept.findIndex(({ day_time }) => day_time === entry.day_time)
    const rival = kept[place]
    if (!rival) kept.push(entry)
    else if (isOtherSource(rival) && rival.count < entry.count) kept[place] = entry
  }
  return kept
}

/** The lists of an upload, of what lies after `cutoff`; nothing where that is nothing. */
export function samsungLists(
  sleep: SamsungEntry[],
  exercise: SamsungEntry[],
  steps: SamsungStepEntry[],
  cutoff: number,
): Omit<SamsungHealthData, 'uuid'> | undefined {
  const isRecent = ({ startTime }: SamsungEntry) => startTime > cutoff
  const workouts = exercise.filter(isRecent)
  const nights = sleep.filter(isRecent)
  const days = stepsPerDay(steps.filter(({ day_time }) => day_time > cutoff))
  if (!workouts.length && !nights.length && !days.length) return undefined
  return { workouts: JSON.stringify(workouts), sleep: JSON.stringify(nights), steps: JSON.stringify(days) }
}
