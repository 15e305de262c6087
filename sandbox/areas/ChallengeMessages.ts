/*
 * Lists the communications of a challenge and serves the table of texts stored for it. Both gather
 * what belongs to the challenge itself, to its periods and to the templates tied to it, named by
 * pairs of ObjectName and ObjectID. Loading the module registers the same kinds of owner for
 * triggers, and `exists` then vouches for an owner both there and when a text is written.
 */
import { contentKeys, contentOwners, type ChallengeContent } from '#contract/ChallengeEditing'
import type { RowsRequest } from '#contract/Crud'
import { challengeTriggerValues, type Trigger } from '#contract/Triggers'
import { later } from '../challenges/periods'
import { awaitsApproval, edit, inviteeCountOf } from '../challenges/view'
import { challengeContents, challengeOwner, contentsOf, ownersOf, periodOwner } from '../data/challengeMessages'
import { challengeByID, challengeByLongID, challenges, syncBy, type ChallengeRecord, type Span } from '../data/challenges'
import { challengeTemplates, templatesOf } from '../data/challengeTemplates'
import { constants } from '../data/constants'
import { triggerGrids, triggerKinds, type TriggerOwner } from '../data/triggers'
import { ok, type Answers } from '../server/answers'
import { isStaff } from '../server/who'
import { communicationsOf } from '../shares/communications'
import { answerOf, type Table } from '../tables/table'

/**
 * Periods live inside their challenges, hence the search through them all. The content table calls
 * the entry for whatever name `contentOwners` allows, so a name added there needs one here, or the
 * check throws.
 */
const exists: Record<string, (id: number) => boolean> = {
  Challenge: (id) => !!challengeByID(id),
  ChallengePlan: (id) => challenges.current.some(({ periods }) => periods.some((each) => each.ChallengePlanID === id)),
  ChallengeTemplate: (id) => !!challengeTemplates.find(id),
}
for (const [kind, has] of Object.entries(exists)) triggerKinds[kind] = { has, values: () => challengeTriggerValues(constants.Timespans) }

/** A template's triggers hold for its own challenge, and for all that were made from it. */
const templateOwners = (challenge: ChallengeRecord) =>
  [challenge.BasedOnTemplateID, ...templatesOf(challenge).map((each) => each.ChallengeTemplateID)].flatMap((ObjectID) =>
    ObjectID ? [{ ObjectName: 'ChallengeTemplate', ObjectID }] : [],
  )

/**
 * An unknown challenge has no owners, which leaves its lists empty instead of failing.
 */
function askedFor({ ChallengeIDLong }: RowsRequest) {
  const challenge = challengeByLongID(String(ChallengeIDLong))
  return challenge ? [...ownersOf(challenge), ...templateOwners(challenge)] : []
}
triggerGrids['browse-challenge'] = askedFor

function communications(challenge: ChallengeRecord) {
  const { Name, InviteDate, JoinMinutesPastStart = -1 } = challenge
  // A missing or negative limit means joining is open until the end. Otherwise minutes become
  // seconds: 1440 gives 86,400 after the start, and 0 gives the start itself.
  const JoinByDate = JoinMinutesPastStart < 0 ? challenge.EndDate : later(challenge.StartDate, JoinMinutesPastStart * 60)
  // Nobody is reached while approval is pending. After that, triggers on invitees count the
  // invitees and the others count the members.
  const reached = ({ TriggerObjectName }: Trigger) =>
    awaitsApproval(challenge) ? 0 : TriggerObjectName === 'ChallengeInvitee' ? inviteeCountOf(challenge) : challenge.members.length
  const of = (owner: TriggerOwner, { StartDate, EndDate }: Span) => {
    // For a period, its own start and end replace those of the challenge, and the sync date
    // follows from that end. The invitation and joining dates stay those of the whole challenge.
    const dates = { InviteDate, JoinByDate, StartDate, EndDate, AfterChallengeSyncByDate: syncBy({ ...challenge, EndDate }) }
    return communicationsOf(owner, { Name, dates, reached })
  }
  return [
    ...[challengeOwner(challenge), ...templateOwners(challenge)].flatMap((owner) => of(owner, challenge)),
    ...challenge.periods.flatMap((period) => of(periodOwner(period), period)),
  ]
}

const contents: Table<ChallengeContent> = {
  stored: challengeContents,
  columns: {
    ChallengeContentID: 'key',
    ObjectName: 'text',
    ObjectID: 'number',
    ContentKey: 'text',
    Content: 'text',
    DateModified: 'stamp',
    DateAdded: 'stamp',
  },
  mayRead: isStaff,
  mayWrite: isStaff,
  complaint({ ObjectName, ObjectID, ContentKey }, _, before) {
    // The list of names is tested first, because `exists` has no function for a name outside it.
    if (!contentOwners.includes(ObjectName) || !exists[ObjectName]!(Number(ObjectID)))
      return '"ObjectName" and "ObjectID" must name a record.'
    // A row may keep a key that is not in the list, so its text can still be edited; a new row has
    // no `before` and must use a listed key.
    if (ContentKey !== before?.ContentKey && !contentKeys.includes(ContentKey)) return '"ContentKey" must be one of its list.'
  },
}

export const answers: Answers = {
  'Challenges\\ChallengeCommunicationList': ({ challengeIDLong }, call) =>
    edit(challengeIDLong, call, ({ challenge }) => ok(communications(challenge))),

  'CRUD\\ChallengeContents'(params, call) {
    if ('body' in params) return answerOf(contents)(params, call)
    const listed = contentsOf(...askedFor(params))
    // Rows are matched by identity, so `contentsOf` has to hand out the very objects that the
    // table reads. The spread keeps this request's scope out of the shared `contents`.
    return answerOf({ ...contents, scope: () => (row: ChallengeContent) => listed.includes(row) })(params, call)
  },
}
