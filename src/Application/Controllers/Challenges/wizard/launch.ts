import type { ChallengeTemplate, EditedChallenge } from '#contract/ChallengeEditing'
import { teamCreation, type Challenge } from '#contract/Challenges'
import { dateUtilities } from '#app/Services/DateUtilities/DateUtilities'
import { copyOf } from '#app/Services/Forms/changes'
import { dateOf, readDate, serverDate, startOfDay } from '#framework/dates'
import { StartDateGeneralChange } from '../editing/schedule'

const twoTeams = () => [{ teamName: 'Team 1' }, { teamName: 'Team 2' }]

/** Moves all to the general start. In its field, an end at midnight would read as if the day that it names still counted. */
function propose(challenge: EditedChallenge, hasEndField = true) {
  StartDateGeneralChange(challenge)
  const last = challenge.ChallengePlans.at(-1)
  if (hasEndField && last?.EndDate && !dateUtilities.secondsOfDay(last.EndDate))
    last.EndDate = dateOf.utc(last.EndDate).subtract(1, 'minute').format('YYYY-MM-DD HH:mm:ss')
  return challenge
}

/** What each choice of a template sets anew; the rest of `challenge` stays as it was typed. */
export function startFrom({ IsBrivance }: ChallengeTemplate, challenge: EditedChallenge, plans = challenge.ChallengePlans) {
  const started: EditedChallenge = {
    ...challenge,
    ChallengePlans: copyOf(plans),
    InviteeIDs: [],
    JoinedCount: 0,
    AllowTeamCreation: teamCreation.byAnyone,
    ChallengeTeams: twoTeams(),
    BasedOnBrivance: IsBrivance,
  }
  return propose(started, !IsBrivance && plans.length === 1)
}

/** A finished challenge, moved to the week after next, with the names of its teams but nobody in them. */
export function startAgain(finished: Challenge) {
  const inDays = (days: number) => serverDate(startOfDay().add(days, 'day'))
  const teams = (finished.ChallengeTeams ?? []).map(({ Name }) => ({ teamName: Name }))
  return propose({
    ...copyOf(finished),
    InviteDate: inDays(7),
    StartDateGeneral: inDays(9),
    JoinedCount: 0,
    Competitors: 0,
    ChallengeTeams: teams.length < 2 ? twoTeams() : teams,
  })
}

/** What keeps a challenge from being launched. */
export function launchFaults({ ChallengePlans, InviteDate, StartDateGeneral }: EditedChallenge) {
  const faults = ChallengePlans.filter((plan) => plan.StartDate && plan.EndDate).flatMap(({ StartDate, EndDate }) => [
    ...(dateOf(StartDate).isAfter(EndDate) ? ['Your end date must be after your start date in each challenge plan.'] : []),
    ...(dateOf().isAfter(EndDate) ? ['You cannot create a challenge plan that ends in the past.'] : []),
  ])
  if (faults.length) return faults.map((fault) => `${fault} Please check your dates again.`)
  if (!readDate(InviteDate)) return ['You must specify an Invite Date']
  return readDate(StartDateGeneral) ? [] : ['You must specify a Start Date']
}
