/*
 * Lets staff keep an organization's eligibility preferences, its employer groups and the mapping
 * from its endpoint's field names to user fields. The first two are stored tables with their own
 * checks, while the mapping is kept whole, one per employer. TestSync brings them together: it
 * takes the integration from a preference, reads the endpoint's records through the mapping and
 * returns a preview without storing anything.
 */
import { mappedFields, requirementFlags, unmappedIn } from '#contract/ManageUsers'
import { eligibilityPrefs, endpointRecords, fieldMappings, prefsOf } from '../data/eligibility'
import { employerGroups } from '../data/employerGroups'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { actingEmployerID, actingOrganization, isStaff } from '../server/who'
import { noAccess, ownOrganization, table } from '../tables/table'
import { escapeHtml } from '../tools/escapeHtml'

const staffsOwn = { mayRead: isStaff, mayWrite: isStaff, scope: ownOrganization }

const recordsFor = (call: Call) => endpointRecords.current.get(actingEmployerID(call))
/**
 * An employer that has saved nothing still gets an empty Tags list, so callers can read Tags
 * without a check.
 */
const mappingsFor = (call: Call) => fieldMappings.current.get(actingEmployerID(call)) ?? { Tags: [] }
/**
 * Records needn't share the same fields, so this is the union of their keys: records with a, b and
 * with b, c give a, b, c. No records at all give an empty list.
 */
const namesIn = (records: object[] = []) => [...new Set(records.flatMap(Object.keys))].sort()

export const answers: Answers = {
  ...table('CRUD\\CustomerEligibilityPrefs', {
    ...staffsOwn,
    stored: eligibilityPrefs,
    columns: {
      CustomerEligibilityPrefID: 'key',
      FeatureSetID: 'number',
      ...Object.fromEntries(requirementFlags.map((flag) => [flag, 'flag'])),
      BlockManualEditsReason: 'text',
      BlockHistory: 'flag',
      IntegrationName: 'text',
    },
    complaint({ FeatureSetID, EmployerID }, call, before) {
      // Null stands for all user groups and needs no lookup.
      if (FeatureSetID !== null && !actingOrganization(call).FeatureSets.some((each) => each.FeatureSetID === FeatureSetID))
        return 'This organization has no such user group.'
      // Allows one preference per user group, with null counting as a group of its own. The record
      // being edited is skipped, or it would be refused as its own duplicate.
      if (prefsOf(EmployerID).some((each) => each !== before && each.FeatureSetID === FeatureSetID))
        return `There already is a preference for ${FeatureSetID === null ? 'all user groups' : 'this user group'}.`
    },
  }),

  ...table('CRUD\\EmployerGroups', {
    ...staffsOwn,
    // Plans name these groups, so they are archived instead.
    mayWrite: (call, action) => isStaff(call) && action !== 'delete',
    stored: employerGroups,
    columns: { EmployerGroupID: 'key', GroupName: 'text', ParentNoun: 'text', ApprovalVerbPast: 'text', IsArchived: 'flag' },
    required: ['GroupName', 'ParentNoun', 'ApprovalVerbPast'],
  }),

  'ManageUsers\\TestSync'({ customerEligibilityPrefID }, call) {
    const pref = eligibilityPrefs.find(customerEligibilityPrefID)
    // An unknown ID leaves pref undefined, which matches no employer and gets the same refusal as
    // somebody else's preference.
    if (!isStaff(call) || pref?.EmployerID !== actingEmployerID(call)) return refuse(noAccess)
    if (!pref.IntegrationName) return refuse('This preference names no integration.')
    const integration = { Name: pref.IntegrationName }
    // The message may quote a mapped name just as it was typed, so it is escaped.
    const failed = (message: string) => ({ ...refuse(escapeHtml(message)), payload: { integration } })
    const records = recordsFor(call)
    if (!records) return failed('Its endpoint does not answer.')

    const mappings = mappingsFor(call)
    // SaveCustomFields stores an empty string for a field without a mapping, and such fields are
    // left out of the preview.
    const fields = mappedFields.filter(({ field }) => mappings[field])
    // Finds the first mapped name that occurs in none of the records. If the endpoint answers with
    // an empty list, that is simply the first mapped name.
    const unknown = [...fields.map(({ field }) => mappings[field]!), ...mappings.Tags].find((name) => !namesIn(records).includes(name))
    if (unknown) return failed(`Its records have no field "${unknown}".`)
    // The cells must keep the order of Headers below: the mapped fields, then all tags joined in
    // one cell.
    const previewUsers = records.map((record) => [
      ...fields.map(({ field }) => record[mappings[field]!] ?? ''),
      mappings.Tags.map((name) => record[name]).join(', '),
    ])
    const message = `The sync would bring in <strong>${records.length}</strong> users. Nothing was changed.`
    return ok({ integration, Headers: [...fields.map(({ label }) => label), 'Tags'], previewUsers }, { message })
  },

  'ManageUsers\\GetCustomFields': (_, call) =>
    isStaff(call) ? ok({ availableCustomFields: namesIn(recordsFor(call)), fieldMappings: mappingsFor(call) }) : refuse(noAccess),

  'ManageUsers\\SaveCustomFields'({ fieldMappings: sent }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const [missing] = unmappedIn(sent)
    if (missing) return refuse(`${missing.label} is required.`)
    // Built from mappedFields, so other keys in the request are dropped. Names are trimmed, and a
    // missing one becomes an empty string.
    const names = Object.fromEntries(mappedFields.map(({ field }) => [field, sent[field]?.trim() ?? '']))
    fieldMappings.current.set(actingEmployerID(call), { ...names, Tags: sent.Tags.map(String) })
    return ok()
  },
}
