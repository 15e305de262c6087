/**
 * What held for somebody on a day: whether they were in service, and by which rules and in which unit they earned. What was done is
 * paid by that, whenever it is handed in, approved or sent. So whoever changes a plan, a group or a service leaves here what it was.
 */
import type { FeatureSet, Individual } from '#contract/Menu'
import { personByID } from '../data/people'
import { dayOf, type Person } from '../data/person'
import { planByID, planOf } from '../data/plans'
import { remembered } from '../server/state'
import { inZone } from '../tools/dates'
import { isCredit, quantityOf, type Reckoned } from './amounts'
import { daysAfter } from './periods'
import { earningRuleOf, planYearAround, type PlanRecord } from './rules'

type Member = Pick<Individual, 'EmployeeID'>

/** The rules that held for somebody before a day; nothing where they earned nothing. */
interface Former {
  until: string
  plan: PlanRecord | undefined
  /** The user group that they were in. */
  group: FeatureSet | undefined
}

const formerPlans = remembered(() => new Map<number, Former[]>())

const planIn = (group: FeatureSet | undefined) => (group?.AllowBenefit ? planByID(group.PlanID) : undefined)

/** The rules by which somebody earns today; nothing while their group has no rewards. */
export const presentPlan = ({ EmployeeID }: Member) => planIn(personByID(EmployeeID)!.FeatureSet)

function heldOn(member: Member, date: string) {
  const former = formerPlans.current.get(member.EmployeeID)?.find((each) => date < each.until)
  return former ? former.plan : presentPlan(member)
}

/** The rules by which somebody earned on the day of a date. */
export const planOn = (member: Member, date: string) => (isAway(member, date) ? undefined : heldOn(member, date))

/** The day by whose rules an activity earns: its own, or that on which our staff credit it by hand. */
export const termsDayOf = ({ EmployeeID }: Member, record: Reckoned) =>
  (isCredit(record) ? inZone(record.DateAdded, personByID(EmployeeID)!.TimeZone) : record.ActivityDate).slice(0, 10)

/** The rules by which an activity earns. A credit that those of the later day can't pay goes by those of its own. */
export function rulesFor(member: Member, record: Reckoned) {
  if (isOutside(member, record)) return undefined
  const [day, ownDay] = [termsDayOf(member, record), record.ActivityDate.slice(0, 10)]
  const plan = heldOn(member, day)
  const isPaid = (each: PlanRecord['IPATs'][number]) =>
    each.ActivityTypeID === record.ActivityTypeID && earningRuleOf(each) && quantityOf(record, each)
  return day === ownDay || plan?.IPATs.some(isPaid) ? plan : heldOn(member, ownDay)
}

/** The plans by which somebody earned before, the latest first, each with the last day on which it held. */
export const formerPlansOf = ({ EmployeeID }: Member) =>
  (formerPlans.current.get(EmployeeID) ?? []).flatMap(({ until, plan }) => (plan ? { LastDay: daysAfter(until, -1), plan } : [])).reverse()

/** The plans that somebody may have answered for on a day, the likeliest first. One that ended that day still held in its morning. */
export function plansAround({ EmployeeID }: Member, date: string) {
  const former = formerPlans.current.get(EmployeeID) ?? []
  const later = former.filter((each) => date.slice(0, 10) <= each.until)
  const earlier = former.slice(0, former.length - later.length).reverse()
  return [...later.map((each) => each.plan), planOf(personByID(EmployeeID)), ...earlier.map((each) => each.plan)].flatMap(
    (plan) => plan ?? [],
  )
}

/**
 * Other rules hold for somebody from today on, by their own clock. An edit changes a plan's record in its place, so that `was` is to be
 * a copy.
 */
export function leavePlan({ EmployeeID }: Member, was: PlanRecord | undefined, group: FeatureSet | undefined) {
  const former = formerPlans.current.get(EmployeeID) ?? []
  const until = dayOf(personByID(EmployeeID)!)
  // What came and went within a day has held on none.
  if ((former.at(-1)?.until ?? '') < until) formerPlans.current.set(EmployeeID, [...former, { until, plan: was, group }])
  return until
}

/**
 * Comes with a change of somebody's user group. One that was entered within the last week was a mistake: the new one holds for its days,
 * too, and the first of these is given. Whoever is moved as they leave has earned what they have.
 */
export function correctGroup(person: Person) {
  const today = dayOf(person)
  const { GroupEntered, GroupSince = '', EligibilityEnd } = person
  const isLeaving = !!EligibilityEnd && EligibilityEnd <= today
  const isMistake = !!GroupEntered && isRecent(GroupEntered, today) && !isLeaving
  Object.assign(person, { GroupEntered: today, GroupSince: isMistake ? GroupSince : today })
  if (!isMistake) return undefined
  const former = formerPlans.current.get(person.EmployeeID) ?? []
  formerPlans.current.set(
    person.EmployeeID,
    former.filter((each) => each.until <= GroupSince),
  )
  return GroupSince
}

const copyOf = (plan: PlanRecord | undefined) => plan && { ...plan }

/** The present rules of each group that somebody was in hold from the first day of today's plan year on, which is given. */
export function backdatePlan({ EmployeeID }: Member, today: string) {
  const first = planYearAround(today, planOf(personByID(EmployeeID))).Start
  const former = formerPlans.current.get(EmployeeID) ?? []
  const ofThisYear = former.filter((each) => each.until > first)
  formerPlans.current.set(EmployeeID, [
    ...former.filter((each) => each.until <= first),
    ...ofThisYear.slice(0, 1).map((each) => ({ ...each, until: first })),
    ...ofThisYear.map((each) => ({ ...each, plan: copyOf(planIn(each.group)) })),
  ])
  return first
}

/** Between two times of service. The new one begins at the return, or at the start that was entered for it. */
export function isAway({ EmployeeID }: Member, from: string, until = from) {
  const { Absences = [], EligibilityStart = '' } = personByID(EmployeeID) ?? {}
  return Absences.some(({ LastDay, Return }, index) => {
    const entered = Absences[index + 1]?.Start ?? EligibilityStart
    return from.slice(0, 10) > LastDay && until < (entered > LastDay ? entered : Return)
  })
}

/** Whether an activity lies outside its member's service, also after an end that was entered later. */
export function isOutside(member: Member, { ActivityDate }: Pick<Reckoned, 'ActivityDate'>) {
  const { EligibilityEnd } = personByID(member.EmployeeID) ?? {}
  return isAway(member, ActivityDate) || (!!EligibilityEnd && ActivityDate.slice(0, 10) > EligibilityEnd)
}

/** The last day by a date on which somebody was in service. */
export const lastServedBy = (member: Member, date: string) =>
  isAway(member, date) ? personByID(member.EmployeeID)!.Absences!.findLast((each) => each.LastDay < date)!.LastDay : date

/** The first day of the service that somebody was in on a day, or of the next one. */
export function startAround({ EmployeeID }: Member, date: string) {
  const { Absences = [], EligibilityStart = '' } = personByID(EmployeeID)!
  return Absences.find((each) => each.LastDay >= date)?.Start ?? EligibilityStart
}

/** What is corrected so soon was a mistake: a user group, or the end of a service unless a new start comes with that. */
const daysToCorrect = 7
const isRecent = (entered: string, today: string) => daysAfter(entered, daysToCorrect) >= today

/**
 * Notes another day on which somebody's service ends, and when that began, and gives the first day for which this may change something.
 * Who returns begins a new time of service today.
 */
export function noteEnd(person: Person, EligibilityEnd: string, Start = person.EligibilityStart ?? '') {
  const today = dayOf(person)
  const { EligibilityEnd: LastDay = '', EndEntered = '' } = person
  const isBack = !!LastDay && LastDay < today && (!EligibilityEnd || EligibilityEnd >= today)
  const isMistake = (person.EligibilityStart ?? '') <= LastDay && isRecent(LastDay > EndEntered ? LastDay : EndEntered, today)
  if (isBack && !isMistake) person.Absences = [...(person.Absences ?? []), { Start, LastDay, Return: today }]
  Object.assign(person, { EligibilityEnd, EndEntered: EligibilityEnd ? today : undefined })
  const [end = today] = [LastDay, EligibilityEnd].filter(Boolean).sort()
  return daysAfter(end, 1)
}
