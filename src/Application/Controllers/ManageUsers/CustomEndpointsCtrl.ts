/*
 * Lets an organisation map the fields of its own endpoint to ours. `base` keeps the mappings as
 * loaded, and `screen` holds them as edited. Saving reads the stored mappings again, lets `base`
 * work out what to send from both, and leaves for the user list only when the server has accepted
 * it.
 */
import { reactive } from 'vue'
import { unmappedIn, type FieldMappings } from '#contract/ManageUsers'
import { createBase } from '#app/Services/Forms/base'
import { isSame } from '#app/Services/Forms/changes'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { notSaved } from '#app/Services/Forms/steps'
import { onContext } from '#app/Services/Menu/onContext'
import { readToSave } from '#app/Services/MobileUnifyAPI/saving'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { toManageUsers } from './links'

/** Which field of an organisation's own endpoint supplies which of ours. */
export default function CustomEndpointsCtrl() {
  const base = createBase<FieldMappings>()
  const load = useLoad('ManageUsers\\GetCustomFields', {
    quiet: true,
    // Passes the current entries along with the stored ones, as a load can also arrive after
    // editing has begun. `screen` is declared further down, which works because `show` runs only
    // when a reply is there.
    show: (stored) => void Object.assign(screen, stored, { fieldMappings: base.receive(stored.fieldMappings, screen.fieldMappings) }),
  })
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
  keepEntries(() => !isSame(screen.fieldMappings, base.loaded))
  onContext(() => void load.load())
  return screen

  async function saveCustomFields() {
    screen.saveAttempted = true
    // An incomplete mapping stops here, before any call, with `saveAttempted` already set for the
    // page to show it.
    if (unmappedIn(screen.fieldMappings!).length) return
    // If this reading fails, nothing is sent and the entries stay as they are.
    const stored = await readToSave(() => maskedCall('ManageUsers\\GetCustomFields', {}, { quiet: true, onFailure: false }))
    screen.errorMsg = stored?.success ? '' : (stored?.message ?? notSaved)
    if (!stored?.success) return
    const fieldMappings = base.toSend(stored.payload!.fieldMappings, screen.fieldMappings!)
    const reply = await maskedCall('ManageUsers\\SaveCustomFields', { fieldMappings }, { quiet: true, onFailure: false })
    screen.errorMsg = reply?.success ? '' : (reply?.message ?? unanswered())
    if (!reply?.success) return
    // Comes before leaving the page, because the condition given to `keepEntries` compares the
    // entries with `base.loaded`.
    screen.fieldMappings = base.saved(fieldMappings, screen.fieldMappings!)
    await toManageUsers()
  }
}
