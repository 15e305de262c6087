import dayjs from 'dayjs'
import utc from 'dayjs/plugin/utc.js'
import type { ChallengePlan } from '#contract/Challenges'
import { copyMessages, periodOwner, removeMessages } from '../data/challengeMessages'
import { newPeriod, type ChallengeRecord, type Period, type Span } from '../data/challenges'
import { planComplaint, savePlan } from '../plans/save'
import type { Call } from '../server/answers'
import { moment } from '../tools/dates'
import { givePrizes } from './prizes'

dayjs.extend(utc)

export const week = 7 * 86400
const written = 'YYYY-MM-DD HH:mm:ss'

export const isMoment = (text: unknown) => typeof text === 'string' && dayjs.utc(text).format(written) === text
/** On the wall clock, so that midnight stays midnight. */
export const later = (date: string, seconds: number) => dayjs.utc(date).add(seconds, 'second').format(written)
export const secondsBetween = (from: string, to: string) => dayjs.utc(to).diff(dayjs.utc(from), 'second')

/** From the earliest start to the latest end. */
export function spanOf(periods: Span[]): Span {
  const ends = periods.map((each) => each.EndDate)
  return { StartDate: periods.map((each) => each.StartDate).sort()[0]!, EndDate: ends.every(Boolean) ? ends.sort().at(-1) : null }
}

/** Why a period can't be as it was sent. */
export function periodComplaint({ StartDate, EndDate, IncentivePlan }: ChallengePlan, before: Period, call: Call) {
  if (!isMoment(StartDate) || (EndDate && !isMoment(EndDate))) return 'Each part of a challenge needs a start date.'
  if (EndDate && EndDate < StartDate) return 'No part of a challenge can end before it starts.'
  return before.IsEditable && IncentivePlan ? planComplaint(IncentivePlan, before.plan, call) : undefined
}

/** What a sent period changes of a stored one. */
export const editsOf = (sent: ChallengePlan, before: Period) => ({
  StartDate: sent.StartDate,
  EndDate: sent.EndDate || null,
  PlanHTML: sent.PlanHTML ?? before.PlanHTML,
  plan: (before.IsEditable && sent.IncentivePlan) || before.plan,
})

/** Shares no id with its original. */
export function copyOfPeriod(original: Period, changes: Partial<ReturnType<typeof editsOf>>, call: Call) {
  const { plan, ...rest } = { ...original, ...changes }
  const copy = newPeriod(rest)
  savePlan(plan, copy.plan, call)
  copyMessages(periodOwner(original), periodOwner(copy))
  return copy
}

/** An end at 11:59 pm is that of the day. */
const nextAfter = (end: string) => (end.slice(11, 16) === '23:59' ? later(end.slice(0, 16), 60) : end)

/** Puts a period behind the last one. If that had no end, it gets one, and the new period has none. */
function append(challenge: ChallengeRecord, seconds: number, make: (span: Span) => Period) {
  const last = challenge.periods.at(-1)!
  const StartDate = last.EndDate ? nextAfter(last.EndDate) : later([last.StartDate, moment(0)].sort()[1]!, week)
  challenge.periods.push(make({ StartDate, EndDate: last.EndDate ? later(StartDate, seconds) : null }))
  last.EndDate ??= StartDate
  Object.assign(challenge, spanOf(challenge.periods))
}

export const addPeriod = (challenge: ChallengeRecord) =>
  append(challenge, week, (span) => newPeriod({ ...span, Target: challenge.periods.at(-1)!.Target }))

export const duplicatePeriod = (challenge: ChallengeRecord, period: Period, call: Call) =>
  append(challenge, period.EndDate ? secondsBetween(period.StartDate, period.EndDate) : week, (span) =>
    copyOfPeriod(period, { ...span, EndDate: span.EndDate ?? null }, call),
  )

export function deletePeriod(challenge: ChallengeRecord, period: Period) {
  if (challenge.periods.length === 1) return 'A challenge needs at least one ChallengePlan.'
  challenge.periods = challenge.periods.filter((each) => each !== period)
  Object.assign(challenge, spanOf(challenge.periods))
  removeMessages(periodOwner(period))
  challenge.members.forEach((each) => givePrizes(each))
}
