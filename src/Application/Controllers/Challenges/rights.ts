import { captainsChange, type ChallengeParticipant } from '#contract/Challenges'
import type { Individual } from '#contract/Menu'
import { root } from '#framework/root'
import type { ShownChallenge } from './record'

// These say which controls show. What may be done is for the server to decide.

const manages = (person: Individual | undefined) => !!person?.EmployeePermissionList?.includes('challenge-management')

export const isManager = () => manages(root.RootData?.Individual)
export const isSignedInManager = () => manages(root.RootData?.RealIndividual)
export const anyoneCreates = () => !!root.RootData?.Individual?.FeatureSet?.AnyoneCanCreateChallenges

export const isMember = (EmployeeID: number | string | null | undefined) =>
  !!EmployeeID && String(EmployeeID) === String(root.RootData?.Individual?.EmployeeID)

export const leadsAllTeams = ({ AllowTeamCaptains, IsAnOrganizer }: ShownChallenge) =>
  isManager() || (AllowTeamCaptains === captainsChange.allTeams && !!IsAnOrganizer)

export const leadsTeam = (challenge: ShownChallenge, { OrganizerID }: ChallengeParticipant) =>
  leadsAllTeams(challenge) || (challenge.AllowTeamCaptains === captainsChange.ownTeam && isMember(OrganizerID))
