import type { Individual } from '#contract/Menu'
import { figuresOf } from '#contract/planFigures'
import { entriesOf } from '../data/activities'
import { recordsOf } from '../data/activityRecords'
import { personByID } from '../data/people'
import { dayOf } from '../data/person'
import { planOf } from '../data/plans'
import { sum } from './amounts'
import { earnerOf } from './reckoning'
import { leftOf } from './rewards'
import { operators } from './rules'

const reporting = /^\/add-activity\/(method|self-report|doc-upload)\/(\d+)/
const methods = new Map([
  ['self-report', 'AllowSelfReportedActivity'],
  ['doc-upload', 'AllowDocUploadActivity'],
] as const)

/**
 * What a link to an activity earns a member each time, 0 where the plan names no fixed sum, its maximums are used up or the
 * group has no rewards.
 * Nothing where the plan lacks the activity or this way to report it, so that the link would lead nowhere.
 */
export function promiseOf(member: Individual, address = ''): number | undefined {
  const [, way, typeID] = reporting.exec(address) ?? []
  if (!way) return 0
  const offered = entriesOf(member).filter(
    (each) => each.ActivityTypeID === Number(typeID) && (way === 'method' || each[methods.get(way as 'self-report')!]),
  )
  if (!offered.length) return undefined
  const plan = planOf(member)
  if (!member.AllowBenefit || !plan) return 0
  const [earlier, today] = [recordsOf(member), dayOf(personByID(member.EmployeeID)!)]
  return sum(plan.IPATs, (entry) => {
    const { BenefitFixedEarning, BenefitThreshold, SecondaryValue } = figuresOf(entry, operators, false)
    const isPaidEachTime = entry.ActivityTypeID === Number(typeID) && !BenefitThreshold && !SecondaryValue
    return isPaidEachTime ? leftOf(Number(BenefitFixedEarning ?? 0), plan, entry, earlier, earnerOf(member), today) : 0
  })
}
