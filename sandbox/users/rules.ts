import { validateEmail } from '#contract/emails'
import {
  longestTexts,
  prefFor,
  requiredUnder,
  userLabels,
  youngestAge,
  type EligibilityPref,
  type UserField,
  type UserValues,
} from '#contract/ManageUsers'
import { activityFilesOf } from '../data/activityFiles'
import { companyCodesOf, prefsOf } from '../data/eligibility'
import { membersByName, membersOf, people } from '../data/people'
import { furtherRights } from '../data/permissions'
import { dayOf, genders, type Person } from '../data/person'
import { dayIn } from '../imports/reader'
import type { Call } from '../server/answers'
import { actingEmployerID, isStaff, permissionsOf } from '../server/who'
import { moment } from '../tools/dates'
import { genderNamed, groupNamed, isAdministrator, userFields, valuesOf } from './values'

export const activityFilesBeingChecked = (EmployerID: number) => activityFilesOf(EmployerID).filter((each) => each.Status === 'processing')

/** Why this call may not change the user list by hand; our staff always may. */
export function whyBlocked(call: Call) {
  if (isStaff(call)) return undefined
  const EmployerID = actingEmployerID(call)
  if (activityFilesBeingChecked(EmployerID).length) return 'Edits are blocked while an activity file is being checked.'
  const reason = prefsOf(EmployerID).find((each) => each.BlockManualEditsReason)?.BlockManualEditsReason
  return reason && `Edits are disabled, since your user list is managed via ${reason}.`
}

export const prefOf = (EmployerID: number, { FeatureSetName }: Pick<UserValues, 'FeatureSetName'>) =>
  prefFor(prefsOf(EmployerID), groupNamed(EmployerID, FeatureSetName)?.FeatureSetID)

/** What to do for somebody whose e-mail address is another's, too. */
export const enterAnother = (pref: EligibilityPref | undefined) =>
  `Please enter another email${requiredUnder(pref).Email ? '' : ', or the employee ID alone'}.`

/** Somebody with rights that the editor lacks: a partner's administrator, or one of our staff. */
export const outranks = (person: Person, editor: Person) => furtherRights(person).some((right) => !permissionsOf(editor).includes(right))

/** Whoever changes an address can have the password sent there, and an account that is closed has no rights. */
const access: UserField[] = ['Email', 'EligibilityStart', 'EligibilityEnd']
export const changedByStaff = (what: string) => `Only our staff can change the ${what.toLowerCase()} of this user.`

export const lastAdministrator = 'An organization needs an administrator without a service end date. Please make another user one first.'

/** Those of an organisation who stay its administrators until somebody changes that. */
export const lastingAdministrators = (EmployerID: number) =>
  new Set(membersOf(EmployerID).filter((each) => isAdministrator(each) && !each.EligibilityEnd))

/** Whether nobody else will administer the organisation. */
export const isLastAdministrator = (person: Person, lasting = lastingAdministrators(person.EmployerID)) =>
  isAdministrator(person) && person.IsActive && [...lasting].every((each) => each === person)

/**
 * The rules for an organisation's users, as they stand now. `editor` is who makes the changes; `newcomers` are the names of
 * those who are added in the same go, in lower case.
 */
export function userRules(EmployerID: number, editor: Person, newcomers = new Set<string>()) {
  const codes = companyCodesOf(EmployerID)
  const named = membersByName(EmployerID)
  const byEmail = new Map(people.current.map((each) => [each.Email?.toLowerCase(), each]))
  const lasting = lastingAdministrators(EmployerID)
  const latestBirth = moment(-youngestAge, 'year').slice(0, 10)

  /** What is wrong, by field. What a stored user keeps as it is passes, unless a new group asks for more. */
  return function complaints(values: UserValues, person?: Person) {
    const before = person && valuesOf(person)
    const pref = prefOf(EmployerID, values)
    const requiredOf = (user: UserValues) =>
      requiredUnder(prefOf(EmployerID, user), { isRelative: !!user.DependentOf.trim(), UniqueID: user.UniqueID })
    const required = requiredOf(values)
    const wasRequired = before ? requiredOf(before) : {}
    const isKept = (field: UserField) => !!before && (values[field]?.trim() ?? '') === (before[field] ?? '')
    // Whoever has left may have no other address than the one that their successor needs, and gets another one if they return.
    if (person?.IsActive === false) {
      const staysAway = !!values.EligibilityEnd && values.EligibilityEnd < dayOf(person)
      Object.assign(staysAway ? required : wasRequired, { Email: false })
    }
    const found = new Map<UserField, string>()
    for (const field of userFields) {
      const text = values[field]?.trim() ?? ''
      const isMissing = !text && required[field] && !(isKept(field) && wasRequired[field])
      const complaint = isMissing ? `${userLabels[field]} is required.` : !isKept(field) && wrongIn(field, text, pref, person)
      if (complaint) found.set(field, complaint)
    }
    return found
  }

  /** Whoever comes back has their account still, which must not become a successor's. */
  function wayBackOf(holder: Person, name: string, cure: string) {
    if (holder.EmployerID !== EmployerID || holder.IsActive) return undefined
    return `${name} belongs to ${holder.FullName}, who is deactivated. To bring them back, choose "Show Deactivated Users" and clear their service end date. If this is somebody else, ${cure}.`
  }

  function wrongIn(field: UserField, text: string, pref: EligibilityPref | undefined, person: Person | undefined) {
    const label = userLabels[field]
    const isOthers = (holder: Person | undefined): holder is Person => !!holder && holder !== person
    if (person && access.includes(field) && outranks(person, editor)) return changedByStaff(label)
    if (!text) return undefined
    if (text.length > (longestTexts[field] ?? Infinity)) return `${label} may have at most ${longestTexts[field]} characters.`
    switch (field) {
      case 'Email': {
        if (!validateEmail(text)) return 'Invalid Email.'
        const holder = byEmail.get(text.toLowerCase())
        return (
          isOthers(holder) &&
          (wayBackOf(holder, text, 'change or clear the email there first: it still opens that account') ??
            `Another account has the email ${text}. ${enterAnother(pref)}`)
        )
      }
      case 'UniqueID': {
        const holder = named(text)
        return (
          isOthers(holder) && (wayBackOf(holder, text, 'change the employee ID there first') ?? `Another user has the employee ID ${text}.`)
        )
      }
      case 'UniqueCompanyID':
        return pref?.RequirePayrollUniqueCompanyID && !codes.includes(text) && `Your payroll does not know the company ID ${text}.`
      case 'FeatureSetName':
        return !groupNamed(EmployerID, text) && `There is no user group ${text}.`
      case 'Gender':
        return !genderNamed(text) && `${text} is not one of the genders: ${genders.map((each) => each.Name).join(', ')}.`
      case 'DependentOf':
        return !isOthers(named(text)) && !newcomers.has(text.toLowerCase()) && `No other user has the email or employee ID ${text}.`
      case 'Phone':
        return !/^\+?(?:[ ().-]*\d){7,15}$/.test(text) && `${text} is not a phone number.`
      case 'EligibilityStart':
      case 'EligibilityEnd':
      case 'BirthDate':
        if (dayIn(text) !== text) return `${label} must be a day like 3/25/2026.`
        if (field === 'EligibilityEnd' && person) {
          if (isLastAdministrator(person, lasting)) return lastAdministrator
          lasting.delete(person)
        }
        return field === 'BirthDate' && text > latestBirth && `Users must be at least ${youngestAge} years old.`
    }
  }
}
