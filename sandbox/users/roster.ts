import type { UploadType } from '#contract/EligibilityFiles'
import { userLabels, type UserField, type UserValues } from '#contract/ManageUsers'
import { noChanges, type PlannedChanges } from '../data/eligibilityFiles'
import { membersByName, membersOf, people, personByID, personMovedFrom } from '../data/people'
import type { Person } from '../data/person'
import { dayIn, type FileRow, type Layout } from '../imports/reader'
import { changeEnd } from '../plans/reckoning'
import { day } from '../tools/dates'
import { groupBy } from '../tools/groupBy'
import { edit } from './edit'
import { enterAnother, lastingAdministrators, outranks, prefOf, userRules } from './rules'
import { sendWelcome } from './welcome'
import {
  addUser,
  blankUser,
  change,
  changesTo,
  genderNamed,
  groupNamed,
  isAdministrator,
  isSame,
  nameOf,
  tagsIn,
  userFields,
  valuesOf,
} from './values'

const otherHeadings: Partial<Record<UserField, string[]>> = {
  Email: ['Email Address'],
  UniqueID: ['Unique ID'],
  EligibilityStart: ['Start Date', 'Hire Date'],
  EligibilityEnd: ['End Date'],
  BirthDate: ['Date of Birth'],
}

/** An export often has several of these side by side. */
const lesserHeadings: Partial<Record<UserField, string[]>> = {
  UniqueID: ['Employee Number', 'Employee No', 'Emp ID', 'Emp No', 'Personnel Number'],
  EligibilityEnd: ['Termination Date', 'Term Date', 'Separation Date', 'Last Day Worked', 'Last Working Day', 'Last Day'],
}

export const rosterLayout: Layout<UserField> = {
  headings: Object.fromEntries(userFields.map((field) => [field, [userLabels[field], ...(otherHeadings[field] ?? [])]])) as never,
  lesserHeadings,
  needed: [['FirstName'], ['LastName'], ['Email', 'UniqueID']],
}

const namesIn = ({ Email, UniqueID }: Partial<UserValues>) => [UniqueID, Email].flatMap((name) => name?.toLowerCase() || [])

/** Whether two rows with one e-mail address are a couple's, say, and not the same user's, who may have two jobs. */
function isSomebodyElse(one: Partial<UserValues>, other: Partial<UserValues>) {
  if (one.UniqueID && isSame(one.UniqueID, other.UniqueID)) return false
  return !isSame(one.FirstName, other.FirstName) || !isSame(one.LastName, other.LastName)
}

const forRelatives = 'For a relative, enter the employee under "Dependent Of".'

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

/** The deactivations, but for those of administrators where the file would leave the organisation none. */
function sparing({ updates, deactivations }: PlannedChanges, EmployerID: number) {
  const leaving = new Set([...deactivations, ...updates.flatMap(({ EmployeeID, changes }) => (changes.EligibilityEnd ? EmployeeID : []))])
  const leavesOne = [...lastingAdministrators(EmployerID)].some((each) => !leaving.has(each.EmployeeID))
  return leavesOne ? deactivations : deactivations.filter((id) => !isAdministrator(personByID(id)!))
}

/**
 * What a file's rows would change. A row means the user of its employee ID, else of its e-mail address. An empty cell
 * leaves what is stored, but who is listed without an end has not left.
 */
export function planRoster(fileRows: FileRow<UserField>[], uploadType: UploadType, EmployerID: number, editor: Person) {
  const isFull = uploadType === 'replaceUsers'
  const named = membersByName(EmployerID)
  /** An export may still have the address that was changed here by hand. */
  const movedFrom = (email = '') => [personMovedFrom(email)].find((each) => each?.EmployerID === EmployerID)
  const idsInFile = new Map(fileRows.map(({ values }) => [values.Email?.toLowerCase(), values.UniqueID]))
  const rows = fileRows.map(withOwnID)
  const namedBy = (values: Partial<UserValues>) =>
    namesIn(values).map(named).find(Boolean) ?? [movedFrom(values.Email)].find((each) => each && !isSomebodyElse(values, valuesOf(each)))
  const matched = new Set(rows.map(({ values }) => namedBy(values)))
  const unnamed = membersOf(EmployerID).filter((each) => !matched.has(each))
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
  const personOf = (values: Partial<UserValues>) => namedBy(values) ?? renewed(values)
  const listed = new Map(rows.flatMap(({ values }) => namesIn(values).map((name) => [name, personOf(values)] as const)))
  const newcomers = [...listed].flatMap(([name, person]) => (person ? [] : name))
  const complaints = userRules(EmployerID, editor, new Set(newcomers))
  const blank = blankUser(EmployerID)
  const planned = noChanges()
  const errors: string[] = []
  /** Whose account a row means may be unclear, or at another employer: that is no reason to keep the others from coming in. */
  const leftOut: string[] = []
  const doubts = new Map(rows.map((row) => [row, doubtAbout(row.values)]))
  const unclear = new Set(rows.flatMap((row) => doubts.get(row)?.about ?? []))
  const elsewhere = new Set(people.current.flatMap((each) => (each.EmployerID === EmployerID ? [] : each.Email?.toLowerCase() || [])))
  const isElsewhere = ({ Email = '' }: Partial<UserValues>) => elsewhere.has(Email.toLowerCase())
  const withoutAccount = new Set(
    rows.flatMap((row) => (doubts.get(row) || (isElsewhere(row.values) && !personOf(row.values)) ? namesIn(row.values) : [])),
  )
  /** The first row that names a user, or holds a name. */
  const firstRows = new Map<Person | string, FileRow<UserField>>()

  for (const row of rows) {
    const { line, values: cells } = row
    const person = personOf(cells)
    const marks = [...namesIn(cells), ...(person ? [person] : [])]
    const earlier = marks.map((mark) => firstRows.get(mark)).find(Boolean)
    if (earlier) {
      errors.push(`Row ${line}: ${whyTwice(cells, earlier)}`)
      continue
    }
    for (const mark of marks) firstRows.set(mark, row)
    const doubt = doubts.get(row)
    if (doubt) {
      leftOut.push(`Row ${line}: ${doubt.why}`)
      continue
    }

    const values = {
      ...(person ? valuesOf(person) : blank),
      ...(person?.IsActive === false && !outranks(person, editor) && { EligibilityEnd: '' }),
      ...asStored(cells, person),
    }
    const isWithout = withoutAccount.has((cells.DependentOf ?? '').toLowerCase())
    const found = isWithout ? ['The employee under "Dependent Of" is left out.'] : [...complaints(values, person).values()]
    const isLeftOut = isWithout || isElsewhere(values)
    for (const complaint of found) (isLeftOut ? leftOut : errors).push(`Row ${line}: ${complaint}`)
    if (isLeftOut) continue
    const changes = person && changesTo(person, values)
    if (!person) planned.additions.push(values)
    else if (Object.keys(changes!).length) planned.updates.push({ EmployeeID: person.EmployeeID, changes: changes! })
  }
  if (!firstRows.size) errors.push('No employee could be read from this file.')
  if (isFull) {
    const members = membersOf(EmployerID)
    const relatives = rows.filter(({ values }) => values.DependentOf || personOf(values)?.DependentOfID)
    const hasFamilies = relatives.some(({ values }) => !values.UniqueID && !personOf(values)?.UniqueID)
    // Many rosters have the employees alone, among them a spouse who was hired: their families stay with them.
    const listsLike = (each: Person) => (each.UniqueID ? relatives.length > 0 : hasFamilies)
    const isListed = (person: Person | undefined) => !!person && (firstRows.has(person) || unclear.has(person))
    const stays = (each: Person) => isListed(each) || (!listsLike(each) && isListed(personByID(each.DependentOfID)))
    const unlisted = members.filter((each) => each.IsActive && !stays(each) && !outranks(each, editor))
    planned.deactivations = unlisted.map((each) => each.EmployeeID)
    planned.deactivations = sparing(planned, EmployerID)
  }
  return errors.length ? { planned: noChanges(), errors: [...errors, ...leftOut], leftOut: [] } : { planned, errors, leftOut }

  /** Many exports repeat the employee's ID on the rows of spouse and children. */
  function withOwnID({ line, values }: FileRow<UserField>): FileRow<UserField> {
    const { UniqueID, ...others } = values
    const name = others.DependentOf
    const ids = name ? [name, idsInFile.get(name.toLowerCase()), (named(name) ?? movedFrom(name))?.UniqueID] : []
    return { line, values: UniqueID && ids.some((id) => isSame(id, UniqueID)) ? others : values }
  }

  function whyTwice(cells: Partial<UserValues>, { line, values }: FileRow<UserField>) {
    const { Email, UniqueID, FirstName } = cells
    if (Email && isSomebodyElse(cells, values))
      return `The email ${Email} belongs to the user in row ${line}. ${enterAnother(prefOf(EmployerID, { ...blank, ...cells }))}`
    return Email && UniqueID && !isSame(Email, values.Email) && !isSame(FirstName, values.FirstName)
      ? `The employee ID ${UniqueID} belongs to the user in row ${line}. ${forRelatives}`
      : `This user already stands in row ${line}.`
  }

  /** Why it isn't sure whose account a row means, and those that it may mean. */
  function doubtAbout(cells: Partial<UserValues>) {
    const person = personOf(cells)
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

  /** Another way to write the same is no change. */
  function asStored(cells: FileRow<UserField>['values'], person: Person | undefined) {
    const spellings: Partial<Record<UserField, (text: string) => string | undefined>> = {
      Email: (text) => (isSame(text, person?.Email) ? person?.Email : text),
      FeatureSetName: (text) => groupNamed(EmployerID, text)?.Name,
      EligibilityStart: dayIn,
      EligibilityEnd: dayIn,
      BirthDate: dayIn,
      Tags: (text) => tagsIn(text).join(', '),
      // The employee's own row may bring a new address.
      DependentOf: (text) => nameOf(named(text) ?? listed.get(text.toLowerCase()) ?? movedFrom(text)),
      Gender: (text) => genderNamed(text)?.Name,
    }
    return Object.fromEntries(Object.entries(cells).map(([field, text]) => [field, spellings[field as UserField]?.(text) || text]))
  }
}

/** Edits by hand since the check may have taken an address or an ID. */
export function stillFits(planned: PlannedChanges, EmployerID: number, editor: Person) {
  const { additions, updates, deactivations } = planned
  const complaints = userRules(EmployerID, editor, new Set(additions.flatMap(namesIn)))
  const fits = (person: Person, changes: Partial<UserValues>) => !complaints({ ...valuesOf(person), ...changes }, person).size
  return (
    sparing(planned, EmployerID).length === deactivations.length &&
    additions.every((values) => !complaints(values).size) &&
    updates.every(({ EmployeeID, changes }) => fits(personByID(EmployeeID)!, changes))
  )
}

export function applyRoster({ additions, updates, deactivations }: PlannedChanges, EmployerID: number, editor: Person) {
  // All stand before any is made another's dependent.
  const added = additions.map((values) => addUser(EmployerID, values))
  const named = membersByName(EmployerID)
  added.forEach((person, index) => change(person, additions[index]!, named))
  added.forEach(sendWelcome)
  for (const { EmployeeID, changes } of updates) edit(personByID(EmployeeID)!, changes, named, editor)
  // Who is listed no more has left before today.
  for (const EmployeeID of deactivations) changeEnd(personByID(EmployeeID)!, day(-1))
}
