import type { FeatureSet, OrganizationStatus } from '#contract/Menu'
import { remembered } from '../server/state'
import { day } from '../tools/dates'
import { sampleID } from '../tools/ids'
import { everything, organizationOf, organizations, usualPlanID, type OrganizationRecord } from './organizations'
import { hasSamplePassword, passwords, personByEmail, personByID, samplePassword, storePerson } from './people'
import type { StoredPerson } from './person'
import { plans, usualPlan } from './plans'
import { addStatus } from './statuses'

interface SampleOrganization extends Partial<Omit<OrganizationRecord, 'EmployerID' | 'Organization' | 'FeatureSets'>> {
  /** Each has every product unless it says otherwise. */
  groups?: (Partial<FeatureSet> & { Name: string })[]
  statuses?: OrganizationStatus[]
}

/** The sample that each id was given to. */
const holders = new Map<number, string>()

function idFor(area: string, name: string) {
  const id = sampleID(name)
  const sample = `"${name}" of ${area}`
  const holder = holders.get(id) ?? sample
  if (holder !== sample) throw new Error(`${area} needs another name for its sample "${name}": ${holder} has its id.`)
  holders.set(id, sample)
  return id
}

// A file that is edited runs anew, and then finds its samples there.
const addersFor = (area: string) => ({
  /** It starts without ways of being paid and without escrow. */
  organization(name: string, { groups = [{ Name: 'Everybody' }], statuses, ...more }: SampleOrganization = {}) {
    const EmployerID = idFor(area, name)
    if (!organizationOf(EmployerID)) {
      const FeatureSets = groups.map((group) => ({
        FeatureSetID: idFor(area, `${name}, ${group.Name}`),
        ...everything,
        PlanID: usualPlanID(EmployerID),
        ...group,
      }))
      plans.current.push(usualPlan(EmployerID))
      organizations.current.push({ EmployerID, Organization: name, SmallLogoPath: '', PartnerID: 1, BrandingID: 1, FeatureSets, ...more })
      for (const status of statuses ?? [{ Status: 'Active', StatusStart: day(-400) }]) addStatus(EmployerID, status)
    }
    return organizationOf(EmployerID)!
  },

  /** It signs in with the sample password, and starts without activities. */
  account(Email: string, FirstName: string, LastName: string, EmployerID: number, more: Partial<StoredPerson> = {}) {
    const EmployeeID = idFor(area, Email || `${FirstName} ${LastName}`)
    const known = personByID(EmployeeID)
    if (known) return known
    if (personByEmail(Email)) throw new Error(`${area} needs another address for its sample: ${Email} is taken.`)
    const person = storePerson({ EmployeeID, Email, FirstName, LastName, EmployerID, ...more })
    if (hasSamplePassword(person)) passwords.current.set(EmployeeID, samplePassword)
    return person
  },
})

/** An area's own sample organisations and accounts: `make` runs now, and again at each reset. Their ids follow from their names. */
export function addSamples(area: string, make: (add: ReturnType<typeof addersFor>) => void) {
  remembered(() => {
    make(addersFor(area))
    return {}
  })
}
