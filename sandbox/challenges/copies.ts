import { audienceOf, saveAudience } from '../data/audiences'
import { challengeOwner, copyMessages } from '../data/challengeMessages'
import { challenges, newIDs, nextID, type ChallengeRecord, type Period } from '../data/challenges'
import type { CyberFilter } from '#contract/Audiences'
import type { Call } from '../server/answers'
import { aheadFrom } from '../tools/dates'
import { copyOfPeriod, spanOf } from './periods'

/** Stores a challenge that began as a copy of another, under ids of its own and with the original's messages. */
export function addCopy(draft: ChallengeRecord, periods: Period[]) {
  const teams = draft.teams.map(({ Name, Tags }) => ({ ChallengeTeamID: nextID('team'), Name, Tags: [...Tags] }))
  const fresh = { periods: [], teams, members: [], removed: [], FormerStartDate: undefined }
  const copy = { ...structuredClone({ ...draft, ...fresh }), ...newIDs(), ...spanOf(periods) } as ChallengeRecord
  copy.periods = periods
  copy.IsFree = false
  challenges.current.push(copy)
  copyMessages(challengeOwner(draft), challengeOwner(copy))
  if (copy.EmployerID === challenges.current.find((each) => each.ChallengeID === draft.ChallengeID)?.EmployerID) {
    const audience = [...audienceOf('Challenge', draft.ChallengeID)].map((AudienceID) => ({ AudienceID }) as CyberFilter)
    saveAudience('Challenge', copy.ChallengeID, audience)
  }
  return copy
}

/** Nobody is invited to a duplicate for a week, so that it can be changed first: it moves ahead by whole weeks, with all its dates. */
export function duplicate(original: ChallengeRecord, withTeams: boolean, call: Call) {
  const moved = aheadFrom(original.InviteDate)
  return addCopy(
    { ...original, teams: withTeams ? original.teams : [], InviteDate: moved(original.InviteDate) },
    original.periods.map((period) =>
      copyOfPeriod(period, { StartDate: moved(period.StartDate), EndDate: period.EndDate && moved(period.EndDate) }, call),
    ),
  )
}
