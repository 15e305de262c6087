/**
 * Scrolls to a place that may still move, while rows on the way get their true heights. From far away it first leaps
 * near it, so that nobody watches years fly by. Whoever scrolls meanwhile wants to be elsewhere, and ends it.
 */
export function glide(area: HTMLElement, top: () => number, milliseconds = 500) {
  const given = new AbortController()
  const { signal } = given
  for (const input of ['wheel', 'touchstart', 'keydown']) area.addEventListener(input, () => given.abort(), { signal, passive: true })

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
