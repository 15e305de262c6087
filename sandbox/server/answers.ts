import type { CookieBundle } from '#contract/envelope'
import type { EndpointName, ParamsOf, PayloadOf } from '#contract/endpoints'
import type { Session } from './sessions'

export interface Call {
  session: Session
  cookies: CookieBundle
  /** The host that was called. */
  host: string
  /** Made by the phone app. */
  onPhone: boolean
  /** The caller's time zone. */
  tz?: string
  /** Files of an upload, by member name. */
  files: Record<string, { name: string; type: string; data: Buffer }>
}

export interface Answered<Payload> {
  success: boolean
  message?: string
  payload?: Payload
  S?: string
  /** True also without a sign-in, for what everybody may read. */
  IsAuthenticated?: boolean
  UpdateBadgeCount?: boolean
  AlreadyDone?: boolean
  ActsNoMore?: boolean
  /** An error status in place of any reply, as a gateway gives it. */
  status?: number
  /** A file or text instead of the envelope. */
  body?: { type: string; filename?: string; data: string | Buffer }
}

/** What the sandbox answers to each endpoint; an area lists its own in a file of its name under `areas`. */
export type Answers = {
  [Name in EndpointName]?: (params: ParamsOf<Name>, call: Call) => Answered<PayloadOf<Name>> | Promise<Answered<PayloadOf<Name>>>
}

export const ok = <Payload>(payload?: Payload, more?: Partial<Answered<Payload>>): Answered<Payload> => ({
  success: true,
  payload,
  ...more,
})
export const refuse = (message: string): Answered<never> => ({ success: false, message })
