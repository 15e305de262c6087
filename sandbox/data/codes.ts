import type { IdentityField } from '#contract/Auth'
import { remembered } from '../server/state'
import { personByEmail } from './people'

/** Invitation codes that no longer let anybody sign up. */
export const expiredCodes = ['SUMMER']

export interface ResetCode {
  code: string
  EmployeeID: number
  /** In milliseconds since 1970. */
  expires: number
}

export const resetCodes = remembered((): ResetCode[] => [])
export const endResetCodes = (EmployeeID: number) =>
  resetCodes.current.forEach((each) => each.EmployeeID === EmployeeID && (each.expires = 0))

/** Whose address a mailed link confirms, by what only that mail holds. One that is `added` is stored nowhere else yet. */
export const confirmations = remembered(() => new Map<string, { EmployeeID: number; added: string }>())

/** What some people must answer before they get to their password, with the right answers; by EmployeeID. */
export const identityQuestions = remembered(
  () =>
    new Map<number, IdentityField[]>([
      [
        personByEmail('questions@example.com')!.EmployeeID,
        [
          { Name: 'ZipCode', Display: 'ZIP Code', Value: '97201' },
          { Name: 'BirthYear', Display: 'Year of Birth', Value: '1984' },
        ],
      ],
    ]),
)
