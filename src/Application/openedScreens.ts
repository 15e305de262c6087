import { on } from '#framework/events'
import { focusScreen, isField } from '#platform/masks'

/** A phone would bring up its keyboard for a field, and what shows a hint while it has the focus would cover the screen. */
const takesFocusBack = (control: HTMLElement) => control.isConnected && !isField(control) && !control.matches('[data-hint]')

/**
 * Who works by keyboard goes on in the screen that they open, not in the menu before it, unless that has more to choose; and
 * in a kept one from the control by which they left it. Until somebody does something, the focus stays at the page's beginning.
 */
export function focusOpenedScreens() {
  const leftAt = new WeakMap<Element, HTMLElement>()
  let entered: Element | null = null
  let isUsed = false

  for (const type of ['keydown', 'pointerdown']) window.addEventListener(type, () => (isUsed = true), { capture: true, once: true })
  window.addEventListener('focusin', ({ target }) => {
    const screen = target instanceof HTMLElement && target.closest('.screen')
    if (screen) leftAt.set(screen, target)
  })
  on('viewAfterEnter', (state) => {
    const screen = document.querySelector<HTMLElement>(`.screen[data-state="${state}"]`)
    // The address of a screen may change while one works in it.
    if (!screen || screen === entered) return
    entered = screen
    const control = leftAt.get(screen)
    if (isUsed) focusScreen(control && takesFocusBack(control) ? control : screen)
  })
}
