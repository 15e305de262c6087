import { facility } from './facility'

interface SystemBrowser {
  open(url: string): void
}

const browser: SystemBrowser = {
  open: (url) => void window.open(url, '_blank', 'noopener'),
}

const systemBrowser = facility(browser, () => import('./native/system-browser'))

/** Opens an address outside the app: on the phone in the system's browser, elsewhere in a new tab. */
export const openInBrowser = (url: string) => systemBrowser.open(url)
