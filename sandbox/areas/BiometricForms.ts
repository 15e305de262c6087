/*
 * Lets staff work through uploaded biometric forms: a table lists them, and a queue shows one form
 * and accepts, rejects or reopens it. linesWith brings stored and submitted values into the same
 * shape, so the view and the acceptance check work on the same kind of lines. Accepting stores the
 * values on the form and hands them to recordValues; rejecting hands over an empty list.
 */
import {
  biometricFormExceptions,
  complaintAboutForm,
  type BiometricFormLine,
  type BiometricFormRow,
  type BiometricFormValue,
  type EmployeeBiometricForm,
} from '#contract/BiometricForms'
import { biometricForms, optionalMeasures, recordValues, type StoredForm } from '../data/biometricForms'
import { biometricTypeByID, biometricTypes, measurementsOf } from '../data/biometrics'
import { personByID } from '../data/people'
import { unitByID } from '../data/units'
import type { Answers } from '../server/answers'
import { isStaff } from '../server/who'
import { table } from '../tables/table'
import { day, isDay } from '../tools/dates'
import { nameOf, queue } from '../workstation/queue'

/**
 * The lines follow biometricTypes, not the values given: a type without a value still gets its
 * line with null, and a value of an unlisted type is dropped.
 */
const linesWith = (values: BiometricFormValue[]) =>
  biometricTypes.map((type): BiometricFormLine => {
    const { BiometricTypeID } = type
    // NotInDocument wins over a value: 120 sent together with NotInDocument true becomes null in
    // the line below.
    const { Value = null, NotInDocument = false } = values.find((each) => each.BiometricTypeID === BiometricTypeID) ?? {}
    return {
      BiometricTypeID,
      Value: NotInDocument ? null : Value,
      NotInDocument,
      IsOptional: optionalMeasures.includes(BiometricTypeID),
      BiometricType: { ...type, BaseUnit: unitByID(type.BaseUnitID ?? 0) },
    }
  })

function view({ values, ...form }: StoredForm): EmployeeBiometricForm {
  const member = personByID(form.EmployeeID)!
  // Measurements that came from this form are left out, so its own values do not appear as its
  // history.
  const others = measurementsOf(member).filter((each) => each.EmployeeBiometricFormID !== form.EmployeeBiometricFormID)
  return {
    ...form,
    EmployeeName: member.FullName,
    EmployerName: member.EmployerName,
    EncryptedEmployeeID: member.EncryptedEmployeeID,
    BiometricFormLines: linesWith(values),
    History: others.map(({ ScreeningDate, BiometricTypeID, Value }) => ({
      ScreeningDate,
      Name: biometricTypeByID(BiometricTypeID)!.Name,
      Value,
    })),
  }
}

/**
 * Status takes the first state that applies: a form that is both rejected and withdrawn shows as
 * Withdrawn.
 */
const rowOf = (form: StoredForm): BiometricFormRow => ({
  EmployeeBiometricFormID: form.EmployeeBiometricFormID,
  EmployeeName: nameOf(form.EmployeeID),
  EmployerName: personByID(form.EmployeeID)!.EmployerName,
  DateAdded: form.DateAdded,
  Status: form.IsDeleted ? 'Withdrawn' : form.RejectionReason ? 'Rejected' : form.IsWorked ? 'Submitted' : 'Waiting',
  AssignedTo: nameOf(form.AssignedToEmployeeID),
  WorkedBy: nameOf(form.WorkedByEmployeeID),
})

export const answers: Answers = {
  ...table('CRUD\\EmployeeBiometricForms', {
    rows: () => biometricForms.current.map(rowOf),
    columns: {
      EmployeeBiometricFormID: 'key',
      EmployeeName: 'name',
      EmployerName: 'text',
      DateAdded: 'stamp',
      Status: 'text',
      AssignedTo: 'name',
      WorkedBy: 'name',
    },
    mayRead: isStaff,
  }),

  ...queue('EmployeeBiometricForm', {
    list: 'biometric_forms',
    permission: 'kestrova-workstation-docs',
    stored: biometricForms,
    view,

    accept(form, { ScreeningDate, BiometricFormLines }) {
      const lines = linesWith(BiometricFormLines)
      // Text that is not a day goes in as null. Nothing on the form changes until the complaint is
      // ruled out.
      const complaint = complaintAboutForm(isDay(ScreeningDate ?? '') ? ScreeningDate : null, lines, day(1))
      if (complaint) return complaint
      form.ScreeningDate = ScreeningDate
      form.values = lines.map(({ BiometricTypeID, Value, NotInDocument }) => ({ BiometricTypeID, Value, NotInDocument }))
      // The values go onto the form first, so the form and the member's measurements are given the
      // same list.
      recordValues(form, form.values)
    },

    reject(form, { code }) {
      // hasOwn keeps out inherited names such as toString, which the in operator would let
      // through.
      if (!Object.hasOwn(biometricFormExceptions, code)) return 'This reason is not known.'
      form.RejectionReason = code
      // The empty list takes back what an earlier acceptance of this form had recorded.
      recordValues(form, [])
    },

    // void turns the assigned null into undefined. The form's values stay, so they are there when
    // it is opened again.
    unwork: (form) => void (form.RejectionReason = null),
  }),
}
