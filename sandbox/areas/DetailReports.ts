/*
 * Answers the report pages on approvals, members' settings and usage, requirements and custom
 * reports, and serves the table of custom export preferences. Plain lists go through listReport,
 * which passes on the employer's ID, while reports over a period go through filteredReport, which
 * hands over the filter, the members and the call's time zone. A single requirement or custom
 * report is looked up with the acting employer's ID.
 */
import type { IndividualUsageFilter } from '#contract/DetailReports'
import { validateEmailsCSV } from '#contract/emails'
import type { ReportFilter } from '#contract/Reports'
import { forAdmins } from '../billing/checks'
import { constants } from '../data/constants'
import { membersOf } from '../data/people'
import { pastApprovals, pendingApprovals } from '../reports/approvals'
import { customExportPrefs, customExportsOf, customReportPrefsOf, runCustomReport } from '../reports/custom'
import { filteredReport, listReport } from '../reports/filter'
import { individualUsage, settingsRow, usageRefusal } from '../reports/members'
import { requirementReport, requirementRow, requirementsOf } from '../reports/requirements'
import { ok, refuse, type Answers } from '../server/answers'
import { actingEmployerID, isStaff } from '../server/who'
import { ownOrganization, table } from '../tables/table'

/**
 * The usage form names its dates reportStart and reportEnd; the answer below copies them to start
 * and end for the shared filter. usageRefusal goes first, so individualUsage gets a form that has
 * passed it.
 */
const usageReport = filteredReport((filter: IndividualUsageFilter & ReportFilter, members, { tz }) => {
  const refusal = usageRefusal(filter)
  return refusal ? refuse(refusal) : ok(individualUsage(filter, members, tz))
})

export const answers: Answers = {
  'Reports\\GetPendingApprovals': listReport(pendingApprovals),
  'Reports\\GetApprovals': filteredReport((filter, members, { tz }) => ok(pastApprovals(filter, members, tz))),

  'Reports\\GetIndividualSettings': listReport((EmployerID) => membersOf(EmployerID).map(settingsRow)),
  'Reports\\GetIndividualUsage': (form, call) =>
    usageReport({ ...form, start: form.reportStart, end: form.reportEnd, featureSetID: '', companyID: '' }, call),

  'Reports\\GetRequirements': listReport((EmployerID) => requirementsOf(EmployerID).map(requirementRow)),
  'Reports\\GetCustomReportPrefs': listReport(customReportPrefsOf),
  'Reports\\GetCustomExports': listReport(customExportsOf),

  ...forAdmins({
    'Reports\\GetRequirement'({ challengeIDLong }, call) {
      // A requirement of another employer isn't in this list, so its ID gets the same refusal as
      // an unknown one.
      const requirement = requirementsOf(actingEmployerID(call)).find((each) => each.ChallengeIDLong === challengeIDLong)
      return requirement ? ok(requirementReport(requirement)) : refuse('This requirement is not available.')
    },

    'Reports\\RunCustomReport'({ customReportPrefID }, call) {
      const report = runCustomReport(actingEmployerID(call), customReportPrefID)
      return report ? ok(report) : refuse('This report is not available.')
    },
  }),

  ...table('CRUD\\CustomExportPrefs', {
    stored: customExportPrefs,
    columns: {
      CustomExportPrefID: 'key',
      EmployerID: 'shown',
      Name: 'text',
      FileNameTemplate: 'text',
      Schedule: 'text',
      Recipients: 'text',
      IsActive: 'flag',
    },
    mayRead: isStaff,
    mayWrite: isStaff,
    scope: ownOrganization,
    // The schedule should stay one of constants.Schedules, as the complaint below refuses others.
    defaults: () => ({ Schedule: 'monthly', FileNameTemplate: 'export-{{ Date }}.csv' }),
    required: ['Name'],
    complaint({ Schedule, Recipients }) {
      if (!constants.Schedules.includes(Schedule)) return 'There is no such schedule.'
      // Empty recipients pass, so an export can be saved before anyone is to receive it.
      if (Recipients && !validateEmailsCSV(Recipients)) return 'The recipients must be e-mail addresses, separated by commas.'
    },
  }),
}
