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

/** While it is being written. */
export type PublishedDraft = Omit<Published, 'Title' | 'ContentHTML' | 'StartDate'> &
  Record<'Title' | 'ContentHTML' | 'StartDate', string | null>

export const isPublishable = ({ Title, ContentHTML, StartDate, ShowInMobileApp, ShowInWebApp }: PublishedDraft) =>
  !!(Title?.trim() && ContentHTML && StartDate) && (ShowInMobileApp || ShowInWebApp)
