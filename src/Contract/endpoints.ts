import type { CrudEndpoint } from './Crud'

/** Every endpoint by name, with its parameters and its reply's payload. An area's file adds its own with `declare module './endpoints'`. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by the areas themselves
export interface Endpoints {}

export type EndpointName = keyof Endpoints
export type ParamsOf<Name extends EndpointName> = Endpoints[Name]['params']
export type PayloadOf<Name extends EndpointName> = Endpoints[Name]['payload']

/** The endpoints that read and write the rows of a table. */
export type TableName = { [Name in EndpointName]: Endpoints[Name] extends CrudEndpoint<unknown> ? Name : never }[EndpointName]
export type RowOf<Name extends TableName> = Extract<ParamsOf<Name>, { body: unknown }>['body']
