/**
 * Where the list scrolls for a picked day: to the activity right above that day's own, or above the next older ones.
 * `days` runs from the newest to the oldest; nothing where the list already begins with that day.
 */
export function indexForDay(days: string[], picked: string) {
  const newest = days[0]
  const oldest = days.at(-1)
  if (!newest || !oldest || picked === newest) return undefined
  if (picked > newest) return 0
  if (picked <= oldest) return days.length
  return days.findLastIndex((day) => day > picked)
}
