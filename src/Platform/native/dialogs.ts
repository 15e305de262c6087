import { Dialog } from '@capacitor/dialog'
import type { Dialogs } from '../dialogs'

const dialogs: Dialogs = {
  alert: ({ title, message, button }) => Dialog.alert({ title, message, buttonTitle: button }),
  confirm: async ({ title, message, yes, no }) =>
    (await Dialog.confirm({ title, message, okButtonTitle: yes, cancelButtonTitle: no })).value,
}
export default dialogs
