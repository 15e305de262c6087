/** Old web views have custom events, but no constructor for them. */
export function provideCustomEvent() {
  if (typeof window.CustomEvent === 'function') return
  const create = (type: string, { bubbles = false, cancelable = false, detail = null }: CustomEventInit = {}) => {
    const event = document.createEvent('CustomEvent')
    event.initCustomEvent(type, bubbles, cancelable, detail)
    return event
  }
  window.CustomEvent = function CustomEvent(type: string, init?: CustomEventInit) {
    return create(type, init)
  } as unknown as typeof CustomEvent
}
