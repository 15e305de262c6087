import { facility } from './facility'

export interface PageListeners {
  /** A page has finished loading. */
  onPage(address: string): void
  /** A page posted a message; `address` is the page's, or at least its origin. */
  onMessage(message: unknown, address: string): void
  onError(error: unknown): void
}

/** A browser over the app, for another host's pages; it begins without cookies and has a "Close" button. */
export interface InAppBrowser {
  open(address: string, listeners: PageListeners): void
  close(): void
}

let close = () => {}

const browser: InAppBrowser = {
  open(address, listeners) {
    close()
    const frame = Object.assign(document.createElement('iframe'), { src: address, title: 'Web page' })
    const button = Object.assign(document.createElement('button'), { textContent: 'Close', onclick: () => close() })
    const dialog = document.createElement('dialog')
    dialog.className = 'in-app-browser'
    dialog.append(button, frame)

    frame.addEventListener('load', () => {
      const page = addressOf(frame)
      if (page) listeners.onPage(page)
    })
    const receive = ({ source, data, origin }: MessageEvent) => source === frame.contentWindow && listeners.onMessage(data, origin)
    window.addEventListener('message', receive)
    dialog.addEventListener('close', () => {
      window.removeEventListener('message', receive)
      dialog.remove()
    })
    close = () => dialog.close()
    document.body.append(dialog)
    dialog.showModal()
  },
  close: () => close(),
}

export const inAppBrowser = facility(browser, () => import('./native/in-app-browser'))

/** A browser tells only our own origin's addresses. */
function addressOf(frame: HTMLIFrameElement) {
  try {
    return frame.contentWindow?.location.href
  } catch {
    return undefined
  }
}
