/*
 * Runs the form for a report by hand: a day, amounts and, where the plan asks for it, a signed
 * attestation. Loaded activities reach `show`, and `askForDay` picks the entries that hold for the
 * entered day; another day may bring other rows, into which the typed amounts are carried over.
 * Watchers keep the message current, `addActivity` checks and sends, and `finish` tells the member
 * and leads on. Entries from an earlier form come back through `before`, and `sending` keeps a
 * second report from starting while the first is out.
 */
import { onScopeDispose, reactive, watch } from 'vue'
import {
  entriesFor,
  type AttestationForm,
  type AttestationQuestion,
  type AvailableActivities,
  type EmpActivity,
  type ReportActivityParams,
  type Signature,
} from '#contract/AddActivity'
import { convertUnits } from '#contract/units'
import { isSame } from '#app/Services/Forms/changes'
import { entriesLeft, keepEntries } from '#app/Services/Forms/keepEntries'
import { onContext } from '#app/Services/Menu/onContext'
import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { mayReportAtOnce } from '#app/Services/Notifications/reportAtOnce'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { useUnderWay } from '#app/Services/UIKit/underWay'
import { utility } from '#app/Utility'
import { serverDate, serverDay, startOfDay } from '#framework/dates'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import type { TypedIPAT } from './AddActivityCommon'
import { useAvailableActivities } from './availableActivities'
import { amountError, attestationError, dateError, endError } from './checks'
import { forDoneScreen, openDone } from './checkinStart'
import type { ReportableBaseUnit } from './reportableBaseUnits'

interface Params {
  activitytypeid: string
  prefilltoday: string
  kestrovaadmin: boolean
}

interface Entries {
  rows: Pick<ReportableBaseUnit, 'BaseUnitID' | 'BaseUnitIDChosen' | 'Value' | 'Title'>[]
  date: Date | null
  /** To the questions of an attestation. It has to be signed again. */
  answers?: AttestationForm['model']
  selectedUsers?: number[]
}

const countOnce = 'This and your last try count as one activity. If you meant two, please add the other one again.'

/**
 * Copies only what the member enters or chooses, so that filling a row from another plan leaves
 * that row's own flags as they are.
 */
const typedIn = ({ BaseUnitID, BaseUnitIDChosen, Value, Title }: ReportableBaseUnit) => ({ BaseUnitID, BaseUnitIDChosen, Value, Title })

/** The report by hand. The screen for reporting on behalf of others runs it too, and then sets `selectedUsers`. */
export default function AddActivitySelfReportCtrl({ isForOthers = false } = {}) {
  const params = stateParams<Params>()
  // The parameter alone only fills in today's date; the report goes out by itself only if
  // `mayReportAtOnce` agrees.
  const reportsAtOnce = !!params.prefilltoday && mayReportAtOnce()
  const activities = useAvailableActivities(show)
  const draft = createDraft()
  // One's own report and one for others get different names, so that entries of the one don't turn
  // up in the other.
  const underWay = useUnderWay<Entries>(`report of ${params.activitytypeid}${isForOthers ? ' for others' : ''}`, draft)
  const way = !isForOthers ? 'SelfReported' : params.kestrovaadmin ? 'KestrovaAdminReported' : 'AdminReported'
  // What the filter let through for any day; `screen.ipats` holds the part for the entered day.
  let offered: TypedIPAT[] = []
  // Amounts from rows shown before, the latest first, including units that the current day doesn't
  // ask for.
  let typed: Entries['rows'] = []
  const screen = reactive({
    /** The entries by which the entered day is reported. */
    ipats: [] as TypedIPAT[],
    reportableBaseUnits: [] as ReportableBaseUnit[],
    attestationQuestions: {} as Record<string, AttestationQuestion[]>,
    attestationForm: { questions: [], model: {} } as AttestationForm,
    signatureObj: {} as Signature,
    data: { activityDate: null as Date | null },
    /** The last day that the member can report, if that isn't today. */
    lastDay: undefined as string | undefined,
    selfReportErrorMsg: '',
    /** The message is about the date. */
    hasWrongDate: false,
    selectedUsers: undefined as number[] | undefined,
    loaded: false,
    activities,
    underWay,

    /** What the report must answer, when its plan entry asks for an attestation. */
    get questions(): AttestationQuestion[] | undefined {
      const first = screen.ipats[0]
      // An entry with a last day comes from a former plan and brings its own questions; a current
      // one finds them under its plan entry. An empty list counts as no attestation.
      const questions = first?.LastDay ? first.AttestationQuestions : first && screen.attestationQuestions[first.PlanActivityTypeID]
      return questions?.length ? questions : undefined
    },

    ConvertFromToUnits: convertUnits,
    validate,
    addActivity,
  })
  // The very date object that the form filled in itself. `isUntouched` compares by identity, so
  // the same day picked again as a new object counts as an entry.
  let prefilled: Date | null = null
  let tried = false
  let sending = false
  // Covers plain amounts and dates only. A form with chosen people or a begun attestation gives
  // nothing here and falls under the condition for `keepEntries` below.
  let before = entriesLeft((): Entries | undefined => {
    if (sending || isUntouched() || screen.selectedUsers?.length || hasPledged()) return undefined
    return entered()
  })
  let left = false
  onScopeDispose(() => (left = true))

  keepEntries(() => !sending && (!!screen.selectedUsers?.length || hasPledged()))
  // Loaded again, the form would lose what has been entered.
  onContext(() => void (screen.loaded || activities.load()))
  on('appResumed', followDay)
  underWay.takeOver((entries) => {
    // Entries are taken over only by a form that is empty or already holds the same ones, so
    // nothing typed is overwritten. If the activities haven't loaded yet, `show` fills them in
    // later from `before`.
    const hasRoom = !before && (isUntouched() || isSame(entered(), entries))
    if (sending || reportsAtOnce || !hasRoom || screen.selectedUsers?.length || hasPledged()) return false
    before = entries
    if (screen.loaded) fill(entries)
    return true
  })
  watch(() => screen.data.activityDate, askForDay)
  // Not the signature: a message that goes would move the pad between two strokes.
  watch(() => [screen.data.activityDate, screen.reportableBaseUnits, screen.questions], follow, { deep: true })
  return screen

  function show({ ipats: all = [], attestationQuestions = {} }: AvailableActivities) {
    const found = service('AddActivityCommon').FilterIPATsForState(all, { params })
    if (!found) return
    offered = found
    // Others may have another plan.
    const lastDay = isForOthers ? undefined : entriesFor(way, offered)[0]?.LastDay
    Object.assign(screen, { attestationQuestions, lastDay })
    // Needs `offered` from above and has to run before `loaded` is set: until then `askForDay`
    // skips its shortcut and builds the first rows.
    askForDay()
    screen.loaded = true
    if (params.prefilltoday) screen.data.activityDate = reportsAtOnce ? new Date() : startOfDay().toDate()
    if (reportsAtOnce) return void addActivity()
    // Noted after the date is filled in, so that this date doesn't count as entered, and before
    // earlier entries go in, so that theirs does.
    prefilled = screen.data.activityDate
    if (before) fill(before)
  }

  /** A former plan may have asked for other amounts on its days. */
  function askForDay() {
    const { activityDate } = screen.data
    const ipats = entriesFor(way, offered, activityDate ? serverDay(activityDate) : undefined)
    // Two days with the same last day on their first entry belong to the same plan, and the rows
    // stay. If the former plan ended on 30 June, going from 28 to 29 June changes nothing, while 1
    // July builds new rows.
    if (screen.loaded && ipats[0]?.LastDay === screen.ipats[0]?.LastDay) return
    // The rows about to go come first, as `fillRows` takes the first match for a unit: with 30
    // typed earlier and 45 now, 45 is carried over.
    typed = [...screen.reportableBaseUnits.map(typedIn), ...typed]
    Object.assign(screen, { ipats, reportableBaseUnits: service('AddActivityCommon').GetReportableBaseUnits(ipats) })
    fillRows(typed)
  }

  function typeOf() {
    const types = root.RootData?.ActivityTypes ?? []
    return types.find(({ ActivityTypeID }) => String(ActivityTypeID) === String(params.activitytypeid))
  }

  function entered(): Entries {
    return { rows: screen.reportableBaseUnits.map(typedIn), date: screen.data.activityDate }
  }

  function fillRows(rows: Entries['rows']) {
    for (const row of screen.reportableBaseUnits) {
      const typed = rows.find(({ BaseUnitID }) => BaseUnitID === row.BaseUnitID)
      // A unit without a match gives undefined, which leaves its row as it was built.
      Object.assign(row, typed)
    }
  }

  function fill({ rows, date, answers, selectedUsers }: Entries) {
    screen.data.activityDate = date
    // The watcher on the date would run only later, but the rows must fit the day before they are
    // filled.
    askForDay()
    fillRows(rows)
    if (answers) screen.attestationForm.model = answers
    if (selectedUsers) screen.selectedUsers = selectedUsers
  }

  /** A form that was left open overnight, and in which nothing has been entered, is for the new day. */
  function followDay() {
    // Both are set to the same object, so the form still counts as untouched and can follow the
    // next day too.
    if (prefilled && isUntouched()) screen.data.activityDate = prefilled = startOfDay().toDate()
  }

  function isUntouched() {
    return screen.data.activityDate === prefilled && !screen.reportableBaseUnits.some((row) => row.Value || row.Title)
  }

  function hasPledged() {
    return !!screen.questions && (!!screen.attestationForm.answerCount || !!screen.signatureObj.data)
  }

  function validate() {
    for (const row of screen.reportableBaseUnits) {
      // Attendance and action rows carry no amount of their own, and each counts as one.
      if (row.IsAttendance || row.IsAction) row.Value = 1
      row.Title ||= null
    }
    const inAmounts = amountError(screen.reportableBaseUnits)
    const { activityDate } = screen.data
    const start = root.RootData?.Individual?.EligibilityStart
    // The date is checked only once the amounts are right. One message shows at a time, in the
    // order amounts, date, attestation, and `hasWrongDate` is true just when the date is the one
    // at fault.
    const inDate = inAmounts ? undefined : (dateError(activityDate, typeOf(), start) ?? endError(activityDate, screen.lastDay))
    const inAttestation = screen.questions && attestationError(screen.questions, screen.signatureObj)
    screen.hasWrongDate = !!inDate
    screen.selfReportErrorMsg = inAmounts ?? inDate ?? inAttestation ?? ''
    return !screen.selfReportErrorMsg
  }

  /** Keeps the message true to what is entered. Until the member first sends, nothing is missing yet. */
  function follow() {
    if (tried) validate()
    else screen.selfReportErrorMsg = amountError(screen.reportableBaseUnits) ?? ''
  }

  async function addActivity() {
    tried = true
    const isRefused = screen.reportableBaseUnits.some((row) => row.Refusal)
    // The flags come before `validate`, so a tap during sending doesn't change the message. The
    // entered day may also have no entries, and then there is nothing to report.
    if (sending || underWay.isOn || !validate() || isRefused || !screen.ipats.length) return
    sending = true
    const message = screen.questions ? 'Submitting your attestation...' : 'Reporting your activity...'
    const lasts = noteContext()
    const ends = underWay.begin()
    const reply = await maskedCall('AddActivity\\AddReportActivity', report(), { draft, message, onFailure: false })
    // When the context noted before sending no longer holds, the reply isn't acted on here, and
    // the form stays closed.
    if (!lasts()) return
    // After a refusal alone nothing is in doubt.
    if (reply && !underWay.isRepeat) draft.renew()
    // After a success nothing is left to repeat. Otherwise the entries are handed over with the
    // answers and the chosen people, but without the signature.
    ends(
      reply?.success
        ? undefined
        : { ...entered(), answers: screen.questions && screen.attestationForm.model, selectedUsers: screen.selectedUsers },
    )
    // A lost reply may hide a yes.
    if (!reply || reply.success) service('AddActivityCommon').ClearCachesAndRefreshBadgesAfterAddingActivity()
    // Once the activity is recorded the form stays closed, so that an impatient tap records no second one.
    if (reply?.success) return finish(reply.payload!, reply.message)
    sending = false
    if (reply) return
    const place = screen.selectedUsers?.length ? '"My Reporting History"' : 'the timeline'
    service('UI').ShowAlert(unanswered(`Please check ${place}, or send your report again.`))
  }

  function report(): ReportActivityParams {
    // An empty selection counts as none. The reporting type below follows the people actually
    // chosen, not `isForOthers`.
    const others = utility.IsEmpty(screen.selectedUsers) ? undefined : screen.selectedUsers
    // A unit chosen in the row replaces the row's own: with 10 as its own and 12 chosen, 12 is
    // sent. A row without an amount is sent as 1, and one without a title as null.
    return {
      activityTypeID: params.activitytypeid || screen.ipats[0]!.ActivityTypeID,
      whenOccur: serverDate(screen.data.activityDate),
      properties: screen.reportableBaseUnits.map((row) => ({
        BaseUnitID: row.BaseUnitIDChosen ?? row.BaseUnitID,
        Value: row.Value || 1,
        Title: row.Title || null,
      })),
      reportingType: !others ? 'SelfReported' : params.kestrovaadmin ? 'KestrovaAdminReported' : 'AdminReported',
      ...(others && { empIDs: others }),
      ...(screen.questions && { attestationForm: screen.attestationForm, signatureObj: screen.signatureObj }),
    }
  }

  async function finish(activity: EmpActivity, note: string | undefined) {
    const isPhone = Environment.purpose === 'mobile'
    // Fetched before the alert, so that its callback can open the done screen with the data at
    // hand.
    const handedOver = isPhone ? await forDoneScreen(activity) : {}
    const reported = screen.questions ? 'Your attestation was submitted!' : 'Your activity was reported!'
    // The hint is added only when this report repeated one left in doubt. Without other text,
    // trimming leaves the hint alone.
    const withHint = (text = '') => (underWay.isRepeat ? `${text} ${countOnce}`.trim() : text)
    // Whoever has gone on meanwhile is told, but not called back.
    if (left) service('UI').ShowAlert(withHint(note || reported))
    else if (isPhone) service('UI').ShowAlert(withHint(note), undefined, () => void openDone(handedOver))
    else {
      service('UI').ShowAlert(withHint(reported))
      void navigation.go('app.addactivity')
    }
  }
}
