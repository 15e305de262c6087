import type { BenefitDetails, PlanObjectID } from './Plan'

/** An entry of the plan inside a line of earnings. */
export interface IPATDisplayInfo {
  ImageUrl: string
  Type: string
  /** It is what the condition requires, not what earns. */
  isRequirement?: boolean
  HideFromEmployee?: boolean
  DocName?: string | null
}

/** How far one condition has come within one period. */
export interface EarningsConditionRow {
  conditionOperatorID: number
  timespan?: string
  ipatDisplayInfo?: IPATDisplayInfo[]
  /** What was earned; of a requirement or a threshold, what was done. */
  benefitAmount: number
  formattedBenefit: string
  maxAmount: number
  formattedMaxBenefit: string
  /** Earned, but held back by a requirement. */
  formattedLockedValue?: string | null
  /** Required activities that don't count, since no document covers them; `ipatVerb` names them. */
  invalidRequirementActivitiesCount?: number
  ipatVerb?: string
  /** Of step earnings: the units so far, between the bounds of the current step. */
  baseUnitTotal?: number
  formattedBaseUnitTotal?: string
  stepEarningStepMin?: number
  formattedStepEarningStepMin?: string
  stepEarningStepMax?: number
  formattedStepEarningStepMax?: string
}

/** What one activity type brought within one period. */
export interface EarningsActivityRow {
  ipatDisplayInfo: IPATDisplayInfo
  baseMeasure?: string | null
  formattedBaseUnitTotal: string
  formattedBenefitAmount?: string | null
  lockedActivityValue?: number
  formattedLockedActivityValue?: string
  /** How many unmet requirements lock it. */
  numRequirementConditions?: number
}

/** A member's earnings in one period of a plan, and in its shorter periods. */
export interface EarningsDetails {
  forDate: string
  timespan: string
  /** The first and the last day. */
  planPeriodStartDate?: string
  planPeriodEndDate?: string
  benefitAmount: number
  formattedBenefit: string
  isEligible?: boolean
  /** False for a member without any activity. */
  hasActivities?: boolean
  timespanBreakdown?: EarningsDetails[]
  conditionBreakdown?: EarningsConditionRow[]
  activityBreakdown?: EarningsActivityRow[]
}

/** `End` is the day after the last. */
export interface PlanPeriod {
  Start: string
  End: string
}

/** One way in which a member is paid, and what waits to go that way. */
export interface EmployeePaymentPref {
  FulfillmentTypeID: number
  DisbursementTypeID: number
  Type: string
  DistributionPercentage: number
  IsDirectDepositType?: boolean
  IsMerchType?: boolean
  Balance: number
  BalanceFormatted: string
  /** When the next payment is issued, and when it arrives. */
  NextDisbursementDate?: string | null
  NextSettlementDate?: string | null
  /** The member's last day, where nothing is paid after it. */
  PaidUntil?: string
  SettlementOffsetAccurate?: boolean
  /** Business days. */
  SettlementOffsetDays?: number
  /** The word for one payment of this kind. */
  PaymentNoun?: string
  PaymentIssue?: boolean
  PaymentIssueMessage?: string | null
}

export interface EmployeePayment {
  EmployeePaymentID: number
  DisbursementTypeID: number
  DisplayName: string
  /** When it was issued. */
  PaymentDate: string
  DateSettled?: string | null
  /** False while `DateSettled` is an estimate. True without a date: the payment has failed, and its amount waits again. */
  DateSettledAccurate?: boolean
  FormattedPlanAmount: string
  IsDeletable?: boolean
  EscrowStatementID?: number | null
}

export interface BenefitsPaymentPrefs {
  /** Markup that a plan shows in place of balances. */
  PlanObjectives?: { Description: string }[]
  EmployeePaymentPrefs?: EmployeePaymentPref[]
  /** Oldest first. */
  PaymentHistory?: EmployeePayment[]
  HasFulfillmentChoices?: boolean
}

declare module './endpoints' {
  interface Endpoints {
    /** Without `planID` the member's own plan. Without a sign-in only that of a group with a sign-in page. */
    'MyBenefits\\BenefitDetails': { params: { planID?: PlanObjectID; isConfiguring?: boolean }; payload: BenefitDetails }
    /** `forDate` is a calendar year, the label of a period or a day in it; without one, the current period. */
    'MyBenefits\\EarningsDetails': {
      params: { forDate?: string | number; cardView?: boolean }
      /** The periods come oldest first, under the server's own spelling. */
      payload: { EarningsDetails?: EarningsDetails; EligibilitiyHistory?: PlanPeriod[] }
    }
    'MyBenefits\\BenefitsPaymentPrefs': { params: object; payload: BenefitsPaymentPrefs }
    'MyBenefits\\PaymentDelete': { params: { employeePaymentID: number }; payload: undefined }
  }
}
