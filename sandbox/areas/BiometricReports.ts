/*
 * Lets members report biometric values themselves or upload a form filled in by a physician, and
 * offers that form as a blank PDF. Reported values are checked and go straight into the
 * measurements, while an upload becomes a stored form that waits for staff. Until it is worked or
 * withdrawn, the form appears among the member's notices, from which the member can withdraw it.
 */
import { excessOf, type ReportedBiometric } from '#contract/Biometrics'
import type { Individual } from '#contract/Menu'
import { ok, refuse, type Answers } from '../server/answers'
import { biometricForms, newForm, recordValues, type StoredForm } from '../data/biometricForms'
import { addMeasurement, biometricTypeByID, biometricTypes } from '../data/biometrics'
import { uploadedFile } from '../data/documents'
import { serviceStartOf } from '../data/people'
import { unitByID } from '../data/units'
import { isAway } from '../plans/terms'
import { day, isDay } from '../tools/dates'
import { addPersonalNotices, submitted, type Notice } from '../shares/notices'
import { pdfOf } from '../tools/pdf'
import { individual, isStaff } from '../server/who'

const notOffered = 'Your program does not include biometrics.'
/**
 * Both features have to be on, and the member has to be eligible and active. The double negation
 * turns a missing FeatureSet into false.
 */
const hasBiometrics = ({ FeatureSet, EligibleAndActive }: Individual) =>
  !!(EligibleAndActive && FeatureSet?.AllowHealthcard && FeatureSet.AllowBiometrics)

/**
 * The chosen unit must be the type's own or share its BaseMeasure. A type without a unit passes
 * when none was chosen either, because both lookups then use 0. A value of 0 is accepted, while
 * NaN fails the comparison.
 */
function isSound({ BiometricTypeID, Value, OriginalBaseUnitID }: ReportedBiometric) {
  const type = biometricTypeByID(BiometricTypeID)
  const [own, chosen] = [type?.BaseUnitID, OriginalBaseUnitID].map((id) => unitByID(id ?? 0))
  const isSameMeasure = own === chosen || (!!own?.BaseMeasure && own.BaseMeasure === chosen?.BaseMeasure)
  return !!type && isSameMeasure && typeof Value === 'number' && Value >= 0
}

/**
 * Relies on isSound having passed, because it takes the type to exist.
 */
function excessIn({ BiometricTypeID, Value, OriginalBaseUnitID }: ReportedBiometric) {
  const type = biometricTypeByID(BiometricTypeID)!
  return excessOf(type, Value, unitByID(type.BaseUnitID ?? 0), unitByID(OriginalBaseUnitID ?? 0))
}

function blankForm({ FullName, EmployerName }: Individual) {
  const gap = '_'.repeat(20)
  // A type without a base unit gets no parentheses after its name.
  const fields = biometricTypes.map(
    ({ Name, BaseUnitID }) => `${gap}  ${Name} ${BaseUnitID ? `(${unitByID(BaseUnitID)!.UnitPlural})` : ''}`,
  )
  return pdfOf('Biometric Screening Form', [
    `${FullName}, ${EmployerName}`,
    '',
    ...fields,
    '',
    `${gap}  Date of the screening`,
    `${gap}  Signature of the physician`,
  ])
}

export const answers: Answers = {
  'AddActivity\\AvailableBiometricTypes': (_, call) => {
    if (hasBiometrics(individual(call)!)) return ok(biometricTypes)
    // Staff get an empty list where a member gets a refusal.
    return isStaff(call) ? ok([]) : refuse(notOffered)
  },

  'AddActivity\\AddReportBiometric': ({ biometrics, whenOccur }, call) => {
    // The checks come before the first measurement is added, so one bad value or day keeps the
    // whole report out. Soundness comes before the limits, since excessIn needs a known type.
    const member = individual(call)!
    if (!hasBiometrics(member)) return refuse(notOffered)
    if (!Array.isArray(biometrics) || !biometrics.length) return refuse('Please enter at least one value.')
    if (!biometrics.every(isSound)) return refuse('One of the values is not valid.')
    const excess = biometrics.map(excessIn).find(Boolean)
    if (excess) return refuse(excess)
    // The member's day may be a day ahead of the server's, or behind it.
    const isInTime = isDay(whenOccur) && whenOccur <= day(1) && whenOccur >= day(-367)
    // Within that span, the day must also not precede the member's start of service or fall where
    // isAway says the member was away.
    if (!isInTime || whenOccur < serviceStartOf(member) || isAway(member, whenOccur))
      return refuse('Biometrics can not be reported for this day.')
    for (const each of biometrics) addMeasurement(member, each, whenOccur, 'self')
    return ok()
  },

  'AddActivity\\GetBiometricFormTemplate': ({ employeeIDLong }, call) => {
    const member = individual(call)!
    // The ID must be that of the member the call is for. Staff get the form even where the program
    // has no biometrics.
    const isAllowed = employeeIDLong === member.EncryptedEmployeeID && (hasBiometrics(member) || isStaff(call))
    return isAllowed
      ? ok(undefined, { body: { type: 'application/pdf', filename: 'biometric_form.pdf', data: blankForm(member) } })
      : refuse(notOffered)
  },

  'AddActivity\\AddDocBiometric': ({ uploaddoc }, call) => {
    const member = individual(call)!
    const file = uploadedFile(uploaddoc, call)
    if (!hasBiometrics(member)) return refuse(notOffered)
    if (!file) return refuse('We do not accept this kind of document.')
    // No measurement is recorded here; that waits until staff accept the form.
    biometricForms.add(newForm(member.EmployeeID, file))
    return ok()
  },
}

/**
 * The TaskID is derived from the form's ID, so form 7 gives 400007, while LinkedID keeps the plain
 * 7. The member can not dismiss this notice but can withdraw the form.
 */
const inReview = (form: StoredForm): Notice => ({
  TaskID: 400_000 + form.EmployeeBiometricFormID,
  ...submitted('BiometricFormReview'),
  Title: 'Your biometric form is under review',
  Description: 'Your values appear in My Health once we have read it.',
  LinkedID: form.EmployeeBiometricFormID,
  EmployeeDocs: form.EmployeeDocs.map((each) => ({ ...each, EmployeeBiometricFormID: form.EmployeeBiometricFormID })),
  DateAdded: form.DateAdded,
  IsDismissed: false,
  UserDismissable: false,
  withdraw() {
    // The form stays stored with this mark: the notice goes away and the staff's table shows it as
    // Withdrawn.
    form.IsDeleted = true
    // One that was unworked has given values.
    recordValues(form, [])
  },
})

// The notices are worked out from the stored forms at each request, so none has to be removed when
// a form is worked.
addPersonalNotices('BiometricReports', ({ EmployeeID }) =>
  biometricForms.current.filter((each) => each.EmployeeID === EmployeeID && !each.IsDeleted && !each.IsWorked).map(inReview),
)
