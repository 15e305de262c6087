import { remembered } from '../server/state'
import { largeOrganization } from './organizations'

/** The account from which an organisation pays deposits and orders in the mall. */
export interface EscrowAccount {
  PaymentChannel: 'stripe' | 'dwolla'
}

/** By EmployerID. */
export const escrowAccounts = remembered(
  () =>
    new Map([1, 2, 3, 4, 5, largeOrganization].map((EmployerID): [number, EscrowAccount] => [EmployerID, { PaymentChannel: 'stripe' }])),
)

export const hasEscrow = (EmployerID: number | undefined) => escrowAccounts.current.has(EmployerID!)
