import type { MemberRow } from '#contract/Pickers'
import { membersOf } from './people'
import type { Person } from './person'

/** A member as the organisation's own lists have them. */
export interface Listed extends MemberRow {
  IsActive: boolean
}

function listed(person: Person): Listed {
  const { EmployeeID, FirstName, LastName, Email, UniqueID, UniqueCompanyID, Tags, IsActive } = person
  return {
    EmployeeID,
    FirstName,
    LastName,
    Email,
    UniqueID,
    UniqueCompanyID,
    Tags: Tags.join(', '),
    IsActive,
  }
}

/** Everybody of an organisation, the archived too. */
export const populationOf = (EmployerID: number | undefined) => membersOf(EmployerID).map(listed)
