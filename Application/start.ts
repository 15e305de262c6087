/*
 * Holds the start that the entry modules share: globals, Quasar and styles. The app's own styles
 * are imported after Quasar's, so they win between rules of equal weight.
 */
import { Quasar } from 'quasar'
import iconSet from 'quasar/icon-set/svg-material-icons-round'
import 'quasar/dist/quasar.css'
import '@fontsource-variable/open-sans/index.css'
import '../src/Styles/kestrova.css'
import '../src/Styles/kit.css'
import { startApp } from '#framework/start'
import { installGlobals } from './globals'

/** Starts the app once its classes are registered. */
export function start(beside: string[] = []) {
  // Comes first so that `Utility` is in place before the app starts.
  installGlobals()
  startApp('kestrova', beside, (app) => app.use(Quasar, { config: {}, iconSet }))
}
