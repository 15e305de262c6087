/*
 * Mounts the calendar component on the real page and reads the drawn text to learn which events it
 * shows. Sources and options change through one reactive object that the root's render function
 * passes on, so each check after such a change first waits a tick for the redraw.
 */
import type { CalendarOptions, EventSourceInput } from 'fullcalendar'
import { createApp, h, nextTick, shallowReactive } from 'vue'
import { expect, test } from 'vitest'
import { CALENDAR_DEFAULTS } from '#app/Directives/Calendar/defaults'
import { provideService } from '#framework/modules'
import Calendar from './calendar.vue'

const source = (title: string): EventSourceInput => ({ events: [{ title, start: '2026-03-10' }] })
const options = (more: CalendarOptions = {}): CalendarOptions => ({
  initialView: 'dayGridMonth',
  initialDate: '2026-03-01',
  headerToolbar: false,
  ...more,
})

test('a calendar shows exactly the bound sources, and is built anew for other options alone', async () => {
  provideService('CALENDAR_DEFAULTS', CALENDAR_DEFAULTS)
  const props = shallowReactive({ modelValue: [source('Walk'), source('Swim')], options: options() })
  const place = document.body.appendChild(document.createElement('div'))
  const app = createApp(() => h(Calendar, props))
  app.mount(place)
  const titles = () => ['Walk', 'Swim', 'Run'].filter((title) => place.textContent!.includes(title))
  expect(titles()).toEqual(['Walk', 'Swim'])

  props.modelValue = [source('Run')]
  await nextTick()
  expect(titles()).toEqual(['Run'])

  // Kept to compare by identity below: a changed handler alone must leave this very element in
  // place.
  const drawn = place.querySelector('.calendar')!.firstElementChild
  props.options = options({ eventClick: () => {} })
  await nextTick()
  expect(place.querySelector('.calendar')!.firstElementChild).toBe(drawn)
  // The grid of May doesn't reach back to 10 March, so no title can be found.
  props.options = options({ initialDate: '2026-05-01' })
  await nextTick()
  expect(titles()).toEqual([])

  app.unmount()
  expect(place.childElementCount).toBe(0)
})
