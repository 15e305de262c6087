import type { CalendarOptions, EventSourceInput } from 'fullcalendar'
import type { Biometric } from '#contract/Biometrics'
import { serverDay, startOfDay } from '#framework/dates'

const day = (fromToday: number) => serverDay(startOfDay().add(fromToday, 'day'))

export const eventSources: EventSourceInput[] = [
  { id: 'challenges', color: '#47780f', events: [{ title: 'Step Challenge', start: day(-6), end: day(5) }] },
  {
    id: 'payments',
    color: '#12689a',
    events: [
      { title: '$20.00 paid', start: day(1) },
      { title: 'Flu clinic', start: `${day(1)}T09:30:00` },
    ],
  },
]

export const calendarOptions: CalendarOptions = {
  initialView: 'dayGridMonth',
  height: 560,
  headerToolbar: { start: 'title', end: 'today prev,next' },
}

const history = (values: number[]) => values.map((y, index) => ({ x: day((index - values.length) * 90), y }))

export const biometrics: Biometric[] = [
  {
    title: 'LDL',
    severity: 'normal',
    label: 'Optimal',
    description: '<p>Below <b>100 mg/dL</b> is best.</p>',
    series: [{ name: 'LDL', data: history([131, 128, 118, 104, 96]) }],
  },
  {
    title: 'Blood Pressure',
    severity: 'elevated',
    label: 'Elevated',
    description: '<p>Two figures: when the heart beats, and when it rests.</p>',
    series: [
      { name: 'Systolic', data: history([118, 121, 119, 127, 126]) },
      { name: 'Diastolic', data: history([76, 79, 77, 78, 79]) },
    ],
  },
]
