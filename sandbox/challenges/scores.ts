import dayjs from 'dayjs'
import type { ChallengeCalendarEvent, ChallengeProgressBar, LeaderboardRow } from '#contract/Challenges'
import { allRecords, recordsOf, type ActivityRecord } from '../data/activityRecords'
import type { ChallengeRecord, Measure, Period } from '../data/challenges'
import { crowdName, isOfCrowd, stepsOfDay } from '../data/crowd'
import { personByID } from '../data/people'
import { moment } from '../tools/dates'
import { groupBy } from '../tools/groupBy'

type Span = Pick<Period, 'StartDate' | 'EndDate'>

const sumOf = (amount: (activity: ActivityRecord) => number | undefined) => (activities: ActivityRecord[]) =>
  Math.round(activities.reduce((sum, each) => sum + (amount(each) ?? 0), 0) * 100) / 100
const dayOf = ({ ActivityDate }: ActivityRecord) => ActivityDate.slice(0, 10)

const measures: Record<Measure, (activities: ActivityRecord[]) => number> = {
  steps: sumOf((each) => each.TotalSteps),
  miles: sumOf((each) => each.TotalMiles),
  minutes: sumOf((each) => (each.TotalDuration ?? 0) / 60),
  visits: (activities) => activities.length,
  times: (activities) => activities.length,
  days: (activities) => new Set(activities.map(dayOf)).size,
}

export const pointsOf = ({ measure }: ChallengeRecord, activities: ActivityRecord[]) => measures[measure](activities)

/** "12,500 steps", "1 visit" */
export const inWords = ({ measure }: ChallengeRecord, points: number) =>
  `${points.toLocaleString('en-US')} ${points === 1 ? measure.slice(0, -1) : measure}`

/** Until when activities may be handed in. */
export const syncBy = ({ EndDate, AfterChallengeSyncMinutes = 0 }: ChallengeRecord) =>
  EndDate ? dayjs(EndDate).add(AfterChallengeSyncMinutes, 'minute').format('YYYY-MM-DD HH:mm:ss') : null

/** Tells the activities that count, in the whole challenge or in a span of it. */
export function countsFor(challenge: ChallengeRecord, { StartDate, EndDate }: Span = challenge) {
  const last = syncBy(challenge)
  return ({ ActivityTypeID, ActivityDate, DateAdded = '', IsCompleted }: ActivityRecord) =>
    !!IsCompleted &&
    challenge.ActivityTypeIDs.includes(ActivityTypeID) &&
    ActivityDate >= StartDate &&
    (!EndDate || (ActivityDate < EndDate && DateAdded <= last!))
}

export const activitiesOf = (challenge: ChallengeRecord, EmployeeID: number, span?: Span) =>
  recordsOf({ EmployeeID }).filter(countsFor(challenge, span))

export const hasReachedTargets = (challenge: ChallengeRecord, EmployeeID: number) =>
  challenge.periods.every((period) => pointsOf(challenge, activitiesOf(challenge, EmployeeID, period)) >= period.Target)

const daysBetween = (start: string, end: string) => dayjs(end).diff(start, 'day', true)
const daysSoFar = ({ StartDate, EndDate }: Span) =>
  Math.max(0, daysBetween(StartDate, EndDate && EndDate < moment(0) ? EndDate : moment(0)))

/** A bar for each period that has begun. It is on track while the points keep up with the days that are over. */
export function progressOf(challenge: ChallengeRecord, EmployeeID: number): ChallengeProgressBar[] {
  return challenge.periods
    .filter(({ StartDate }) => StartDate <= moment(0))
    .map((period, index) => {
      const Value = pointsOf(challenge, activitiesOf(challenge, EmployeeID, period))
      const share = period.EndDate ? daysSoFar(period) / daysBetween(period.StartDate, period.EndDate) : 1
      const MeetingGoal = Value >= period.Target * share
      return {
        Title: challenge.periods.length > 1 ? `Round ${index + 1}` : `Your ${challenge.measure}`,
        Value,
        FormattedValue: inWords(challenge, Value),
        MaxValue: period.Target,
        FormattedMaxValue: period.Target.toLocaleString('en-US'),
        Color: MeetingGoal ? '#47780f' : '#12689a',
        MeetingGoal,
      }
    })
}

export const calendarOf = (challenge: ChallengeRecord, EmployeeID: number): ChallengeCalendarEvent[] =>
  [...groupBy(activitiesOf(challenge, EmployeeID), dayOf)].map(([start, activities]) => ({
    title: activities.map((each) => each.Title).join('; '),
    start,
    ActivityTypeIconURLs: [...new Set(activities.flatMap((each) => each.ActivityTypeImageUrl ?? []))],
  }))

export const nameOf = (EmployeeID: number) => (isOfCrowd(EmployeeID) ? crowdName(EmployeeID) : (personByID(EmployeeID)?.FullName ?? ''))

/** The best first; equal points share a place. */
function ranked<Entry extends { Points: number }>(entries: Entry[]) {
  const sorted = entries.toSorted((one, other) => other.Points - one.Points)
  let place = 0
  return sorted.map((entry, index) => [entry, (place = entry.Points === sorted[index - 1]?.Points ? place : index + 1)] as const)
}

/** Everybody by place; in a team challenge team by team. */
export function standingsOf(challenge: ChallengeRecord): LeaderboardRow[] {
  const activities = groupBy(allRecords().filter(countsFor(challenge)), (each) => each.EmployeeID)
  const days = Math.max(1, Math.ceil(daysSoFar(challenge)))
  const scored = challenge.members.map(({ EmployeeID, ChallengeTeamID }) => {
    const Points = isOfCrowd(EmployeeID) ? stepsOfDay(EmployeeID) * days : pointsOf(challenge, activities.get(EmployeeID) ?? [])
    return { EmployeeID, ChallengeTeamID, FullName: nameOf(EmployeeID), Points, DailyAverage: Math.round((Points / days) * 10) / 10 }
  })
  const rows = ranked(scored).map(([row, Place]) => ({ ...row, Place }))
  if (!challenge.IsTeam) return rows

  const byTeam = groupBy(rows, (row) => row.ChallengeTeamID)
  const teams = challenge.teams.map(({ ChallengeTeamID, Name }) => {
    const members = byTeam.get(ChallengeTeamID) ?? []
    return { Name, members, Points: members.reduce((sum, { Points }) => sum + Points, 0) }
  })
  return ranked(teams).flatMap(([{ Name, members }, TeamPlace]) =>
    ranked(members).map(([row, PlaceInTeam]) => ({ ...row, TeamName: Name, TeamPlace, PlaceInTeam })),
  )
}
