/** The session's cookies, which every call carries whole. */
export type CookieBundle = Partial<Record<'s' | 'ai' | 'ao' | 'ap' | 'loc' | 'kvsuperadmin', string>> & Record<string, string | undefined>

/** One call: the standard members, then the call's own, then `sign`. */
export interface UnifyRequest {
  ts: number
  svc: string
  tz: string
  signature: string
  cv: string
  cos: 'Android' | 'iOS'
  cacheoffset: number
  cookies?: CookieBundle
  sign?: string
  /** Of a write that must not be done twice: a person's calls with the same key are one. */
  draftKey?: string
  [parameter: string]: unknown
}

export interface UnifyResponse<Payload = unknown> {
  success: boolean
  message?: string
  payload?: Payload
  /** A new session handle. */
  S?: string
  UpdateBadgeCount?: boolean
  IsAuthenticated?: boolean
  /** Refused because an earlier call with the same `draftKey` and other entries went through. */
  AlreadyDone?: boolean
  /** All that keeps a record from being saved. */
  ErrorMessages?: string[]
  /** Added by the client to a reply from its cache. */
  fromMiniCache?: true
}
