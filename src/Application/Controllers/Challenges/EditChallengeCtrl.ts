/*
 * Edits a copy of the record and saves it on top of what the server holds by then. A record that
 * arrives in `common.challenge` passes through a watcher to `show`, where `base` brings it
 * together with the edits for `editing.challenge`. A save goes the other way: check the fields,
 * read the record afresh, merge, ask about risky dates, send. Its reply goes to `common.receive`,
 * which sets off the same watcher, with `hasSaved` telling `show` that this arrival is a save's.
 */
import { computed, reactive, toRef, toRefs, watch } from 'vue'
import type { CyberFilterControl } from '#app/Directives/CyberFilters/control'
import { createBase } from '#app/Services/Forms/base'
import { copyOf } from '#app/Services/Forms/changes'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { orTold, readStep } from '#app/Services/Forms/steps'
import { useCommunications } from '#app/Services/Triggers/useCommunications'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import type { TabScreen } from '#app/Services/UITabs/UITabs'
import type { EditedChallenge } from '#contract/ChallengeEditing'
import type { Challenge } from '#contract/Challenges'
import { formatDate } from '#framework/dates'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { CommonChallengeCtrl } from './CommonChallengeCtrl'
import { messageGrids } from './editing/grids'
import { useMaintenance } from './editing/maintenance'
import { dayPattern } from './editing/schedule'
import { teamControl } from './editing/teamControl'
import { isEdited, settle, useEditing } from './editing/useEditing'
import type { ShownChallenge } from './record'
import { isManager } from './rights'

export type ChallengeEditor = ReturnType<typeof EditChallengeCtrl>

/** Changes a challenge, a goal or a requirement. The fields edit `challenge`, a copy; `stored` is what the server has. */
export default function EditChallengeCtrl() {
  const ui = service('UI')
  // `challengeIDLong` is declared only below. The arrow function puts off reading it, so it must
  // not be called before then.
  const communications = useCommunications('Challenges\\ChallengeCommunicationList', () => ({ challengeIDLong }))
  const common = CommonChallengeCtrl({ LoadCommunications: () => void communications.list.load() }, { isEditor: true })
  const { challengeIDLong }: { challengeIDLong: string } = common
  const editing = useEditing(() => common.challenge && firstStart(common.challenge))
  // Shared by the invitations and teams tabs: hidden for a goal, and as long as there is no
  // record.
  const forPeople = { dynamic: true, show: () => !!common.challenge && common.challenge.Type !== 'goal' }
  const base = createBase<EditedChallenge>()
  /** What arrives is the reply to a save. */
  let hasSaved = false

  const screen = reactive({
    ...toRefs(editing),
    ...useMaintenance(common, editing),
    ...messageGrids(challengeIDLong),
    stored: toRef(common, 'challenge'),
    challengeFail: toRef(common, 'challengeFail'),
    challengeSingle: common.challengeSingle,
    roster: common.roster,
    Unjoin: common.Unjoin,
    Readmit: common.Readmit,
    control: teamControl(common),
    communications,
    params: { action: 'browse-challenge', challengeIDLong },
    cyberFilterCtrl: {} as CyberFilterControl,
    awaitsReview: computed((): boolean => isManager() && !!common.challenge?.NeedsApproval && !common.challenge.IsApproved),
    messagegood: '',

    active: 0,
    singleTab: false,
    tablist: {
      rules: { index: 0 },
      invitations: { index: 1, ...forPeople },
      teams: { index: 2, ...forPeople },
      communications: { index: 3 },
    } as TabScreen['tablist'],
    showtriggers: false,
    showfilters: false,
    showcontents: false,

    SaveChallenge: (force: boolean) => save(force),
    // Approving is a full save: what was typed goes along, and the same checks and questions
    // apply.
    ApproveChallenge: () => save(true, { IsApproved: true }),
    ChallengeView,
    ChallengeTypeChange,
  })

  // The watcher must be synchronous. `save` sets `hasSaved` only around `common.receive`, so a
  // delayed `show` would find it false again and treat the reply as an ordinary load. It reacts to
  // a replaced record, not to a roster written into the present one.
  watch(() => common.challenge, show, { flush: 'sync' })
  keepEntries(() => isEdited(editing.challenge, base.loaded))
  watch(
    () => common.challenge?.Type,
    () => service('UITabs').setTabs(screen),
  )
  return screen

  function show(stored: ShownChallenge | undefined) {
    if (!stored) return
    // eslint-disable-next-line @typescript-eslint/no-unused-vars -- what is no part of the record
    const { participants, participantsCount, TeamsJoinable, OrgTags, IsAnOrganizer, removed, ...record } = stored
    const edited = editing.challenge
    const shown = hasSaved ? base.saved(record, edited!) : base.receive(record, edited)
    // Somebody may have joined since the other type was chosen.
    if (record.Competitors) shown.IsTeam = record.IsTeam
    editing.challenge = shown
  }

  /** What a save sends: the record as it is stored now, with what was changed here. */
  async function toSend() {
    const { Challenge } = await readStep('Challenges\\ChallengeSingle', { challengeIDLong })
    const merged = settle(base.toSend(Challenge, editing.challenge!), Challenge, base.loaded!)
    // The filter control starts as an empty object, so `rowsToSave` may be missing; then the
    // merged filters stand. An empty list of rows is sent as it is, since `??` passes over null
    // and undefined only.
    return { ...merged, CyberFilters: (await screen.cyberFilterCtrl.rowsToSave?.()) ?? merged.CyberFilters }
  }

  // Resolves to true only if the server took the save. `more` is laid over the merged record last,
  // so it wins over what was typed.
  async function save(forceSave: boolean, more: Partial<EditedChallenge> = {}): Promise<boolean> {
    screen.messagegood = ''
    const typed = editing.challenge!
    const fault = VerifyChallengeSetup(typed)
    if (fault) {
      ui.ShowAlert(fault)
      return false
    }
    let merged = await orTold(toSend())
    // Suppose the challenge began on the 1st, today is the 10th, and its first period now starts
    // on the 5th: the member is asked. Moving the start to an earlier day asks nothing.
    if (!merged || (losesPoints(merged) && !(await ui.Confirm(movingStart(merged), 'Move Start')))) return false
    // Both questions can come up in one save, for instance if the periods now run from the 5th to
    // the 8th and today is the 10th.
    if (wouldEndNow(merged) && !(await ui.Confirm(endingNow(merged.Type), 'End Now'))) return false
    // Colleagues may have saved something while a question was open.
    if (losesPoints(merged) || wouldEndNow(merged)) merged = await orTold(toSend())
    if (!merged) return false
    const challenge = { ...merged, ...more }
    const reply = await maskedCall(
      'Challenges\\ChallengeSave',
      { challenge, invitees: challenge.InviteeIDs, forceSave },
      {
        message: `Saving ${typed.Type}...`,
        quiet: true,
        changes: ['challengesChanged', 'plansChanged'],
      },
    )
    if (!reply?.success || !reply.payload) {
      if (reply) ui.ShowAlert(`Sorry! There was a problem saving this ${typed.Type}! ${reply.message ?? ''}`)
      // A lost reply doesn't prove that nothing was saved, so the record is asked for again in
      // either case.
      common.refresh()
      return false
    }
    screen.cyberFilterCtrl.refresh?.()
    hasSaved = true
    common.receive(reply.payload.Challenge)
    hasSaved = false
    screen.messagegood = 'Your changes have been saved.'
    return true
  }

  async function ChallengeView() {
    const isWanted = await ui.Confirm('Do you want to save your changes first?', 'Save Changes')
    // Three answers are told apart: undefined stays here, true leaves only after a successful
    // save, false drops the changes and leaves.
    if (isWanted === undefined || (isWanted && !(await save(true)))) return
    if (!isWanted) {
      base.open(base.loaded)
      // A copy, so that later typing doesn't write into `base.loaded`, against which edits are
      // measured.
      editing.challenge = copyOf(base.loaded)
      screen.cyberFilterCtrl.refresh?.()
    }
    screen.messagegood = ''
    await navigation.go(`app.${common.challenge!.Type}`, { challengeIDLong }, { reload: true })
  }

  /** Until somebody has joined, the type is a field like any other. */
  async function ChallengeTypeChange() {
    if (!common.challenge!.Competitors) return
    const isSure = await ui.Confirm('Are you sure you want to change Challenge Types?', 'Change Types')
    const reply =
      isSure &&
      (await maskedCall(
        'Challenges\\ChallengeTypeChange',
        { challengeIDLong },
        {
          message: 'Moving all employees, this will take a while...',
          draft: createDraft(),
          changes: ['challengesChanged'],
          findOut: common.refresh,
        },
      ))
    // The field already shows the newly chosen type when the question opens. After a no or a
    // failed call it is therefore put back to the stored one; after a success `show` sets it from
    // the new record.
    if (reply && reply.success && reply.payload) common.receive(reply.payload.Challenge)
    else editing.challenge!.IsTeam = common.challenge!.IsTeam
  }
}

/** A start that was moved on can be set again. */
const firstStart = ({ FormerStartDate, StartDate }: Challenge) =>
  FormerStartDate && FormerStartDate < StartDate ? FormerStartDate : StartDate

/**
 * The dates are sorted as text, so their format must sort by time. `map` makes a new array, which
 * leaves the order of the periods alone. Periods starting on the 12th and the 5th give the 5th.
 */
const newStartOf = ({ ChallengePlans }: EditedChallenge) => ChallengePlans.map((each) => each.StartDate).sort()[0]!

/** It has begun, and would begin later. */
const losesPoints = (challenge: EditedChallenge) =>
  challenge.Competitors > 0 && challenge.StartDate <= challenge.ServerDate && newStartOf(challenge) > challenge.StartDate

function movingStart(challenge: EditedChallenge) {
  const { Type, StartDate, FiresSystemEvents } = challenge
  const asDay = (date: string) => formatDate(date, dayPattern)
  const credit = FiresSystemEvents ? ', and credit that has not been paid out yet' : ''
  return `This ${Type} began on ${asDay(StartDate)}. If it starts on ${asDay(newStartOf(challenge))} instead, everybody loses the points from before that day${credit}. To make it last longer, change only the end date. Do you want to move the start?`
}

/** One slip in the date, and nobody but our staff could correct it. */
function wouldEndNow({ EndDate, ServerDate, ChallengePlans }: EditedChallenge) {
  // An end equal to the server's date counts as over; a missing end never does.
  const isOver = (end?: string | null) => !!end && end <= ServerDate
  // A challenge that is over already can be saved without the question. If today is the 10th and
  // the stored end the 20th, periods ending on the 8th and 9th ask; with ends on the 8th and 15th
  // one still runs, so nothing is asked.
  return !isOver(EndDate) && ChallengePlans.every((each) => isOver(each.EndDate))
}
const endingNow = (type: string) =>
  `The end date has passed, so this ${type} would be over at once. Only our support team could open it again. Do you want to end it now?`

/**
 * Returns the text of the first fault, or undefined if the save may go on.
 */
function VerifyChallengeSetup({ Type, InviteOnly, InviteeIDs, IsTeam, AllowTeamCreation, ChallengeTeams }: EditedChallenge) {
  if (Type === 'challenge' && InviteOnly && !InviteeIDs?.length)
    return 'Please add some people to the invitee list before saving the challenge.'
  if (IsTeam && !AllowTeamCreation && !ChallengeTeams?.length)
    return 'Please create some teams or change the challenge to allow others to create teams.'
}
