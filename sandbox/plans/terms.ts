/**
 * What held for somebody on a day: whether they were in service, and by which rules and in which unit they earned. What was done is
 * paid by that, whenever it is handed in, approved or sent. So whoever changes a plan, a group or a service leaves here what it was.
 */
import type { FeatureSet, Individual } from '#contract/Menu'
import { personByID } from '../data/people'
import { dayOf, type Person } from '../data/person'
import { planByID, planOf } from '../data/plans'
import { remembered } from '../server/state'
import { daysAfter } from './periods'
import { planYearAround, type PlanRecord } from './rules'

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

/** The rules by which somebody earned on the day of a date. */
export function planOn(member: Member, date: string) {
  if (isAway(member, date)) return undefined
  const former = formerPlans.current.get(member.EmployeeID)?.find((each) => date < each.until)
  return former ? former.plan : presentPlan(member)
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

/** The last day by a date on which somebody was in service. */
export const lastServedBy = (member: Member, date: string) =>
  isAway(member, date) ? personByID(member.EmployeeID)!.Absences!.findLast((each) => each.LastDay < date)!.LastDay : date

/** The first day of the service that somebody was in on a day, or of the next one. */
export function startAround({ EmployeeID }: Member, date: string) {
  const { Absences = [], EligibilityStart = '' } = personByID(EmployeeID)!
  return Absences.find((each) => each.LastDay >= date)?.Start ?? EligibilityStart
}

/** An end that is taken back so soon was a mistake, unless a new start comes with that. */
const daysToCorrect = 7

/**
 * Comes before a change of the day on which somebody's service ends, and tells when that began. Who returns begins a new time of
 * service today.
 */
export function changeEnd(person: Person, EligibilityEnd: string, Start = person.EligibilityStart ?? '') {
  const today = dayOf(person)
  const { EligibilityEnd: LastDay = '', EndEntered = '' } = person
  const isBack = !!LastDay && LastDay < today && (!EligibilityEnd || EligibilityEnd >= today)
  const isMistake =
    (person.EligibilityStart ?? '') <= LastDay && daysAfter(LastDay > EndEntered ? LastDay : EndEntered, daysToCorrect) >= today
  if (isBack && !isMistake) person.Absences = [...(person.Absences ?? []), { Start, LastDay, Return: today }]
  Object.assign(person, { EligibilityEnd, EndEntered: EligibilityEnd ? today : undefined })
}
