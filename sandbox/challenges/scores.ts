/*
 * Turns activity records into challenge points, and points into progress bars, a calendar and
 * standings. countsFor decides which activities count, scoredIn rewards them one after the other
 * by a period's plan, and pointsOf adds them up; the other results build on these. Points are
 * worked out afresh on each call from copies, so the stored records keep their own rewards.
 * Scoring needs a member's activities oldest first, as each reward is worked out in view of the
 * earlier ones.
 */
import dayjs from 'dayjs'
import type { ChallengeCalendarEvent, ChallengeProgressBar, LeaderboardRow } from '#contract/Challenges'
import { inOrder } from '#contract/Plan'
import { allRecords, deletedRecords, recordsOf, type ActivityRecord } from '../data/activityRecords'
import { syncBy, type ChallengeRecord, type Period, type Span } from '../data/challenges'
import { crowdName, isOfCrowd, stepsOfDay } from '../data/crowd'
import { personByID } from '../data/people'
import { isCounted, roundToCents, sum, tidy, type Reckoned } from '../plans/amounts'
import { applyRequirements, rewardFor } from '../plans/rewards'
import type { EntryRecord } from '../plans/rules'
import { moment } from '../tools/dates'
import { groupBy } from '../tools/groupBy'
import { pointsCalled } from './measures'

const dayOf = ({ ActivityDate }: ActivityRecord) => ActivityDate.slice(0, 10)

/** "12,500 steps", "1 visit" */
function inWords(challenge: ChallengeRecord, points: number) {
  const { UnitSingular, UnitPlural } = pointsCalled(challenge)
  return `${points.toLocaleString('en-US')} ${points === 1 ? UnitSingular : UnitPlural}`
}

/** Activities by hand and a phone's steps bear midnight: the first day of a period counts whole, unless it began in another period. */
function beginningOf({ periods }: ChallengeRecord, { StartDate }: Period) {
  // If one period ends at 09:00 and the next starts then, the next begins at 09:00, and an
  // activity at midnight belongs to the earlier one alone. Without such a neighbour a start at
  // 09:00 reaches back to the whole day.
  const day = StartDate.slice(0, 10)
  return periods.some(({ EndDate }) => EndDate && EndDate > day && EndDate <= StartDate) ? StartDate : day
}

/** Where a plan wants a device, what was typed doesn't count. */
const accepts = (entry: EntryRecord, { ActivityTypeID, IsSelfReported }: ActivityRecord) =>
  entry.ActivityTypeID === ActivityTypeID && !(IsSelfReported && entry.AllowSelfReportedActivity === false)

/** Tells the activities that count, in the whole challenge or in some of its periods. */
export function countsFor(challenge: ChallengeRecord, periods = challenge.periods) {
  // The sync deadline and the spent ids are read once here, not for each activity; build a new
  // filter after the challenge changes.
  const last = syncBy(challenge)
  const spent = new Set(challenge.spentActivityIDs)
  const counted = periods.map((each) => ({ entries: inOrder(each.plan), from: beginningOf(challenge, each), until: each.EndDate }))
  return (activity: ActivityRecord) => {
    const { EmployeeActivityID, ActivityDate, HandedIn, DateDeleted } = activity
    // A deletion after the deadline comes too late to change the result, so the activity still
    // counts. Without a deadline any deletion removes it.
    if (DateDeleted && !(last && DateDeleted > last)) return false
    if (!isCounted(activity) || spent.has(EmployeeActivityID) || (last && HandedIn > last)) return false
    // The start is inclusive and the end exclusive. Dates are compared as text, where "2030-05-01
    // 00:00:00" comes after the bare day "2030-05-01".
    return counted.some(
      ({ entries, from, until }) =>
        ActivityDate >= from && (!until || ActivityDate < until) && entries.some((each) => accepts(each, activity)),
    )
  }
}

const byDate = (one: ActivityRecord, other: ActivityRecord) => one.ActivityDate.localeCompare(other.ActivityDate)

/** A member's activities that count, oldest first. */
export const activitiesOf = (challenge: ChallengeRecord, EmployeeID: number) =>
  [...recordsOf({ EmployeeID }), ...deletedRecords().filter((each) => each.EmployeeID === EmployeeID)]
    .filter(countsFor(challenge))
    .sort(byDate)

/** Of one member's activities, oldest first, those of a period, each with what it earns by the period's plan. */
export function scoredIn(challenge: ChallengeRecord, period: Period, activities: ActivityRecord[]) {
  // Each activity is rewarded with the ones before it in scored at hand, so limits such as a daily
  // maximum can take them into account. Entries of its own type that don't accept it are left out
  // of the plan, so that a typed activity can't earn by an entry that wants a device.
  const entries = inOrder(period.plan)
  const scored: ActivityRecord[] = []
  // What has become of the member's rewards doesn't count here.
  const asNew = { LockedValue: 0, KeptWorth: undefined, IsByOldRules: undefined, TimesPaid: undefined, Unpaid: true }
  for (const activity of activities.filter(countsFor(challenge, [period]))) {
    const plan = {
      ...period.plan,
      IPATs: entries.filter((each) => each.ActivityTypeID !== activity.ActivityTypeID || accepts(each, activity)),
    }
    const { amount: BenefitAmount, ...notes } = rewardFor(plan, { ...activity, ...asNew }, scored, undefined, tidy)
    scored.push({ ...activity, ...asNew, ...notes, BenefitAmount })
  }
  // Requirements come last, once all activities of the period are in the list, and are applied
  // with the full set of entries.
  applyRequirements({ ...period.plan, IPATs: entries }, scored)
  return scored
}

export const pointsOf = (challenge: ChallengeRecord, activities: ActivityRecord[], periods = challenge.periods) =>
  sum(
    periods.flatMap((period) => scoredIn(challenge, period, activities)),
    (each) => each.BenefitAmount,
  )

/** Whether an activity has brought its member points. */
export const scoresIn = (challenge: ChallengeRecord, { EmployeeID, EmployeeActivityID }: ActivityRecord) =>
  challenge.periods.some((period) =>
    scoredIn(challenge, period, activitiesOf(challenge, EmployeeID)).some(
      (each) => each.EmployeeActivityID === EmployeeActivityID && each.BenefitAmount > 0,
    ),
  )

/**
 * Each period must reach its own target; a surplus doesn't carry over. With two targets of 100,
 * points of 150 and 60 are not enough.
 */
export const hasReachedTargets = (challenge: ChallengeRecord, EmployeeID: number) =>
  challenge.periods.every((period) => pointsOf(challenge, activitiesOf(challenge, EmployeeID), [period]) >= period.Target)

/**
 * Fractions of a day are kept, so progress moves on during the day.
 */
const daysBetween = (start: string, end: string) => dayjs(end).diff(start, 'day', true)
/**
 * Stops at the end of the span, and gives 0 for one that hasn't begun.
 */
const daysSoFar = ({ StartDate, EndDate }: Span) =>
  Math.max(0, daysBetween(StartDate, EndDate && EndDate < moment(0) ? EndDate : moment(0)))

/** A bar for each period that has begun. It is on track while the points keep up with the days that are over. */
export function progressOf(challenge: ChallengeRecord, EmployeeID: number): ChallengeProgressBar[] {
  return challenge.periods
    .filter(({ StartDate }) => StartDate <= moment(0))
    .map((period, index) => {
      const Value = pointsOf(challenge, activitiesOf(challenge, EmployeeID), [period])
      // After 3 of 10 days the share is 0.3, so a target of 100 asks for 30 points by then.
      // Without an end the whole target is asked for from the start.
      const share = period.EndDate ? daysSoFar(period) / daysBetween(period.StartDate, period.EndDate) : 1
      const MeetingGoal = Value >= period.Target * share
      return {
        Title: challenge.periods.length > 1 ? `Round ${index + 1}` : `Your ${pointsCalled(challenge).UnitPlural}`,
        Value,
        FormattedValue: inWords(challenge, Value),
        MaxValue: period.Target,
        FormattedMaxValue: period.Target.toLocaleString('en-US'),
        Color: MeetingGoal ? '#47780f' : '#12689a',
        MeetingGoal,
      }
    })
}

/**
 * One event for each day with activities that count. The same icon is shown once a day, and
 * activities without one add none.
 */
export const calendarOf = (challenge: ChallengeRecord, EmployeeID: number): ChallengeCalendarEvent[] =>
  [...groupBy(activitiesOf(challenge, EmployeeID), dayOf)].map(([start, activities]) => ({
    title: activities.map((each) => each.Title).join('; '),
    start,
    ActivityTypeIconURLs: [...new Set(activities.flatMap((each) => each.ActivityTypeImageUrl ?? []))],
  }))

export const nameOf = (EmployeeID: number) => (isOfCrowd(EmployeeID) ? crowdName(EmployeeID) : (personByID(EmployeeID)?.FullName ?? ''))

/** The best first; equal points share a place. Before anybody has points nobody has one. */
function ranked<Entry extends { Points: number }>(entries: Entry[]) {
  const sorted = entries.toSorted((one, other) => other.Points - one.Points)
  // Stays undefined for the whole list if even the best has 0 points.
  let place = sorted[0]?.Points ? 0 : undefined
  return sorted.map((entry, index) => {
    // Points of 30, 30 and 20 give places 1, 1 and 3: the place changes only where the points
    // differ from those of the row before.
    if (place !== undefined && entry.Points !== sorted[index - 1]?.Points) place = index + 1
    return [entry, place] as const
  })
}

/** Those of the crowd have no records: they walk the same steps each day. */
function crowdPointsOf({ periods }: ChallengeRecord, EmployeeID: number, days: number[]) {
  const steps = { ActivityTypeID: 5, TotalSteps: stepsOfDay(EmployeeID), IsCompleted: true }
  return sum([...periods.entries()], ([index, { plan, StartDate }]) => {
    const walked = { ...steps, ActivityDate: StartDate, HandedIn: StartDate } as Reckoned
    // One day's reward times the days of that period, so days must be in the order of the periods.
    // The empty list means that no earlier day has a say in the reward.
    return days[index]! * rewardFor(plan, walked, []).amount
  })
}

/** Everybody by place; in a team challenge team by team. */
export function standingsOf(challenge: ChallengeRecord): LeaderboardRow[] {
  // Filters and sorts all records once and groups them by member, instead of searching them again
  // for each one. Sorting before grouping gives pointsOf the order it needs.
  const counted = [...allRecords(), ...deletedRecords()].filter(countsFor(challenge))
  const activities = groupBy(counted.sort(byDate), (each) => each.EmployeeID)
  // A day that has begun counts whole: 2.3 days become 3.
  const daysOfPeriods = challenge.periods.map((period) => Math.ceil(daysSoFar(period)))
  // At least 1, so that the average never divides by zero before the start.
  const days = Math.max(1, Math.ceil(daysSoFar(challenge)))
  const scored = challenge.members.map(({ EmployeeID, ChallengeTeamID }) => {
    const Points = isOfCrowd(EmployeeID)
      ? crowdPointsOf(challenge, EmployeeID, daysOfPeriods)
      : pointsOf(challenge, activities.get(EmployeeID) ?? [])
    return { EmployeeID, ChallengeTeamID, FullName: nameOf(EmployeeID), Points, DailyAverage: roundToCents(Points / days) }
  })
  // This place is among all members, and it stays in the rows of a team challenge beside
  // PlaceInTeam.
  const rows = ranked(scored).map(([row, Place]) => ({ ...row, Place }))
  if (!challenge.IsTeam) return rows

  const byTeam = groupBy(rows, (row) => row.ChallengeTeamID)
  const teams = challenge.teams.map(({ ChallengeTeamID, Name }) => {
    const members = byTeam.get(ChallengeTeamID) ?? []
    return { Name, members, Points: sum(members, (each) => each.Points) }
  })
  // A team without members still takes part in the ranking but yields no rows, so its average, a
  // division by zero, doesn't show up.
  return ranked(teams).flatMap(([{ Name, members, Points }, TeamPlace]) => {
    const TeamDailyAverage = members.reduce((all, each) => all + each.DailyAverage, 0) / members.length
    const team = { TeamName: Name, TeamPlace, TeamPoints: Points, TeamDailyAverage }
    return ranked(members).map(([row, PlaceInTeam]) => ({ ...row, ...team, PlaceInTeam }))
  })
}
