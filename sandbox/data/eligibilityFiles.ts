/*
 * Keeps eligibility files with the changes they would make, and shapes them for display. A record
 * from `newEligibilityFile` starts as 'processing' with an empty plan. `summaryOf` gives the short
 * form and works out expiry on each call; `wholeFile` adds the plan, resolved to names and to old
 * and new values. For existing users a plan holds IDs and new values only, so the old values are
 * those at the time of reading, and the people must still be found by ID.
 */
import type { EligibilityFile, EligibilityFileSummary, UploadType } from '#contract/EligibilityFiles'
import { userLabels, type UserField, type UserValues } from '#contract/ManageUsers'
import { records } from '../tables/records'
import { day, moment } from '../tools/dates'
import { familyStaying } from '../users/family'
import { blankUser, valuesOf } from '../users/values'
import { managedByFile } from './eligibility'
import { membersOf, personByEmail, personByID } from './people'
import type { Person } from './person'

/** What a checked file would do. */
export interface PlannedChanges {
  additions: UserValues[]
  updates: { EmployeeID: number; changes: Partial<UserValues> }[]
  deactivations: number[]
}

export interface EligibilityFileRecord extends Omit<EligibilityFileSummary, 'IsExpired'> {
  EmployerID: number
  UploaderID: number
  /** The users have changed since its check. */
  IsOvertaken: boolean
  Errors: string[]
  LeftOut: string[]
  LacksIDs: boolean
  IgnoredColumns: string[]
  planned: PlannedChanges
}

/**
 * A function and not a constant, so that each record gets arrays of its own and filling one plan
 * can't alter another.
 */
export const noChanges = (): PlannedChanges => ({ additions: [], updates: [], deactivations: [] })

export const newEligibilityFile = (
  uploader: Person,
  FileName: string,
  UploadType: UploadType,
): Omit<EligibilityFileRecord, 'EligibilityFileID'> => ({
  EmployerID: uploader.EmployerID,
  UploaderID: uploader.EmployeeID,
  Uploader: uploader.FullName,
  FileName,
  UploadType,
  DateAdded: moment(0),
  Status: 'processing',
  IsOvertaken: false,
  IsApproved: false,
  IsApplied: false,
  IsWithSupport: false,
  EmployeeAdditions: 0,
  EmployeeUpdates: 0,
  EmployeeDeactivations: 0,
  Errors: [],
  LeftOut: [],
  LacksIDs: false,
  IgnoredColumns: [],
  planned: noChanges(),
})

export const eligibilityFiles = records('EligibilityFileID', (): EligibilityFileRecord[] => {
  // Both accounts must exist first; the one for roster@ comes from the samples in the eligibility
  // module imported above.
  const [roster, large] = [personByEmail('roster@example.com')!, personByEmail('large@example.com')!]
  const checked = (uploader: Person, name: string, planned: Partial<PlannedChanges>) => ({
    ...newEligibilityFile(uploader, name, 'addUpdateUsers'),
    Status: 'succeeded' as const,
    planned: { ...noChanges(), ...planned },
  })
  const newcomer = {
    ...blankUser(managedByFile),
    FirstName: 'Nell',
    LastName: 'Pulp',
    Email: 'nell.pulp@rosterfield.test',
    UniqueID: 'MP-3',
  }
  // Each member gets a number by position: 503-555-1000 for the first, 503-555-1001 for the
  // second.
  const phones = membersOf(large.EmployerID).map(({ EmployeeID }, index) => ({ EmployeeID, changes: { Phone: `503-555-${1000 + index}` } }))
  return [
    {
      ...checked(roster, 'first-roster.xlsx', {}),
      EligibilityFileID: 1,
      DateAdded: moment(-30),
      IsApproved: true,
      IsApplied: true,
      EmployeeAdditions: 2,
    },
    { ...checked(roster, 'newcomers.csv', { additions: [newcomer] }), EligibilityFileID: 2 },
    { ...checked(large, 'phones.csv', { updates: phones }), EligibilityFileID: 3 },
  ]
})

/** An organisation's files, the newest first. */
export const eligibilityFilesOf = (EmployerID: number) =>
  eligibilityFiles.current.filter((each) => each.EmployerID === EmployerID).reverse()

/**
 * Only a successful check expires, either because users have changed since or because it was added
 * before `moment(-1)`. Approval and application play no part in it.
 */
export const isExpired = (file: EligibilityFileRecord) => file.Status === 'succeeded' && (file.IsOvertaken || file.DateAdded < moment(-1))

export function summaryOf(file: EligibilityFileRecord): EligibilityFileSummary {
  const { EligibilityFileID, FileName, Uploader, UploadType, DateAdded, Status, IsApproved, IsApplied, IsWithSupport } = file
  const { EmployeeAdditions, EmployeeUpdates, EmployeeDeactivations } = file
  return {
    ...{ EligibilityFileID, FileName, Uploader, UploadType, DateAdded, Status, IsApproved, IsApplied, IsWithSupport },
    ...{ EmployeeAdditions, EmployeeUpdates, EmployeeDeactivations },
    IsExpired: isExpired(file),
  }
}

const named = ({ FirstName, LastName, Email = '' }: Pick<Person, 'FirstName' | 'LastName' | 'Email'>) => ({ FirstName, LastName, Email })

export function wholeFile(file: EligibilityFileRecord): EligibilityFile {
  const { additions, updates, deactivations } = file.planned
  const Updates = updates.map(({ EmployeeID, changes }) => {
    const before = valuesOf(personByID(EmployeeID)!)
    const fields = Object.keys(changes) as UserField[]
    // A missing old value reads as blank, but an empty or null new one as '(none)', so that a
    // cleared field can be seen. The labels become the keys of the result, so two fields with one
    // label would merge.
    const change = fields.map((field) => [userLabels[field], { old: before[field] ?? '', new: changes[field] || '(none)' }] as const)
    return { ...named(before), change: Object.fromEntries(change) }
  })
  const Changes = {
    Additions: additions.map(named),
    Updates,
    Deactivations: deactivations.map((EmployeeID) => ({ EmployeeID, ...named(personByID(EmployeeID)!) })),
  }
  return {
    ...summaryOf(file),
    Errors: file.Errors,
    LeftOut: file.LeftOut,
    Changes,
    ...whoLeavesAndReturns(file),
    LacksIDs: file.LacksIDs,
    IgnoredColumns: file.IgnoredColumns,
  }
}

function whoLeavesAndReturns({ planned: { updates, deactivations }, EmployerID }: EligibilityFileRecord) {
  // Planned ends by person. A deactivation ends today; an EligibilityEnd among the updates is set
  // afterwards and so takes precedence for the same person.
  const ends = new Map(deactivations.map((EmployeeID): [number, string | null] => [EmployeeID, day(0)]))
  // The test is against undefined because null is a value of its own: it removes the end and can
  // bring somebody back.
  for (const { EmployeeID, changes } of updates) if (changes.EligibilityEnd !== undefined) ends.set(EmployeeID, changes.EligibilityEnd)
  const count = (wasActive: boolean, test: (end: string | null) => boolean) =>
    [...ends].filter(([EmployeeID, end]) => personByID(EmployeeID)!.IsActive === wasActive && test(end)).length
  // Closing counts active people who get an end, even a future one. Returning counts inactive
  // people whose end is gone or later than today. An inactive person who is to end today counts in
  // neither.
  return {
    StayingFamily: familyStaying(EmployerID, ends).map((each) => ({
      ...named(each),
      DependentOf: personByID(each.DependentOfID)!.FullName,
    })),
    Closing: count(true, (end) => !!end),
    Returning: count(false, (end) => !end || end > day(0)),
  }
}
