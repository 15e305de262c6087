import type { PlanObjectID } from './Plan'

export interface DocAnswer {
  IPATDocRequirementID: PlanObjectID
  /**
   * By the requirement's input type. The phone sends a day as the UTC instant of its local midnight, and several as a
   * list; the console sends a day as "YYYY-MM-DD", and several as "MM/DD/YYYY" joined by commas.
   */
  Answer: string | number | string[]
  /** The unit of an activity's amount. */
  SubmittedBaseUnitID?: number
}

/** The answers to what one entry of the plan asks. */
export interface DocAnswerGroup {
  PlanActivityTypeID: PlanObjectID
  Answers: DocAnswer[]
}

export interface EmployeeDoc {
  EmployeeDocID: number
  /** Where the file can be read. */
  CloudPath: string
  EmployeeDocEnvelopeID?: number
  EmployeeBiometricFormID?: number
}

/** One submission of documents. */
export interface EmployeeDocEnvelope {
  EmployeeDocEnvelopeID: number
  EmployeeID: number
  DateAdded: string
  DateModified: string
  /** All its documents have arrived. */
  IsSubmitted: boolean
  DateSubmitted: string | null
  /** The member has withdrawn it. */
  IsDeleted: boolean
  /** It is decided. */
  IsWorked: boolean
  WorkedByEmployeeID: number | null
  EmployeeDocs: EmployeeDoc[]
}

/** A photo as a data address, or a file, which needs `unifyapifileupload`. */
export type DocContent = string | File

interface Submission {
  activityTypeID: number
  docCountTotal: number
}

declare module './endpoints' {
  interface Endpoints {
    /** Opens an envelope; its documents follow one by one, and a last call hands it in. */
    'AddActivity\\AddDocActivity': { params: Submission & { answerGroups: DocAnswerGroup[] }; payload: EmployeeDocEnvelope }
    /** `docCount` is the document's place, from 0: one that comes again replaces the first. */
    'AddActivity\\AddDocActivityUpload': {
      params: Submission & { employeeDocEnvelopeID: number; docCount: number; uploaddoc: DocContent; unifyapifileupload?: true }
      payload: undefined
    }
    'AddActivity\\AddDocActivityComplete': {
      params: Submission & { employeeDocEnvelopeID: number }
      payload: Pick<EmployeeDocEnvelope, 'IsWorked'>
    }
  }
}
