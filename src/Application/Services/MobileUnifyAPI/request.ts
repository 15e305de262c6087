import { local } from '#app/Apps/Local'
import { utility } from '#app/Utility'
import { bookkeeping } from '#app/Utility/records'
import { canonicalize } from '#contract/canonicalize'
import type { CookieBundle, UnifyRequest } from '#contract/envelope'
import { callSignature } from '#contract/signature'
import { root } from '#framework/root'
import type { HttpRequest } from '#platform/http'
import { settings } from '#settings'

const minute = 60_000
let zone = ''
let zoneAskedAt = -minute

/** To ask the browser takes half as long as to sign, so a traveller's new zone may go unnoticed for a minute. */
function timeZone() {
  if (performance.now() - zoneAskedAt >= minute) {
    // `Intl` first loads the formats of a language, which holds up the start.
    const { Temporal } = globalThis as { Temporal?: { Now: { timeZoneId(): string } } }
    zone = Temporal?.Now.timeZoneId() ?? Intl.DateTimeFormat().resolvedOptions().timeZone
    zoneAskedAt = performance.now()
  }
  return zone
}

function standardMembers(svc: string, milliseconds: number) {
  const ts = Math.round(milliseconds / 1000)
  return {
    ts,
    svc,
    tz: timeZone(),
    signature: callSignature(settings.signingKey, svc, ts),
    cv: local.CurrentVersion,
    cos: utility.IsAndroid() ? ('Android' as const) : ('iOS' as const),
  }
}

type Params = Record<string, unknown> | null | undefined

/**
 * The parameters as they are now: a screen may go on with its records while the call is on its way. Operations and what
 * screens note on their records stay behind, except in an upload.
 */
export function snapshot(params: Params): Params {
  if (!params || params.unifyapifileupload === true) return params && { ...params }
  const text = JSON.stringify(params, (name, value: unknown) => (bookkeeping.includes(name) ? undefined : value))
  return JSON.parse(text) as Params
}

/** One attempt at a call: the standard members, with the call's own laid over them. */
export const composeRequest = (
  svc: string,
  params: Params,
  cookies: CookieBundle | undefined,
  startedAt: number,
  cacheoffset: number,
): UnifyRequest => ({ ...standardMembers(svc, startedAt), cacheoffset, ...(cookies && { cookies: { ...cookies } }), ...params })

/** Adds the device's signature over all the other members. */
export async function signRequest(request: UnifyRequest) {
  request.sign = await Kestrova.KeyManager.sign(canonicalize(request))
}

/** What the background location service sends by itself. */
export const locationParams = (cookies: CookieBundle) => ({
  cookies,
  ...standardMembers('AddActivity\\UpdateGeoActivityWithLocation', Date.now()),
})

/** The request as it travels: as JSON, in the query of a GET, or as a form when it carries files. */
export function toHttp(request: UnifyRequest, method: 'POST' | 'GET'): HttpRequest {
  const origin = root.APIServerDomain ?? settings.apiOrigin
  const url = `${origin}${local.UnifyAPIURL}${request.svc.replaceAll('\\', '/')}`
  if (request.unifyapifileupload === true) return { url, method, body: asForm(request) }
  if (method === 'POST') return { url, method, body: JSON.stringify(request), forFile: request.isDownload === true }
  return { url: `${url}?${new URLSearchParams(Object.entries(request).map(([name, value]) => [name, asText(value)]))}`, method }
}

function asForm(request: UnifyRequest) {
  const form = new FormData()
  for (const [name, value] of Object.entries(request)) {
    if (value instanceof Blob) form.append(name, value)
    else if (value !== undefined && typeof value !== 'function') form.append(name, asText(value))
  }
  return form
}

const asText = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value))
