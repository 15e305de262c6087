/*
 * Turns one employer's stored challenges, event series and activity files into flat rows for
 * reports. The exported row functions pick the employer's records and map each to a row, taking
 * counts and states from the view and data modules and settling the wording of the status here.
 * Challenges and events share phaseOf, whose caller must already have decided whether the thing is
 * over, because that answer outranks both dates.
 */
import type { ActivityFileSummary } from '#contract/ActivityFiles'
import type { ActivityFileRow, ChallengeReportRow, EventReportRow } from '#contract/Reports'
import { awaitsApproval, hasEnded, inviteeCountOf } from '../challenges/view'
import { activityFilesOf, summaryOf } from '../data/activityFiles'
import { challenges, type ChallengeRecord } from '../data/challenges'
import { eventSeries, type StoredSeries } from '../data/events'
import { membersOf, personByID } from '../data/people'
import { isOver, registeredCount, reservedCount } from '../events/view'
import { sum } from '../plans/amounts'
import { inZone, lastDayOf, moment } from '../tools/dates'
import { belongsIn } from './filter'

/** Where something stands that is announced, starts and ends. */
export const phaseOf = ({ InviteDate = '', StartDate = '' }, isPast: boolean, now = moment(0)) =>
  isPast ? 'Ended' : InviteDate > moment(0) ? 'Not Announced' : StartDate > now ? 'Upcoming' : 'Running'

/** What is over keeps its participation, whoever has come or left since. */
function invitedTo(challenge: ChallengeRecord) {
  const { StartDate, EndDate, EmployerID, InviteOnly } = challenge
  // An invite-only challenge keeps its own count even after its end; only an open one that has
  // ended is counted anew from the employer's members.
  if (InviteOnly || !hasEnded(challenge)) return inviteeCountOf(challenge)
  // The range takes plain days, so the time is cut off the start and the end becomes its last day.
  // EndDate must be set by now.
  return membersOf(EmployerID).filter((each) => belongsIn(each, { start: StartDate.slice(0, 10), end: lastDayOf(EndDate!) })).length
}

function challengeRow(challenge: ChallengeRecord): ChallengeReportRow {
  const { Name, StartDate, EndDate, CreatorID, members, teams } = challenge
  const InviteeCount = invitedTo(challenge)
  // With nobody invited, Participation stays 0 instead of dividing by zero. Otherwise 30
  // competitors among 120 invitees give 25.
  return {
    Name,
    Status: awaitsApproval(challenge) ? 'Awaiting Approval' : phaseOf(challenge, hasEnded(challenge)),
    StartDate,
    LastDay: EndDate ? lastDayOf(EndDate) : undefined,
    InviteeCount,
    Competitors: members.length,
    Participation: InviteeCount && Math.round((100 * members.length) / InviteeCount),
    TeamCount: teams.length,
    Creator: personByID(CreatorID)?.FullName ?? '',
  }
}

function eventRow(series: StoredSeries, timeZone: string | undefined): EventReportRow {
  const { Name, EventType, InviteDate, LocationDescription, EventOccurrences } = series
  const times = EventOccurrences.filter((each) => !each.IsDeleted)
  const dates = times.map((each) => each.StartDate).sort()
  // If every occurrence is deleted, this holds for the empty list too: the series reads as Ended,
  // without a first or last date.
  const isPast = times.every((each) => isOver(each, timeZone))
  return {
    Name,
    Type: EventType.Title,
    Status: phaseOf({ InviteDate, StartDate: dates[0] }, isPast, inZone(moment(0), timeZone)),
    FirstDate: dates[0],
    LastDate: dates.at(-1),
    OccurrenceCount: times.length,
    Registrants: registeredCount(series),
    Reservations: sum(times, reservedCount),
    Location: LocationDescription ?? '',
  }
}

/** Requirements have a report of their own, and goals are personal. */
export const challengeRows = (EmployerID: number) =>
  challenges.current.filter((each) => each.EmployerID === EmployerID && each.Type === 'challenge').map(challengeRow)

export const eventRows = (EmployerID: number, timeZone?: string) =>
  eventSeries.current.filter((each) => each.EmployerID === EmployerID).map((each) => eventRow(each, timeZone))

function statusOf({ Status, IsApproved, IsWithSupport, IsExpired }: ActivityFileSummary) {
  // The order decides: approval outranks support, and support outranks expiry. The processing
  // Status matters only when none of the three flags is set.
  if (IsApproved) return 'Approved'
  if (IsWithSupport) return 'With Support'
  return IsExpired ? 'Expired' : { processing: 'Being Checked', succeeded: 'Awaiting Approval', failed: 'Failed' }[Status]
}

export const activityFileRows = (EmployerID: number) =>
  activityFilesOf(EmployerID).map((file): ActivityFileRow => {
    const summary = summaryOf(file)
    const { FileName, DateAdded, Uploader, AdditionCount, ActivityType } = summary
    // The count comes from the stored file, the other columns from its summary.
    const ErrorCount = file.ErrorNotes.length
    return { FileName, DateAdded, Uploader, AdditionCount, ErrorCount, ActivityType: ActivityType.Type, Status: statusOf(summary) }
  })
