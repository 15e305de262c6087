import type { IdentityField } from '#contract/Auth'
import { day } from '../tools/dates'
import { remembered } from '../server/state'
import { personByEmail } from './people'

/** Lets people sign up whom the organisation hasn't named. */
export interface SignupCode {
  code: string
  EmployerID: number
  FeatureSetID: number
  expires: string
}

export const signupCodes = remembered((): SignupCode[] => [
  { code: 'BRIGHT', EmployerID: 1, FeatureSetID: 1, expires: day(365) },
  { code: 'SUMMER', EmployerID: 1, FeatureSetID: 2, expires: day(-20) },
])

export interface ResetCode {
  code: string
  EmployeeID: number
  /** In milliseconds since 1970. */
  expires: number
}

export const resetCodes = remembered((): ResetCode[] => [])

/** The person whose address a mailed link confirms, by what only that mail holds. */
export const confirmations = remembered(() => new Map<string, number>())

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
