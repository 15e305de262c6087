/** Push notifications, and the device's registration with the server. */
export interface Notifications {
  Register(): void
  TryRegister(): void
  TriggerFinish(): void
  UpdateToken(token?: string): void
  ResetToken(): void
  HasToken(): Promise<{ employeeMobileDeviceID?: number; token?: string; appVersion?: string }>
  AfterSignIn(attemptNumber?: number): void
}

declare module '#framework/modules' {
  interface Services {
    Notifications: Notifications
  }
}
