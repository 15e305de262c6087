/*
 * Answers a member's calls about benefits: what a plan pays, what was earned in one plan year, how
 * it is paid out, and the removal of a single payment. For earnings, periodsOf lists the plan
 * years, dayIn turns the asked date into a day that picks one of them, and planFor names the plan
 * to reckon that year with. Days are handled as YYYY-MM-DD texts, so comparing or sorting them as
 * text puts them in date order.
 */
import dayjs from 'dayjs'
import type { Individual } from '#contract/Menu'
import type { PlanPeriod } from '#contract/MyBenefits'
import { sameID } from '#contract/Plan'
import { groupsWithPage } from '../accounts/entrances'
import { mayUse, notOffered } from '../accounts/products'
import { earnerOf } from '../plans/reckoning'
import { ok, refuse, type Answers } from '../server/answers'
import { challengePlanByID } from '../challenges/plans'
import { recordsOf } from '../data/activityRecords'
import { organizationOf } from '../data/organizations'
import { planByID, planOf } from '../data/plans'
import { openedOn } from '../data/statuses'
import { units } from '../data/units'
import { accountOf, balancesOf, removePayment } from '../payouts/accounts'
import { todayIn } from '../tools/dates'
import { inPlanUnit, isSameUnit } from '../plans/amounts'
import { earningsOf } from '../plans/earnings'
import { explain } from '../plans/explain'
import { daysAfter } from '../plans/periods'
import { planYearAround, type PlanRecord } from '../plans/rules'
import { planOn } from '../plans/terms'
import { individual, isStaff, seesPersonalData } from '../server/who'

/**
 * Takes the place of a missing plan, so that the reckoning gets a record with no activities
 * instead of undefined. It is one shared object: a write to it would show for everyone without a
 * plan.
 */
const noPlan: PlanRecord = { PlanID: 0, BaseUnitID: units.dollar, IPATs: [] }
const rewardPlanOf = (member: Individual) => (member.AllowBenefit && planOf(member)) || noPlan

/** The plan whose maximums a period is shown with: that of its end, unless what is stored now stands in another unit. */
function planFor(member: Individual, { End }: PlanPeriod) {
  // End is the first day after the period, so its last day is the one before: an End of 2026-01-01
  // asks for the plan on 2025-12-31.
  const [then, today] = [planOn(member, daysAfter(End, -1)), rewardPlanOf(member)]
  return then && isSameUnit(then, today) ? then : today
}

export const answers: Answers = {
  'MyBenefits\\BenefitDetails': ({ planID }, call) => {
    const member = individual(call)
    const today = todayIn(call.tz)
    // Without an ID the question is about the member's own plan, and the planOn callback lets
    // explain look up the terms of other dates.
    if (!planID)
      return member ? ok(explain(rewardPlanOf(member), { today, planOn: (date) => planOn(member, date) })) : refuse('Please sign in.')
    // Challenge plans come first and skip the reading check below, as challengePlanByID already
    // gets the call. Without a member this step is passed over.
    const ofChallenge = member && challengePlanByID(planID, call)
    if (ofChallenge) return ok(explain(ofChallenge, { today }))
    const plan = planByID(planID)
    // A plan may be read when one of these programs carries it. The first entry is undefined
    // without a member, hence the optional access in the check.
    const programs = [
      member?.FeatureSet,
      ...(organizationOf(member?.EmployerID)?.FeatureSets ?? []),
      ...groupsWithPage().filter((each) => each.AllowBenefit),
    ]
    const mayRead = plan?.IsPublic || programs.some((each) => sameID(each?.PlanID, planID)) || isStaff(call)
    // An unknown plan and one that may not be read get the same refusal, so the answer does not
    // tell which of the two it was.
    return { ...(plan && mayRead ? ok(explain(plan, { today })) : refuse('This plan is not available.')), IsAuthenticated: true }
  },

  'MyBenefits\\EarningsDetails': ({ forDate, cardView }, call) => {
    if (!mayUse(call, 'AllowBenefit')) return refuse(notOffered)
    const member = individual(call)!
    const today = todayIn(call.tz)
    const EligibilitiyHistory = periodsOf(member, today)
    const date = dayIn(forDate) ?? today
    // Start belongs to the period and End does not, so a day on the border of two years matches
    // just the later one.
    const period = EligibilitiyHistory.find(({ Start, End }) => date >= Start && date < End)
    if (!period) return refuse('You were not in the program at that time.')
    const records = recordsOf(member)
    const details = { ...earningsOf(planFor(member, period), records, period, earnerOf(member)), hasActivities: records.length > 0 }
    return ok({
      EarningsDetails: cardView ? { ...details, timespanBreakdown: undefined, activityBreakdown: undefined } : details,
      EligibilitiyHistory,
    })
  },

  'MyBenefits\\BenefitsPaymentPrefs': (_, call) => {
    if (!mayUse(call, 'AllowBenefit')) return refuse(notOffered)
    const member = individual(call)!
    const { objectives = [], payments } = accountOf(member)
    // Spread last over each balance, these values replace the stored ones; the empty object
    // replaces nothing.
    const hidden = seesPersonalData(call) ? {} : { PaymentIssue: false, PaymentIssueMessage: undefined }
    return ok({
      PlanObjectives: objectives.map((Description) => ({ Description })),
      EmployeePaymentPrefs: balancesOf(member).map((each) => ({ ...each, ...hidden })),
      PaymentHistory: payments.map((each) => ({ ...each, FormattedPlanAmount: inPlanUnit(each.Amount, planOf(member)) })),
      HasFulfillmentChoices: member.HasFulfillmentChoices,
    })
  },

  'MyBenefits\\PaymentDelete': ({ employeePaymentID }, call) => {
    if (!isStaff(call)) return refuse('You may not delete payments.')
    const member = individual(call)!
    // The search covers this member's account alone, so the ID of somebody else's payment counts
    // as not on record.
    const payment = accountOf(member).payments.find((each) => sameID(each.EmployeePaymentID, employeePaymentID))
    if (!payment) return refuse('This payment is no longer on record.')
    if (!payment.IsDeletable) return refuse('This payment can not be deleted.')
    removePayment(member, payment)
    return ok()
  },
}

/** The plan's years in which the program was open to the member, or they have earned something, up to this one, oldest first. */
function periodsOf(member: Individual, today: string) {
  // Today's plan sets the year's limits for past years too, so the periods join without gaps when
  // walked backwards.
  const yearAround = (date: string) => planYearAround(date, rewardPlanOf(member))
  const periods: PlanPeriod[] = [yearAround(today)]
  // Whoever has returned has a new start.
  const earned = recordsOf(member).flatMap((each) => (each.BenefitAmount ? each.ActivityDate : []))
  // Takes the later of two days: eligible from 2024-03-01 in a program opened on 2023-01-01 gives
  // 2024-03-01.
  const [, opened] = [member.EligibilityStart || today, openedOn(member.EmployerID!, today) ?? today].sort()
  // A paid activity can lie before the opening day and then pulls the start back: opened
  // 2025-05-10 but earned on 2023-11-02 gives 2023-11-02.
  const first = [opened!, ...earned].sort()[0]!
  // The day before a year's start lies in the year before it, so each round adds one older period
  // in front. The list starts with the current year and is never empty, even if the first day is
  // still to come.
  while (periods[0]!.Start > first) periods.unshift(yearAround(daysAfter(periods[0]!.Start, -1)))
  return periods
}

/** A day in the period that is asked for: a calendar year comes as a number, a label names its first day or month. */
function dayIn(forDate: string | number | undefined) {
  // 2025 becomes 2025-01-01, which in a plan year that starts in July picks the one begun in 2024.
  // Of a label, the part before the dash is parsed.
  if (typeof forDate === 'number') return `${forDate}-01-01`
  return forDate ? dayjs(forDate.split(' - ')[0]).format('YYYY-MM-DD') : undefined
}
