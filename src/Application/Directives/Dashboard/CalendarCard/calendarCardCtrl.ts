import type { EventSourceInput } from 'fullcalendar'
import { shallowReactive } from 'vue'
import type { CalendarDates, CalendarEvent } from '#contract/Dashboard'
import { dateOf, serverDay } from '#framework/dates'
import { on } from '#framework/events'
import { after } from '#framework/timers'
import { asking, loadCard } from '../loadCard'

const sources: [id: string, list: keyof CalendarDates, color: string, ink: string][] = [
  ['payments', 'Payments', '#18a34a', 'black'],
  ['deadlines', 'Deadlines', '#cf5e1f', 'black'],
  ['challenges', 'Challenges', '#1f90cf', 'black'],
  ['goals', 'Goals', '#1c81b9', 'black'],
  ['eventseries', 'Events', '#cf1f90', 'white'],
]

/** The server names the last day; the calendar wants the first day after it. */
const throughLastDay = (event: CalendarEvent) =>
  event.end ? { ...event, end: serverDay(dateOf(event.end).add(1, 'day')), lastDay: event.end } : event

/** The member's dates. */
export default function calendarCardCtrl() {
  const card = shallowReactive({
    CalendarEvents: [] as EventSourceInput[],
    hasEvents: false,
    /** The dates are on their way. */
    isNew: true,
    /** The calendar is drawn a moment after the cards have their places. */
    loading: true,
  })
  const calendar = asking('Dashboard\\GetCalendar', { show })
  loadCard(
    'calendar-card',
    card,
    { 'calendar-card-ready': calendar },
    { mask: false, readyAtOnce: true, changedBy: ['challengesChanged', 'payoutsChanged'], onLoad },
  )
  on('dashboard-cols-sorted', () => card.loading && after(1000, () => (card.loading = false)))
  return card

  function onLoad() {
    card.isNew = true
    show()
  }

  function show(dates?: CalendarDates) {
    const events = (dates ? sources : []).map(([id, list, color, contrastColor]) => {
      const inList = dates?.[list] ?? []
      const defaultAllDay = list !== 'Events'
      return { id, color, contrastColor, defaultAllDay, events: defaultAllDay ? inList.map(throughLastDay) : inList }
    })
    // Drawn anew, a date would close what has just been opened at it.
    if (JSON.stringify(events) !== JSON.stringify(card.CalendarEvents)) card.CalendarEvents = events
    card.hasEvents = sources.some(([, list]) => dates?.[list]?.length)
  }
}
