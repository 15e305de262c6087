/*
 * Answers the endpoints for editing challenges: a handler finds its challenge, passes a permission
 * gate and leaves the work to the functions of ../challenges. Two gates serve those handlers:
 * `edit`, and `asStaff`, which turns away everybody but staff before `visit` runs. Inside a gate
 * the handler gets a `Visit`, and what alters the challenge in place hands its outcome, which may
 * be a text of complaint, to `changed`. Loading the module also registers who owns a challenge and
 * how the member list of the challenge page is guarded.
 */
import { addPeriod, deletePeriod, duplicatePeriod } from '../challenges/periods'
import { duplicate } from '../challenges/copies'
import { launch, mayNotLaunch, templatesFor } from '../challenges/launch'
import { saveChallenge } from '../challenges/save'
import { nameOf } from '../challenges/scores'
import { changeType, teamsToMoveTo } from '../challenges/teams'
import { changed, edit, mayLaunch, sees, viewOf, visit, visitOf, type Visit } from '../challenges/view'
import { owners } from '../data/audiences'
import { challengeByID, challengeByLongID, challenges, type ChallengeRecord, type Period } from '../data/challenges'
import { ok, refuse, type Answered, type Answers, type Call } from '../server/answers'
import { individual, isStaff, realIndividual } from '../server/who'
import { reportTriggerRun } from '../shares/communications'
import { sendMail } from '../shares/mails'
import { memberListUses } from '../shares/memberLists'
import { noAccess, table } from '../tables/table'

const ourOwnOrganization = 4
// With `||` an EmployerID of 0 falls back to organization 4, as do null and an ID that no
// challenge has.
owners.Challenge = (id) => challengeByID(id)?.EmployerID || ourOwnOrganization

const named = ({ challengeIDLong }: Record<string, unknown>) => challengeByLongID(String(challengeIDLong))

// For a challenge that is found, its own `mayEdit` decides; where none is found, anybody who may
// launch one gets the list. The lock marks those who are already members, and is empty without a
// challenge.
memberListUses.set('browse-challenge', {
  permission: 'challenge-management',
  employerOf: (params) => named(params)?.EmployerID,
  alsoFor(call, params) {
    const challenge = named(params)
    return challenge ? visitOf(challenge, call).mayEdit : mayLaunch(call)
  },
  lock: { flag: 'Joined', members: (params) => named(params)?.members.map((each) => each.EmployeeID) ?? [] },
})

/**
 * The staff test comes first, so others get the same refusal whether or not the challenge exists.
 * A challenge that was not found is passed on as undefined and left to `visit`.
 */
const asStaff = <Payload>(found: string | ChallengeRecord | undefined, call: Call, answer: (at: Visit) => Answered<Payload>) =>
  isStaff(call) ? visit(found, call, answer) : refuse(noAccess)

/**
 * The request names just a period, so its challenge is found by searching the periods. `change`
 * runs inside the staff gate, and may return a text to refuse.
 */
function changePeriod(id: number, call: Call, change: (challenge: ChallengeRecord, period: Period, call: Call) => string | void) {
  const isAsked = (period: Period) => period.ChallengePlanID === id
  const found = challenges.current.find(({ periods }) => periods.some(isAsked))
  // The `!` relies on `at.challenge` being the challenge found above, which was chosen for holding
  // this very period.
  return asStaff(found, call, (at) => changed(at, change(at.challenge, at.challenge.periods.find(isAsked)!, call)))
}

export const answers: Answers = {
  'Challenges\\ChallengeSave': ({ challenge, invitees, forceSave }, call) =>
    edit(challenge.ChallengeIDLong, call, (at) => changed(at, saveChallenge(at, { ...challenge, InviteeIDs: invitees }, forceSave, call))),
  'Challenges\\GetJoinableTeamsForParticipant': ({ challengeIDLong, challengeTeamMemberID }, call) =>
    edit(challengeIDLong, call, ({ challenge }) => ok(teamsToMoveTo(challenge, challengeTeamMemberID))),

  'Challenges\\ChallengePlanCreate': ({ challengeID }, call) =>
    asStaff(challengeByID(challengeID), call, (at) => changed(at, addPeriod(at.challenge))),
  'Challenges\\ChallengePlanDuplicate': ({ challengePlanID }, call) => changePeriod(challengePlanID, call, duplicatePeriod),
  'Challenges\\ChallengePlanDelete': ({ challengePlanID }, call) => changePeriod(challengePlanID, call, deletePeriod),
  'Challenges\\ChallengeTypeChange': ({ challengeIDLong }, call) =>
    asStaff(challengeIDLong, call, (at) => changed(at, changeType(at.challenge))),
  'Challenges\\ChallengeDuplicate': ({ challengeID, teams }, call) =>
    asStaff(challengeByID(challengeID), call, (at) => ok({ Challenge: viewOf(duplicate(at.challenge, teams, call), at.member) })),

  // The sandbox reckons at each request, so that all there is to do is to say so.
  'Challenges\\ChallengeRecalculate': ({ challengeID }, call) =>
    asStaff(challengeByID(challengeID), call, ({ challenge }) => {
      sendMail({ to: realIndividual(call)!.Email, subject: 'Your recalculation is done', text: `${challenge.Name} is up to date.` })
      return ok()
    }),
  'Challenges\\AdminTriggersChallenge': ({ challengeID }, call) =>
    asStaff(challengeByID(challengeID), call, ({ challenge }) => {
      reportTriggerRun(realIndividual(call)!.Email, challenge.Name)
      return ok()
    }),

  'Challenges\\ChallengeTemplates'(_, call) {
    if (!mayLaunch(call)) return refuse(mayNotLaunch)
    // Tags are gathered from the templates this caller gets, so a name is offered only if a listed
    // template bears it. Templates tagged Walking, and Walking with Sleep, give Sleep, Walking:
    // once each and sorted.
    const Templates = templatesFor(call)
    return ok({ Templates, Tags: [...new Set(Templates.flatMap((each) => each.ChallengeTags!.map(({ Name }) => Name!)))].sort() })
  },
  'Challenges\\ChallengeCreate': (params, call) => launch(params, false, call),
  'Challenges\\ChallengeMultiCreate': (params, call) => launch(params, true, call),

  ...table('CRUD\\ChallengeMembersWithTeam', {
    columns: { FullName: 'name', Name: 'text' },
    mayRead: mayLaunch,
    rows(call, { ChallengeIDLong }) {
      const challenge = challengeByLongID(String(ChallengeIDLong))
      // Lack of access shows as an empty table, just like an unknown challenge or another type.
      // `isStaff` stands before `sees`, so that `individual(call)!` is needed for other callers
      // only.
      if (challenge?.Type !== 'challenge' || !(isStaff(call) || sees(challenge, individual(call)!))) return []
      // A member without a team is looked up under 0, and an ID that matches no team gives an
      // empty name, so nobody drops out of the list.
      const teams = new Map(challenge.teams.map((each) => [each.ChallengeTeamID, each.Name]))
      return challenge.members.map(({ EmployeeID, ChallengeTeamID = 0 }) => ({
        FullName: nameOf(EmployeeID),
        Name: teams.get(ChallengeTeamID) ?? '',
      }))
    },
  }),
}
