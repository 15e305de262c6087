import { recordingMechanisms, type ActivitiesFilter, type ReportFilter } from '#contract/Reports'
import { allRecords, type ActivityRecord } from '../data/activityRecords'
import { membersOf } from '../data/people'
import type { Person } from '../data/person'
import { ok, refuse, type Answered, type Call } from '../server/answers'
import { actingEmployerID, isAdmin } from '../server/who'
import { noAccess } from '../tables/table'
import { inZone, isDay } from '../tools/dates'

export type DayRange = Pick<ReportFilter, 'start' | 'end'>

/** No figure about activities or health describes fewer members. */
export const leastMembers = 5

/**
 * How few members a figure tells of: its own, or those whom it leaves out of a wider filter's. Whoever compares the two reports
 * knows what is theirs.
 */
export const fewestIn = (members: number, wider: number[]) =>
  members < leastMembers ? members : Math.min(members, ...wider.flatMap((each) => each - members || []))

export const countMembers = (records: readonly { EmployeeID: number }[]) => new Set(records.map((each) => each.EmployeeID)).size

/** Each member's latest record; of two with the same date, the one added last. */
export function latestOfEach<Each extends { EmployeeID: number }>(records: Each[], dateOf: (record: Each) => string) {
  const inOrder = records.toSorted((one, other) => dateOf(one).localeCompare(dateOf(other)))
  return [...new Map(inOrder.map((each) => [each.EmployeeID, each])).values()]
}

/** Takes a day or a moment. A range holds its last day. */
export const isInRange = (date: string, { start, end }: DayRange) => date >= start && date.slice(0, 10) <= end

export const belongsIn = ({ EligibilityStart, EligibilityEnd }: Person, { start, end }: DayRange) =>
  (EligibilityStart ?? '').slice(0, 10) <= end && (!EligibilityEnd || EligibilityEnd >= start)

/** Nothing chosen stands for everything. */
export const isChosen = <Choice>(chosen: readonly Choice[] | undefined, choice: Choice) => !chosen?.length || chosen.includes(choice)

export const mechanismOf = (activity: ActivityRecord) => recordingMechanisms.find(({ flag }) => !flag || activity[flag])!.name

type Choices = Pick<ReportFilter, 'featureSetID' | 'companyID' | 'selectedTags'>

/** What a filter asks of members. */
const criteriaOf = ({ featureSetID, companyID, selectedTags }: Choices): ((member: Person) => boolean)[] => [
  (member) => !featureSetID || String(member.FeatureSetID) === String(featureSetID),
  (member) => !companyID || member.UniqueCompanyID === companyID,
  ...(selectedTags ?? []).map((tag) => (member: Person) => member.Tags.includes(tag)),
]

/** The narrowest choices that still select all of these members. */
const sharedBy = ([first, ...others]: Person[]): Choices => ({
  featureSetID: others.every((each) => each.FeatureSetID === first!.FeatureSetID) ? String(first!.FeatureSetID) : '',
  companyID: others.every((each) => each.UniqueCompanyID === first!.UniqueCompanyID) ? (first!.UniqueCompanyID ?? '') : '',
  selectedTags: first!.Tags.filter((tag) => others.every((each) => each.Tags.includes(tag))),
})

/**
 * Whom a filter selects in an organisation, and whom each wider one would: once for each set of choices that keeps somebody out. If
 * any other wider report had only one to four people more, so would one of these. A choice that wasn't made counts, too, if it holds
 * for everybody selected: the group of all bakers is wider than that of the early shift. Those who have left stay in its past.
 */
function selectedBy(filter: ReportFilter, EmployerID: number) {
  const all = membersOf(EmployerID)
  const chosen = criteriaOf(filter)
  const members = all.filter((member) => chosen.every((holds) => holds(member)))
  if (members.length < leastMembers) return { members, wider: [] }
  const criteria = criteriaOf(sharedBy(members))
  const missedBy = all.map((member) => ({ member, missed: criteria.filter((holds) => !holds(member)) }))
  const without = (dropped: typeof criteria) =>
    missedBy.filter(({ missed }) => missed.every((each) => dropped.includes(each))).map(({ member }) => member)
  const reasons = new Map(missedBy.map(({ missed }) => [missed.map((each) => criteria.indexOf(each)).join(), missed]))
  return { members, wider: [...reasons.values()].map(without) }
}

/** The date by which a report counts an activity: it was reported at a moment of ours, which may lie on another day of the caller's. */
export const dateBy = (activity: ActivityRecord, date: 'ActivityDate' | 'DateAdded', timeZone?: string) =>
  date === 'DateAdded' ? inZone(activity.DateAdded, timeZone) : activity.ActivityDate

/** The members' activities of the chosen types and mechanisms whose `date` lies in the range. */
export function activitiesFor(
  filter: ActivitiesFilter,
  members: Person[],
  date: 'ActivityDate' | 'DateAdded' = 'ActivityDate',
  timeZone?: string,
) {
  const ids = new Set(members.map((each) => each.EmployeeID))
  const mechanisms = filter.recordingMechanisms?.map(({ name }) => name)
  return allRecords().filter(
    (activity) =>
      ids.has(activity.EmployeeID) &&
      isInRange(dateBy(activity, date, timeZone), filter) &&
      isChosen(filter.selectedActivityTypeIDs, activity.ActivityTypeID) &&
      isChosen(mechanisms, mechanismOf(activity)),
  )
}

/** The answer of a report that lists what the organisation acted for has. */
export const listReport =
  <Params, Payload>(list: (EmployerID: number, params: Params, call: Call) => Payload) =>
  (params: Params, call: Call) =>
    isAdmin(call) ? ok(list(actingEmployerID(call), params, call)) : refuse(noAccess)

/** The answer of a report with a filter, which gets the members that it selects, and those of each wider filter. */
export const filteredReport =
  <Filter extends ReportFilter, Payload>(answer: (filter: Filter, members: Person[], call: Call, wider: Person[][]) => Answered<Payload>) =>
  (filter: Filter, call: Call): Answered<Payload> => {
    if (!isAdmin(call)) return refuse(noAccess)
    if (!isDay(filter.start) || !isDay(filter.end)) return refuse('Dates must be entered in a valid YYYY-MM-DD format.')
    if (filter.end < filter.start) return refuse('The end date can not be before the start date.')
    const { members, wider } = selectedBy(filter, actingEmployerID(call))
    return answer(filter, members, call, wider)
  }
