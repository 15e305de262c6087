/*
 * Adds two sample organisations for the payout screens, one that is given no fulfilments here and
 * one with three groups, six fulfilments and four runs, and keeps the preferences for tax reports.
 * Each step of the sample uses IDs that the step before it returned.
 */
import type { CustomerTaxReportPreference } from '#contract/TaxReporting'
import { records } from '../tables/records'
import { day } from '../tools/dates'
import { listedRuns } from './disbursements'
import { payroll } from './payoutTypes'
import { addFulfillments, depositWay, mallWay, payrollWay } from './payoutWays'
import { orgAdmin } from './permissions'
import { addSamples } from './samples'

addSamples('Payouts', (add) => {
  const admin = { EmployeePermissionList: orgAdmin }
  add.account('nopayouts@example.com', 'Nils', 'Potter', add.organization('Quarry Lane Pottery').EmployerID, admin)

  const groups = [{ Name: 'Office' }, { Name: 'Mill' }, { Name: 'Old Depot', IsArchived: true }]
  const { EmployerID, FeatureSets } = add.organization('Millbrook Paper', { groups })
  // In the order of `groups`. Each ID stays wrapped in an object so that spreading it into a way
  // replaces the null FeatureSetID that `addFulfillments` starts from.
  const [office, mill, depot] = FeatureSets.map(({ FeatureSetID }) => ({ FeatureSetID }))
  add.account('payouts@example.com', 'Petra', 'Mills', EmployerID, { ...admin, UniqueCompanyID: 'EAST' })
  // The shares add up to 100 within each group: 40 + 40 + 20, 70 + 30, and 100. Results come back
  // in the order given, so the first is the EAST payroll.
  const [east] = addFulfillments(EmployerID, [
    { ...payrollWay(payroll, 40, { EmployerCode: 'EAST', Schedule: 'manual', DeductionCode: 'RWD' }), ...office },
    { ...payrollWay(payroll, 40, { EmployerCode: 'WEST', Schedule: 'biweekly' }), ...office },
    { ...depositWay(20), ...office },
    { ...payrollWay(payroll, 70, { DeliveryMethod: 'PlaceSFTPFile', DeliveryMethodArgs: 'host=sftp.millbrook.test;user=mill' }), ...mill },
    { ...mallWay(30), ...mill },
    { ...depositWay(100), ...depot },
  ])
  // `addFulfillments` returns an empty list if the organisation already has fulfilments; then no
  // runs are added either.
  if (!east) return
  const { CustomerFulfillmentPrefID } = east
  // One run lies in the past and three are to come; the run of day 12 settles on day 16.
  for (const days of [-18, 12, 40, 75])
    listedRuns.add({ CustomerFulfillmentPrefID, DisbursementDate: day(days), SettlementDate: day(days + 4) })
})

export const taxReportPreferences = records(
  'CustomerTaxReportPreferenceID',
  (): (CustomerTaxReportPreference & { EmployerID: number })[] => [
    {
      CustomerTaxReportPreferenceID: 1,
      EmployerID: 1,
      TaxReportRecipientTo: 'finance@brightwater.test',
      TaxReportRecipientCC: 'people@brightwater.test',
      Frequency: 'quarterly',
      ReferenceDate: `${parseInt(day(0)) - 2}-01-05`,
    },
  ],
)
