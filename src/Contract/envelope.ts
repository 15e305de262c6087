/**
 * The session's cookies, which every call carries whole. `s` is the session's handle, `ai` the `EncryptedEmployeeID` of
 * whom the app acts for (`Spoof`), and `loc` a `LocCookie`. The others mean nothing to the server.
 */
export type CookieBundle = Partial<Record<'s' | 'ai' | 'ao' | 'ap' | 'loc' | 'kvsuperadmin', string>> & Record<string, string | undefined>

/** One call: the standard members, then the call's own, then `sign`. */
export interface UnifyRequest {
  /** Seconds since 1970 by the device's clock, which may be wrong. */
  ts: number
  /** The endpoint's name. */
  svc: string
  /** The device's time zone, as in "America/Chicago". A browser may name one that nobody knows: take UTC. */
  tz: string
  /** The `callSignature`. */
  signature: string
  /** The app's version. */
  cv: string
  /** Whatever isn't Android says "iOS", also a browser. */
  cos: 'Android' | 'iOS'
  /** Milliseconds since the first attempt at this call; 0 for the first itself. */
  cacheoffset: number
  /** Missing in `Auth\AuthMobileSession` alone. */
  cookies?: CookieBundle
  /** The device's signature: RSASSA-PKCS1-v1_5 with SHA-256 over the `canonicalize` of all other members, in base64. */
  sign?: string
  /** Of a write that must not be done twice: a person's calls with the same key are one. */
  draftKey?: string
  /** The call travels as a form, since it has files. All its members arrive as texts, records as JSON. */
  unifyapifileupload?: boolean | string
  /** The reply is to be a file with a `Content-Disposition`. A refusal comes as an ordinary reply. */
  isDownload?: boolean
  [parameter: string]: unknown
}

export interface UnifyResponse<Payload = unknown> {
  success: boolean
  /**
   * Why the call is refused, for the person to read. "MobileVersionUpgradeRequired" means that the server no longer serves
   * this version of the phone app, which then shows nothing but that.
   */
  message?: string
  payload?: Payload
  /** A new handle, where the server doesn't know the one that was sent. */
  S?: string
  /** The numbers of `MenuBadges` have changed. */
  UpdateBadgeCount?: boolean
  /** Somebody is signed in. Any other reply, but for those of `Auth\`, leads the app to its sign-in. */
  IsAuthenticated?: boolean
  /** Refused because the person signed in may no longer act for whom the cookie `ai` names. */
  ActsNoMore?: boolean
  /** Refused because an earlier call with the same `draftKey` and other entries went through. `payload` may hold what that one has made. */
  AlreadyDone?: boolean
  /** All that keeps a record from being saved. */
  ErrorMessages?: string[]
  /** Added by the client to a reply from its cache. */
  fromMiniCache?: true
}
