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
  close(yes?: boolean): void
}

/** The open boxes; the first one shows. */
export const messageBoxes = shallowReactive<OpenMessageBox[]>([])
let count = 0

/** Completes when the box is closed; with nothing if that was no answer, as by Escape. */
export function showMessageBox(box: MessageBox): Promise<boolean | undefined> {
  return new Promise((resolve) => {
    const open = {
      ...box,
      number: ++count,
      close(yes?: boolean) {
        if (!messageBoxes.includes(open)) return
        messageBoxes.splice(messageBoxes.indexOf(open), 1)
        resolve(yes)
      },
    }
    messageBoxes.push(open)
  })
}

/** Nobody is left to answer. Messages stay. */
export const closeQuestions = () => [...messageBoxes].filter(({ no }) => no).forEach((box) => box.close())
