import type { CyberFilter } from './Audiences'
import type { CrudEndpoint } from './Crud'
import type { Published } from './Published'

/** A card of rich content that an organisation publishes for its members. */
export interface Resource extends Published {
  /** Empty until it is saved. */
  ResourceIDLong: string
  CyberFilters?: CyberFilter[]
}

declare module './endpoints' {
  interface Endpoints {
    'Resources\\GetResources': { params: object; payload: Resource[] }
    'CRUD\\Resources': CrudEndpoint<Resource>
    'CompanySettings\\SaveResource': { params: { resource: Resource }; payload: Resource }
    'CompanySettings\\ExportResources': { params: object; payload: object }
  }
}
