/**
 * Busy overlays. The page's mask is a modal dialog without a way out: while it shows, the browser keeps pointer,
 * keyboard and screen reader away from the page. A mask over one element makes that element inert.
 */

/** The mask that the main page carries until the app has started. */
const startMask = () => document.getElementById('startmask')

let pageMask: HTMLDialogElement | undefined
let pageIsMasked = false

/** The message that the page's mask shows now. */
export const pageMaskMessage = () => (pageIsMasked ? messageOf(pageMask!) : messageOf(startMask()))

export function maskPage(message: string, percentage?: number) {
  const first = startMask()
  // It goes on for the first work: another mask in its place would flicker, and cost a slow phone time.
  if (first && percentage === undefined) return write(first, message)
  pageMask ??= createPageMask()
  write(pageMask, message, percentage)
  pageIsMasked = true
  if (pageMask.open) return
  document.body.append(pageMask)
  pageMask.showModal()
  // Only now: what waits for an uncovered page goes on waiting.
  endStartMask()
}

export function unmaskPage() {
  endStartMask()
  pageIsMasked = false
  pageMask?.close()
  pageMask?.remove()
}

function endStartMask() {
  const mask = startMask()
  mask?.remove()
  mask?.dispatchEvent(new Event('close'))
}

/** What one types into, or is about to. */
export const isField = (element: Element | null) => !!element?.matches('input, select, textarea, [contenteditable=true]')

/** Nothing on the page takes the focus while a mask or a message lies over it. Does something at once, or when they have gone. */
export function onceUncovered(act: () => void) {
  const cover = document.querySelector('dialog[open], #startmask')
  if (cover) cover.addEventListener('close', () => onceUncovered(act), { once: true })
  else act()
}

/**
 * Gives a screen or a part of it the focus, so that who works by keyboard goes on there. A field that has it keeps it, and so
 * does a menu that has more to choose.
 */
export const focusScreen = (element: HTMLElement) =>
  onceUncovered(() => {
    const { activeElement } = document
    if (!isField(activeElement) && !activeElement?.closest('[data-keeps-focus]') && !element.contains(activeElement))
      element.focus({ preventScroll: true })
  })

/** What had the focus inside an element when its mask came. */
const focused = new WeakMap<Element, HTMLElement>()

export function maskElement(element: Element, message = '', percentage?: number) {
  const active = document.activeElement
  if (active instanceof HTMLElement && element.contains(active)) focused.set(element, active)
  const mask = ownMask(element) ?? element.appendChild(createMask('div'))
  write(mask, message, percentage)
  element.toggleAttribute('data-masked', true)
  element.toggleAttribute('inert', true)
  element.setAttribute('aria-busy', 'true')
  announce(message || 'Loading...')
}

export function unmaskElements(elements: Element[]) {
  for (const element of elements) {
    ownMask(element)?.remove()
    for (const name of ['data-masked', 'inert', 'aria-busy']) element.removeAttribute(name)
    // Who works by keyboard goes on from where they were.
    if (document.activeElement === document.body) focused.get(element)?.focus({ preventScroll: true })
    focused.delete(element)
  }
  // Also when they have left the page with their masks.
  if (!document.querySelector('[data-masked]')) announce('')
}

/** An inert element is silent, so what its mask says is read out from beside it. */
function announce(message: string) {
  const voice = document.getElementById('maskvoice') ?? document.body.appendChild(createVoice())
  voice.textContent = message
}

function createVoice() {
  const voice = document.createElement('div')
  voice.id = 'maskvoice'
  voice.className = 'for-readers'
  // Below the page it would let that be scrolled.
  voice.style.top = '0'
  voice.setAttribute('role', 'status')
  return voice
}

const ownMask = (element: Element) => element.querySelector<HTMLElement>(':scope > .mask')
const messageOf = (mask: Element | null) => mask?.querySelector('.loaddotsmsg')?.textContent ?? ''

function createPageMask() {
  const mask = createMask('dialog')
  mask.dataset.page = ''
  mask.setAttribute('aria-label', 'Please wait')
  mask.addEventListener('cancel', (event) => event.preventDefault())
  // Browsers let a second request to close pass, and a key typed just then would reach the page.
  mask.addEventListener('keydown', (event) => event.key === 'Escape' && event.preventDefault())
  mask.addEventListener('close', () => pageIsMasked && !mask.open && mask.showModal())
  return mask
}

function createMask<Tag extends 'div' | 'dialog'>(tag: Tag) {
  const mask = document.createElement(tag)
  mask.className = 'mask'
  const box = document.createElement('div')
  box.className = 'mask-box'
  const message = document.createElement('p')
  message.className = 'loaddotsmsg'
  message.setAttribute('role', 'status')
  const spinner = document.createElement('span')
  spinner.className = 'mask-spinner'
  box.append(spinner, message)
  mask.append(box)
  return mask
}

function write(mask: Element, message: string, percentage?: number) {
  mask.querySelector('.loaddotsmsg')!.textContent = message
  mask.querySelector('progress')?.remove()
  if (percentage === undefined) return
  const progress = document.createElement('progress')
  progress.max = 100
  progress.value = percentage
  mask.querySelector('.mask-box')!.append(progress)
}
