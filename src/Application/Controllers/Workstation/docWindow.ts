import { onScopeDispose, watch, type Ref } from 'vue'
import { service } from '#framework/modules'
import { root } from '#framework/root'

declare module '#framework/root' {
  interface Root {
    /** Set while a case's documents show in a window of their own: the timer that looks whether it is still open. */
    DocWindowPoll?: number
  }
}

export const viewerPage = '/views/workstation/docs_popout.html'

let docWindow: Window | null = null
/** Of the case on screen. */
let shown: Ref<string[]> | undefined

/** Has the viewer page in a frame or a window show these files, and no others. */
export const UpdateDocs = (viewer: Window | null | undefined, documents: string[]) =>
  viewer?.postMessage({ documents: [...documents] }, window.origin)

const updateWindow = () => UpdateDocs(docWindow, shown?.value ?? [])

/** The second window, if there is or will be one, shows these files as long as the screen lives. */
export function useDocWindow(documents: Ref<string[]>) {
  shown = documents
  watch(documents, updateWindow, { immediate: true })
  onScopeDispose(() => {
    // The next case's screen is set up before this one ends.
    if (shown === documents) shown = undefined
    updateWindow()
  })
}

export function PopOutDocs() {
  const opened = window.open(viewerPage, '_blank', 'popup,width=900,height=1000')
  if (!opened) return service('UI').ShowAlert('Your browser has blocked the window. Please allow pop-ups for this site.')
  docWindow = opened
  const listening = new AbortController()
  const { signal } = listening
  // The page asks whenever it has loaded.
  window.addEventListener('message', ({ source }) => source === opened && updateWindow(), { signal })
  // Nobody would tell it of the next case.
  window.addEventListener('pagehide', () => opened.close(), { signal })
  root.DocWindowPoll = window.setInterval(() => {
    if (!opened.closed) return
    listening.abort()
    clearInterval(root.DocWindowPoll)
    root.DocWindowPoll = undefined
    docWindow = null
  }, 300)
}
