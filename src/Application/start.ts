import { Quasar } from 'quasar'
import '../Styles/quasar.sass'
import 'virtual:quasar/components.sass'
import '@fontsource-variable/open-sans/index.css'
import '../Styles/kestrova.css'
import '../Styles/kit.css'
import { fetchScreensAhead } from '#framework/ahead'
import { on } from '#framework/events'
import { startApp, type Beside } from '#framework/start'
import { inShell } from '#platform/facility'
import { reportUncaught } from '#platform/monitoring'
import { guardDoubleTaps } from './doubleTaps'
import { focusOpenedScreens } from './openedScreens'
import { installGlobals } from './globals'
import { iconSet } from './iconSet'
import { readTypedCommas } from './typedCommas'

/** Starts the app once its classes are registered. */
export function start(beside: Beside = []) {
  installGlobals()
  guardDoubleTaps()
  focusOpenedScreens()
  readTypedCommas()
  // A notice of the browser, as of a late resizing, carries no error.
  window.addEventListener('error', ({ error }) => error && reportUncaught(error))
  window.addEventListener('unhandledrejection', ({ reason }) => reportUncaught(reason))
  on('drawingFailed', reportUncaught)
  // In the shell all files are on the device already.
  if (import.meta.env.PROD && !inShell()) fetchScreensAhead()
  startApp('kestrova', beside, (app) => {
    app.config.errorHandler = reportUncaught
    // The phone's back button is ours.
    app.use(Quasar, { config: { capacitor: { backButton: false } }, iconSet })
  })
}
