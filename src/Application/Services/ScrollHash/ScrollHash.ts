/*
 * Scrolls to an element by its id after a delay of one second, and opens it if it is an accordion
 * group. Elements that are missing or stand in a tab other than the addressed one are left alone.
 */
import { navigation } from '#framework/navigation'
import { after } from '#framework/timers'

/** Scrolls a screen to what the address names behind "#". */
export interface ScrollHash {
  /** Waits for the screen to settle; an accordion's panel is opened too. */
  scroll(elementID: string, adjustment?: number): void
}

declare module '#framework/modules' {
  interface Services {
    scrollhash: ScrollHash
  }
}

export const createScrollHash = (): ScrollHash => ({
  scroll: (elementID, adjustment = 0) => void after(1000, () => scrollNow(elementID, adjustment)),
})

function scrollNow(elementID: string, adjustment: number) {
  const element = document.getElementById(elementID)
  if (!element || !isInAddressedTab(element)) return
  scrollTo(element.querySelector('.accordion-header') ?? element, adjustment)
  if (element.matches('.accordion-group')) {
    // Looked up only when the timer fires, and only while collapsed: a click on an open panel
    // would close it.
    after(1300, () => element.querySelector<HTMLElement>('.accordion-header [aria-expanded="false"]')?.click())
  }
}

function isInAddressedTab(element: Element) {
  const pane = element.closest<HTMLElement>('.tab-pane')
  // Outside any tab pane an element always counts. Inside one, the pane must be open and also be
  // the tab that the address names.
  return !pane || (pane.dataset.open !== undefined && pane.dataset.tab === navigation.current.params.tab)
}

function scrollTo(target: Element, adjustment: number) {
  const area = target.closest('.screen') ?? document.scrollingElement!
  // With the screen scrolled by 200, its top at 50, the target at 500 and an adjustment of -100,
  // this gives 200 + 500 - 50 - 100 = 550.
  const top = area.scrollTop + target.getBoundingClientRect().top - area.getBoundingClientRect().top + adjustment
  area.scrollTo({ top, behavior: 'smooth' })
}
