import { utility } from '#app/Utility'
import type { EndpointName } from '#contract/endpoints'
import type { UnifyResponse } from '#contract/envelope'
import { service } from '#framework/modules'
import { deviceInformation, type DeviceInformation } from '#platform/device'
import { RequestFailure } from '#platform/http'

/** What the monitoring service and the error screen learn of a failed call. */
export interface ApiErrorParams {
  opt: 'timeout' | 'error'
  msg: null
  service: string
  xhr: string
  deviceInfo: DeviceInformation | null
  allParams: string
}

/** Where a failed call, a lost session and an app too old for the server lead. Each build says so in its app class. */
interface Consequences {
  failure(error: ApiErrorParams): void
  /** The call ends with what this gives: nothing, or a refusal that says so. */
  lostSession(endpoint: EndpointName, params: object): void | UnifyResponse | Promise<never>
  /** Somebody may have signed in elsewhere, and it isn't known who. With a refusal the page stays and the call ends; else it starts anew. */
  unknownPerson(endpoint: EndpointName, params: object): void | UnifyResponse
  /** A reply has come for somebody signed in. */
  foundSession(): void
  upgrade(): void
}

export const consequences: Consequences = {
  failure() {},
  lostSession() {},
  unknownPerson() {},
  foundSession() {},
  upgrade() {},
}

/** Reports a failed call and leads on to where the build says; the call ends with null. */
export function handleError(endpoint: string, failure: unknown, request: object): null {
  service('UI').HideMask()
  consequences.failure(reportFailure(endpoint, failure, request))
  return null
}

/** Tells the monitoring service alone, for a caller that tells the member itself. */
export function reportFailure(endpoint: string, failure: unknown, request: object) {
  const error: ApiErrorParams = {
    opt: failure instanceof RequestFailure && failure.status === -1 ? 'timeout' : 'error',
    msg: null,
    service: endpoint,
    xhr: JSON.stringify(failure instanceof RequestFailure ? failure : { message: String(failure) }),
    deviceInfo: deviceInformation() ?? null,
    allParams: JSON.stringify(withoutValues(request)),
  }
  utility.Error('API Error', error)
  return error
}

/** A call's `errorHandler` that leaves the screen as it is, with all that was typed in it. */
export function reportOnly(failure: unknown, endpoint: string, request: object): null {
  reportFailure(endpoint, failure, request)
  return null
}

const leftOut = ['cookies', 'signature', 'sign', 'password']
const envelope = ['ts', 'svc', 'tz', 'cv', 'cos', 'cacheoffset', 'outputformat']
/** Any other yes or no may be the answer to a question about health. */
const flags = ['unifyapifileupload', 'isDownload', 'forMyAccount', 'realInd']

function withoutValues(request: object) {
  const members = Object.entries(request).filter(([name]) => !leftOut.includes(name))
  return Object.fromEntries(members.map(([name, value]) => [name, envelope.includes(name) ? value : hidden(name, value)]))
}

/** Member names stay; values only of known flags and numeric ids, since a member typed, chose or was given the rest. */
function hidden(name: string, value: unknown): unknown {
  if (Array.isArray(value)) return value.map((each) => hidden(name, each))
  if (value && typeof value === 'object' && !(value instanceof Blob)) {
    return Object.fromEntries(Object.entries(value).map(([inner, each]) => [inner, hidden(inner, each)]))
  }
  const isID = typeof value === 'number' && /(ID|Id|^id)s?$/.test(name) && !/answer|choice|option/i.test(name)
  return isID || (typeof value === 'boolean' && flags.includes(name)) ? value : '(hidden)'
}
