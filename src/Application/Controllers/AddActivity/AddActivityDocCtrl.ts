/*
 * Gathers documents for one activity type, asks the questions that its plan entries attach, and
 * submits everything together. The step number is fixed for each run of the controller, so moving
 * on means navigating to the same screen with another step, while files and answers travel in the
 * hand-over. Once the activities have loaded, show() picks the question and binds its answer;
 * addActivity() then validates and either opens the next step or submits. With two questions the
 * steps are 0, 1 and 2, and step 2 submits.
 */
import { onScopeDispose, reactive, watch } from 'vue'
import { entriesFor, type AvailableActivities } from '#contract/AddActivity'
import type { IPATDocRequirement } from '#contract/DocRequirements'
import type { DocAnswer } from '#contract/Documents'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { onContext } from '#app/Services/Menu/onContext'
import { bignumber } from '#app/Services/UIKit/filters'
import { useUnderWay } from '#app/Services/UIKit/underWay'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation, type GoOptions, type Params } from '#framework/navigation'
import { stateParams } from '#framework/screens'
import type { TypedIPAT } from './AddActivityCommon'
import { useAvailableActivities } from './availableActivities'
import { endError, limitOf } from './checks'
import { isAccepted, placeOfAnswer, warningFor } from './documents/answers'
import { capturePhoto } from './documents/capturePhoto'
import { createDropZone, isAcceptableDoc, type DropRules } from './documents/dropZone'
import { dropSent, forgetHandOver, openHandOver, passOn, setDocs } from './documents/handOver'
import { submitDocuments } from './documents/submitDocuments'
import type { ReportableBaseUnit } from './reportableBaseUnits'

const stillUploading = 'What you submitted before is still being uploaded. We will tell you as soon as that is done.'
const isPhone = Environment.purpose === 'mobile'
const dropRules: DropRules = {
  accept: 'image/*,.pdf,.doc,.docx',
  wrongType: 'Only images (.jpg, .png, .gif, etc.), PDF, DOC, and DOCX files are allowed',
  most: 100,
  // A text refuses the file and undefined accepts it. A refused file in the zone keeps mayGoOn
  // false.
  refuse: (file) => (isAcceptableDoc(file) ? undefined : 'We cannot read this type of file. Please use another one.'),
}

/** One step of handing in documents: step 0 gathers them, each further one asks a question, and the last one submits. */
export default function AddActivityDocCtrl() {
  const params = stateParams<{ activitytypeid: string; step: string; back: boolean }>()
  // Text, because goesOn compares it with a param that is turned into text as well.
  const activitytypeid = String(params.activitytypeid ?? '')
  // A missing step, or one that is no number, counts as 0.
  const step = Number(params.step) || 0
  // The console's menu leads away from a later step, and back to the first.
  const anew = isPhone && !step && !navigation.current.cameBack && !params.back
  const handOver = openHandOver(activitytypeid, { anew })
  const underWay = useUnderWay(`documents of ${activitytypeid}`, handOver.draft)
  const zone = isPhone || step ? undefined : createDropZone(dropRules)
  // Has to run before the immediate watch below, which copies the zone's files into the hand-over:
  // an empty zone would wipe what was gathered before a return to step 0.
  if (zone) for (const { src } of handOver.uploadDocs) zone.add(src as File)
  const isInView = useInView()
  const activities = useAvailableActivities(show, { errorScreen: !handOver.uploadDocs.length })
  const screen = reactive({
    step,
    ipats: [] as TypedIPAT[],
    questionCount: 0,
    question: undefined as IPATDocRequirement | undefined,
    answer: undefined as DocAnswer | undefined,
    unit: undefined as ReportableBaseUnit | undefined,
    uploadDocs: handOver.uploadDocs,
    errorMsg: '',
    warningMsg: '',
    zone,
    activities,
    underWay,
    stillUploading,

    // A list of dates that nobody has touched, [''], is not the empty text and so passes here;
    // validate() leaves the verdict on it to isAccepted.
    get mayGoOn(): boolean {
      const isFilled = step ? screen.answer?.Answer !== '' : screen.uploadDocs.length > 0 && !zone?.hasRefused
      return isFilled && !screen.errorMsg
    },

    validate,
    addActivity,
    removeUploadDoc: (id: number) =>
      setDocs(
        handOver,
        handOver.uploadDocs.filter((doc) => doc.id !== id),
      ),
    // The back flag keeps the phone from treating this return to step 0 as a new submission.
    onDocUploadBack: () => openStep(step - 1, { back: true }),

    async captureImage() {
      const photo = await capturePhoto()
      if (photo) setDocs(handOver, [...handOver.uploadDocs, photo])
    },
  })
  // Stops a second press in this run of the controller without a word; underWay.isOn is checked
  // separately and answers with an alert.
  let sending = false

  keepEntries(() => handOver.uploadDocs.length > 0, { passedOn: true })
  // Back from a later step leads to the one before. Who leaves the first begins anew.
  if (!step) {
    keepEntries(() => handOver.uploadDocs.length > 0 && !underWay.isOn)
    // Without goesOn() the move to step 1 would discard the documents that step 1 needs. During an
    // upload they stay too, as addActivity() still works on the hand-over afterwards.
    onScopeDispose(() => goesOn() || underWay.isOn || forgetHandOver(activitytypeid))
  }
  if (zone) {
    // Runs synchronously, so that the hand-over has the files before any code later in the same
    // tick reads it.
    watch(() => zone.files, takeFiles, { immediate: true, flush: 'sync' })
    // What has been submitted meanwhile is no longer chosen.
    watch(
      () => underWay.isOn,
      () => (zone.files = zone.files.filter(({ file, refusal }) => refusal || handOver.uploadDocs.some(({ src }) => src === file))),
    )
  }
  onContext(activities.load)
  return screen

  /** The member is in another step of the same submission. */
  function goesOn() {
    // These params hide the outer ones on purpose: they belong to the screen that is open now, not
    // to the one being left.
    const { name, params } = navigation.current
    return name === 'app.addactivitydocupload' && String(params.activitytypeid ?? '') === activitytypeid
  }

  function takeFiles() {
    setDocs(handOver, zone!.taken)
    screen.errorMsg = zone!.sizeError
  }

  function show({ ipats: all = [] }: AvailableActivities) {
    const common = service('AddActivityCommon')
    const offered = common.FilterIPATsForState(all, { params })
    // Nothing came back, so the helper has already shown its alert and is opening the dashboard.
    if (!offered) return
    const ipats = entriesFor('Document', offered)
    if (!ipats.length) return void navigation.go('app.dashboard', {}, { reload: true, replace: true })
    // Numbered across all entries: if the first has two questions and the second has one, step 3
    // reads index 2, the second entry's question.
    const questions = ipats.flatMap((ipat) => ipat.AskedIPATDocRequirements ?? [])
    const question = questions[step - 1]
    // Catches a later step opened without documents or beyond the last question. Replacing keeps
    // that step out of the way back.
    if (step && !(question && handOver.uploadDocs.length)) return openStep(0, {}, { replace: true })

    Object.assign(screen, { ipats, question, questionCount: questions.length })
    // A repeated load must not rebind the answer while the member is filling it in.
    if (!question || screen.answer) return
    const { InputType, IsActivityValue } = question.DocRequirement
    screen.answer = placeOfAnswer(question, handOver.answerGroups, isPhone && InputType === 'dates' ? [''] : '')
    if (!IsActivityValue) return
    screen.unit = common.GetReportableBaseUnits(ipats)[0]
    // excessIn() reads the unit from the answer, so the limit follows when another unit is chosen.
    screen.answer.SubmittedBaseUnitID = screen.unit?.BaseUnitID
  }

  // The hand-over is passed on before navigating, since the next step opens it as it starts.
  function openStep(next: number, more: Params = {}, options?: GoOptions) {
    passOn(handOver, activitytypeid)
    const to = { activitytypeid, step: next ? String(next) : undefined, ...more }
    void navigation.go('app.addactivitydocupload', to, { ...options, endsScreen: true })
  }

  function validate() {
    const { question, answer } = screen
    if (!question || !answer) return true
    const isGood = isAccepted(question, answer.Answer, screen.ipats, handOver.answerGroups)
    const { IsActivityDate, InputType, ValidationMessage } = question.DocRequirement
    const isDay = IsActivityDate && InputType === 'date'
    // The last day is checked only for an accepted answer, so ValidationMessage takes precedence,
    // and the amount comes last. A warning does not block.
    const end = isGood && isDay && endError(String(answer.Answer), screen.ipats[0]?.LastDay)
    screen.errorMsg = end || (isGood ? excessIn(answer) : ValidationMessage)
    screen.warningMsg = warningFor(question, answer.Answer)
    return !screen.errorMsg
  }

  /** The server refuses it, too, but only with the whole submission. */
  function excessIn({ Answer, SubmittedBaseUnitID }: DocAnswer) {
    // With a limit of 26.2188 the message names 26.21; rounding to the nearest would name 26.22,
    // which fails the check.
    const limit = screen.unit && limitOf({ ...screen.unit, BaseUnitIDChosen: SubmittedBaseUnitID })
    if (!limit || Number(Answer) <= limit.most) return ''
    // Rounded down: what is named here has to pass.
    return `Please enter ${bignumber(Math.floor(limit.most * 100) / 100)} ${limit.unit.UnitPlural} at most.`
  }

  async function addActivity() {
    if (sending || !validate() || !screen.mayGoOn) return
    // Whoever went back during the upload stands in a submission that has ended.
    if (!handOver.uploadDocs.length) return openStep(0, {}, { replace: true })
    // Only the last step gets past this line. A type without questions submits from step 0, as 0 <
    // 0 is false.
    if (step < screen.questionCount) return openStep(step + 1)

    if (underWay.isOn) return service('UI').ShowAlert(stillUploading)
    const ends = underWay.begin()
    // Noted before the wait, because documents may be added during the upload and only those sent
    // are to be dropped.
    const sent = handOver.uploadDocs.map(({ src }) => src)
    handOver.wasSubmitted = sending = true
    const outcome = await submitDocuments(screen.ipats[0]!, handOver)
    sending = false
    // Comes before ends(), so that the watch on underWay.isOn filters the zone by what is left.
    // After a failure the documents stay for another try.
    if (outcome && outcome.result !== 'failed') dropSent(handOver, sent)
    ends()
    if (!outcome) return
    service('UI').ShowAlert(outcome.message)
    if (outcome.result === 'failed') return
    // Whoever has gone on meanwhile is told, but not called back.
    if (isInView())
      void navigation.go(isPhone && outcome.result === 'submitted' ? 'app.dashboard' : 'app.addactivity', {}, { reload: true })
  }
}
