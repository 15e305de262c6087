import { facility } from './facility'

export interface PageListeners {
  /** A page begins to load. A browser can say so only when it has loaded. */
  onStart?(address: string): void
  /** A page has finished loading. */
  onPage?(address: string): void
  /** A page posted a message; `address` is the page's, or at least its origin. */
  onMessage?(message: unknown, address: string): void
  onError(error: unknown): void
}

/** A browser over the app, for another host's pages; it begins without cookies and has a "Close" button. */
export interface InAppBrowser {
  open(address: string, listeners: PageListeners, options?: { hidden?: boolean }): void
  close(): void
}

let close = () => {}

const browser: InAppBrowser = {
  open(address, listeners, { hidden = false } = {}) {
    close()
    const frame = Object.assign(document.createElement('iframe'), { src: address, title: 'Web page' })
    const button = Object.assign(document.createElement('button'), { textContent: 'Close', onclick: () => close() })
    const dialog = document.createElement('dialog')
    dialog.className = 'in-app-browser'
    dialog.append(button, frame)

    const arrive = (page?: string) => {
      if (!page) return
      listeners.onStart?.(page)
      listeners.onPage?.(page)
    }
    frame.addEventListener('load', () => arrive(addressOf(frame)))
    if (hidden) return loadUnseen(frame)

    const receive = ({ source, data, origin }: MessageEvent<{ ownPath?: string } | null>) => {
      if (source !== frame.contentWindow) return
      // The sandbox's pages on other hosts say where they are.
      if (data?.ownPath?.startsWith('/')) arrive(origin + data.ownPath)
      else listeners.onMessage?.(data, origin)
    }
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

/** Without scripts, since such a visit may end on the app's own page. */
function loadUnseen(frame: HTMLIFrameElement) {
  frame.hidden = true
  frame.setAttribute('sandbox', 'allow-same-origin')
  close = () => frame.remove()
  document.body.append(frame)
}

/** A browser tells only our own origin's addresses. */
function addressOf(frame: HTMLIFrameElement) {
  try {
    return frame.contentWindow?.location.href
  } catch {
    return undefined
  }
}
