/**
 * Scrolls to a place that may still move, while rows on the way get their true heights. From far away it first leaps
 * near it, so that nobody watches years fly by. Whoever scrolls or presses something meanwhile ends it: no row moves away
 * under the pointer.
 */
export async function glide(area: HTMLElement | null, top: () => number, milliseconds = 500) {
  if (!area) return
  const given = new AbortController()
  const { signal } = given
  // Enter and Tab only finish the date that leads here.
  const giveWay = (event: Event) => ['Enter', 'Tab'].includes((event as KeyboardEvent).key) || given.abort()
  for (const input of ['wheel', 'pointerdown', 'keydown']) area.addEventListener(input, giveWay, { signal, passive: true })

  const distance = top() - area.scrollTop
  const most = 1.5 * area.clientHeight
  const start = Math.abs(distance) > most ? top() - Math.sign(distance) * most : area.scrollTop
  const isCalm = window.matchMedia('(prefers-reduced-motion: reduce)').matches
  const begin = performance.now()

  return new Promise<void>((resolve) => {
    requestAnimationFrame(function step(now) {
      if (signal.aborted) return resolve()
      const part = isCalm ? 1 : Math.min(1, Math.max(0, now - begin) / milliseconds)
      area.scrollTop = start + (top() - start) * (1 - (1 - part) ** 3)
      if (part < 1) return requestAnimationFrame(step)
      // What the last leap brought into view has its height now.
      requestAnimationFrame(() => {
        if (!signal.aborted) area.scrollTop = top()
        given.abort()
        resolve()
      })
    })
  })
}
