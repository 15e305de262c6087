import type { Individual } from '#contract/Menu'
import type { MemberRow } from '#contract/Pickers'
import { largeOrganization } from './organizations'
import { people } from './people'

/** A member as the organisation's own lists have them. */
export interface Listed extends MemberRow {
  Group: string
  IsActive: boolean
}

const departments = ['Offices', 'Production', 'Retail']

export const groupOf = ({ EmployeeID, EmployerID }: Pick<Individual, 'EmployeeID' | 'EmployerID'>) =>
  EmployerID === largeOrganization ? `Depot ${String(1 + (EmployeeID % 60)).padStart(2, '0')}` : departments[EmployeeID % 3]!

function listed(person: Individual): Listed {
  const { EmployeeID, FirstName = '', LastName = '', Email, UniqueID = '', IsActive = true } = person
  const Group = groupOf(person)
  const Tags = [Group, ...(EmployeeID % 5 ? [] : ['Night shift']), ...(IsActive ? [] : ['Alumni'])].join(', ')
  return { EmployeeID, FirstName, LastName, Email, UniqueID, UniqueCompanyID: EmployeeID % 4 ? 'HQ' : 'WEST', Tags, Group, IsActive }
}

const firstNames = ['Ana', 'Bo', 'Cleo', 'Dev', 'Eli', 'Fay', 'Gus', 'Hope', 'Ivan', 'Joy', 'Kai', 'Lia', 'Max']
const lastNames = ['Abara', 'Brook', 'Chen', 'Diaz', 'Evans', 'Frost', 'Gupta', 'Holm', 'Ito', 'Jung', 'Klein']
let drivers: Listed[] | undefined

/** They never sign in, and so burden no other list of people. */
const driversOfLargeOrganization = () =>
  (drivers ??= Array.from({ length: 4999 }, (_, index) =>
    listed({
      EmployeeID: 100_001 + index,
      EmployerID: largeOrganization,
      FirstName: firstNames[index % firstNames.length],
      LastName: `${lastNames[index % lastNames.length]} ${index + 1}`,
      Email: `driver${index + 1}@tallgrass.test`,
      UniqueID: `TG-${index + 1}`,
    }),
  ))

/** Everybody of an organisation, the archived too. */
export const populationOf = (EmployerID: number | undefined) => [
  ...people.current.filter((each) => each.EmployerID === EmployerID).map(listed),
  ...(EmployerID === largeOrganization ? driversOfLargeOrganization() : []),
]
