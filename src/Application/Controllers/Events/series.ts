import { may } from '#app/Utility/may'
import type { EventOccurrence, EventSeries, EventSummary } from '#contract/Events'
import { dayjs, formatDate, serverDate } from '#framework/dates'

type Grouped<T = EventOccurrence[]> = Record<string, T>

/** A series with what the screens add to it. */
export interface LoadedSeries extends EventSeries {
  EventOccurrencesGroupedByDay: Grouped
  EventOccurrencesGroupedByTime: Grouped
  EventOccurrencesGroupedByDayTime: Grouped<Grouped>
  NumActiveOccurrences: number
  /** `DateDescription` is the text that the times gave, and so follows them. */
  isDescribedByTimes: boolean
  /** The name and the place that stand in the times which have none of their own. */
  givenToTimes: Pick<EventSeries, 'Name' | 'LocationDescription'>
  TermsAgree?: boolean
  TermsShow?: boolean
  TermsFullText?: boolean
}

/** How a start reads that is not near today. */
export const startPattern = 'h:mma dddd MMM Do YYYY'
const endPattern = 'MMM D, YYYY h:mm:ss a'

/** The wizards in which a series is being run again. */
export const begunRuns = new Set<{ of: EventSeries; isEdited(): boolean }>()

export const managesEvents = () => may('actedFor', 'event-management')

export const liveOccurrences = (series: EventSeries) => series.EventOccurrences.filter((each) => !each.IsDeleted)
export const isReserved = (occurrence: EventOccurrence) => occurrence.ReservationState === 1

/** Registered, but for none of its times yet. Where each time is answered for itself, a no is an answer, too. */
export function hasToPick({ Registered, Completed, MaxOccurrencesPerEmployee, NextEventOccurrence: next }: EventSummary) {
  const isOpen = next && (MaxOccurrencesPerEmployee ? !isReserved(next) : next.ReservationState == null)
  return Registered && !Completed && !!isOpen
}

/** A series of one time takes no more people than that has places. */
export const isSoldOut = ({ EventOccurrences: [time, ...others], Registrants = 0, Registered, Completed }: EventSeries) =>
  !!time?.MaxMembers && !others.length && !Registered && !Completed && Registrants >= time.MaxMembers

/** Never for whoever has a place in it. */
export const isFull = (occurrence: EventOccurrence) =>
  !!occurrence.MaxMembers && (occurrence.ReservedCount ?? 0) >= occurrence.MaxMembers && !isReserved(occurrence)

/** What a member answers with: toggles in a list of the occurrences, a table of times, or nothing but the registration. */
export function occurrenceControls({ EventOccurrences, MaxOccurrencesPerEmployee, Registered }: EventSeries) {
  if (EventOccurrences.length < 2) return undefined
  if (!MaxOccurrencesPerEmployee) return 'list'
  return Registered ? 'table' : undefined
}

const endOf = ({ StartDate, Duration = 0 }: EventOccurrence) => dayjs(StartDate).add(Duration, 'second').format(endPattern)

export function generateEndDatesFromDurations<Series extends EventSeries>(series: Series) {
  for (const each of series.EventOccurrences) each.EndDate = endOf(each)
  return series
}

const isWithinDay = ({ StartDate, EndDate }: EventOccurrence) =>
  !!EndDate && dayjs(EndDate).isAfter(StartDate) && dayjs(EndDate).isSame(StartDate, 'day')

/**
 * For edits laid over a colleague's. A time that one has moved as a whole keeps the length that the other gave it; where one set
 * the start and the other the end, both hold.
 */
export function moveEnds<Series extends EventSeries>(series: Series, before: EventSeries, theirs: EventSeries, mine: EventSeries) {
  for (const time of series.EventOccurrences) {
    const [length, ...others] = [before, theirs, mine].map(
      ({ EventOccurrences }) => EventOccurrences.find((each) => each.EventOccurrenceID === time.EventOccurrenceID)?.Duration,
    )
    const haveBothEnds = !others.includes(length) && isWithinDay(time)
    if (time.StartDate && time.Duration !== undefined && !haveBothEnds) time.EndDate = endOf(time)
  }
  return series
}

/** Keys stand in the order in which they first occur. */
function byStart(occurrences: EventOccurrence[], pattern: string) {
  const groups: Grouped = {}
  for (const each of occurrences) (groups[formatDate(each.StartDate, pattern)] ??= []).push(each)
  return groups
}

const byTime = (occurrences: EventOccurrence[]) => byStart(occurrences, 'h:mm a')

/** A copy of the server's record, with all its members, for a screen to work on. */
export function loadedSeries(payload: EventSeries): LoadedSeries {
  const series = generateEndDatesFromDurations({ ...payload, EventOccurrences: payload.EventOccurrences.map((each) => ({ ...each })) })
  const days = byStart(liveOccurrences(series), 'dddd MMM D, YYYY')
  return {
    ...series,
    EventOccurrencesGroupedByDay: days,
    EventOccurrencesGroupedByTime: byTime(liveOccurrences(series)),
    EventOccurrencesGroupedByDayTime: Object.fromEntries(Object.entries(days).map(([day, occurrences]) => [day, byTime(occurrences)])),
    NumActiveOccurrences: liveOccurrences(series).length,
    isDescribedByTimes: series.DateDescription === datesInWords(series),
    givenToTimes: { Name: series.Name, LocationDescription: series.LocationDescription },
  }
}

/** An end as it was worked out here, or as a date field gives it. */
export function readEnd(text: string) {
  const own = dayjs(text, endPattern, true)
  return own.isValid() ? own : dayjs(text)
}

export const hasEnded = ({ EndDate }: EventOccurrence) => !!EndDate && readEnd(EndDate).isBefore(dayjs())

/** From the earliest start to the latest end of the times that are not removed. */
function datesInWords(series: EventSeries) {
  const times = liveOccurrences(series).filter((each) => each.StartDate && each.EndDate)
  if (!times.length) return undefined
  const first = dayjs(Math.min(...times.map((each) => +dayjs(each.StartDate))))
  const last = dayjs(Math.max(...times.map((each) => +readEnd(each.EndDate!))))
  return first.format('M/D/YYYY h:mm a') + last.format(last.isSame(first, 'day') ? '-h:mm a' : ' - M/D/YYYY h:mm a')
}

/** What is stored of a series, without what follows from the rest of it: so two states can be compared, and laid over each other. */
export function entriesOf(series: LoadedSeries): EventSeries {
  // eslint-disable-next-line @typescript-eslint/no-unused-vars -- what the screens add
  const { EventOccurrencesGroupedByDay, EventOccurrencesGroupedByTime, EventOccurrencesGroupedByDayTime, NumActiveOccurrences, ...others } =
    series
  const { givenToTimes, isDescribedByTimes, ...stored } = others
  const own = (text: string | undefined, ...ofSeries: (string | undefined)[]) => (ofSeries.includes(text) ? '' : text)
  return {
    ...stored,
    DateDescription: isDescribedByTimes ? '' : series.DateDescription,
    EventOccurrences: series.EventOccurrences.map((each) => ({
      ...each,
      Title: own(each.Title, series.Name, givenToTimes.Name),
      LocationDescription: own(each.LocationDescription, series.LocationDescription, givenToTimes.LocationDescription),
      EndDate: each.EndDate && serverDate(readEnd(each.EndDate)),
      Duration: durationOf(each),
    })),
  }
}

/** In seconds; nothing while one of its ends is missing. */
const durationOf = ({ StartDate, EndDate }: EventOccurrence) =>
  StartDate && EndDate ? readEnd(EndDate).diff(StartDate, 'second') : undefined

/** Turns ends back into durations and fills what was left empty, in place. */
export function formatEventSeriesForSave<Series extends EventSeries & Partial<LoadedSeries>>(series: Series) {
  const { Name, LocationDescription, givenToTimes: former } = series
  for (const each of series.EventOccurrences) {
    if (!each.Title || each.Title === former?.Name) each.Title = Name
    if (!each.LocationDescription || each.LocationDescription === former?.LocationDescription)
      each.LocationDescription = LocationDescription
    each.Duration = durationOf(each)
  }
  series.givenToTimes = { Name, LocationDescription }
  series.isDescribedByTimes ||= !series.DateDescription
  if (series.isDescribedByTimes) series.DateDescription = datesInWords(series) ?? series.DateDescription
  return series
}
