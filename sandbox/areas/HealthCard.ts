/*
 * Answers the organisation's health card and lets staff see the biometric files and their import
 * preferences. `filteredReport` turns the request into a filter, the members it selects and the
 * wider groups, which `healthCard` works into charts.
 */
import { BiometricNames } from '#contract/HealthCard'
import { biometricFiles } from '../data/biometricFiles'
import { activeGroupsOf } from '../data/organizations'
import { filePrefColumns, filePrefRules, sampleFilePref } from '../reports/filePrefs'
import { filteredReport } from '../reports/filter'
import { healthCard } from '../reports/healthCard'
import { ok, refuse, type Answers } from '../server/answers'
import { actingEmployerID, actingOrganization, isStaff } from '../server/who'
import { records } from '../tables/records'
import { noAccess, table } from '../tables/table'

/**
 * One sample preference, so the table isn't empty at the start.
 */
const biometricFilePrefs = records('BiometricFilePrefID', () => [{ BiometricFilePrefID: 1, ...sampleFilePref('screening-*.csv') }])

export const answers: Answers = {
  'Reports\\GetHealthCard': filteredReport((filter, members, call, wider) => {
    // The type of the filter isn't enforced on a request at run time, so the name is checked
    // before any chart is built.
    if (!BiometricNames.includes(filter.biometric)) return refuse('There is no such biometric.')
    // One active group with biometrics is enough. Without any, the reply succeeds with empty
    // charts instead of being refused.
    const hasBiometrics = activeGroupsOf(actingOrganization(call)).some((each) => each.AllowBiometrics)
    return ok(hasBiometrics ? healthCard(filter, members, wider) : { chart: {}, chartOverTime: {} })
  }),

  'Reports\\GetBiometricFileHistory': (_, call) =>
    isStaff(call) ? ok(biometricFiles.current.filter((each) => each.EmployerID === actingEmployerID(call))) : refuse(noAccess),

  ...table('CRUD\\BiometricFilePrefs', {
    stored: biometricFilePrefs,
    columns: { BiometricFilePrefID: 'key', ...filePrefColumns },
    ...filePrefRules,
  }),
}
