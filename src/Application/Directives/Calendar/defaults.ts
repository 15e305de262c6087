/** What every calendar begins with. */
export const CALENDAR_DEFAULTS = Object.freeze({ locale: 'en' })

declare module '#framework/modules' {
  interface Services {
    CALENDAR_DEFAULTS: typeof CALENDAR_DEFAULTS
  }
}
