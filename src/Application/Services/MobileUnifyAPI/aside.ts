import type { EndpointName, ParamsOf } from '#contract/endpoints'
import { service } from '#framework/modules'
import { reportOnly } from './failures'

/** A call that no screen depends on. Its failure is only reported: the error screen would take away whatever the member is typing. */
export const requestAside = <Name extends EndpointName>(endpoint: Name, params?: ParamsOf<Name>, cacheSeconds = 0) =>
  service('UnifyAPI').Request(endpoint, params, cacheSeconds, 'POST', false, 0, reportOnly)
