import type { Challenge } from './Challenges'
import type { CrudEndpoint } from './Crud'
import type { Disbursement } from './Fulfillment'
import type { PeriodPattern, ReportChartData, ReportFilter, RewardDate } from './Reports'

// The reports that name members one by one, and those made for a single organisation.

/** Whom a row is about. */
export interface NamedMember {
  FullName: string
  UniqueID: string
  Email: string
}

export interface PendingApprovalRow extends NamedMember {
  ActivityType: string
  ActivityCount: number
  DateSubmitted: string
  Approver: string
}

export interface ApprovalsData {
  /** By the day of the decision; left out where nothing was approved. */
  ApprovalCount?: ReportChartData
}

export interface IndividualSettingsRow extends NamedMember {
  UserGroup: string
  UniqueCompanyID: string
  IsRegistered: boolean
  /** Whether the member is reached in this way at all. */
  ByEmail: boolean
  ByMobile: boolean
  ByBrowser: boolean
  BySMS: boolean
  /** As "Direct Deposit 70%, Payroll 30%". */
  PayoutSplit: string
}

export interface IndividualUsageFilter {
  reportStart: string
  reportEnd: string
  reportColumns: PeriodPattern
  reportGroupBy: RewardDate
  reportSummarizeBy: 'SUM' | 'COUNT'
}

export interface IndividualUsageRow extends NamedMember {
  /** What the figures count, as "dollars" or "activities". */
  Unit: string
  Total: number
  /** By the period's label; those with nothing are left out. */
  Values: Record<string, number>
}

/** What a member got of a disbursement in one period. */
export interface DisbursementRow extends NamedMember {
  Period: string
  PaidTo: string
  Amount: number
  Unit: string
}

export interface RequirementRow extends Pick<Challenge, 'ChallengeIDLong' | 'Name' | 'StartDate' | 'EndDate'> {
  Status: string
  Competitors: number
  totalMet: number
}

export interface RequirementParticipant extends NamedMember {
  IsMet: boolean
  /** Percent of the way. */
  Progress: number
}

export interface RequirementReport extends RequirementRow {
  ChallengeTeamMembersWithTeams: RequirementParticipant[]
}

export interface CustomReportPref {
  CustomReportPrefID: number
  Name: string
  Description: string
}

export interface CustomReport {
  columns: { field: string; headerName: string; isNumber?: boolean }[]
  rows: Record<string, string | number>[]
}

export interface CustomExport {
  Name: string
  FileName: string
  DateAdded: string
  Recipients: string
  RowCount: number
}

export interface CustomExportPref {
  CustomExportPrefID: number
  EmployerID: number
  Name: string
  FileNameTemplate: string
  /** One of the constants' `Schedules`. */
  Schedule: string
  Recipients: string
  IsActive: boolean
}

type OnDisbursement = { params: { disbursementID: number }; payload: undefined }

declare module './endpoints' {
  interface Endpoints {
    'Reports\\GetPendingApprovals': { params: object; payload: PendingApprovalRow[] }
    'Reports\\GetApprovals': { params: ReportFilter; payload: ApprovalsData }

    'Reports\\GetIndividualSettings': { params: object; payload: IndividualSettingsRow[] }
    'Reports\\GetIndividualUsage': { params: IndividualUsageFilter; payload: { periods: string[]; rows: IndividualUsageRow[] } }

    /** All of them, newest first, and the rows of the one that is named, if it still exists. */
    'Reports\\GetDisbursements': {
      params: { disbursementID?: number; groupByPeriod: PeriodPattern }
      payload: { disbursements: Disbursement[]; rows: DisbursementRow[] }
    }
    /** Answers with the payout file. */
    'Reports\\DownloadDisbursementFile': OnDisbursement
    /** These three are for our own staff. */
    'Reports\\DeleteDisbursement': OnDisbursement
    'Reports\\RegenerateDisbursement': OnDisbursement
    'Reports\\ResendDisbursement': OnDisbursement

    'Reports\\GetRequirements': { params: object; payload: RequirementRow[] }
    'Reports\\GetRequirement': { params: { challengeIDLong: string }; payload: RequirementReport }

    'Reports\\GetCustomReportPrefs': { params: object; payload: CustomReportPref[] }
    'Reports\\RunCustomReport': { params: { customReportPrefID: number }; payload: CustomReport }
    'Reports\\GetCustomExports': { params: object; payload: CustomExport[] }
    /** For our own staff. */
    'CRUD\\CustomExportPrefs': CrudEndpoint<CustomExportPref>
  }
}
