import { reactive } from 'vue'
import { unmappedIn, type FieldMappings } from '#contract/ManageUsers'
import { createBase } from '#app/Services/Forms/base'
import { notSaved } from '#app/Services/Forms/steps'
import { onContext } from '#app/Services/Menu/onContext'
import { readToSave } from '#app/Services/MobileUnifyAPI/saving'
import { maskedCall, notLoaded, unanswered } from '#app/Services/UIKit/maskedCall'
import { toManageUsers } from './links'

/** Which field of an organisation's own endpoint supplies which of ours. */
export default function CustomEndpointsCtrl() {
  const base = createBase<FieldMappings>()
  const screen = reactive({
    availableCustomFields: [] as string[],
    fieldMappings: undefined as FieldMappings | undefined,
    errorMsg: '',
    saveAttempted: false,
    load,
    saveCustomFields,
    toManageUsers,
    onChangeCallback: (): void => void (screen.errorMsg = ''),
  })
  // Loaded again, the form would lose what has been typed.
  onContext(() => void (screen.fieldMappings || load()))
  return screen

  async function load() {
    const stored = await read(notLoaded)
    if (stored) Object.assign(screen, stored, { fieldMappings: base.receive(stored.fieldMappings) })
  }

  async function read(failure: string) {
    const reply = await maskedCall('ManageUsers\\GetCustomFields', {}, { quiet: true, onFailure: false })
    screen.errorMsg = reply?.success ? '' : (reply?.message ?? failure)
    return reply?.success ? reply.payload : undefined
  }

  async function saveCustomFields() {
    screen.saveAttempted = true
    if (unmappedIn(screen.fieldMappings!).length) return
    const stored = await readToSave(() => read(notSaved))
    if (!stored) return
    const fieldMappings = base.toSend(stored.fieldMappings, screen.fieldMappings!)
    const reply = await maskedCall('ManageUsers\\SaveCustomFields', { fieldMappings }, { quiet: true, onFailure: false })
    screen.errorMsg = reply?.success ? '' : (reply?.message ?? unanswered())
    if (!reply?.success) return
    screen.fieldMappings = base.saved(fieldMappings, screen.fieldMappings!)
    await toManageUsers()
  }
}
