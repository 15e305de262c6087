/*
 * Holds the custom reports and file exports of organisations. A report is a definition with fixed
 * columns and a function that computes its rows from the members at the time it is run, so nothing
 * is stored between runs. Listing and running both go through the same lookup by organisation.
 */
import type { CustomExport, CustomExportPref, CustomReport, CustomReportPref } from '#contract/DetailReports'
import { membersOf } from '../data/people'
import { audienceGroupsOf, type Person } from '../data/person'
import { balancesOf } from '../payouts/accounts'
import { records } from '../tables/records'
import { day } from '../tools/dates'
import { unitNameOf } from './members'

interface Definition extends CustomReportPref, Pick<CustomReport, 'columns'> {
  EmployerID: number
  /**
   * Gets all members of the organisation, so each report does its own narrowing. The keys of its
   * rows must match the fields of the columns.
   */
  rowsOf(members: Person[]): CustomReport['rows']
}

const definitions: Definition[] = [
  {
    CustomReportPrefID: 1,
    EmployerID: 1,
    Name: 'Registration by Department',
    Description: 'How many of the eligible in each department have signed up.',
    columns: [
      { field: 'Department', headerName: 'Department' },
      { field: 'Eligible', headerName: 'Eligible', isNumber: true },
      { field: 'Registered', headerName: 'Registered', isNumber: true },
    ],
    rowsOf(members) {
      const eligible = members.filter((each) => each.EligibleAndActive)
      // Departments come from the eligible members alone, so one without any has no row. Somebody
      // in two audience groups is counted in both, and the rows may add up to more than the number
      // of eligible members.
      return [...new Set(eligible.flatMap(audienceGroupsOf))].map((Department) => {
        const own = eligible.filter((each) => audienceGroupsOf(each).includes(Department))
        return { Department, Eligible: own.length, Registered: own.filter((each) => each.IsRegistered).length }
      })
    },
  },
  {
    CustomReportPrefID: 2,
    EmployerID: 1,
    Name: 'Unpaid Balances',
    Description: 'What each member has earned and not yet been paid.',
    columns: [
      { field: 'Member', headerName: 'Name' },
      { field: 'Way', headerName: 'To Be Paid By' },
      { field: 'Balance', headerName: 'Balance', isNumber: true },
      { field: 'Unit', headerName: 'Unit' },
    ],
    // One row for each positive balance: a member with two kinds of balance above 0 appears twice,
    // and one with none not at all.
    rowsOf: (members) =>
      members.flatMap((member) =>
        balancesOf(member)
          .filter(({ Balance }) => Balance > 0)
          .map(({ Type, Balance }) => ({ Member: member.FullName, Way: Type, Balance, Unit: unitNameOf(member) })),
      ),
  },
]

const definitionsOf = (EmployerID: number) => definitions.filter((each) => each.EmployerID === EmployerID)

/**
 * Leaves out the columns and the row function, which a list of reports doesn't need.
 */
export const customReportPrefsOf = (EmployerID: number): CustomReportPref[] =>
  definitionsOf(EmployerID).map(({ CustomReportPrefID, Name, Description }) => ({ CustomReportPrefID, Name, Description }))

/**
 * Searches only the organisation's own definitions, so the ID of another's report gives undefined,
 * just as an unknown one does.
 */
export function runCustomReport(EmployerID: number, id: number): CustomReport | undefined {
  const report = definitionsOf(EmployerID).find((each) => each.CustomReportPrefID === id)
  return report && { columns: report.columns, rows: report.rowsOf(membersOf(EmployerID)) }
}

const roster = { Name: 'Monthly Roster', Recipients: 'people@brightwater.test' }

/** The sandbox keeps them, and produces no new exports. */
export const customExportPrefs = records('CustomExportPrefID', (): CustomExportPref[] => [
  { CustomExportPrefID: 1, EmployerID: 1, ...roster, FileNameTemplate: 'roster-{{ Date }}.csv', Schedule: 'monthly', IsActive: true },
])

/**
 * The past exports are made up on each call from three days in the past. A member without a start
 * of eligibility gets an empty text, which sorts before any date, and so is counted in all of
 * them.
 */
export const customExportsOf = (EmployerID: number): CustomExport[] =>
  (EmployerID === 1 ? [-9, -39, -70].map(day) : []).map((date) => ({
    ...roster,
    FileName: `roster-${date}.csv`,
    DateAdded: `${date} 05:00:00`,
    RowCount: membersOf(EmployerID).filter(({ EligibilityStart = '' }) => EligibilityStart <= date).length,
  }))
