/*
 * Records the mobile device that a signed-in person reports and ties it to their session.
 */
import { ok, refuse, type Answers } from '../server/answers'
import { devices } from '../data/devices'
import { realIndividual } from '../server/who'

export const answers: Answers = {
  'MobileApp\\SetEmployeeMobileDevices': ({ deviceInfo }, call) => {
    const { EmployeeID, UUID } = deviceInfo
    if (EmployeeID !== realIndividual(call)?.EmployeeID) return refuse('This is not your device.')
    const known = devices.current.find((each) => each.EmployeeID === EmployeeID && each.UUID === UUID)
    // A device seen before keeps its ID and has its details updated. A new one is numbered by how
    // many are stored: after two, the next is 5003.
    const EmployeeMobileDeviceID = known?.EmployeeMobileDeviceID ?? 5001 + devices.current.length
    if (known) Object.assign(known, deviceInfo)
    else devices.current.push({ ...deviceInfo, EmployeeMobileDeviceID })
    call.session.device = EmployeeMobileDeviceID
    return ok({ EmployeeMobileDeviceID })
  },
}
