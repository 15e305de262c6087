/*
 * Saves an edited challenge: who may change what, whether the result is valid, and what follows
 * for approval and prizes. saveChallenge checks the periods first and then takes the settings.
 * Only when nothing was refused does it write the periods and plans, derive the challenge's dates
 * and settle prizes. The state before the edit is kept, because several later steps compare
 * against it.
 */
import { exceedsLimit, lacksTeamSize, type EditedChallenge } from '#contract/ChallengeEditing'
import { captainsChange, teamCreation } from '#contract/Challenges'
import { saveAudience } from '../data/audiences'
import type { ChallengeRecord } from '../data/challenges'
import { personByID } from '../data/people'
import { savePlan } from '../plans/save'
import type { Call } from '../server/answers'
import { isStaff } from '../server/who'
import { takeOver } from '../tables/takeOver'
import { moment } from '../tools/dates'
import { pointsCalled } from './measures'
import { editsOf, isMoment, periodComplaint, spanOf } from './periods'
import { correctPrizes, givePrizes } from './prizes'
import { awaitsApproval, hasEnded, inviteesOf, type Visit } from './view'

const texts = ['Name', 'HeaderHTML', 'PrizeHTML', 'InvitationHTML', 'EnableChat'] as const
const invitations = ['InviteDate', 'InviteOnly', 'InviteeIDs', 'JoinMinutesPastStart', 'AfterChallengeSyncMinutes'] as const
const teams = ['IsTeam', 'AllowTeamCreation', 'AllowTeamCaptains', 'MaxTeamSize'] as const
/**
 * This list does double duty: it limits who may set the credit, and saveChallenge compares these
 * fields to decide whether prizes must be corrected.
 */
const credit = ['FiresSystemEvents', 'SystemEventsThreshold', 'BenefitPoints'] as const
const display = ['ShowCalendar', 'ShowProgressBarChart', 'ShowRules', 'ShowLeaderboard', 'IsFree'] as const

/**
 * A missing number passes, so optional settings may stay empty.
 */
const isAtLeast = (least: number, number: number | null | undefined) => number === undefined || number === null || number >= least

function complaint(saved: ChallengeRecord) {
  const { Name, Type, IsTeam, AllowTeamCreation = 0, AllowTeamCaptains = 0, MaxTeamSize } = saved
  const isAmong = (choices: object, value: number) => Object.values(choices).includes(value)
  if (!Name?.trim()) return `A ${Type} needs a name.`
  if (!isMoment(saved.InviteDate)) return 'The invitations need a date.'
  // Here -1 passes and -2 is refused, unlike the credit below, where 0 is the least.
  if (!isAtLeast(-1, saved.JoinMinutesPastStart) || !isAtLeast(-1, saved.AfterChallengeSyncMinutes)) return 'A grace period is negative.'
  if (!isAtLeast(0, saved.SystemEventsThreshold) || !isAtLeast(0, saved.BenefitPoints)) return 'Benefit plan credit cannot be negative.'
  if (Type === 'challenge' && saved.InviteOnly && !saved.InviteeIDs?.length) return 'Nobody is invited.'
  if (!IsTeam) return undefined
  if (Type !== 'challenge') return `A ${Type} has no teams.`
  if (!isAmong(teamCreation, AllowTeamCreation) || !isAmong(captainsChange, AllowTeamCaptains)) return 'There is no such way to run teams.'
  if (lacksTeamSize(saved)) return 'Teams that are created randomly need a maximum size.'
  // 1 and 2.5 are refused; 0 or no size skips the check.
  if (MaxTeamSize && (MaxTeamSize < 2 || MaxTeamSize % 1)) return 'A team has room for two at least.'
  return AllowTeamCreation === teamCreation.byAdmin && !saved.teams.length ? 'The challenge has no teams.' : undefined
}

/** Takes the settings that this caller may set, or says why it takes none. Of the invitees, strangers are left out. */
export function takeSettings(stored: ChallengeRecord, sent: EditedChallenge, call: Call) {
  // Read before takeOver changes the record. Those already invited stay, even if they are not of
  // this employer; new ones must be.
  const known = new Set(inviteesOf(stored))
  const invited = sent.InviteeIDs?.filter((id) => known.has(id) || personByID(id)?.EmployerID === stored.EmployerID)
  return takeOver(stored, { ...sent, InviteeIDs: invited && [...new Set(invited)] }, call, {
    fields: [...texts, ...invitations, ...teams, ...(stored.ShowSystemEventsUX ? credit : [])],
    staffFields: [...display, ...credit],
    complaint,
  })
}

/** Why it was not saved; nothing once it is. */
export function saveChallenge({ challenge, member, isManager }: Visit, sent: EditedChallenge, force: boolean, call: Call) {
  if (hasEnded(challenge) && !(force && isStaff(call))) return `This ${challenge.Type} is over.`
  // Both sides become booleans, so a missing IsTeam equals false.
  if (challenge.members.length && !!sent.IsTeam !== !!challenge.IsTeam) return 'Somebody has joined, so its type stays as it is.'

  // Stored periods that were not sent stay as they are, and sent ones with an unknown id are
  // ignored.
  const edits = challenge.periods.flatMap((period) => {
    const edited = sent.ChallengePlans.find((each) => each.ChallengePlanID === period.ChallengePlanID)
    return edited ? [{ period, edited }] : []
  })
  // The copy is shallow and shares its periods with the challenge, so the unit has to be worked
  // out now, before the plans change.
  const before = { ...challenge, unit: pointsCalled(challenge).UnitPlural }
  const wasInvited = challenge.InviteOnly ? new Set(inviteesOf(challenge)) : undefined
  // The order matters: takeSettings writes to the challenge, so it runs only when no period has a
  // complaint.
  const refusal =
    edits.map(({ period, edited }) => periodComplaint(edited, period, call)).find(Boolean) ?? takeSettings(challenge, sent, call)
  if (refusal) return refusal

  for (const { period, edited } of edits) {
    const { plan, ...rest } = editsOf(edited, period)
    Object.assign(period, rest)
    // editsOf hands back the stored plan itself when none was sent or the period isn't editable;
    // then there is nothing to save.
    if (plan !== period.plan) savePlan(plan, period.plan, call)
  }
  Object.assign(challenge, spanOf(challenge.periods))
  // Only a challenge that had already begun and now starts later gets a former start. Moved again,
  // it keeps the first one.
  if (before.StartDate <= moment(0) && challenge.StartDate > before.StartDate) challenge.FormerStartDate ??= before.StartDate
  // What a goal or a requirement asks for stays, whatever it is called.
  if (challenge.Type === 'challenge' && pointsCalled(challenge).UnitPlural !== before.unit) challenge.ShowProgressBarChart = false
  if (isStaff(call)) saveAudience('Challenge', challenge.ChallengeID, sent.CyberFilters)

  // Opening an invite-only challenge to everybody counts as inviting more, and so does any new id.
  // One that was open before can't invite more.
  const invitesMore = wasInvited && (!challenge.InviteOnly || challenge.InviteeIDs?.some((id) => !wasInvited.has(id)))
  if (isManager && sent.IsApproved && awaitsApproval(challenge)) Object.assign(challenge, { NeedsApproval: false, IsApproved: true })
  if (!isManager && invitesMore && exceedsLimit(challenge, member.FeatureSet?.AnyoneCanCreateChallengesMax))
    Object.assign(challenge, { NeedsApproval: true, IsApproved: false })
  // Missing and 0 count as the same credit.
  const hasNewCredit = credit.some((name) => (challenge[name] ?? 0) !== (before[name] ?? 0))
  // Unpaid prizes are first replaced at the new credit; then givePrizes looks at each member and
  // finds them in place.
  if (hasNewCredit) correctPrizes(challenge)
  challenge.members.forEach((each) => givePrizes(each, hasNewCredit ? challenge : undefined))
}
