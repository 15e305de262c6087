import { reactive } from 'vue'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { service } from '#framework/modules'

/** Asks for an app or a device that the catalogue lacks. */
export default function RequestNewDeviceCtrl() {
  const draft = createDraft()
  const screen = reactive({ newservice: { name: '' }, submitted: false, submiterror: false, submitNewServiceRequest })
  return screen

  async function submitNewServiceRequest() {
    const reply = await maskedCall(
      'Devices\\TandrelRequestNewServiceHalvex',
      { servicerequest: screen.newservice.name },
      { draft, quiet: true },
    )
    // An earlier name has arrived, this one has not: it stays, to be sent again.
    if (reply?.AlreadyDone) service('UI').ShowAlert(reply.message)
    else if (reply) Object.assign(screen, { submitted: true, submiterror: !reply.success })
  }
}
