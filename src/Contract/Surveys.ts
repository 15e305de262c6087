import type { EditableSurvey } from './SurveyEditing'

export type SurveyKind = 'myhealth' | 'survey' | 'quiz' | 'feedback' | 'feature'

export interface SurveyType {
  SurveyTypeID: number
  Type: SurveyKind
  /** "Health Assessment" */
  Title: string
  /** "health assessment" */
  SingularNoun: string
  ImageUrl: string
}

export type QuestionType =
  | 'yes_no'
  | 'true_false'
  | 'fivescale'
  | 'tenscale'
  | 'multiple_choice'
  | 'multicheck'
  | 'text'
  | 'minmax'
  | 'dateselect'
  | 'datepicker'
  | 'image'

export interface AnswerOption {
  name: string
  correct?: boolean
  /** Shown once the option is chosen. */
  notes?: string
}

/** A figure of a question, mostly as text; an empty one is none. */
export type Figure = string | number | null

/** What is asked, in a survey or an attestation. */
export interface Question {
  Question: string
  /** Markup. */
  Subtext?: string
  Type: QuestionType
  AnswerOptions?: AnswerOption[] | null
  /** The options as a run shows them; they hold where both are given. */
  options?: AnswerOption[] | null
  /** Names the labels of a five-point scale in `SubTypeOptions`. */
  SubType?: string
  /** The labels of a scale's points. */
  SubOptions?: string[] | null
  Min?: Figure
  /** For "multicheck" the most ticks, where 0 is no limit. */
  Max?: Figure
  Step?: Figure
  step?: Figure
  Required?: boolean
  IsDisabled?: boolean
}

export interface SurveyQuestion extends Question {
  SurveyQuestionID: number
  AllowNoResponse?: boolean
  AllowNotSure?: boolean
}

/** "I Don't Know" and "Prefer Not to Say". */
export type SpecialAnswer = 'notsure' | 'noresponse'

/**
 * "1" or "0" for yes or no, true or false; a scale's point from "1"; an option's name, or several; a number, a text, a
 * day, the address of a picture, or a special answer. A `Date` travels as its instant in UTC.
 */
export type Answer = string | string[] | number | Date

/** By the id of the question. */
export type SurveyAnswers = Record<string, Answer>

export interface Survey {
  SurveyID: number
  SurveyIDLong: string
  Name: string
  Type: SurveyKind
  SurveyType: SurveyType
  DescriptionHTML?: string
  CompletionHTML?: string
  /** One of `PrivacyTypes`. */
  Privacy: string
  PrivacyStatement: string
  StartDate: string
  EndDate?: string
  ServerDate: string
  /** The member may still answer it. */
  Available: boolean
  /** It has begun, and the member is invited. */
  Joinable: boolean
  IsPast: boolean
  Completed: boolean
  /** The member manages it. */
  SurveyManagement: boolean
  /** The member's own, the latest last. */
  Submissions?: { SurveySubmissionIDLong: string }[]
  AllowMultipleSubmissionsPerPeriod?: boolean
  ShowPageHeaders?: boolean
  SubmissionPreview?: boolean
  ProgressStyle?: number | boolean
  /** The passing score in percent. */
  SystemEventsThreshold?: number
  RequireCorrectAnswerToAdvance?: boolean
  SaveFirstAnswer?: boolean
  ShowAnswerNotes?: boolean
}

export interface SurveyPage {
  name: string
  /** The rule by which the page is passed over. */
  hide?: string | null
  HeaderHTML?: string
  first?: boolean
  fields: SurveyQuestion[]
}

/** All that a run needs. */
export interface SurveyInfo {
  Survey?: Survey
  Pages: SurveyPage[]
  SurveyQuestions: SurveyQuestion[]
  /** Goes back with the answers. */
  StartTime: string
}

export interface SurveySubmission {
  submissionID: string
  SubmissionDateTime: string
  Survey: Survey
}

export interface SurveyLists {
  Available: Survey[]
  Completed: SurveySubmission[]
  Past: Survey[]
}

export interface PreviousAnswer extends Pick<SurveyQuestion, 'AllowNotSure' | 'AllowNoResponse' | 'Min' | 'Max'> {
  Answer: string | string[] | number
  SubmissionDateTime: string
  Type?: string
}

/** A question as it was answered, in a survey or an attestation. */
export interface SurveyAnswerRow {
  Question: string
  /** A `QuestionType`. */
  Type: string
  SubType?: string
  /** There is a chart for it. */
  HasChart?: boolean
  Answer?: PreviousAnswer['Answer']
  SubmissionDateTime?: string
  AnswerOptions?: { name: string }[] | null
  SubOptions?: string[] | null
  /** Markup. */
  answerNotes?: string
  /** One for each time that it was answered. */
  PreviousAnswers?: PreviousAnswer[]
}

export interface SurveyResults {
  Survey: Survey
  /** By the measurement's name. */
  Biometrics?: Record<string, { Label: string; Severity: string }>
  /** By category. */
  AnswersGrouped: Record<string, SurveyAnswerRow[]>
}

declare module './endpoints' {
  interface Endpoints {
    'Surveys\\SurveyList': { params: { type: SurveyKind }; payload: SurveyLists }
    /** Who may edit it gets it whole. With `copyTemplate` it is the start of a new survey, and still has the original's ids. */
    'Surveys\\SurveySingle': { params: { surveyIDLong: string; copyTemplate?: boolean }; payload: Survey | EditableSurvey }
    /** Begins a run. */
    'Surveys\\GetSurveyInfo': { params: { surveyIDLong: string }; payload: SurveyInfo }
    /** The score is from 0 to 1, and null where no question has a right answer. */
    'Surveys\\SubmitSurvey': {
      params: { surveyIDLong: string; answers: SurveyAnswers; startTime: string; score: number | null }
      payload: { SubmissionID: string }
    }
    'Surveys\\GetSurveyResults': { params: { surveySubmissionID: string }; payload: SurveyResults }
  }
}
