/*
 * Types a member's signed biometric form as a reviewer works on it, and checks the entries before
 * they are submitted. Each line joins what was read from the document with the measure it belongs
 * to. The check returns its first complaint as a sentence, or undefined if it finds none; the
 * accept endpoint takes the screening date and the bare values, without the measures.
 */
import type { BaseUnit } from './AddActivity'
import { excessOf, type BiometricType } from './Biometrics'
import type { CrudEndpoint } from './Crud'
import { isBlank } from './rows'
import type { AcceptEndpoint, AssignEndpoint, Case, GetEndpoint, RejectEndpoint, UnworkEndpoint } from './Workstation'

/** What the reviewer has read for one measure. */
export interface BiometricFormValue {
  BiometricTypeID: number
  Value: number | null
  NotInDocument: boolean
}

/** One value that the form asks for. */
export interface BiometricFormLine extends BiometricFormValue {
  IsOptional: boolean
  BiometricType: BiometricType & { BaseUnit?: BaseUnit }
}

/** A value that the member has on record from elsewhere. */
export interface RecordedBiometric {
  ScreeningDate: string
  Name: string
  Value: number
}

/** A signed form that a member has sent for review. */
export interface EmployeeBiometricForm extends Case {
  EmployeeBiometricFormID: number
  EmployeeID: number
  EmployeeName: string
  EmployerName: string
  IsWorked: boolean
  /** "YYYY-MM-DD". */
  ScreeningDate: string | null
  /** One of the codes of `biometricFormExceptions`. */
  RejectionReason: string | null
  BiometricFormLines: BiometricFormLine[]
  History: RecordedBiometric[]
}

export type BiometricFormRow = Pick<EmployeeBiometricForm, 'EmployeeBiometricFormID' | 'EmployeeName' | 'EmployerName' | 'DateAdded'> &
  Record<'Status' | 'AssignedTo' | 'WorkedBy', string>

export const biometricFormExceptions: Record<string, string> = {
  'BiometricFormRejected-PoorQuality': 'Poor Image Quality',
  'BiometricFormRejected-IncorrectForm': 'Incorrect Form',
  'BiometricFormRejected-Duplicated': 'Duplicated',
  'BiometricFormRejected-Invalid': 'Not Valid or Upload Error',
}

/** Why a form can't be submitted with these entries. `today` is the last day that can be meant. */
export function complaintAboutForm(ScreeningDate: string | null, lines: BiometricFormLine[], today: string) {
  const names = (isMeant: (line: BiometricFormLine) => boolean) => lines.filter(isMeant).map((line) => line.BiometricType.Name)
  // A required line may stay blank only if it is marked as not in the document.
  const missing = names(({ IsOptional, Value, NotInDocument }) => !IsOptional && isBlank(Value) && !NotInDocument)
  // Put in front, so that the date is named before the measures.
  if (!ScreeningDate) missing.unshift('Screening Date')
  if (missing.length) return `Still missing: ${missing.join(', ')}.`
  // Blank lines that got this far are optional or not in the document, so they pass. NaN fails the
  // comparison and is refused.
  const wrong = names(({ Value }) => !isBlank(Value) && !(typeof Value === 'number' && Value >= 0))
  if (wrong.length) return `Please enter a number of 0 or more: ${wrong.join(', ')}.`
  // Compared as text, which follows the calendar only while both are "YYYY-MM-DD". Today itself
  // passes.
  if (ScreeningDate! > today) return 'The screening date lies in the future.'
  // A blank value counts as 0 here. With a MaxValue of 300, 300 passes and 301 gives the
  // complaint; a type without a MaxValue has no upper limit.
  return lines.map(({ Value, BiometricType: type }) => excessOf(type, Number(Value), type.BaseUnit)).find(Boolean)
}

declare module './endpoints' {
  interface Endpoints {
    'CRUD\\EmployeeBiometricForms': CrudEndpoint<BiometricFormRow>
    'Workstation\\GetEmployeeBiometricForm': GetEndpoint<EmployeeBiometricForm>
    'Workstation\\AcceptEmployeeBiometricForm': AcceptEndpoint<
      EmployeeBiometricForm,
      { ScreeningDate: string | null; BiometricFormLines: BiometricFormValue[] }
    >
    'Workstation\\RejectEmployeeBiometricForm': RejectEndpoint<EmployeeBiometricForm>
    'Workstation\\UnworkEmployeeBiometricForm': UnworkEndpoint<EmployeeBiometricForm>
    'Workstation\\AssignEmployeeBiometricForm': AssignEndpoint<EmployeeBiometricForm>
  }
}
