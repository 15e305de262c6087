/*
 * Turns the rows of an uploaded user list into a plan of additions, updates and deactivations, and
 * later carries that plan out. `planRoster` stores nothing: it has the rows matched to accounts,
 * then sorts each into the plan, the errors or the rows left out. The plan names stored users by
 * ID and may wait before it is used, so `stillFits` holds it against the rules as they are then.
 * `applyRoster` checks nothing itself and counts on that having been done.
 */
import type { UploadType } from '#contract/EligibilityFiles'
import { userLabels, type UserField, type UserValues } from '#contract/ManageUsers'
import { noChanges, type PlannedChanges } from '../data/eligibilityFiles'
import { membersByName, membersOf, people, personByID } from '../data/people'
import type { Person } from '../data/person'
import { dayIn, type FileRow, type Layout } from '../imports/reader'
import { changeEnd } from '../plans/reckoning'
import { day } from '../tools/dates'
import { edit } from './edit'
import { forRelatives, isSomebodyElse, matchRows, namesIn } from './matching'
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

/**
 * Email and UniqueID share one group, since either is enough for `matchRows` to find an account.
 */
export const rosterLayout: Layout<UserField> = {
  headings: Object.fromEntries(userFields.map((field) => [field, [userLabels[field], ...(otherHeadings[field] ?? [])]])) as never,
  lesserHeadings,
  needed: [['FirstName'], ['LastName'], ['Email', 'UniqueID']],
}

/** The deactivations, but for those of administrators where the file would leave the organisation none. */
function sparing({ updates, deactivations }: PlannedChanges, EmployerID: number) {
  // Any new end counts as leaving, even a distant one, as a lasting administrator has none. An
  // update that clears the end holds an empty text and doesn't count.
  const leaving = new Set([...deactivations, ...updates.flatMap(({ EmployeeID, changes }) => (changes.EligibilityEnd ? EmployeeID : []))])
  const leavesOne = [...lastingAdministrators(EmployerID)].some((each) => !leaving.has(each.EmployeeID))
  // Spares all administrators, not just one: if 4 and 9 are the only ones and the file lacks 4, 9
  // and 12, just 12 is deactivated.
  return leavesOne ? deactivations : deactivations.filter((id) => !isAdministrator(personByID(id)!))
}

/** What a file's rows would change. An empty cell leaves what is stored, but who is listed without an end has not left. */
export function planRoster(fileRows: FileRow<UserField>[], uploadType: UploadType, EmployerID: number, editor: Person) {
  const isFull = uploadType === 'replaceUsers'
  const { rows, newcomers, personNamed } = matchRows(fileRows, EmployerID, isFull)
  const complaints = userRules(EmployerID, editor, new Set(newcomers))
  const blank = blankUser(EmployerID)
  const planned = noChanges()
  const errors: string[] = []
  /** Whose account a row means may be unclear, or at another employer: that is no reason to keep the others from coming in. */
  const leftOut: string[] = []
  // Empty addresses are dropped, or else every row without an email would seem to belong to
  // another employer.
  const elsewhere = new Set(people.current.flatMap((each) => (each.EmployerID === EmployerID ? [] : each.Email?.toLowerCase() || [])))
  const isElsewhere = ({ Email = '' }: Partial<UserValues>) => elsewhere.has(Email.toLowerCase())
  // Gathered before the loop, because a relative's row may stand above that of the employee it
  // depends on.
  const withoutAccount = new Set(
    rows.flatMap(({ values, person, doubt }) => (doubt || (isElsewhere(values) && !person) ? namesIn(values) : [])),
  )
  /** The first row that names a user, or holds a name. */
  const firstRows = new Map<Person | string, FileRow<UserField>>()

  for (const row of rows) {
    const { line, values: cells, person, doubt } = row
    // The person is a mark too: if row 2 has just somebody's email and row 5 just their ID, the
    // rows share no name but still collide.
    const marks = [...namesIn(cells), ...(person ? [person] : [])]
    const earlier = marks.map((mark) => firstRows.get(mark)).find(Boolean)
    if (earlier) {
      errors.push(`Row ${line}: ${whyTwice(cells, earlier)}`)
      continue
    }
    // Comes before the doubt is looked at, so that a doubtful row still counts as listing its user
    // and a repetition of it is still found.
    for (const mark of marks) firstRows.set(mark, row)
    if (doubt) {
      leftOut.push(`Row ${line}: ${doubt.why}`)
      continue
    }

    // Later parts win: what is stored, then no end for a deactivated user, then the row's own
    // cells. So an end in the row holds, while an active user's stored end stays if the cell is
    // empty. For somebody who outranks the editor the end isn't cleared, as that would be a
    // complaint and stop the whole file.
    const values = {
      ...(person ? valuesOf(person) : blank),
      ...(person?.IsActive === false && !outranks(person, editor) && { EligibilityEnd: '' }),
      ...asStored(cells, person),
    }
    const isWithout = withoutAccount.has((cells.DependentOf ?? '').toLowerCase())
    const found = isWithout ? ['The employee under "Dependent Of" is left out.'] : [...complaints(values, person).values()]
    const isLeftOut = isWithout || isElsewhere(values)
    // The same complaint only explains a row that is left out, but stops the whole file for any
    // other.
    for (const complaint of found) (isLeftOut ? leftOut : errors).push(`Row ${line}: ${complaint}`)
    if (isLeftOut) continue
    const changes = person && changesTo(person, values)
    if (!person) planned.additions.push(values)
    else if (Object.keys(changes!).length) planned.updates.push({ EmployeeID: person.EmployeeID, changes: changes! })
  }
  // Also keeps an empty full roster from making every active member look unlisted.
  if (!firstRows.size) errors.push('No employee could be read from this file.')
  if (isFull) {
    const members = membersOf(EmployerID)
    const relatives = rows.filter(({ values, person }) => values.DependentOf || person?.DependentOfID)
    const hasFamilies = relatives.some(({ values, person }) => !values.UniqueID && !person?.UniqueID)
    // Many rosters have the employees alone, among them a spouse who was hired: their families stay with them.
    const listsLike = (each: Person) => (each.UniqueID ? relatives.length > 0 : hasFamilies)
    // A doubtful row may mean any of these, so none of them is deactivated for being missing.
    const unclear = new Set(rows.flatMap(({ doubt }) => doubt?.about ?? []))
    const isListed = (person: Person | undefined) => !!person && (firstRows.has(person) || unclear.has(person))
    // If a file has employees alone, `relatives` is empty and `listsLike` is false for everybody:
    // a child stays if the employee it depends on is listed, and goes if not.
    const stays = (each: Person) => isListed(each) || (!listsLike(each) && isListed(personByID(each.DependentOfID)))
    const unlisted = members.filter((each) => each.IsActive && !stays(each) && !outranks(each, editor))
    planned.deactivations = unlisted.map((each) => each.EmployeeID)
    // Needs the full list stored in the plan first, since `sparing` weighs it together with the
    // ends among the updates.
    planned.deactivations = sparing(planned, EmployerID)
  }
  // It's all or nothing: with three additions, one error and two rows left out, the plan is empty
  // and `errors` has three messages.
  return errors.length ? { planned: noChanges(), errors: [...errors, ...leftOut], leftOut: [] } : { planned, errors, leftOut }

  function whyTwice(cells: Partial<UserValues>, { line, values }: FileRow<UserField>) {
    const { Email, UniqueID, FirstName } = cells
    if (Email && isSomebodyElse(cells, values))
      return `The email ${Email} belongs to the user in row ${line}. ${enterAnother(prefOf(EmployerID, { ...blank, ...cells }))}`
    // Two rows with one ID get past `isSomebodyElse`. If address and first name both differ, it's
    // probably a relative listed under the employee's ID, and otherwise a repetition.
    return Email && UniqueID && !isSame(Email, values.Email) && !isSame(FirstName, values.FirstName)
      ? `The employee ID ${UniqueID} belongs to the user in row ${line}. ${forRelatives}`
      : `This user already stands in row ${line}.`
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
      DependentOf: (text) => nameOf(personNamed(text)),
      Gender: (text) => genderNamed(text)?.Name,
    }
    // Text without a known counterpart stays as written, so that a complaint can quote an unknown
    // group, and a "Dependent Of" can still be found among the newcomers.
    return Object.fromEntries(Object.entries(cells).map(([field, text]) => [field, spellings[field as UserField]?.(text) || text]))
  }
}

/** Edits by hand since the check may have taken an address or an ID. */
export function stillFits(planned: PlannedChanges, EmployerID: number, editor: Person) {
  const { additions, updates, deactivations } = planned
  const complaints = userRules(EmployerID, editor, new Set(additions.flatMap(namesIn)))
  // The changes are laid over what is stored now, not over what was stored when the plan was made.
  const fits = (person: Person, changes: Partial<UserValues>) => !complaints({ ...valuesOf(person), ...changes }, person).size
  // If `sparing` would now hold back an administrator, the lengths differ and the plan no longer
  // fits.
  return (
    sparing(planned, EmployerID).length === deactivations.length &&
    additions.every((values) => !complaints(values).size) &&
    updates.every(({ EmployeeID, changes }) => fits(personByID(EmployeeID)!, changes))
  )
}

export function applyRoster({ additions, updates, deactivations }: PlannedChanges, EmployerID: number, editor: Person) {
  // All stand before any is made another's dependent.
  const added = additions.map((values) => addUser(EmployerID, values))
  // Fetched once the newcomers exist, so that additions and updates alike can name them under
  // "Dependent Of".
  const named = membersByName(EmployerID)
  added.forEach((person, index) => change(person, additions[index]!, named))
  added.forEach(sendWelcome)
  for (const { EmployeeID, changes } of updates) edit(personByID(EmployeeID)!, changes, named, editor)
  // Who is listed no more has left before today.
  for (const EmployeeID of deactivations) changeEnd(personByID(EmployeeID)!, day(-1))
}
