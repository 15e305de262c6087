import type { MemberRow } from '#contract/Pickers'
import { membersOf } from './people'
import type { Person } from './person'

/** A member as the organisation's own lists have them. */
export interface Listed extends MemberRow {
  Group: string
  IsActive: boolean
}

function listed({ EmployeeID, FirstName, LastName, Email, UniqueID, UniqueCompanyID, Tags, AudienceGroup, IsActive }: Person): Listed {
  return { EmployeeID, FirstName, LastName, Email, UniqueID, UniqueCompanyID, Tags: Tags.join(', '), Group: AudienceGroup, IsActive }
}

/** Everybody of an organisation, the archived too. */
export const populationOf = (EmployerID: number | undefined) => membersOf(EmployerID).map(listed)
