import { reactive } from 'vue'
import { unmappedIn, type FieldMappings } from '#contract/ManageUsers'
import { onContext } from '#app/Services/Menu/onContext'
import { maskedCall, notLoaded, unanswered } from '#app/Services/UIKit/maskedCall'
import { toManageUsers } from './links'

/** Which field of an organisation's own endpoint supplies which of ours. */
export default function CustomEndpointsCtrl() {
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
    const reply = await maskedCall('ManageUsers\\GetCustomFields', {}, { quiet: true, onFailure: false })
    screen.errorMsg = reply?.success ? '' : (reply?.message ?? notLoaded)
    if (reply?.success) Object.assign(screen, reply.payload)
  }

  async function saveCustomFields() {
    const fieldMappings = screen.fieldMappings!
    screen.saveAttempted = true
    if (unmappedIn(fieldMappings).length) return
    const reply = await maskedCall('ManageUsers\\SaveCustomFields', { fieldMappings }, { quiet: true, onFailure: false })
    screen.errorMsg = reply?.success ? '' : (reply?.message ?? unanswered())
    if (reply?.success) await toManageUsers()
  }
}
