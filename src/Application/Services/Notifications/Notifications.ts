import { HasToken, ResetToken, UpdateToken, type SentToken } from './deviceRegistration'
import { registerActionTypes, TryRegister } from './pushRegistration'

/** Push notifications, and the device's registration with the server. */
export interface Notifications {
  Register(): void
  TryRegister(): void
  /** Told when the work that a tap asked for is done; nothing waits for it. */
  TriggerFinish(): void
  /** Registers the device for the signed-in person, with the push token as far as it is known. */
  UpdateToken(token?: string): void
  ResetToken(): void
  /** What was registered last for this member; rejected when that is nothing. */
  HasToken(): Promise<SentToken>
}

declare module '#framework/modules' {
  interface Services {
    Notifications: Notifications
  }
}

export function createNotifications(): Notifications {
  registerActionTypes()
  return {
    Register() {
      ResetToken()
      void TryRegister()
    },
    TryRegister: () => void TryRegister(),
    TriggerFinish() {},
    UpdateToken: (token) => void UpdateToken(token),
    ResetToken,
    HasToken,
  }
}
