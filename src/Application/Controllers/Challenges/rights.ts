/*
 * Answers, from the session and from the fields of a challenge, whether the member manages
 * challenges or leads their teams. The rights nest: a manager leads all teams, and whoever leads
 * all teams leads each single one.
 */
import { may } from '#app/Utility/may'
import { captainsChange, type ChallengeParticipant } from '#contract/Challenges'
import { root } from '#framework/root'
import type { ShownChallenge } from './record'

// These say which controls show. What may be done is for the server to decide.

export const isManager = () => may('actedFor', 'challenge-management')
export const isSignedInManager = () => may('signedIn', 'challenge-management')
export const anyoneCreates = () => !!root.RootData?.Individual?.FeatureSet?.AnyoneCanCreateChallenges

/**
 * Compares as text, so 7 matches "7". Without the first check, a missing id would equal a missing
 * individual, both reading "undefined".
 */
export const isMember = (EmployeeID: number | string | null | undefined) =>
  !!EmployeeID && String(EmployeeID) === String(root.RootData?.Individual?.EmployeeID)

export const leadsAllTeams = ({ AllowTeamCaptains, IsAnOrganizer }: ShownChallenge) =>
  isManager() || (AllowTeamCaptains === captainsChange.allTeams && !!IsAnOrganizer)

export const leadsTeam = (challenge: ShownChallenge, { OrganizerID }: ChallengeParticipant) =>
  leadsAllTeams(challenge) || (challenge.AllowTeamCaptains === captainsChange.ownTeam && isMember(OrganizerID))
