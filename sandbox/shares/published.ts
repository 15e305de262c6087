/*
 * Holds what kinds of published records share: choosing those a reader sees now, checking a draft
 * before it is kept, and turning a list into a CSV download.
 */
import { csvOf } from '#contract/csv'
import type { Published, PublishedDraft } from '#contract/Published'
import { ok, type Call } from '../server/answers'
import { inZone, moment } from '../tools/dates'

/** What is out now where the call comes from, in the organisation's order. Its dates are those of the reader's clock. */
export function publishedNow<T extends Published>(all: T[] = [], { onPhone, tz }: Call) {
  const now = inZone(moment(0), tz)
  // Dates compare as text. The start is inclusive and the end exclusive, so a record stops showing
  // at the very moment of its `EndDate`; without one it runs on.
  const runs = ({ StartDate, EndDate }: T) => StartDate <= now && (!EndDate || now < EndDate)
  return all
    .filter((each) => runs(each) && (onPhone ? each.ShowInMobileApp : each.ShowInWebApp))
    .sort((one, other) => one.SortOrder - other.SortOrder)
}

export const publishedColumns = {
  Title: 'text',
  ContentHTML: 'text',
  StartDate: 'text',
  EndDate: 'text',
  ShowInMobileApp: 'flag',
  ShowInWebApp: 'flag',
  SortOrder: 'number',
} as const

/** `subject` names one of its kind, as in "A resource". */
export function complaintAbout(
  subject: string,
  { Title, ContentHTML, StartDate, EndDate, ShowInMobileApp, ShowInWebApp, SortOrder }: PublishedDraft,
) {
  // The first complaint found is returned, and undefined means the draft is fine. A title of
  // spaces counts as missing.
  if (!Title?.trim() || !ContentHTML || !StartDate) return `${subject} needs a title, content and a start date.`
  if (EndDate && EndDate < StartDate) return 'The end date must not be before the start date.'
  if (!ShowInMobileApp && !ShowInWebApp) return `${subject} must be shown on mobile or on the web.`
  // This also refuses a missing value and a number sent as text, such as '3'.
  if (!Number.isInteger(SortOrder)) return 'The sort order must be a whole number.'
}

export function exported<Column extends string>(
  filename: string,
  all: NoInfer<Partial<Record<Column, string | number | boolean | null>>>[],
  columns: Record<Column, string>,
) {
  // One key order serves both headers and cells, which keeps them aligned; the values of `columns`
  // aren't used here.
  const headers = Object.keys(columns) as Column[]
  const data = csvOf({ headers, rows: all.map((each) => headers.map((column) => each[column])) })
  return ok({}, { body: { type: 'text/csv', filename, data } })
}
