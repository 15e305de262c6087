/*
 * Turns a challenge into the options of a read-only month calendar, where an event with activity
 * icons shows these in place of its title. The challenge's dates bound what can be shown, pick the
 * month it opens on and decide whether there are buttons between months. The icon addresses travel
 * in each event's extended properties, and both the event's class and its content are made from
 * them.
 */
import type { CalendarOptions } from 'fullcalendar'
import { webAddress } from '#app/Utility/addresses'
import type { Challenge } from '#contract/Challenges'
import { dateOf, serverDay } from '#framework/dates'

/**
 * An end at midnight on February 4 makes February 3 the last day and February 4 the exclusive end
 * of the range; an end at 8:00 that day makes it February 5. Without an end, the range runs
 * through today.
 */
export function calendarOptions({ StartDate, EndDate, ServerDate }: Challenge): CalendarOptions {
  // The range is one of whole days, and its end is exclusive.
  const lastDay = EndDate ? dateOf(EndDate).subtract(1, 'second') : dateOf()
  const hasMonths = !EndDate || !dateOf(StartDate).isSame(EndDate, 'month')
  return {
    initialView: 'dayGridMonth',
    initialDate: serverDay(lastDay.isBefore(ServerDate) ? lastDay : ServerDate),
    validRange: { start: serverDay(StartDate), end: serverDay(lastDay.add(1, 'day')) },
    headerToolbar: hasMonths && { start: 'title', end: 'prev,next' },
    fixedWeekCount: false,
    editable: false,
    // A fixed height would cut off the weeks that have icons.
    height: 'auto',
    toolbarTitleClass: 'month',
    eventClass: ({ event }) => (iconsOf(event).length ? 'with-icons' : ''),
    // No icons give undefined, and the true that replaces it makes the calendar draw the event its
    // usual way.
    eventContent: ({ event }) => iconRow(event.title, iconsOf(event)) ?? true,
  }
}

const iconsOf = ({ extendedProps }: { extendedProps: Record<string, unknown> }) => (extendedProps.ActivityTypeIconURLs ?? []) as string[]

/**
 * Widths add up to at most 100: three icons get 33 each, and a single one is held to 50.
 */
const iconWidth = (count: number) => (count === 1 ? 50 : Math.floor(100 / count))

function iconRow(title: string, addresses: string[]) {
  if (!addresses.length) return undefined
  // The row carries the title as its label, so the images in it have an empty alternative text.
  const row = Object.assign(document.createElement('span'), { className: 'activity-icons', role: 'img', ariaLabel: title, title })
  row.append(
    ...addresses.map((address) => Object.assign(new Image(iconWidth(addresses.length)), { src: webAddress(address) ?? '', alt: '' })),
  )
  return { domNodes: [row] }
}
