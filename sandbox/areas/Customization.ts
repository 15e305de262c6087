/*
 * Lets staff change an organization's settings and its e-mail header, and adds this area's rules
 * to registries shared with other code. Loading the module adds a sample account and fills in
 * groupSettings, triggerGrids and triggerKinds, so those entries exist once it has been imported.
 * The update answers with the header's path, whether or not a new file came.
 */
import type { Organization } from '#contract/Menu'
import { featureSetTriggerValues } from '#contract/Triggers'
import { orgAdmin } from '../data/permissions'
import { addSamples } from '../data/samples'
import { triggerGrids, triggerKinds } from '../data/triggers'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { actingOrganization, isStaff } from '../server/who'
import { groupSettings } from '../shares/groupSettings'
import { storeUpload, wrongType } from '../shares/uploads'
import { noAccess } from '../tables/table'
import { takeOver } from '../tables/takeOver'

// The clinic's source has an e-mail domain, so its note for unknown addresses can be tried.
addSamples('Customization', (add) => void add.account('admin@larkspur.test', 'Leonie', 'Adler', 3, { EmployeePermissionList: orgAdmin }))

/**
 * The first pattern that fits wins, and the last fits every word, so the lookup can't come back
 * empty. "Woman" gives "Women", while the lookbehind sends "Human" on to the last pair, "Humans";
 * "Company" gives "Companies", but "Day" gives "Days".
 */
const endings: [singular: RegExp, plural: string][] = [
  [/(p)erson$/i, '$1eople'],
  [/(?<!hu)(m)an$/i, '$1en'],
  [/([^aeiou])y$/i, '$1ies'],
  [/(s|x|z|ch|sh|hero)$/i, '$1es'],
  [/$/, 's'],
]
const pluralOf = (word: string) => word.replace(...endings.find(([singular]) => singular.test(word))!)

groupSettings.customization = {
  fields: ['IndNameSingle'],
  staffFields: ['WelcomeEmailInky'],
  // An unchanged blank word is let through, so that a group without one can still save its other
  // settings.
  complaints: ({ Name, IndNameSingle }, { before }) =>
    IndNameSingle !== before.IndNameSingle && !IndNameSingle?.trim() ? [`${Name}: The word for a user is required.`] : [],
  afterSave(group, { before }) {
    if (group.IndNameSingle === before.IndNameSingle) return
    group.IndNameSingle = group.IndNameSingle!.trim()
    group.IndNamePlural = pluralOf(group.IndNameSingle)
  },
}

const groupIDs = (call: Call) => actingOrganization(call).FeatureSets.map((each) => each.FeatureSetID)

triggerGrids['browse-communications'] = (_, call) => groupIDs(call).map((ObjectID) => ({ ObjectName: 'FeatureSet', ObjectID }))
triggerKinds.FeatureSet = { has: (id, call) => groupIDs(call).includes(id), values: (call) => featureSetTriggerValues(groupIDs(call)) }

export const answers: Answers = {
  'Communication\\CustomizationUpdate'({ org }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const organization = actingOrganization(call)
    const sent = typeof org === 'string' ? (JSON.parse(org) as Organization) : org
    const { newEmailHeader } = call.files
    const address = storeUpload(newEmailHeader, 'Organization')
    // No address is a refusal when a file was sent, and otherwise leaves EmailHeaderPath as it is.
    // This stands before takeOver so that a file of the wrong type leaves the settings unchanged.
    if (newEmailHeader && !address) return refuse(wrongType)
    takeOver(organization, sent, call, { staffFields: ['FailedLoginNote', 'PastEligibilityLoginNote'] })
    if (address) organization.EmailHeaderPath = address
    return ok({ EmailHeaderPath: organization.EmailHeaderPath })
  },
}
