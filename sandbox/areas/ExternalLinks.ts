/*
 * Serves the external links, which only staff may read and write. One table definition is used in
 * two ways: as it stands for all links, and with a scope for the action browse-links, which leaves
 * those that fit the organisation acted for.
 */
import type { ExternalLinkRow } from '#contract/Crud'
import type { Answers, Call } from '../server/answers'
import { externalLinks } from '../data/externalLinks'
import { answerOf, table, type Table } from '../tables/table'
import { actingEmployerID, actingOrganization, isStaff } from '../server/who'

const links: Table<ExternalLinkRow> = {
  stored: externalLinks,
  columns: {
    ExternalLinkID: 'key',
    URL: 'text',
    Text: 'text',
    InWebapp: 'flag',
    InMobileapp: 'flag',
    SortOrder: 'number',
    PartnerID: 'number',
    EmployerID: 'number',
    FeatureSetID: 'number',
    DateAdded: 'stamp',
    DateModified: 'stamp',
  },
  mayRead: isStaff,
  mayWrite: isStaff,
  // Without any of the three it would stand in the menus of all organisations.
  defaults: (call, sent) => (sent.PartnerID || sent.EmployerID || sent.FeatureSetID ? {} : { EmployerID: actingEmployerID(call) }),
  complaint: ({ URL, Text }) =>
    !/^https?:\/\//.test(URL) ? 'The URL must begin with "https://".' : !Text ? 'The link needs a text.' : undefined,
}

/** Those that some member of the organisation acted for gets. */
function ofOrganization(call: Call) {
  const { PartnerID, EmployerID, FeatureSets } = actingOrganization(call)
  // A link without a PartnerID or EmployerID fits any, because the organisation's own value stands
  // in and equals itself. The feature set has to be null or one of the organisation's groups.
  return (link: ExternalLinkRow) =>
    (link.PartnerID ?? PartnerID) === PartnerID &&
    (link.EmployerID ?? EmployerID) === EmployerID &&
    (link.FeatureSetID === null || FeatureSets.some((each) => each.FeatureSetID === link.FeatureSetID))
}

/**
 * Built once on loading, whereas the scoped table is put together for each call.
 */
const ofAll = table('CRUD\\ExternalLinks', links)['CRUD\\ExternalLinks']!

export const answers: Answers = {
  'CRUD\\ExternalLinks': (params, call) =>
    params.action === 'browse-links' ? answerOf({ ...links, scope: ofOrganization })(params, call) : ofAll(params, call),
}
