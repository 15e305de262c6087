import type { EndpointName, ParamsOf } from '#contract/endpoints'
import { maskedCall, type CallOptions } from '../UIKit/maskedCall'

/** A call of which nobody hears that it failed: no screen depends on it, or its caller says so itself. */
export const requestAside = <Name extends EndpointName>(endpoint: Name, params?: ParamsOf<Name>, options?: CallOptions) =>
  maskedCall(endpoint, params as ParamsOf<Name>, { mask: false, quiet: true, onFailure: false, ...options })
