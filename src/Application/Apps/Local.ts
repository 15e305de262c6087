/** What holds for every build of this version. */
export const local = {
  /** Stands between the API origin and an endpoint's path. */
  UnifyAPIURL: '/ajax/drovane/',
  CurrentVersion: '7.6.13',
  IsEmulator: false,
}

declare module '#framework/modules' {
  interface Services {
    Local: typeof local
  }
}
