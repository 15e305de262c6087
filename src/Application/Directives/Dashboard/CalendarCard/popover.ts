import type { CalendarOptions, EventApi } from 'fullcalendar'
import { onDeactivated, shallowRef, watch } from 'vue'
import type { CalendarEvent } from '#contract/Dashboard'
import { dateOf } from '#framework/dates'
import { navigation } from '#framework/navigation'
import { isState } from '#framework/states'

export const datesOf = ({ start, end, extendedProps }: EventApi) =>
  [start, extendedProps.lastDay ?? end]
    .filter(Boolean)
    .map((date) => dateOf(date).format('MMMM Do YYYY'))
    .join(' to ')

/**
 * The popover of the event that has the focus. It never takes the focus itself: Enter on the event presses its "View",
 * and so Tab goes on from one event to the next.
 */
export function useEventPopover() {
  const shown = shallowRef<{ event: EventApi; element: HTMLElement }>()
  const close = () => (shown.value = undefined)
  onDeactivated(close)
  // It would stay behind over other cards. The scrolling that brings its event into view is over with the next frame.
  watch(shown, (isOpen, _, onCleanup) => {
    if (!isOpen) return
    const closed = new AbortController()
    requestAnimationFrame(() => addEventListener('scroll', close, { capture: true, signal: closed.signal }))
    onCleanup(() => closed.abort())
  })

  /** Opens what the event is about; false where it has no screen. */
  function view({ extendedProps }: EventApi) {
    const { link = '', linkParams } = extendedProps as Partial<CalendarEvent>
    if (!isState(link)) return false
    void navigation.go(link, linkParams ?? {})
    return true
  }

  const eventDidMount: CalendarOptions['eventDidMount'] = ({ event, el: element }) => {
    const open = () => (shown.value = { event, element })
    Object.assign(element, { tabIndex: 0, role: 'button', ariaLabel: `${event.title}, ${datesOf(event)}` })
    element.dataset.hint = ''
    element.addEventListener('focus', open)
    element.addEventListener('blur', close)
    // Not every browser focuses what is tapped.
    element.addEventListener('click', () => (document.activeElement === element ? open() : element.focus()))
    element.addEventListener('keydown', ({ key }) => {
      if (key === 'Escape') close()
      else if (key === 'Enter' && !view(event)) open()
    })
  }
  const eventWillUnmount: CalendarOptions['eventWillUnmount'] = ({ el }) => el === shown.value?.element && close()

  return { shown, view, hooks: { eventDidMount, eventWillUnmount } }
}
