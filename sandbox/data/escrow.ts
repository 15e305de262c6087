import type { CustomerEscrowPreference, EscrowInvoiceRow, EscrowStatementRow } from '#contract/Escrow'
import type { Payer } from '../billing/payer'
import { remembered } from '../server/state'
import { records } from '../tables/records'
import { largeOrganization } from './organizations'

export const receiptFields = ['EscrowRecipientTo', 'EscrowRecipientCC', 'EscrowName'] as const
export const automationFields = [
  'AutoGenerateInvoices',
  'EscrowUtilizationMultiplier',
  'MinRequiredBalance',
  'MinRequiredBalanceFrequency',
] as const

type Field = (typeof receiptFields | typeof automationFields)[number] | 'PaymentChannel' | 'BankAccountName' | 'DesiredBalance'

/** The account from which an organisation pays deposits and orders in the mall. */
export interface EscrowAccount extends Payer, Pick<CustomerEscrowPreference, Field> {}

export interface StoredEscrowInvoice extends EscrowInvoiceRow {
  EmployerID: number
  head: string[]
}

/** Money that has come from the organisation, or, as a negative amount, gone back to it. */
export interface Transfer {
  EmployerID: number
  Date: string
  Amount: number
}

export type Statement = Pick<EscrowStatementRow, 'EscrowStatementID' | 'StartDate' | 'EndDate'> & { EmployerID: number }

/** What a first save starts from. */
export const newEscrowAccount = (): EscrowAccount => ({
  PaymentChannel: 'stripe',
  PaymentTerms: 10,
  AutoGenerateInvoices: false,
  DesiredBalance: 0,
})

const byInvoice = (): EscrowAccount => ({ ...newEscrowAccount(), PaymentMethod: 'invoice', EscrowRecipientTo: 'accounts@example.com' })

/** By EmployerID, which is also the preference's key. */
export const escrowAccounts = remembered(() => new Map([1, 2, 3, 4, 5, largeOrganization].map((EmployerID) => [EmployerID, byInvoice()])))
export const escrowInvoices = records('InvoiceNumber', (): StoredEscrowInvoice[] => [])
export const statements = records('EscrowStatementID', (): Statement[] => [])
/** Oldest first. */
export const transfers = remembered((): Transfer[] => [])

/** What our staff have ordered on an organisation's account. No member's payment tells of it. */
export const adHocOrders = remembered((): (Transfer & { text: string })[] => [])

/** For samples: an account that is filled by invoice, unless `more` says otherwise. */
export const openEscrow = (EmployerID: number, more?: Partial<EscrowAccount>) =>
  void escrowAccounts.current.set(EmployerID, { ...byInvoice(), ...more })

export function hasEscrow(EmployerID: number | undefined) {
  const account = escrowAccounts.current.get(EmployerID!)
  return !!account?.PaymentMethod || account?.PaymentChannel === 'dwolla'
}
