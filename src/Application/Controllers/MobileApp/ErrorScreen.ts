import { reactive } from 'vue'
import { navigation } from '#framework/navigation'
import { utility } from '#app/Utility'
import { Page } from '#app/page-globals/Page'

/** How the API client hands a failure over. */
interface ErrorParams {
  /** "timeout" when no answer arrived at all, otherwise "error". */
  opt?: string | null
  msg?: string | null
  service?: string | null
  /** The failed reply and the request's parameters, as JSON. */
  xhr?: string | null
  allParams?: string | null
}

const general = {
  title: 'An error has occurred',
  subtitle: 'An error has occurred, please check that your device is connected to the internet and try again.',
}
const timeout = {
  title: 'Your connection timed out',
  subtitle: "Please check that you're connected to the internet and try again.",
}

/** What the error screen shows. The page's own scripts may call it too. */
export const ErrorScreen = reactive({
  ...general,
  details: '',
  showsDetails: false,

  Load() {
    const { opt = null, msg = null, service = null, xhr = null, allParams = null } = navigation.current.params as ErrorParams
    const details = ['Error Details: ', ...[opt, msg, service, allParams, xhr].map(String)].join('\n')
    Object.assign(ErrorScreen, opt === 'timeout' ? timeout : general, { details, showsDetails: false })
    if (opt !== 'timeout') utility.Error('Error Page Hit!', { opt, msg, service, xhr, allParams })
  },

  Restart() {
    ErrorScreen.title = 'Dashboard'
    Page.GoTo('dashboard')
  },
})
