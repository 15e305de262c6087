import { local } from '#app/Apps/Local'
import { requestAside } from '#app/Services/MobileUnifyAPI/aside'
import { utility } from '#app/Utility'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { deviceInformation } from '#platform/device'
import { waitFor } from './waitFor'

declare module '#framework/root' {
  interface Root {
    /** The push service's token for this device. */
    notificationRegistrationData?: string
    /** This device's registration on the server, for the member of this run. */
    employeeMobileDeviceID?: number
  }
}

export interface SentToken {
  employeeMobileDeviceID?: number
  token?: string
  appVersion?: string
}

const stored = 'notificationToken'

export async function UpdateToken(given?: string) {
  await waitFor(() => root.RootData?.Individual, 1000)
  const { Individual, RealIndividual } = root.RootData!
  // Nobody's device belongs to the member that staff act as.
  if (Individual!.EmployeeID !== RealIndividual?.EmployeeID) return

  // The push service may still be silent: until it speaks, its last word holds.
  const token = given ?? root.notificationRegistrationData ?? (await lastToken())
  const device = deviceInformation()
  const deviceInfo = {
    EmployeeID: Individual!.EmployeeID,
    Platform: device?.platform ?? '',
    Brand: device?.manufacturer ?? '',
    Model: device?.model ?? '',
    Version: device?.version ?? '',
    UUID: device?.uuid ?? '',
    NotificationToken: token,
    AppVersion: local.CurrentVersion,
  }
  if (!deviceInfo.Platform || !deviceInfo.UUID) return utility.Error('Unable to get employee device info', deviceInfo)

  const reply = await requestAside('MobileApp\\SetEmployeeMobileDevices', { deviceInfo })
  if (!reply?.success) return
  root.employeeMobileDeviceID = reply.payload?.EmployeeMobileDeviceID ?? root.employeeMobileDeviceID
  const sent: SentToken = { employeeMobileDeviceID: root.employeeMobileDeviceID, token, appVersion: local.CurrentVersion }
  void service('MobileStorage').set(stored, JSON.stringify(sent))
  service('LogLocation').LogCurrentLocation(root.employeeMobileDeviceID)
  // The token may have come while the server was answering.
  if (root.notificationRegistrationData && token !== root.notificationRegistrationData) await UpdateToken()
}

/** A token that comes, or changes, after the device has been registered follows at once. */
export async function takeToken(token: string) {
  root.notificationRegistrationData = token
  if (root.employeeMobileDeviceID && token !== (await lastToken())) await UpdateToken()
}

export function ResetToken() {
  service('MobileStorage')
    .remove(stored)
    .catch(() => {}) // The store has reported it.
}

export async function HasToken(): Promise<SentToken> {
  const sent = await service('MobileStorage')
    .get(stored)
    .catch(() => null)
  if (!sent) return Promise.reject()
  return sent as SentToken
}

const lastToken = () =>
  HasToken().then(
    ({ token }) => token,
    () => undefined,
  )
