import type { Answers } from '../server/answers'
import { externalLinks } from '../data/externalLinks'
import { table } from '../tables/table'
import { isStaff } from '../server/who'

export const answers: Answers = table('CRUD\\ExternalLinks', {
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
  complaint: ({ URL, Text }) =>
    !/^https?:\/\//.test(URL) ? 'The URL must begin with "https://".' : !Text ? 'The link needs a text.' : undefined,
})
