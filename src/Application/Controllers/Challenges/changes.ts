import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { withChanges } from '#app/Services/Forms/changes'
import { notSaved } from '#app/Services/Forms/steps'
import { asText } from '#app/Services/UIKit/asText'
import type { Draft } from '#app/Services/UIKit/draft'
import { deleteRecord, isRefused } from '#app/Services/UIKit/deleteRecord'
import { maskedCall, type CallOptions } from '#app/Services/UIKit/maskedCall'
import type { Challenge, ChallengeParticipant } from '#contract/Challenges'
import type { EndpointName, ParamsOf } from '#contract/endpoints'
import type { UnifyResponse } from '#contract/envelope'
import { broadcast } from '#framework/events'
import { service } from '#framework/modules'
import { isTeamName, membersOf, type TeamGroup } from './teams'

declare module '#framework/events' {
  interface Events {
    /** A challenge or a goal has been made, changed or removed, or who takes part in it has changed; or it may be so. */
    challengesChanged: []
  }
}

/** The reply to a change; nothing if none was sent or none came. */
export type ChangeReply = UnifyResponse<{ Challenge: Challenge }> | undefined

/** The fact is told whatever the outcome: a lost reply may hide a yes, and a refusal that things are not as they were shown. */
async function change<Name extends EndpointName>(endpoint: Name, params: ParamsOf<Name>, options?: CallOptions) {
  const lasts = noteContext()
  const reply = await maskedCall(endpoint, params, options)
  if (lasts()) broadcast('challengesChanged')
  return reply
}

const nameAndTags = ({ TeamName = '', Tags = [] }: ChallengeParticipant) => ({ teamName: TeamName, tags: Tags })

/** The calls that change who takes part, and in which team. */
export const teamChanges = {
  JoinChallenge: (challengeIDLong: string, teamID?: number) =>
    change('Challenges\\ChallengeTeamCreateAndJoin', { challengeIDLong, teamID, join: true }),

  LeaveChallenge: (challengeIDLong: string) => change('Challenges\\ChallengeLeave', { challengeIDLong }),

  async CreateNewTeam(challengeIDLong: string, name: string, join: boolean, draft: Draft): Promise<ChangeReply> {
    if (isTeamName(name))
      return change('Challenges\\ChallengeTeamCreateAndJoin', { challengeIDLong, teamName: name.trim(), join }, { draft })
  },

  /** `team` is as its form was opened; what a colleague has changed of it since stays. */
  async RenameTeam(challengeIDLong: string, team: TeamGroup, name: string, tags: string[], options?: CallOptions): Promise<ChangeReply> {
    if (!isTeamName(name)) return
    const reading = { ...options, refusal: notSaved, onFailure: notSaved }
    const now = await maskedCall('Challenges\\ChallengeParticipants', { challengeIDLong }, reading)
    if (!now?.success) return
    const opened = nameAndTags(team.data[0])
    const stored = now.payload?.Participants?.find((each) => each.ChallengeTeamID === team.id) ?? team.data[0]
    const sent = withChanges(nameAndTags(stored), opened, { teamName: name.trim(), tags })
    // "Everyone" also stands against a colleague's tag.
    if (!tags.length && opened.tags.length) sent.tags = []
    return change('Challenges\\ChallengeRenameTeam', { challengeTeamID: team.id, ...sent }, options)
  },

  async DeleteTeam(team: TeamGroup, options?: CallOptions): Promise<ChangeReply> {
    if (membersOf(team).length) return void service('UI').ShowAlert('Please reassign all team members before deleting this team')
    const isSure = await service('UI').Confirm(`Are you sure you want to delete the ${asText(team.value)} team?`, 'Delete Team')
    if (isSure) return change('Challenges\\ChallengeDeleteTeam', { teamID: team.id }, options)
  },

  async Unjoin({ FullName = '', ChallengeTeamMemberID }: ChallengeParticipant, options?: CallOptions): Promise<ChangeReply> {
    const isSure = await service('UI').Confirm(
      `Are you sure you want to remove ${asText(FullName)} from this Challenge?`,
      'Remove Participant',
    )
    if (isSure) return change('Challenges\\ChallengeUnjoinTeamMember', { teamMemberID: ChallengeTeamMemberID! }, options)
  },

  Readmit: (challengeIDLong: string, employeeID: number) => change('Challenges\\ChallengeReadmit', { challengeIDLong, employeeID }),

  ReassignTeam: ({ ChallengeTeamMemberID, ChallengeTeamID }: ChallengeParticipant, options?: CallOptions) =>
    change('Challenges\\ChallengeReassignTeamMember', { teamMemberID: ChallengeTeamMemberID!, teamID: ChallengeTeamID! }, options),
}

/** Whether the goal is gone. */
export async function cancelGoal(challengeIDLong: string) {
  if (!(await service('UI').Confirm('Are you sure you want to cancel this Goal?', 'Cancel Goal'))) return false
  return deleteChallenge(challengeIDLong, 'Cancelling Goal...', 'Sorry! There was a problem cancelling this Goal! ')
}

/** Gives whether the challenge or goal is gone; what keeps it is told. */
export const deleteChallenge = (challengeIDLong: string, message: string, sorry: string, draft?: Draft) =>
  deleteRecord(
    'Challenges\\ChallengeDelete',
    { challengeIDLong },
    { message, sorry, draft, changes: ['challengesChanged'], isGone: () => isRefused('Challenges\\ChallengeSingle', { challengeIDLong }) },
  )
