import { createDraft } from '#app/Services/UIKit/draft'
import type { ChallengeParticipant } from '#contract/Challenges'
import { teamChanges, type ChangeReply } from '../changes'
import type { CommonChallengeCtrl } from '../CommonChallengeCtrl'
import type { TeamGroup } from '../teams'

export type TeamControl = ReturnType<typeof teamControl>

/** The changes of the editor's team grid. They mask its block alone, and tell whether the server took them. */
export function teamControl(common: ReturnType<typeof CommonChallengeCtrl>) {
  const newTeam = createDraft()
  const saying = (message: string) => ({
    message,
    mask: `participants${common.challenge!.ChallengeID}`,
    refusal: 'There was a problem saving your changes. Please try again.',
  })

  /** Without a yes the grid is loaded anew: a lost reply may hide one, and a refusal that the teams have changed. */
  async function done(change: Promise<ChangeReply>) {
    const reply = await change
    if (reply?.success && reply.payload) common.receive(reply.payload.Challenge)
    else common.refresh()
    return !!reply?.success
  }

  return {
    RefreshTeamsGrid: common.roster.load,
    CreateNewTeam: (name: string) => done(teamChanges.CreateNewTeam(common.challengeIDLong, name, false, newTeam)),
    RenameTeam: (team: TeamGroup, name: string, tags: string[]) =>
      done(teamChanges.RenameTeam(common.challengeIDLong, team, name, tags, saying('Saving team...'))),
    DeleteTeam: (team: TeamGroup) => done(teamChanges.DeleteTeam(team, saying('Removing team...'))),
    Unjoin: (row: ChallengeParticipant) => done(teamChanges.Unjoin(row, saying('Removing participant...'))),
    ReassignTeam: (ChallengeTeamMemberID: number, ChallengeTeamID: number) =>
      done(teamChanges.ReassignTeam({ ChallengeTeamMemberID, ChallengeTeamID }, saying('Reassigning team...'))),
  }
}
