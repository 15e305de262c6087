/*
 * Lets an administrator read and save how often an organisation's tax reports are sent and to
 * whom. There is at most one preference to work with per call, found by the employer the caller
 * acts for. Reading adds a sentence with the next date, worked out from the schedule and its
 * reference date; saving checks the fields through complaintOf before a new preference joins the
 * store.
 */
import { frequenciesAmong, longestRecipients, type CustomerTaxReportPreference } from '#contract/TaxReporting'
import { constants } from '../data/constants'
import { taxReportPreferences } from '../data/payoutSamples'
import { complaintOfRecipients } from '../payouts/saving'
import { dueFrom, inWords, scheduleNoteOf } from '../payouts/schedules'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { actingEmployerID, isAdmin } from '../server/who'
import { noAccess } from '../tables/declaration'
import { takeOver } from '../tables/takeOver'
import { day, isDay } from '../tools/dates'

/** A Monday and the first day of a year: what a schedule without a reference date counts from. */
const usualReference = '2024-01-01'

const preferenceOf = (call: Call) => taxReportPreferences.current.find((each) => each.EmployerID === actingEmployerID(call))

export const answers: Answers = {
  'CompanySettings\\TaxReporting\\GetSettings'(_, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const preference = preferenceOf(call)
    // Nothing has been saved yet, which is no error: the page gets an empty object.
    if (!preference) return ok({})
    const { Frequency, ReferenceDate } = preference
    // Counts from today. An empty reference date falls back like an absent one. The assertions
    // rest on a frequency being set, which complaintOf demands on saving.
    const next = dueFrom(day(0), Frequency!, ReferenceDate || usualReference)!
    return ok({
      ...preference,
      ScheduleNote: `${scheduleNoteOf(Frequency!, ReferenceDate)}. The next report is sent on <b>${inWords(next)}</b>.`,
    })
  },

  'CompanySettings\\TaxReporting\\SaveSettings'({ taxReportSettings }, call) {
    if (!isAdmin(call)) return refuse(noAccess)
    const known = preferenceOf(call)
    // A first preference is a loose object until the input has passed. It joins the store further
    // down, so a refused attempt leaves no empty entry behind.
    const preference = known ?? { EmployerID: actingEmployerID(call) }
    // The employer isn't among the fields to take over; it is set above from the call and not from
    // what was sent.
    const complaint = takeOver<CustomerTaxReportPreference & { EmployerID?: number }>(preference, taxReportSettings, call, {
      fields: ['TaxReportRecipientTo', 'TaxReportRecipientCC', 'Frequency', 'ReferenceDate'],
      complaint: complaintOf,
    })
    if (complaint) return refuse(complaint)
    if (!known) taxReportPreferences.add(preference)
    return ok()
  },
}

/**
 * Gives the first complaint it finds. The recipients come last, and the result of their check is
 * the result of the whole.
 */
function complaintOf({ TaxReportRecipientTo: to, TaxReportRecipientCC: cc, Frequency, ReferenceDate }: CustomerTaxReportPreference) {
  if ([to, cc].some((text) => text && text.length > longestRecipients)) return `Recipients may take up ${longestRecipients} characters.`
  // An absent frequency is looked up as an empty string, so it goes through the same check as an
  // unlisted one. The reference date below, by contrast, may be left out.
  if (!frequenciesAmong(constants.Schedules).includes(Frequency ?? '')) return 'Please choose how often the reports are sent.'
  if (ReferenceDate && !isDay(ReferenceDate)) return 'The reference date is not valid.'
  return complaintOfRecipients(to, cc)
}
