import { on } from '#framework/events'

/** In the set-up of a screen that shows days: once the app has been away, or without a connection, tomorrow may be today. */
export function onComeback(refresh: () => unknown) {
  on('appResumed', refresh)
  on('connectionBack', refresh)
}
