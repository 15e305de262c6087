import type { ActAsEndpoints } from './ActAs'
import type { AddActivityEndpoints } from './AddActivity'
import type { AuthEndpoints } from './Auth'
import type { CrudEndpoint, CrudEndpoints } from './Crud'
import type { DashboardEndpoints } from './Dashboard'
import type { HelpEndpoints } from './Help'
import type { MenuEndpoints } from './Menu'
import type { MerchMallEndpoints } from './MerchMall'
import type { MobileAppEndpoints } from './MobileApp'
import type { MyBenefitsEndpoints } from './MyBenefits'
import type { PortalEndpoints } from './Portal'
import type { ResourcesEndpoints } from './Resources'
import type { TimelineEndpoints } from './Timeline'

/**
 * Every endpoint by name, with its parameters and its reply's payload. An area has a file of its own, which this
 * list joins.
 */
export interface Endpoints
  extends ActAsEndpoints,
    AddActivityEndpoints,
    AuthEndpoints,
    CrudEndpoints,
    DashboardEndpoints,
    HelpEndpoints,
    MenuEndpoints,
    MerchMallEndpoints,
    MobileAppEndpoints,
    MyBenefitsEndpoints,
    PortalEndpoints,
    ResourcesEndpoints,
    TimelineEndpoints {}

export type EndpointName = keyof Endpoints
export type ParamsOf<Name extends EndpointName> = Endpoints[Name]['params']
export type PayloadOf<Name extends EndpointName> = Endpoints[Name]['payload']

/** The endpoints that read and write the rows of a table. */
export type TableName = { [Name in EndpointName]: Endpoints[Name] extends CrudEndpoint<unknown> ? Name : never }[EndpointName]
export type RowOf<Name extends TableName> = Extract<ParamsOf<Name>, { body: unknown }>['body']
