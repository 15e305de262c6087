import { Dialog } from '@capacitor/dialog'
import type { Dialogs } from '../dialogs'

const dialogs: Dialogs = {
  alert: async ({ title, message, button }) => void (await inTurn(() => Dialog.alert({ title, message, buttonTitle: button }))),
  confirm: async ({ title, message, yes, no }) =>
    !!(await inTurn(() => Dialog.confirm({ title, message, okButtonTitle: yes, cancelButtonTitle: no })))?.value,
}
export default dialogs

let last: Promise<unknown> = Promise.resolve()

/** An iPhone shows no box over another one or over a sheet of the system, and the plugin then never answers: each waits for the one before. */
function inTurn<Answer>(show: () => Promise<Answer>) {
  const turn = last.then(() => {
    const answered = new AbortController()
    return Promise.race([show(), pageTouched(answered.signal)]).finally(() => answered.abort())
  })
  last = turn.catch(() => {})
  return turn
}

/** No box stands before a page that can be touched, once it has had the time to appear. */
const pageTouched = (answered: AbortSignal) =>
  new Promise<undefined>((resolve) => {
    const listen = () => window.addEventListener('pointerdown', () => resolve(undefined), { once: true, capture: true, signal: answered })
    const timer = setTimeout(listen, 1000)
    answered.addEventListener('abort', () => clearTimeout(timer))
  })
