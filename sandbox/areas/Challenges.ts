/*
 * Answers the calls about challenges: lists, details, standings, earnings, deletion and the
 * changes to teams and participants. Most answers go through visit, which takes the challenge or
 * its long ID and hands a callback the challenge, the member and that member's rights; the
 * callback's answer is what goes back. Changes to teams and participants pass the outcome of their
 * helper, a text or undefined, on to changed. Calls that carry just the ID of a team or a
 * participant first have to find the challenge it belongs to. Loading the module also registers
 * the to-dos for challenges that await approval.
 */
import type { Standings } from '#contract/Challenges'
import { consoleTasks } from '#contract/Dashboard'
import { mayUse, notOffered } from '../accounts/products'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { pointsCalled } from '../challenges/measures'
import { breakdownOf } from '../challenges/plans'
import { prizeFor, withdrawPrize } from '../challenges/prizes'
import { calendarOf, progressOf, standingsOf } from '../challenges/scores'
import { createTeam, deleteTeam, join, leave, noSuchTeam, participantsOf, readmit, reassign, renameTeam, unjoin } from '../challenges/teams'
import {
  asOrigin,
  awaitsApproval,
  changed,
  detailsOf,
  hasEnded,
  isOfferedTemplate,
  listOf,
  manages,
  recordFor,
  sees,
  viewOf,
  visit,
  visitOf,
  type Visit,
} from '../challenges/view'
import { ownersOf, removeMessages } from '../data/challengeMessages'
import { challengeByLongID, challenges, type ChallengeRecord } from '../data/challenges'
import { templatesOf } from '../data/challengeTemplates'
import { personByID } from '../data/people'
import { asMarkup } from '../tools/escapeHtml'
import { addTodos } from '../shares/todos'
import { individual } from '../server/who'

// The list is built from the current challenges at the time of asking, so an approved challenge
// drops out by itself. The TaskID follows from the challenge, which keeps it the same from one
// request to the next: challenge 7 gives 2107. The Description is markup, so both names go through
// asMarkup; a creator who is not found leaves the name blank.
addTodos('Challenges', (member) =>
  challenges.current
    .filter((each) => awaitsApproval(each) && manages(each, member))
    .map(({ ChallengeID, ChallengeIDLong, Name, CreatorID }) => ({
      TaskID: 2100 + ChallengeID,
      Title: consoleTasks.challenge,
      Description: `${asMarkup(personByID(CreatorID)?.FullName ?? '')} proposes <strong>${asMarkup(Name)}</strong>.`,
      LinkedURL: `/my-challenges/${ChallengeIDLong}`,
      CallToAction: 'Review',
    })),
)

/**
 * The calls for a team send no challenge ID, so the challenge is looked up by the team it
 * contains. Undefined means that no challenge has this team, which change turns into a refusal.
 */
const withTeam = (id: number) => challenges.current.find(({ teams }) => teams.some((each) => each.ChallengeTeamID === id))
const withMember = (id: number) => challenges.current.find(({ members }) => members.some((each) => each.ChallengeTeamMemberID === id))

/** Changes a team or a participant, unless a colleague was faster and `missing` holds. */
const change = (found: ChallengeRecord | undefined, missing: string, call: Call, make: (at: Visit) => string | undefined) =>
  found ? visit(found, call, (at) => changed(at, make(at))) : refuse(missing)
/**
 * The refusal when withMember finds nothing, for example after someone else removed the
 * participant in the meantime.
 */
const hasLeft = 'This person no longer takes part.'

export const answers: Answers = {
  'Challenges\\ChallengeList': (_, call) =>
    mayUse(call, 'AllowChallenges') ? ok(listOf('challenge', individual(call)!)) : refuse(notOffered),
  'Challenges\\ChallengeSingle'({ challengeIDLong }, call) {
    // An unknown ID leaves this undefined and skips the branch for templates, so it is visit below
    // that answers for it.
    const found = challengeByLongID(challengeIDLong)
    // A template on offer is answered without going through visit's callback, but just for those
    // who may not edit it. Who may edit gets the full record below.
    if (found && isOfferedTemplate(found, call) && !visitOf(found, call).mayEdit) {
      const member = individual(call)!
      // Someone who sees the challenge itself gets its own details; to others it is presented
      // through asOrigin.
      return ok({ Challenge: detailsOf(sees(found, member) ? found : asOrigin(found), member) })
    }
    return visit(found, call, (at) => ok({ Challenge: recordFor(at) }))
  },
  'Challenges\\ChallengeParticipants': ({ challengeIDLong }, call) =>
    visit(challengeIDLong, call, (at) =>
      at.challenge.Type === 'challenge' || at.isManager ? ok(participantsOf(at)) : refuse('You may not see who takes part.'),
    ),
  'Challenges\\ChallengeProgressBars': ({ challengeIDLong }, call) =>
    visit(challengeIDLong, call, (at) => ok(progressOf(at.challenge, at.member.EmployeeID))),
  'Challenges\\ChallengeCalendar': ({ challengeIDLong }, call) =>
    visit(challengeIDLong, call, (at) => ok(calendarOf(at.challenge, at.member.EmployeeID))),
  'Challenges\\ChallengeLeaderboard': ({ challengeIDLong, compact }, call) =>
    visit(challengeIDLong, call, (at) =>
      at.challenge.ShowLeaderboard ? ok(standings(at, compact)) : refuse('This challenge has no leaderboard.'),
    ),
  'Challenges\\ChallengeEarnings': ({ challengeIDLong, challengePlanID }, call) =>
    visit(challengeIDLong, call, ({ challenge, member }) => {
      // The period is sought among those of this challenge alone, so a plan ID that belongs to
      // another challenge is refused.
      const period = challenge.periods.find((each) => each.ChallengePlanID === challengePlanID)
      return period ? ok(breakdownOf(challenge, period, member.EmployeeID)) : refuse('This challenge has no such period.')
    }),

  'Challenges\\ChallengeDelete': ({ challengeIDLong }, call) =>
    visit(challengeIDLong, call, ({ challenge, member, mayEdit }) => {
      // There are two ways to be allowed: the right to edit, or having created the goal oneself.
      // The next two checks bind just the creator who lacks the right to edit, while the one for
      // templates binds both.
      const isOwnGoal = challenge.Type === 'goal' && challenge.CreatorID === member.EmployeeID
      if (!mayEdit && !isOwnGoal) return refuse(`You may not delete this ${challenge.Type}.`)
      if (!mayEdit && viewOf(challenge, member).Completed) return refuse('This goal is completed.')
      // A goal whose prize has been given to the creator has to stay, even if it does not count as
      // completed.
      if (!mayEdit && prizeFor(challenge, member)) return refuse('The prize of this goal has been paid.')
      // Deleted templates do not stand in the way, so deleting the template first makes the
      // challenge deletable.
      if (templatesOf(challenge).some((each) => !each.IsDeleted)) return refuse('A template is made of it.')
      // This comes after the last refusal: from here on data is removed, and nothing below can
      // turn the request down.
      ownersOf(challenge).forEach(removeMessages)
      // The position is found by identity, so the challenge must be the very object that is in the
      // list, not a copy of it.
      challenges.current.splice(challenges.current.indexOf(challenge), 1)
      // Before that it would give them again. Who has won one that is over keeps the credit.
      if (!hasEnded(challenge)) challenge.members.forEach((each) => withdrawPrize(challenge, each))
      return ok()
    }),

  'Challenges\\ChallengeTeamCreateAndJoin': ({ challengeIDLong, teamID, teamName, join: joins }, call) =>
    visit(challengeIDLong, call, (at) => changed(at, teamName === undefined ? join(at, teamID) : createTeam(at, teamName, joins))),
  'Challenges\\ChallengeLeave': ({ challengeIDLong }, call) => visit(challengeIDLong, call, (at) => changed(at, leave(at))),
  'Challenges\\ChallengeRenameTeam': ({ challengeTeamID, teamName, tags }, call) =>
    change(withTeam(challengeTeamID), noSuchTeam, call, (at) => renameTeam(at, challengeTeamID, teamName, tags)),
  'Challenges\\ChallengeDeleteTeam': ({ teamID }, call) => change(withTeam(teamID), noSuchTeam, call, (at) => deleteTeam(at, teamID)),
  'Challenges\\ChallengeUnjoinTeamMember': ({ teamMemberID }, call) =>
    change(withMember(teamMemberID), hasLeft, call, (at) => unjoin(at, teamMemberID)),
  'Challenges\\ChallengeReadmit': ({ challengeIDLong, employeeID }, call) =>
    visit(challengeIDLong, call, (at) => changed(at, readmit(at, employeeID))),
  'Challenges\\ChallengeReassignTeamMember': ({ teamMemberID, teamID }, call) =>
    change(withMember(teamMemberID), hasLeft, call, (at) => reassign(at, teamMemberID, teamID)),
}

/**
 * Builds the leaderboard for one member. The member's row is sought in the full standings before
 * they are cut, so the places are right even for someone outside the first ten. With 25 rows and
 * the member in the 17th, the compact form sends 10 rows, none marked as the current user, and
 * still takes Place and TeamPlace from the 17th. Someone without a row gets 0 for both.
 */
function standings({ challenge, member }: Visit, compact: boolean): Standings {
  const rows = standingsOf(challenge)
  const own = rows.find((each) => each.EmployeeID === member.EmployeeID)
  // With exactly 10 rows the slice is as long as the whole, so nothing counts as trimmed; with 11
  // it does.
  const Leaderboard = compact ? rows.slice(0, 10) : rows
  // The slice holds the same row objects, which is why comparing by identity finds the member's
  // row. That row is copied to be marked, so the rows from standingsOf stay as they are.
  return {
    Leaderboard: Leaderboard.map((row) => (row === own ? { ...row, IsCurrentUser: true } : row)),
    BaseUnit: pointsCalled(challenge).UnitPlural,
    LeaderboardTrimmed: Leaderboard.length < rows.length,
    Place: own?.Place ?? 0,
    TeamPlace: own?.TeamPlace ?? 0,
  }
}
