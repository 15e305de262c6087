import { activityFigures } from '../reports/activities'
import { filePrefColumns, filePrefRules, sampleFilePref } from '../reports/filePrefs'
import { activitiesFor, countMembers, filteredReport, leastMembers, listReport } from '../reports/filter'
import { challengeRows, eventRows } from '../reports/lists'
import { rewardsRefusal, rewardsReport } from '../reports/rewards'
import { ok, refuse, type Answers } from '../server/answers'
import { isStaff } from '../server/who'
import { records } from '../tables/records'
import { table } from '../tables/table'

const activityFilePrefs = records('ActivityFilePrefID', () => [{ ActivityFilePrefID: 1, ...sampleFilePref('gym-visits-*.csv') }])

export const answers: Answers = {
  'Reports\\GetActivities': filteredReport((filter, members, call) => {
    const activities = activitiesFor(filter, members).filter((each) => each.IsCompleted)
    const totalCount = countMembers(activities)
    const privacy = { hideDataHipaa: totalCount < leastMembers, totalCount, totalCountRequired: leastMembers }
    if (privacy.hideDataHipaa && !isStaff(call)) return ok({ ...privacy, activityFileHistory: [] })
    return ok({ ...privacy, activityData: activityFigures(activities, filter), activityFileHistory: [] })
  }),

  'Reports\\GetRewards': filteredReport((filter, members) => {
    const refusal = rewardsRefusal(filter)
    return refusal ? refuse(refusal) : ok(rewardsReport(filter, members))
  }),

  'Reports\\GetChallenges': listReport(challengeRows),
  'Reports\\GetEvents': listReport(eventRows),

  ...table('CRUD\\ActivityFilePrefs', {
    stored: activityFilePrefs,
    columns: { ActivityFilePrefID: 'key', ...filePrefColumns },
    ...filePrefRules,
  }),
}
