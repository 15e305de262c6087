import type { Individual } from '#contract/Menu'
import { activityTypeByID, entriesOf, forOthersAlone, isAsked, type Offered } from '../data/activities'
import { membersOf, personByID } from '../data/people'
import { dayOf } from '../data/person'
import { planOf } from '../data/plans'
import { daysAfter } from '../plans/periods'
import { earningRuleOf, type PlanRecord } from '../plans/rules'
import { formerPlansOf, lastServedBy, planOn } from '../plans/terms'
import { isTooLate } from '../plans/timeliness'
import { isEligible } from './eligible'

/** What a member can hand in: by today's plan, and by each former one what that still pays and took in another way than the next. */
export function reportableBy(member: Individual): Offered[] {
  const present = entriesOf(member)
  const former: Offered[] = []
  /** By activity, the entries of the plan after the one that is looked at. */
  const next = new Map<number, Offered[]>()
  for (const { LastDay: end, plan } of formerPlansOf(member)) {
    const LastDay = lastServedBy(member, end)
    // One that came and went while they were away has held for none of their days.
    if (planOn(member, LastDay) !== plan) continue
    const wasThere = (typeID: number) => isEligible(member, LastDay, lastDayCovered(typeID, LastDay))
    const types = paidTypes(plan, LastDay, dayOf(personByID(member.EmployeeID)!)).filter(wasThere)
    const entries = types.length ? entriesOf(member, plan).map((entry) => asFormer(entry, LastDay)) : []
    for (const typeID of types) {
      const ofType = (each: Offered) => each.ActivityTypeID === typeID
      const own = entries.filter(ofType)
      const mayComeLate = lateWays.some((way) => own.some((each) => each[way]))
      if (!mayComeLate || isSame(own, next.get(typeID) ?? present.filter(ofType))) continue
      former.push(...own)
      next.set(typeID, own)
    }
  }
  return [...present, ...former]
}

/** What an administrator can report: for others also the activities that only the plans of colleagues take in some way, or took. */
export function reportableForOthers(admin: Individual): Offered[] {
  const plans = new Map<PlanRecord, string | undefined>()
  const colleagues = membersOf(admin.EmployerID)
  for (const plan of colleagues.map(planOf)) if (plan) plans.set(plan, undefined)
  for (const { LastDay, plan } of colleagues.flatMap(formerPlansOf)) if (!plans.has(plan)) plans.set(plan, LastDay)

  const own = reportableBy(admin)
  const known = new Set(own.flatMap((each) => (ways.some((way) => each[way]) ? each.ActivityTypeID : [])))
  const others = [...plans].flatMap(([plan, LastDay]) => {
    const paid = LastDay && paidTypes(plan, LastDay, dayOf(personByID(admin.EmployeeID)!))
    const isNew = ({ ActivityTypeID }: Offered) => !known.has(ActivityTypeID) && (!paid || paid.includes(ActivityTypeID))
    const added = plan.IPATs.map(forOthersAlone).filter((each) => each.AllowAdminReportedActivity && isNew(each))
    added.forEach((each) => known.add(each.ActivityTypeID))
    return added.map((each) => ({ ...each, LastDay }))
  })
  return [...own.filter((each) => !others.some(({ ActivityTypeID }) => ActivityTypeID === each.ActivityTypeID)), ...others]
}

/** The activities that a plan still pays of its last day. */
function paidTypes({ IPATs }: PlanRecord, LastDay: string, today: string) {
  const isOver = daysAfter(LastDay, 365) <= today
  const isPaid = (entry: PlanRecord['IPATs'][number]) =>
    earningRuleOf(entry) && !isTooLate(entry, { ActivityDate: LastDay, HandedIn: today })
  return isOver ? [] : [...new Set(IPATs.filter(isPaid).map((each) => each.ActivityTypeID))]
}

/** A membership, say, may begin before somebody's service. */
const lastDayCovered = (typeID: number, day: string) => daysAfter(day, (activityTypeByID(typeID)!.ForcedDuration ?? 0) / 86400)

/** Nobody can check in on a day that has passed, and a document that doesn't ask for the day would count for today. */
function asFormer(entry: Offered, LastDay: string): Offered {
  const asksDay = entry.AskedIPATDocRequirements?.some((each) => each.DocRequirement.IsActivityDate)
  return {
    ...entry,
    LastDay,
    MinimumSeconds: undefined,
    AllowDeviceReportActivity: false,
    AllowGeoLocateActivity: false,
    AllowQRCodeActivity: false,
    AllowDocUploadActivity: entry.AllowDocUploadActivity && asksDay,
  }
}

/** The ways in which something can be reported on a later day. */
export const lateWays = ['AllowSelfReportedActivity', 'AllowAdminReportedActivity', 'AllowDocUploadActivity'] as const
const ways = [...lateWays, 'AllowDeviceReportActivity', 'AllowGeoLocateActivity', 'AllowQRCodeActivity'] as const

/**
 * Whether a later plan's entries take an activity in the ways of the former, and ask for the same amounts and attestation. A way that is
 * new holds for earlier days, too, unless these asked for a document.
 */
function isSame(former: Offered[], later: Offered[]) {
  const has = (entries: Offered[], name: (typeof lateWays)[number] | 'AttestationQuestions') =>
    entries.some((each) => [each[name]].flat().some(Boolean))
  const neededDocument = has(former, 'AllowDocUploadActivity') && !has(former, 'AllowSelfReportedActivity')
  return (
    lateWays.every((way) => !has(former, way) || has(later, way)) &&
    !(neededDocument && has(later, 'AllowSelfReportedActivity')) &&
    has(former, 'AttestationQuestions') === has(later, 'AttestationQuestions') &&
    former.every((each) => isAsked(each, later))
  )
}
