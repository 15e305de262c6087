/*
 * Answers the requests for reports and holds the table of file preferences. The wrappers
 * filteredReport and listReport take the call and hand on what each report needs. The activities
 * report adds a rule of privacy: callers other than staff see figures only if enough members stand
 * behind them, first for the report as a whole and then for single parts of it.
 */
import type { ActivitiesFilter, ActivitiesReport } from '#contract/Reports'
import type { ActivityRecord } from '../data/activityRecords'
import type { Person } from '../data/person'
import { framedPages } from '../pages/framed'
import { addPages } from '../pages/index'
import { activityFigures } from '../reports/activities'
import { filePrefColumns, filePrefRules, sampleFilePref } from '../reports/filePrefs'
import { activitiesFor, countMembers, fewestIn, filteredReport, leastMembers, listReport } from '../reports/filter'
import { activityFileRows, challengeRows, eventRows } from '../reports/lists'
import { rewardsRefusal, rewardsReport } from '../reports/rewards'
import { ok, refuse, type Answers } from '../server/answers'
import { actingEmployerID, isStaff } from '../server/who'
import { records } from '../tables/records'
import { table } from '../tables/table'

const activityFilePrefs = records('ActivityFilePrefID', () => [{ ActivityFilePrefID: 1, ...sampleFilePref('gym-visits-*.csv') }])

addPages(framedPages)

export const answers: Answers = {
  'Reports\\GetActivities': filteredReport<ActivitiesFilter, ActivitiesReport>((filter, members, call, wider) => {
    // Prizes are rewards alone. Some go to people who did nothing for their team.
    const completedBy = (people: Person[]) => activitiesFor(filter, people).filter((each) => each.IsCompleted && !each.PrizeOf)
    // The report's own members come first and the wider circles after them, and the code below
    // relies on this order.
    const [activities, ...ofWider] = [members, ...wider].map(completedBy) as [ActivityRecord[], ...ActivityRecord[][]]
    // Counts the members with a matching activity, in the report's own circle and in each wider
    // one, and lets fewestIn weigh them. Taking the condition as a function lets one rule serve
    // both the whole report and its parts.
    const fewestWith = (isCounted: (activity: ActivityRecord) => boolean) => {
      const [own, ...others] = [activities, ...ofWider].map((each) => countMembers(each.filter(isCounted)))
      return fewestIn(own!, others)
    }
    const fewest = fewestWith(() => true)
    const hideDataHipaa = fewest < leastMembers
    // A hidden report gives the count that fell short of the limit, otherwise it is the plain
    // number of members with activities.
    const privacy = { hideDataHipaa, totalCount: hideDataHipaa ? fewest : countMembers(activities), totalCountRequired: leastMembers }
    // Staff pass with the flag still set, so they get figures that are marked as hidden from
    // others.
    if (privacy.hideDataHipaa && !isStaff(call)) return ok({ ...privacy, activityFileHistory: [] })
    const activityFileHistory = activityFileRows(actingEmployerID(call))
    // Too few members give an empty list, not a refusal: with a limit of 5 and steps from four
    // people, the step figures come out as 0 while the rest of the report stays.
    const shown = (has: (activity: ActivityRecord) => boolean) =>
      isStaff(call) || fewestWith(has) >= leastMembers ? activities.filter(has) : []
    return ok({ ...privacy, activityData: activityFigures(activities, filter, shown), activityFileHistory })
  }),

  'Reports\\GetRewards': filteredReport((filter, members, { tz }) => {
    const refusal = rewardsRefusal(filter)
    return refusal ? refuse(refusal) : ok(rewardsReport(filter, members, tz))
  }),

  'Reports\\GetChallenges': listReport(challengeRows),
  'Reports\\GetEvents': listReport((EmployerID, _, { tz }) => eventRows(EmployerID, tz)),

  ...table('CRUD\\ActivityFilePrefs', {
    stored: activityFilePrefs,
    columns: { ActivityFilePrefID: 'key', ...filePrefColumns },
    ...filePrefRules,
  }),
}
