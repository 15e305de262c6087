import { computed, onScopeDispose, reactive } from 'vue'
import { GetShortFormattedAmount } from '#app/Services/BenefitPlanUtilities/BenefitPlanUtilities'
import { onContext } from '#app/Services/Menu/onContext'
import { createDraft } from '#app/Services/UIKit/draft'
import { onComeback } from '#app/Services/UIKit/onComeback'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { captainsChange, type Challenge } from '#contract/Challenges'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { teamChanges, type ChangeReply } from './changes'
import { isBeforeStart, placesOf, type Roster, type ShownChallenge } from './record'
import { isManager } from './rights'
import { areTeamsFull, tableOf, type TeamGroup } from './teams'

const afterChange = ['LoadParticipants', 'LoadLeaderboard', 'LoadProgressBars', 'LoadCalendar', 'LoadInvitees'] as const
const afterLoad = [...afterChange, 'LoadCommunications', 'LoadChallengeEarnings', 'LoadDateOptions'] as const

/** What a screen loads beside the record, each time that it is there. Only `LoadParticipants` does something unless it is given. */
export type LoadHooks = Partial<Record<(typeof afterLoad)[number], (challenge: ShownChallenge) => void>>

interface Use {
  /** An editor reads past the cache, and always needs the participants. */
  isEditor?: boolean
  /** The challenge to load in place of the address's, for a part of a screen. */
  previewed?: string
}

/** What every screen of one challenge, goal or requirement does: load it, and change who takes part. It keeps to the one it was entered with. */
export function CommonChallengeCtrl(ownHooks: LoadHooks, { isEditor, previewed }: Use = {}) {
  const challengeIDLong = previewed ?? stateParams<{ challengeIDLong: string }>().challengeIDLong ?? ''
  const needsRoster = (challenge: Challenge) => (isEditor ? challenge.Type !== 'goal' : wantsParticipants(challenge))
  const hooks: LoadHooks = { LoadParticipants, ...ownHooks }
  let isOutdated = false
  let hasEnded = false

  const newTeam = createDraft()
  const record: Load = useLoad('Challenges\\ChallengeSingle', {
    errorScreen: !previewed,
    cacheSeconds: isEditor ? undefined : 600,
    params: () => ({ challengeIDLong: challengeIDLong || (0 as const) }),
    show: showLoaded,
  })
  const roster: Load = useLoad('Challenges\\ChallengeParticipants', {
    mask: false,
    quiet: true,
    params: () => ({ challengeIDLong }),
    show({ Participants = [], IsAnOrganizer, OrgTags, TeamsJoinable, Removed }) {
      if (!screen.challenge) return
      const participants = tableOf(Participants, !!screen.challenge.IsTeam, screen.challenge.participants)
      Object.assign(screen.challenge, {
        IsAnOrganizer,
        OrgTags,
        TeamsJoinable,
        participantsCount: Participants.length,
        participants,
        removed: Removed,
      } satisfies Roster)
    },
  })

  const screen = reactive({
    challengeIDLong,
    challenge: undefined as ShownChallenge | undefined,
    challengeFail: computed((): boolean => record.refused || (record.failed && !screen.challenge)),
    /** Counts what may have changed the standings. */
    changes: 0,
    roster,
    challengeSingle,
    refresh,
    /** Takes the record from the reply to a change. */
    receive: (challenge: Challenge): void => take(challenge, {}, afterLoad),

    JoinChallenge: completed(teamChanges.JoinChallenge),
    LeaveChallenge: completed(teamChanges.LeaveChallenge),
    CreateNewTeam: completed((id: string, name: string, join: boolean) => teamChanges.CreateNewTeam(id, name, join, newTeam)),
    RenameTeam: completed((team: TeamGroup, name: string, tags: string[]) => teamChanges.RenameTeam(challengeIDLong, team, name, tags)),
    DeleteTeam: completed(teamChanges.DeleteTeam),
    Unjoin: completed(teamChanges.Unjoin),
    Readmit: completed((EmployeeID: number) => teamChanges.Readmit(challengeIDLong, EmployeeID)),
    ReassignTeam: completed(teamChanges.ReassignTeam),
  })

  onContext(challengeSingle)
  on('challengesChanged', () => (isOutdated = true))
  onComeback(record.refresh)
  onScopeDispose(() => (hasEnded = true))
  return screen

  function challengeSingle() {
    isOutdated = false
    void record.load()
  }

  /** Asks the server itself, without a mask and without a word if it fails. */
  function refresh() {
    screen.changes++
    void record.refresh()
  }

  /** What the screen knew and what was typed stay until they are replaced, so that nothing flickers. */
  function showLoaded({ Challenge }: { Challenge: Challenge }) {
    const before = screen.challenge
    const { MeetingGoal, ViewingRules, StartNewTeam, NewTeamName } = before ?? ({} as Partial<ShownChallenge>)
    take(Challenge, { ...(before && placesOf(before)), MeetingGoal, ViewingRules, StartNewTeam, NewTeamName }, afterLoad)
  }

  function take(challenge: Challenge, kept: Partial<ShownChallenge>, loads: readonly (keyof LoadHooks)[]) {
    const roster = screen.challenge && needsRoster(challenge) ? rosterOf(screen.challenge) : {}
    screen.challenge = {
      ...roster,
      ...kept,
      ...challenge,
      formattedAccomplishValue: rewardOf(challenge),
      areTeamsFull: areTeamsFull(challenge),
    }
    for (const name of loads) hooks[name]?.(screen.challenge)
  }

  function LoadParticipants(challenge: Challenge) {
    if (needsRoster(challenge)) void roster.load()
  }

  /** The operation tells whether the server took the change. */
  function completed<Args extends unknown[]>(change: (...args: Args) => Promise<ChangeReply>) {
    return async (...args: Args) => JoinChallengeComplete(await change(...args))
  }

  function JoinChallengeComplete(reply: ChangeReply): boolean {
    if (!reply?.success) {
      // Who doesn't see that a lost reply was a yes makes the same team again; and a refused team may have filled up.
      if (isOutdated && !hasEnded) refresh()
      return false
    }
    if (!hasEnded && reply.payload) take(reply.payload.Challenge, {}, afterChange)
    screen.changes++
    // The menu may have more or less to offer now. Its arrival loads the record in full.
    void service('Menu').get('kestrova', { aside: true })
    return true
  }
}

/** Whether somebody is a captain comes only with the participants: so those who may be one ask for them also after the start. */
function wantsParticipants(challenge: Challenge) {
  const { Type, Joinable, Joined, IsTeam, AllowTeamCaptains } = challenge
  if (Type !== 'challenge' && !root.ShowKestrovaAdminTools) return false
  return Joinable || isBeforeStart(challenge) || isManager() || (Joined && !!IsTeam && AllowTeamCaptains === captainsChange.allTeams)
}

const rosterOf = ({ IsAnOrganizer, OrgTags, TeamsJoinable, participantsCount, participants, removed }: Roster): Roster => ({
  IsAnOrganizer,
  OrgTags,
  TeamsJoinable,
  participantsCount,
  participants,
  removed,
})

function rewardOf({ Type, AccomplishValue }: Challenge) {
  if (Type !== 'goal' || !Number(AccomplishValue)) return ''
  return GetShortFormattedAmount(AccomplishValue!, root.RootData?.Individual?.FeatureSet?.Plan?.ShortFormat ?? '%s')
}
