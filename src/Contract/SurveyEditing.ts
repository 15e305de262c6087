import type { CyberFilter } from './Audiences'
import type { Question, Survey, SurveyKind } from './Surveys'

export type Recurrence = 'daily' | 'weekly' | 'biweekly' | 'monthly' | 'quarterly' | 'semiannually' | 'yearly'

/** What only our staff say about a question. */
export interface QuestionInternals {
  /** The first original of a question that was copied. */
  BasedOnQuestionID?: number | null
  /** The heading under which the results show it. */
  WeightCategory?: string
  /** The measurement that its answer is, such as "Height". */
  SavePropertyName?: string
  SaveObjectName?: 'Individual' | 'EmployeeBiometric' | null
}

export interface EditableQuestion extends Question, QuestionInternals {
  /** A new one has none. */
  SurveyQuestionID?: number
  /** Of a new question, and despite its name the survey's short id. */
  SurveyIDLong?: number
  AllowNoResponse?: boolean
  AllowNotSure?: boolean
  OverwriteQuestion?: boolean
  SortOrder?: number
  IsDeleted?: boolean
  /** The editor's own: it is open, its options show "Correct", they show their notes. */
  editQuestion?: boolean
  scorable?: boolean
  notes?: boolean
}

export interface EditablePage {
  SurveyPageID?: number
  Name?: string
  HeaderHTML?: string
  /** The rule by which the page is passed over; staff's alone. */
  HideExpression?: string
  SortOrder?: number
  SurveyQuestions: EditableQuestion[]
  /** The editor's own. */
  isOpen?: boolean
  editTitle?: boolean
}

/** What is stored of a survey and shown only to who may edit it. */
export interface SurveySetup {
  DateDescription?: string
  RecurrenceFrequency?: Recurrence | ''
  /** The periods are counted from it. */
  RecurrenceReferenceDate?: string | null
  /** The activity that a completion reports. */
  SystemEventActivityTypeID?: number | null
  InvitationHTML?: string
  InviteOnly?: boolean
  InviteeIDs?: number[]
  IsFree?: boolean
  BasedOnTemplateID?: number
}

export interface EditableSurvey extends Survey, SurveySetup {
  SurveyTypeID: number
  SurveyPages: EditablePage[] | null
  SystemEventActivityTypes?: { ActivityTypeID: number; Type: string }[]
  /** How many people have answered it. */
  CompletedCount: number
  HideInviteColumn?: boolean
}

/** Without ids it makes a new survey from the one that `TemplateIDLong` names. */
export interface SentSurvey extends Omit<EditableSurvey, 'SurveyID' | 'SurveyIDLong'> {
  SurveyID: number | null
  SurveyIDLong: string | null
  TemplateIDLong?: string
  cyberFilters?: CyberFilter[]
}

export interface SurveyTemplate {
  SurveyID: number
  SurveyIDLong: string
  Name?: string | null
  /** Markup. */
  Description?: string | null
  PhotoURL?: string | null
  SurveyTags?: { Name?: string | null }[]
  Survey: { SurveyID: number }
}

declare module './endpoints' {
  interface Endpoints {
    'Surveys\\SurveyTemplates': { params: { type: string }; payload: { Templates: SurveyTemplate[]; Tags: string[] } }
    /** An empty name is refused, unless staff force it: the editor sends it. */
    'Surveys\\SurveySave': {
      params: { survey: SentSurvey; OldSurveyID?: number; forceSave: boolean; type: SurveyKind }
      payload: EditableSurvey
    }
    /** Gives the long id of the copy. */
    'Surveys\\SurveyDuplicate': { params: { surveyIDLong: string }; payload: string }
    'Surveys\\SurveyDelete': { params: { surveyIDLong: string }; payload: undefined }
    'Surveys\\AdminTriggersSurvey': { params: { surveyIDLong: string }; payload: undefined }
  }
}
