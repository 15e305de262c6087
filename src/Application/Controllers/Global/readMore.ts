let listening = false

/** A text of class "readmore" is cut short until it is tapped. */
export function openReadMoreOnTap() {
  if (listening) return
  listening = true
  document.addEventListener('click', ({ target }) => {
    if (target instanceof Element) target.closest('.readmore')?.classList.remove('readmore')
  })
}
