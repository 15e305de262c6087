/** What hangs on a challenge or on one of its periods: triggers, and the texts that they use. */
import type { ChallengeContent } from '#contract/ChallengeEditing'
import type { Trigger } from '#contract/Triggers'
import { copyTriggers, removeTriggers } from '../shares/communications'
import { records } from '../tables/records'
import { moment } from '../tools/dates'
import { challenges, type ChallengeRecord, type Period } from './challenges'
import { addSampleTriggers, newTrigger, triggers, triggersOf, type TriggerOwner } from './triggers'

/**
 * The name and the number together identify an owner, because a challenge and a period can have
 * the same number.
 */
export const challengeOwner = ({ ChallengeID }: ChallengeRecord): TriggerOwner => ({ ObjectName: 'Challenge', ObjectID: ChallengeID })
export const periodOwner = ({ ChallengePlanID }: Period): TriggerOwner => ({ ObjectName: 'ChallengePlan', ObjectID: ChallengePlanID })
export const ownersOf = (challenge: ChallengeRecord) => [challengeOwner(challenge), ...challenge.periods.map(periodOwner)]

/**
 * Relies on the sample of exactly this name in challengeSamples; without it, the content below
 * could not be built.
 */
const springMiles = () => challenges.current.find((each) => each.Name === 'Spring Miles')!
const stamps = () => ({ DateAdded: moment(0), DateModified: moment(0) })

export const challengeContents = records('ChallengeContentID', (): ChallengeContent[] => [
  {
    ChallengeContentID: 1,
    ...periodOwner(springMiles().periods[0]!),
    ContentKey: 'challenge-planend-points',
    Content: 'Well warmed up! Now for the long stretch.',
    ...stamps(),
  },
])

/**
 * Rows of any of the given owners; with no owner the result is empty. It is a fresh array, so
 * callers may add or remove rows while looping over it.
 */
export const contentsOf = (...owners: TriggerOwner[]) =>
  challengeContents.current.filter((row) => owners.some((each) => each.ObjectName === row.ObjectName && each.ObjectID === row.ObjectID))

/**
 * A deleted trigger does not count, but any content does.
 */
export const hasMessages = (owner: TriggerOwner) => triggersOf(owner).some((each) => !each.IsDeleted) || contentsOf(owner).length > 0

/**
 * The fields of more come last, so they can replace the defaults, as 'Off we go' does to be a
 * Notification rather than an Email.
 */
const mail = (TriggerTitle: string, TriggerTemplate: string, from: string, until: string, more?: Partial<Trigger>) => ({
  TriggerTitle,
  TriggerTemplate,
  ObjectStartDateProperty: from,
  StartPoint: 'Start',
  ObjectEndDateProperty: until,
  EndPoint: 'End',
  TriggerFunction: 'Email',
  TriggerObjectName: 'ChallengeTeamMember',
  ...more,
})

/**
 * These have no owner yet; it is spread in wherever they are used.
 */
const usualTriggers = [
  mail('You are invited', 'Challenge_Invite', 'InviteDate', 'StartDate', {
    TriggerObjectName: 'ChallengeInvitee',
    TriggerObjectPropertyCheck: 'IsNotJoinedAndChallengeReady',
  }),
  mail('Off we go', 'Challenge_Start', 'StartDate', 'EndDate', { TriggerFunction: 'Notification' }),
  mail('The results are in', 'Challenge_Results', 'AfterChallengeSyncByDate', 'AfterChallengeSyncByDate'),
]

// Requirements have another Type and so get none of these.
addSampleTriggers(() =>
  challenges.current
    .filter((each) => each.Type === 'challenge')
    .flatMap((challenge) => usualTriggers.map((trigger) => ({ ...trigger, ...challengeOwner(challenge) }))),
)

/** The custom template has no challenge to copy from: what is made of it gets the usual triggers. */
export function copyMessages(from: TriggerOwner, to: TriggerOwner) {
  // ObjectID 0 is the ChallengeID that customChallenge in challengeTemplates gives to its blank
  // challenge.
  if (from.ObjectName === 'Challenge' && !from.ObjectID) for (const each of usualTriggers) triggers.add(newTrigger({ ...each, ...to }))
  copyTriggers(from, to)
  // The order of the spreads matters: the new owner replaces the old one, and the stamps replace
  // the old dates.
  for (const content of contentsOf(from)) challengeContents.add({ ...content, ...to, ...stamps() })
}

export function removeMessages(owner: TriggerOwner) {
  removeTriggers(owner)
  for (const content of contentsOf(owner)) challengeContents.remove(content)
}
