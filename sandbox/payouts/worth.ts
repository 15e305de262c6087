import { recordsOf } from '../data/activityRecords'
import { dollarsOf, hasFailed } from '../data/payoutAccounts'
import type { Person } from '../data/person'
import { planOf } from '../data/plans'
import { inCents, inPlanUnit, isSameUnit, roundToCents, sum, turnOver, worthOf } from '../plans/amounts'
import { changeGroup, changeRules, rewardOf, settle } from '../plans/reckoning'
import { presentPlan } from '../plans/terms'
import { accountOf, balancesOf, openOf } from './accounts'

/** Which unit a member earns in, and what one of it is worth. Each plan has points of its own; a dollar is the same in all. */
function tariffOf(member: Person) {
  const plan = planOf(member)
  return { name: isSameUnit(plan, undefined) ? 'dollar' : `${plan?.PlanID} ${plan?.BaseUnitID}`, worth: worthOf(plan) }
}
type Tariff = ReturnType<typeof tariffOf>

/**
 * Makes a change that may bring members to another plan or unit. All that is stored of their rewards stands in the unit of today's
 * plan; this turns it into the new one, at its worth in dollars. An edited factor alone turns nothing: each point is then worth more
 * or less.
 */
export function keepWorth(members: Person[], change: () => void) {
  const before = members.map((each) => {
    const plan = presentPlan(each)
    return { ...tariffOf(each), plan, rules: plan && { ...plan }, group: each.FeatureSet }
  })
  change()
  for (const [index, member] of members.entries()) {
    convert(member, before[index]!, tariffOf(member))
    const { plan, rules, group } = before[index]!
    if (member.FeatureSet !== group) changeGroup(member, rules, group)
    else if (presentPlan(member) !== plan) changeRules(member, rules)
    // What a requirement held back is open where none stands any more.
    if (recordsOf(member).some((each) => each.WasLocked)) settle(member)
  }
}

function convert(member: Person, was: Tariff, is: Tariff) {
  const isNew = was.name !== is.name
  if (!isNew && (was.worth || !is.worth)) return
  const waiting = balancesOf(member)
  const records = recordsOf(member).filter((each) => isNew || (each.KeptWorth !== undefined && each.BarePoints === undefined))
  const shareNow = isNew && is.worth ? convertPayments(member, is) : undefined
  const [toOpen, toLocked] = [inCents(), inCents()]
  for (const record of records) {
    const { LockedValue, ActivityValue, EmployeeActivityPayments: shares = [] } = record
    const open = LockedValue || openOf(record)
    const { value: exact, KeptWorth, BarePoints } = turnOver(open, was.worth, is.worth, record)
    const value = is.worth ? (LockedValue ? toLocked : toOpen)(exact) : exact
    for (const share of shares) {
      share.Amount = shareNow?.get(share.EmployeeActivityPaymentID)?.(share.Amount) ?? share.Amount
      share.FormattedAmount = inPlanUnit(share.Amount, planOf(member))
    }
    const paid = sum(shares, (each) => each.Amount)
    Object.assign(record, rewardOf(record, LockedValue ? paid : roundToCents(paid + value)), { KeptWorth, BarePoints })
    if (LockedValue) record.LockedValue = value
    // What a check-in that still runs will earn.
    if (ActivityValue && is.worth && (isNew || was.worth)) record.ActivityValue = roundToCents((ActivityValue * was.worth) / is.worth)
    if (record.FormattedActivityValue) record.FormattedActivityValue = inPlanUnit(record.ActivityValue!, planOf(member))
  }
  keepWays(member, waiting)
}

/** Payments keep the dollars of their day. Gives what each activity's share of them is now. */
function convertPayments(member: Person, is: Tariff) {
  const shareNow = new Map<number, (share: number) => number>()
  for (const payment of accountOf(member).payments) {
    const Dollars = dollarsOf(payment)
    // Of a payment of nothing no share could ever be turned back.
    const Amount = Math.max(0.01, roundToCents(Dollars / is.worth))
    const rate = Amount / payment.Amount
    const round = inCents()
    for (const id of payment.EmployeeActivityPaymentIDs ?? []) shareNow.set(id, (share) => round(share * rate))
    Object.assign(payment, { Amount, Dollars })
  }
  return shareNow
}

/** What waited on each way before stays there. */
function keepWays(member: Person, waiting: ReturnType<typeof balancesOf>) {
  const account = accountOf(member)
  if (account.followsDefault && !account.allotted) return
  const made = account.payments.filter((each) => !hasFailed(each))
  const left = sum(recordsOf(member), (each) => each.BenefitAmount) - sum(made, (each) => each.Amount)
  const all = sum(waiting, (each) => each.Balance) || 1
  const round = inCents()
  const given = [
    ...made,
    ...waiting.map(({ DisbursementTypeID, Balance }) => ({ DisbursementTypeID, Amount: round((Balance / all) * left) })),
  ]
  account.allotted = {}
  for (const { DisbursementTypeID: id, Amount } of given) account.allotted[id] = roundToCents((account.allotted[id] ?? 0) + Amount)
}
