/*
 * Lists and saves the groups of the organisation acted for, for administrators. The pages in
 * groupSettings decide which fields can change, what is complained about and what follows a save.
 * A save works on edited copies, collects the complaints of all pages and writes to the stored
 * groups only if there are none, so a refused save changes nothing.
 */
import { billingFlags } from '#contract/FeatureSets'
import type { FeatureSet } from '#contract/Menu'
import { membersOf } from '../data/people'
import { keepWorth } from '../payouts/worth'
import { groupsAsSent } from '../products/groups'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { actingOrganization, isAdmin, isStaff } from '../server/who'
import { groupSettings } from '../shares/groupSettings'
import { noAccess } from '../tables/table'
import { takeOver } from '../tables/takeOver'

const listOf = (call: Call) => ({ FeatureSets: groupsAsSent(actingOrganization(call)) })

/** A copy of the stored group, with what this call may change of it. */
function edited(stored: FeatureSet, sent: FeatureSet, call: Call) {
  const group = { ...stored }
  // Once a group is archived, only staff can still change all of a page's fields; others are left
  // with those in evenIfArchived.
  const isLocked = stored.IsArchived && !isStaff(call)
  for (const { fields, evenIfArchived, staffFields } of Object.values(groupSettings)) {
    takeOver(group, sent, call, { fields: isLocked ? evenIfArchived : fields, staffFields })
  }
  return group
}

export const answers: Answers = {
  'CompanySettings\\Products\\GetOrganizationFeatureSets': (_, call) => (isAdmin(call) ? ok(listOf(call)) : refuse(noAccess)),

  'CompanySettings\\Products\\SaveOrganizationFeatureSets'({ featuresets, billing = {} }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const organization = actingOrganization(call)!
    const pages = Object.values(groupSettings)
    // Goes by the stored groups, so an ID from elsewhere is ignored and a group that was not sent
    // is left alone. `before` is a copy because the stored object is overwritten later.
    const saves = organization.FeatureSets.flatMap((stored) => {
      const sent = featuresets.find((each) => each.FeatureSetID === stored.FeatureSetID)
      return sent ? [{ stored, before: { ...stored }, sent, group: edited(stored, sent, call) }] : []
    })

    // The organisation as it would be after the save, so that a page can check a group against the
    // others in their new state.
    const all = organization.FeatureSets.map((stored) => saves.find((save) => save.stored === stored)?.group ?? stored)
    const complaints = saves.flatMap(({ group, before, sent }) =>
      pages.flatMap((page) => page.complaints?.(group, { all, before, sent, call }) ?? []),
    )
    // A complaint that several groups share is told once.
    if (complaints.length) return refuse([...new Set(complaints)].join('\n'))

    keepWorth(membersOf(organization.EmployerID), () => {
      // All groups are written before the first afterSave runs, so none of these steps meets a
      // group that is still in its old state.
      for (const { stored, group } of saves) Object.assign(stored, group)
      for (const { stored, before, sent } of saves) for (const page of pages) page.afterSave?.(stored, { before, sent, call })
    })
    // Passed as staff fields only, so billing flags sent by other administrators have no effect.
    takeOver(organization, billing, call, { staffFields: billingFlags })
    return ok(listOf(call))
  },
}
