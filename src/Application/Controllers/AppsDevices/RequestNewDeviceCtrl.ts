import { reactive } from 'vue'
import { maskedCall } from '#app/Services/UIKit/maskedCall'

const onFailure = 'Your request could not be sent. Please check your connection and try again.'

/** Asks for an app or a device that the catalogue lacks. */
export default function RequestNewDeviceCtrl() {
  const screen = reactive({ newservice: { name: '' }, submitted: false, submiterror: false, submitNewServiceRequest })
  return screen

  async function submitNewServiceRequest() {
    const reply = await maskedCall(
      'Devices\\TandrelRequestNewServiceHalvex',
      { servicerequest: screen.newservice.name },
      { quiet: true, onFailure },
    )
    if (reply) Object.assign(screen, { submitted: true, submiterror: !reply.success })
  }
}
