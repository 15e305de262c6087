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
  /** Added by the client to a reply from its cache. */
  fromMiniCache?: true
}
