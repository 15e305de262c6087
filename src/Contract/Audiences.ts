import type { CrudEndpoint } from './Crud'

/** What can be limited to a part of the population. */
export type AudienceKind =
  | 'Announcement'
  | 'Resource'
  | 'AuthSource'
  | 'Challenge'
  | 'EventSeries'
  | 'Survey'
  | 'ActivityType'
  | 'ChallengeStrategy'
  | 'Discount'
  | 'HelpPlacement'

/** Whose audience the rows are asked for; several objects of one kind may share it. */
export type AudienceParams = { objectvalue: AudienceKind; objectids: (string | number)[] }

/** A group of the population or a person in it. */
export interface AudienceRow {
  AudienceID: string
  Group: string
  /** Of a person: the group that the row stands in, and all that they are in, by their AudienceID. Each of these has such a row. */
  GroupID?: string
  GroupIDs?: string[]
  /** Of a group: how many of its members are among the stored filters one by one. */
  SelectedMembers?: number
  Employee: {
    FirstName: string
    LastName: string
    /** Among the stored filters. */ isSelected?: boolean
    /** Archived. */ notActive?: boolean
  }
}

/** Saved with its object: the server adds the row to the stored filters, or with `deleteThis` removes it. Rows that aren't named stay as they are. */
export type CyberFilter = AudienceRow & { deleteThis: boolean }

declare module './endpoints' {
  interface Endpoints {
    /** Asked with `AudienceParams`. */
    'CRUD\\CyberFilters': CrudEndpoint<AudienceRow>
  }
}
