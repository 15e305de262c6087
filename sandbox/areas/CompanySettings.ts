/*
 * Lets administrators keep the profile, the contacts and the support settings of their
 * organisation, and ask for its deactivation. The answers work on the organisation the call acts
 * for, not on an ID in the request. The contacts are handled by the general table code, which gets
 * their columns, rights and rules from here. A deactivation is stored as a status entry that
 * begins on the chosen day.
 */
import dayjs from 'dayjs'
import { deactivationNoticeDays, tooEarlyToDeactivate, type OrganizationContact } from '#contract/CompanySettings'
import { validateEmail } from '#contract/emails'
import type { Organization } from '#contract/Menu'
import { organizationFor } from '../accounts/views'
import { profileComplaint } from '../company/profile'
import { supportOf } from '../company/support'
import { addStatus, statusEntries } from '../data/statuses'
import { ok, refuse, type Answers } from '../server/answers'
import { actingEmployerID, actingOrganization, isAdmin, realIndividual } from '../server/who'
import { storeUpload } from '../shares/uploads'
import { records } from '../tables/records'
import { noAccess, ownOrganization, table } from '../tables/table'
import { takeOver } from '../tables/takeOver'
import { day, inZone, isDay, moment } from '../tools/dates'

/**
 * The IDs come from the position, 1 to 4, so a contact inserted in the middle renumbers those
 * after it.
 */
const contacts = records('OrganizationContactID', (): OrganizationContact[] =>
  [
    { EmployerID: 1, Name: 'Helen Marsh', Role: 'Human Resources', Email: 'people@brightwater.test', Phone: '555-0121' },
    { EmployerID: 1, Name: 'Owen Pike', Role: 'Billing', Email: 'finance@brightwater.test', Phone: '555-0134' },
    { EmployerID: 1, Name: 'Ines Duarte', Role: 'IT', Email: 'it@brightwater.test', Phone: '' },
    { EmployerID: 2, Name: 'Walt Ferris', Role: 'Benefits', Email: 'life@harbortransit.test', Phone: '555-0177' },
  ].map((contact, index) => ({ OrganizationContactID: index + 1, ...contact })),
)

/**
 * The key contains the employer acted for, so each organisation has support settings of its own.
 */
const support = supportOf((call) => `organization ${actingEmployerID(call)}`)

export const answers: Answers = {
  'CompanySettings\\Profile\\SaveOrganization'({ organization }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    // The organisation may come as an object or as JSON text, so both are brought to one form
    // first.
    const sent = typeof organization === 'string' ? (JSON.parse(organization) as Organization) : organization
    const stored = actingOrganization(call)
    const logo = storeUpload(call.files.LargeLogoPathNew, 'Organization')
    // Without an upload there is no logo either, so it takes both conditions to tell an unusable
    // file from none.
    if (call.files.LargeLogoPathNew && !logo) return refuse('Invalid logo file type provided')
    const complaint = takeOver(stored, sent, call, {
      fields: ['Organization', 'Website'],
      staffFields: ['LegalName'],
      // Staff alone may change the legal name; the complaint is worked out from the name and the
      // website.
      complaint: (saved) => profileComplaint(saved.Organization, saved.Website),
    })
    if (complaint) return refuse(complaint)
    // This waits until nothing is left to complain about, so a refused save keeps the old logo.
    // One file serves both sizes.
    if (logo) stored.LargeLogoPath = stored.SmallLogoPath = logo
    return ok(organizationFor(realIndividual(call)!, stored))
  },

  'CompanySettings\\Profile\\GetSupportSettings': support.get,
  'CompanySettings\\Profile\\SaveSupportPref': support.save,

  ...table('CRUD\\OrganizationContacts', {
    stored: contacts,
    columns: { OrganizationContactID: 'key', Name: 'text', Role: 'text', Email: 'text', Phone: 'text' },
    mayRead: isAdmin,
    mayWrite: isAdmin,
    scope: ownOrganization,
    required: ['Name'],
    // The address is optional, so just one that is filled in gets checked.
    complaint: ({ Email }) => (Email && !validateEmail(Email) ? 'Please enter a valid email' : undefined),
  }),

  'CompanySettings\\Deactivate\\RequestDeactivation'({ deactivationDate }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    // The notice counts from today by the caller's clock. With 30 days, someone for whom it is 10
    // March can choose 9 April at the earliest.
    const earliest = dayjs(inZone(moment(0), call.tz))
      .add(deactivationNoticeDays, 'day')
      .format('YYYY-MM-DD')
    // The form is checked first, because comparing as text puts dates in order just when both are
    // written YYYY-MM-DD. The earliest day itself is allowed.
    if (!isDay(deactivationDate) || deactivationDate < earliest) return refuse(tooEarlyToDeactivate)
    const EmployerID = actingEmployerID(call)
    for (const entry of statusEntries.current) {
      // Just deactivations that lie ahead are withdrawn; one that has begun stays, and so do
      // entries with another status.
      if (entry.EmployerID === EmployerID && entry.Status === 'Inactive' && entry.StatusStart > day(0)) statusEntries.remove(entry)
    }
    addStatus(EmployerID, { Status: 'Inactive', StatusStart: deactivationDate })
    return ok()
  },
}
