import type { UserField, UserValues } from '#contract/ManageUsers'
import { membersByName, membersOf, personMovedFrom } from '../data/people'
import type { Person } from '../data/person'
import { dayIn, type FileRow } from '../imports/reader'
import { groupBy } from '../tools/groupBy'
import { isSame, nameOf, valuesOf } from './values'

export interface MatchedRow extends FileRow<UserField> {
  /** Whose account it means. */
  person?: Person
  /** Why that isn't sure, and whose accounts it may mean. */
  doubt?: { why: string; about: Person[] }
}

export const namesIn = ({ Email, UniqueID }: Partial<UserValues>) => [UniqueID, Email].flatMap((name) => name?.toLowerCase() || [])

/** Whether two rows with one e-mail address are a couple's, say, and not the same user's, who may have two jobs. */
export function isSomebodyElse(one: Partial<UserValues>, other: Partial<UserValues>) {
  if (one.UniqueID && isSame(one.UniqueID, other.UniqueID)) return false
  return !isSame(one.FirstName, other.FirstName) || !isSame(one.LastName, other.LastName)
}

export const forRelatives = 'For a relative, enter the employee under "Dependent Of".'

const wordsIn = (name: string): string[] =>
  name
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .match(/[\p{L}\d]+/gu) ?? []

const plainName = (name: string) => wordsIn(name).join(' ')
const fullNameIn = ({ FirstName = '', LastName = '' }: Partial<UserValues>) => `${FirstName} ${LastName}`

const hasOtherID = (person: Person, { UniqueID }: Partial<UserValues>) =>
  !!UniqueID && !!person.UniqueID && !isSame(UniqueID, person.UniqueID)
const hasOtherBirthDate = (person: Person, { BirthDate }: Partial<UserValues>) =>
  !!BirthDate && !!person.BirthDate && dayIn(BirthDate) !== person.BirthDate

/**
 * What tells whoever may have been given somebody's mailbox from its former owner. Who returns often has a new employee ID, and who has
 * married a new last name, but both keep their birthdate.
 */
function differencesOf(person: Person, values: Partial<UserValues>) {
  if (values.BirthDate && dayIn(values.BirthDate) === person.BirthDate) return []
  const words = wordsIn(fullNameIn(values))
  const lastNames = wordsIn(person.LastName)
  const hasOtherName = !!lastNames.length && !lastNames.some((word) => words.includes(word))
  const found = { birthdate: hasOtherBirthDate(person, values), 'employee ID': hasOtherID(person, values), 'last name': hasOtherName }
  return Object.entries(found).flatMap(([name, isFound]) => (isFound ? name : []))
}

const placeOf = ({ IsActive }: Person) => `In "Manage Users"${IsActive ? '' : ', with "Show Deactivated Users"'}`

/**
 * Why a row doesn't mean the stored user with its address or ID: it may be a successor's, or a relative's. Names may be written in
 * another way or order, but where the account would get a new address or be opened again, the first name has to be there. In an open
 * account a single difference more is a correction; a closed one isn't opened with any.
 */
function whyAnother(person: Person, values: Partial<UserValues>) {
  const { Email, UniqueID, FirstName, LastName } = values
  const hasID = !!UniqueID && isSame(UniqueID, person.UniqueID)
  const hasAddress = !!Email && isSame(Email, person.Email)
  const known = wordsIn(person.IsActive && (hasAddress || !Email) ? person.FullName : person.FirstName)
  const words = wordsIn(`${FirstName} ${LastName}`)
  const hasName = !known.length || known.some((word) => words.includes(word))
  const wrong = hasName ? !hasID && differencesOf(person, values)[person.IsActive ? 1 : 0] : 'name'
  if ((hasID && hasAddress) || !wrong) return undefined
  const [what, name] = hasID ? ['employee ID', UniqueID] : ['email', Email]
  const advice = `${placeOf(person)}, please correct the ${wrong} first if this is the same person, and else the ${what}.`
  const status = person.IsActive ? '' : ', who is deactivated'
  return `The ${what} ${name} belongs to ${person.FullName}${status}. ${advice}${hasID ? ` ${forRelatives}` : ''}`
}

/** Whose account each row of a file means: that of its employee ID, else of its e-mail address. */
export function matchRows(fileRows: FileRow<UserField>[], EmployerID: number, isFull: boolean) {
  const named = membersByName(EmployerID)
  /** An export may still have the address that was changed here by hand. */
  const movedFrom = (email = '') => [personMovedFrom(email)].find((each) => each?.EmployerID === EmployerID)
  const idsInFile = new Map(fileRows.map(({ values }) => [values.Email?.toLowerCase(), values.UniqueID]))
  const rows = fileRows.map(withOwnID)
  const namedBy = (values: Partial<UserValues>) =>
    namesIn(values).map(named).find(Boolean) ?? [movedFrom(values.Email)].find((each) => each && !isSomebodyElse(values, valuesOf(each)))
  const inFile = new Set(rows.map(({ values }) => namedBy(values)))
  const unnamed = membersOf(EmployerID).filter((each) => !inFile.has(each))
  const byFullName = groupBy(
    unnamed.filter((each) => each.IsActive),
    (each) => plainName(each.FullName),
  )
  const nameAndDay = (name: string, day = '') => `${plainName(name)} ${day}`
  const born = new Map(
    unnamed
      .toSorted((one, other) => Number(one.IsActive) - Number(other.IsActive))
      .flatMap((each) => [each.FirstName, each.FullName].map((name) => [nameAndDay(name, each.BirthDate ?? ''), each] as const)),
  )
  const twinOf = ({ BirthDate }: Partial<UserValues>, name: string) =>
    BirthDate ? born.get(nameAndDay(name, dayIn(BirthDate))) : undefined
  /** A full roster that lacks somebody's address, and has the same name and birthdate with another one, tells the new one. */
  const renewed = (values: Partial<UserValues>) =>
    [isFull ? twinOf(values, fullNameIn(values)) : undefined].find((each) => each?.IsActive && !(each.UniqueID && values.UniqueID))
  const matched = rows.map((row): MatchedRow => {
    const person = namedBy(row.values) ?? renewed(row.values)
    return { ...row, person, doubt: doubtAbout(row.values, person) }
  })
  const listed = new Map(matched.flatMap(({ values, person }) => namesIn(values).map((name) => [name, person] as const)))
  return {
    rows: matched,
    /** The names of those who have no account yet. */
    newcomers: [...listed].flatMap(([name, person]) => (person ? [] : name)),
    /** Also by an address that the file alone has. */
    personNamed: (name: string) => named(name) ?? listed.get(name.toLowerCase()) ?? movedFrom(name),
  }

  /** Many exports repeat the employee's ID on the rows of spouse and children. */
  function withOwnID({ line, values }: FileRow<UserField>): FileRow<UserField> {
    const { UniqueID, ...others } = values
    const name = others.DependentOf
    const ids = name ? [name, idsInFile.get(name.toLowerCase()), (named(name) ?? movedFrom(name))?.UniqueID] : []
    return { line, values: UniqueID && ids.some((id) => isSame(id, UniqueID)) ? others : values }
  }

  /** Why it isn't sure whose account a row means, and those that it may mean. */
  function doubtAbout(cells: Partial<UserValues>, person: Person | undefined) {
    const why = person && whyAnother(person, cells)
    if (why) return { why, about: [person, ...namesIn(cells).flatMap((name) => named(name) ?? [])] }
    return person ? undefined : secondOf(cells)
  }

  /** A second account would earn the same rewards again, and a full roster would close the first with what it has earned. */
  function secondOf(cells: Partial<UserValues>) {
    // A marriage may have brought a new last name, too. Of a full roster few are left whom it doesn't list.
    const twin = twinOf(cells, fullNameIn(cells)) ?? (isFull && cells.FirstName ? twinOf(cells, cells.FirstName) : undefined)
    const namesake = twin ?? namesakeOf(cells)
    if (!namesake) return undefined
    const known = `${namesake.FullName} already has an account with the ${namesake.Email ? 'email' : 'employee ID'} ${nameOf(namesake)}`
    const lacksID = !twin && !!cells.UniqueID && !namesake.UniqueID
    const why = lacksID
      ? `${known}, but without an employee ID. ${placeOf(namesake)}, please enter the ID first: it tells whether this is the same person.`
      : `${known}${twin ? ' and the same birthdate' : ''}. ${placeOf(namesake)}, please correct that account if this is the same person, and else add this one by hand.`
    return { why, about: [namesake] }
  }

  /**
   * Whoever has joined by a code, often with a private address, has no employee ID until somebody enters it. And where a full roster
   * lacks a user, and has the same name with a new address, the company's addresses may have changed.
   */
  function namesakeOf(cells: Partial<UserValues>) {
    const isRelative = !!cells.DependentOf
    if (!isFull && (isRelative || !cells.UniqueID)) return undefined
    const isOther = (each: Person) => hasOtherID(each, cells) || hasOtherBirthDate(each, cells) || !!each.DependentOfID !== isRelative
    return byFullName.get(plainName(fullNameIn(cells)))?.find((each) => !isOther(each))
  }
}
