import type { BaseUnit } from './AddActivity'
import type { CrudEndpoint } from './Crud'

/** A kind of being paid. One of its flags is set. */
export interface FulfillmentType {
  FulfillmentTypeID: number
  Name: string
  /** What members call it. */
  FriendlyName: string
  IsPayrollType?: boolean
  IsDirectDepositType?: boolean
  IsMerchType?: boolean
  IsCharityType?: boolean
}

export interface DisbursementType {
  DisbursementTypeID: number
  /** A payroll's file format, or a charity's name. */
  Type: string
  FulfillmentType: FulfillmentType
  NameTwigTemplate?: string
  FileTwigTemplate?: string
}

/** The settings of one fulfilment; which of them apply depends on its kind. Dates are days. */
export interface CustomerPref {
  CustomerPayrollPrefID?: number
  CustomerDirectDepositPrefID?: number
  CustomerMerchPrefID?: number
  CustomerCharityPrefID?: number
  /** The company ID that a payroll is for; "-1" stands for all. */
  EmployerCode?: string | null
  EmployerCodeSimple?: string | null
  DisbursementTypeID?: number | null
  DisbursementType?: DisbursementType
  NameTwigTemplateOverride?: string | null
  FileTwigTemplateOverride?: string | null
  DeliveryMethod?: string | null
  /** May hold a login, so only staff get it. */
  DeliveryMethodArgs?: string | null
  DisbursementRecipientTo?: string | null
  DisbursementRecipientCC?: string | null
  /** One of the constants' `Schedules`; "manual" runs on listed dates. */
  Schedule?: string | null
  ScheduleNote?: string
  /** The schedule's days are counted from it. */
  ReferenceDate?: string | null
  StartDate?: string | null
  EndDate?: string | null
  LastDisbursementDate?: string | null
  NextDisbursementDate?: string | null
  /** From a run until the money arrives. A listed run may name the day itself. */
  SettlementOffsetDays?: number | null
  SettlementOffsetAccurate?: boolean | null
  CompanyName?: string | null
  /** The earnings code in a payroll file. */
  DeductionCode?: string | null
  /** What is done later than so many days before a run waits for the next. */
  ActivityCutoffDays?: number | null
  TaxContributionEntity?: 'employee' | 'employer' | null
  /** The most dollars that a member gets in each timespan; the rest waits. Empty or 0 sets no limit. */
  MaxPayout?: number | null
  MaxPayoutTimespan?: string | null
  /** The year begins on this day, else on January 1. */
  MaxPayoutReferenceDate?: string | null
  /** What a timespan leaves unused is there for the later ones of the year. */
  MaxPayoutAccrued?: boolean | null
}

export interface DefaultPaymentPref {
  DisbursementTypeID: number
  DisbursementType: DisbursementType
  DistributionPercentage: number
}

/** One way in which an organisation, or one of its user groups, pays rewards out. */
export interface CustomerFulfillmentPref {
  CustomerFulfillmentPrefID: number
  /** Null for the whole organisation. */
  FeatureSetID: number | null
  FulfillmentTypeID: number
  FulfillmentType: FulfillmentType
  CurrentOrFutureCustomerPref: CustomerPref
  /** Deactivated members are paid too. */
  PayTerminated: boolean | null
  /** It pays only what was earned in this unit. */
  BaseUnitID: number | null
  /** The activity types that it pays out; none stands for all. It alone pays what they earn, past the member's split. */
  CustomerFulfillmentFilters: { ActivityTypeID: number }[]
  /** One, or one for each charity. Those of a user group add up to 100. */
  DefaultEmployeePaymentPrefs: DefaultPaymentPref[]
}

/** A fulfilment in its editor, and as it is saved. A new one has no key. */
export interface EditedFulfillment extends Partial<CustomerFulfillmentPref> {
  CurrentOrFutureCustomerPref: CustomerPref
  FilteredActivityTypeIDS: number[]
}

export interface FulfillmentData {
  CustomerFulfillmentPrefs: CustomerFulfillmentPref[]
  /** By FeatureSetID, 0 for the whole organisation: how many members have a preference that matches no fulfilment. */
  OrphanedEmployeePaymentPrefCounts: Record<number, number>
  AllFulfillmentTypes: FulfillmentType[]
  AllDisbursementTypes: DisbursementType[]
  PossiblePlanBaseUnits: BaseUnit[]
}

export interface DefaultShare {
  CustomerFulfillmentPrefID: number
  DisbursementTypeID: number
  DistributionPercentage: number
}

/** A listed run date of a fulfilment on the schedule "manual". */
export interface ScheduledDisbursement {
  ScheduledDisbursementID: number
  CustomerFulfillmentPrefID: number
  DisbursementDate: string
  SettlementDate: string | null
}

/** One run of a fulfilment. */
export interface Disbursement {
  ID: number
  Name: string
  /** Empty for a run that has no file. */
  DisbursementTypeName: string
  /** A payment that was deleted since its file was made still stands there. */
  IsFileOutdated?: boolean
  /** Under the server's own spelling. */
  CustomerFullfillmentPrefID: number
}

export const allCompanies = '-1'

const mailingMethods = ['EmailFile', 'EmailNotice', 'PlaceKestrovaS3SFTPFileAndNotify']
const placingMethods = ['PlaceKestrovaS3SFTPFile', 'PlaceKestrovaS3SFTPFileAndNotify', 'PlaceSFTPFile', 'PlaceImplicitFTPFile']

/** Which groups of settings apply to a fulfilment. */
export function traitsOf({ FulfillmentType: kind, CurrentOrFutureCustomerPref: pref }: Omit<EditedFulfillment, 'FilteredActivityTypeIDS'>) {
  const isPayroll = !!kind?.IsPayrollType
  return {
    isPayroll,
    isCharity: !!kind?.IsCharityType,
    isScheduled: !kind?.IsMerchType,
    isManual: pref.Schedule === 'manual',
    isMailed: isPayroll && mailingMethods.includes(pref.DeliveryMethod ?? ''),
    isPlaced: isPayroll && placingMethods.includes(pref.DeliveryMethod ?? ''),
    isLimited: Number(pref.MaxPayout) > 0,
  }
}

const isGiven = (value: unknown) => String(value ?? '').trim() !== ''
const isCount = (value: unknown) => Number.isInteger(value) && Number(value) >= 0
const isAmount = (value: unknown) => typeof value === 'number' && value >= 0 && Number(value.toFixed(2)) === value

/** The name of the first field that applies and has no usable value. 0 and "no" are values. */
export function unfilledField(fulfillment: EditedFulfillment) {
  const { isPayroll, isCharity, isScheduled, isManual, isMailed, isPlaced, isLimited } = traitsOf(fulfillment)
  const pref = fulfillment.CurrentOrFutureCustomerPref
  const fields: [name: string, applies: boolean, isFilled: boolean][] = [
    ['Fulfillment Type', true, !!fulfillment.FulfillmentType],
    ['Company ID', isPayroll, isGiven(pref.EmployerCode)],
    ['Format', isPayroll, isGiven(pref.DisbursementTypeID)],
    ['Delivery', isPayroll, isGiven(pref.DeliveryMethod)],
    ['To', isMailed, isGiven(pref.DisbursementRecipientTo)],
    ['File Transfer Settings', isPlaced, isGiven(pref.DeliveryMethodArgs)],
    ['Frequency', isScheduled, isGiven(pref.Schedule)],
    ['Start Date', true, isGiven(pref.StartDate)],
    ['Settlement Offset Days', isPayroll && !isManual, isCount(pref.SettlementOffsetDays)],
    ['Settlement Accuracy', isPayroll, isGiven(pref.SettlementOffsetAccurate)],
    ['Activity Cutoff Days', true, isCount(pref.ActivityCutoffDays)],
    ['Deactivated Users', true, isGiven(fulfillment.PayTerminated)],
    ['Donation Tax Credit', isCharity, isGiven(pref.TaxContributionEntity)],
    ['Max Payout', isGiven(pref.MaxPayout), isAmount(pref.MaxPayout)],
    ['Timespan', isLimited, isGiven(pref.MaxPayoutTimespan)],
    ['Type', isLimited, isGiven(pref.MaxPayoutAccrued)],
  ]
  return fields.find(([, applies, isFilled]) => applies && !isFilled)?.[0]
}

/** Its reply's message says what was done. */
interface Command<Params> {
  params: Params
  payload: undefined
}

declare module './endpoints' {
  interface Endpoints {
    'CompanySettings\\Fulfillment\\GetSettings': {
      params: object
      payload: { data: FulfillmentData; DeliveryMethodsDict: Record<string, string> }
    }
    /** Stores the two recipient texts of a payroll's settings, and nothing else of them. */
    'CompanySettings\\Fulfillment\\SaveUserPref': { params: { customerPref: CustomerPref }; payload: undefined }

    /** What follows is for staff. A `featureSetID` of null is the whole organisation. */
    'CompanySettings\\Fulfillment\\SaveFulfillmentSetting': {
      params: { fulfillment: EditedFulfillment }
      payload: { CustomerFulfillmentPrefID: number }
    }
    /** A default that is not named gets 0. */
    'CompanySettings\\Fulfillment\\SaveDefaults': { params: { featureSetID: number | null; shares: DefaultShare[] }; payload: undefined }
    'CompanySettings\\Fulfillment\\GenerateTestFile': { params: { customerPayrollPrefID: number }; payload: object }
    'CompanySettings\\Fulfillment\\ScheduleDisbursementRun': Command<{ customerFulfillmentPrefID: number }>
    'CompanySettings\\Fulfillment\\FixEmployeePaymentPrefs': Command<{ onlyOrphaned: boolean; featureSetID: number | null }>
    'CompanySettings\\Fulfillment\\MoveAllFulfillmentPrefsToUserGroup': Command<{ featureSetID: number }>
    /** Administrators read it too. */
    'CompanySettings\\Fulfillment\\ScheduledDisbursements': CrudEndpoint<ScheduledDisbursement>
  }
}
