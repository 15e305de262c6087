import type { Individual } from '#contract/Menu'
import type { EmployeePaymentPref } from '#contract/MyBenefits'
import { recordsOf, type ActivityRecord } from '../data/activityRecords'
import { constants } from '../data/constants'
import { disbursements } from '../data/disbursements'
import { hasEscrow } from '../data/escrow'
import { dollarsOf, hasFailed, methodOf, sampleAccounts, type PaymentRecord, type PayoutAccount } from '../data/payoutAccounts'
import { disbursementTypes, kindOf } from '../data/payoutTypes'
import { defaultSplitOf, isForCompany, typeIDsOf, waysOf, waysToChoose, type Fulfillment, type Shares } from '../data/payoutWays'
import { membersOf, personByEmail, personByID } from '../data/people'
import { isActive, type Person } from '../data/person'
import { planOf } from '../data/plans'
import { units } from '../data/units'
import { inCents, inDollars, inPlanUnit, roundToCents, sum } from '../plans/amounts'
import { reckonAround } from '../plans/reckoning'
import { remembered } from '../server/state'
import { moment } from '../tools/dates'
import { inWords, nextRunOf, settlementOf } from './schedules'

const { CatalogAPI, EFT } = constants.DisbursementType

const accounts = remembered(
  () => new Map(Object.entries(sampleAccounts()).map(([email, account]) => [personByEmail(email)!.EmployeeID, account])),
)

/**
 * Members keep the default split that they find when they sign up, or the first that there is after that. While their user group has
 * no rewards, the default of the moment is there for what they earned before.
 */
export function accountOf(member: Individual): PayoutAccount {
  const account = accounts.current.get(member.EmployeeID) ?? { split: {}, followsDefault: true, payments: [] }
  accounts.current.set(member.EmployeeID, account)
  if (account.followsDefault) {
    const hasRewards = planOf(member) && member.AllowBenefit
    account.split = hasRewards || earnedBy(member) ? defaultSplitOf(member, (id) => canArrive(member, id)) : {}
    account.followsDefault = !member.IsRegistered || !hasRewards || !Object.keys(account.split).length
  }
  return account
}

/** Opens no account. */
export const paymentsTo = ({ EmployeeID }: Individual) => accounts.current.get(EmployeeID)?.payments ?? []

/** Comes before each change of an organisation's fulfilments, since an account is only opened when it is first asked for. */
export const keepSplitsOf = (EmployerID: number) => membersOf(EmployerID).forEach(accountOf)

/** A direct deposit can arrive. */
export function hasOpenBank({ EmployeeID }: Individual) {
  const { bank, needsSetup } = accounts.current.get(EmployeeID) ?? {}
  return !!bank && !bank.issue && !needsSetup
}

/** Without rewards a member finds neither the mall nor the settings that link a bank account. Without escrow, nobody can link one. */
function canArrive(member: Individual, DisbursementTypeID: number) {
  if (DisbursementTypeID === EFT && !hasOpenBank(member)) return !!member.AllowBenefit && hasEscrow(member.EmployerID)
  return !!member.AllowBenefit || DisbursementTypeID !== CatalogAPI
}

/** The types by which nothing reaches the member. */
function orphanedTypes(member: Individual) {
  const paid = waysOf(member).flatMap(typeIDsOf)
  return disbursementTypes.map((each) => each.DisbursementTypeID).filter((id) => !paid.includes(id) || !canArrive(member, id))
}

/** Some of the member's rewards wait, or are to go, where nothing reaches them. */
export function hasOrphanedPref(member: Individual) {
  const { split } = accountOf(member)
  const waiting = waitingFor(member)
  return orphanedTypes(member).some((id) => (member.AllowBenefit && split[id]) || waiting[id])
}

/** A direct deposit has nowhere to go. */
export const owesPayoutChoice = (member: Individual) =>
  !!member.HasFulfillmentChoices && !member.HasDirectDepositSettings && !!accountOf(member).split[EFT]

function asMade(member: Individual, { Amount }: PaymentRecord) {
  const plan = planOf(member)
  return { Dollars: inDollars(Amount, plan), Made: { Amount, BaseUnitID: plan?.BaseUnitID ?? units.dollar } }
}

const lastShare = remembered(() => ({ id: 1000 }))

/** What no payment has taken of a reward yet. */
export const openOf = ({ BenefitAmount, EmployeeActivityPayments = [] }: ActivityRecord) =>
  roundToCents(BenefitAmount - sum(EmployeeActivityPayments, (each) => each.Amount))

/** Adds a payment, and notes on the activities what it pays of them: the oldest first, and of each the part that goes this way. */
export function addPayment(member: Individual, payment: PaymentRecord) {
  const { payments } = accountOf(member)
  const balance = waitingFor(member)[payment.DisbursementTypeID]!
  const sameWay = payments.filter((each) => each.DisbursementTypeID === payment.DisbursementTypeID)
  const earlier = new Set(sameWay.flatMap((each) => each.EmployeeActivityPaymentIDs ?? []))
  const hadSome = (record: ActivityRecord) => !!record.EmployeeActivityPayments?.some((each) => earlier.has(each.EmployeeActivityPaymentID))
  const open = recordsOf(member).filter((each) => openOf(each) > 0)
  const untouched = open.filter((each) => !hadSome(each))
  const part = Math.min(1, balance / sum(untouched, openOf) || 1)
  Object.assign(payment, asMade(member, payment), { EmployeeActivityPaymentIDs: [] })
  payments.push(payment)

  let reached = 0
  for (const record of [...untouched, ...open.filter(hadSome)]) {
    if (payment.Amount - reached < 0.000_001) return
    const before = reached
    reached = Math.min(payment.Amount, reached + openOf(record) * part)
    // Rounding the running total loses no cent between the activities.
    const Amount = roundToCents(roundToCents(reached) - roundToCents(before))
    if (!Amount) continue
    const EmployeeActivityPaymentID = ++lastShare.current.id
    payment.EmployeeActivityPaymentIDs!.push(EmployeeActivityPaymentID)
    Object.assign(record, {
      Unpaid: false,
      EmployeeActivityPayments: [
        ...(record.EmployeeActivityPayments ?? []),
        {
          EmployeeActivityPaymentID,
          Amount,
          FormattedAmount: inPlanUnit(Amount, planOf(member)),
          FulfillmentTypeName: methodOf(payment),
          PaymentDate: inWords(payment.PaymentDate),
          SettlementDate: payment.DateSettled ? inWords(payment.DateSettled) : '',
          DateSettledAccurate: !!payment.DateSettledAccurate,
          DateAdded: moment(0),
        },
      ],
    })
  }
}

/** Its amount is pending again, and the activities no longer show their shares of it. */
export function removePayment(member: Individual, payment: PaymentRecord) {
  const { payments } = accountOf(member)
  payments.splice(payments.indexOf(payment), 1)
  const disbursement = disbursements.find(payment.DisbursementID)
  if (disbursement?.file) disbursement.IsFileOutdated = true
  let oldest: ActivityRecord | undefined
  for (const record of recordsOf(member).filter((each) => each.EmployeeActivityPayments)) {
    const shares = record.EmployeeActivityPayments!
    record.EmployeeActivityPayments = shares.filter((each) => !payment.EmployeeActivityPaymentIDs?.includes(each.EmployeeActivityPaymentID))
    const freed = sum(shares, (each) => each.Amount) - sum(record.EmployeeActivityPayments, (each) => each.Amount)
    // Under points without worth, only this tells what it was.
    if (record.KeptWorth !== undefined) record.KeptWorth += (freed * dollarsOf(payment)) / payment.Amount
    record.Unpaid = !record.EmployeeActivityPayments.length
    if (freed) oldest ??= record
  }
  // As long as it was paid, others earned around it.
  if (oldest) reckonAround(oldest)
}

const earnedBy = (member: Individual) => sum(recordsOf(member), (each) => each.BenefitAmount)

/** What each way has been given of all that was earned, by DisbursementTypeID. */
function allottedTo(member: Individual) {
  const account = accountOf(member)
  const earned = earnedBy(member)
  const given = sum(Object.values(account.allotted ?? {}), (amount) => amount)
  // What was deleted is taken from the ways that got it, not from those of the present split.
  if (earned < given) account.allotted = shareOut(earned, account.allotted!, given)
  const open = shareOut(Math.max(0, earned - given), account.split, 100)
  return Object.fromEntries(
    disbursementTypes.map(({ DisbursementTypeID: id }) => [id, roundToCents((account.allotted?.[id] ?? 0) + open[id]!)]),
  )
}

function shareOut(amount: number, parts: Record<number, number>, whole: number) {
  const round = inCents()
  return Object.fromEntries(disbursementTypes.map(({ DisbursementTypeID: id }) => [id, round((amount * (parts[id] ?? 0)) / whole)]))
}

/** A new split holds for what is earned from now on, and for what could not be paid as it was. An empty one is the default. */
export function changeSplit(member: Individual, split: Shares) {
  const account = accountOf(member)
  const allotted = allottedTo(member)
  const waiting = waitingFor(member)
  const orphaned = orphanedTypes(member)
  Object.assign(account, { split, followsDefault: !Object.keys(split).length })
  // Its settings no longer show where the member could link a bank account.
  if (!accountOf(member).split[EFT] && !hasOpenBank(member)) orphaned.push(EFT)
  for (const id of new Set(orphaned)) allotted[id] = roundToCents(allotted[id]! - waiting[id]!)
  account.allotted = allotted
}

/** A payroll knows no spouse or child: it pays the employee for them, unless they have an employee ID of their own. */
export const payeeOf = (member: Person, way: Fulfillment) =>
  (kindOf(way)!.IsPayrollType && !member.UniqueID && personByID(member.DependentOfID)) || member

/** A fulfilment pays whoever has left by a date only if it says so. */
export const isPaidBy = (member: Person, way: Fulfillment, date?: string) =>
  isForCompany(way, member.UniqueCompanyID) && (isActive(member, date) || !!way.PayTerminated)

/** When and how the fulfilment that pays a member by this type does so next, and until when it does. */
function nextPaymentOf(member: Individual, DisbursementTypeID: number) {
  const person = personByID(member.EmployeeID)!
  const canComeSoon = DisbursementTypeID !== EFT || hasEscrow(member.EmployerID)
  const ways = waysOf(person).filter((each) => DisbursementTypeID in each.defaults)
  const way = ways.find((each) => canComeSoon && isPaidBy(person, each))
  const next = way && nextRunOf(way)
  return {
    SettlementOffsetDays: way?.settings.SettlementOffsetDays ?? undefined,
    SettlementOffsetAccurate: way?.settings.SettlementOffsetAccurate ?? true,
    ...(next && isPaidBy(person, way, next) && { NextDisbursementDate: next, NextSettlementDate: settlementOf(way, next) }),
    PaidUntil: (ways.length && !ways.some((each) => each.PayTerminated) && person.EligibilityEnd) || undefined,
  }
}

/** What waits on each way: what it was given, less what went that way. Where one had too much, the others have less. */
function waitingFor(member: Individual): Record<number, number> {
  const payments = accountOf(member).payments.filter((each) => !hasFailed(each))
  const paidTo = (id: number) =>
    sum(
      payments.filter((each) => each.DisbursementTypeID === id),
      (each) => each.Amount,
    )
  const open = Object.entries(allottedTo(member)).map(
    ([id, amount]) => [id, Math.max(0, roundToCents(amount - paidTo(Number(id))))] as const,
  )
  const all = sum(open, ([, amount]) => amount)
  const left = earnedBy(member) - sum(payments, (each) => each.Amount)
  return shareOut(Math.max(0, Math.min(left, all)), Object.fromEntries(open), all || 1)
}

/** Whether a member can send rewards to the mall, or has some waiting there. */
export const hasMall = (member: Individual) =>
  waysToChoose(member).some((each) => CatalogAPI in each.defaults) || balancesOf(member).some((each) => each.IsMerchType)

/** Also on a way that gets no more. */
export function balancesOf(member: Individual): EmployeePaymentPref[] {
  const { split, bank } = accountOf(member)
  const waiting = waitingFor(member)
  return disbursementTypes
    .filter(({ DisbursementTypeID: id }) => split[id] || waiting[id])
    .map((type) => {
      const { DisbursementTypeID, FulfillmentTypeID, Type, PaymentNoun } = type
      const { IsDirectDepositType, IsMerchType } = kindOf(type) ?? {}
      const Balance = waiting[DisbursementTypeID]!
      return {
        DisbursementTypeID,
        FulfillmentTypeID,
        Type,
        PaymentNoun,
        IsDirectDepositType,
        IsMerchType,
        DistributionPercentage: split[DisbursementTypeID] ?? 0,
        Balance,
        BalanceFormatted: inPlanUnit(Balance, planOf(member)),
        ...nextPaymentOf(member, DisbursementTypeID),
        ...(IsDirectDepositType && { PaymentIssue: !!bank?.issue, PaymentIssueMessage: bank?.issue }),
      }
    })
}

// The sample payments settle what the members had earned first.
remembered(() => {
  for (const [EmployeeID, { payments }] of accounts.current) {
    for (const payment of payments.splice(0)) {
      const member = personByID(EmployeeID)!
      if (!payment.EmployeeActivityPaymentIDs && !hasFailed(payment)) addPayment(member, payment)
      else payments.push({ ...payment, ...asMade(member, payment) })
    }
  }
  return {}
})
