/*
 * Changes who takes part in a challenge and in which of its teams, directly on the challenge
 * record, and lists the result for a visitor. A change asked for by a visitor first checks rights,
 * then time, room or names as needed, and returns a text before anything is altered if one of them
 * fails. Joining, readmitting and moving end in `place`, leaving and removing in `remove`; both
 * bring captains and prizes in line once the memberships have changed. `changeType` rebuilds all
 * teams at once and does these steps itself.
 */
import { captainsChange, teamCreation, type ChallengeParticipant, type ChallengeParticipants } from '#contract/Challenges'
import { nextID, type ChallengeRecord, type Membership, type Team } from '../data/challenges'
import { membersOf as employeesOf, personByID, tagsAmong } from '../data/people'
import { groupBy } from '../tools/groupBy'
import { givePrizes, withdrawPrize } from './prizes'
import { nameOf } from './scores'
import { hasEnded, isOpenTo, isRemoved, membershipOf, type Visit } from './view'

/** Why a change can't be made; nothing once it has been made. */
type Refusal = string | undefined

const tagsIn = ({ EmployerID }: ChallengeRecord) => tagsAmong(employeesOf(EmployerID).filter((each) => each.IsActive))
const tagsOf = (EmployeeID: number) => personByID(EmployeeID)?.Tags ?? []

const notAllowed = 'You may not change this team.'
export const noSuchTeam = 'This team no longer exists.'
const isFull = 'This team is full.'
const isOver = 'This challenge is over.'
const whyClosed = ({ challenge, member }: Visit) =>
  isRemoved(challenge, member) ? 'You have been removed from this challenge.' : 'This challenge can no longer be joined.'

const teamByID = ({ teams }: ChallengeRecord, id: number | undefined) => teams.find((each) => each.ChallengeTeamID === id)
const membersOf = ({ members }: ChallengeRecord, { ChallengeTeamID }: Team) =>
  members.filter((each) => each.ChallengeTeamID === ChallengeTeamID)
/**
 * A maximum of 0 or none means no limit. With a maximum of 5, a team of 4 has room and a team of 5
 * has not, so this must be asked before somebody is placed.
 */
const hasRoom = (challenge: ChallengeRecord, team: Team) =>
  !challenge.MaxTeamSize || membersOf(challenge, team).length < challenge.MaxTeamSize
/**
 * One shared tag is enough. A team without tags takes everybody, while a person without tags gets
 * only into such teams.
 */
const admits = ({ Tags }: Team, EmployeeID: number) => !Tags.length || tagsOf(EmployeeID).some((tag) => Tags.includes(tag))

/**
 * Leading any one team of the challenge counts here; `leads` checks which one. Without
 * `AllowTeamCaptains` nobody is a captain, although `appointCaptains` still fills in
 * `OrganizerID`.
 */
const isCaptain = ({ challenge, member }: Visit) =>
  !!challenge.AllowTeamCaptains && challenge.teams.some((each) => each.OrganizerID === member.EmployeeID)
const leadsAll = (visit: Visit) => visit.mayEdit || (visit.challenge.AllowTeamCaptains === captainsChange.allTeams && isCaptain(visit))
/**
 * For a missing team, as in a challenge without teams, only `leadsAll` can let the visitor
 * through.
 */
const leads = (visit: Visit, team: Team | undefined) =>
  leadsAll(visit) || (isCaptain(visit) && team?.OrganizerID === visit.member.EmployeeID)

/** Who has created a challenge runs it, but doesn't undo what an administrator decides of them. */
const mayReadmit = ({ member, isManager, mayEdit }: Visit, EmployeeID: number) => isManager || (mayEdit && EmployeeID !== member.EmployeeID)

export function participantsOf(visit: Visit): ChallengeParticipants {
  const { challenge, member } = visit
  const row = ({ EmployeeID, ChallengeTeamMemberID }: Membership): ChallengeParticipant => ({
    EmployeeID,
    ChallengeTeamMemberID,
    FullName: nameOf(EmployeeID),
    IsCurrentUser: EmployeeID === member.EmployeeID,
  })
  const mayEnter = isOpenTo(challenge, member)
  const byTeam = groupBy(challenge.members, (each) => each.ChallengeTeamID)
  const rowsOf = (team: Team): ChallengeParticipant[] => {
    // The team's `Name` travels as `TeamName`, since a row describes a team and a person at once.
    const { Name: TeamName, ...rest } = team
    const members = byTeam.get(team.ChallengeTeamID) ?? []
    const ofTeam = { ...rest, TeamName, ChildCount: members.length, AllowedToJoin: mayEnter && admits(team, member.EmployeeID) }
    // An empty team still gets one row, with no person in it, or it would vanish from the list:
    // teams of 2, 0 and 1 members give 4 rows.
    return members.length
      ? members.map((each) => ({ ...ofTeam, ...row(each), IsOrganizer: each.EmployeeID === team.OrganizerID }))
      : [ofTeam]
  }
  const movesOthers = leadsAll(visit)
  // Whoever may move others also gets teams whose tags don't fit their own, because `reassign`
  // doesn't ask for tags.
  const joinable = challenge.teams.filter((team) => hasRoom(challenge, team) && (movesOthers || admits(team, member.EmployeeID)))
  return {
    ChallengeID: challenge.ChallengeID,
    IsTeam: !!challenge.IsTeam,
    Participants: challenge.IsTeam ? challenge.teams.flatMap(rowsOf) : challenge.members.map(row),
    IsAnOrganizer: isCaptain(visit),
    OrgTags: visit.isManager ? tagsIn(challenge) : [],
    Removed: visit.mayEdit
      ? challenge.removed
          ?.filter(({ EmployeeID }) => mayReadmit(visit, EmployeeID))
          .map(({ EmployeeID }) => ({ EmployeeID, FullName: nameOf(EmployeeID) }))
      : undefined,
    TeamsJoinable: joinable.map(({ ChallengeTeamID, Name }) => ({ ChallengeTeamID, Name })),
  }
}

/**
 * The new team has no captain until `appointCaptains` runs, and admits everybody as its tags are
 * empty.
 */
function addTeam(challenge: ChallengeRecord, Name: string) {
  const team: Team = { ChallengeTeamID: nextID('team'), Name, Tags: [] }
  challenge.teams.push(team)
  return team
}

/** A team whose captain has gone is led by whoever has been in it the longest. */
function appointCaptains(challenge: ChallengeRecord) {
  for (const team of challenge.teams) {
    const ids = membersOf(challenge, team).map((each) => each.EmployeeID)
    // With members 7 and 9 and captain 9 nothing changes; once 9 has gone, 7 leads. An empty team
    // loses its captain, so the next one to enter it takes over.
    if (!ids.includes(team.OrganizerID ?? 0)) team.OrganizerID = ids[0]
  }
}

/** A team has other points without somebody who has left it. */
function rewardRest({ members }: ChallengeRecord, teamID: number | undefined) {
  // Without the check of `teamID`, an undefined one would match the first member who has no team.
  const one = members.find((each) => teamID && each.ChallengeTeamID === teamID)
  if (one) givePrizes(one)
}

/**
 * Serves newcomers and those who change teams alike. It checks neither rights nor room, which is
 * up to the callers.
 */
function place(challenge: ChallengeRecord, EmployeeID: number, team?: Team): Refusal {
  const membership = membershipOf(challenge, { EmployeeID })
  // Must be read before the membership is overwritten below, or the team left behind could no
  // longer be found for `rewardRest`.
  const teamBefore = membership?.ChallengeTeamID
  // A move alters the existing membership, so its `ChallengeTeamMemberID` stays valid.
  if (membership) membership.ChallengeTeamID = team?.ChallengeTeamID
  else challenge.members.push({ ChallengeTeamMemberID: nextID('member'), EmployeeID, ChallengeTeamID: team?.ChallengeTeamID })
  // Whoever is in again must leave this list, or `isRemoved` would go on reporting them as
  // removed.
  challenge.removed = challenge.removed?.filter((each) => each.EmployeeID !== EmployeeID)
  appointCaptains(challenge)
  // What was done before joining counts.
  givePrizes({ EmployeeID }, challenge)
  return void rewardRest(challenge, teamBefore)
}

/** The smallest team that is open to somebody, or a new one. */
function placeAnywhere(challenge: ChallengeRecord, EmployeeID: number): Refusal {
  const open = challenge.teams.filter((team) => hasRoom(challenge, team) && admits(team, EmployeeID))
  // Sorting is stable, so among equals the team that comes first in the challenge wins: sizes 3,
  // 1, 1 give the second team.
  const smallest = open.toSorted((one, other) => membersOf(challenge, one).length - membersOf(challenge, other).length)[0]
  if (!smallest && challenge.AllowTeamCreation === teamCreation.byAdmin) return 'No team has room.'
  // The new team is only made if no open one was found. With 2 teams there already it is called
  // "Team 3".
  return place(challenge, EmployeeID, smallest ?? addTeam(challenge, `Team ${challenge.teams.length + 1}`))
}

/**
 * The membership has to be out of the list before captains are appointed, or its owner could stay
 * captain. The object itself keeps its team's ID, which `rewardRest` needs here and `readmit`
 * later.
 */
function remove(challenge: ChallengeRecord, membership: Membership) {
  challenge.members = challenge.members.filter((each) => each !== membership)
  withdrawPrize(challenge, membership)
  appointCaptains(challenge)
  rewardRest(challenge, membership.ChallengeTeamID)
}

export function join(visit: Visit, teamID?: number): Refusal {
  const { challenge, member } = visit
  const { EmployeeID } = member
  const own = membershipOf(challenge, member)
  // Whoever missed the reply may well ask again.
  if (own && (teamID === undefined || teamID === own.ChallengeTeamID)) return undefined
  // Comes after the check for an existing membership, so a repeated request succeeds even if the
  // challenge has closed since.
  if (!isOpenTo(challenge, member)) return whyClosed(visit)
  if (!challenge.IsTeam) return place(challenge, EmployeeID)
  if (teamID === undefined) return placeAnywhere(challenge, EmployeeID)
  // A member of another team gets this far too, and changes teams by joining.
  const team = teamByID(challenge, teamID)
  if (!team) return noSuchTeam
  if (challenge.AllowTeamCreation === teamCreation.randomly) return 'The teams of this challenge are drawn at random.'
  if (!admits(team, EmployeeID)) return 'This team is not open to you.'
  return hasRoom(challenge, team) ? place(challenge, EmployeeID, team) : isFull
}

export const nameRefusal = (name: string) =>
  name.trim() && name.trim().length <= 100 ? undefined : 'A team needs a name of at most 100 characters.'

export function createTeam(visit: Visit, name: string, joins: boolean): Refusal {
  const { challenge, member, mayEdit } = visit
  const mayCreate = mayEdit || (joins && challenge.AllowTeamCreation === teamCreation.byAnyone)
  // An editor who turns a challenge into one of teams must make them before the save.
  const isPrepared = !joins && challenge.Type === 'challenge' && !challenge.members.length
  // A challenge not yet one of teams passes only as prepared: no members so far, and an editor who
  // doesn't join.
  if (!(challenge.IsTeam || isPrepared) || !mayCreate) return 'You may not create a team in this challenge.'
  if (joins && !isOpenTo(challenge, member)) return whyClosed(visit)
  // All refusals must come before `addTeam`, or a refused request would leave an empty team
  // behind.
  if (nameRefusal(name)) return nameRefusal(name)
  const team = addTeam(challenge, name.trim())
  return joins ? place(challenge, member.EmployeeID, team) : undefined
}

/**
 * Whoever isn't a member gets no refusal, even after the end, so asking twice does no harm.
 * Nothing is added to `removed`: who leaves may join again while the challenge is open.
 */
export function leave({ challenge, member }: Visit): Refusal {
  if (challenge.Type !== 'challenge' || challenge.AllowTeamCreation === teamCreation.randomly) return 'You may not leave this challenge.'
  const own = membershipOf(challenge, member)
  if (own && hasEnded(challenge)) return isOver
  if (own) remove(challenge, own)
}

export function renameTeam(visit: Visit, teamID: number, name: string, tags: string[]): Refusal {
  const team = teamByID(visit.challenge, teamID)!
  if (!leads(visit, team)) return notAllowed
  if (nameRefusal(name)) return nameRefusal(name)
  team.Name = name.trim()
  // Tags from a captain or a creator who isn't a manager are passed over without a refusal; the
  // name is still changed.
  if (visit.isManager) team.Tags = tags
}

export function deleteTeam(visit: Visit, teamID: number): Refusal {
  const { challenge } = visit
  const team = teamByID(challenge, teamID)!
  if (!leadsAll(visit)) return notAllowed
  // Memberships point to their team by ID, so deleting a team with members would leave them
  // pointing at nothing.
  if (membersOf(challenge, team).length) return 'This team still has members.'
  challenge.teams = challenge.teams.filter((each) => each !== team)
}

const membershipByID = ({ members }: ChallengeRecord, id: number) => members.find((each) => each.ChallengeTeamMemberID === id)!

/** Whom a captain removes can join again; whom those remove who run the challenge can't. After the end only administrators remove. */
export function unjoin(visit: Visit, teamMemberID: number): Refusal {
  const { challenge } = visit
  const membership = membershipByID(challenge, teamMemberID)
  if (!leads(visit, teamByID(challenge, membership.ChallengeTeamID))) return notAllowed
  if (hasEnded(challenge) && !visit.isManager) return isOver
  remove(challenge, membership)
  // Only a removal that this visitor could also undo is recorded. A captain's isn't, nor that of
  // creators who remove themselves, so `isRemoved` doesn't keep these people out.
  if (mayReadmit(visit, membership.EmployeeID)) challenge.removed = [...(challenge.removed ?? []), membership]
}

/** Lets somebody who was removed in again, also after the end: into the former team, if that has room. */
export function readmit(visit: Visit, EmployeeID: number): Refusal {
  const { challenge } = visit
  const removed = challenge.removed?.find((each) => each.EmployeeID === EmployeeID)
  if (!mayReadmit(visit, EmployeeID)) return notAllowed
  // Whoever missed the reply may well ask again.
  if (!removed) return undefined
  // The team may have been deleted meanwhile. Then, or if it is full, `placeAnywhere` looks for
  // another; if that refuses, the person stays on the list of the removed.
  const team = teamByID(challenge, removed.ChallengeTeamID)
  return !challenge.IsTeam || (team && hasRoom(challenge, team)) ? place(challenge, EmployeeID, team) : placeAnywhere(challenge, EmployeeID)
}

export function reassign(visit: Visit, teamMemberID: number, teamID: number): Refusal {
  const { challenge } = visit
  const { EmployeeID, ChallengeTeamID } = membershipByID(challenge, teamMemberID)
  const team = teamByID(challenge, teamID)
  if (!leadsAll(visit)) return notAllowed
  if (hasEnded(challenge)) return isOver
  if (!team) return noSuchTeam
  // Must precede the check for room, or staying in a full team would be refused.
  if (teamID === ChallengeTeamID) return undefined
  return hasRoom(challenge, team) ? place(challenge, EmployeeID, team) : isFull
}

/** The other teams that have room for this participant, and are open to them. */
export function teamsToMoveTo(challenge: ChallengeRecord, teamMemberID: number) {
  const own = challenge.members.find((each) => each.ChallengeTeamMemberID === teamMemberID)
  return challenge.teams
    .filter((team) => own && team.ChallengeTeamID !== own.ChallengeTeamID && hasRoom(challenge, team) && admits(team, own.EmployeeID))
    .map(({ ChallengeTeamID, Name }) => ({ ChallengeTeamID, Name }))
}

/** Everybody stays: alone, or in new teams that fill in the order of joining. */
export function changeType(challenge: ChallengeRecord): Refusal {
  if (challenge.Type !== 'challenge') return `A ${challenge.Type} has no teams.`
  const size = challenge.MaxTeamSize || 5
  // `IsTeam` is flipped before the loop, which reads the new value. Former teams are dropped in
  // either direction.
  Object.assign(challenge, { IsTeam: !challenge.IsTeam, teams: [] })
  challenge.members.forEach((membership, index) => {
    // With a size of 5, index 0 opens "Team 1" and index 5 "Team 2"; the division is whole
    // whenever the remainder is 0.
    if (challenge.IsTeam && index % size === 0) addTeam(challenge, `Team ${index / size + 1}`)
    // The last team is the one being filled. In a challenge that has just lost its teams there is
    // none, which clears the old ID.
    membership.ChallengeTeamID = challenge.teams.at(-1)?.ChallengeTeamID
  })
  appointCaptains(challenge)
  // A loop of its own, so that prizes are given only when all memberships have their final team.
  challenge.members.forEach((each) => givePrizes(each))
}
