/*
 * Stores the signed screening forms that members send in, from upload to decision, and carries
 * accepted values over into their measurements. A form starts without values or screening date;
 * `recordValues` is for one that has been given its date. The sample forms are drawn as pictures
 * or a PDF for members whose accounts are added here, and building the table also writes
 * measurements for the accepted one.
 */
import type { BiometricFormValue } from '#contract/BiometricForms'
import type { EmployeeDoc } from '#contract/Documents'
import type { Case } from '#contract/Workstation'
import { records } from '../tables/records'
import { day, moment } from '../tools/dates'
import { pdfOf } from '../tools/pdf'
import { addMeasurement, biometricTypeByID, measurements, measures } from './biometrics'
import { storeDocument, type StoredFile } from './documents'
import { personByEmail, personByID } from './people'
import { staff } from './permissions'
import { addSamples } from './samples'

/** A signed form that a member has sent for review. */
export interface StoredForm extends Case {
  EmployeeBiometricFormID: number
  EmployeeID: number
  EmployeeDocs: EmployeeDoc[]
  /**
   * True once decided, either way: a RejectionReason tells a rejected form from an accepted one.
   */
  IsWorked: boolean
  /**
   * Null on a new form. It must be set before `recordValues`, which dates the measurements by it.
   */
  ScreeningDate: string | null
  RejectionReason: string | null
  /** As they were last submitted. */
  values: BiometricFormValue[]
}

/** The measures that the form asks for, but can do without. */
export const optionalMeasures = [
  measures.a1c,
  measures.weight,
  measures.waist,
  measures.bmi,
  measures.height,
  measures.waistToHip,
  measures.bodyFat,
  measures.heartRate,
]

/**
 * Comes without an ID, which the caller has to supply. The file is stored as a document at once,
 * even if the form is never kept.
 */
export const newForm = (EmployeeID: number, file: StoredFile): Omit<StoredForm, 'EmployeeBiometricFormID'> => ({
  EmployeeID,
  EmployeeDocs: [storeDocument(file)],
  DateAdded: moment(0),
  DateModified: moment(0),
  IsDeleted: false,
  IsWorked: false,
  WorkedByEmployeeID: null,
  AssignedToEmployeeID: null,
  ScreeningDate: null,
  RejectionReason: null,
  values: [],
})

/** Puts these values into the member's record, in the place of those that the form gave before. */
export function recordValues({ EmployeeBiometricFormID, EmployeeID, ScreeningDate }: StoredForm, values: BiometricFormValue[]) {
  // Collected into a list of its own first, since removing entries from the array while walking
  // through it would skip some.
  const earlier = measurements.current.filter((each) => each.EmployeeBiometricFormID === EmployeeBiometricFormID)
  for (const each of earlier) measurements.current.splice(measurements.current.indexOf(each), 1)
  for (const { BiometricTypeID, Value } of values) {
    // A null writes nothing. As the earlier values are already gone, clearing a value on a second
    // submission removes its measurement.
    if (Value === null) continue
    const reported = { BiometricTypeID, Value, OriginalBaseUnitID: biometricTypeByID(BiometricTypeID)!.BaseUnitID ?? null }
    // The form's ID is put on the new measurement so that the next call finds it among the earlier
    // ones and replaces it instead of adding a second.
    addMeasurement(personByID(EmployeeID)!, reported, ScreeningDate!, 'form').EmployeeBiometricFormID = EmployeeBiometricFormID
  }
}

// The sample forms look these people up by email and count on finding them, so an address changed
// here has to change there as well.
addSamples('BiometricForms', (add) => {
  add.account('reviewer@example.com', 'Ruben', 'Falk', personByEmail('staff@example.com')!.EmployerID, {
    IsKestrovaAdmin: true,
    EmployeePermissionList: staff,
  })
  const { EmployerID } = add.organization('Juniper Print Works')
  add.account('ines@juniper.test', 'Ines', 'Okafor', EmployerID)
  add.account('tomas@juniper.test', 'Tomas', 'Berger', EmployerID)
  add.account('wren@juniper.test', 'Wren', 'Abbott', EmployerID)
})

/** A photo of a filled form. */
function photoOf(heading: string, lines: string[]): StoredFile {
  const texts = lines.map((line, index) => `<text x="50" y="${120 + index * 40}">${line}</text>`)
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 600 600" font-family="serif" font-size="22">
    <path fill="#fffdf7" d="M0 0h600v600H0z"/><text x="50" y="64" font-size="30">${heading}</text>${texts.join('')}</svg>`
  return { type: 'image/svg+xml', data: Buffer.from(picture) }
}

/**
 * Builds one form with a matching document. The screening lies three days before the upload, and
 * `more` overrides the fields of a new form.
 */
function sample(EmployeeBiometricFormID: number, who: string, daysAgo: number, more: Partial<StoredForm> = {}, asPdf = false) {
  const { EmployeeID, FullName } = personByEmail(`${who}@juniper.test`)!
  const ScreeningDate = day(-daysAgo - 3)
  // The position gives the measure, from 1 to 7, and the age of the form shifts the values a
  // little: 180 days leave a remainder of 5, so the first value is 123.
  const values = [118, 76, 192, 54, 110, 140, 91].map((usual, index) => ({
    BiometricTypeID: index + 1,
    Value: usual + (daysAgo % 7),
    NotInDocument: false,
  }))
  const heading = 'Biometric Screening Form'
  const lines = [
    FullName,
    `Screened on ${ScreeningDate}`,
    ...values.map((each) => `${biometricTypeByID(each.BiometricTypeID)!.Name}: ${each.Value}`),
  ]
  const file = asPdf ? { type: 'application/pdf', data: pdfOf(heading, lines) } : photoOf(heading, lines)
  const form: StoredForm = { ...newForm(EmployeeID, file), EmployeeBiometricFormID, DateAdded: moment(-daysAgo), ...more }
  // Only an accepted form gets its date and values, and `Object.assign` sets them before
  // `recordValues` reads the date. Those that wait or were rejected keep null and an empty list,
  // although their document shows the numbers.
  if (form.IsWorked && !form.RejectionReason) recordValues(Object.assign(form, { ScreeningDate, values }), values)
  return form
}

export const biometricForms = records('EmployeeBiometricFormID', (): StoredForm[] => {
  const { EmployeeID: reviewer } = personByEmail('reviewer@example.com')!
  const decided = { IsWorked: true, WorkedByEmployeeID: reviewer }
  // Between them they cover the states of a form: accepted, rejected, deleted, assigned to a
  // reviewer and waiting. The last is a PDF, the others pictures.
  return [
    sample(94, 'ines', 180, decided),
    sample(95, 'tomas', 12, { ...decided, RejectionReason: 'BiometricFormRejected-PoorQuality' }),
    sample(96, 'wren', 9, { IsDeleted: true }),
    sample(97, 'wren', 6, { AssignedToEmployeeID: reviewer }),
    sample(98, 'ines', 4),
    sample(99, 'tomas', 2),
    sample(100, 'wren', 1, {}, true),
  ]
})
