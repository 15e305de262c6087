import { noteContext } from '#app/Services/MobileUnifyAPI/context'
import { on } from '#framework/events'
import { hasService, service } from '#framework/modules'
import { dialogs } from '#platform/dialogs'
import { maskElement, maskPage, pageMaskMessage, unmaskElements, unmaskPage } from '#platform/masks'
import { createActionButton } from './floating-buttons'
import { closeQuestions, showMessageBox } from './message-boxes'
import { loadingSayings } from './sayings'
import { togglePanel } from './panels'

/** Masks, message boxes and yes/no questions. */
export interface UI {
  /** Masks the page, or one element; page masks are counted. Prefer `masked`, which releases once. */
  ShowMask(message?: string, element?: string | Element, percentage?: number): void
  HideMask(element?: string | Element): void
  /**
   * Masks the page, or one element, while `work` runs, and releases the mask once, whatever the outcome. Nobody else's
   * `HideMask` lifts it from the page; leaving the screen does.
   */
  masked<Result>(work: () => Promise<Result>, message?: string, element?: string | Element): Promise<Result>
  /**
   * The callback runs when the box is closed, or at once when there is nothing to say. While the app is in the background, the
   * box waits for its return.
   */
  ShowAlert(message: string | string[] | undefined, title?: string, callback?: () => void, buttonText?: string): void
  /** Resolves to the answer after its action has run. A box closed in the console, or answered in a later context, gives and runs nothing. */
  Confirm(message: string, title?: string, onConfirm?: () => void, onDecline?: () => void): Promise<boolean | undefined>
  toggleAccordion(id: string | number, prefix?: string): void
  actionButtonCreate(icon: string, color: string, onClick: () => void): FloatingButton
}

/** A floating action button over the page. */
export interface FloatingButton {
  readonly visible: boolean
  show(): void
  /** Completes when the button is hidden. */
  hide(): Promise<void>
  remove(): void
}

declare module '#framework/modules' {
  interface Services {
    UI: UI
  }
}

/** The phone's boxes are the device's own and show plain text. */
const isPhone = Environment.purpose === 'mobile'

export function createUI(): UI {
  let holders = 0
  const working = new Set<symbol>()
  const unmask = () => {
    if (!holders && !working.size) unmaskPage()
  }

  on('viewEnter', () => {
    if (!working.size) return
    working.clear()
    unmask()
  })

  const untold: Parameters<UI['ShowAlert']>[] = []
  on('appResumed', () => untold.splice(0).forEach((alert) => ui.ShowAlert(...alert)))

  // What belonged to somebody else is told to nobody, but who waits for the end of a message goes on.
  on('contextBegins', () => {
    closeQuestions()
    for (const [, , callback] of untold.splice(0)) callback?.()
  })

  on('drawingFailed', () => {
    holders = 0
    working.clear()
    unmask()
  })

  const ui: UI = {
    ShowMask(message, element, percentage) {
      if (element) return elementsOf(element).forEach((each) => maskElement(each, message, percentage))
      holders++
      maskPage(message || saying(), percentage)
    },

    HideMask(element) {
      if (element) return unmaskElements(elementsOf(element))
      holders = Math.max(0, holders - 1)
      unmask()
    },

    async masked(work, message, element) {
      const hold = Symbol()
      if (element) ui.ShowMask(message, element)
      else {
        working.add(hold)
        maskPage(message || saying())
      }
      try {
        return await work()
      } finally {
        if (element) ui.HideMask(element)
        else if (working.delete(hold)) unmask()
      }
    },

    ShowAlert(message, title = 'Attention', callback, buttonText = 'OK') {
      const messages = [message ?? []].flat().filter(Boolean)
      if (!messages.length) return callback?.()
      if (isInBackground()) return void untold.push([message, title, callback, buttonText])
      const closed = isPhone
        ? alertOnce({ title, message: messages.join('\n'), button: buttonText })
        : showMessageBox({ title, messages, yes: 'OK' })
      void closed.finally(() => callback?.())
    },

    async Confirm(message, title = '', onConfirm, onDecline) {
      const lasts = noteContext()
      const answer = await (isPhone
        ? dialogs.confirm({ title, message, yes: 'Yes', no: 'No' })
        : showMessageBox({ title, messages: [message], yes: 'Yes', no: 'No' }))
      // The phone's box can't be taken away when its member's session ends.
      const yes = lasts() ? answer : undefined
      if (yes) onConfirm?.()
      else if (yes === false) onDecline?.()
      return yes
    },

    toggleAccordion: (id, prefix = 'collapse') => togglePanel(`${prefix}${id}`),
    actionButtonCreate: createActionButton,
  }
  return ui
}

const openAlerts = new Map<string, Promise<void>>()

/** What an open box of the phone says already, as when several calls fail together, is not said again. */
function alertOnce(box: Parameters<typeof dialogs.alert>[0]) {
  const key = JSON.stringify(box)
  const closed = openAlerts.get(key) ?? dialogs.alert(box).finally(() => openAlerts.delete(key))
  openAlerts.set(key, closed)
  return closed
}

const elementsOf = (element: string | Element) => (typeof element === 'string' ? [...document.querySelectorAll(element)] : [element])
const isInBackground = () => hasService('PageServ') && service('PageServ').getDeviceIsInBackground()

/** A page that shows a saying keeps it; any other message gives way to a new one. */
function saying() {
  const shown = pageMaskMessage()
  return loadingSayings.includes(shown) ? shown : loadingSayings[Math.floor(Math.random() * loadingSayings.length)]!
}
