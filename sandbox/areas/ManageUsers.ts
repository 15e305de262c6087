/*
 * Answers the requests of the page where administrators manage their organization's users.
 * Requests are limited to the organization the caller is acting for, while rights are judged by
 * who the caller really is. A new user and a saved row go through the same rules before anything
 * is changed, and only then are the values, the administrator's right and the invitation dealt
 * with, in that order. Reads, edits and the notes after a save run through one table, which the
 * handler for `CRUD\Users` wraps.
 */
import type { Task } from '#contract/Dashboard'
import { prefFor, userLabels, type NewUser, type UserField, type UserRow, type UserValues } from '#contract/ManageUsers'
import { summaryOf as activitySummary } from '../data/activityFiles'
import { companyCodesOf, prefsOf } from '../data/eligibility'
import { eligibilityFilesOf, isExpired, summaryOf } from '../data/eligibilityFiles'
import { activeGroupsOf } from '../data/organizations'
import { membersByName, membersOf, personByID } from '../data/people'
import { genders, type Person } from '../data/person'
import { openingOf } from '../data/recipients'
import { csvFile } from '../imports/downloads'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { actingEmployerID, actingOrganization, isAdmin, isStaff, realIndividual } from '../server/who'
import { noAccess, table } from '../tables/table'
import { escapeHtml } from '../tools/escapeHtml'
import { edit } from '../users/edit'
import { familyStaying } from '../users/family'
import {
  activityFilesBeingChecked,
  changedByStaff,
  isLastAdministrator,
  lastAdministrator,
  outranks,
  userRules,
  whyBlocked,
} from '../users/rules'
import { sendWelcome } from '../users/welcome'
import { addUser, blankUser, change, changesTo, nameOf, rowOf, setAdmin, userFields, valuesOf } from '../users/values'

/**
 * Takes the real person behind the call, so staff who act in an administrator's place are judged
 * as staff.
 */
const rulesFor = (call: Call) => userRules(actingEmployerID(call), realIndividual(call)!)
/**
 * Gives undefined for an unknown ID and also for somebody in another organization, so an ID sent
 * by the page can't reach beyond the caller's own.
 */
const memberOf = (call: Call, id: number | undefined) => [personByID(id)].find((each) => each?.EmployerID === actingEmployerID(call))

/** The page shows messages as markup. */
const together = (complaints: Map<UserField, string>) => escapeHtml([...complaints.values()].join(' ')) || undefined

/** The files that wait for an approval, and the newest one if it failed. */
function tasksOf(EmployerID: number) {
  // Files come newest first, so an age of 0 is the latest upload. An older failure isn't shown any
  // more, as a later upload has followed it.
  return eligibilityFilesOf(EmployerID).flatMap((file, age): Task[] => {
    const { additions, updates, deactivations } = file.planned
    const isReady = additions.length + updates.length + deactivations.length > 0 && !file.IsApproved && !isExpired(file)
    const hasFailed = file.Status === 'failed' && !file.IsWithSupport && age === 0
    if (!isReady && !hasFailed) return []
    const Title = isReady ? 'An eligibility file is ready for review' : 'An eligibility file has errors'
    const Description = escapeHtml(`${file.Uploader} uploaded ${file.FileName}.`)
    return [{ TaskID: file.EligibilityFileID, LinkedID: file.EligibilityFileID, Title, Description, CallToAction: 'Review' }]
  })
}

/**
 * Turns the form into the text values that the rules and `change` work with. IDs of group, gender
 * and employee become names, and whatever is missing or null becomes an empty string.
 */
function valuesIn({ FeatureSetID, selectedTags, DependentOfIndividual, Gender, ...user }: NewUser, call: Call): UserValues {
  const groups = activeGroupsOf(actingOrganization(call))
  // With a single group there is nothing to choose, so the ID sent is ignored. With several, an ID
  // that isn't active finds nothing, the name stays blank and the rules ask for a group.
  const group = groups.length > 1 ? groups.find((each) => each.FeatureSetID === FeatureSetID) : groups[0]
  const sent: Partial<Record<UserField, string | null>> = {
    ...user,
    FeatureSetName: group?.Name,
    Tags: selectedTags.join(),
    DependentOf: DependentOfIndividual && (nameOf(memberOf(call, DependentOfIndividual.EmployeeID)) || DependentOfIndividual.FullName),
    Gender: genders.find((each) => each.GenderID === Gender)?.Name,
  }
  // Only the known fields pass. The administrator's right is not among them and is set on its own
  // by `setAdmin`.
  return Object.fromEntries(userFields.map((field) => [field, String(sent[field] ?? '')])) as Record<UserField, string>
}

/** A family's accounts don't close with the employee's. */
function stayingWith({ EmployerID, EmployeeID, EligibilityEnd }: Person) {
  // Goes by the end date the person has now, so it must be called after the save. Names are
  // escaped because the message is shown as markup.
  const names = familyStaying(EmployerID, new Map([[EmployeeID, EligibilityEnd]])).map(({ FullName }) => FullName)
  return names.length
    ? ` Their family stays active: ${escapeHtml(names.join(', '))}. To end that, enter a service end date there, too.`
    : ''
}

const users = table('CRUD\\Users', {
  columns: {
    EmployeeID: 'key',
    ...Object.fromEntries(userFields.map((field) => [field, 'text'])),
    ...{ EligibilityStart: 'date', EligibilityEnd: 'date', BirthDate: 'date', Admin: 'flag', IsActive: 'shown', BounceDetected: 'shown' },
  },
  headings: userLabels,
  mayRead: isAdmin,
  // Rows can only be edited here. New users come in through `AddUser`, which also invites them.
  mayWrite: (call, action) => isAdmin(call) && action === 'edit',
  rows: (call, { activeOnly, bouncedOnly }) =>
    membersOf(actingEmployerID(call))
      .filter((each) => (!activeOnly || each.IsActive) && (!bouncedOnly || each.BounceDetected))
      .map(rowOf),
  // The first complaint wins, and undefined lets the save go on. Changes of the administrator's
  // right are checked here, because the rules for the fields don't see it.
  complaint(row, call, before) {
    const person = personByID(before!.EmployeeID)!
    if (row.Admin !== before!.Admin && outranks(person, realIndividual(call)!)) return changedByStaff('permissions')
    if (before!.Admin && !row.Admin && isLastAdministrator(person)) return lastAdministrator
    return escapeHtml(whyBlocked(call) ?? '') || together(rulesFor(call)(row, person))
  },
  save(row, call, before) {
    const person = personByID(before!.EmployeeID)!
    setAdmin(person, row.Admin)
    // `changesTo` compares the row with what is stored, so only fields that really differ are
    // passed on.
    edit(person, changesTo(person, row), membersByName(person.EmployerID), realIndividual(call)!)
    // Who no longer sets the program up hears of its start like everybody else.
    if (before!.Admin && !row.Admin && openingOf(person) === 'later') sendWelcome(person)
    return rowOf(person)
  },
})['CRUD\\Users']!

export const answers: Answers = {
  'ManageUsers\\GetManageUsersData'(_, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const EmployerID = actingEmployerID(call)
    const prefs = prefsOf(EmployerID)
    // Any one preference with a reason is enough to block manual edits, and it is also the one the
    // page gets to show.
    const blocking = prefs.find((each) => each.BlockManualEditsReason)
    const beingChecked = activityFilesBeingChecked(EmployerID)
    // The newest file that was applied, since the list starts with the latest.
    const lastUpload = eligibilityFilesOf(EmployerID).find((each) => each.IsApplied)
    const groups = activeGroupsOf(actingOrganization(call))
    const data = {
      BlockEdits: !!blocking || beingChecked.length > 0,
      IsIntegration: prefs.some((each) => each.IntegrationName),
      BlockHistory: prefs.some((each) => each.BlockHistory),
      EligibilityPref: blocking ?? prefFor(prefs, null),
      EligibilityPrefs: prefs,
      ActivityFilesInProcess: beingChecked.map(activitySummary),
      foundLastUpload: !!lastUpload,
      UploadNotifications: tasksOf(EmployerID),
      Bounced: membersOf(EmployerID).filter((each) => each.BounceDetected).length,
      CompanyCodes: companyCodesOf(EmployerID),
      ShowFeats: groups.length > 1,
      FeatureSetsActive: groups.map(({ FeatureSetID, Name = '' }) => ({ FeatureSetID, Name })),
      Genders: genders,
    }
    return ok({ data, lastUpload: lastUpload && summaryOf(lastUpload) })
  },

  async 'CRUD\\Users'(params, call) {
    // Only an edit has a body. For a mere read there is no person, and the table's reply goes back
    // as it is.
    const person = 'body' in params ? personByID((params.body as UserRow).EmployeeID) : undefined
    // Must be read before the save, which changes this same object. Afterwards there would be
    // nothing to compare with, and the note on the family could not be limited to a changed end
    // date.
    const endBefore = person?.EligibilityEnd
    const reply = await users(params, call)
    if (!reply.success || !person) return reply
    const isEnding = person.EligibilityEnd !== endBefore
    return { ...reply, message: `The user has been updated.${isEnding ? stayingWith(person) : ''}`, UpdateBadgeCount: true }
  },

  'ManageUsers\\EditUserValidator'({ ind, value, field }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const person = memberOf(call, (ind as { EmployeeID?: number }).EmployeeID)
    // The form for a new user has no person yet, so a blank one stands in. The typed value is laid
    // over the other fields, because a rule may depend on more than one of them.
    const values = { ...(person ? valuesOf(person) : blankUser(actingEmployerID(call))), [field]: decodeURIComponent(value) }
    // The other fields may have complaints as well, but only the one being typed is reported.
    const complaint = rulesFor(call)(values, person).get(field as UserField)
    return complaint ? refuse(escapeHtml(complaint)) : ok()
  },

  'ManageUsers\\AddUser'({ newUser }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const values = valuesIn(newUser, call)
    // Checked before anything is created, so a refused form leaves no half-made user behind.
    const complaint = escapeHtml(whyBlocked(call) ?? '') || together(rulesFor(call)(values))
    if (complaint) return refuse(complaint)
    const person = addUser(actingEmployerID(call), values)
    change(person, values, membersByName(person.EmployerID))
    // Has to come before the welcome, since administrators are invited during the set-up while
    // others wait for the go-live.
    setAdmin(person, newUser.Admin === true)
    sendWelcome(person)
    return ok({ EmployeeID: person.EmployeeID }, { message: `${escapeHtml(person.FullName)} has been added.` })
  },

  'ManageUsers\\ExportAllUsers'(_, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    // Uses the labels that the upload knows as headings, so the download can be handed in again
    // and changes nothing.
    const headers = [...userFields.map((field) => userLabels[field]), 'Administrator']
    const rows = membersOf(actingEmployerID(call))
      .map(rowOf)
      .map((row) => [...userFields.map((field) => row[field]), row.Admin ? 'Yes' : 'No'])
    return ok({}, { body: { ...csvFile({ headers, rows }), filename: 'Kestrova Users.csv' } })
  },

  'ManageUsers\\ClearBouncedEmails'(_, call) {
    // Reserved for staff. An administrator sees how many addresses have bounced but can't clear
    // the marks.
    if (!isStaff(call)) return refuse(noAccess)
    for (const member of membersOf(actingEmployerID(call))) delete member.BounceDetected
    return ok({}, { UpdateBadgeCount: true })
  },
}
