import type { AddActivityEndpoints } from './AddActivity'
import type { AuthEndpoints } from './Auth'
import type { MenuEndpoints } from './Menu'

/**
 * Every endpoint by name, with its parameters and its reply's payload. An area has a file of its own, which this
 * list joins.
 */
export interface Endpoints extends AddActivityEndpoints, AuthEndpoints, MenuEndpoints {}

export type EndpointName = keyof Endpoints
export type ParamsOf<Name extends EndpointName> = Endpoints[Name]['params']
export type PayloadOf<Name extends EndpointName> = Endpoints[Name]['payload']
