/*
 * Works out when a fulfilment is paid next, when it was paid last and when the money arrives. Days
 * are handled as YYYY-MM-DD text, so that comparing and sorting them as strings follows the
 * calendar. `nextRunOf` joins the parts: the last run sets the earliest day, then the rhythm or
 * the listed dates give the next one.
 */
import dayjs from 'dayjs'
import { disbursements, listedRuns } from '../data/disbursements'
import type { Fulfillment } from '../data/payoutWays'
import { isInService } from '../data/statuses'
import { day } from '../tools/dates'

const pattern = 'YYYY-MM-DD'

const rhythms: Record<string, [length: number, unit: 'day' | 'month', words: string]> = {
  daily: [1, 'day', 'Every day'],
  weekly: [7, 'day', 'Every week'],
  biweekly: [14, 'day', 'Every two weeks'],
  quadweekly: [28, 'day', 'Every four weeks'],
  monthly: [1, 'month', 'Every month'],
  quarterly: [3, 'month', 'Every three months'],
  yearly: [12, 'month', 'Every year'],
}

export const inWords = (date: string) => dayjs(date).format('MMM D, YYYY')
const daysAfter = (date: string, days: number) => dayjs(date).add(days, 'day').format(pattern)

/** The first day of a schedule that is not before `from`. Counted from the reference each time, so that the 31st outlasts February. */
export function dueFrom(from: string, schedule: string, reference: string) {
  // Undefined, as for a manual schedule, sends `nextRunOf` on to the listed dates.
  if (!Object.hasOwn(rhythms, schedule)) return undefined
  const [length, unit] = rhythms[schedule]!
  const dayOfTurn = (turn: number) =>
    dayjs(reference)
      .add(turn * length, unit)
      .format(pattern)
  // Starts a turn early, as `diff` cuts off fractions, and steps up. Monthly from 2026-01-31,
  // asked for 2026-03-01: turn 0 is January 31, turn 1 February 28, turn 2 March 31, which is the
  // answer. A reference after `from` gives negative turns.
  let turn = Math.floor(dayjs(from).diff(reference, unit) / length) - 1
  while (dayOfTurn(turn) < from) turn++
  return dayOfTurn(turn)
}

export function scheduleNoteOf(schedule: string, reference?: string | null) {
  if (schedule === 'manual') return 'On listed dates'
  if (!Object.hasOwn(rhythms, schedule)) return 'No regular schedule'
  const [, , words] = rhythms[schedule]!
  return reference && schedule !== 'daily' ? `${words}, counted from ${inWords(reference)}` : words
}

export const lastRunOf = ({ CustomerFulfillmentPrefID }: Fulfillment) =>
  disbursements.current
    .filter((each) => each.CustomerFullfillmentPrefID === CustomerFulfillmentPrefID)
    .map((each) => each.DisbursementDate)
    .sort()
    .at(-1)

/**
 * Empty for all other schedules, so their settlement follows from the offset alone.
 */
const listedFor = ({ CustomerFulfillmentPrefID, settings }: Fulfillment) =>
  settings.Schedule === 'manual' ? listedRuns.current.filter((each) => each.CustomerFulfillmentPrefID === CustomerFulfillmentPrefID) : []

/** When what is sent on a day arrives. */
export const settlementOf = (way: Fulfillment, sent: string) =>
  listedFor(way).find((each) => each.DisbursementDate === sent)?.SettlementDate ?? daysAfter(sent, way.settings.SettlementOffsetDays ?? 0)

/** Today counts until it has had its run. */
export function nextRunOf(way: Fulfillment) {
  const { Schedule, ReferenceDate, StartDate, EndDate } = way.settings
  // The later of the start and today, or tomorrow if today has had its run.
  const from = [day(lastRunOf(way) === day(0) ? 1 : 0), StartDate!].sort().at(-1)!
  const listed = listedFor(way).map((each) => each.DisbursementDate)
  const next = dueFrom(from, Schedule ?? '', ReferenceDate || StartDate!) ?? listed.sort().find((date) => date >= from)
  return next && (!EndDate || next <= EndDate) && isInService(way.EmployerID, next) ? next : undefined
}
