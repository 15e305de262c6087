/*
 * Sets up two organisations whose user lists are managed from outside, one by a file and one by an
 * integration, with the rules and connection data for them. `isKeptElsewhere` reads the
 * preferences to tell whether a list is closed to manual edits. `endpointRecords` and
 * `fieldMappings` describe the integration's side: the raw records, and which raw key fills which
 * user field. Both maps are keyed by the employer ID that the integration's account carries.
 */
import type { EligibilityPref, FieldMappings } from '#contract/ManageUsers'
import { remembered } from '../server/state'
import { records } from '../tables/records'
import { day } from '../tools/dates'
import { sampleID } from '../tools/ids'
import { membersOf, personByEmail } from './people'
import { orgAdmin } from './permissions'
import { addSamples } from './samples'

const [byFile, byIntegration] = ['Rosterfield Paper', 'Syncline Labs']
export const managedByFile = sampleID(byFile)
const managedByIntegration = sampleID(byIntegration)

// Each organisation is added before the accounts that name it as their employer.
addSamples('ManageUsers', (add) => {
  add.organization(byFile)
  add.account('roster@example.com', 'Rhea', 'Malik', managedByFile, { EmployeePermissionList: orgAdmin, UniqueID: 'MP-1' })
  add.account('paul.mills@rosterfield.test', 'Paul', 'Mills', managedByFile, { UniqueID: 'MP-2' })
  add.organization(byIntegration)
  add.account('synced@example.com', 'Simon', 'Yates', managedByIntegration, { EmployeePermissionList: orgAdmin, UniqueID: 'NL-1' })
  // These two people aren't added here, so they must exist by the time this block runs.
  for (const name of ['owen.price', 'tara.quinn']) personByEmail(`${name}@example.com`)!.BounceDetected = day(-4)
})

/**
 * Employer 1 has rules for IDs but neither a blocking reason nor an integration, so
 * `isKeptElsewhere` is false for it; the other two each give a reason.
 */
export const eligibilityPrefs = records('CustomerEligibilityPrefID', (): EligibilityPref[] => [
  {
    CustomerEligibilityPrefID: 1,
    EmployerID: 1,
    FeatureSetID: 2,
    RequireUniqueID: true,
    RequireDistinctUniqueID: true,
    RequireUniqueCompanyID: true,
    RequirePayrollUniqueCompanyID: true,
    RequirePhone: true,
  },
  { CustomerEligibilityPrefID: 2, EmployerID: managedByFile, FeatureSetID: null, BlockManualEditsReason: 'an eligibility file' },
  {
    CustomerEligibilityPrefID: 3,
    EmployerID: managedByIntegration,
    FeatureSetID: null,
    BlockManualEditsReason: 'Rosterline',
    IntegrationName: 'Rosterline',
  },
])

export const prefsOf = (EmployerID: number) => eligibilityPrefs.current.filter((each) => each.EmployerID === EmployerID)

/** A file or an integration manages the user list, so that its administrators can't. */
export const isKeptElsewhere = (EmployerID: number) =>
  prefsOf(EmployerID).some((each) => each.BlockManualEditsReason || each.IntegrationName)

/** The sandbox has no payroll: it knows the company IDs that are in use. */
export const companyCodesOf = (EmployerID: number) =>
  [...new Set(membersOf(EmployerID).flatMap((each) => each.UniqueCompanyID || []))].sort()

/**
 * The keys must match the values in `fieldMappings`: `given_name` fills FirstName and
 * `benefit_class` fills FeatureSetName. Record NL-1 repeats the ID and address of Simon's account,
 * while NL-2 has no account in the samples above.
 */
const worker = (worker_no: string, given_name: string, family_name: string, work_email: string, site: string) => ({
  ...{ worker_no, given_name, family_name, work_email, site },
  nickname: given_name,
  hired_on: day(-300),
  left_on: '',
  benefit_class: 'Everybody',
  department: 'Research',
})

/** What each organisation's endpoint would answer. */
export const endpointRecords = remembered(
  () =>
    new Map<number, Record<string, string>[]>([
      [
        managedByIntegration,
        [worker('NL-1', 'Simon', 'Yates', 'synced@example.com', 'North'), worker('NL-2', 'Wen', 'Zhao', 'wen.zhao@syncline.test', 'South')],
      ],
    ]),
)

/** By EmployerID. */
export const fieldMappings = remembered(
  () =>
    new Map<number, FieldMappings>([
      [
        managedByIntegration,
        {
          FirstName: 'given_name',
          LastName: 'family_name',
          Alias: 'nickname',
          Email: 'work_email',
          EligibilityStart: 'hired_on',
          EligibilityEnd: 'left_on',
          FeatureSetName: 'benefit_class',
          Tags: ['department'],
        },
      ],
    ]),
)
