import type { PlainChart } from './Reports'
import type { Survey } from './Surveys'

/** Health assessments, or the surveys of every other kind. */
export type SurveyListKind = 'assessments' | 'surveys'

export const questionsPerPage = 10

export interface SurveyReportRow extends Pick<Survey, 'SurveyIDLong' | 'Name' | 'StartDate' | 'EndDate'> {
  /** A member may answer it again. */
  IsRecurring: boolean
  InviteeCount: number
  UniqueRespondents: number
  SubmissionCount: number
}

export interface QuestionReport {
  SurveyQuestionID: number
  Question: string
  /** The record into which its answer goes. Then it has no chart. */
  SaveObjectName?: string | null
  /** These three are there for a question that has a chart, in a survey that doesn't recur. */
  chartType?: PlainChart['kind']
  categories?: string[]
  data?: number[]
}

export interface SurveyReport extends SurveyReportRow {
  /** To be counted: the entries hold nothing. */
  SurveySubmissions: object[]
  /** Seconds. These three are left out while fewer than ten members have answered. */
  AverageResponseTime?: number
  MedianResponseTime?: number
  SurveyQuestions?: QuestionReport[]
}

export interface ChartEntry {
  question: string
  display: boolean
  config?: PlainChart
}

export interface SurveyDetails {
  survey: SurveyReport
  /** One page of a recurring survey's charts, by SurveyQuestionID. */
  charts: Record<number, ChartEntry[]>
  currentPage: number
  totalPages: number
  /** Those that have charts. */
  totalQuestions: number
}

declare module './endpoints' {
  interface Endpoints {
    /** The organisation's own. */
    'Reports\\GetSurveys': { params: { kind: SurveyListKind }; payload: SurveyReportRow[] }
    /** Pages count from 1. */
    'Reports\\GetSurveyDetails': { params: { surveyIDLong: string; page: number }; payload: SurveyDetails }
  }
}
