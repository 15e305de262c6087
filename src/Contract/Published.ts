/** A text that an organisation shows its members for a time, in the app, in the console or in both. */
export interface Published {
  /** Plain text */
  Title: string
  ContentHTML: string
  StartDate: string
  EndDate?: string | null
  ShowInMobileApp: boolean
  ShowInWebApp: boolean
  SortOrder: number
}
