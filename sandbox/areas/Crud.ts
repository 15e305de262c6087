/*
 * Serves staff the tables of external links and employee web events, and adds a people search and
 * a check of one edited field. Each table is described by its columns and permissions, and the
 * entries made by table are spread into the same object as the two handlers written out here. The
 * links have a stored list and mayWrite; the web events come as plain rows without either.
 */
import { ok, type Answers } from '../server/answers'
import { externalLinks } from '../data/externalLinks'
import { people } from '../data/people'
import { webEvents } from '../data/webEvents'
import { table } from '../tables/table'
import { isStaff } from '../server/who'

export const answers: Answers = {
  ...table('CRUD\\ExternalLinks', {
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
    stored: externalLinks,
    complaint: ({ URL, Text }) =>
      !/^https?:\/\//.test(URL) ? 'The URL must begin with "https://".' : !Text ? 'The link needs a text.' : undefined,
  }),

  ...table('CRUD\\EmployeeWebEvents', {
    columns: {
      EmployeeWebEventID: 'key',
      EmployeeID: 'number',
      EventType: 'text',
      EmployeeMobileDeviceID: 'number',
      EmployeeWebDeviceID: 'number',
      DateModified: 'stamp',
      DateAdded: 'stamp',
    },
    mayRead: isStaff,
    rows: webEvents,
  }),

  'Samples\\FindPeople': ({ searchText }) =>
    ok(people.current.filter(({ FullName }) => searchText.split(' ').every((word) => FullName?.toLowerCase().includes(word)))),

  'ManageUsers\\EditUserValidator': ({ value, field }) => {
    const text = decodeURIComponent(value)
    const valid = field === 'Email' ? /^\S+@\S+\.\S+$/.test(text) : !!text.trim()
    return { success: valid, message: valid ? undefined : 'This value is not allowed.' }
  },
}
