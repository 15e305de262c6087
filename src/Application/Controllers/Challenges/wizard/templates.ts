/*
 * Filters challenge templates by how long they last, on top of the general template filter, and
 * puts that length into words.
 */
import { passesFilter, type TemplateFilter } from '#app/Directives/TemplateSelector/templates'
import type { ChallengeTemplate } from '#contract/ChallengeEditing'
import { dateOf } from '#framework/dates'
import { secondsBetween } from '../editing/schedule'

export interface DurationOption {
  text: string
  /** In seconds; both count as within. */
  minDuration?: number
  maxDuration?: number
}

export interface ChallengeFilter extends TemplateFilter {
  durations: DurationOption[]
}

const week = 7 * 86400

export const durationFilterOptions: DurationOption[] = [
  { text: 'Less than one week', maxDuration: week },
  { text: '1-3 weeks', minDuration: week, maxDuration: 3 * week },
  { text: '3-6 weeks', minDuration: 3 * week, maxDuration: 6 * week },
  { text: 'More than 6 weeks', minDuration: 6 * week },
]

export function passes(template: ChallengeTemplate, filter: ChallengeFilter) {
  const { StartDate, EndDate } = template.Challenge ?? {}
  // NaN fails every comparison, so a template without both dates passes only while no duration is
  // picked.
  const seconds = StartDate && EndDate ? secondsBetween(StartDate, EndDate) : NaN
  const { durations } = filter
  // Picked durations are alternatives. A template of exactly 604800 seconds passes for both "Less
  // than one week" and "1-3 weeks".
  return (
    passesFilter(template, template.ChallengeTags, filter) &&
    (!durations.length || durations.some(({ minDuration = 0, maxDuration = Infinity }) => seconds >= minDuration && seconds <= maxDuration))
  )
}

/** "14 days", "One month" */
export function durationOf({ StartDate, EndDate, Challenge }: ChallengeTemplate) {
  // The template's own dates count only as a pair; otherwise both come from its challenge.
  const [start, end] = StartDate && EndDate ? [StartDate, EndDate] : [Challenge?.StartDateGeneral, Challenge?.EndDateGeneral]
  // The second argument of from() drops "in" or "ago"; then "a month" becomes "One month".
  if (Challenge && start && end) return dateOf.utc(end).from(dateOf.utc(start), true).replace(/^an? /, 'One ')
}
