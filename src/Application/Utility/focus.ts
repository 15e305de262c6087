import { nextTick, onBeforeUnmount, onMounted, watch, type Ref } from 'vue'

/** For something that shows while `open` gives a value, such as a form in its button's place: when it goes with the focus in it, `heir` gets the focus. */
export function returnFocus<Open>(open: () => Open, heir: (was: NonNullable<Open>) => HTMLElement | null | undefined) {
  const leave = async (now: Open, was: Open) => {
    if (now || !was || document.activeElement !== document.body) return
    // The heir may be about to show again.
    await nextTick()
    heir(was)?.focus()
  }
  watch(open, leave, { flush: 'post' })
}

/**
 * For an element that is about to go with the focus in it. The returned function, called once it has been taken out, gives
 * the focus to the nearest one that is left, so that who works by keyboard goes on from there.
 */
export function noteNeighbours(element: Element | null) {
  const near: (Element | null)[] = []
  for (let each = element; each && !each.matches('.screen'); each = each.parentElement)
    near.push(each.nextElementSibling, each.previousElementSibling)

  return async () => {
    await nextTick()
    const next = near.find((each) => each?.isConnected && each.getClientRects().length)
    if (!(next instanceof HTMLElement)) return
    const control = next.querySelector<HTMLElement>('a[href], button:enabled')
    if (!control) next.tabIndex = -1
    const target = control ?? next
    target.focus({ preventScroll: true })
  }
}

/**
 * Whatever is taken out of `area` with the focus in it, such as a row by its own button, leaves the focus to what stands
 * nearest. What only moves keeps it.
 */
export function keepFocus(area: Readonly<Ref<HTMLElement | null>>) {
  let focused: HTMLElement | undefined
  let focusNear: (() => Promise<void>) | undefined
  const noteFocus = ({ target }: FocusEvent) => {
    // A grid looks after its own.
    focused = (target as Element).closest('[role=grid]') ? undefined : (target as HTMLElement)
    focusNear = focused && noteNeighbours(focused)
  }
  const observer = new MutationObserver((changes) => {
    if (!focused) return
    if (focused.isConnected) {
      const hasMoved = changes.some(({ removedNodes }) => [...removedNodes].some((each) => each.contains(focused!)))
      if (hasMoved && document.activeElement === document.body) focused.focus({ preventScroll: true })
      return
    }
    focused = undefined
    // Whoever took it out may be about to choose a place for the focus.
    void nextTick(() => {
      if (document.activeElement === document.body) void focusNear!()
    })
  })
  onMounted(() => {
    area.value!.addEventListener('focusin', noteFocus)
    observer.observe(area.value!, { childList: true, subtree: true })
  })
  onBeforeUnmount(() => observer.disconnect())
}
