/*
 * Drives the screen on which staff review one envelope of a member's documents. The answers come
 * in groups, each tied by entryOf to an entry of the plan, if it has one. Loading completes the
 * groups and notes a copy of each, against which later edits are compared. A group can be saved or
 * removed alone, while accepting sends all open groups together. Which groups are shown decides
 * which are summed, checked and sent, so nothing hidden is submitted.
 */
import { computed, reactive, shallowRef, watchEffect } from 'vue'
import { useCase, type Review } from '#app/Controllers/Workstation/useCase'
import { copyOf, isSame } from '#app/Services/Forms/changes'
import { asDay } from '#app/Services/Grid/columnKinds'
import { screenGrid } from '#app/Services/Grid/grids'
import { asText } from '#app/Services/UIKit/asText'
import { createDraft, type Draft } from '#app/Services/UIKit/draft'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { formatFromBaseUnit } from '#app/Utility/numbers'
import { complete, emptyAnswer, entryOf, fieldsOf, isComplete, isDecided, isGiven, outcomeOf, questionsOf } from '#contract/answerGroups'
import type { EarlierActivity, EmployeeDocAnswerGroup as Group, EnvelopeCase, ReviewEntry } from '#contract/DocReview'
import { service } from '#framework/modules'
import { root } from '#framework/root'

/** Staff read a member's documents, and answer what the plan asks of them. */
export default function DocEnvelopeCtrl() {
  const review: Review<EnvelopeCase, { EmployeeDocAnswerGroups: Group[] }> = useCase('EmployeeDocEnvelope', {
    permission: 'kestrova-workstation-docs',
    changes: ['activitiesChanged'],
    isReadOnly: ({ ReadOnlyReason }) => !!ReadOnlyReason,
    canAccept: () => openGroups.value.length > 0,
    // A group known to the server counts when it differs from its noted copy, a new one as soon as
    // any answer is given.
    hasEntries: () =>
      groups().some((group) => (stored.has(group) ? !isSame(group, stored.get(group)) : group.EmployeeDocAnswers.some(isGiven))),
    show({ EmployeeDocAnswerGroups, IPATs }) {
      for (const group of EmployeeDocAnswerGroups) {
        const entry = entryOf(group, IPATs)
        if (entry) complete(group, entry)
        // Copied after complete has run, so that what it fills in doesn't look like an edit.
        stored.set(group, copyOf(group))
      }
    },
    // Each step may end the submission by returning nothing: first missing answers, then a refused
    // double credit, then a group whose id can't be made sure of. The groups are copied last, so
    // that they carry the ids settled just before.
    async entries(envelope) {
      envelope.SubmitAttempted = true
      if (lacksAnswers.value) return void stopped.value++
      for (const entry of envelope.IPATs.filter(isRepeated)) if (!(await mayRepeat(entry))) return
      for (const group of openGroups.value) if (!(await settle(group))) return
      return { EmployeeDocAnswerGroups: copyOf(openGroups.value) }
    },
  })
  /** The groups as the server has them. */
  const stored = new WeakMap<Group, Group>()
  /** Counts the submissions that an empty answer has stopped. */
  const stopped = shallowRef(0)
  const groups = () => review.record?.EmployeeDocAnswerGroups ?? []
  const entryFor = (group: Group) => entryOf(group, review.record!.IPATs)
  const signedIn = () => root.RootData!.RealIndividual!.EmployeeID

  // Open groups of other colleagues are hidden unless the setting allows them; decided ones, the
  // member's and one's own always show.
  const isAnswerGroupVisible = (group: Group) =>
    isDecided(group) ||
    [review.record!.EmployeeID, signedIn()].includes(group.AnsweredByEmployeeID) ||
    !!root.Settings?.ShowOthersAnswerGroups
  const shownGroups = computed(() => groups().filter(isAnswerGroupVisible))
  const openGroups = computed(() => shownGroups.value.filter((group) => !isDecided(group)))
  // A group without an entry has no questions to measure it by, and is passed over.
  const lacksAnswers = computed(() => openGroups.value.some((group) => entryFor(group) && !isComplete(group, entryFor(group)!)))

  /** It is credited, or would be. */
  const counts = (group: Group, entry: ReviewEntry) =>
    group.IsCredited || (group.Accepted !== false && outcomeOf(group, entry).isAcceptable)

  /** In the unit of the amounts, which the plan may pay in another one. */
  function getCurrentSum() {
    // Groups without an entry, or that don't count, yield an empty list, which flatMap drops.
    const counted = shownGroups.value.flatMap((group) => {
      const entry = entryFor(group)
      return entry && counts(group, entry) ? outcomeOf(group, entry) : []
    })
    // Summed in whole hundredths, so that 0.1 and 0.2 give 30 and then 0.3, without a rounding
    // error.
    const cents = counted.reduce((sum, { amount = 0 }) => sum + Math.round(amount * 100), 0)
    // The first amount other than zero sets the unit for the whole sum; without one it is the
    // plan's unit.
    const { BaseUnitID } = counted.find(({ amount }) => amount) ?? review.record!.PlanUnit
    return formatFromBaseUnit(cents / 100, root.RootData?.BaseUnits?.[BaseUnitID] ?? review.record!.PlanUnit)
  }

  // True when more than one shown group counts for the entry and at least one of them is still
  // open. Two groups decided earlier raise no question; a credited one beside an open, acceptable
  // one does.
  function isRepeated(entry: ReviewEntry) {
    // What a replaced plan has credited was for the same documents.
    const counted = shownGroups.value.filter((group) =>
      entryFor(group) ? entryFor(group) === entry && counts(group, entry) : group.IsCredited,
    )
    return counted.length > 1 && !counted.every(isDecided)
  }

  function mayRepeat({ Type }: ReviewEntry) {
    const question = `More than one group of answers counts for ${Type}. Is the member to be credited for each of them?`
    return service('UI').Confirm(asText(question), 'Credited Twice')
  }

  // The member is tested first, so staff who review their own envelope read their name and not
  // "you".
  function authorOf({ AnsweredByEmployeeID: author }: Group) {
    if (author === review.record!.EmployeeID) return `${review.record!.EmployeeName}, the member`
    if (author === signedIn()) return 'you'
    return review.colleagues.find((each) => each.EmployeeID === author)?.FullName ?? 'a colleague'
  }

  // Without answers to copy, the group starts with one line: an empty answer for each question
  // asked per line. It exists only on the screen until it is saved.
  function addAnswerGroup(entry: ReviewEntry, EmployeeDocAnswers = questionsOf(entry).perLine.map((question) => emptyAnswer(question, 1))) {
    const { PlanActivityTypeID } = entry
    groups().push(complete({ PlanActivityTypeID, AnsweredByEmployeeID: signedIn(), IsCredited: false, EmployeeDocAnswers }, entry))
  }

  const drafts = new WeakMap<Group, Draft>()
  /** Groups that a save without a reply may have stored. */
  const unsure = new WeakSet<Group>()

  async function saveAnswerGroup(group: Group) {
    // The draft belongs to the group and not to the call, so that another try after a lost reply
    // goes out with the same one.
    const draft = drafts.get(group) ?? drafts.set(group, createDraft()).get(group)
    const findOut = review.load.refresh
    const reply = await maskedCall('DocReview\\SaveAnswerGroup', { id: review.id, group: copyOf(group) }, { draft, findOut })
    if (!reply) unsure.add(group)
    // The reply is merged into the same object, because stored, drafts and unsure are keyed by it.
    // The fresh copy makes the group count as unchanged.
    if (reply?.success) stored.set(group, copyOf(Object.assign(group, reply.payload)))
    return !!reply?.success
  }

  /** Makes sure of the group's id, without which the server would take it for another one. */
  const settle = async (group: Group) => !!group.EmployeeDocAnswerGroupID || !unsure.has(group) || saveAnswerGroup(group)

  async function removeAnswerGroup(group: Group) {
    const losesAnswers = !!group.EmployeeDocAnswerGroupID || unsure.has(group) || group.EmployeeDocAnswers.some(isGiven)
    // Asks only where something would be lost; a new group without any answer goes at once.
    if (losesAnswers && !(await service('UI').Confirm('Remove this answer group with all its answers?'))) return
    // A save whose reply was lost may have stored the group. It is saved again to learn its id, as
    // taking it off the screen alone could leave it on the server.
    if (!(await settle(group))) return
    const { EmployeeDocAnswerGroupID } = group
    if (EmployeeDocAnswerGroupID) {
      // If the server doesn't confirm the removal, the group stays on the screen.
      if (!(await maskedCall('DocReview\\RemoveAnswerGroup', { id: review.id, EmployeeDocAnswerGroupID }))?.success) return
    }
    review.record!.EmployeeDocAnswerGroups = groups().filter((each) => each !== group)
  }

  return reactive({
    review,
    ...useHistory(() => review.record),
    currentHelpPanelIDs: 'doc-instructions-internal',
    newIPAT: null as ReviewEntry | null,
    shownGroups,
    hiddenCount: computed(() => groups().length - shownGroups.value.length),
    lacksAnswers,
    stopped,
    entryFor,
    authorOf,
    isOwn: (group: Group) => group.AnsweredByEmployeeID === signedIn(),
    // Gives a list, which is empty for an unknown id or while the types are missing.
    getActivityType: (id: number) => root.RootData?.ActivityTypes?.filter(({ ActivityTypeID }) => ActivityTypeID === id) ?? [],
    getCurrentSum,

    addAnswerGroup,
    // The answers are copied, so that edits in the new group don't reach the old one. The copy
    // belongs to whoever is signed in.
    copyAnswerGroup: (group: Group) => addAnswerGroup(entryFor(group)!, copyOf(group.EmployeeDocAnswers)),
    saveAnswerGroup,
    removeAnswerGroup,

    addAnswerRow(group: Group, count = 1) {
      const entry = entryFor(group)!
      // Lines count from 1: with three there and a count of 2, the new ones get the numbers 4 and
      // 5.
      const first = fieldsOf(group, entry).lines.length + 1
      const lines = Array.from({ length: count }, (_, index) => questionsOf(entry).perLine.map((each) => emptyAnswer(each, first + index)))
      // The answers of all lines lie in one flat list, so the new lines are flattened before they
      // are added.
      group.EmployeeDocAnswers.push(...lines.flat())
    },
    /** Without an index, all of them. */
    removeAnswerRow: (group: Group, index?: number) => void complete(group, entryFor(group)!, (_, at) => at !== (index ?? at)),
  })
}

/**
 * Takes a function and not the record, so that the effect below notices when another record is
 * loaded.
 */
function useHistory(envelope: () => EnvelopeCase | undefined) {
  const HistoryGrid = screenGrid<EarlierActivity>(
    [
      { field: 'ActivityDate', headerName: 'Date', ...asDay, width: 118, minWidth: 118, filter: false, sort: 'desc' },
      { field: 'Title', headerName: 'Activity', minWidth: 165, filter: false },
      { field: 'EmployeeDocEnvelopeID', headerName: 'Envelope', width: 85, filter: false },
    ],
    { pagination: false, rowHeight: 28, headerHeight: 28, noRowsMessage: 'Nothing of this kind so far.' },
  )
  const onlyRelevant = shallowRef(true)
  // Runs again when the record or the filter changes, and empties the grid while there is no
  // record. An earlier activity is relevant if an entry of the plan has the same ActivityTypeID.
  watchEffect(() => {
    const { History = [], IPATs = [] } = envelope() ?? {}
    HistoryGrid.setRows(
      History.filter((each) => !onlyRelevant.value || IPATs.some((entry) => entry.ActivityTypeID === each.ActivityTypeID)),
    )
  })
  return { HistoryGrid, onlyRelevant, filterRelevantHistory: (relevant: boolean) => void (onlyRelevant.value = relevant) }
}
