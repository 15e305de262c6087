/** A card of rich content that an organisation publishes for its members. */
export interface Resource {
  ResourceIDLong: string
  /** Plain text */
  Title: string
  ContentHTML: string
  StartDate: string
  EndDate?: string | null
  ShowInMobileApp: boolean
  ShowInWebApp: boolean
  SortOrder: number
}

export interface ResourcesEndpoints {
  'Resources\\GetResources': { params: object; payload: Resource[] }
}
