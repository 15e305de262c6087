/*
 * Runs the form for reporting an activity by hand. `load` fills the form from the available
 * activities, `validate` puts the first problem into `selfReportErrorMsg`, and `addActivity` sends
 * what `report` builds and passes a success on to `finish`. With a prefilled date and permission
 * to report at once, `load` submits without waiting for the member. `started` protects what has
 * been entered from a second load, and `sending` allows one request at a time.
 */
import { reactive } from 'vue'
import type { AttestationForm, AttestationQuestion, EmpActivity, ReportActivityParams, Signature } from '#contract/AddActivity'
import { convertUnits } from '#contract/units'
import { onContext } from '#app/Services/Menu/onContext'
import { mayReportAtOnce } from '#app/Services/Notifications/reportAtOnce'
import { utility } from '#app/Utility'
import { serverDate, startOfDay } from '#framework/dates'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import type { TypedIPAT } from './AddActivityCommon'
import { requestAvailableActivities } from './availableActivities'
import { amountError, attestationError, dateError } from './checks'
import { forDoneScreen } from './checkinStart'
import type { ReportableBaseUnit } from './reportableBaseUnits'

interface Params {
  activitytypeid: string
  prefilltoday: string
  kestrovaadmin: boolean
}

/** The report by hand. The screen for reporting on behalf of others runs it too, and then sets `selectedUsers`. */
export default function AddActivitySelfReportCtrl() {
  const params = stateParams<Params>()
  // Both conditions are needed: a prefilled date alone only fills in the form and leaves the
  // sending to the member.
  const reportsAtOnce = !!params.prefilltoday && mayReportAtOnce()
  const screen = reactive({
    ipats: [] as TypedIPAT[],
    reportableBaseUnits: [] as ReportableBaseUnit[],
    attestationQuestions: {} as Record<string, AttestationQuestion[]>,
    attestationForm: { questions: [], model: {} } as AttestationForm,
    signatureObj: {} as Signature,
    data: { activityDate: null as Date | null },
    selfReportErrorMsg: '',
    selectedUsers: undefined as number[] | undefined,
    loaded: false,

    /** What the report must answer, when its plan entry asks for an attestation. */
    get questions(): AttestationQuestion[] | undefined {
      // The first entry decides for the whole report. With no entries the result is undefined,
      // which also switches off the attestation check and the attestation fields in the report.
      const [first] = screen.ipats
      return first && screen.attestationQuestions[first.PlanActivityTypeID]
    },

    ConvertFromToUnits: convertUnits,
    validate,
    addActivity,
  })
  let started = false
  let sending = false

  // Loaded again, the form would lose what has been entered.
  onContext(() => {
    if (!started) void service('UI').masked(load)
    started = true
  })
  return screen

  async function load() {
    const reply = await requestAvailableActivities()
    if (!reply) return
    if (!reply.success) return service('UI').ShowAlert(reply.message)
    const common = service('AddActivityCommon')
    const ipats = common.FilterIPATsForState(reply.payload?.ipats ?? [], { params })
    // Without a list from the filter the form is not filled, and `loaded` stays false.
    if (!ipats) return
    screen.ipats = ipats
    screen.reportableBaseUnits = common.GetReportableBaseUnits(ipats)
    screen.attestationQuestions = reply.payload?.attestationQuestions ?? {}
    screen.loaded = true
    // Opened at 14:30, a report sent at once carries 14:30 as its time, while a form that is only
    // prefilled gets the start of the day.
    if (params.prefilltoday) screen.data.activityDate = reportsAtOnce ? new Date() : startOfDay().toDate()
    if (reportsAtOnce) void addActivity()
  }

  function validate() {
    // Rows for attendance or an action count as 1 whatever was entered. This must come before
    // `amountError`, which looks at the same rows.
    for (const row of screen.reportableBaseUnits) {
      if (row.IsAttendance || row.IsAction) row.Value = 1
      row.Title ||= null
    }
    // The ids are compared as text, because the one from the address is a string.
    const types = root.RootData?.ActivityTypes ?? []
    const type = types.find(({ ActivityTypeID }) => String(ActivityTypeID) === String(params.activitytypeid))
    // The first message wins, in the order amount, date, attestation. The empty text at the end
    // means that nothing is wrong.
    screen.selfReportErrorMsg =
      amountError(screen.reportableBaseUnits) ??
      dateError(screen.data.activityDate, type, root.RootData?.Individual?.EligibilityStart) ??
      (screen.questions && attestationError(screen.questions, screen.signatureObj)) ??
      ''
    return !screen.selfReportErrorMsg
  }

  async function addActivity() {
    const isRefused = screen.reportableBaseUnits.some((row) => row.Refusal)
    // The order matters: while a request is under way `validate` is not run, so the message on the
    // screen stays as it is. A refused row stops the report even when the form is valid.
    if (sending || !validate() || isRefused || !screen.ipats.length) return
    // Set before the first await, so that a second tap during the request returns above.
    sending = true
    const reply = await service('UI').masked(
      () => service('UnifyAPI').Request('AddActivity\\AddReportActivity', report()),
      screen.questions ? 'Submitting your attestation...' : 'Reporting your activity...',
    )
    // Once the activity is recorded the form stays closed, so that an impatient tap records no second one.
    if (reply?.success) return finish(reply.payload!, reply.message)
    // Reached only without success. The form opens again even when no reply came, so that the
    // member can try once more.
    sending = false
    if (reply) service('UI').ShowAlert(reply.message)
  }

  function report(): ReportActivityParams {
    const others = utility.IsEmpty(screen.selectedUsers) ? undefined : screen.selectedUsers
    // With `selectedUsers` [7, 9] and no `kestrovaadmin`, the type is `AdminReported` and `empIDs`
    // is [7, 9]; without a selection it is `SelfReported` and `empIDs` is left out. A row whose
    // value is missing or 0 is sent as 1.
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
    // Clearing comes before the navigation, so that the next screen does not show replies from
    // before this report.
    service('AddActivityCommon').ClearCachesAndRefreshBadgesAfterAddingActivity()
    service('UnifyAPI').ClearCachedData('AddActivity\\GetPastAdminReported', {
      activityTypeID: screen.ipats[0]?.ActivityTypeID,
      realInd: params.kestrovaadmin,
    })
    if (Environment.purpose === 'mobile') {
      // This `params` hides the one of the screen: it holds what the done screen needs. On the
      // phone the navigation is handed to the alert as a callback, while the other branch
      // navigates straight away.
      const params = await forDoneScreen(activity)
      service('UI').ShowAlert(note, undefined, () => void navigation.go('app.addactivitydone', params, { reload: true }))
    } else {
      service('UI').ShowAlert(screen.questions ? 'Your attestation was submitted!' : 'Your activity was reported!')
      void navigation.go('app.addactivity')
    }
  }
}
