import { facility } from './facility'

/** Boxes with plain text that wait for the member's answer. */
export interface Dialogs {
  alert(box: { title: string; message: string; button: string }): Promise<void>
  /** True: confirmed. */
  confirm(box: { title: string; message: string; yes: string; no: string }): Promise<boolean>
}

const browser: Dialogs = {
  alert: async ({ title, message, button }) => void (await show(title, message, { yes: button })),
  confirm: ({ title, message, yes, no }) => show(title, message, { no, yes }),
}

export const dialogs = facility(browser, () => import('./native/dialogs'))

let last: Promise<unknown> = Promise.resolve()

/** Each waits for the one before, as on a device. */
function show(...box: Parameters<typeof draw>) {
  const answer = last.then(() => draw(...box))
  last = answer
  return answer
}

function draw(title: string, message: string, answers: Record<string, string>) {
  const buttons = Object.entries(answers).map(([value, text]) =>
    Object.assign(create('button', text), { value, autofocus: value === 'yes' }),
  )
  const form = Object.assign(create('form'), { method: 'dialog' })
  form.append(create('h2', title), create('p', message), ...buttons)
  const box = create('dialog')
  box.className = 'message-box'
  box.setAttribute('role', 'alertdialog')
  box.setAttribute('aria-label', title || message)
  box.append(form)
  document.body.append(box)
  openBox(box)
  return new Promise<boolean>((resolve) => {
    box.addEventListener('close', () => {
      box.remove()
      resolve(box.returnValue === 'yes')
    })
  })
}

/** Whoever is writing when a box opens goes on for a moment. These keys neither answer nor close it. */
export function openBox(box: HTMLDialogElement) {
  const rest = 500
  let typedAt = document.activeElement?.matches('input, textarea, [contenteditable=true]') ? Date.now() : 0
  const passOver = (event: KeyboardEvent) => {
    if (Date.now() - typedAt > rest) return void (typedAt = 0)
    // Whoever presses these again and again means the box.
    if (event.repeat || !['Enter', 'Escape'].includes(event.key)) typedAt = Date.now()
    event.preventDefault()
  }
  for (const name of ['keydown', 'keyup'] as const) box.addEventListener(name, passOver)
  box.showModal()
}

const create = <Tag extends keyof HTMLElementTagNameMap>(tag: Tag, text = '') =>
  Object.assign(document.createElement(tag), { textContent: text })
