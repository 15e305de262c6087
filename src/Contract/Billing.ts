import type { CrudEndpoint } from './Crud'
import { hasDecimals, isAmount, type PaymentEndpoints, type PaymentPreference } from './Payments'

/**
 * The price for a product mix and a number of members: `FixedFee`, else `PEPXActive` for each member who was active in that
 * timespan, else `PEPXEligible` for each member, and at least `MinimumFee`.
 */
export interface BillingPlanRange {
  BillableObjectType: string
  /** The product mix. */
  BillingTypeID: number
  /** The column that it fills: a number of members. */
  Header: string
  MinimumFee?: number | null
  FixedFee?: number | null
  PEPXEligible?: number | null
  PEPXActive?: number | null
  PEPXActiveTimespan?: string | null
  /** The plan that defines it, which may be another than the one that lists it. */
  BillingPlanID: number
}

export interface BillingPlan {
  BillingPlanID: number
  Description: string
  /** "month", "quarter" */
  InvoiceDuration: string
  IsArchived?: boolean
  IsGrandfathered?: boolean
  /** The price table's columns, by billable object. */
  BillableObjectHeaders: Record<string, string[]>
  BillingPlanRanges: BillingPlanRange[]
}

export interface CustomerBillingDiscount {
  /** `Percentage` is a fraction. */
  BillingDiscount: { Name: string; Percentage?: number | null; Amount?: number | null }
  StartDate?: string | null
  EndDate?: string | null
}

export interface CustomerBillingPreference extends PaymentPreference {
  /** 0 until the first save. */
  CustomerBillingPreferenceID: number
  InvoiceRecipientTo?: string | null
  InvoiceRecipientCC?: string | null
  BillingName?: string | null
  Address?: string | null
  City?: string | null
  State?: string | null
  ZipCode?: string | null
  Phone?: string | null
  ReferenceNumber?: string | null
  /** Its day of the month is the billing day. */
  ReferenceDate?: string | null
  InvoiceBalanceDue: number
  PaymentIssue?: boolean
  PaymentIssueMessage?: string | null
  /** Others than staff get its `InvoiceDuration` alone, and none of the members below. */
  BillingPlan?: Partial<BillingPlan>
  BillingPlanID?: number | null
  /** The organisations of one group add up their members for the price. */
  VolumeGroup?: string | null
  /** New invoices are for staff alone, neither listed, mailed nor charged, until the hold ends. */
  HoldInvoicesForReview?: boolean | null
  HoldInvoiceReason?: string | null
  CustomerBillingDiscounts?: CustomerBillingDiscount[]
  /** With the permission `view-commissions`. */
  BillingCommissionRecipients?: { Name: string }[]
}

export interface InvoiceRow {
  InvoiceNumber: number
  InvoiceDate: string
  DueDate: string
  Description: string
  Amount: number
  BalanceDue: number
}

export interface SpecialInvoiceLine {
  Description: string | null
  /** Negative for a credit. */
  Amount: number | null
}

export interface SpecialInvoice {
  InvoiceDate: string | null
  Lines: SpecialInvoiceLine[]
}

interface OfPreference {
  CustomerBillingPreferenceID: number
}

/** What is agreed to change in an organisation's billing. */
export interface BillingChangeRow extends OfPreference {
  BillingChangeID: number
  EffectiveDate: string
  Description: string
}

export interface BillingDiscountRow extends OfPreference {
  CustomerBillingDiscountID: number
  Name: string
  /** 15 for 15%. */
  PercentOff: number | null
  Amount: number | null
  StartDate: string | null
  EndDate: string | null
}

export interface BillingCommissionRow extends OfPreference {
  BillingCommissionRecipientID: number
  Name: string
  Percent: number | null
}

export interface CustomerContractRow extends OfPreference {
  CustomerContractID: number
  Name: string
  StartDate: string
  EndDate: string | null
  AutoRenews: boolean
  Notes: string
}

export const arePaymentTerms = (days: unknown) => hasDecimals(0, days) && days >= 1 && days <= 120

/** A grandfathered plan is only for those who are on it. */
export const isOnOffer = (plan: BillingPlan, currentPlanID?: number | null) =>
  !plan.IsArchived && (!plan.IsGrandfathered || plan.BillingPlanID === currentPlanID)

export const isWholeInvoice = ({ InvoiceDate, Lines }: SpecialInvoice) =>
  !!InvoiceDate && Lines.length > 0 && Lines.every((line) => line.Description?.trim() && isAmount(line.Amount))

declare module './endpoints' {
  interface Endpoints extends PaymentEndpoints<'Billing', CustomerBillingPreference> {
    'Billing\\GetPreference': {
      params: object
      /** `billingplans` is for staff. */
      payload: { paymentpref: CustomerBillingPreference; allowEscrow: boolean; remitToAddress: string; billingplans?: BillingPlan[] }
    }
    /** Newest first. The file streamer has each as a "BillingInvoice", under its number. */
    'Billing\\GetInvoices': { params: object; payload: InvoiceRow[] }
    'Billing\\RegeneratePDF': { params: { invoiceNumber: number }; payload: undefined }
    'Billing\\SaveSpecialInvoice': { params: { specialInvoice: SpecialInvoice }; payload: undefined }
    'CRUD\\BillingChanges': CrudEndpoint<BillingChangeRow>
    'CRUD\\CustomerBillingDiscounts': CrudEndpoint<BillingDiscountRow>
    'CRUD\\BillingCommissionRecipients': CrudEndpoint<BillingCommissionRow>
    'CRUD\\CustomerContracts': CrudEndpoint<CustomerContractRow>
  }
}
