import type { InAppBrowser } from '../in-app-browser'

interface PluginEvent {
  url: string
  data?: unknown
  code?: number
  message?: string
}

/** As the plugin puts it on the page. */
interface PluginWindow {
  addEventListener(type: 'loadstart' | 'loadstop' | 'loaderror' | 'message', listener: (event: PluginEvent) => void): void
  close(): void
}

declare global {
  interface Cordova {
    InAppBrowser: { open(address: string, target: string, options: string): PluginWindow }
  }
}

const options = [
  'location=yes', // On Android the toolbar is part of the address bar.
  'hideurlbar=yes',
  'hidenavigationbuttons=yes',
  'toolbar=yes',
  'closebuttoncaption=Close',
  'enableViewportScale=yes',
  'clearcache=yes',
  'clearsessioncache=yes',
]

/** On iOS a load that another one takes over, as when a page forwards, ends with one of these. */
const interruptions = [-999, 102]

let current: PluginWindow | undefined

const browser: InAppBrowser = {
  open(address, { onStart, onPage, onMessage, onError }, { hidden = false } = {}) {
    const opened = window.cordova!.InAppBrowser.open(address, '_blank', [...options, `hidden=${hidden ? 'yes' : 'no'}`].join(','))
    // Messages come without their page's address.
    let page = address
    opened.addEventListener('loadstart', ({ url }) => {
      page = url
      onStart?.(url)
    })
    opened.addEventListener('loadstop', ({ url }) => {
      page = url
      onPage?.(url)
    })
    opened.addEventListener('message', ({ data }) => onMessage?.(data, page))
    opened.addEventListener('loaderror', ({ code = 0, message }) => {
      if (!interruptions.includes(code)) onError(new Error(message ?? 'A page could not be loaded.'))
    })
    current = opened
  },
  close: () => current?.close(),
}
export default browser
