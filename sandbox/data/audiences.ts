import type { AudienceRow } from '#contract/Crud'
import { remembered } from '../state'
import { people } from './people'

const groups = ['Everybody', 'Offices', 'Production', 'Retail']

/** Organisation 1's people in groups; the first group and one person are chosen already. */
export const audience = remembered(() =>
  people.current
    .filter(({ EmployerID }) => EmployerID === 1)
    .flatMap(({ EmployeeID, FirstName, LastName, IsActive }, index): AudienceRow[] => {
      const Employee = { FirstName: FirstName ?? '', LastName: LastName ?? '', isSelected: !IsActive, notActive: !IsActive }
      const own = groups[1 + (index % 3)]!
      return ['Everybody', own].map((Group) => ({ AudienceID: `${Group} ${EmployeeID}`, Group, Employee }))
    }),
)
