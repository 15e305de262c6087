/*
 * Gives staff the largest challenge that has begun and shows a leaderboard, one for single members
 * and one for teams.
 */
import { forStaff } from '../billing/checks'
import { challenges } from '../data/challenges'
import { ok } from '../server/answers'
import { moment } from '../tools/dates'

export const answers = forStaff({
  'Samples\\GetChallenges'() {
    const begun = challenges.current
      .filter((each) => each.ShowLeaderboard && each.StartDate < moment(0))
      .sort((one, other) => other.members.length - one.members.length)
    // The list runs from most to fewest members, so the first match is the largest. A kind without
    // a match adds nothing.
    const largest = [false, true].flatMap((inTeams) => begun.find((each) => !!each.IsTeam === inTeams) ?? [])
    return ok(largest.map(({ ChallengeID, ChallengeIDLong, IsTeam }) => ({ ChallengeID, ChallengeIDLong, IsTeam })))
  },
})
