import type { Published } from './Published'

/** A card of rich content that an organisation publishes for its members. */
export interface Resource extends Published {
  ResourceIDLong: string
}

declare module './endpoints' {
  interface Endpoints {
    'Resources\\GetResources': { params: object; payload: Resource[] }
  }
}
