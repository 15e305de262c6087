import type { CrudEndpoint } from './Crud'

/**
 * What criteria may refer to, as in `question.12 >= 3 and (tag.4 or individual.Gender = "Female")`. Only the server reads
 * them, and refuses what it can't read. They compare, add up, and join with "and", "or" and brackets; a value that is
 * missing meets no comparison.
 */
export type ReferenceKind = 'question' | 'individual' | 'tag' | 'label' | 'featureset' | 'organization'

export interface AssessmentQuestion {
  SurveyQuestionID: number
  Question: string
  Survey: string
  /** What it can be compared with. */
  Answers: string
}

/** How a member's latest values of a biometric are rated. */
export interface BiometricLabel {
  BiometricLabelID: number
  Biometric: string
  Label: string
}

export interface CriteriaLists {
  individualFieldNames: string[]
  featuresetFieldNames: string[]
  organizationFieldNames: string[]
  linkedObjectTypes: string[]
}

declare module './endpoints' {
  interface Endpoints {
    'Workstation\\CriteriaLists': { params: object; payload: CriteriaLists }
    'CRUD\\AssessmentQuestions': CrudEndpoint<AssessmentQuestion>
    'CRUD\\BiometricLabels': CrudEndpoint<BiometricLabel>
  }
}
