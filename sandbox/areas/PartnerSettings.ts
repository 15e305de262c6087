/*
 * Lets the administrators of a partner edit its profile and support settings, list its
 * organisations and create new ones. The partner is found through the organisation that the caller
 * acts for, and the handlers written out here check the partner-admin permission before anything
 * else. Creating an organisation checks the entries, stores the organisation, adds its first
 * administrator and mails that person an invitation.
 */
import { randomBytes } from 'node:crypto'
import { validateEmail } from '#contract/emails'
import type { Partner } from '#contract/Menu'
import { newOrganizationLengths, organizationNeedsName, type ClientOrganization, type NewOrganization } from '#contract/PartnerSettings'
import { findAccount } from '../accounts/accounts'
import { profileComplaint } from '../company/profile'
import { supportOf } from '../company/support'
import { resetCodes } from '../data/codes'
import { newGroup, organizations, partners, type OrganizationRecord } from '../data/organizations'
import { addPerson, membersOf } from '../data/people'
import { orgAdmin } from '../data/permissions'
import type { Person } from '../data/person'
import { statusOf } from '../data/statuses'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { actingEmployerID, actingOrganization, isStaff, may, mayManage, realIndividual } from '../server/who'
import { sendMail } from '../shares/mails'
import { noAccess } from '../tables/table'
import { takeOver } from '../tables/takeOver'
import { idAfter } from '../tools/ids'

const invitationDays = 14

const isPartnerAdmin = (call: Call) => mayManage(call, actingEmployerID(call), 'partner-admin')
/**
 * Looked up anew at each use, so an answer after a save is built from the current record. The
 * acting organisation must belong to an existing partner.
 */
const partnerOf = (call: Call) => partners.current.find((each) => each.PartnerID === actingOrganization(call).PartnerID)!
/**
 * The key carries the partner's ID, so the settings are shared by whoever acts for that partner,
 * through whichever organisation.
 */
const support = supportOf((call) => `partner ${partnerOf(call).PartnerID}`)

/**
 * Anyone but staff gets just these three fields, after a save as well as on a plain read.
 */
function asSent(partner: Partner, call: Call): Partner {
  const { PartnerID, Name, Website } = partner
  return isStaff(call) ? partner : { PartnerID, Name, Website }
}

function rowOf({ EmployerID, Organization, Website = '' }: OrganizationRecord): ClientOrganization {
  // An organisation without a current status is shown as in set-up, with an empty start.
  const { Status, StatusStart } = statusOf(EmployerID).CurrentStatus ?? { Status: 'In set-up', StatusStart: '' }
  const members = membersOf(EmployerID).filter((each) => each.EligibleAndActive)
  // Administrators come from the eligible and active members counted beside them, so an inactive
  // one is not listed. A person without a name appears by email address.
  const Administrators = members.flatMap((each) => (may(each, 'org-admin') ? each.FullName || each.Email : [])).join(', ')
  return { EmployerID, Organization, Status, StatusStart, Members: members.length, Administrators, Website }
}

/**
 * Returns the first complaint, or undefined when the entries can be used. The entries must be
 * trimmed strings, since a name of blanks would otherwise pass.
 */
function complaintAbout(entries: Required<NewOrganization>) {
  if (!entries.name) return organizationNeedsName
  const fields = Object.keys(newOrganizationLengths) as (keyof NewOrganization)[]
  // The limit itself is allowed: with a limit of 50, 50 characters pass and 51 do not.
  if (fields.some((field) => entries[field].length > newOrganizationLengths[field])) return 'One of the entries is too long.'
  // Acting as an organisation goes through one of its people.
  if (!validateEmail(entries.email)) return 'Please enter the email address of its first administrator.'
  if (findAccount(entries.email)) return 'This email address has an account already. Please enter another one.'
}

/** The link leads to the first password, which also registers the account. */
function invite({ EmployeeID, Email, EmployerName }: Person) {
  // Ten random bytes make a code of 20 hexadecimal digits.
  const code = randomBytes(10).toString('hex').toUpperCase()
  // The code is stored before the mail goes out, so the link works on arrival. It expires after 14
  // × 86,400,000 = 1,209,600,000 milliseconds.
  resetCodes.current.push({ code, EmployeeID, expires: Date.now() + invitationDays * 86_400_000 })
  sendMail({
    to: Email,
    subject: `You are the administrator of ${EmployerName}`,
    text: `Choose a password to set up the program. The link is good for ${invitationDays} days.`,
    link: { text: 'Choose a password', path: `/login?reset=${code}&email=${encodeURIComponent(Email)}` },
  })
}

export const answers: Answers = {
  'PartnerSettings\\Profile\\GetPartner': (_, call) => (isPartnerAdmin(call) ? ok(asSent(partnerOf(call), call)) : refuse(noAccess)),

  'PartnerSettings\\Profile\\SavePartner'({ partner }, call) {
    if (!isPartnerAdmin(call)) return refuse(noAccess)
    const complaint = takeOver(partnerOf(call), partner, call, {
      fields: ['Name', 'Website'],
      staffFields: ['HasApp', 'BillPartner', 'EscrowPartner'],
      complaint: (saved) => profileComplaint(saved.Name, saved.Website),
    })
    // A complaint means refusal; otherwise the partner is read again, so the caller sees what was
    // saved.
    return complaint ? refuse(complaint) : ok(asSent(partnerOf(call), call))
  },

  'PartnerSettings\\Profile\\GetSupportSettings': support.get,
  'PartnerSettings\\Profile\\SaveSupportPref': support.save,

  'PartnerSettings\\Organizations\\GetOrganizations'(_, call) {
    if (!isPartnerAdmin(call)) return refuse(noAccess)
    const { PartnerID } = partnerOf(call)
    return ok(organizations.current.filter((each) => each.PartnerID === PartnerID).map(rowOf))
  },

  'PartnerSettings\\Organizations\\CreateOrganization'({ addOrg }, call) {
    if (!isPartnerAdmin(call)) return refuse(noAccess)
    // A missing entry becomes an empty string, so that complaintAbout can measure the length of
    // each field.
    const typed = (field: keyof NewOrganization) => addOrg[field]?.trim() ?? ''
    const entries = { name: typed('name'), firstName: typed('firstName'), lastName: typed('lastName'), email: typed('email') }
    const complaint = complaintAbout(entries)
    if (complaint) return refuse(complaint)

    const { name, firstName, lastName, email } = entries
    // Whatever can be refused has been refused by now, so a complaint leaves no half-made
    // organisation behind. The new ID is taken from the list before the record joins it.
    const EmployerID = idAfter(organizations.current, 'EmployerID')
    organizations.current.push({
      EmployerID,
      Organization: name,
      SmallLogoPath: '',
      CreatedByName: realIndividual(call)!.FullName,
      PartnerID: partnerOf(call).PartnerID,
      BrandingID: 1,
      FeatureSets: [newGroup('Everybody')],
    })
    // The permissions are copied, so a later change to this person's list does not reach the
    // shared orgAdmin list.
    invite(addPerson(email, firstName, lastName, EmployerID, { EmployeePermissionList: [...orgAdmin] }))
    return ok({ EmployerID }, { message: `${name} has been created. We have sent an invitation to ${email}.` })
  },
}
