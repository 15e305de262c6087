import { recordsOf, rewardOf, type ActivityRecord } from '../data/activityRecords'
import { accountOf, balancesOf, hasFailed, openOf } from '../data/payouts'
import type { Person } from '../data/person'
import { planOf } from '../data/plans'
import { inCents, inPlanUnit, roundToCents, sum, worthOf } from '../plans/amounts'

/** Which plan and unit a member earns in, and what one of that unit is worth. */
function tariffOf(member: Person) {
  const plan = planOf(member)
  return { name: `${plan?.PlanID} ${plan?.BaseUnitID}`, worth: worthOf(plan) }
}
type Tariff = ReturnType<typeof tariffOf>

/**
 * Makes a change that may bring members to another plan or unit. All that is stored of their rewards stands in the unit of today's
 * plan; this turns it into the new one, at its worth in dollars. An edited factor alone turns nothing: each point is then worth more
 * or less.
 */
export function keepWorth(members: Person[], change: () => void) {
  const before = members.map(tariffOf)
  change()
  for (const [index, member] of members.entries()) convert(member, before[index]!, tariffOf(member))
}

function convert(member: Person, was: Tariff, is: Tariff) {
  const isNew = was.name !== is.name
  if (!isNew && (was.worth || !is.worth)) return
  const waiting = balancesOf(member)
  const records = recordsOf(member).filter((each) => isNew || each.KeptWorth !== undefined)
  const worthOfOpen = (record: ActivityRecord) => (was.worth ? (record.LockedValue || openOf(record)) * was.worth : (record.KeptWorth ?? 0))
  // Points without worth can't express what was earned before them: it keeps its figure until there is a unit that can.
  if (!is.worth) return records.forEach((each) => (each.KeptWorth = worthOfOpen(each)))

  const shareNow = isNew ? convertPayments(member, was, is) : undefined
  const [toOpen, toLocked] = [inCents(), inCents()]
  for (const record of records) {
    const { LockedValue, ActivityValue, EmployeeActivityPayments: shares = [] } = record
    const KeptWorth = worthOfOpen(record)
    const value = (LockedValue ? toLocked : toOpen)(KeptWorth / is.worth)
    for (const share of shares) {
      share.Amount = shareNow?.get(share.EmployeeActivityPaymentID)?.(share.Amount) ?? share.Amount
      share.FormattedAmount = inPlanUnit(share.Amount, planOf(member))
    }
    const paid = sum(shares, (each) => each.Amount)
    Object.assign(record, rewardOf(record, LockedValue ? paid : roundToCents(paid + value)), { KeptWorth })
    if (LockedValue) record.LockedValue = value
    if (ActivityValue && was.worth) record.ActivityValue = roundToCents((ActivityValue * was.worth) / is.worth)
    if (record.FormattedActivityValue) record.FormattedActivityValue = inPlanUnit(record.ActivityValue!, planOf(member))
  }
  keepWays(member, waiting)
}

/** Payments keep the dollars of their day. Gives what each activity's share of them is now. */
function convertPayments(member: Person, was: Tariff, is: Tariff) {
  const shareNow = new Map<number, (share: number) => number>()
  for (const payment of accountOf(member).payments) {
    const Dollars = payment.Dollars ?? roundToCents(payment.Amount * was.worth)
    const Amount = roundToCents(Dollars / is.worth)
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
