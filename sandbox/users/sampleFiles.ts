/*
 * Registers four sample files for trying out the upload of users: a good one, a full roster, a
 * faulty one and one that is too long. Each gives its rows through a function, so the roster can
 * be drawn from the stored users.
 */
import { membersOf } from '../data/people'
import { addSampleFile } from '../imports/downloads'
import { mostRows } from '../imports/reader'

const headers = ['First Name', 'Last Name', 'Email', 'Employee ID', 'Phone', 'Shoe Size']
const newcomer = ['Ida', 'Brandvold', 'ida.brandvold@example.com', 'BW-2001', '503-555-0142', 8]

addSampleFile('employees.csv', 'a new user and a change to member@, for admin@ to hand in', () => ({
  headers,
  rows: [newcomer, ['Maya', 'Lindqvist-Holm', 'member@example.com', 'BW-1001', '503-555-0117', 7]],
}))
// Four headings for the four values that each row has.
addSampleFile('employees-roster.csv', "all of admin@'s users but member@, to be handed in as a full roster", () => ({
  headers: headers.slice(0, 4),
  rows: membersOf(1)
    .filter(({ IsActive, Email }) => IsActive && Email !== 'member@example.com')
    .map(({ FirstName, LastName, Email, UniqueID }) => [FirstName, LastName, Email, UniqueID]),
}))
// The repeated row alone is an error in `planRoster`, which empties the whole plan.
addSampleFile('employees-faulty.csv', 'a user twice, a missing name, the address of another account', () => ({
  headers,
  rows: [newcomer, newcomer, ['Bo', '', 'bo@example.com'], ['Hugo', 'Marsh', 'sso@harbortransit.test']],
}))
// Exceeds the limit by a single row.
addSampleFile('employees-too-large.csv', 'more rows than can be read in time', () => ({
  headers,
  rows: Array(mostRows + 1).fill(newcomer),
}))
