import { shallowReactive } from 'vue'

/** A message or a yes/no question of the console, whose texts may hold markup. */
export interface MessageBox {
  title: string
  messages: string[]
  /** Without it the box only tells something. */
  no?: string
  yes: string
}

export interface OpenMessageBox extends MessageBox {
  number: number
  closed: Promise<boolean | undefined>
  close(yes?: boolean): void
}

/** The open boxes; the first one shows. */
export const messageBoxes = shallowReactive<OpenMessageBox[]>([])
let count = 0

const saysSame = (one: MessageBox, other: MessageBox) =>
  !one.no && !other.no && JSON.stringify([one.title, one.messages]) === JSON.stringify([other.title, other.messages])

/**
 * Completes when the box is closed; with nothing if that was no answer, as by Escape. What an open box says already, as when
 * several calls fail together, is not said again.
 */
export function showMessageBox(box: MessageBox): Promise<boolean | undefined> {
  const same = messageBoxes.find((open) => saysSame(open, box))
  if (same) return same.closed
  const open = { ...box, number: ++count } as OpenMessageBox
  open.closed = new Promise((resolve) => {
    open.close = (yes) => {
      if (!messageBoxes.includes(open)) return
      messageBoxes.splice(messageBoxes.indexOf(open), 1)
      resolve(yes)
    }
  })
  messageBoxes.push(open)
  return open.closed
}

/** Nobody is left to answer. Messages stay. */
export const closeQuestions = () => [...messageBoxes].filter(({ no }) => no).forEach((box) => box.close())
