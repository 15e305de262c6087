import { hasDecimals, isAmount, type PaymentEndpoints, type PaymentPreference } from './Payments'

export interface CustomerEscrowPreference extends PaymentPreference {
  /** 0 until the first save. */
  CustomerEscrowPreferenceID: number
  EscrowRecipientTo?: string | null
  EscrowRecipientCC?: string | null
  EscrowName?: string | null
  /** Who holds the bank account. One at Dwolla is managed by the brand. */
  PaymentChannel: 'stripe' | 'dwolla'
  /** Of the account at Dwolla. */
  BankAccountName?: string | null
  EscrowIssue?: boolean
  EscrowIssueMessage?: string | null
  /** This and the members below are for staff. A monthly invoice fills the account up to `DesiredBalance`. */
  AutoGenerateInvoices?: boolean | null
  EscrowUtilizationMultiplier?: number | null
  /** What the members can still earn in that month, times the multiplier. */
  DesiredBalance?: number | null
  /** With this, whatever else holds, begins each turn of the frequency. */
  MinRequiredBalance?: number | null
  /** The name of a schedule. */
  MinRequiredBalanceFrequency?: string | null
}

export interface EscrowBalances {
  DwollaBalance: number
  /** On its way into the account. */
  PendingBalance: number
  /** What waits for members to say how they want to be paid. */
  PaymentsPending: number
}

export interface EscrowInvoice {
  InvoiceDate: string | null
  DueDate: string | null
  EscrowPaymentAmount: number | null
}

export interface EscrowInvoiceRow {
  InvoiceNumber: number
  InvoiceDate: string
  DueDate: string
  EscrowPaymentAmount: number
  /** "Pending" while the money is on its way. */
  Status: 'Open' | 'Pending' | 'Paid'
}

export interface EscrowStatementRow {
  EscrowStatementID: number
  StartDate: string
  EndDate: string
  OpeningBalance: number
  /** Less the funds that were returned. */
  Deposits: number
  Payments: number
  ClosingBalance: number
}

export const isMultiplier = (value: unknown) => hasDecimals(6, value) && value >= 0 && value <= 2

export const balanceFrequencies = (schedules: string[]) =>
  schedules.filter((name) => !['manual', 'none', 'daily', 'weekly', 'biweekly', 'quadweekly'].includes(name))

export const isWholeEscrowInvoice = ({ InvoiceDate, DueDate, EscrowPaymentAmount }: EscrowInvoice) =>
  !!InvoiceDate && !!DueDate && isAmount(EscrowPaymentAmount, 1)

/** Funds go back the way they came: the balance must be exactly what was last paid in. */
export const isReturnable = (balance: number, LastEscrowPayment: number) =>
  balance > 0 && Math.round(-LastEscrowPayment * 100) === Math.round(balance * 100)

declare module './endpoints' {
  interface Endpoints extends PaymentEndpoints<'Escrow', CustomerEscrowPreference> {
    'Escrow\\GetPreference': {
      params: object
      /** `LastEscrowPayment` is negative for money paid in. */
      payload: { paymentpref: CustomerEscrowPreference; balances: EscrowBalances; LastEscrowPayment: number }
    }
    /** Newest first. The file streamer has each as an "EscrowInvoice" or an "EscrowStatement", under its number. */
    'Escrow\\GetDocuments': { params: object; payload: { invoices: EscrowInvoiceRow[]; statements: EscrowStatementRow[] } }
    /** `amount` is the balance that was agreed to; refused if it is another by now. */
    'Escrow\\ReturnFunds': { params: { amount: number }; payload: undefined }
    'Escrow\\RegeneratePDF': { params: { invoiceNumber: number }; payload: undefined }
    'Escrow\\SaveInvoice': { params: { escrowInvoice: EscrowInvoice }; payload: undefined }
  }
}
